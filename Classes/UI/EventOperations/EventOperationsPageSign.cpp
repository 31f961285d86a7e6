#include "UI/EventOperations/EventOperationsPageSign.h"

#include "App/AudioManager.h"
#include "Logic/Activity/EventOperationsManager.h"
#include "Logic/Activity/Gifts/CDailySignManager.h"
#include "Logic/PlayerUser.h"
#include "UI/EventOperations/EventPages.h"
#include "UI/Foundation/Help/CHelpUI.h"
#include "UI/Foundation/IEffect.h"
#include "UI/Foundation/MessageBox/CMessageBoxMgr.h"
#include "UI/Foundation/Rewards/RewardEffect.h"
#include "UI/Foundation/Rewards/RewardItems.h"
#include "UI/Foundation/ScreenOpeners.h"
#include "UI/Login/CPopWindowManager.h"

static RewardInfo giftOf(const SignConfigInfo& day)
{
    if (day.resourceCount) return {RewardInfo::Attribute, day.resourceType, day.resourceCount};
    return {RewardInfo::Item, day.itemId, day.itemCount};
}

void CDailyCell::show(const SignConfigInfo& day)
{
    const bool isSigned = signs().isSigned(day.day);
    ui.text("m_pTextDay", "sign_in_day", day.day);
    showRewards(ui.find(Name<>("m_pNodeProps")), {giftOf(day)}, {.side = 84, .perLine = 1});
    ui.gray("m_pNodeProps", isSigned);
    ui.show("m_pImgApertureNd", signs().isNextSign(day.day));
    ui.show("m_pLayerMask_1", isSigned);
    ui.show("m_pVip_1", day.vipLevel);
    ui.gray("m_pVip_1", isSigned);
    ui.text("m_pTextNum", "sign_in_vip_double", day.vipLevel, day.vipMultiple);
}

void CDailyListCell::show(int firstDay)
{
    for (int i = 0; i < s_numOfCells; ++i) {
        Node* place = ui.find(Name<>(numbered("m_pLayer_%d", i + 1)));
        const auto* day = signs().getSignInfo(firstDay + i);
        const auto cell = place && day ? makeCell<CDailyCell>() : Ref<CDailyCell>();
        if (!cell) continue;
        cell->show(*day);
        place->addChild(cell);
    }
}

void EventOperationsPageSign::bindController()
{
    ui.localise("Text_Append");
    ui.click("m_pBtnMonthSign", [] {
        signs().sendSign();
        AudioManager::singleton().PlayEffect(9);
    });
    ui.click("m_pBtnregistration", [this] { onClickAppend(); });
    ui.click("m_pBtnHelp", [] { CHelpUI::open("help_sign_text"); });
    listen(signs().signChanged, [this] { refreshUI(); });
    listen(signs().daySigned, [this](const SignConfigInfo& day) { stamp(day.day); });
    refreshUI();
}

void EventOperationsPageSign::refreshUI()
{
    signs().requestMissingMonth();
    m_days.clear();
    for (int day = 1; day <= signs().getAllSignNum(); day += CDailyListCell::s_numOfCells)
        m_days.add<CDailyListCell>(day);
    constexpr int kSeenFromTheTop = 13; // days
    if (signs().getCurrentIndex() > kSeenFromTheTop) m_days.scrollBy(float(m_days.size()));
    ui.text("m_pTextDay", "sign_in_of_progress", signs().getCurrentIndex());
    ui.text("m_pBtnMonthSign", signs().isTodaySigned() ? "sign_in_done_today" : "sign_in_btn");
    ui.allow("m_pBtnMonthSign", signs().isCanSign());
    ui.text("m_pTextCost", "event_cost", signs().getCostByIndex());
    ui.show("m_pBtnregistration", signs().isCanAppendSign());
}

void EventOperationsPageSign::stamp(int day)
{
    constexpr int kStamp = 8313, kRow = CDailyListCell::s_numOfCells;
    const ListView* list = m_days.view();
    auto* row =
        list && day > 0 ? dynamic_cast<CDailyListCell*>(list->getItem(size_t(day - 1) / kRow)) : nullptr;
    Node* place = row ? row->ui.find(Name<>(numbered("m_pLayer_%d", (day - 1) % kRow + 1))) : nullptr;
    if (!place) return;
    const Size size = place->getContentSize();
    if (IEffect* done = IEffect::createFromID(kStamp, place)) done->setPosition({size.w / 2, size.h / 2});
}

void EventOperationsPageSign::onClickAppend()
{
    const auto append = [](eMessageBoxEvent event) {
        if (event != kBoxConfirmed) return;
        AudioManager::singleton().PlayEffect(9);
        signs().sendAppednSign();
    };
    const auto isMissing = [isSamePrice = unchanged([] { return signs().getCostByIndex(); })] {
        return signs().isCanAppendSign() && isSamePrice(); // a new day may be another month's
    };
    CMessageBoxMgr::singleton().showConfirm(
        {.text = "sign_in_mend_check",
         .stands = isMissing,
         .buttonText = "ui_msg_btn_confirm",
         .cost = signs().getCostByIndex(),
         .checkGold = true},
        append);
}

void CDailyMainUI::initControls()
{
    Node* content = ui.find(Name<>("m_pPanelContent"));
    const auto page = content ? makeCell<EventOperationsPageSign>() : Ref<EventOperationsPageSign>();
    if (!page) return;
    page->setContentSize(content->getContentSize());
    content->addChild(page);
}

void CDailyMainUI::onClose()
{
    CPopWindowManager::singleton().onCloseWindow();
}

static const EventPage s_sign(EventOperationsManager::kSign, makePage<EventOperationsPageSign>);

static const Opener s_opener([](ScreenOpeners& open) {
    open.listen(signs().signDue, [] {
        if (CDailyMainUI::_getDialog()) return; // he signs a missed day there
        CPopWindowManager::singleton().regObserver(kPopDailySign, [] { CDailyMainUI::open({}); });
    });
    open.listen(signs().daySigned, [](const SignConfigInfo& day) {
        RewardInfo gift = giftOf(day);
        const bool isMore = day.vipLevel && GetMainPlayer()->getValue(kAttrVipLevel) >= day.vipLevel;
        if (isMore) gift.count *= std::max(1, day.vipMultiple);
        RewardEffect::singleton().showReward({gift});
    });
});
