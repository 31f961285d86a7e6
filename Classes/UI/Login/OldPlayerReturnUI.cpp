/*
 * Shows the returning player's rewards page by page. initData draws the page at the front of data;
 * the button claims that page, removes it and draws the next one, or closes when none is left.
 * Closing passes the turn back to CPopWindowManager.
 */
#include "UI/Login/OldPlayerReturnUI.h"

#include "Config/Global.h"
#include "Logic/CUserManager.h"
#include "UI/Foundation/Items/ItemCellUI.h"
#include "UI/Foundation/Layouts/CentreRow.h"
#include "UI/Login/CPopWindowManager.h"

void OldPlayerReturnUI::bindController()
{
    ui.localise("m_pTextRecoupTips", "m_pTextReceive");
    ui.click("m_pBtnReceive", [this] { onClickBtnReceive(); });
}

void OldPlayerReturnUI::initData(const std::vector<int>&)
{
    if (data.empty()) return;
    const auto& rows = CGlobalConfig::singleton().PlayerReturnreward;
    // Page 0 takes Reward, any other number Reward2.
    const auto& rewards = data[0] == 0 ? rows.Reward : rows.Reward2;
    if (rewards.empty()) return closeUI();
    constexpr size_t kSlots = 6;
    for (size_t i = 0; i < kSlots; ++i) {
        Node* slot = ui.find(Name<>(numbered("Node_%d", int(i) + 1)));
        if (!slot) continue;
        // The cells of the page before are cleared first. With four rewards Node_1 to Node_4 are
        // filled and the last two hidden; rewards past the sixth get no slot.
        slot->removeAllChildren();
        slot->setVisible(i < rewards.size());
        ItemCellUI* cell = i < rewards.size() ? ItemCellUI::createItemCell(slot) : nullptr;
        if (!cell) continue;
        cell->setItemID(rewards[i].id);
        cell->setItemCount(rewards[i].value);
        cell->setClickEnabled(true);
    }
    constexpr float kBetween = 30;
    centreRow(ui, {"Node_1", "Node_2", "Node_3"}, kBetween);
    centreRow(ui, {"Node_4", "Node_5", "Node_6"}, kBetween);
}

void OldPlayerReturnUI::onClose()
{
    CPopWindowManager::singleton().onCloseWindow();
}

void OldPlayerReturnUI::onClickBtnReceive()
{
    if (data.empty()) return closeUI();
    CUserManager::singleton().requestOldPlayerReward(data[0]);
    data.erase(data.begin());
    data.empty() ? closeUI() : initData(data);
}
