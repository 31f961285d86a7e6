#pragma once
#include "Config/Dominion.h"
#include "Logic/Dominion/LeagueDominionDataManager.h"
#include "UI/Foundation/IUniqueDialog.h"
#include "UI/Foundation/Tabs.h"
#include "UI/Foundation/TallList.h"
#include "UI/League/LeagueMemberList.h"

// One row: a dominion, or under an opened one a post that a member can hold there.
class LeagueDominionInfoCell final : public IBaseUIComponent {
public:
    void bindController() override;
    void initJobsInfo(const DominionInfoEx& dominion, bool isOpen);
    void initDefendInfo(const DominionInfoEx& dominion);
    void showPost(int dominion, const DominionPlace& place);
    std::function<void()> clicked;

private:
    void commonInit(const DominionInfoEx& dominion);
    void onBtnDismiss() const;
    int m_dominion = 0, m_place = 0;
    uint64_t m_holder = 0;
    std::pair<int, int> m_tile;
};

// The dominions of the player's league: who holds their posts, and who defends them.
class LeagueDominionInfoUI final : public UniqueDialog<LeagueDominionInfoUI> {
public:
    LeagueDominionInfoUI();
    void bindController() override;
    void initControls() override;

private:
    enum Page { Posts, Defence };
    struct Row {
        DominionInfoEx dominion;
        const DominionPlace* place = nullptr; // null: the dominion itself
    };
    void refreshData();
    void show(LeagueDominionInfoCell& cell, const Row& row);
    void jumpToNearest() const;
    std::vector<Row> m_rows;
    uint32_t m_opened = 0;
    TallList<LeagueDominionInfoCell> m_list;
    Tabs m_tabs;
};

// An officer chooses whom he gives a post: of a dominion, and there.
class CDominionLeagueMemberUI final : public UniqueDialog<CDominionLeagueMemberUI, std::pair<int, int>> {
public:
    CDominionLeagueMemberUI();
    void bindController() override;
    void initData(const std::pair<int, int>& post) override;

private:
    void choose(const SLeagueMemberInfo& member);
    LeagueMemberBaseUI m_list;
};
