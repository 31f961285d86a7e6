#pragma once
#include "UI/Foundation/IUniqueDialog.h"
#include "UI/Foundation/Lists/LongList.h"
#include "UI/Friends/RankCell.h"

// The best of one kind, and where the player stands.
struct SRankChoice {
    int type = kRankPower;
    std::string title = {}; // as the list is called where he chose it
};
class RankUI final : public UniqueDialog<RankUI, SRankChoice> {
public:
    RankUI() : UniqueDialog({.layout = "ui/rank.csb", .directClose = true}) {}
    void bindController() override;
    void initData(const SRankChoice& choice) override;

private:
    void ask();
    void showList(const SRankList& list);
    void showPlace(const SRankList& list);
    void chooseLanguage();
    int m_language = 0; // of leagues; 0: all
    LongList<RankCell, std::pair<int, SRankRow>> m_rows{ui, "m_pPanelAll"};
};
