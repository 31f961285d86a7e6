#pragma once
#include "UI/Foundation/Events/PassLevelCell.h"
#include "UI/Foundation/IUniqueDialog.h"
#include "UI/Foundation/Lists/List.h"
#include "UI/Foundation/Lists/LongList.h"

// A level of the championship: a reward for all, two further ones for who has a pack.
class ChampionshipRewardCell final : public PassLevelCell {
public:
    ChampionshipRewardCell() : PassLevelCell("ui/championship_reward_cell.csb") {}
};

class ChampionshipPageReward final : public IBaseUIComponent {
public:
    ChampionshipPageReward() : IBaseUIComponent("ui/championship_page_reward.csb") {}
    void bindController() override;
    void setContentSize(Size size) override;

private:
    void refreshUI();
    void showFirstToTake();
    LongList<ChampionshipRewardCell, SPassLevel> m_levels{ui, "m_pPanelList"};
};

// All that the season can bring.
class ChampionshipPreviewUI final : public UniqueDialog<ChampionshipPreviewUI> {
public:
    ChampionshipPreviewUI()
        : UniqueDialog({.layout = "ui/championship_preview.csb", .directClose = true, .fullScreen = false})
    {
    }
    void bindController() override;

private:
    List m_rewards{ui, "m_pPanelList"};
};
