#include "UI/EventShop/EventPageWeeklyPass.h"

#include "Logic/Bag/ItemManager.h"
#include "Logic/Store/CGiftPackManager.h"
#include "Logic/Store/LogicWeeklyPass.h"
#include "UI/EventOperations/EventPages.h"
#include "UI/Foundation/Events/EventClock.h"
#include "UI/Foundation/MessageBox/CMessageBoxMgr.h"
#include "UI/Foundation/Rewards/RewardItems.h"
#include "UI/Store/CGiftPackPopUI.h"

static LogicWeeklyPass& passes()
{
    return LogicWeeklyPass::singleton();
}

int EventPageWeeklyPass::pass() const
{
    return passes().getActivityID(m_page);
}

void EventPageWeeklyPass::bindController()
{
    ui.localise(
        "m_pTxtHead1", "m_pTxtHead2", "m_pTxtHead3", "m_pTextUnLock1", "m_pTextUnLock2", "Text_1", "Text_2");
    ui.click("m_pBtnTakeAll", [this] { passes().requestReward(pass(), 0); });
    ui.click("m_pBtnUse", [this] { donate(); });
    ui.click("m_pBtnGoldUnlock1", [this] {
        const auto* row = Weekly_passXml::singleton().getCellByKey(pass());
        if (!row) return;
        CMessageBoxMgr::singleton().showConfirm(
            ConfirmParam{
                .text = "pass_unlock_gold",
                .buttonText = "pass_unlock",
                .cost = row->Gold,
                .checkGold = true},
            [pass = pass()](eMessageBoxEvent event) {
                if (event == kBoxConfirmed) passes().requestGoldUnlock(pass);
            });
    });
    ui.click("m_pBtnMoneyUnlock1", [this] {
        const auto* row = Weekly_passXml::singleton().getCellByKey(pass());
        if (row && !row->Package.empty()) showUniqueDialog<CGiftPackPopUI>(row->Package[0].category);
    });
    listen(passes().changed, [this](int changed) {
        if (changed == pass()) refreshUI();
    });
    listen(ItemManager::singleton().itemsChanged, [this](auto&, auto&) { refreshUI(); });
    refreshUI();
}

void EventPageWeeklyPass::refreshUI()
{
    const auto* row = Weekly_passXml::singleton().getCellByKey(pass());
    if (!row) return;
    const auto own = passes().getUserInfo(pass());
    showClock(ui, "m_pTxtTime", passes().getRound(pass()), [this] { refreshUI(); });
    ui.text("m_pTxtLv", "pass_level", own.level);
    const bool isTop = own.level >= row->LevelCap;
    ui.text("m_pTxtExp", "event_progress", own.exp, own.levelExp);
    ui.show("m_pTxtExp", !isTop);
    ui.percent("m_pLoadingBarExp", own.exp, isTop ? 0 : own.levelExp);
    const int items = ItemManager::singleton().getItemCount(row->Item);
    ui.text("m_pTxtItemCount", "event_times", items);
    ui.image("m_pImgActivityItem", row->ItemIcon);
    ui.enable("m_pBtnUse", items && !isTop && passes().getRound(pass()).isRunning());
    const int tips = passes().getActivityTips(pass()), gears = passes().getOpenGears(pass());
    ui.allow("m_pBtnTakeAll", tips);
    ui.show("m_pBtnGoldUnlock1", !(gears & 2));
    ui.text("m_pTxtGold1", "event_cost", row->Gold);
    ui.show("m_pBtnMoneyUnlock1", gears & 2 && !(gears & 1));
    refreshLevels();
}

void EventPageWeeklyPass::refreshLevels()
{
    const auto* row = Weekly_passXml::singleton().getCellByKey(pass());
    const auto* rewards = row ? Weekly_pass_rewardXml::singleton().getHeadByKey(row->RewardID) : nullptr;
    if (!rewards) return;
    const int reached = passes().getUserInfo(pass()).level, open = passes().getOpenGears(pass());
    std::vector<SPassLevel> levels;
    for (const auto* level : rewards->getDataArr()) {
        const int taken = passes().getTakenGears(pass(), level->Level);
        SPassLevel shown{
            .level = level->Level,
            .isReached = level->Level <= reached,
            .isCurrent = level->Level == reached};
        const std::vector<ItemCount>* lists[] = {&level->Gear1, &level->Gear2, &level->Gear3};
        for (size_t gear = 0; gear < std::size(lists); ++gear) {
            const int bit = LogicWeeklyPass::kGears[gear];
            shown.rows.push_back({toRewards(*lists[gear]), bool(open & bit), bool(taken & bit)});
        }
        shown.take = [this, level = level->Level] { passes().requestReward(pass(), level); };
        levels.push_back(shown);
    }
    m_levels.fill<EventPageWeeklyPassRewardCell>(levels);
}

void EventPageWeeklyPass::donate()
{
    ui.enable("m_pBtnUse", false); // until the answer
    passes().requestDonate(pass(), 1);
}

template <int page>
static Ref<IBaseUIComponent> makePass()
{
    return makeCell<EventPageWeeklyPass>(page);
}
static const EventPage s_first(36, makePass<36>), s_second(37, makePass<37>);
