#include "App/AudioManager.h"

#include "Tests/App/AppTest.h"

namespace {

std::string silence() // a second, in 8 bits
{
    const std::string head(
        "RIFF\x64\x1f\0\0WAVEfmt \x10\0\0\0\1\0\1\0\x40\x1f\0\0\x40\x1f\0\0\1\0\x8\0data\x40\x1f\0\0", 44);
    return head + std::string(8000, char(0x80));
}

class Sounds : public AppTest {
protected:
    Sounds()
    {
        setenv("SDL_AUDIODRIVER", "dummy", 1);
        memoryFiles()["resource/sound/sound.xml"] =
            "<s Path='sound/'><e Id='12' TimeGap='500' Name='a.wav;b.wav'/><e Id='12' Name='c.wav'/>"
            "<e Id='13' Name='a.wav' Loop='1'/><e Id='14'/></s>";
        for (const char* name : {"sound/a.wav", "sound/b.wav"})
            memoryFiles()[name] = silence();
    }
    AudioManager& audio = AudioManager::Instance();
};

} // namespace

TEST_F(Sounds, AnEffectKeepsItsDistance)
{
    EXPECT_EQ(audio.PlayEffect(12), AudioManager::kNotPlayed); // no table yet
    ASSERT_TRUE(audio.Init());
    const auto plays = [&] { return audio.PlayEffect(12) != AudioManager::kTooSoon; };
    EXPECT_TRUE(plays());
    sleep(0.3);
    EXPECT_FALSE(plays());
    sleep(0.3);
    EXPECT_TRUE(plays());
    EXPECT_EQ(audio._getAudioInfo(12)->names.size(), 2u); // the first of two entries
    EXPECT_EQ(audio.PlayEffect(14), AudioManager::kNotPlayed);
    EXPECT_EQ(audio.PlayEffect(99), AudioManager::kNotPlayed);
}

TEST_F(Sounds, SwitchesHoldForWhatIsPlayedLater)
{
    ASSERT_TRUE(audio.Init());
    audio.SetAllSound(false);
    EXPECT_EQ(audio.PlayEffect(13), AudioManager::kNotPlayed);
    EXPECT_EQ(audio.PlayEffect("sound/a.wav"), AudioManager::kNotPlayed);
    audio.SetPlayEffectAudion(true);
    EXPECT_FALSE(audio.IsSoundPlay());
    audio.SetPlayBackgroundAudio(true);
    EXPECT_TRUE(audio.IsSoundPlay());
}

TEST_F(Sounds, TheMusicAskedForLastBeginsWhenItIsSwitchedOn)
{
    ASSERT_TRUE(audio.Init());
    audio.SetPlayBackgroundAudio(false);
    audio.PlayBackground(12);
    EXPECT_FALSE(Audio::singleton().isMusicPlaying());
    audio.SetPlayBackgroundAudio(true);
    EXPECT_TRUE(Audio::singleton().isMusicPlaying());
    audio.SetPlayBackgroundAudio(false);
    EXPECT_FALSE(Audio::singleton().isMusicPlaying());
}
