// Saves pictures of comic panels, 25 on a sheet, so that people can check many at once:
//
//   ContactPrint prints(world, "panels");     // saves build/pictures/panels-1.png and so on
//   prints.Add(*panel);                       // adds the panel as it looks at this moment
#pragma once
#include "engine/screen/Image.h"
#include "game/VelmoTheater/Panel/TheaterActiveComicPanel.h"
#include "tests/engine/screen/TestScreen.h"

class ContactPrint {
public:
    static constexpr int perRow = 5, perSheet = perRow * perRow;

    ContactPrint(TestScreen& world, std::string name) : mWorld(world), mName(std::move(name)) {}
    ~ContactPrint() { if (mSheet) Print(); }
    ContactPrint(const ContactPrint&) = delete;

    void Add(TheaterActiveComicPanel& panel) {
        auto drawing = panel.Photograph(764, 428);
        if (!mSheet) (mSheet = mWorld.add("<object at='fill'><Canvas order='100'/><Image colour='ink'/></object>"))->setActive(false);
        auto photo = mWorld.add("<object size='382 214'><Image/></object>");
        photo->get<Image>()->drawing = drawing;
        photo->setParent(mSheet);
        photo->transform.setPosition(Vector2{-768.f + 384 * float(mPlace % perRow), 432.f - 216 * float(mPlace / perRow)});
        if (++mPlace == perSheet) Print();
    }

private:
    void Print() {
        mSheet->setActive(true);
        mWorld.picture(mName + "-" + std::to_string(++mSheets));
        mSheet->destroyNow();
        mPlace = 0;
    }

    TestScreen& mWorld;
    std::string mName;
    Ref<Object> mSheet;
    int mPlace = 0, mSheets = 0;
};
