#include "engine/screen/Dropdown.h"
#include "engine/resources/Resources.h"
#include "tests/engine/screen/TestScreen.h"

namespace engine {
namespace {

// Draws a page with controls, to be checked by eye: build/pictures/Controls.png
TEST(ControlPictures, PageWithControlsIsDrawnWithoutErrors) {
    TestScreen world;
    useResources(world);
    auto page = world.add(R"(<object name="Page" at="fill"><Canvas/>
      <object at="fill"><Image colour="sky"/></object>
      <template from="Prefabs/Controls/Button" name="Play" at="top-left" position="100 -100"><object name="Caption"><Label text="Play"/></object></template>
      <template from="Prefabs/Controls/Button" name="Off" at="top-left" position="520 -100"><Button isInteractable="false"/><object name="Caption"><Label text="Not now"/></object></template>
      <template from="Prefabs/Controls/RoundButton" at="top-left" position="940 -106"><Image colour="leaf"/></template>
      <template from="Prefabs/Controls/Toggle" at="top-left" position="100 -310"><Toggle isOn="true"/><object name="Caption"><Label text="Read aloud"/></object></template>
      <template from="Prefabs/Controls/Toggle" at="top-left" position="100 -440"><object name="Caption"><Label text="Music"/></object></template>
      <template from="Prefabs/Controls/Slider" at="top-left" position="100 -580"/>
      <template from="Prefabs/Controls/TextField" at="top-left" position="640 -310"/>
      <template from="Prefabs/Controls/TextField" at="top-left" position="640 -440"><TextField text="Ada"/></template>
      <template from="Prefabs/Controls/Dropdown" name="Language" at="top-left" position="640 -580"/>
      <template from="Prefabs/Controls/ScrollList" at="top-right" position="-100 -310"><object name="Content">
        <template from="Prefabs/Controls/Button"><object name="Caption"><Label text="One"/></object></template>
        <template from="Prefabs/Controls/Button"><object name="Caption"><Label text="Two"/></object></template>
        <template from="Prefabs/Controls/Button"><object name="Caption"><Label text="Three"/></object></template>
      </object></template>
    </object>)");
    auto language = page->find("Language")->get<Dropdown>();
    for (auto name : {"English", "Welsh", "Gaelic"}) language->addOption(name);
    world.frames(2);
    language->Clicked({});
    world.frames(3);
    auto picture = world.picture("Controls");
    EXPECT_EQ(colourAt(picture, {1700, 100}), "#a9e0e8");
    EXPECT_EQ(colourAt(picture, {860, 1080 - 580 - 110 - 8 - 60}), "#fffdf5") << "this point must be on the open list";
    EXPECT_TRUE(world.errors().empty());
}

}
}
