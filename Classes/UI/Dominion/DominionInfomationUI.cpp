#include "UI/Dominion/DominionInfomationUI.h"

#include "Base/DateTime.h"
#include "Config/Dominion.h"
#include "Engine/Core/Json.h"
#include "Logic/Chat/ChatFunction.h"
#include "Logic/Dominion/DominionInfomationManager.h"
#include "Protocol/Wars/EmperorWarMsg.h"
#include "UI/Dominion/DominionInfomationShareUI.h"
#include "UI/Foundation/ScreenOpeners.h"
#include "UI/Foundation/WhileThere.h"
#include "UI/Mail/CMailBattleDetailUI.h"

using Latest = DominionInfomationManager;

// A league of the computer has a number in place of a name.
static const DominionNpcConfigData* findComputer(const Json::Value& news, const std::string& side)
{
    if (!textOf(news, (side + "_league_name").c_str()).empty()) return nullptr;
    return CDominionNpcConfig::singleton().findLeague(numberOf(news, (side + "_npc_league_id").c_str()));
}

static std::string leagueOf(const Json::Value& news, const std::string& side)
{
    const auto* computer = findComputer(news, side);
    return computer ? tr(computer->LeagueName) : textOf(news, (side + "_league_name").c_str());
}

FilledText describeDominionNews(int kind, const Json::Value& news, int dominion)
{
    const auto* row = CDominionConfig::singleton().getConfig(dominion);
    const std::string name = row ? tr(row->TID) : "", attacker = leagueOf(news, "attacker");
    const int64_t level = numberOf(news, "level");
    switch (kind) {
    case kDominionWon: return {"dominion_record_victory", attacker, name};
    case kDominionTaken: return {"record_victory_neutral", name, attacker};
    case kDominionLost: return {"dominion_record_fail", attacker, leagueOf(news, "defender"), name};
    case kDominionCaptured: {
        const auto* computer = findComputer(news, "attacker"); // its leader acts for it
        const std::string who = computer ? tr(computer->LeagueLeader) : textOf(news, "attacker_name");
        return {"captured_territory", attacker, who, name};
    }
    case kDominionBuilt: return {"building_upgrade", textOf(news, "league_name"), name, level};
    case kDominionDecayed: return {"building_degradation", name, level};
    default: return {"not_under_attack", name};
    }
}

void DominionInfomationDetailUI::show(const DominionLatestInfo& news)
{
    const bool isSilent = news.newsKind == kDominionQuiet;
    const Json::Value details = parseJson(news.details);
    const int dominion =
        isSilent ? Latest::singleton().getDominionId() : int(numberOf(details, "dominion_id"));
    const std::string report = textOf(details, "battle_report_id");
    ui.localise("m_pBtnDetail");
    if (const auto* icon = DominionInfomationConfig::singleton().getIconFile(news.newsKind))
        ui.image("m_pImgBg", *icon);
    ui.plain("m_pTextContent", describeDominionNews(news.newsKind, details, dominion).get().text);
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
    if (news.empty()) news.push_back({.newsKind = kDominionQuiet});
    m_news.fill<DominionInfomationDetailUI>(news);
}

static const Opener s_news([](ScreenOpeners& open) {
    open.listen(Latest::singleton().newsCame, whileThere([] { showUniqueDialog<DominionInfomationUI>(); }));
});
