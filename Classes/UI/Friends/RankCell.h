#pragma once
#include "Logic/Friends/CRankManager.h"
#include "UI/Foundation/IBaseUIComponent.h"

const char* noPlaceIn(int rankType); // a text id: he isn't among them

// One of the best: a player, or a league. A tap tells more of him.
class RankCell final : public CellTemplate {
public:
    enum class ECellType { List, Own };
    explicit RankCell(ECellType type = ECellType::List)
        : CellTemplate(type == ECellType::List ? "ui/rank_cell.csb" : "ui/rank_cell_my.csb")
    {
    }
    void bindController() override;
    void show(const std::pair<int, SRankRow>& row); // of which list

private:
    void onRankCellClicked();
    int m_type = 0;
    SRankRow m_row;
    Vec2 m_nameAt; // above a second line
};
