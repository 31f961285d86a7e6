#include "App/AudioManager.h"

#include "Tests/App/AppTest.h"

namespace {
class Sounds : public AppTest {
protected:
    Sounds()
    {
        Files::singleton().setMemoryFile(
            "resource/sound/sound.xml",
            "<s Path='sound/'><e Id='12' TimeGap='500' Name='a.wav;b.wav'/><e Id='12' Name='c.wav'/>"
            "<e Id='13' Name='a.wav' Loop='1'/><e Id='14'/></s>");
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
