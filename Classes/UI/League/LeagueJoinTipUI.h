#pragma once
#include "Logic/League/LeagueJoinTipManager.h"
#include "UI/Foundation/IUniqueDialog.h"

// One league, and one button that leads into it.
class LeagueJoinTipUI final : public UniqueDialog<LeagueJoinTipUI, SLeagueJoinTip> {
public:
    LeagueJoinTipUI() : UniqueDialog({.layout = "ui/guild_join_tip.csb"}) {}
    void bindController() override;
    void initData(const SLeagueJoinTip& tip) override;

private:
    void onBtnJoinClicked();
};

// What the first league of his life brings a player.
class GuildRewardTipUI final : public UniqueDialog<GuildRewardTipUI> {
public:
    GuildRewardTipUI() : UniqueDialog({.layout = "ui/guild_reward_tip.csb"}) {}
    void bindController() override;
};
