#pragma once
#include "UI/Foundation/IUniqueDialog.h"
#include "UI/Foundation/Lists/List.h"
#include "UI/Foundation/Rewards/RewardInfo.h"
#include "UI/Foundation/Texts/WrappedText.h"

// The rewards in a list, to be admired until the player closes it. RewardEffect opens it.
class NewRewardEffect final : public UniqueDialog<NewRewardEffect, Rewards> {
public:
    NewRewardEffect() : UniqueDialog({.layout = "ui/new_reward_effect.csb", .directClose = true}) {}
    void handleCustomData(const Rewards& rewards) override; // puts them in order
    void bindController() override;
    void initControls() override;
    void onClose() override;

    void setTitleText(const std::string& text) { ui.plain("Text_award_title", text); }
    void setFooterText(const std::string& text) { ui.plain("Text_footer", text); }
    void setEffect(bool on);
    void setAutoCloseDelayTime(int seconds); // 0: the player closes it
    void setCloseCallback(std::function<void()> function) { m_closed = std::move(function); }

private:
    List m_rewards{ui, "m_pListViewAll"};
    GrowingPanel m_content{ui, "m_pPanelContent", "m_pListViewAll"};
    std::function<void()> m_closed;
};

class NewRewardEffectCell final : public IBaseUIComponent {
public:
    NewRewardEffectCell() : IBaseUIComponent("ui/new_reward_effect_cell.csb") {}
    void show(const RewardInfo& reward);
};
