// Taps random buttons like a child, and runs through the streets: from the map to encounters, comics and rewards, and back to the map. The
// game must always make progress.
//
//   RUNS=50 SEED=7 ./test PlayedByChance        plays more runs; a failure names its seed
//   READ=read.txt RUNS=50 ./test PlayedByChance also lists all texts by frequency, to find jokes that repeat too often
#include "engine/screen/Button.h"
#include "engine/screen/Graphic.h"
#include "engine/screen/Input.h"
#include "engine/screen/Label.h"
#include "engine/screen/Screen.h"
#include "game/NAS_PickACard/Controller/PickACardPlayerSaveDataManager.h"
#include "game/NAS_PickACard/GamePlay/VARORAEventManager.h"
#include "game/NAS_PickACard/GamePlay/VARORARunManager.h"
#include "game/kernel/GameContextManager.h"
#include "game/kernel/VelmoSceneManager.h"
#include "game/ui/UIScreenBase.h"
#include "game/ui/UIViewBase.h"
#include "game/ui/VelmoUIManager.h"
#include "tests/TestGame.h"
#include "tests/ui/Legibility.h"
#include <cstdlib>
#include <fstream>
#include <iomanip>
#include <map>
#include <numeric>
#include <random>
#include <set>
#include <sstream>

using namespace Tarnwick::NASPickACard::GamePlay;

namespace {

int setting(const char* name, int usual) {
    auto* text = std::getenv(name);
    return text ? std::atoi(text) : usual;
}

// Counts how often each text appeared on the screen.
struct Reader {
    std::map<std::string, int> times;
    std::set<std::string> seen;                // texts that are visible at the moment

    void look(TestGame& game) {
        std::set<std::string> now;
        for (auto& label : game.findAll<Label>()) if (label->object().isActive()) now.insert(label->plainText());
        for (auto& text : now) if (!seen.contains(text)) ++times[text];
        seen = std::move(now);
    }
    void write(const std::string& file) const {
        std::vector<std::pair<int, std::string>> all;
        for (auto& [text, count] : times) all.emplace_back(count, text);
        std::ranges::sort(all, std::greater());
        std::ofstream out(file);
        for (auto& [count, text] : all) out << count << '\t' << std::quoted(text) << '\n';
    }
};

struct RandomChild {
    static constexpr float frame = 0.05f;      // seconds; long frames make the test faster
    TestGame& game;
    std::mt19937 chance;
    std::vector<std::string> last{};           // the latest actions, for failure messages
    double time = 0;                           // seconds of game time
    Reader* reader = nullptr;

    float random(float from, float to) { return std::uniform_real_distribution(from, to)(chance); }
    void wait(float seconds) {
        int frames = std::max(1, int(seconds / frame));
        for (int i = 0; i < frames; i += 6) {
            game.frames(std::min(6, frames - i), frame);
            if (reader) reader->look(game);
        }
        time += double(frames) * double(frame);
    }
    void touch(Vector2 at, float seconds, const std::string& what) {
        input().take({.kind = InputEvent::Press, .pointer = 1, .position = at});
        wait(seconds);
        input().take({.kind = InputEvent::Release, .pointer = 1, .position = at});
        last.push_back(what);
        if (last.size() > 12) last.erase(last.begin());
    }

    // Returns a button's weight in the random choice. The weights make the child start runs often, and rarely leave them.
    static float weightOf(const Object& o) {
        auto modes = GameContextManager::Get();
        bool isInRun = modes && modes->CurrentContext() && modes->CurrentContextId() == GameContextId::PAC_Run;
        if (!isInRun && o.path().find("BtnBack") != std::string::npos) return 0.4f;
        constexpr std::pair<std::string_view, float> weights[] = {
            {"/PlayButton", 8}, {"/MapIconsRoot", 30}, {"BtnBack", 0.02f}, {"/BackButton", 4}, {"GrownUps", 0}, {"MapButton", 0.3f}};
        auto path = o.path();
        for (auto& [part, weight] : weights) if (path.find(part) != path.npos) return weight;
        return 1;
    }

    void step() {
        std::vector<std::pair<Vector2, Object*>> open;
        std::vector<float> weights;
        for (auto& button : game.findAll<Button>()) {
            auto& o = button->object();
            auto at = button->isUsable() ? screen().toScreen(o, o.transform.toWorld(Vector3(o.transform.rectangle().centre())))
                                         : std::nullopt;
            if (!at || at->x < 0 || at->y < 0 || at->x > screen().size().x || at->y > Screen::height) continue;
            auto met = screen().at(*at);
            const Object* front = met.empty() ? nullptr : &met.front()->object();
            while (front && front != &o) front = front->parent().get();
            if (!front) continue;
            open.emplace_back(*at, &o);
            weights.push_back(weightOf(o));
        }
        bool isInStreet = VARORAEventManager::Get() && VARORAEventManager::Get()->CurrentState() == VARORAManagerStates::Inactive;
        float totalWeight = std::accumulate(weights.begin(), weights.end(), 0.f);
        if (isInStreet && random(0, totalWeight + 1) > totalWeight)
            touch({screen().size().x - random(100, 400), random(250, 500)}, random(0.5f, 3), "runs");
        else if (open.empty() || random(0, 1) < 0.12f)
            touch({random(100, screen().size().x - 100), random(100, 1000)}, 0.1f, "taps anywhere");
        else {
            auto& [at, object] = open[std::size_t(std::discrete_distribution(weights.begin(), weights.end())(chance))];
            touch(at, 0.1f, object->path());
        }
        wait(random(0.05f, 1.2f));
    }
};

struct Progress {
    std::string mode, screen;
    int points = 0, events = 0;
    VARORAManagerStates state{};
    bool operator==(const Progress&) const = default;
    static Progress now() {
        auto modes = GameContextManager::Get();
        auto runs = VARORARunManager::Get();
        auto views = VelmoUIManager::Get();
        auto view = views ? views->ActiveOverlayView() : nullptr;
        auto screen = view ? view->GetActiveScreen() : nullptr;
        return {modes && modes->CurrentContext() ? modes->CurrentContextId().str() : "", screen ? screen->GetScreenId().str() : "",
            Quenor_2_0::PlayerData::Controller::PickACardPlayerSaveDataManager::Get()->ActiveData.HeroPoints, runs->EventsFinished,
            VARORAEventManager::Get() ? VARORAEventManager::Get()->CurrentState() : VARORAManagerStates::Inactive};
    }
};

// Returns texts that can't be read and buttons that can't be touched in the open view. Ignores things that are still moving.
Faults faultsNow(RandomChild& child) {
    auto look = [] {
        auto views = VelmoUIManager::Get();
        auto view = views ? views->ActiveOverlayView() : nullptr;
        return view ? illegible(view->object()) : Faults{};
    };
    child.wait(1.5f);
    auto faults = look();
    child.wait(0.2f);
    auto after = look();
    std::erase_if(faults, [&](auto& fault) {
        auto has = [](const std::string& text, std::string_view part) { return text.find(part) != text.npos; };
        // Cards in the hand are small until they are held, so faults of their size don't count.
        bool isInHand = has(fault.first, "/CardSlotParent/") && (has(fault.second, " to touch") || has(fault.second, " has letters "));
        bool isForDevelopers = has(fault.first, "/MapDebugger/");
        bool isPlaceOnMap = has(fault.first, "/MapIconsRoot/") && has(fault.second, " units from ");
        return isInHand || isForDevelopers || isPlaceOnMap || !after.contains(fault.first) || after.at(fault.first) != fault.second;
    });
    return faults;
}

TEST(PlayedByChance, RandomTapsNeverBlockTheGame) {
    constexpr float maxSecondsWithoutProgress = 4 * 60;        // of game time
    int seed = setting("SEED", 1);
    TestGame game;
    game.host.chance.seed(std::uint64_t(seed));
    game.part<Shortcut>().mode = GameContextId::FrontEnd;
    game.load("01_Main");
    RandomChild child{game, std::mt19937(unsigned(seed))};
    Reader reader;
    auto* textListFile = std::getenv("READ");  // null: doesn't list the texts
    if (textListFile) child.reader = &reader;
    child.wait(10);
    game.picture("by-chance-map");             // opens the window, which is needed to measure letters
    constexpr std::pair<int, int> shapes[] = {{1920, 1080}, {1440, 1080}, {2520, 1080}};
    auto [width, height] = shapes[seed % 3];   // the seed also decides the screen's shape and the font
    screen().setPixels(width, height);
    setReadingFont(seed % 2 ? "Andika" : "OpenDyslexic");
    auto progress = Progress::now();
    double lastProgress = 0;                   // game time of the last progress, in seconds
    int won = 0, wanted = setting("RUNS", 2);
    Faults faults;
    for (int steps = 1; won < wanted; ++steps) {
        child.step();
        if (steps % 12 == 0) faults.merge(faultsNow(child));
        if (auto now = Progress::now(); !(now == progress)) {
            won += now.points > progress.points;
            progress = now;
            lastProgress = child.time;
            if (textListFile) reader.write(textListFile);
        }
        if (child.time - lastProgress < maxSecondsWithoutProgress) continue;
        std::ostringstream story;
        for (auto& what : child.last) story << "\n  " << what;
        auto& log = game.log;
        story << "\nThe log ends with:";
        for (auto i = log.size() - std::min<std::size_t>(log.size(), 15); i < log.size(); ++i) story << "\n  " << log[i];
        game.picture("by-chance");
        FAIL() << "seed " << seed << ": no progress in " << progress.mode << ", " << progress.screen << ", " << nameOf(progress.state)
               << ", after " << won << " runs. The child did:" << story.str();
    }
    for (auto& [object, fault] : faults) ADD_FAILURE() << "seed " << seed << ": " << object << " " << fault;
    EXPECT_THAT(game.errors(), testing::IsEmpty()) << "seed " << seed;
}

}
