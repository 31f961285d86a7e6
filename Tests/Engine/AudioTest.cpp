/*
 * Plays a good, a cut and a missing sound through each call of Audio, once with SDL's silent
 * driver and once with a driver name that SDL does not know. Nothing can be heard, so the test
 * looks at the numbers playEffect() returns and otherwise only needs the calls to come back.
 */
#include "Engine/Audio/Audio.h"

#include "Tests/Engine/EngineTest.h"

#include <cstdlib>

// A tenth of a second of silence.
static std::string wave()
{
    const uint32_t size = 44100 / 10 * 4;
    const auto number = [](uint32_t value, int bytes) {
        return std::string(reinterpret_cast<char*>(&value), size_t(bytes));
    };
    // The sizes are bytes: 4410 moments of 2 channels with 2 bytes each make 17640, and 36 more
    // bytes of header follow the first size.
    return "RIFF" + number(36 + size, 4) + "WAVEfmt " + number(16, 4) + number(1, 2) + number(2, 2) +
        number(44100, 4) + number(44100 * 4, 4) + number(4, 2) + number(16, 2) + "data" + number(size, 4) +
        std::string(size, 0);
}

class AudioTest : public EngineTest, public testing::WithParamInterface<const char*> {
protected:
    AudioTest()
    {
        // SDL reads this when it opens its audio, so it comes before the test asks for Audio.
        setenv("SDL_AUDIODRIVER", GetParam(), 1);
        memoryFiles()["click.wav"] = wave();
        // 30 bytes end within the format block, before any sound data.
        memoryFiles()["broken.wav"] = wave().substr(0, 30);
    }
};

TEST_P(AudioTest, EveryCallSucceeds)
{
    auto& audio = Audio::singleton();
    for (const char* file : {"click.wav", "broken.wav", "missing.wav"}) {
        const auto effect = audio.playEffect(file, {.loop = true, .pitch = 1.5f, .pan = -1});
        EXPECT_NE(effect, 0u);
        EXPECT_NE(effect, 0xFFFFFFFFu);
        EXPECT_NE(audio.playEffect(file), effect);
        audio.playMusic(file, true);
        audio.pauseMusic();
        audio.resumeMusic();
        audio.stopEffect(effect);
    }
    audio.end();
    audio.resumeAllEffects();
    audio.playEffect("click.wav");
}
INSTANTIATE_TEST_SUITE_P(Devices, AudioTest, testing::Values("dummy", "none"));
