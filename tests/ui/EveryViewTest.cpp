// Opens every view of the game and shows every screen, widget and popup in it: each must be complete, and children must be able to read and
// touch it. New views are tested as soon as their template exists.
#include "engine/resources/Resources.h"
#include "engine/screen/Button.h"
#include "engine/screen/Screen.h"
#include "engine/system/Background.h"
#include "game/ui/BackKey.h"
#include "game/ui/UIPopupBase.h"
#include "game/ui/UIScreenBase.h"
#include "game/ui/UIWidgetBase.h"
#include "game/ui/VelmoUIManager.h"
#include "tests/TestGame.h"
#include "tests/ui/Legibility.h"
#include <set>

namespace {

struct Part { std::string view; int number, of; };              // part `number` of `of`; a large view is split, because its test takes long
std::ostream& operator<<(std::ostream& out, const Part& part) { return out << part.view << " " << part.number; }

struct EveryView : testing::TestWithParam<Part> {
    TestGame game{"03_Audio", "12_UI", "05_GlobalManagers"};
    EveryView() { game.openWindow(960, 540); }

    // Reports each faulty object once, even if several screens show it. Before the check, background work such as loading the news ends,
    // and animations get two seconds to end.
    void check(const std::string& what, const Object& shown) {
        fillWithLongestTexts(shown);
        for (int i = 0; i < 40; ++i) {
            background().finish();
            game.frames(1, 0.05f);
        }
        for (auto& [object, fault] : hardToUse(game, shown))
            if (reported.insert(object).second) ADD_FAILURE() << what << ": " << object << " " << fault;
        for (auto& error : game.errors()) ADD_FAILURE() << what << ": " << error;
        game.log.clear();
    }
    std::set<std::string> reported;
    bool isInThisPart() { return mCount++ % GetParam().of == GetParam().number; }

private:
    int mCount = 0;
};

TEST_P(EveryView, IsCompleteAndCanBeReadAndTouched) {
    auto ui = VelmoUIManager::Get();
    auto& name = GetParam().view;
    ui->OpenUIView(EnumName(name));
    auto view = ui->ActiveOverlayView();
    ASSERT_TRUE(view) << testing::PrintToString(game.errors());
    for (auto& widget : view->object().findAllBelow<UIWidgetBase>(Find::All)) widget->Show();
    auto screens = view->object().findAllBelow<UIScreenBase>(Find::All);
    if (screens.empty() && isInThisPart()) check(name, view->object());
    for (auto& screen : screens) {
        view->ShowScreen(screen->GetScreenId());
        game.frames(4, 0.05f);
        if (isInThisPart()) check(name + ", screen " + screen->GetScreenId().str(), view->object());
    }
    for (auto& popup : view->object().findAllBelow<UIPopupBase>(Find::All)) {
        if (!isInThisPart()) continue;
        popup->Show();
        check(name + ", popup " + popup->GetPopupId().str(), popup->object());
        EXPECT_TRUE(popup->object().findBelow<BackKey>() || !popup->object().findBelow<Button>())
            << name << ", popup " << popup->GetPopupId().str() << ": Escape presses none of its buttons";
        popup->Hide();
    }
    ui->CloseUiView(EnumName(name));
    game.run(0.1);
    EXPECT_THAT(game.errors(), testing::IsEmpty());
}

std::vector<Part> allViews() {
    std::vector<Part> parts;
    for (auto& file : std::filesystem::directory_iterator(SOURCE_FOLDER "/resources/Prefabs/UI")) {
        auto name = file.path().stem().string();
        if (file.path().extension() != ".xml" || !name.ends_with("UI")) continue;
        int count = name.starts_with("FrontEnd") ? 6 : 1;
        for (int i = 0; i < count; ++i) parts.push_back({name.substr(0, name.size() - 2), i, count});
    }
    return parts;
}
INSTANTIATE_TEST_SUITE_P(, EveryView, testing::ValuesIn(allViews()),
    [](auto& part) { return part.param.view + (part.param.of > 1 ? std::to_string(part.param.number) : ""); });
}
