#include "UI/Store/CRechargeFullUI.h"

#include "Base/DateTime.h"
#include "Base/Format.h"
#include "Config/Activity.h"
#include "Config/Shop.h"
#include "Config/Xml/DailyRecharge.h"
#include "Logic/Activity/CActivityManager.h"
#include "Logic/Store/CGiftPackManager.h"
#include "Logic/Store/CRechargeFullManager.h"
#include "UI/Foundation/Events/EventClock.h"
#include "UI/Foundation/Follow.h"
#include "UI/Foundation/Rewards/RewardItems.h"
#include "UI/Store/CGiftPackPopUI.h"

static CRechargeFullManager& event()
{
    return CRechargeFullManager::singleton();
}

void CRechargeFullUI::bindController()
{
    ui.localise("m_pTextTitle");
    updateList();
    follow(*this, [this] { updateInfo(); });
}

void CRechargeFullUI::updateInfo()
{
    const auto* info = event().getInfo();
    if (!info || !event().isRechargeFullValid()) return closeUI();
    const int64_t gold = info->currentGold, target = info->targetGold;
    ui.percent("m_pLoadingBarGold", std::min(gold, target), target);
    ui.text("m_pTextProgress", "event_progress", getFormatCount(gold), getFormatCount(target));
    const int64_t missing = std::max<int64_t>(0, target - gold);
    ui.text("m_pTextInfo", missing ? "recharge_full_missing" : "recharge_full_done", getFormatCount(missing));
    showClock(ui, "m_pTextTime", event().getRound(), {});
}

void CRechargeFullUI::updateList()
{
    const auto* info = event().getInfo();
    if (!info) return;
    for (const auto* level : Full_rechargeXml::singleton().getDataArr())
        for (const auto* row : level->getDataArr()) {
            if (row->id != info->rewardKey) continue;
            std::vector<SPackLine> lines;
            for (const auto& reward : toRewards(row->item))
                lines.push_back(reward);
            return m_rewards.fill<CGiftPackDetailCell>(lines);
        }
}

void CRechargeFullIcon::bindController()
{
    ui.click("Panel_Touch", [] { CRechargeFullUI::open({}); });
    follow(*this, [this] { refresh(); });
}

void CRechargeFullIcon::refresh()
{
    const auto* info = event().getInfo();
    if (!info || !event().isRechargeFullValid()) return removeFromParent();
    const int64_t percent = info->targetGold > 0
        ? std::min<int64_t>(100, int64_t(info->currentGold) * 100 / info->targetGold)
        : 100;
    ui.text("m_pTextPercent", "recharge_full_percent", percent);
    ui.percent("m_pLoadingBar", float(percent));
    const auto left = unsigned(event().getRound().secondsLeft());
    ui.text("m_pTextTime", "recharge_full_time", FormateTimeTrim(left, 1)); // there is little room
}

void CRechargeSoldierIcon::bindController()
{
    ui.localise("Text_button");
    ui.click("Panel_Touch", [this] {
        if (const int pack = getPack()) CGiftPackPopUI::open({pack});
    });
    follow(*this, [this] { setVisible(getPack()); });
}

int CRechargeSoldierIcon::getPack() const
{
    const auto* row = CActivityIconConfig::singleton().getActivityCfgInfo(m_event);
    if (!row || !CActivityManager::singleton().getRound(m_event).isRunning()) return 0;
    const auto sold = packs().getPackagesOfPage(int(row->GiftPackPage));
    return sold.empty() ? 0 : sold[0];
}

void CRechargeSoldierIcon::place(Node* holder, unsigned number)
{
    if (!holder) return;
    if (Node* old = holder->getChildByTag(int(number))) old->removeFromParent();
    auto icon = makeCell<CRechargeSoldierIcon>(number);
    if (!icon) return;
    icon->setAnchorPoint({0.5f, 0.5f});
    icon->setPosition({holder->getContentSize().w / 2, holder->getContentSize().h / 2});
    icon->setTag(int(number));
    holder->addChild(icon);
}
