#include "UI/EventOperations/OnlineRewardsPageVipBox.h"

#include "App/AudioManager.h"
#include "Config/Item.h"
#include "Config/Xml/GiftPack.h"
#include "Engine/Scene/Actions.h"
#include "Engine/Widgets/LoadingBar.h"
#include "Logic/PlayerUser.h"
#include "Logic/Store/COnlineRewardsVipManager.h"
#include "UI/Foundation/Follow.h"
#include "UI/Foundation/Layouts/PlayerNodes.h"
#include "UI/Foundation/MessageBox/CMessageBoxMgr.h"
#include "UI/Foundation/Rewards/RewardItems.h"
#include "UI/Foundation/Tips/CSystemTip.h"
#include "UI/Store/CIndependentShopListUI.h"

enum { Closed, Ready, Opening, Opened, OpenedToo, Locked }; // looks of a box

static int lookOfBox(int box, int opening)
{
    return !vip().isBoxUnlocked(box)     ? Locked
        : vip().isBoxReceived(box)       ? Opened
        : box == opening                 ? Opening
        : vip().getLeftTime() || opening ? Closed
                                         : Ready;
}

static void askForVip()
{
    CMessageBoxMgr::singleton().showConfirm(
        {.text = "task_reward_vip_go", .stands = Stands::Leads, .buttonText = "task_reward_vip_go_btn"},
        [] { CIndependentShopListUI::open({kShopVip}); });
}

void OnlineRewardsPageVipBoxReward::show(int box, OnlineRewardsPageVipBox* page)
{
    const auto* row = Vip_rewardXml::singleton().getCellByKey(box);
    if (!row) return;
    const int look = lookOfBox(box, page->getOpening());
    setRewardBoxEff(ui.find(Name<>("m_pNodeEffect")), row->BoxType, look);
    setVipNodeEff(ui.find(Name<>("m_pNodeVip")), row->UnlockVipLv);
    ui.text("m_pTextVip", "online_vip", row->UnlockVipLv);
    ui.show("m_pPanelLock", look == Locked);
    ui.click("m_pLayerContent_1", [box, look, page] {
        if (look == Locked) return askForVip();
        if (look == Closed) return CSystemTip::showTid("task_reward_online_tips_2");
        if (look == Opened) return void(showUniqueDialog<VipBoxDetailUI>(box));
        if (look == Ready) page->open(box);
    });
}

void VipBoxDetailUI::bindController()
{
    ui.localise("m_pButtonGet");
    ui.show("m_pButtonGet");
    ui.click("m_pButtonGet", [this] {
        if (!canOpen()) return;
        vip().requestOpenVipBox(data);
        closeUI();
    });
    follow(*this, [this] { ui.allow("m_pButtonGet", canOpen()); });
}

bool VipBoxDetailUI::canOpen() const
{
    return vip().isBoxCanReceive(data) && !vip().getLeftTime();
}

void VipBoxDetailUI::initData(const int& box)
{
    constexpr int kResource = 1; // a kind of drops
    const auto* row = Vip_rewardXml::singleton().getCellByKey(box);
    if (!row) return;
    ui.text("m_pTextTitle", "online_vip_box", row->UnlockVipLv);
    Rewards prizes;
    if (const auto* drops = CClientDropConfig::singleton().getDropBoxInfo(row->RewardDrop.first))
        for (const auto& prize : drops->items)
            prizes.push_back(
                {prize.Type == kResource ? RewardInfo::Attribute : RewardInfo::Item, prize.ID, prize.Num});
    showRewards(ui.find(Name<>("m_pListViewAll")), prizes, {.side = 92, .perLine = 4, .centred = true});
    ui.allow("m_pButtonGet", canOpen());
}

void OnlineRewardsPageVipBoxCell::show(int left, int right, OnlineRewardsPageVipBox* page)
{
    for (const auto& [place, box] : {std::pair("m_pPanel_1", left), std::pair("m_pPanel_2", right)}) {
        Node* holder = ui.find(Name<>(place));
        const auto cell =
            holder && box ? makeCell<OnlineRewardsPageVipBoxReward>() : Ref<OnlineRewardsPageVipBoxReward>();
        if (!cell) continue;
        cell->show(box, page);
        holder->addChild(Ref<Node>(cell));
    }
}

void OnlineRewardsPageVipBox::bindController()
{
    ui.localise("TextTip_1", "m_pTextTip");
    listen(vip().changed, [this] {
        m_opening = 0;
        m_answer.end();
        refreshUI();
    });
    refreshUI();
}

void OnlineRewardsPageVipBox::open(int box)
{
    constexpr int kOpensMs = 1000;
    m_answer.begin();
    m_opening = box;
    AudioManager::singleton().PlayEffect(9);
    updateList();
    DelayCaller::callOnce([box] { vip().requestOpenVipBox(box); }, kOpensMs);
}

void OnlineRewardsPageVipBox::refreshUI()
{
    updateTime();
    updateList();
}

void OnlineRewardsPageVipBox::updateList()
{
    std::vector<int> boxes;
    for (const auto* row : Vip_rewardXml::singleton().getDataArr())
        boxes.push_back(row->BoxID);
    m_boxes.clear();
    for (size_t i = 0; i < boxes.size(); i += 2)
        m_boxes.add<OnlineRewardsPageVipBoxCell>(boxes[i], i + 1 < boxes.size() ? boxes[i + 1] : 0, this);
}

static int firstVipLevel() // with a box
{
    int first = 0;
    for (const auto* row : Vip_rewardXml::singleton().getDataArr())
        first = first ? std::min(first, row->UnlockVipLv) : row->UnlockVipLv;
    return first;
}

void OnlineRewardsPageVipBox::updateTime()
{
    const int64_t left = vip().getLeftTime(), total = vip().getCoolDownTotalTime();
    const bool rests = left && !vip().isAllBoxesReceived();
    ui.show("m_pPanelTime", rests);
    ui.show("m_pTextTip", !rests);
    if (const int first = firstVipLevel(); GetMainPlayer()->getValue(kAttrVipLevel) < first)
        ui.text("m_pTextTip", "online_vip_first", first);
    else
        ui.text("m_pTextTip", vip().isAllBoxesReceived() ? "online_all_taken" : "online_vip_ready");
    if (!rests) return;
    ui.countdown("m_pTextTime", "online_vip_next", left, [this] { refreshUI(); });
    ui.percent("m_pLoadingBarTime", total - left, total);
    const auto grow = [this, left, total](Node&, float share) {
        ui.percent(
            "m_pLoadingBarTime", total > 0 ? 100 - 100 * float(left) * (1 - share) / float(total) : 100);
    };
    if (LoadingBar* bar = ui.find(Name<LoadingBar>("m_pLoadingBarTime"))) {
        bar->stopAllActions();
        bar->runAction(act::custom(float(left), grow));
    }
}
