/*
 * Reads the XML document with login servers, texts, maintenance, update rules and switches.
 * ServerConfig::read() empties the config, then hands each child of the root to the reader for its
 * name. Part of the result goes into the config, part straight into UtilArSetting, CGlobalControl
 * and CUrlConfig, which outlive it. Within the Update section, entries with no branch of their own
 * are collected as numbers, and readSwitches() applies those it knows once the section has been
 * read.
 */
#include "Logic/ServerConfig.h"

#include "App/CSystemEnvironment.h"
#include "App/UtilArSetting.h"
#include "Base/LookUp.h"
#include "Base/SSString.h"
#include "Config/Version.h"
#include "Config/XmlFile.h"
#include "Engine/Core/Random.h"
#include "Logic/CGlobalControl.h"

#include <cstdlib>

using table::children;
using table::Element;
using table::numbers;
using table::split;

static constexpr int kUsualPort = 5999;

// The texts of an element's children, by position: most entries of the document consist of them.
static std::string textOf(const Element* e)
{
    // GetText() gives null for an element without text, and a std::string must not be built from
    // null.
    return e && e->GetText() ? e->GetText() : "";
}
static std::vector<std::string> textsIn(const Element& parent)
{
    std::vector<std::string> texts;
    for (const auto* e : children(&parent))
        texts.push_back(textOf(e));
    return texts;
}
static SLoginServer serverFrom(const std::vector<std::string>& texts)
{
    // A missing or empty port means kUsualPort. Text that is no number becomes 0 through atoi, not
    // the usual port.
    const int port = texts.size() > 1 && !texts[1].empty() ? std::atoi(texts[1].c_str()) : kUsualPort;
    return {texts.empty() ? "" : texts[0], uint16_t(port)};
}

static void readServers(const Element& section, ServerConfig& config)
{
    // Both sections have entries of the same form, address then port. A review entry also needs a
    // third text as its key and is dropped without one; a later entry with the same key replaces
    // the earlier.
    const bool isReview = std::string(section.Name()) == "CheckLoginServer";
    for (const auto* e : children(&section)) {
        const auto texts = textsIn(*e);
        if (!isReview) config.loginServers.push_back(serverFrom(texts));
        if (isReview && texts.size() > 2 && !texts[2].empty())
            config.reviewServers[texts[2]] = serverFrom(texts);
    }
}

static void readPage(const Element& page, ServerConfig& config)
{
    const auto text = [&](const char* name) { return textOf(page.FirstChildElement(name)); };
    config.maintenanceText = text("Message");
    config.notice = text("Notice");
    config.updateText = text("Update");
    config.requiredUpdateText = text("CompelUpdate");
}

static void readResources(const Element& section)
{
    auto& edition = UtilArSetting::singleton();
    if (const auto* address = section.FirstChildElement("CdnUrl"))
        edition.setUpdateUrlPrefix(address->GetText());
    // The first text of an entry is read as a number, the second stays text; entries with fewer
    // than two are skipped.
    for (const auto* e : children(section.FirstChildElement("HotUpdate"), "array"))
        if (const auto texts = textsIn(*e); texts.size() > 1)
            edition.insertVersionToMap(std::atoi(texts[0].c_str()), texts[1]);
}

static void readLanguages(const Element& section, ServerConfig& config)
{
    for (const auto* e : children(&section))
        if (const auto texts = textsIn(*e); texts.size() > 1)
            config.languageServers[texts[0]] = std::atoi(texts[1].c_str());
}

static void readCountries(const Element& section, ServerConfig& config)
{
    for (const auto* e : children(&section)) {
        const auto texts = textsIn(*e);
        // An entry with fewer than two texts gives no servers and is skipped here, so texts[0]
        // below exists.
        const auto servers = texts.size() > 1 ? numbers(texts[1], ',') : std::vector<int>();
        if (servers.empty()) continue;
        // Each country draws its own server: with "DE,AT" and "3,7", de may get 3 and at 7. Keys
        // are in lower case, so a lookup has to use lower case too.
        for (const auto& country : split(texts[0], ','))
            config.countryServers[SSString::getLower(country)] =
                servers[randomInt(0, int(servers.size()) - 1)];
    }
}

static void readMaintenance(const Element& section, ServerConfig& config)
{
    // A missing state reads as empty text, which atoi turns into 0: not maintained.
    config.isMaintained = std::atoi(textOf(section.FirstChildElement("state")).c_str()) > 0;
    CGlobalControl::singleton().setMaintainStartTime(textOf(section.FirstChildElement("startAt")));
    CGlobalControl::singleton().setMaintainEndTime(textOf(section.FirstChildElement("endAt")));
}

static void readSwitches(const ServerConfig& config) // those that the document names
{
    using C = CGlobalControl;
    // Pairs the name of an entry with the setter it drives. The names must match those in the
    // document exactly, since a name that isn't found is passed over silently.
    static constexpr struct {
        const char* name;
        void (C::*set)(bool);
    } kSwitches[] = {
        {"RateShowFlag", &C::setShowGooglePraise},
        {"GoogleScoreFlag", &C::setTaskGiftFlag},
        {"OfferShowFlag", &C::setOfferShowFlag},
        {"VideoOfferShowFlag", &C::setVideoOfferShowFlag},
        {"LinkShowFlag", &C::setLinkShowFlag},
        {"EventShowFlag", &C::setEventShowFlag},
        {"EventCenterShowFlag", &C::setActiveFlag},
        {"LoginShowFlag", &C::setLoginShowFlag},
        {"BulletinPageShowFlag", &C::setBulletinShowFlag},
        {"FbLikeShowFlag", &C::setFbLikeShowFlag},
        {"FbRewardFlag", &C::setFbGiftFlag},
        {"showFansEventFlag", &C::setFunSwitch},
        {"showActiveCodeFlag", &C::setCDKeySwitch},
        {"CashShowFlag", &C::set3thCoinSwitch},
    };
    auto& control = C::singleton();
    // A switch the document doesn't name keeps its present value, even one from an earlier read.
    // enableGroupChatCheck below differs: it falls back to 0.
    for (const auto& entry : kSwitches)
        if (const int* value = lookUp(config.numbers, entry.name)) (control.*entry.set)(*value != 0);
    if (const int* value = lookUp(config.numbers, "event_tip")) control.setEventTipFlag(*value);
    CUrlConfig::singleton().enableGroupChatCheck = lookUp(config.numbers, "enableGroupChatCheck", 0);
}

// One of the recommended servers, "id:weight" each, by chance.
static int calculateServerID(const std::vector<std::string>& recommended)
{
    std::vector<std::pair<int, int64_t>> servers; // with the sum of the weights so far
    int64_t total = 0;
    for (const auto& text : recommended) {
        const auto pair = numbers(text, ':');
        if (pair.size() < 2) continue;
        // A negative weight counts as 0, so the sums never fall and the search below can take the
        // first one that is large enough.
        total += std::max(0, pair[1]);
        servers.emplace_back(pair[0], total);
    }
    if (servers.empty()) return 0;
    // For "1:10,2:0,3:30" the sums are 10, 10 and 40, and the draw is from 0 to 39: 0 to 9 gives
    // server 1, 10 to 39 gives server 3. Server 2 can't come up, as its sum is no higher than the
    // one before. The clamp keeps the range valid when the total is 0 or beyond an int.
    const int64_t chosen = randomInt(0, int(std::clamp<int64_t>(total, 1, INT_MAX)) - 1);
    const auto found = std::ranges::find_if(servers, [&](const auto& s) { return s.second > chosen; });
    return found == servers.end() ? servers[0].first : found->first; // when nothing has a weight
}

static void readUpdate(const Element& section, ServerConfig& config)
{
    auto& addresses = CUrlConfig::singleton();
    const std::string& client = addresses.getGameInfo()->version;
    const int version = Version_StrToInt(client.c_str());
    std::string versionWithoutCodes;
    for (const auto* e : children(&section)) {
        const std::string name = e->Name();
        // These two come before the check for text. isMaintain carries its data in child elements,
        // and an empty shield_server still has to clear the list.
        if (name == "isMaintain") readMaintenance(*e, config);
        if (name == "shield_server") config.hiddenServers.clear();
        if (!e->GetText()) continue;
        const std::string text = e->GetText();
        if (name == "server") {
            // Several server or whitelist elements add up, while a later shield_server replaces
            // the list of the earlier one.
            for (int id : numbers(text, ','))
                config.maintainedServers.insert(id);
        } else if (name == "whitelist") {
            for (const auto& id : split(text, ','))
                config.exemptAccounts.insert(std::atoll(id.c_str()));
        } else if (name == "shield_server") {
            config.hiddenServers = numbers(text, ',');
        } else if (name == "url") {
            addresses.setUpdateVersonUrl(text.c_str());
        } else if (name == "huaweiUrl") {
            addresses.setHuaweiStoreUrl(text.c_str());
        } else if (name == "translation") {
            addresses.setTranslationUrl(text.c_str());
        } else if (name == "graph") {
            addresses.setGraphUrl(text.c_str());
        } else if (name == "version") {
            config.version = text;
        } else if (name == "version_prompt") {
            // One prompt version above the client's is enough, whatever the other elements say.
            // For version_compel the last element decides.
            config.isUpdateOffered |= version < Version_StrToInt(text.c_str());
        } else if (name == "version_compel") {
            config.isUpdateRequired = version < Version_StrToInt(text.c_str());
        } else if (name == "recommend") {
            config.recommendedServer = calculateServerID(split(text, ','));
        } else if (name == "hideActiveCodeVersion") {
            versionWithoutCodes = text;
        } else if (name == "groupChatCheck") {
            // Entries are pairs such as "4,1;5,0"; one that doesn't have exactly two numbers is
            // skipped.
            for (const auto& entry : split(text, ';'))
                if (const auto pair = numbers(entry, ','); pair.size() == 2)
                    addresses.setChatGroupVerInfo(pair[0], pair[1]);
        } else {
            // Text that is no number is stored as 0, which turns a switch of that name off.
            config.numbers[name] = std::atoi(text.c_str());
        }
    }
    // Waits for the end of the loop, since showActiveCodeFlag may stand after
    // hideActiveCodeVersion and would overwrite the 0. It must precede readSwitches(), which
    // passes the number on. The versions are compared as text, so "1.2" and "1.20" differ.
    if (versionWithoutCodes == client) config.numbers["showActiveCodeFlag"] = 0;
    readSwitches(config);
}

bool ServerConfig::isReadable(const std::string& document)
{
    // Only parses, so a document can be tried without touching the config or the shared settings.
    return table::XmlDocument(document).root();
}

bool ServerConfig::read(const std::string& document)
{
    const table::XmlDocument xml(document);
    // An unreadable document returns before anything is reset, so the previous config stays in
    // force.
    if (!xml.root()) return false;
    *this = {};
    // These values live outside this object, so emptying it doesn't reach them. Without the
    // resets, maintenance times from an earlier document would remain when the new one has no
    // isMaintain.
    CUrlConfig::singleton().clearChatGroupVerInfo();
    auto& control = CGlobalControl::singleton();
    control.setLoadData(true);
    control.setMaintainStartTime("");
    control.setMaintainEndTime("");
    // Sections are read in the order of the document, and names that match no reader are ignored.
    // A repeated LoginServer section adds to the list, a repeated Page replaces all four texts.
    for (const auto* e : children(xml.root())) {
        const std::string name = e->Name();
        if (name == "LoginServer" || name == "CheckLoginServer") readServers(*e, *this);
        if (name == "Page") readPage(*e, *this);
        if (name == "ResourceConfig") readResources(*e);
        if (name == "LanguageServerConfig") readLanguages(*e, *this);
        if (name == "CountryServerConfig") readCountries(*e, *this);
        if (name == "Update") readUpdate(*e, *this);
    }
    return true;
}
