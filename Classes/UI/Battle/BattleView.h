#pragma once
#include "Engine/Scene/Node.h"
#include "Logic/Battle/Battle.h"

class BattleTroopAgent;
class CSoldier;
class Label;
class LoadingBar;

// Shows a battle and lets time pass in it. It decides nothing: what it shows it reads from the units.
class BattleView final : public Node {
public:
    explicit BattleView(Battle& battle); // which outlives it
    void onEnter() override;
    void update(float seconds) override;

private:
    struct Figure {
        CSoldier* picture; // a child
        int act = -1;
    };
    struct Panel { // over a troop
        Node* root;
        Label* soldiers;
        LoadingBar* bar;
    };
    void show(const BattleTroopAgent& troop);
    void show(const BattleSoldierAgent& soldier, Figure& figure);
    Panel addPanel(const BattleTroopAgent& troop);
    void popNumber(const IBattleAttackableAgent& unit, int soldiers);
    void shoot(const BattleSoldierAgent& soldier, Vec2 target, float seconds);
    void put(Node& node, Vec2 place) const; // what stands lower is drawn over what is behind it

    Battle& m_battle;
    std::map<const BattleSoldierAgent*, Figure> m_figures;
    std::map<int, Panel> m_panels; // by object id
    std::vector<Connection> m_listening;
    float m_owedSec = 0;
};
