#include "UI/Foundation/Events/PassLevelCell.h"

#include "UI/Foundation/Rewards/RewardItems.h"

bool SPassLevel::isReady() const
{
    const auto waits = [](const Row& row) { return row.isOpen && !row.isTaken && !row.rewards.empty(); };
    return isReached && std::ranges::any_of(rows, waits);
}

void PassLevelCell::bindController()
{
    ui.click("m_pBtnGet", [this] {
        if (const auto take = m_level.take) take();
    });
    for (int row = 0; row < 3; ++row)
        ui.click(numbered("m_pPanelLock%d", row + 1), [this, row] {
            if (const auto unlock = m_level.unlock) unlock(size_t(row));
        });
}

void PassLevelCell::show(const SPassLevel& level)
{
    m_level = level;
    ui.text("m_pTxtLv", "pass_level", level.level);
    ui.show("m_pImgCurLv", level.isCurrent && !level.isAhead);
    ui.show("m_pImgLv10", level.isAhead);
    ui.show("m_pBtnGet", level.isReady());
    for (int i = 0; i < int(level.rows.size()); ++i) {
        const auto& row = level.rows[size_t(i)];
        const bool isReady = level.isReached && row.isOpen && !row.isTaken;
        ui.show(numbered("Panel_Reward%d", i + 1), !row.rewards.empty());
        showRewards(
            ui.find(Name<>(numbered("m_pLayoutItem%d", i + 1))), row.rewards, {.side = 84, .perLine = 1});
        ui.gray(numbered("Panel_Reward%d", i + 1), !level.isReached && row.isOpen && !level.isAhead);
        ui.show(numbered("m_pImgLight%d", i + 1), isReady);
        ui.show(numbered("m_pImgSelect%d", i + 1), row.isTaken);
        ui.show(numbered("m_pLayoutMask%d", i + 1), !row.isOpen);
        ui.show(numbered("m_pPanelLock%d", i + 1), !row.isOpen && !level.isAhead);
    }
}
