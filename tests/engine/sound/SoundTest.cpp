#include "engine/sound/Sound.h"
#include "engine/sound/Speakers.h"
#include "engine/system/Files.h"
#include "tests/TestGame.h"
#include <chrono>
#include <cstdlib>
#include <cstring>
#include <thread>

namespace engine {
namespace {

using ::testing::ElementsAre;
using ::testing::HasSubstr;

// Returns a WAV file. Each sample is larger than the one before by `increase`. If this is 0, the file is silent.
std::string recording(std::uint32_t seconds, std::uint32_t rate = 1000, std::uint32_t increase = 0) {
    std::string bytes = "RIFF";
    auto put = [&](std::uint32_t value, int count) { for (; count > 0; --count, value >>= 8) bytes += char(value & 255); };
    std::uint32_t size = seconds * rate * 2;
    put(36 + size, 4);
    bytes += "WAVEfmt ";
    put(16, 4); put(1, 2); put(1, 2); put(rate, 4); put(rate * 2, 4); put(2, 2); put(16, 2);
    bytes += "data";
    put(size, 4);
    for (std::uint32_t i = 0; i < seconds * rate; ++i) put(i * increase, 2);
    return bytes;
}

struct Sounds : ::testing::Test {
    TestGame game;
    Ref<Sound> sound(std::uint32_t seconds = 2) {
        auto name = "Silence" + std::to_string(seconds);
        game.write(name + ".wav", recording(seconds));
        return game.add("<object name='S'><Sound clip='" + name + "'/></object>")->get<Sound>();
    }
};

TEST_F(Sounds, PlaybackPositionAdvancesEvenWithoutASoundDevice) {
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

TEST_F(Sounds, PlayingOnADeviceCausesNoErrors) {
    setenv("ALSOFT_DRIVERS", "null", 1);
    Speakers speakers(game);
    EXPECT_TRUE(speakers.hasDevice());
    auto a = sound(6), b = sound();
    mixer().set("MusicLowPass", 500);
    a->group = SoundGroup::Music;
    a->play();
    b->play();
    b->reach = 100;
    game.frames(3);
    game.pause(true);
    game.pause(false);
    for (int i = 0; i < 20; ++i) {                 // gives the game time to read the long clip in the background
        std::this_thread::sleep_for(std::chrono::milliseconds(1));
        game.step(0.001f);
    }
    b->object().destroy();
    a->stop();
    game.frames(3);
    EXPECT_TRUE(game.errors().empty());
}

// Writes the device's output to a file, so that tests can examine it.
struct Recorded : Sounds {
    std::filesystem::path outputFile = game.host.dataFolder / "heard.wav";
    std::vector<std::int16_t> heard;  // recorded samples, without the silence at the start; empty if there is no device that writes files
    Recorded() {
        game.write("Device.conf",
            "[general]\nfrequency=8000\nperiod_size=160\nchannels=mono\nsample-type=int16\n[wave]\nfile=" + outputFile.string() + "\n");
        setenv("ALSOFT_CONF", (game.host.resourceFolders[0] / "Device.conf").c_str(), 1);
        setenv("ALSOFT_DRIVERS", "wave", 1);
    }
    void record(std::chrono::milliseconds time, const std::function<void(std::chrono::milliseconds)>& each) {
        auto start = std::chrono::steady_clock::now();
        {
            Speakers speakers(game);
            if (!speakers.hasDevice()) return;
            for (auto last = start; last - start < time;) {
                each(std::chrono::duration_cast<std::chrono::milliseconds>(last - start));
                std::this_thread::sleep_for(std::chrono::milliseconds(10));
                auto now = std::chrono::steady_clock::now();
                game.step(std::chrono::duration<float>(now - std::exchange(last, now)).count());
            }
        }
        auto file = readFile(outputFile.string());
        heard.resize((file.size() - file.find("data") - 8) / 2);
        std::memcpy(heard.data(), &file[file.find("data") + 8], heard.size() * 2);
        heard.erase(heard.begin(), std::ranges::find_if(heard, [](int sample) { return sample != 0; }));
    }
};

TEST_F(Recorded, MusicIsHeardWithoutGaps) {
    game.write("Rising.wav", recording(6, 1000, 5));
    auto music = game.add("<object name='S'><Sound clip='Rising'/></object>")->get<Sound>();
    std::size_t even = 0;                      // number of samples before the first gap
    // Tries again after a gap, because a busy computer can also cause one.
    for (int tries = 0; tries < 5 && (even == 0 || even < heard.size()); ++tries) {
        music->play();
        record(std::chrono::milliseconds(2300), [](auto) {});  // long enough for more than two of the pieces in which music is read
        if (heard.empty()) GTEST_SKIP() << "the sound library has no device that writes to a file";
        std::erase(heard, 0);
        heard.erase(heard.begin(), heard.begin() + std::min<long>(2000, std::ssize(heard)));             // skips the fade-in
        for (even = 0; even < heard.size() && std::abs(heard[even] - heard[0] - int(even) * 5 / 8) < 100;) ++even;
    }
    EXPECT_GT(even, 8000u);
    EXPECT_EQ(even, heard.size()) << "a gap after " << even / 8 << " ms";
}

// After a long pause without frames, for example while the sound server hangs, OpenAL has played all of the music that it was given.
TEST_F(Recorded, MusicContinuesAfterItHasRunOut) {
    game.write("Rising.wav", recording(30, 1000, 1));          // each sample contains its own position in milliseconds
    auto music = game.add("<object name='S'><Sound clip='Rising'/></object>")->get<Sound>();
    music->pitch = 4;                          // runs out four times faster
    music->play();
    bool wasPaused = false;
    record(std::chrono::milliseconds(3000), [&](auto time) {
        if (time < std::chrono::milliseconds(500) || std::exchange(wasPaused, true)) return;
        std::this_thread::sleep_for(std::chrono::milliseconds(1300));
    });
    if (heard.empty()) GTEST_SKIP() << "the sound library has no device that writes to a file";
    EXPECT_GT(float(std::ranges::max(heard)), music->position() * 1000 - 4000) << "the music must still be heard in the last second";
}

TEST_F(Recorded, StoppingASoundMakesNoClick) {
    game.write("Rising.wav", recording(2, 1000, 16));
    auto sound = game.add("<object name='S'><Sound clip='Rising'/></object>")->get<Sound>();
    sound->play();
    record(std::chrono::milliseconds(1300), [&](auto time) { if (time > std::chrono::milliseconds(900)) sound->stop(); });
    if (heard.empty()) GTEST_SKIP() << "the sound library has no device that writes to a file";
    ASSERT_GT(std::ranges::max(heard), 8000);
    for (std::size_t i = 1; i < heard.size(); ++i) ASSERT_LT(std::abs(heard[i] - heard[i - 1]), 1000) << "after " << i / 8 << " ms";
}

// The headphones are pulled out, and connected again after a while. The music then continues as if it had played all the time.
TEST_F(Recorded, MusicContinuesWhenTheDeviceIsBack) {
    namespace fs = std::filesystem;
    game.write("Rising.wav", recording(30, 1000, 1));          // each sample contains its own position in milliseconds
    auto music = game.add("<object name='S'><Sound clip='Rising'/></object>")->get<Sound>();
    fs::create_symlink("/dev/full", outputFile);               // the device can't write, which counts as disconnected
    Speakers speakers(game);
    if (!speakers.hasDevice()) GTEST_SKIP() << "the sound library has no device that writes to a file";
    music->play();
    auto waitUntil = [&](auto&& condition) {
        for (int i = 0; i < 500 && !condition(); ++i) {
            std::this_thread::sleep_for(std::chrono::milliseconds(10));
            game.step(0.02f);
        }
        return condition();
    };
    fs::remove(outputFile);
    fs::create_directory(outputFile);          // a folder with the file's name, so that the device can't write
    ASSERT_TRUE(waitUntil([&] { return !speakers.hasDevice(); }));
    fs::remove(outputFile);                    // the device can write again, so the next attempt to use it can succeed
    auto lastSample = [&] {
        auto file = fs::exists(outputFile) ? readFile(outputFile) : "";
        std::int16_t sample = 0;
        if (file.size() > 1) std::memcpy(&sample, &file[file.size() / 2 * 2 - 2], 2);
        return sample;
    };
    auto isInSync = [&] { return speakers.hasDevice() && std::abs(float(lastSample()) - music->position() * 1000) < 2000; };
    EXPECT_TRUE(waitUntil(isInSync)) << lastSample() << " ms are heard, but the music is at " << music->position() << " s";
}

TEST_F(Sounds, MixerSetsVolumesByNameAndRejectsUnknownNames) {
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
