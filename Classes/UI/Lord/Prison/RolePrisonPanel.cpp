#include "UI/Lord/Prison/RolePrisonPanel.h"

#include "Base/DateTime.h"
#include "Config/Global.h"
#include "Logic/Lord/LogicLordPrison.h"
#include "Logic/PlayerDisplay.h"
#include "Logic/PlayerUser.h"
#include "UI/Foundation/Growth/JobView.h"
#include "UI/Foundation/Growth/ResourceNeeds.h"
#include "UI/Foundation/MessageBox/CMessageBoxMgr.h"
#include "UI/Lord/Prison/PrisonDialogs.h"

RolePrisonPanel::RolePrisonPanel(Controls& ui) : m_ui(ui)
{
    ui.whenBound([this] { bind(); });
}

void RolePrisonPanel::bind()
{
    m_ui.localise("m_pBtnReturn", "m_pBtnAcceptWant", "m_pBtnOfferReward", "m_pBtnOfferReward1");
    m_ui.click("m_pBtnAcceptWant", [this] { onPayRansom(); });
    m_ui.click("m_pBtnAddRes", [this] { onShowAddRes(); });
    m_ui.click("m_pBtnOfferReward", [] { showUniqueDialog<LordCheckOfferUI>(); });
    m_ui.click("m_pBtnOfferReward1", [] { showUniqueDialog<LordCheckOfferUI>(); });
    m_ui.click("m_pBtnReturn", [this] { onReturnImmediately(); });
    m_ui.click("m_pPanelKey", [this] { onGetOutByKey(); });
}

void RolePrisonPanel::update()
{
    const bool isAway = prison().getLordCatchBaseInfo().state != LogicLordPrison::kAtHome,
               isHeld = prison().isHeld();
    m_ui.show("m_pPanelPrision", isAway);
    m_ui.show("m_pRedImgBg", isHeld);
    m_ui.show("m_pPanelCaught", isHeld);
    m_ui.show("m_pPanelKey", isHeld);
    m_ui.show("m_pPanelRelease", isAway && !isHeld);
    m_ui.image("m_pHeadBgImg1", isHeld ? "stages/prison.png" : "stages/lord.png");
    constexpr float kUsual = 130, kAboveButtons = 290; // so that his face is seen
    if (Node* lord = m_ui.find(Name<>("m_pImgHero")))
        lord->setPosition({lord->getPosition().x, isAway ? kAboveButtons : kUsual});
    updateLordRansom();
    updateTime();
}

// A captive's time runs out, one on his way home comes nearer.
void RolePrisonPanel::updateTime()
{
    const auto& own = prison().getLordCatchBaseInfo();
    if (own.state == LogicLordPrison::kAtHome) return;
    const int64_t end = prison().getOwnEnd();
    const int64_t left = std::max<int64_t>(0, end - SSTimer::getServerTime());
    const int64_t whole = std::max<int64_t>(1, end - own.startTime);
    const std::string clock = FormatTimeString(left, 3);
    const float percent = std::min(100.f, 100.f * float(left) / float(whole));
    if (prison().isHeld()) {
        m_ui.text(
            "m_pTxtCaughtStatus",
            own.state == LogicLordPrison::kCaptured ? "capture_lord_state2" : "capture_lord_state7");
        m_ui.text("m_pTxtCaughtTime", "capture_time", clock);
        m_ui.percent("m_pLoadingBarCaught", percent);
    } else {
        m_ui.text("m_pTxtReleaseStatus", "capture_lord_state5");
        left ? m_ui.text("m_pTxtReleaseTime", "capture_time", clock) : m_ui.plain("m_pTxtReleaseTime", "");
        m_ui.percent("m_pLoadingBarRelease", 100 - percent);
    }
}

void RolePrisonPanel::updateLordRansom()
{
    const auto ransom = prison().getRansom();
    const bool isHeld = prison().isHeld();
    const bool isAsked = isHeld && ransom != LogicLordPrison::Amounts(), isShort = prison().getFirstMissing();
    m_ui.show("m_pPanelSrcWant", isAsked);
    m_ui.show("m_pBtnAcceptWant", isAsked);
    m_ui.show("m_pBtnOfferReward", isAsked);
    m_ui.show("m_pBtnOfferReward1", isHeld && !isAsked);
    m_ui.show("m_pBtnAddRes", isAsked && isShort);
    m_ui.allow("m_pBtnAcceptWant", !isShort);
    for (size_t i = 0; i < ransom.size(); ++i) {
        const bool hasIt = GetMainPlayer()->getValue(LogicLordPrison::kResources[i]) >= ransom[i];
        m_ui.text(
            numbered("m_pTxtWantRes%d", placeOfResource(i)),
            hasIt ? "capture_res_num" : "capture_res_num_red", FormateNumber(ransom[i]));
    }
}

static int ownState()
{
    return prison().getLordCatchBaseInfo().state;
}

void RolePrisonPanel::onPayRansom() const
{
    if (prison().getFirstMissing()) return;
    const auto stands = [state = ownState(), told = prison().getRansom()] { // it may be lowered
        return ownState() == state && std::ranges::equal(prison().getRansom(), told, std::less_equal());
    };
    CMessageBoxMgr::singleton().showConfirm(
        {.text = "capture_text_tips12", .stands = stands, .buttonText = "confirm_button_text"},
        [] { prison().requestPayRansom(); });
}

void RolePrisonPanel::onShowAddRes() const
{
    std::vector<NumberValue> costs;
    for (size_t i = 0; const int64_t amount : prison().getRansom())
        costs.push_back({LogicLordPrison::kResources[i++], int(std::min<int64_t>(amount, INT32_MAX))});
    buyMissing(prison().getFirstMissing(), costs);
}

void RolePrisonPanel::onReturnImmediately() const
{
    constexpr int kSeconds = 100;
    const int64_t left = prison().getOwnEnd() - SSTimer::getServerTime();
    if (left <= 0) return;
    CMessageBoxMgr::singleton().showConfirm(
        {.text = "capture_text_tips11",
         .stands =
             [] {
                 return ownState() == LogicLordPrison::kReturning &&
                     prison().getOwnEnd() > SSTimer::getServerTime();
             },
         .buttonText = "confirm_button_text",
         .cost = GetMainPlayer()->getSingleTimeCost(kSeconds, left),
         .checkGold = true},
        [] { prison().requestReturn(); });
}

void RolePrisonPanel::onGetOutByKey() const
{
    showUniqueDialog<PrisionUseKeyUI>(
        {.item = CGlobalConfig::singleton().prison.Keyitem,
         .textId = "capture_text_tips10",
         .stands = unchanged(ownState),
         .use = [] { prison().requestUseKey(); }});
}
