#include "UI/League/LeagueScrollMsgUI.h"

#include "Base/DateTime.h"
#include "Base/Json.h"
#include "Config/Dominion.h"
#include "Config/Image.h"
#include "Config/League.h"
#include "Config/Xml/League.h"
#include "Engine/Core/Json.h"
#include "Logic/League/LeagueDataManager.h"
#include "Logic/League/LeagueNewsManager.h"
#include "UI/Foundation/AskServer.h"
#include "UI/Foundation/Texts/FilledText.h"
#include "UI/Map/MapWays.h"

namespace {

enum class Way { None, Members, Science, Place, Dominion }; // where a tap leads
enum Icon { Common, Join, Exit, War };
constexpr const char* kIcons[] = {
    "alliance_announcement_icon_common", "alliance_announcement_icon_join", "alliance_announcement_icon_exit",
    "alliance_announcement_icon_war"};

// A kind of news: its text, what stands for {1}, {2}, ..., and the text in case that the members won.
struct Kind {
    const char *text, *values = "";
    Icon icon = Common;
    Way way = Way::None;
    const char* won = nullptr;
};
const std::map<int, Kind> kKinds = {
    {1, {"guild_msg_newmate", "name", Join, Way::Members}},
    {2, {"guild_msg_mateleave", "name operate_name", Exit, Way::Members}},
    {3, {"guild_city_war_victory", "attacker_name name name", War, Way::Place, "guild_city_war_fail"}},
    {4,
     {"guild_resource_point_victory", "attacker_name name name", War, Way::Place,
      "guild_resource_point_fail"}},
    {5, {"guild_msg_scien", "science level", Common, Way::Science}},
    {6, {"guild_msg_dominionatk1", "name league_name dominion", War, Way::Dominion}},
    {7, {"guild_msg_dominionatk2", "name league_name dominion", War, Way::Dominion}},
    {8, {"guild_msg_resourcedef1", "name dominion", War, Way::Dominion}},
    {9, {"guild_msg_resourcedef2", "name dominion", War, Way::Dominion}},
    {10, {"guild_msg_dominionatk3", "name dominion", War, Way::Dominion}},
    {11, {"guild_msg_dominionatk4", "name dominion", War, Way::Dominion}},
    {12,
     {"guild_conquer_city_war_victory", "atk_server_id attacker_name name name", War, Way::Place,
      "guild_conquer_city_war_fail"}},
    {13, {"guild_msg_resource", "dominion_count wealth_count"}},
    {14, {"guild_msg_scien1", "name science level", Common, Way::Science}},
    {15, {"guild_msg_dominion_abandon", "name dominion", Common, Way::Dominion}},
    {16, {"guild_msg_empirebattle_end_1", "throne", Common, Way::Dominion}},
    {17, {"guild_msg_dominion_shield", "name dominion", Common, Way::Dominion}},
    {18, {"guild_msg_set_offical", "name target_name post"}},
    {19, {"guild_msg_dominion_upgrade", "name dominion", Common, Way::Dominion}},
    {20, {"guild_msg_cancel_slave_official", "name kings slave"}},
    {22, {"guild_msg_cancel_slave_empire"}},
    {23, {"guild_msg_build_start", "name building"}},
    {24, {"guild_msg_build_remove", "name building"}},
    {25, {"guild_msg_build_destroyed", "building league_name"}},
    {26, {"guild_msg_build_destroyed_forced"}},
    {27, {"guild_station_victory", "attacker_name name name", War, Way::Place, "guild_station_fail"}}};

constexpr int kThrone = 4001;

class Details {
public:
    explicit Details(const std::string& text) : m_value(parseJson(text)), m_json(m_value) {}
    int number(const char* key) const
    {
        int value = 0;
        m_json.readObject(key, value);
        return value;
    }
    std::string text(const std::string& key) const
    {
        const int dominion = number("dominion_id");
        if (key == "dominion") return nameOfDominion(dominion);
        if (key == "throne") return nameOfDominion(kThrone);
        const int kings = BannerInfoConfig::singleton().King.id;
        if (key == "kings") return nameOfDominion(kings);
        if (key == "post") return nameOfPost(dominion, number("official_id"));
        if (key == "slave") return nameOfPost(kings, number("slave_official_id"));
        if (key == "building") {
            const auto* row = Alliance_territoryXml::singleton().getCellByKey(number("index_id"));
            return row ? tr(row->name) : "";
        }
        if (key == "science") {
            const auto* tech =
                CLeagueTechConfig::singleton().getTechInfo(number("science_id"), number("level"));
            return tech ? tr(tech->Tid) : "";
        }
        if (const auto* league = computerLeague()) { // its leader acts for it
            if (key == "name") return tr(league->LeagueLeader);
            if (key == "league_name") return tr(league->LeagueName);
        }
        std::string value;
        m_json.readObject(key.c_str(), value);
        return value;
    }

private:
    static std::string nameOfDominion(int id)
    {
        const auto* row = CDominionConfig::singleton().getConfig(id);
        return row ? tr(row->TID) : "";
    }
    static std::string nameOfPost(int dominion, int place)
    {
        const auto* row = CDominionPlaceConfig::singleton().getPlaceInfo(dominion, place);
        return row ? tr(row->TID) : "";
    }
    const DominionNpcConfigData* computerLeague() const
    {
        uint64_t id = 0;
        m_json.readObject("npc_league_id", id);
        return id ? CDominionNpcConfig::singleton().getinfo(id) : nullptr;
    }
    const Json::Value m_value;
    const base::JsonReader m_json;
};

std::function<void()> wayTo(Way way, const Details& details, int kind)
{
    const auto showPlace = [](const MapPlace& place) -> std::function<void()> {
        return [place] { goToPlace(place); };
    };
    if (way == Way::Members) return [] { ScreenClasses::openOrTell("LeagueMemberUI"); };
    if (way == Way::Science) return [] { ScreenClasses::openOrTell("CLeagueTechUI"); };
    if (way == Way::Place) return showPlace({0, details.number("x"), details.number("y")});
    if (way == Way::Dominion)
        if (const auto* row =
                CDominionConfig::singleton().getConfig(kind == 16 ? kThrone : details.number("dominion_id")))
            return showPlace(placeOf(*row));
    return {};
}

} // namespace

SLeagueNews getTextInfo(const LeagueLatestInfo& news)
{
    const auto& icons = CImagePathConfig::singleton();
    if (news.newsType == 0)
        return {FilledText("guild_msg_guildnew", news.newsText).get(), icons.getPath(kIcons[Common]), {}};
    const auto* kind = lookUp(kKinds, int(news.newsType));
    if (!kind) return {};
    const Details details(news.newsText);
    if (kind->way == Way::Science && details.text("science").empty()) return {}; // this edition lacks it
    std::string id = kind->won && details.number("is_win") ? kind->won : kind->text;
    if (news.newsType == 2 && details.number("leave_type")) id = "guild_msg_matekick";
    if (news.newsType == 16 && details.number("type") >= 1 && details.number("type") <= 4)
        id.back() = char('0' + details.number("type"));
    std::vector<TextValue> values;
    std::istringstream keys(kind->values);
    for (std::string key; keys >> key;)
        values.emplace_back(details.text(key));
    return {
        FilledText(id, values).get(), icons.getPath(kIcons[kind->icon]),
        wayTo(kind->way, details, news.newsType), LeagueConfigManager::singleton().getMsgBackground(id)};
}

// The list

void LeagueMsgCell::bindController()
{
    ui.click("Panel_1", [this] {
        if (const auto go = m_go) go();
    });
}

void LeagueMsgCell::show(const SLeagueNews& news)
{
    m_go = news.go;
    ui.image("m_pImage", news.icon);
    ui.image("Image_1", news.background.empty() ? "theme/cell" : news.background);
    ui.text("m_pTextScrolling", news.text);
    const Text* label = ui.find(Name<Text>("m_pTextScrolling"));
    constexpr float kAir = 40, kLeast = 100;
    if (label) setContentSize({getContentSize().w, std::max(kLeast, label->getRenderedSize().h + kAir)});
}

void LeagueMsgCell::showTime(int64_t time)
{
    ui.text("m_pTextTime", "guild_main_time", FormateDateMin(time));
}

LeagueScrollMsgUI::LeagueScrollMsgUI()
    : UniqueDialog({.layout = "ui/alliance_scrolling.csb", .directClose = true}),
      m_list(
          ui, "m_pPanelList", TallList<LeagueMsgCell>::Start::Top,
          {.count = [this] { return m_rows.size(); },
           .layout =
               [this](size_t row) {
                   return m_rows[row].isTime ? "ui/alliance_scrolling_2.csb" : "ui/alliance_scrolling_1.csb";
               },
           .show =
               [this](LeagueMsgCell& cell, size_t row) {
                   m_rows[row].isTime ? cell.showTime(int64_t(m_rows[row].news.newsTime))
                                      : cell.show(getTextInfo(m_rows[row].news));
               },
           .more = [] { LeagueNewsManager::singleton().requestOlder(); }})
{
}

void LeagueScrollMsgUI::bindController()
{
    ui.localise("m_pTextInfo");
    listen(LeagueNewsManager::singleton().newsCame, [this] { initList(); });
    listen(LeagueDataManager::singleton().left, [this] { closeUI(); });
}

void LeagueScrollMsgUI::initControls()
{
    askServer(*this, [] { LeagueNewsManager::singleton().requestNewer(); });
    initList();
}

void LeagueScrollMsgUI::initList()
{
    const std::string& declaration = LeagueDataManager::singleton().getLeague().declaration;
    const std::vector<Row> before = std::exchange(m_rows, {});
    m_rows = {{{.newsText = declaration.empty() ? tr("guild_msg_guildnew1") : declaration}}};
    int64_t lastTime = 0;
    for (const LeagueLatestInfo& news : LeagueNewsManager::singleton().getNews()) {
        const auto time = int64_t(news.newsTime);
        if (time / kMinuteSec != lastTime / kMinuteSec) m_rows.push_back({news, true}), lastTime = time;
        m_rows.push_back({news});
    }
    const bool hasGrown = before.size() > 1 && m_rows.size() >= before.size() &&
        std::equal(before.begin(), before.end(), m_rows.begin());
    if (hasGrown) return m_list.moved(m_rows.size() - before.size(), 0); // older ones go to the end

    const TableView* view = m_list.view();
    const bool isAtTop = !view || view->getOffset().y <= view->getMinOffset().y;
    std::optional<std::pair<size_t, size_t>> kept; // who reads older ones stays with them
    m_list.forEachCell([&](LeagueMsgCell&, size_t row) {
        const auto now = std::ranges::find(m_rows, before[row]);
        if (!isAtTop && now != m_rows.end()) kept = {row, size_t(now - m_rows.begin())};
    });
    kept ? m_list.keepInPlace(kept->first, kept->second) : m_list.reload();
}
