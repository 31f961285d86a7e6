#include "UI/Dominion/DominionInfomationUI.h"

#include "Base/DateTime.h"
#include "Base/Json.h"
#include "Config/Dominion.h"
#include "Engine/Core/Json.h"
#include "Logic/Chat/ChatFunction.h"
#include "Logic/Dominion/DominionInfomationManager.h"
#include "UI/Dominion/DominionInfomationShareUI.h"
#include "UI/Foundation/ScreenOpeners.h"
#include "UI/Mail/CMailBattleDetailUI.h"

using Latest = DominionInfomationManager;

namespace {

class Details {
public:
    explicit Details(const std::string& text) : m_value(parseJson(text)), m_json(m_value) {}
    std::string text(const char* key) const
    {
        std::string value;
        if (m_value.isObject()) m_json.readObject(key, value);
        return value;
    }
    int64_t number(const char* key) const
    {
        int64_t value = 0;
        if (m_value.isObject()) m_json.readObject(key, value);
        return value;
    }
    std::string league(const std::string& side) const // one of the computer has a number in place of a name
    {
        const std::string name = text((side + "_league_name").c_str());
        if (!name.empty()) return name;
        const auto* npc = findNpc(side);
        return npc ? tr(npc->LeagueName) : "";
    }
    std::string attacker() const
    {
        const auto* npc = text("attacker_league_name").empty() ? findNpc("attacker") : nullptr;
        return npc ? tr(npc->LeagueLeader) : text("attacker_name");
    }
    std::string dominion() const
    {
        const auto* row = CDominionConfig::singleton().getConfig(int(number("dominion_id")));
        return row ? tr(row->TID) : "";
    }

private:
    const DominionNpcConfigData* findNpc(const std::string& side) const
    {
        return CDominionNpcConfig::singleton().findLeague(number((side + "_npc_league_id").c_str()));
    }
    const Json::Value m_value;
    const base::JsonReader m_json;
};

} // namespace

std::string DominionInfomationDetailUI::textOf(const DominionLatestInfo& news)
{
    const Details d(news.details);
    switch (news.newsKind) {
    case Latest::Defended: return tr("dominion_record_victory", d.league("attacker"), d.dominion());
    case Latest::Neutral: return tr("record_victory_neutral", d.dominion(), d.league("attacker"));
    case Latest::Lost:
        return tr("dominion_record_fail", d.league("attacker"), d.league("defender"), d.dominion());
    case Latest::Captured: return tr("captured_territory", d.league("attacker"), d.attacker(), d.dominion());
    case Latest::Improved:
        return tr("building_upgrade", d.text("league_name"), d.dominion(), d.number("level"));
    case Latest::Fallen: return tr("building_degradation", d.dominion(), d.number("level"));
    default: break;
    }
    const auto* row = CDominionConfig::singleton().getConfig(Latest::singleton().getDominionId());
    return tr("not_under_attack", row ? tr(row->TID) : "");
}

void DominionInfomationDetailUI::show(const DominionLatestInfo& news)
{
    const bool isSilent = news.newsKind == Latest::Nothing;
    const std::string report = Details(news.details).text("battle_report_id");
    ui.localise("m_pBtnDetail");
    if (const auto* icon = DominionInfomationConfig::singleton().getIconFile(news.newsKind))
        ui.image("m_pImgBg", *icon);
    ui.plain("m_pTextContent", textOf(news));
    ui.show("m_pTextTime", !isSilent);
    ui.text("m_pTextTime", own, FormateDateFromNow(news.newsTime));
    ui.show("m_pBtnDetail", !report.empty());
    ui.click("m_pBtnDetail", [report] { showUniqueDialog<CMailBattleDetailUI>({.detailId = report}); });
    ui.show("m_pBtnShare", !isSilent);
    ui.click("m_pBtnShare", [news] {
        showUniqueDialog<DominionInfomationShareUI>({.tipKind = 1, .share = [news](const SShareTarget&) {
                                                         return createDominionInfomationShare(
                                                             DominionLatestType(news.newsKind), news.details);
                                                     }});
    });
}

void DominionInfomationUI::initData(const NoData&)
{
    auto news = Latest::singleton().getDominionInfo();
    if (news.empty()) news.push_back({.newsKind = Latest::Nothing});
    m_news.fill<DominionInfomationDetailUI>(news);
}

static const Opener s_news([](ScreenOpeners& open) {
    open.listen(Latest::singleton().newsCame, [] { showUniqueDialog<DominionInfomationUI>(); });
});
