#pragma once
#include "Engine/Scene/Node.h"
#include "Logic/Battle/Battle.h"
#include "UI/Battle/BallisticNode.h"

#include <set>

class BattleBossAgent;
class BattleBuildingInfoUi;
class BattleBossKillCDUi;
class BattleHaloCellUi;
class BattleTroopAgent;
class BattleTroopInfoUi;
class BuildingAttackAgent;
class CSoldier;
class IEffect;
class Sprite;

// What stands on the field for a kind of objects.
Ref<Sprite> makeBattlePicture(int objType);

// Shows a battle and lets time pass in it. It decides nothing: what it shows it reads from the units.
class BattleView final : public Node {
public:
    using LetTimePass = std::function<void(float seconds)>;
    explicit BattleView(Battle& battle, LetTimePass letTimePass = {}); // of the battle, which outlives it
    void onEnter() override;
    void update(float seconds) override;

    void addObject(int objType, Vec2 place); // that only stands there
    void mark(int unit, bool isChosen);      // a ring around it
    int findUnit(Vec2 screen) const;         // whose picture or plate is there; 0: nobody's
    void pauseFigures(bool paused);          // and all that flies

private:
    static constexpr int kGround = 1'000, kFigures = 10'000, kPanels = 20'000, kNumbers = 30'000; // layers
    struct Figure {
        CSoldier* picture; // a child
        int act = -1;
    };
    struct Building {
        Sprite* picture;
        BattleBuildingInfoUi* plate;
        int shots = 0;
    };
    struct Boss {
        IEffect* picture = nullptr;
        int act = -1;
        bool isStill = false;
    };
    void show(const BattleTroopAgent& troop);
    void show(const BattleSoldierAgent& soldier, Figure& figure);
    bool standsStill(const IBattleAttackableAgent& unit, const IBattleHitAgent& figure) const; // of the unit
    void show(const BuildingAttackAgent& building);
    void showProduction(const BuildingAttackAgent& building, BattleBuildingInfoUi& plate) const;
    void show(const BattleBossAgent& boss);
    void pushPanelsApart();
    void showLooks(const IBattleAttackableAgent& unit);
    void showWay(const BattleTroopAgent& troop);
    void clearWay();
    void showAim(const BattleTroopAgent& troop);
    BattleTroopInfoUi& getPanel(const BattleTroopAgent& troop);
    Sprite& addPicture(int objType, Vec2 place);
    void put(Node& node, Vec2 place) const; // what stands lower is drawn over what is behind it
    Node& addUpright(Vec2 place, int layer);

    // What passes, in BattleView_Effects.cpp
    Ref<BallisticNode> addBullet(int effect, Vec2 place, float scale);
    void addEffect(int id, Vec2 place, float delaySec = 0, float scale = 1); // of the effect table
    struct Hurt { // since the last number that was shown
        int64_t soldiers = 0;
        EBattleFightHurtType type = eBFHT_Normal;
        float nextSec = 0; // of the battle; until then the last number would lie below the next one
    };
    void popNumber(const IBattleAttackableAgent& unit, Hurt& hurt);
    void shoot(const BattleSoldierAgent& soldier);
    void shoot(const BuildingAttackAgent& building);
    struct Hit {
        Vec2 place;
        float seconds = 0; // until then
    };
    enum class Arc { Bent, Flat };
    Hit fly(int effect, int kind, Vec2 from, const IBattleHitAgent& enemy, Arc arc);
    void playSkill(int troop);
    void dropReward(int effect);
    void showWarning(Vec2 place, float radius, float seconds); // the boss will strike there
    void updateWarning();

    Battle& m_battle;
    LetTimePass m_letTimePass;
    std::map<const BattleSoldierAgent*, Figure> m_figures;
    std::map<int, BattleTroopInfoUi*> m_panels; // by object id, children
    std::map<int, Building> m_buildings;
    std::map<int, Ref<Node>> m_marks;
    struct Way { // of the chosen troop
        Ref<Node> line;
        std::vector<Vec2> points;
        const IBattleHitAgent* enemy = nullptr; // at its end
    } m_way;
    using SkillMark = std::pair<int, const IBattleHitAgent*>; // a row of battle animations, and on whom
    std::map<int, std::map<SkillMark, Ref<Node>>> m_looks; // what shows the skills that a unit suffers from
    Ref<Node> m_passing, m_aim;                            // m_aim: over the chosen one's enemy
    struct {
        float endSec = 0, totalSec = 0; // of the battle
        Ref<BattleHaloCellUi> area;
        Ref<BattleBossKillCDUi> clock;
    } m_warning;
    std::map<int, Hurt> m_hurts; // by object id
    std::set<int> m_dropAngles;
    BattleEffectCache m_effects;
    Boss m_boss;
    std::vector<Connection> m_listening;
    float m_owedSec = 0;
    int m_chosen = 0;
    bool m_isStill = false;
};
