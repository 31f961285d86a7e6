#pragma once
#include "Logic/League/GarrisonManager.h"
#include "UI/Foundation/IUniqueDialog.h"
#include "UI/League/LeagueTexts.h"
#include "UI/League/War/LeagueWarRallyListLogic.h"

bool isInRally(uint64_t id); // the player: he is there before the league's list tells it

// One rally, or one against the league: its target, who takes part, how long there is still time. The player joins or
// leaves, and its leader sends others home.
class LeagueWarRallyJoinUI final : public UniqueDialog<LeagueWarRallyJoinUI, uint64_t> { // the battle
public:
    LeagueWarRallyJoinUI()
        : UniqueDialog({.layout = "ui/guild_joinmass.csb", .directClose = true, .bottomMargin = 0})
    {
    }
    void bindController() override;
    void initData(const uint64_t& battle) override;

private:
    using Rally = ClientLeagueBuildupBattleSyncInfo;
    const Rally* findRally() const;
    Stands whileShown() const; // this rally
    std::vector<LeagueBattleArmy> armiesOf(const Rally& rally) const;
    BattleTarget describeOther(const Rally& rally) const;
    void reqBattleTime(); // who takes part, and until when it gathers
    void refreshBattleInfo();
    void showTarget(const Rally& rally);
    void showTime(const Rally& rally);
    void showSide(const Rally& rally);
    void showPosts(const struct CMSG_SYNC_DOMINION_DETAIL_INFO_NEW& dominion);
    void askToJoin(); // against some it costs one of a few fights, or brings no reward any more
    void doJoinRally();
    void doExitRally(); // asks first
    void leave();
    int64_t findMarch(const Rally& rally) const; // of the player, there; 0: none is on its way
    void remove(const LeagueBattleArmy& army);
    bool m_attacks = false, m_isKnown = false;
    LeagueWarRallyListLogic m_list{ui, "m_pListViewAll"};
};
