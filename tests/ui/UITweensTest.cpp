#include "engine/screen/Graphic.h"
#include "engine/screen/Image.h"
#include "game/ui/UITween2DGroup.h"
#include "game/ui/UITweens.h"
#include "tests/TestGame.h"
#include <gtest/gtest.h>

namespace {

struct Tweens : ::testing::Test {
    TestWorld world;
    Ref<IVelmoUITweenBase> add(const std::string& components, bool isOn = true) {
        return world.add("<object active='" + std::string(isOn ? "true" : "false") + "'>" + components + "</object>")
            ->get<IVelmoUITweenBase>();
    }
    void run(double seconds) { world.frames(int(seconds * 100 + 0.5), 0.01f); }
};

TEST_F(Tweens, HoldTheFirstValueThroughTheDelayThenMove) {
    auto slide = add("<UITween2DPositionFromTo From='0 -200 0' Length='1' Delay='0.5'/>", false);
    Counter done(slide->OnCompleteEvent);
    slide->transform().setPosition({5, 5, 7});
    slide->AnimateForwardWithInspectorValues();
    EXPECT_TRUE(slide->object().isActive());
    EXPECT_TRUE(slide->IsAnimating());
    EXPECT_EQ(slide->transform().position(), Vector3(0, -200, 7));
    run(0.45);
    EXPECT_EQ(slide->transform().position().y, -200);
    run(0.55);
    EXPECT_NEAR(slide->transform().position().y, -100, 3);
    run(0.6);
    EXPECT_EQ(slide->transform().position(), Vector3(0, 0, 7));
    EXPECT_FALSE(slide->IsAnimating());
    EXPECT_EQ(done, 1);
}

TEST_F(Tweens, EachTweenSetsItsOwnProperty) {
    auto card = world.add(R"(<object><Image kind="Filled"/><CanvasGroup/>
      <UITween2DScaleFromTo To="2 2 1"/> <UITween2DLocalRotationFromTo To="0 180 90"/> <UITween2DImageColorFromTo To="#ff000080"/>
      <UITween2DImageFillFromTo To="0.5"/> <UITween2DCanvasGroupAlphaFromTo To="2"/></object>)");
    for (auto& tween : card->findAllBelow<IVelmoUITweenBase>()) tween->ResetToEnd();
    EXPECT_EQ(card->transform.scale(), Vector3(2, 2, 1));
    EXPECT_NEAR(card->transform.rotation().eulerAngles().y, 180, 0.01);
    EXPECT_NEAR(card->transform.rotation().eulerAngles().z, 0, 0.01);      // rotations about z are ignored
    EXPECT_EQ(card->get<Image>()->colour.g, 0);
    EXPECT_EQ(card->get<Image>()->fill, 0.5f);
    EXPECT_EQ(card->get<CanvasGroup>()->alpha, 1);
}

TEST_F(Tweens, InterruptedAnimationsDoNotRaiseOnCompleteEvent) {
    auto slide = add("<UITween2DPositionFromTo To='100 0 0' Length='1'/>");
    Counter done(slide->OnCompleteEvent);
    slide->AnimateForwardWithInspectorValues();
    run(0.5);
    slide->AnimateReverseFromCurrentValue();
    run(0.7);
    EXPECT_EQ(done, 0);
    EXPECT_LT(slide->transform().position().x, 20);
    slide->StopAllAnimations();
    float x = slide->transform().position().x;
    run(1);
    EXPECT_EQ(slide->transform().position().x, x);
    EXPECT_EQ(done, 0);
    EXPECT_TRUE(slide->IsAnimating());
}

TEST_F(Tweens, TweenRestartedInOnCompleteEventIsStillAnimating) {
    auto pulse = add("<UITween2DPositionFromTo To='100 0 0' Length='1'/>");
    pulse->OnCompleteEvent.add(pulse.get(), &IVelmoUITweenBase::AnimateReverseWithInspectorValues);
    pulse->AnimateForwardWithInspectorValues();
    run(1.5);
    EXPECT_TRUE(pulse->IsAnimating());
    pulse->OnCompleteEvent.clear();
    run(1);
    EXPECT_FALSE(pulse->IsAnimating());
}

TEST_F(Tweens, IsAnimatingIsFalseWhileTheAlphaTweenPlaysForward) {
    auto fade = add("<CanvasGroup/><UITween2DCanvasGroupAlphaFromTo To='1' Length='1' PlayForwardOnAwake='true'/>");
    EXPECT_FALSE(fade->IsAnimating());
    run(0.5);
    EXPECT_NEAR(fade->object().get<CanvasGroup>()->alpha, 0.5, 0.03);
    fade->AnimateReverseWithInspectorValues();
    EXPECT_TRUE(fade->IsAnimating());
}

TEST_F(Tweens, ShowElementPlaysOnlyIfTheElementIsHidden) {
    auto element = world.add("<object><UITween2DFromTo From='0 -100 0' Length='1'/><UITween2DScaleFromTo To='1 1 1' Length='1'/></object>");
    auto mover = element->get<UITween2DFromTo>();
    auto scale = element->get<UITween2DScaleFromTo>();
    mover->HideElement();
    run(0.5);
    EXPECT_EQ(element->transform.position().y, 0);
    mover->ShowElement();
    scale->ShowElement();
    run(0.5);
    mover->ShowElement();
    scale->ShowElement();
    run(0.6);
    EXPECT_EQ(element->transform.position().y, 0);
    EXPECT_EQ(element->transform.scale().x, 1);
    scale->HideElement();
    EXPECT_TRUE(scale->IsAnimating());
}

TEST_F(Tweens, GroupIsPlayingUntilItsLastTweenIsDone) {
    auto panel = world.add(R"(<object name="Panel"><UITween2DGroup ScanChildren="true"/><UITween2DPositionFromTo Length="0.5"/>
      <object name="Late" active="false"><UITween2DPositionFromTo Length="0.5" Delay="0.5"/></object>
      <object name="Given"><UITween2DGroupComplex PreLoadMethod="ScanGivenObjects" TweenHolders="Late" PlayOnEnable="false"/></object></object>)");
    auto group = panel->get<UITween2DGroup>();
    EXPECT_FALSE(group->IsPlaying());
    group->PlayForward();
    EXPECT_TRUE(panel->find("Late")->isActive());
    run(0.7);
    EXPECT_FALSE(panel->get<IVelmoUITweenBase>()->IsAnimating());
    EXPECT_TRUE(group->IsPlaying());
    run(0.4);
    EXPECT_FALSE(group->IsPlaying());
    panel->find("Given")->get<UITween2DGroupComplex>()->PlayReverse();
    EXPECT_FALSE(panel->get<IVelmoUITweenBase>()->IsAnimating());
    EXPECT_TRUE(group->IsPlaying());
    group->StopAllTweenAnimations();
    run(2);
    EXPECT_TRUE(group->IsPlaying()) << "after a stop, IsPlaying() stays true until the next animation completes";
}

}
