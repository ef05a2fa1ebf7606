// Tests all pages of the front end by touching them: each button must have a visible effect, and the map must be easy to reach from
// everywhere.
//
//   MINUTES=60 SEED=7 ./test EveryPage         plays for longer (game time, default 10 minutes), with other random touches
#include "engine/screen/Button.h"
#include "engine/screen/Graphic.h"
#include "engine/screen/Input.h"
#include "engine/screen/Label.h"
#include "engine/screen/Screen.h"
#include "game/content/SavedComics.h"
#include "game/tools/debug/FrontEndMapViewDebugger.h"
#include "game/ui/UIPopupBase.h"
#include "tests/Child.h"
#include "tests/WildHands.h"
#include "tests/frontend/FrontEndGame.h"
#include <set>

namespace {

bool isBelow(const Object* o, const Object* above) {
    for (; o; o = o->parent().get()) if (o == above) return true;
    return false;
}

struct EveryTouch : FrontEndGame {
    EveryTouch() {
        completeTutorials();
        Tarnwick::MissionSystem::ComicPanelSequence story;
        story.ComicPanels.resize(2);
        for (auto& [id, series] : SeriesCollection::Library()->Series)
            for (int i = 0; i < 5; ++i) SavedComics::SaveCompletedComic(story, *series, "lumira", 0); // fills the first act's shelf
        open();
        game.scenes.find("MapDebugger")->get<FrontEndMapViewDebugger>()->SimulateProgress();
        goHome();
    }
    void goHome() {                            // reopens the front end, as when the game is started again
        if (GameContextManager::Get()->CurrentContextId() == GameContextId::FrontEnd) open(GameContextId::Explore);
        open();
    }
    bool isHome() {
        auto modes = GameContextManager::Get();
        if (modes->IsMiddleOfContextChange() || modes->CurrentContextId() != GameContextId::FrontEnd) return false;
        return shown() == FrontEndUIViewScreens::MapScreen && UIPopupBase::ActivePopups().empty();
    }
    std::vector<EnumName> pageIds() {
        std::vector<EnumName> ids;
        for (auto& page : LoadedFrontEnd()->object().findAllBelow<UIScreenBase>(Find::All)) ids.push_back(page->GetScreenId());
        return ids;
    }
    void wait(double seconds) { game.frames(int(seconds * 20), 0.05f); }

    // Returns the objects that can be touched. The key is their path. Of similar objects, only the first two are included.
    std::map<std::string, Vector2> touchable() {
        std::map<std::string, Vector2> all;
        std::map<std::string, int> kinds;
        for (auto& handler : game.findAll<ClickHandler>()) {
            auto* component = dynamic_cast<Component*>(handler.get());
            auto* button = dynamic_cast<Button*>(component);
            if (!component || (button && !button->isUsable())) continue;
            auto& object = component->object();
            auto at = screen().toScreen(object, object.transform.toWorld(Vector3(object.transform.rectangle().centre())));
            auto graphics = at ? screen().at(*at) : std::vector<Ref<Graphic>>();
            if (graphics.empty() || !isBelow(&graphics.front()->object(), &object)) continue;       // something else covers the object
            auto parent = object.parent();
            if (++kinds[(parent && parent->parent() ? parent->parent()->path() : "") + "/" + object.name] <= 2)
                all.emplace(object.path(), *at);
        }
        return all;
    }

    using Snapshot = std::map<std::string, std::string>;       // the text and the rounded position of each visible graphic, by its path
    Snapshot visibleGraphics() {
        Snapshot all;
        std::map<std::string, int> known;
        for (auto& graphic : game.findAll<Graphic>()) {
            auto& object = graphic->object();
            auto at = screen().toScreen(object, object.transform.toWorld(Vector3(object.transform.rectangle().centre())));
            if (!at || !Rectangle{{0, 0}, screen().size()}.contains(*at)) continue;
            auto path = object.path();
            auto label = graphic.as<Label>();
            auto corner = screen().toScreen(object, object.transform.toWorld(Vector3(object.transform.rectangle().min))).value_or(*at);
            std::string state = label ? label->text : "";
            for (float coordinate : {at->x, at->y, corner.x, corner.y}) state += "," + std::to_string(int(coordinate / 10));
            all[path + "#" + std::to_string(known[path]++)] = state;
        }
        return all;
    }
    static std::set<std::string> differences(const Snapshot& a, const Snapshot& b) {
        std::set<std::string> all;
        for (auto& [path, state] : a) if (auto found = b.find(path); found == b.end() || found->second != state) all.insert(path);
        for (auto& [path, state] : b) if (!a.contains(path)) all.insert(path);
        return all;
    }
    // True if the touch has a visible effect, apart from running animations and the touched button, which looks pressed for a moment.
    bool changesSomething(const std::string& touched, Vector2 at) {
        auto before = visibleGraphics();
        wait(1);
        auto idle = visibleGraphics();
        auto moving = differences(before, idle);
        for (auto kind : {InputEvent::Press, InputEvent::Release}) {
            input().take({.kind = kind, .pointer = 1, .position = at});
            game.frames(2, 0.05f);
        }
        wait(0.2);
        auto soon = visibleGraphics();
        wait(1);
        if (GameContextManager::Get()->IsMiddleOfContextChange()
            || GameContextManager::Get()->CurrentContextId() != GameContextId::FrontEnd)
            return true;
        auto changed = differences(idle, visibleGraphics()), atOnce = differences(idle, soon);
        return std::ranges::any_of(changed, [&](auto& path) { return !moving.contains(path); }) ||
            std::ranges::any_of(atOnce, [&](auto& path) { return !moving.contains(path) && !path.starts_with(touched); });
    }
    void show(EnumName page) {
        if (GameContextManager::Get()->CurrentContextId() != GameContextId::FrontEnd
            || GameContextManager::Get()->IsMiddleOfContextChange()) {
            game.run(4);
            goHome();
        }
        for (auto& popup : LoadedFrontEnd()->object().findAllBelow<UIPopupBase>(Find::All)) if (popup->IsVisible()) popup->Hide();
        map()->Back();
        LoadedFrontEnd()->ShowScreen(FrontEndUIViewScreens::MapScreen);
        LoadedFrontEnd()->ShowScreen(page);
        wait(1.5);
    }
};

// Buttons without a visible effect, because they lead to the tab or page that is already open. Each row names the page on which the button
// is, and the end of the button's path.
const std::multimap<std::string, std::string> leadsToOpenPage = {{"FrontEndMyComicBrowser", "RootObject/First"},
    {"FrontEndMyComicBrowser", "Row/MyComics/Button"}, {"ComicAlbum", "RootObject/First"}, {"IssueSelectScreen", "RootObject/First"},
    {"CharacterHistorySelectionScreen", "Row/Heroes/Button"}, {"AchievementScreen", "Row/Achievements/Button"},
    {"AchievementScreen", "AchievementsTab"}, {"PACHeroDecksScreen", "OpenTab"}, {"PACHeroDeckDictionaryScreen", "OpenTab"}};

TEST(EveryButton, HasAVisibleEffect) {
    EveryTouch pages;
    int touched = 0;
    for (auto& id : pages.pageIds()) {
        pages.show(id);
        for (auto& [path, at] : pages.touchable()) {
            pages.show(id);
            auto now = pages.touchable();
            auto place = now.find(path);
            if (place == now.end()) continue;  // some buttons are only there at times
            ++touched;
            if (std::ranges::any_of(leadsToOpenPage, [&](auto& known) { return id.str() == known.first && path.ends_with(known.second); }))
                continue;
            EXPECT_TRUE(pages.changesSomething(path, place->second)) << id << ": nothing is seen after a touch of " << path;
        }
    }
    EXPECT_GT(touched, 100);
    EXPECT_THAT(pages.game.errors(), testing::IsEmpty());
}

struct EveryPage : testing::TestWithParam<int> {};
TEST_P(EveryPage, LeadsBackToTheMap) {
    EveryTouch pages;
    auto& game = pages.game;
    std::mt19937 random(unsigned(settingOr("SEED", GetParam())));
    std::set<std::string> seen;
    for (double end = game.host.clock.now() + settingOr("MINUTES", 10) * 60; game.host.clock.now() < end;) {
        WildHands hands(game, unsigned(random()), GetParam());
        hands.play(5 + double(random() % 20));
        Child child(game, game, unsigned(random()));
        child.frameRate = 10;
        constexpr int mostTouches = 400;
        for (int touches = 0; !pages.isHome(); ++touches) {
            if (auto view = LoadedFrontEnd(); view && view->GetActiveScreen()) seen.insert(pages.shown().str());
            std::string situation;
            for (auto& one : hands.last) situation += "\n  " + one;
            for (auto& text : game.texts()) situation += " \"" + text + "\"";
            ASSERT_LT(touches, mostTouches) << "the map can't be reached. " << situation;
            if (touches % 3) game.press("Escape");
            else child.act();
            game.frames(4, 0.1f);
            bool isAway = GameContextManager::Get()->CurrentContextId() != GameContextId::FrontEnd;
            if (isAway && !GameContextManager::Get()->IsMiddleOfContextChange()) pages.open();
        }
        ASSERT_THAT(game.errors(), testing::IsEmpty()) << testing::PrintToString(hands.last);
        auto ids = pages.pageIds();
        if (random() % 2) LoadedFrontEnd()->ShowScreen(ids[random() % ids.size()]);      // the next random touches begin on this page
    }
    EXPECT_GE(seen.size(), 6u) << testing::PrintToString(seen);
}
INSTANTIATE_TEST_SUITE_P(
    , EveryPage, testing::Values(60, 5), [](auto& info) { return "At" + std::to_string(info.param) + "FramesASecond"; });
}
