#include "UI/Activity/KingdomStages.h"

#include "Base/Format.h"
#include "Config/Dominion.h"
#include "Logic/Activity/Wars/KingdomExpeditionManager.h"
#include "Logic/CUserManager.h"
#include "Logic/PlayerUser.h"
#include "UI/Foundation/Follow.h"
#include "UI/Foundation/Help/CHelpUI.h"
#include "UI/Map/KingdomMapView.h"
#include "UI/Map/MapWays.h"
#include "UI/Map/Province/ProvinceMap.h"

// The kingdoms

void CActivitySkirmishCell::bindController()
{
    ui.localise("m_pTextWillBegin", "m_pTextSkirmishInfo", "m_pBtnJumpToOtherKingdom");
    ui.click("m_pBtnJumpToOtherKingdom", onButtonAttack);
    ui.click("Button_Box", [] {
        if (auto* help = showUniqueDialog<CHelpUI>("kvk_activity_12")) help->setTitle("kvk_activity_11");
    });
    follow(*this, [this] { refresh(); });
}

static void showKingdom(Controls& ui, int server, Name<Text> name, Name<ImageView> icon)
{
    const auto* kingdom = CUserManager::singleton().getServerInfo(server);
    if (!kingdom) return;
    ui.text(name, own, server, kingdom->serverName);
    ui.showLong(name);
    if (const auto* banner = BannerInfoConfig::singleton().getBannerInfoCfg(kingdom->bannerId))
        ui.image(icon, banner->Icon);
}

void CActivitySkirmishCell::refresh()
{
    const bool runs = expedition().getStage() > 0;
    const int matched = expedition().getMatchServerID();
    const int opponent = matched ? matched : int(expedition().getScores().serverValue2); // of the last one
    ui.show("m_pPanelVs", opponent > 0);
    ui.show("m_pBtnJumpToOtherKingdom", runs && matched);
    ui.allow("m_pBtnJumpToOtherKingdom", expedition().canAttackOtherKingdom());
    ui.show("m_pTextWillBegin", !runs);
    ui.show("m_pTextSkirmishInfo", runs && !matched);
    showKingdom(ui, GetMainPlayer()->getServerId(), "m_pTxtLeftKingdomName", "m_pImgLeftKingdomIcon");
    showKingdom(ui, opponent, "m_pTxtRightKingdomName", "m_pImgRightKingdomIcon");
    updateKingdomScore();
}

void CActivitySkirmishCell::updateKingdomScore()
{
    const auto& scores = expedition().getScores();
    const auto left = int64_t(scores.serverScore), right = int64_t(scores.serverValue);
    const bool runs = expedition().getStage() > 0, isMatched = expedition().getMatchServerID() > 0,
               isOver = !runs && !isMatched;
    const bool isCounted = expedition().hasScores() && (isOver || (runs && isMatched));
    ui.show("m_pTxtLeftKingdomScore", isCounted);
    ui.show("m_pTxtRightKingdomScore", isCounted);
    ui.text("m_pTxtLeftKingdomScore", own, getFormatCount(left));
    ui.text("m_pTxtRightKingdomScore", own, getFormatCount(right));
    ui.show("m_pImgLeftWin", isOver && left > right);
    ui.show("m_pImgRightWin", isOver && left < right);
    const float share = isOver || left + right <= 0 ? 50 : 100 * float(left) / float(left + right);
    ui.percent("m_pLeftBar_fg", share);
    Node* light = ui.find(Name<>("m_pHpLightNode"));
    if (light && light->getParent())
        light->setPosition({light->getParent()->getContentSize().w * share / 100, light->getPosition().y});
}

void CActivitySkirmishCell::onButtonAttack() // to the same place of the other kingdom
{
    const auto& map = KingdomMapView::singleton();
    const Vec2 at = map.isOpen() ? map.getCenterPos() : KingdomMap::singleton().getSelfPos();
    if (goToPlace({expedition().getMatchServerID(), at})) showUniqueDialog<ProvinceMap>();
}

// The stages

void KingdomStages::bind()
{
    ui.click("m_pButtonPrev", [this] { show(m_shown - 1); });
    ui.click("m_pButtonNext", [this] { show(m_shown + 1); });
    ui.show("m_pBtnHelp");
    ui.click("m_pBtnHelp", [] {
        if (auto* help = showUniqueDialog<CHelpUI>("kvk_activity_10")) help->setTitle("kvk_activity_9");
    });
    if (Node* holder = ui.find(Name<>("m_pPanelDomiant")))
        if (const auto kingdoms = makeCell<CActivitySkirmishCell>()) holder->addChild(kingdoms);
    listen(expedition().matchChanged, [this] {
        const bool isSame =
            expedition().getStage() == m_current && expedition().getMatchServerID() == m_match;
        isSame ? updateStagePanel() : open();
    });
}

void KingdomStages::open()
{
    const int stage = m_current = expedition().getStage(), last = expedition().getStageCount();
    m_match = expedition().getMatchServerID();
    expedition().forgetStandings(); // those of the round before
    expedition().requestScores();
    ui.text("Text_rank", stage ? Tid("activity_rank_history_btn_2") : own);
    show(stage ? std::min(stage, last) : expedition().getMatchServerID() ? last : std::min(1, last));
}

bool KingdomStages::showsCurrent() const
{
    return !expedition().getStage() || m_shown == expedition().getStage();
}

bool KingdomStages::isOver() const
{
    return m_shown < expedition().getStage();
}

void KingdomStages::show(int stage)
{
    m_shown = stage;
    expedition().requestStanding(stage);
    updateStagePanel();
}

void KingdomStages::updateStagePanel()
{
    ui.show("m_pPanelStage", expedition().getMatchServerID());
    const int current = expedition().getStage();
    const bool isOver = !current || m_shown < current;
    const int64_t left = m_shown == current ? expedition().getSecondsToNextStage() : 0;
    constexpr int kRunning = 2, kOver = 5; // before the first text of these kinds
    ui.show("m_pButtonPrev", m_shown > 1);
    ui.show("m_pButtonNext", m_shown < expedition().getStageCount());
    ui.text(
        "m_pTextPageTitle",
        "kvk_activity_" + std::to_string(std::min(m_shown, 3) + (isOver ? kOver : kRunning)));
    ui.show("m_pTextPageTime", left > 0);
    if (left > 0) ui.countdown("m_pTextPageTime", own, left, [this] { open(); });
}
