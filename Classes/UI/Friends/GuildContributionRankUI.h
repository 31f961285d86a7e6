#pragma once
#include "Logic/Friends/CRankManager.h"
#include "UI/Foundation/IUniqueDialog.h"
#include "UI/Foundation/Lists/TallList.h"

#include <set>

struct SContributionRow {
    SContribution member;
    int rank = 1;
    SContribution::Kind kind = SContribution::Resource;
    bool thisWeek = true, isOpen = false; // isOpen: with its parts
};
class GuildContributionPlayer final : public CellTemplate {
public:
    void bindController() override;
    void show(const SContributionRow& row);

private:
    uint64_t m_player = 0;
};

// What each member has done for the league, in all or this week.
class GuildContributionRankUI final : public UniqueDialog<GuildContributionRankUI> {
public:
    GuildContributionRankUI();
    void bindController() override;
    void initData(const NoData&) override;
    void toggle(uint64_t player); // shows what his work consists of, or hides it

private:
    void refresh();
    SContribution::Kind m_kind = SContribution::Resource;
    bool m_thisWeek = true, m_beginsWithMe = false;
    bool m_isKnown = false; // the server has told it
    std::set<uint64_t> m_open;
    std::vector<SContributionRow> m_rows;
    TallList<GuildContributionPlayer> m_list;
};
