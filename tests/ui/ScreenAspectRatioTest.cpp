#include "engine/screen/Screen.h"
#include "game/ui/ScreenAspectRatio.h"
#include "tests/engine/core/TestWorld.h"
#include <gtest/gtest.h>

namespace {

TEST(ScreenAspectRatio, IsDerivedFromTheScreensWidthAndHeight) {
    TestWorld world;
    using Alt = ScreenAspectRatioAlt::AspectRatio;
    struct { int width, height; AspectRatio shape; Alt alternative; } cases[] = {
        {1950, 900, AspectRatio::R_iPhone10, Alt::AspectRatio_16x10},
        {1800, 900, AspectRatio::R_16x9, Alt::AspectRatio_16x9},
        {1920, 1080, AspectRatio::R_16x9, Alt::AspectRatio_16x9},
        {1600, 1000, AspectRatio::R_3x2, Alt::AspectRatio_3x2},
        {1500, 1000, AspectRatio::R_3x2, Alt::AspectRatio_3x2},
        {1024, 768, AspectRatio::R_4x3, Alt::AspectRatio_4x3},
        {1250, 1000, AspectRatio::R_4x3, Alt::other},
        {1080, 1920, AspectRatio::R_4x3, Alt::other},
    };
    for (auto& c : cases) {
        screen().setPixels(c.width, c.height);
        EXPECT_EQ(ScreenAspectRatio::GetAspectRatio(), c.shape) << c.width << " x " << c.height;
        EXPECT_EQ(ScreenAspectRatioAlt::GetAspectRatio(), c.alternative) << c.width << " x " << c.height;
    }
}

TEST(ScreenAspectRatio, LayoutsUseTheSettingsOfTheCurrentRatio) {
    TestWorld world;
    screen().setPixels(1024, 768);
    auto page = world.add(R"(<object name="Page">
      <object name="Wide"><RatioObjectActivator><RatioObjects>
        <item AspectRatio="R_16x9" ObjectsToToggleOff="Column"/>
        <item AspectRatio="R_4x3" ObjectsToToggleOn="Column" ObjectsToToggleOff="Wide"/>
      </RatioObjects></RatioObjectActivator></object>
      <object name="Column" active="false"><ScreenRatioSpecificRectTransform><RectTransformSettings>
        <item AspectRatio="AspectRatio_4x3" AnchoredPosition="1 1" LocalScale="1 1 1"/>
        <item AspectRatio="AspectRatio_4x3" AnchoredPosition="5 7" AnchorMax="1 0" LocalScale="2 2 1" Pivot="0 1"/>
      </RectTransformSettings></ScreenRatioSpecificRectTransform></object>
      <object name="Near"><RatioTransformModifier/></object>
    </object>)");
    world.step(0);
    EXPECT_FALSE(page->find("Wide")->isActive());
    auto& column = page->find("Column")->transform;
    EXPECT_EQ(column.position(), Vector3(5, 7, 0));
    EXPECT_EQ(column.pivot(), (Vector2{0, 1}));
    auto settings =
        page->find("Column")->get<ScreenRatioSpecificRectTransform>()->GetCurrentSettings(AlternativeAspectRatio::AspectRatio_4x3);
    EXPECT_EQ(settings.AnchoredPosition, (Vector2{5, 7}));
    EXPECT_EQ(settings.AnchorMax, (Vector2{1, 0}));
    EXPECT_EQ(page->find("Near")->transform.localPosition(), Vector3(0, 0, -1));
    EXPECT_EQ(world.log.back(), "info: setting Near position to (0, 0, -1)");
}

TEST(ScreenAspectRatio, ChildrenOfAStretchedBoxKeepTheirScale) {
    TestWorld world;
    auto box = world.add(R"(<object size="100 40" scale="2 0.5 1"><object name="Words" size="100 40"/></object>)");
    TransformResizer::ResizeTransforms({box->find("Words")}, {2, 0.5f});
    auto& words = box->find("Words")->transform;
    EXPECT_EQ(words.worldScale().xy(), (Vector2{1, 1}));
    EXPECT_EQ(words.size(), (Vector2{200, 20})) << "the words still fill the box";
}

}
