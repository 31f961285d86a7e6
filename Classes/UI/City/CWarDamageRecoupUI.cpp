#include "UI/City/CWarDamageRecoupUI.h"

#include "Logic/City/CWarDamageRecoupManager.h"
#include "UI/Foundation/Rewards/RewardItems.h"
#include "UI/Login/CPopWindowManager.h"

static CWarDamageRecoupManager& losses()
{
    return CWarDamageRecoupManager::singleton();
}

void CWarDamageRecoupCell::show(const Rewards& items)
{
    constexpr int kSlots = 3;
    constexpr float kHalfStep = 95; // fewer stand in the middle, too
    showInSlots(ui, "item_%d", kSlots, items);
    for (int slot = 1; slot <= kSlots; ++slot)
        if (Node* item = ui.find(Name<>(numbered("item_%d", slot))))
            item->setPosition(item->getPosition() + Vec2{kHalfStep * float(kSlots - int(items.size())), 0});
}

void CWarDamageRecoupUI::bindController()
{
    ui.localise("m_pTextInfoTitle", "m_pTextRecoupTips", "m_pTextReceive");
    ui.click("m_pBtnReceive", [] { losses().sendMsgToRecoup(); });
    listen(losses().changed, [this] { initData({}); });
}

void CWarDamageRecoupUI::initData(const NoData&)
{
    if (losses().getItems().empty()) return closeUI();
    std::vector<Rewards> rows;
    for (const auto& reward : toRewards(losses().getItems())) {
        if (rows.empty() || rows.back().size() == 3) rows.emplace_back();
        rows.back().push_back(reward);
    }
    m_items.fill<CWarDamageRecoupCell>(rows);
}

void CLostReturn::bindController()
{
    ui.localise("m_pTextlost_return", "m_pTextlost_btn");
    ui.click("m_Btnlost_return", [this] { closeUI(); });
}

void CLostReturn::onClose()
{
    CPopWindowManager::singleton().onCloseWindow();
}
