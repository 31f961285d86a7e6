#include "UI/Science/EventPageScienceGrow.h"

#include "Logic/Activity/EventOperationsManager.h"
#include "Logic/City/CBuildingDataManager.h"
#include "Logic/Science/CScienceManager.h"
#include "Logic/Science/ScienceGrowManager.h"
#include "UI/EventOperations/EventOperationsUI.h"
#include "UI/EventOperations/EventPages.h"
#include "UI/Foundation/Rewards/RewardItems.h"
#include "UI/Foundation/Tips/CSystemTip.h"
#include "UI/Science/CScienceMainUI.h"
#include "UI/Store/CGiftPackPopUI.h"

static ScienceGrowManager& growth()
{
    return ScienceGrowManager::singleton();
}

void ScienceGrowRewardCell::bindController()
{
    ui.localise("Text_Completed", "Text_Go", "Text_Receive");
    ui.click("m_pButtonGo", [] {
        if (!CBuildingDataManager::singleton().getHighestLvl(kAcademy))
            return CSystemTip::showTid("attackui_shortbattlenum_noscience");
        showUniqueDialog<CScienceMainUI>();
        if (auto* hub = EventOperationsUI::_getDialog()) hub->closeUI();
    });
    ui.click("m_pButtonReceive", [this] { onReceive(); });
}

void ScienceGrowRewardCell::show(int reward)
{
    using Grow = ScienceGrowManager;
    m_reward = reward;
    const auto rows = Grow::getScienceGrowStageInfo(growth().getCurStage());
    const auto found = std::ranges::find(rows, reward, &Grow::Row::ID);
    if (found == rows.end()) return;
    const Grow::Row& row = **found;
    const bool hasFree = row.FreeReward.id > 0, hasPaid = !row.PayReward.empty();
    const bool freeDone = !hasFree || growth().isRewardReceived(reward, Grow::kFree);
    const bool paidDone = !hasPaid || growth().isRewardReceived(reward, Grow::kPaid);
    const bool isReached = growth().isRewardEnabled(reward, Grow::kFree);
    ui.text("m_pTextLevel", own, row.NeedTechPoint);
    showRewards(
        ui.find(Name<>("m_pPanelItem_1")), hasFree ? toRewards(std::vector{row.FreeReward}) : Rewards(),
        {.side = 84, .perLine = 1, .centred = true});
    showRewards(
        ui.find(Name<>("m_pPanelItem_2")), toRewards(row.PayReward),
        {.side = 84, .perLine = 2, .centred = true});
    ui.show("m_pPanelDone", hasFree && freeDone);
    ui.show("m_pPanelReceived", hasPaid && paidDone);
    ui.show("m_pButtonGo", !isReached);
    ui.show("m_pButtonReceive", isReached && !(freeDone && paidDone));
    ui.show("m_pPanelCompleted", isReached && freeDone && paidDone);
    ui.gray("m_pButtonReceive", !growth().isRewardCanGet(reward));
}

void ScienceGrowRewardCell::onReceive()
{
    if (!growth().isRewardCanGet(m_reward)) return CSystemTip::showTid("tech_growup_claim_tips");
    growth().requestScieneceGrowAward(m_reward);
}

void EventPageScienceGrow::bindController()
{
    ui.localise("Text_Reward_1", "Text_Reward_2", "m_pTextNumDes", "m_pTextAllReceive", "m_pTextBuyPackTip");
    ui.click("m_pPanelLock", [] {
        if (const int pack = ScienceGrowManager::getPackage(growth().getCurStage()))
            CGiftPackPopUI::open({pack});
    });
    ui.click("m_pButtonAllReceive", [] { growth().requestAllScieneceGrowAward(); });
    listen(growth().rewardsTaken, [this](bool) { updateRewardList(); });
    listen(growth().packageBought, [this] { updateRewardList(); });
    listen(EventOperationsManager::singleton().pageChanged, [this](int page) {
        if (page == ScienceGrowManager::kPage) updateRewardList(); // another stage, or a higher level
    });
    updateRewardList();
    // In the next frame, when the page has its size.
    scheduleOnce(
        "toTake", [this](float) { showFirstOpen(); }, 0);
}

void EventPageScienceGrow::showFirstOpen() // to take, or to reach
{
    const auto rows = ScienceGrowManager::getScienceGrowStageInfo(growth().getCurStage());
    const auto first = std::ranges::find_if(rows, [](const auto* row) {
        return !growth().isRewardEnabled(row->ID, ScienceGrowManager::kFree) ||
            growth().isRewardCanGet(row->ID);
    });
    if (first == rows.end() || !m_rewards.view()) return;
    m_rewards.view()->forceLayout();
    m_rewards.scrollBy(float(first - rows.begin()));
}

void EventPageScienceGrow::updateRewardList()
{
    const int stage = growth().getCurStage();
    ui.text("m_pTextLevel", own, CScienceManager::singleton().getScienceTotalLevel());
    ui.show("m_pPanelLock", !growth().isBought(stage) && ScienceGrowManager::getPackage(stage));
    ui.allow("m_pButtonAllReceive", growth().getCountReceiveReward(stage));
    std::vector<int> rewards;
    for (const auto* row : ScienceGrowManager::getScienceGrowStageInfo(stage))
        rewards.push_back(row->ID);
    m_rewards.fill<ScienceGrowRewardCell>(rewards);
    if (const int before = std::exchange(m_stage, stage); before && before != stage) showFirstOpen();
}

static const EventPage s_page(ScienceGrowManager::kPage, [] { return makeCell<EventPageScienceGrow>(); });
