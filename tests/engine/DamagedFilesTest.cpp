// Gives damaged files to the functions that read templates, records, pictures, sounds and texts. These may reject the files, but must never
// crash, hang or use unlimited memory. Sanitizers find memory errors.
#include "engine/core/Describe.h"
#include "engine/core/RecordXml.h"
#include "engine/core/Settings.h"
#include "engine/screen/Animator.h"
#include "engine/screen/FigureAtlas.h"
#include "engine/screen/Markup.h"
#include "engine/screen/Material.h"
#include "engine/screen/Pixels.h"
#include "engine/screen/Puppet.h"
#include "engine/sound/Clip.h"
#include "engine/system/Files.h"
#include "engine/system/Preferences.h"
#include "tests/ProcessorTime.h"
#include "tests/TestGame.h"
#include <cstdlib>

namespace engine {
namespace {

namespace fs = std::filesystem;

// Damages a file at random, like broken disks, interrupted transfers and careless editing.
class Damage {
public:
    std::string operator()(std::string bytes) {
        bool isWellFormed = between(0, 2);               // true: only numbers change, so the file's format stays valid
        for (std::size_t times = between(1, 4); times > 0 && !bytes.empty(); --times) {
            std::size_t at = between(0, bytes.size()), length = between(1, std::min<std::size_t>(bytes.size() - at, 60) + 1);
            switch (isWellFormed ? 5 : between(0, 7)) {
            case 0: bytes.resize(at); break;
            case 1: bytes[at] = char(between(0, 256)); break;
            case 2: bytes[at] = char(bytes[at] ^ (1 << between(0, 8))); break;
            case 3: bytes.erase(at, length); break;
            case 4: bytes.insert(between(0, bytes.size()), bytes.substr(at, length)); break;
            case 5: number(bytes, at); break;
            case 6: for (; length > 0; --length) bytes[at++] = char(between(0, 256)); break;
            }
        }
        return bytes;
    }
private:
    std::size_t between(std::size_t first, std::size_t end) { return first + mRandom() % (end - first); }
    void number(std::string& bytes, std::size_t at) {
        static const char* odd[] = {"-1", "0", "nan", "-inf", "1e38", "2147483648", "99999999999999999999", "-0.0001", ""};
        auto from = bytes.find_first_of("0123456789", at), to = bytes.find_first_not_of("0123456789.", from);
        if (from != bytes.npos) bytes.replace(from, std::min(to, bytes.size()) - from, odd[between(0, std::size(odd))]);
    }
    std::mt19937 mRandom{7};
};

ENUM(Leaf, Oak, Elm)
struct Branch {
    Text name;
    float length = 1;
    Leaf leaf{};
    Map<Leaf, int> fruit;
    List<Own<Branch>> branches;
    DESCRIBED(Branch);
};
DESCRIBE(Branch, MEMBER(name), MEMBER(length), MEMBER(leaf), MEMBER(fruit), MEMBER(branches))

struct DamagedFiles : ::testing::Test {
    TestGame game;
    int rounds = std::getenv("ROUNDS") ? std::atoi(std::getenv("ROUNDS")) : 200;         // number of damaged versions of each file

    static std::span<const std::uint8_t> bytesOf(const std::string& s) {
        return {reinterpret_cast<const std::uint8_t*>(s.data()), s.size()};
    }
    static std::string resource(std::string_view path, std::string_view extension) {
        std::string bytes;
        EXPECT_TRUE(readResource(path, extension, bytes)) << path;
        return bytes;
    }
    template<class F> void feed(const std::string& file, F read) {
        ASSERT_FALSE(file.empty());
        read(file);                                                      // the undamaged file must be readable
        Damage damage;
        for (int i = 0; i < rounds; ++i) {
            auto damaged = damage(file);
            ProcessorTime time;
            try { read(damaged); } catch (const std::exception&) {}
            ASSERT_LT(time.seconds(), 0.5) << "round " << i;
        }
    }
};

TEST_F(DamagedFiles, DamagedTemplatesNeverCrashOrHangTheGame) {
    for (auto path : {"Prefabs/UI/InitialLandingUI", "scenes/03_Audio", "scenes/12_UI"}) {
        feed(resource(path, ".xml"), [&](const std::string& text) {
            if (std::string_view(path).starts_with("scenes")) {
                Scene scene("Damaged");
                readScene(scene, text, "damaged.xml");
            } else {
                auto object = instantiate(readTemplate(text, "damaged.xml").get());
                game.frames(3);
                object->destroyNow();
            }
        });
    }
}

TEST_F(DamagedFiles, DamagedSavesNeverCrashOrHangTheGame) {
    Branch tree{.name = "Trunk & roots", .leaf = Leaf::Elm, .fruit = {{Leaf::Oak, 3}, {Leaf::Elm, 0}}};
    tree.branches = {Own<Branch>(own<Branch>(tree)), nullptr, Own<Branch>(own<Branch>())};
    feed(toXml(tree), [](const std::string& text) { toXml(fromXml<Branch>(text)); });
}

TEST_F(DamagedFiles, DamagedRecordsNeverCrashOrHangTheGame) {
    feed(resource("Figures/Poses", ".xml"), [](const std::string& text) {
        PuppetBook book;
        readShortForm(type_of<PuppetBook>(), &book, text, "damaged.xml");
    });
    feed(resource("Animations/Title", ".xml"), [](const std::string& text) {
        AnimatorController c;
        readShortForm(type_of<AnimatorController>(), &c, text, "damaged.xml");
    });
    feed(resource("Effects/Burning", ".xml"), [&](const std::string& text) {
        game.write("Damaged.xml", text);
        Material::load("Damaged");
    });
}

TEST_F(DamagedFiles, DamagedPicturesNeverCrashOrHangTheGame) {
    auto drawing = resource("UI/Button", ".drawing");
    auto read = [](const std::string& file) { return BakedDrawing::read(bytesOf(file)).unpack(); };
    feed(drawing, read);
    auto png = game.host.dataFolder / "picture.png";
    writePng(png, read(drawing));
    feed(readFile(png), [](const std::string& file) { readPng(bytesOf(file)); });
    feed(resource("Figures/jorrun", ".figure"), [](const std::string& file) { FigureAtlas::read(file); });
}

TEST_F(DamagedFiles, DamagedSoundsNeverCrashOrHangTheGame) {
    feed(resource("Sounds/ButtonClick", ".flac"), [&](const std::string& file) {
        game.write("Damaged.flac", file);
        releaseMemory();
        if (auto clip = Clip::load("Damaged")) clip->samples();
    });
}

TEST_F(DamagedFiles, DamagedPreferencesNeverCrashOrHangTheGame) {
    feed("<dictionary><item><key><string>a</string></key><value><string>1</string></value></item></dictionary>",
        [&](const std::string& text) {
            std::ofstream(game.host.dataFolder / "Preferences.xml") << text;
            engine::Preferences preferences(game);
            preferences.number("a");
        });
}

std::string repeated(std::string_view text, int times) {
    std::string all;
    while (times-- > 0) all += text;
    return all;
}

TEST_F(DamagedFiles, ExtremelyNestedFilesNeverCrashTheGame) {
    constexpr int levels = 100000;
    auto nested = [](const std::string& begin, const std::string& end) { return repeated(begin, levels) + repeated(end, levels); };
    game.log.clear();
    readTemplate(nested("<object>", "</object>"), "deep.xml");
    EXPECT_EQ(game.errors().size(), 1u);
    EXPECT_THROW(fromXml<Branch>(nested("<Branch><branches>", "</branches></Branch>")), std::runtime_error);
    Branch branch;
    EXPECT_THROW(
        readShortForm(type_of<Branch>(), &branch, nested("<Branch><branches>", "</branches></Branch>"), "deep.xml"), std::runtime_error);
    MarkedText::read(nested("<b>", "</b>"), 40);
}

TEST_F(DamagedFiles, DamagedTextsNeverCrashOrHangTheGame) {
    feed("Take the <b>red</b> <colour=#ff0000><size=120%>card</size></colour> &amp; <i>go</i>", [](const std::string& text) {
        auto marked = MarkedText::read(text, 40);
        for (std::size_t i = 0; i < marked.text.size(); ++i) marked.styleAt(i);
    });
}

}
}
