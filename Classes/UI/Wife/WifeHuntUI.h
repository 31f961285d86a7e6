#pragma once
#include "UI/Foundation/IUniqueDialog.h"
#include "UI/Foundation/Lists/List.h"
#include "UI/Foundation/Lists/LongList.h"
#include "UI/Friends/RankCell.h"
#include "UI/Wife/SmallGame.h"

// The meadow where the soft hunt begins: with whom, how often today, and who has done best.
class WifeHuntUI final : public UniqueDialog<WifeHuntUI> {
public:
    WifeHuntUI() : UniqueDialog({.layout = "ui/wife_hunt.csb", .directClose = true}) {}
    void bindController() override;
    void initControls() override;
    void onKeyBackImplement() override;
    bool play(int wife); // a hunt that was granted; false: not while another one goes on
    SmallGame* getGame() const { return m_game.get(); }
    int getWifeId() const { return m_page < m_wives.size() ? m_wives[m_page] : 0; }

private:
    void setWifeInfo(size_t page);
    void updateHuntTip();
    void onClickBtnPlayHunt();
    void enterHuntView();
    void setVisibleButton(bool visible);
    std::vector<int> m_wives;
    size_t m_page = 0;
    Ref<SmallGame> m_game;
};

// Who caught most since the ranking began, and when it ends.
class WifeHuntRankUI final : public UniqueDialog<WifeHuntRankUI> {
public:
    WifeHuntRankUI() : UniqueDialog({.layout = "ui/wife_hunt_rank.csb", .directClose = true}) {}
    void bindController() override;
    void initData(const NoData&) override;

private:
    void showList(const SRankList& list);
    LongList<RankCell, std::pair<int, SRankRow>> m_rows{ui, "m_pPanelList"};
};

// What the best get.
class WifeHuntRewardUI final : public UniqueDialog<WifeHuntRewardUI> {
public:
    WifeHuntRewardUI()
        : UniqueDialog(
              {.layout = "ui/wife_hunt_rank_reward.csb",
               .level = 11,
               .directClose = true,
               .fullScreen = false})
    {
    }
    void bindController() override { ui.localise("m_pTextTitle"); }
    void initControls() override;

private:
    List m_rewards{ui, "m_pListView"};
};
