/*
 * Checks how the language, the sound and the game settings are chosen, stored in user.tmp and read
 * back, and how version texts become numbers. The environment reads the stored file when it is
 * first used, so a test must write that file, or set the version, before its first
 * getSEInstance(). Language, sound and text direction live in objects of their own, which the
 * tests ask to see whether a loaded value has reached them.
 */
#include "App/AudioManager.h"
#include "App/CSystemEnvironment.h"
#include "Config/Text.h"
#include "Engine/App/Application.h"
#include "Engine/Text/Label.h"
#include "Tests/App/AppTest.h"

namespace {
class SystemEnvironment : public AppTest {
protected:
    // The device's values are global and would otherwise reach the next test.
    ~SystemEnvironment() override { device() = {}; }
    void store(const std::string& attributes)
    {
        std::ofstream(path + "user.tmp") << "<List " << attributes << "/>";
    }
};
} // namespace

TEST_F(SystemEnvironment, TheFirstLanguageIsTheDevices)
{
    const struct {
        const char *name, *device, *country;
        // local is the device's language, current the one the app then uses. French is known as 4
        // but has no texts, so the app falls back to 1. For "zh" the country decides between 2 and
        // 3.
        int local, current;
    } cases[] = {
        {"with texts", "ar", "", 14, 14}, {"without texts", "fr", "", 4, 1},
        {"unknown", "xx", "", 1, 1},      {"China", "zh", "CN", 2, 1},
        {"Taiwan", "zh", "TW", 3, 1},     {"Norwegian", "nb", "", 15, 1},
        {"an old code", "in", "", 31, 1}, {"a country's language", "pt", "", 13, 1},
    };
    for (const auto& c : cases) {
        device().language = c.device;
        java().answer("getCountry", [&](auto&) { return c.country; });
        EXPECT_EQ(CSystemEnvironment::getlocalLanguageFormSystem(), c.local) << c.name;
        // With 0 no language is chosen, so init() picks one again instead of keeping that of the
        // case before.
        CSystemEnvironment::singleton().setCurLanguage(0);
        CSystemEnvironment::singleton().init();
        EXPECT_EQ(getSEInstance().getCurLanguage(), c.current) << c.name;
        EXPECT_EQ(textDirection().rightToLeft, c.current == 14) << c.name;
    }
}

TEST_F(SystemEnvironment, AStoredLanguageStays)
{
    device().language = "fr";
    // The stored 14 wins over the device's French. CloseSound alone turns off both effects and
    // music. QoxID and ServerIP are ignored here, as LoginControl is not set.
    store("Language='14' CloseSound='1' Particle='0' ServerID='7' QoxID='5' ServerIP='10.0.0.1'");
    EXPECT_EQ(getSEInstance().getCurLanguage(), 14);
    EXPECT_EQ(TextConfigManager::singleton().curLanguage, 14);
    EXPECT_FALSE(
        AudioManager::Instance().IsPlayEffectAudio() || AudioManager::Instance().IsPlayBackgroundAudio());
    EXPECT_FALSE(getSEInstance().isOpenParticleSyetem());
    EXPECT_EQ(getSEInstance().getGameSettings().serverId, 7);
    EXPECT_FALSE(getSEInstance().getGameSettings().loginId); // this build remembers no account
    EXPECT_EQ(getSEInstance().getLoginSrvIP(), "");
}

TEST_F(SystemEnvironment, SettingsSurviveTheProcess)
{
    setVersion("LoginControl='1'");
    auto* environment = &getSEInstance();
    EXPECT_EQ(environment->getLoginSrvIP(), "127.0.0.1"); // the configured one
    environment->setCurLanguage(14);
    AudioManager::Instance().SetPlayBackgroundAudio(false);
    // Called while saving, so the game can fill in its settings just before they are written.
    const auto fill = environment->saving.connect([](SStoredGameSettings& settings) {
        // The value is -4611686018427387904, far outside 32 bits, so any narrowing on the way to
        // the file and back would show.
        settings = {.serverId = 3, .loginId = int64_t(-1) << 62, .autoRecruit = true};
    });
    environment->saveLacolFile();
    // The sound attributes say what is closed: music off is written as 1, effects on as 0. The
    // guest number was left unset and gets no attribute.
    EXPECT_EQ(
        readStored("user.tmp"),
        R"(<?xml version="1.0" encoding="UTF-8" standalone="yes"?>)"
        "\n<List Language=\"14\" CloseBackgroundground=\"1\" CloseEffectAudio=\"0\" Particle=\"1\" "
        "ServerID=\"3\" "
        "QoxID=\"-4611686018427387904\" ServerIP=\"127.0.0.1\" AutoRecruit=\"1\"/>\n");

    // Set to the opposite of what was saved, so that only reading the file can turn it off again.
    AudioManager::Instance().SetPlayBackgroundAudio(true);
    EXPECT_TRUE(environment->openLacolFile());
    EXPECT_FALSE(AudioManager::Instance().IsPlayBackgroundAudio());
    EXPECT_TRUE(AudioManager::Instance().IsPlayEffectAudio());
    EXPECT_EQ(environment->getGameSettings().loginId, int64_t(-1) << 62);
    EXPECT_FALSE(environment->getGameSettings().guestId);
}

TEST_F(SystemEnvironment, ADamagedFileChangesNothing)
{
    getSEInstance().setCurLanguage(14);
    // The element is never closed, so reading must fail before any value is taken over.
    std::ofstream(path + "user.tmp") << "<List Language='1'";
    EXPECT_FALSE(getSEInstance().openLacolFile());
    EXPECT_EQ(getSEInstance().getCurLanguage(), 14);
}

TEST(Version, IsComparedAsANumber)
{
    const struct {
        const char* text;
        int number;
    } cases[] = {
        {"1.2.3", 1'002'003},
        {"1.2", 1'002'000},
        {"7", 7'000'000},
        {"1.x.3.9", 1'000'003},
        {"", 0},
        {"1.99999999999999999999.0", 999'000},
        {nullptr, 0}};
    for (const auto& c : cases)
        EXPECT_EQ(Version_StrToInt(c.text), c.number) << (c.text ? c.text : "null");
}
