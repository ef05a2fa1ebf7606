#include "engine/sound/Sound.h"
#include "engine/sound/Speakers.h"
#include "tests/TestGame.h"
#include <cstdlib>

namespace engine {
namespace {

using ::testing::ElementsAre;
using ::testing::HasSubstr;

struct Sounds : ::testing::Test {
    TestGame game;
    std::shared_ptr<Clip> clip = std::make_shared<Clip>();
    Ref<Sound> sound() {
        clip->rate = 1000;
        clip->channels = 1;
        clip->samples.resize(2000);
        auto s = game.add("<object name='S'><Sound/></object>")->get<Sound>();
        s->clip = clip;
        return s;
    }
};

TEST_F(Sounds, KeepTheirTimeWithoutSpeakers) {
    auto s = sound();
    EXPECT_FALSE(s->isPlaying());
    s->play();
    game.step(0.5f);
    EXPECT_FLOAT_EQ(s->position(), 0.5f);
    s->pitch = 0.5f;
    game.step(0);
    game.step(1);
    EXPECT_FLOAT_EQ(s->position(), 1);
    s->play();
    EXPECT_EQ(s->position(), 0);
    s->setPosition(99);
    EXPECT_FALSE(s->isPlaying());
    s->loops = true;
    s->play();
    game.step(5);
    EXPECT_FLOAT_EQ(s->position(), 0.5f);
    s->object().setActive(false);
    EXPECT_FALSE(s->isPlaying());
}

TEST_F(Sounds, AreSentToTheDevice) {
    setenv("ALSOFT_DRIVERS", "null", 1);
    Speakers speakers(game);
    EXPECT_TRUE(speakers.isHeard());
    auto a = sound(), b = sound();
    mixer().set("MusicLowPass", 500);
    a->group = SoundGroup::Music;
    a->play();
    b->play();
    b->reach = 100;
    game.frames(3);
    b->object().destroy();
    a->stop();
    game.frames(3);
    EXPECT_TRUE(game.errors().empty());
}

TEST_F(Sounds, TheMixerKnowsItsFourNames) {
    mixer().set("SFXVolume", -20);
    EXPECT_FLOAT_EQ(mixer().volume(SoundGroup::Effects), 0.1f);
    mixer().set("MusicVolume", -80);
    EXPECT_EQ(mixer().volume(SoundGroup::Layers), 0);
    EXPECT_THROW(mixer().set("Volume", 1), std::out_of_range);
}

TEST_F(Sounds, ADamagedFileIsReported) {
    game.write("Broken.wav", "RIFF nonsense");
    EXPECT_FALSE(Clip::load("Broken"));
    EXPECT_THAT(game.errors(), ElementsAre(HasSubstr("Broken.wav")));
    EXPECT_FALSE(Clip::load("Missing"));
    EXPECT_EQ(game.errors().size(), 1u);
}

}
}
