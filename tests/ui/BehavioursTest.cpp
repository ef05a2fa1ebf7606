#include "game/ui/DualStatesRectTransform.h"
#include "tests/engine/core/TestWorld.h"
#include <gtest/gtest.h>

namespace {

TEST(Behaviours, SmallComponentsMoveTurnOrHideTheirObjects) {
    TestWorld world;
    auto page = world.add(R"(<object name="Page">
      <object name="Camera" position="0 0 -100"><Camera/></object>
      <object name="Title" position="1 2 3"><DualStatesRectTransform>
        <TransFormValue02 AnchoredPosition="10 20" MinAnchors="0 1" MaxAnchors="1 1"/></DualStatesRectTransform></object>
      <object name="Coin"><Spinner spinRate="90"/></object>
      <object name="Sign" position="100 0 0"><BillboardLabel/></object>
      <object name="Elsewhere"><HideInAndroidPlatform/></object>
      <object name="OnAndroid"><FrontEndTextSwitch isAndroid="true"/></object><object name="OnOthers"><FrontEndTextSwitch/></object>
    </object>)");
    page->find("Title")->get<DualStatesRectTransform>()->SetValue(DualStatesRectTransform::State02);
    auto& title = page->find("Title")->transform;
    EXPECT_EQ(title.position(), Vector3(10, 20, 3));
    EXPECT_EQ(title.anchorMin(), (Vector2{0, 1}));

    world.frames(2, 0.5f);
    EXPECT_NEAR(page->find("Coin")->transform.rotation().eulerAngles().y, 90, 0.01);
    EXPECT_NEAR(page->find("Sign")->transform.rotation().eulerAngles().y, 45, 0.01);
    EXPECT_FALSE(page->find("Elsewhere")->isActive());
    EXPECT_NE(page->find("OnAndroid")->isActive(), page->find("OnOthers")->isActive());
}

}
