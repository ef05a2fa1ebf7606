#include "engine/core/Describe.h"
#include "engine/resources/Records.h"
#include "engine/resources/Resources.h"
#include "engine/screen/FigureAtlas.h"
#include "engine/screen/PuppetAim.h"
#include "game/kernel/QuenorHeroID.h"
#include "tests/engine/screen/TestScreen.h"
#include <chrono>
#include <set>

namespace engine {
namespace {

using ::testing::ElementsAre;
using ::testing::HasSubstr;
using ::testing::IsEmpty;

std::vector<std::string> cast() {
    std::vector<std::string> ids;
    std::istringstream text(TestScreen::read(SOURCE_FOLDER "/resources/Figures/Cast.xml"));
    for (std::string line; std::getline(text, line);)
        if (auto at = line.find("<person id=\""); at != line.npos) ids.push_back(line.substr(at + 12, line.find('"', at + 12) - at - 12));
    return ids;
}

struct Puppets : ::testing::Test {
    TestScreen world;
    Puppets() { useResources(world); }
    Ref<Puppet> puppet(const std::string& settings) {
        return world
            .add("<object at='fill'><Canvas/><object name='P' at='bottom' size='500 1000'><Puppet " + settings
                + "/><object name='FarHand'/></object></object>")
            ->find("P")
            ->get<Puppet>();
    }
};

// Draws all characters, to be checked by eye: build/pictures/Cast.png
TEST_F(Puppets, AllHeroesHaveFiguresAndAllFiguresCanBeDrawn) {
    auto ids = cast();
    for (auto hero : valuesOf<QuenorHeroID>())
        if (hero != QuenorHeroID::NewHero) { EXPECT_NE(std::find(ids.begin(), ids.end(), nameOf(hero)), ids.end()) << nameOf(hero); }
    const char* poses[] = {"Idle", "Proud", "Wave", "Think", "Point", "Cheer", "ArmsCrossed", "Talk"};
    const char* faces[] = {"Rest", "Happy", "Joy", "Thinking", "Determined", "Sly"};
    std::string page = "<object at='fill'><Canvas/><Image colour='sky'/>";
    constexpr int across = 16;
    for (std::size_t i = 0; i < ids.size(); ++i) {
        int x = 60 + 120 * int(i % across), y = 815 - 265 * int(i / across);
        page += "<object at='bottom-left' pivot='0.5 0' position='" + std::to_string(x) + " " + std::to_string(y)
            + "' size='115 245'><Puppet figure='" + ids[i] + "' pose='" + poses[i % 8] + "' face='" + faces[i % 6] + "'/></object>";
    }
    world.add(page + "</object>");
    world.frames(2);
    auto start = std::chrono::steady_clock::now();
    world.picture("Cast");
    RecordProperty("milliseconds", int(std::chrono::duration<double, std::milli>(std::chrono::steady_clock::now() - start).count()));
    EXPECT_THAT(world.errors(), IsEmpty());
}

TEST_F(Puppets, HandsMoveSmoothlyToTheNextPoseAndUnknownPosesAreIgnored) {
    auto p = puppet("figure='tovira'");
    world.frames(2);
    world.picture("Puppet");
    world.frames(2);
    auto hand = p->object().find("FarHand");
    float low = hand->transform.worldPosition().y;
    p->pose = "Cheer";
    world.step(0.1f);
    float between = hand->transform.worldPosition().y;
    world.frames(30);
    EXPECT_GT(between, low);
    EXPECT_GT(hand->transform.worldPosition().y, between);
    EXPECT_EQ(p->currentPose(), "Cheer");
    p->pose = "Nonsense";
    world.frames(3);
    EXPECT_EQ(p->currentPose(), "Cheer");
    p->pose = "Walk";
    world.frames(120);
    EXPECT_THAT(p->currentPose(), HasSubstr("Walk"));
    EXPECT_THAT(world.errors(), IsEmpty());
}

TEST_F(Puppets, PrintedFiguresShowANewPoseAtOnceWithoutAnimation) {
    auto p = puppet("figure='tovira' isPrinted='true'");
    auto hand = p->object().find("FarHand");
    world.frames(1);
    auto idle = hand->transform.position();
    p->setPose("Cheer");
    world.frames(1);
    auto cheering = hand->transform.position();
    EXPECT_NE(cheering, idle);
    world.frames(60);
    EXPECT_EQ(hand->transform.position(), cheering);
}

TEST_F(Puppets, FaceOfAnAnimationClipIsShownOnlyDuringTheClip) {
    auto p = puppet("figure='tovira' face='Happy'");
    world.frames(2);
    p->pose = "Throwing";
    world.frames(2);
    EXPECT_EQ(p->currentFace(), "Determined");
    p->pose = "Idle";
    world.frames(2);
    EXPECT_EQ(p->currentFace(), "Happy");
}

TEST_F(Puppets, AllAnimationClipsUseExistingPosesAndFaces) {
    auto book = sharedRecord<PuppetBook>("Figures/Poses");
    auto has = [](auto& all, const std::string& name) {
        return std::any_of(all.begin(), all.end(), [&](auto& one) { return one.name == name; });
    };
    for (auto& clip : book->clips) {
        EXPECT_TRUE(clip.face.empty() || has(book->faces, clip.face)) << clip.name;
        for (auto& step : clip.steps) EXPECT_TRUE(has(book->poses, step.pose)) << clip.name << " " << step.pose;
    }
}

TEST_F(Puppets, ACloseUpShowsTheFaceWithinItsMask) {
    world.add(R"(<object at="fill"><Canvas/><Image colour="paper"/>
      <object size="400 400"><Image colour="sky"/><Mask/><object at="fill"><Puppet figure="tovira" closeUp="450"/></object></object></object>)");
    world.frames(2);
    auto picture = world.picture("Portrait");
    EXPECT_NE(colourAt(picture, {960, 540}), "#a9e0e8") << "the face must be visible here";
    EXPECT_EQ(colourAt(picture, {960, 320}), "#fffdf5") << "the figure must be cut off outside its mask";
}

TEST_F(Puppets, CarriedObjectsStayUprightWhenTheFigureIsMirrored) {
    auto p = puppet("figure='tovira' isMirrored='true'");
    world.frames(2);
    auto up = p->object().find("FarHand")->transform.worldRotation() * Vector3(0, 1, 0);
    EXPECT_GT(up.y, 0.5f);
}

// The five figures have different builds.
TEST_F(Puppets, HandsReachAPointWhateverTheBuildAndThePose) {
    for (std::string figure : {"tovira", "dorrant", "belvane", "jorrun", "nimbrel"})
        for (std::string pose : {"Idle", "Cheer", "Reach mirrored"})
            for (Vector2 distance : {Vector2{140, -60}, Vector2{-60, 120}, Vector2{230, 40}, Vector2{300, 40}}) {
                bool isMirrored = pose.ends_with("mirrored");
                auto p = puppet("figure='" + figure + "' pose='" + pose.substr(0, pose.find(' '))
                    + (isMirrored ? "' isMirrored='true'" : "'"));
                world.frames(20);
                Vector2 chest{0, 480 * (figure == "nimbrel" ? 0.7f : 1.f)};
                auto point = p->transform().toWorld(Vector3(chest + Vector2{isMirrored ? -distance.x : distance.x, distance.y}));
                p->object().add<PuppetAim>()->reach(PuppetArm::Far, point);
                world.frames(2);
                auto hand = p->object().find("FarHand")->transform.worldPosition();
                EXPECT_LT((hand - point).length(), 8) << figure << " " << pose << " " << distance.x << " " << distance.y;
                p->object().parent()->destroyNow();
            }
}

TEST_F(Puppets, AHandStaysOnAMovingThing) {
    screen().setPixels(480, 270);
    auto p = puppet("figure='tovira'");
    world.frames(2);
    auto aim = p->object().add<PuppetAim>();
    float farthest = 0;
    for (int frame = 0; frame < 12; ++frame) {
        screen().picture();                    // without a graphics chip, a figure that was drawn changes less often than the thing moves
        auto thing = p->transform().toWorld(Vector3(150 + 8 * float(frame), 500, 0));
        aim->reach(PuppetArm::Far, thing);
        world.frames(1);
        farthest = std::max(farthest, (p->object().find("FarHand")->transform.worldPosition() - thing).length());
    }
    EXPECT_LT(farthest, 8);
}

TEST_F(Puppets, AllFiguresMoveEquallyOftenOnASlowComputer) {
    screen().setPixels(480, 270);
    Ref<Puppet> figures[] = {puppet("figure='tovira' pose='Walk'"), puppet("figure='tovira' pose='Walk'")};
    Vector3 last[2];
    int changes[2]{};
    for (int frame = 0; frame < 25; ++frame) {
        world.frames(1, 1 / 25.f);
        screen().picture();
        for (int i : {0, 1}) {
            auto hand = figures[i]->object().find("FarHand")->transform.position();
            changes[i] += std::exchange(last[i], hand) != hand;
        }
    }
    EXPECT_GT(std::min(changes[0], changes[1]), 20) << changes[0] << " and " << changes[1];
}

TEST_F(Puppets, APoseCanChangeSingleValuesOfAnother) {
    auto usual = puppet("figure='tovira' pose='Idle'"), changed = puppet("figure='tovira' pose='Idle farArm=-90 farGrip=open'");
    world.frames(2);
    EXPECT_EQ(changed->currentPose(), "Idle");
    auto hand = [](auto& puppet) { return puppet->object().find("FarHand")->transform.worldPosition(); };
    EXPECT_GT(hand(changed).y, hand(usual).y + 100) << "the arm is stretched out";
    EXPECT_THAT(world.errors(), IsEmpty());
}

TEST_F(Puppets, TailIsBehindTheFigureAlsoWhenItLeansBack) {
    for (std::string pose : {"Idle", "RunA", "PullA", "ThrowReady", "Fall"}) {
        auto draw = [&](const std::string& tail) {
            auto p = puppet("figure='fennix' isPrinted='true' pose='" + pose + tail + "'");
            world.frames(2);
            auto picture = world.picture("Tail");
            p->object().parent()->destroyNow();
            return picture;
        };
        auto with = draw(""), without = draw(" tail=0");
        int behind = 0, between = 0;           // numbers of points at which only the tail is visible
        for (float x = 480; x < 1440; x += 8)
            for (float y = 0; y < 1000; y += 8)
                if (colourAt(without, {x, y}) == "#000000" && colourAt(with, {x, y}) != "#000000") ++(x < 960 ? behind : between);
        EXPECT_GT(behind, 100) << pose;
        EXPECT_LT(between, behind / 10) << pose;
    }
}

TEST_F(Puppets, AHandIsDrawnAgainInFrontOfAThing) {
    auto p = puppet("figure='tovira' pose='Idle farArm=-90 farElbow=0'");
    auto front = world.add("<object at='fill'><Canvas order='1'/><object name='Thing' at='fill'><Image colour='sky'/></object>"
                           "<object name='Hand'><PuppetCopy part='FarHand'/></object></object>");
    world.frames(2);
    auto at = p->object().find("FarHand")->transform.worldPosition().xy();
    EXPECT_EQ(colourAt(world.picture("HandBehind"), at), "#a9e0e8");
    front->find("Hand")->get<PuppetCopy>()->original = p->object().add<PuppetAim>();
    world.frames(30);
    EXPECT_NE(colourAt(world.picture("HandInFront"), at), "#a9e0e8");
}

TEST_F(Puppets, AFigureWithScaleZeroStaysEnabled) {
    auto p = puppet("figure='tovira' isPasserBy='true'");
    p->object().transform.setScale({0, 0, 1});
    world.frames(1);
    screen().picture();
    EXPECT_TRUE(p->isEnabled()) << "only a figure that can't be drawn may be disabled";
}

// Without a graphics chip, passers-by are cached as pictures. They must look the same as other figures, and walking must need few pictures.
TEST_F(Puppets, CachedPedestriansLookLikeOtherFiguresAndNeedFewPictures) {
    screen().setPixels(480, 270);
    auto all = world.add(R"(<object name="All"><object name="Camera" position="0 1 -3"><Camera background="#a9e0e8"/></object>
      <object name="Somebody" pivot="0.5 0" size="1 2.1" rotation="0 90 0"><Puppet figure="Osman" face="Happy" colour="#ffe0e0"/></object></object>)");
    auto somebody = all->find("Somebody")->get<Puppet>();
    auto picture = [&] { return screen().picture(); };
    for (std::string pose : {"Idle", "Wave"}) {
        somebody->pose = pose;
        somebody->isPasserBy = false;
        somebody->settle();
        auto whole = picture();
        somebody->isPasserBy = true;
        somebody->settle();
        auto kept = picture();
        int differentPixels = 0;
        for (std::size_t i = 0; i < whole.bytes.size(); i += 4) differentPixels += std::abs(whole.bytes[i] - kept.bytes[i]) > 90;
        EXPECT_LT(differentPixels, whole.width * whole.height / 500) << pose;
    }
    somebody->pose = "Walk";
    std::set<std::vector<std::uint8_t>> legs;
    for (int i = 0; i < 120; ++i) {
        world.step(0.023f);
        auto now = picture();
        // Compares only the legs, in the lower third of the picture, because the eyes blink.
        auto rows = std::size_t(now.width) * 4;
        legs.insert({now.bytes.begin() + std::ptrdiff_t(rows * std::size_t(now.height * 2 / 3)), now.bytes.end()});
    }
    EXPECT_GT(legs.size(), 8u);
    EXPECT_LT(legs.size(), 20u);
}

// Children look closely at the figures on cards, so a cached picture must be as sharp as a drawn figure.
TEST_F(Puppets, CachedFiguresOnCardsAreAsSharpAsDrawnOnes) {
    auto all = world.add(R"(<object name="All"><Canvas/><object name="Card" at="bottom-left" position="200.3 100.4" size="160 177"><Puppet figure="tovira" isPrinted="true"/></object></object>)");
    auto sharpness = [&] {
        for (int i = 0; i < 3; ++i) screen().picture();
        auto p = screen().picture();
        long sum = 0;
        for (std::size_t i = 4; i < p.bytes.size(); i += 4) sum += std::abs(p.bytes[i] - p.bytes[i - 4]);
        return double(sum);
    };
    auto drawn = sharpness();
    all->find("Card")->get<Puppet>()->isPasserBy = true;
    EXPECT_GT(sharpness(), drawn * 0.97);
}

// Without a graphics chip, a figure that moves is drawn into a picture of its own, see Puppet::draw(). That must not be visible.
TEST_F(Puppets, FiguresLookTheSameWhileTheyMoveAsAtRest) {
    auto all = world.add(R"(<object><Canvas/><object at="bottom-left" position="200.4 100.3" size="400 800"><Puppet figure="tovira"/></object></object>)");
    auto figure = all->findBelow<Puppet>();
    screen().picture();
    figure->pose = "Wave";
    figure->settle();
    auto moving = screen().picture();
    figure->colour = Colour::of("#fefefe");    // not visible, but the figure is drawn again, without having moved
    auto resting = screen().picture();
    EXPECT_NE(moving.bytes, resting.bytes) << "the figure wasn't drawn again";
    int differentPixels = 0;
    for (std::size_t i = 0; i < moving.bytes.size(); i += 4) differentPixels += std::abs(moving.bytes[i] - resting.bytes[i]) > 60;
    EXPECT_LT(differentPixels, 20);
}

TEST_F(Puppets, DamagedFiguresAreRejectedAndMissingOnesReported) {
    for (auto text : {"", "figure slim 0 3\nhead 0 0", "figure slim 0 1\nhead 0 0 10 10 0 0\nnonsense"})
        EXPECT_THROW(FigureAtlas::read(text), std::runtime_error) << text;
    puppet("figure='nobody'");
    world.picture("Puppet");
    EXPECT_THAT(world.errors(), ElementsAre("there is no figure nobody"));
}

}
}
