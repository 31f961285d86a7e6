#pragma once
#include "Engine/Scene/Node.h"
#include "Logic/Battle/Battle.h"

class BattleBossAgent;
class BattleTroopAgent;
class BattleTroopInfoUi;
class BuildingAttackAgent;
class CSoldier;
class IEffect;
class Label;
class LoadingBar;
class RadialProgress;
class Sprite;

// Shows a battle and lets time pass in it. It decides nothing: what it shows it reads from the units.
class BattleView final : public Node {
public:
    using LetTimePass = std::function<void(float seconds)>;
    explicit BattleView(Battle& battle, LetTimePass letTimePass = {}); // of the battle, which outlives it
    void onEnter() override;
    void update(float seconds) override;

    void mark(int unit, bool isChosen); // a ring around it
    int findUnit(Vec2 screen) const;    // whose picture or plate is there; 0: nobody's
    void pauseFigures(bool paused);
    void addEffect(int id, Vec2 place);                        // of the effect table
    void showWarning(Vec2 place, float radius, float seconds); // the boss will strike there

private:
    struct Figure {
        CSoldier* picture; // a child
        int act = -1;
    };
    struct Building {
        Sprite* picture;
        LoadingBar* bar;
        RadialProgress* clock = nullptr; // until it has made the next troop
        int shots = 0;
    };
    struct Boss {
        IEffect* picture = nullptr;
        int status = -1;
    };
    void show(const BattleTroopAgent& troop);
    void show(const BattleSoldierAgent& soldier, Figure& figure);
    void show(const BuildingAttackAgent& building);
    void showProduction(const BuildingAttackAgent& building, Building& look);
    void show(const BattleBossAgent& boss);
    void showWay(const BattleTroopAgent& troop);
    BattleTroopInfoUi& getPanel(const BattleTroopAgent& troop);
    void popNumber(const IBattleAttackableAgent& unit, int64_t soldiers, EBattleFightHurtType type);
    void shoot(const BattleSoldierAgent& soldier, Vec2 target, float seconds);
    void dropReward(int effect);
    void put(Node& node, Vec2 place) const; // what stands lower is drawn over what is behind it
    Node& addUpright(Vec2 place, int layer);

    Battle& m_battle;
    LetTimePass m_letTimePass;
    std::map<const BattleSoldierAgent*, Figure> m_figures;
    std::map<int, BattleTroopInfoUi*> m_panels; // by object id, children
    std::map<int, Building> m_buildings;
    std::map<int, Ref<Node>> m_marks, m_ice, m_ways;
    std::map<int, size_t> m_wayLengths;
    Boss m_boss;
    std::vector<Connection> m_listening;
    float m_owedSec = 0;
    int m_chosen = 0;
};
