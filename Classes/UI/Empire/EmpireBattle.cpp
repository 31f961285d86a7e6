#include "UI/Empire/EmpireBattle.h"

#include "Base/DateTime.h"
#include "Logic/Activity/CActivityManager.h"
#include "Logic/PlayerDisplay.h"
#include "UI/Activity/EventScreens.h"
#include "UI/Foundation/AskServer.h"
#include "UI/Foundation/Figures.h"
#include "UI/Foundation/Follow.h"
#include "UI/Foundation/Help/CHelpUI.h"
#include "UI/Foundation/ScreenOpeners.h"
#include "UI/Foundation/WhileThere.h"
#include "UI/League/LeagueFlagCell.h"
#include "UI/League/LeagueTexts.h"

void FameCell::show(const History_Data& reign)
{
    const bool hadKing = !reign.kingName.empty();
    ui.show("PanelKing", hadKing);
    ui.show("PanelKingNo", !hadKing);
    ui.localise("m_pTextKingNo");
    ui.text("m_pTextKingNum", own, reign.term);
    if (!hadKing) return;
    showHead(ui, "m_pImageIcon", reign.kingHeadId);
    ui.text("m_pTextName", own, getNameWithLeague(reign.leagueName, reign.kingName));
    ui.text("m_pTextReignTime", own, FormateDateDay(reign.reignTime));
}

ThronePages::ThronePages(IUniqueDialog& screen, Source source)
    : ui(screen.ui),
      m_source(std::move(source)),
      m_kings(ui, "m_pKingPanelView"),
      m_tabs(
          ui,
          {{"m_pButtonKing", "m_pTextKingBtnLabel", "m_pImageBtn_1", "m_pLayerKing"},
           {"m_pButtonFame", "m_pTextFameBtnLabel", "m_pImageBtn_2", "m_pLayerFame"}},
          [this, &screen](int page) { askServer(screen, page ? m_source.askHistory : m_source.askKing); })
{
}

template <class Wars>
static ThronePages::Source sourceOf(std::function<void()> askKing, std::function<void()> askHistory)
{
    ThronePages::Source source;
    source.king = []() -> const CEmpireBattleManager::King& { return Wars::singleton().getKing(); };
    source.history = []() -> const CEmpireBattleManager::History& { return Wars::singleton().getHistory(); };
    source.isFighting = [] { return Wars::singleton().isFighting(); };
    source.secondsToNextOpen = [] { return Wars::singleton().getSecondsToNextOpen(); };
    source.askKing = std::move(askKing);
    source.askHistory = std::move(askHistory);
    return source;
}

ThronePages::Source ThronePages::ofPlayer()
{
    using Wars = CEmpireBattleManager;
    Source source = sourceOf<Wars>(
        [] { Wars::singleton().requestKingInfo(); }, [] { Wars::singleton().requestActionHistory(); });
    source.isKingTold = [] { return Wars::singleton().isKingTold(); };
    return source;
}

ThronePages::Source ThronePages::ofOther()
{
    using Wars = COtherEmpireBattleManager; // his king's answer has opened the screen
    Source source = sourceOf<Wars>([] {}, [] { Wars::singleton().queryHistoryInfo(); });
    source.isKingTold = [] { return true; };
    return source;
}

void ThronePages::bindController()
{
    ui.localise("m_pTextinfo");
    ui.click("m_btn_help_info", [] {
        showUniqueDialog<CHelpUI>(
            FilledText::plain(CEmpireBattleManager::singleton().getDominionActionDes()));
    });
}

void ThronePages::open()
{
    showKing();
    m_tabs.choose(0);
}

void ThronePages::showKing()
{
    const auto& king = m_source.king();
    const bool isKing = !king.kingName.empty();
    ui.show("nd_king", isKing);
    ui.show("nd_nothing", !isKing && m_source.isKingTold());
    ui.text(
        "m_pTextNothing",
        m_source.isFighting() ? "ui_empire_battle_nothing_fight" : "ui_empire_battle_nothing");
    if (isKing) {
        LeagueFlagCell::create(king.leagueFlag, ui.find(Name<>("sp_league_icon")));
        showLord(ui.find(Name<>("m_pNodePlayer")), king.kingLordId, 420);
        ui.text("m_pTextPlayer", own, king.kingName);
        ui.text("m_pTextLeague", own, king.leagueName);
    }
    showTime();
}

void ThronePages::showTime()
{
    ui.text(
        "m_pTextTimeTip",
        m_source.isFighting() ? "ui_empire_battle_time_fight" : "ui_empire_battle_time_pro");
    ui.countdown(
        "m_pTextTime", own, std::max<int64_t>(1, m_source.secondsToNextOpen()), [this] { showTime(); });
}

void EmpireBattle::bindController()
{
    auto& wars = CEmpireBattleManager::singleton();
    m_throne.bindController();
    follow(*this, [this] { m_throne.showKing(); });
    listen(wars.historyCame, [this] { m_throne.showHistory(); });
}

void OtherEmpireBattle::bindController()
{
    m_throne.bindController();
    follow(*this, [this] { m_throne.showKing(); });
    listen(COtherEmpireBattleManager::singleton().historyCame, [this] { m_throne.showHistory(); });
}

static const EventScreen s_throneWar( // an event of the server's has a page of its own
    [](unsigned event) {
        return CActivityManager::isEmpireActivity(event) && !events().getActionInfoByActionID(event);
    },
    [](unsigned) { showUniqueDialog<EmpireBattle>(); });

static const Opener s_other([](ScreenOpeners& open) {
    open.listen(COtherEmpireBattleManager::singleton().kingCame, whileThere([] {
                    showUniqueDialog<OtherEmpireBattle>();
                }));
});

void CannonInfo::bindController()
{
    ui.localise("m_pTextTitle", "m_pText2");
    follow(*this, [this] { setTimeUI(); });
}

void CannonInfo::setTimeUI()
{
    const auto& wars = CEmpireBattleManager::singleton();
    const bool fights = wars.isFighting();
    ui.text("m_pText1", fights ? "cannon_state2" : "cannon_state1");
    ui.text("m_pTextTimeTip", fights ? "ui_empire_battle_time_fight" : "ui_empire_battle_time_pro");
    ui.countdown("m_pTextTime", own, std::max<int64_t>(1, wars.getSecondsToNextOpen()), {});
}
