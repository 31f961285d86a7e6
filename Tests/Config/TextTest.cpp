#include "Config/Text.h"

#include "Base/Markup.h"
#include "Config/Version.h"
#include "Tests/Config/ConfigTest.h"
#include "Tests/Config/SeenText.h"

namespace {
class Texts : public ConfigTest {
protected:
    Texts()
    {
        memoryFiles()[CLanguageConfig::file] =
            "<r><l key='0' flag='xx'/><l key='1' flag='en' name='English' logoEffectID='7' "
            "useSpaceSplit='1'/>"
            "<l key='14' flag='ar'/><l key='3' flag='zh-TW'/><l key='3' flag='zh'/><l key='34' flag='ur'/>"
            "<l key='17' flag='tr'/></r>";
    }
    void write(const std::string& name, const std::string& records)
    {
        memoryFiles()["resource/local/text/" + name] = "<r><group>" + records + "</group></r>";
    }
    TextConfigManager& texts() { return TextConfigManager::singleton(); }
};
} // namespace

TEST_F(Texts, Languages)
{
    const auto& languages = CLanguageConfig::singleton();
    EXPECT_EQ(languages.getLanguageInfo(3)->flag, "zh-TW"); // the first stays
    EXPECT_EQ(languages.getLanguageInfo("zh"), languages.getLanguageInfo(3));
    EXPECT_EQ(languages.getLanguageInfo("xx"), languages.getLanguageInfo(0));
    EXPECT_EQ(languages.getLanguageInfo("en")->name, "English");
    EXPECT_EQ(languages.getLanguageInfo(14)->logoEffectID, 7); // as the row before
    EXPECT_EQ(languages.getLanguageInfo(14)->name, "");
    EXPECT_FALSE(languages.getLanguageInfo(2));
    EXPECT_FALSE(languages.getLanguageInfo("de"));
    EXPECT_EQ(languages.getAllSequenceData().front()->key, 1);
    std::string code = "as before";
    EXPECT_FALSE(CLanguageConfig::getLangueString(35, code));
    EXPECT_EQ(code, "as before");
    EXPECT_TRUE(CLanguageConfig::getLangueString(kUrdu, code));
    EXPECT_EQ(code, "ur");
}

TEST_F(Texts, AMissingIdShowsItselfInRedAndIsLoggedOnce)
{
    write("text_en.xml", "<t Id='a' t='{1} of {2}'/><t Id='' t='x'/>");
    texts().initFromFile(TextConfigManager::Main, kEnglish);
    EXPECT_EQ(tr("a", 3, 2.50), "3 of 2.5");
    const auto* missing = texts().getConfig("b");
    EXPECT_EQ(missing->text, "b");
    EXPECT_EQ(missing->color, (Color{255, 0, 0, 255}));
    EXPECT_TRUE(missing->hasColor);
    EXPECT_EQ(texts().getConfig("c"), missing);
    EXPECT_EQ(missing->text, "c");
    EXPECT_EQ(tr("b", 3), "b");
    EXPECT_FALSE(texts().tryGetConfig("b"));
    EXPECT_EQ(s_told, "warning: tid \"b\" is lost.warning: tid \"c\" is lost.");
}

TEST_F(Texts, StylesAndEscapes)
{
    write(
        "text_en.xml",
        R"(<t Id='plain' t='1\n2\\n\q\'/><t Id='red' t='' c='FF0000'/><t Id='red2' t='' c='0xFF0000'/>)"
        "<t Id='none' t='' c='' f='a.fnt' s='2' fs='20' o='0.1' oc='102030' unline='1' sx='0.2' "
        "sc='01020304'/>"
        "<t Id='long' t='" +
            std::string(8190, 'x') + "\u00e9'/>");
    texts().initFromFile(TextConfigManager::Main, kEnglish);
    EXPECT_EQ(texts().getText("plain"), "1\n2\\n\\q\\");
    for (const char* id : {"red", "red2"}) {
        EXPECT_EQ(texts().getConfig(id)->color, (Color{255, 0, 0, 255})) << id;
        EXPECT_TRUE(texts().getConfig(id)->hasColor) << id;
    }
    const auto& all = *texts().getConfig("none");
    EXPECT_EQ(all.color, Color{});
    EXPECT_FALSE(all.hasColor);
    EXPECT_EQ(all.fontFile, "resource/ui/font/a.fnt");
    EXPECT_EQ(all.outlineColor, (Color{16, 32, 48, 255}));
    EXPECT_EQ(all.shadowColor, (Color{1, 2, 3, 4}));
    EXPECT_TRUE(all.underline);
    EXPECT_EQ(texts().getText("long").size(), 8190u); // cut before a character that is only half inside
}

TEST_F(Texts, AnOverlayReplacesSingleTexts)
{
    write("text_en.xml", "<t Id='a' t='old' c='FF0000' unline='1' sx='0.5'/><t Id='b' t='kept' c='00FF00'/>");
    write("text_en_diff.xml", "<t Id='a' t='new'/><t Id='b' c='0000FF'/><t Id='c' t='added'/>");
    texts().initFromFile(TextConfigManager::Main, kEnglish);
    EXPECT_EQ(texts().getText("a"), "new");
    EXPECT_FALSE(texts().getConfig("a")->hasColor);
    EXPECT_TRUE(texts().getConfig("a")->underline);
    EXPECT_EQ(texts().getConfig("a")->shadowOffsetX, 0.5f);
    EXPECT_EQ(texts().getText("b"), "kept");
    EXPECT_EQ(texts().getConfig("b")->color, (Color{0, 255, 0, 255}));
    EXPECT_EQ(texts().getText("c"), "added");
}

TEST_F(Texts, TheLanguageChangesWhileTheGameRuns)
{
    write("text_login_en.xml", "<t Id='login' t='Log in'/>");
    write("text_en.xml", "<t Id='a' t='Apple'/>");
    write("text_ar.xml", "<t Id='a' t='تفاحة'/>");
    texts().initFromFile(TextConfigManager::Login, kEnglish);
    texts().initFromFile(TextConfigManager::Main, kEnglish);
    EXPECT_EQ(tr("login") + tr("a"), "Log inApple");
    write("text_en.xml", "<t Id='a' t='changed'/>");
    texts().initFromFile(TextConfigManager::Main, kEnglish); // is loaded
    EXPECT_EQ(tr("a"), "Apple");

    texts().initFromFile(TextConfigManager::Main, kArabic, true); // by a loader
    EXPECT_EQ(tr("a"), "Apple");
    texts().copyTmpTextData();
    EXPECT_EQ(tr("login") + tr("a"), "Log inتفاحة");

    texts().curLanguage = kEnglish;
    texts().initFromFile(TextConfigManager::Main, 0);
    texts().copyTmpTextData(); // has nothing left to take over
    EXPECT_EQ(tr("login") + tr("a"), "loginchanged");
}

TEST_F(Texts, ValuesBearTheirSignsWhereTheLanguageWantsThem)
{
    const struct {
        int language;
        float value;
        int kind;
        bool plus, after;
        const char* text;
    } cases[] = {
        {kEnglish, -1550, 1, true, false, "-15.5%"},
        {kEnglish, 1550, 1, true, false, "+15.5%"},
        {kEnglish, 123450, 1, true, false, "+1,234.5%"},
        {kEnglish, 3, 2, false, false, "3"},
        {kEnglish, -3, 2, true, true, "-3"},
        {kArabic, -1550, 1, true, false, "%15.5-"},
        {kArabic, 200, 1, true, false, "%2+"},
        {kArabic, 200, 1, false, false, "%2"},
        {kArabic, -4, 0, false, false, "4-"},
        {kTurkish, -200, 1, false, false, "-%2"},
        {kTurkish, 200, 1, true, false, "+%2"},
        {kTurkish, -2, 0, false, false, "-2"},
        {kUrdu, 0, 2, true, true, "0+"},
        {kUrdu, 0, 2, true, false, "+0"},
        {kUrdu, -200, 1, false, true, "2%-"},
        {kUrdu, -200, 1, false, false, "-2%"},
    };
    for (const auto& c : cases) {
        texts().initFromFile(TextConfigManager::Main, c.language);
        EXPECT_EQ(texts().getValueString(c.value, c.kind, c.plus, c.after), c.text) << c.language;
    }
}

TEST_F(Texts, WhatOthersWriteTurnsNothingRoundAndIsNoMarkup)
{
    const std::string records =
        "<t Id='joins' t='{1} joins {2}.'/><t Id='rank' t='{1} #{2}'/><t Id='name' t='{1}'/>"
        "<t Id='castle' t='{1}{2}'/>"
        "<t Id='with' t='{1} \u05E2\u05DD {2}'/><t Id='leads' t='\u05D4\u05D5\u05D0 ({1}) {2} #{3}'/>";
    write("text_en.xml", records);
    write("text_ar.xml", records);
    const std::string name = "\u05D0\u05D1\u05D2", turned = "\u05D2\u05D1\u05D0", with = "\u05DD\u05E2";
    const struct {
        E_LANGUAGE_TYPE language;
        const char* id;
        std::vector<TextValue> values;
        std::string seen;
    } cases[] = {
        {kEnglish, "rank", {name, 1}, turned + " #1"},
        {kEnglish, "joins", {name + " 7", name}, "7 " + turned + " joins " + turned + '.'},
        {kEnglish, "joins", {name + "\u2069\u202E", "us"}, turned + " joins us."}, // marks to turn all
        {kEnglish, "joins", {name + "\u2067", name}, turned + " joins " + turned + '.'},
        {kEnglish, "name", {"[ul]" + name}, "[ul]" + turned},
        {kArabic, "name", {"(SRG) Hello World!"}, "(SRG) Hello World!"},
        {kArabic, "with", {"(SRG) Hello World!", "%5"}, "%5 " + with + " (SRG) Hello World!"},
        {kArabic, "with", {"EUR 4.99", "\u20AC 4.99"}, "\u20AC 4.99 " + with + " EUR 4.99"},
        {kArabic, "with", {"(SRG) " + name, "1.2M"}, "1.2M " + with + ' ' + turned + " (SRG)"},
        {kArabic, "castle", {"(SRG) ", name}, turned + " (SRG)"},
        {kArabic, "leads", {"SRG", "Hello World!", 1}, "#1 (SRG) Hello World! \u05D0\u05D5\u05D4"},
    };
    for (const auto& c : cases) {
        textDirection().rightToLeft = c.language == kArabic;
        texts().initFromFile(TextConfigManager::Main, c.language);
        EXPECT_EQ(unescapeMarkup(seen(formatText(c.id, c.values))), c.seen);
    }
    textDirection() = {};
    EXPECT_EQ(tr("name", "[ul]"), escapeMarkup("[ul]"));
}

TEST(TextDirection, ASentenceOfAPlayerBeginsWhereItsFirstLetterSays)
{
    const std::string name = "\u05D0\u05D1\u05D2", turned = "\u05D2\u05D1\u05D0";
    for (const bool isArabic : {false, true}) {
        textDirection().rightToLeft = isArabic;
        EXPECT_EQ(seen(asWritten("Is " + name + " in?")), "Is " + turned + " in?");
        EXPECT_EQ(seen(asWritten(name + " is in.")), ".is in " + turned);
    }
    textDirection() = {};
}

TEST_F(Texts, MarksWithinTexts)
{
    std::vector<std::string> found;
    TextConfigManager::findFormat("a[b][c d]e[f", '[', ']', found);
    EXPECT_EQ(found, (std::vector<std::string>{"[b]", "[c d]"}));
    std::string text = "a-b-c";
    TextConfigManager::format(text, "-", "+");
    TextConfigManager::format(text, "x", "+");
    EXPECT_EQ(text, "a+b-c");
}

TEST_F(Texts, VersionNumbers)
{
    const struct {
        const char* text;
        int number;
    } cases[] = {
        {"1.2.3", 1020300},   {"2", 2000000}, {"1.2.3.4.5", 1020304}, {"1..3", 1000300}, {"1.a.3", 1000300},
        {"1.100.0", 2000000}, {"", 0},
    };
    for (const auto& c : cases)
        EXPECT_EQ(Version_StrToEClientVersion(c.text), c.number) << c.text;
}

TEST_F(Texts, AddressesFollowTheLanguage)
{
    memoryFiles()[CUrlConfig::file] = "<v version='1.2.3' ResourceVersion='5' configTest='2' huaweiStore='1' "
                                      "ManifestFolder_Android_Test='test/' ManifestFolder_Android='live/'/>";
    memoryFiles()["resource/local/url_android/url_en.xml"] =
        "<r><setting GameID='9000000001' SecretKey='k' QOXIDC='3'/><url CDKeyUrl='http://c/{1}'/>"
        "<quest QuestGoogleUrl='g' QuestHuaweiUrl='h' Other='o'/><week><item url='1'/><x/><y "
        "url='2'/></week></r>";
    memoryFiles()["resource/local/url_android/url_ar.xml"] = "<r><url CDKeyUrl='http://ar'/></r>";
    texts().curLanguage = kEnglish;
    auto& urls = CUrlConfig::singleton();
    EXPECT_EQ(urls.getGameInfo()->clientVersion, 1020300);
    EXPECT_EQ(urls.getManifestFolder(), "live/");
    EXPECT_EQ(urls.getLocalGameInfo()->gameIdText, "9000000001");
    EXPECT_EQ(urls.getGameInfo()->gameId, 0); // not before the whole file is read
    urls.checkAndLoadFile();
    EXPECT_EQ(urls.getGameInfo()->gameId, 9000000001);
    EXPECT_EQ(urls.getGameInfo()->secretKey, "k");
    EXPECT_EQ(urls.getQoxidcType(), 3);
    EXPECT_EQ(urls.getTaskUrl("QuestGoogleUrl"), "h");
    EXPECT_EQ(urls.getTaskUrl("Other"), "o");
    EXPECT_EQ(urls.getTaskUrl("Missing") + urls.getTaskUrl(nullptr), "");
    EXPECT_EQ(urls.getWeekUrls(), (std::vector<std::string>{"1", "2"}));

    urls.setUpdateVersonUrl("store");
    EXPECT_EQ(urls.getUpdateVersonUrl(), "store");
    urls.setHuaweiStoreUrl("other store");
    urls.setHuaweiStoreUrl(nullptr);
    EXPECT_EQ(urls.getUpdateVersonUrl(), "other store");

    texts().curLanguage = kArabic;
    urls.checkAndLoadFile();
    EXPECT_EQ(urls.getCDKeyUrl(), "http://ar");
    EXPECT_EQ(urls.getGameInfo()->gameId, 9000000001); // absent: as before
    EXPECT_TRUE(urls.getWeekUrls().empty());

    texts().curLanguage = kTurkish; // has no file
    urls.checkAndLoadFile();
    EXPECT_EQ(urls.getCDKeyUrl(), "http://ar");
}

TEST_F(Texts, LoginServers)
{
    const auto& servers = load<LoginServerConfig>(
        "<r><array><h> a.example </h><p>7000</p></array><other><h>x</h></other><array/><array><h/></array>"
        "<array><h>b.example</h><p/></array><array><h>c.example</h></array></r>");
    using Servers = std::vector<std::pair<std::string, int>>;
    EXPECT_EQ(
        servers.getLoginServers(), (Servers{{"a.example", 7000}, {"b.example", 5999}, {"c.example", 5999}}));
}
