#pragma once
#include "Logic/Map/ModelMarchInfo.h"
#include "UI/Map/MapTroops.h"

// A march on the map: its soldiers walk in blocks from tile to tile, wherever the server's clock has them. Those at its end
// come out of the castle one block after the other.
class CMarchModel final : public Node {
public:
    CMarchModel();
    void show(const ModelMarchInfo& march);
    int64_t getMarchID() const { return m_march.marchId; }
    const ModelMarchInfo& getMarch() const { return m_march; }
    float distanceTo(Vec2 screen) const; // from its nearest soldier
    void setSelected(bool selected);     // a ring below them, while their menu is open
    // They gather around it and fight. The layout has their places, "a_0", "a_1"..., in hundredths of a tile.
    void runAttackAction(Vec2 target, const std::string& places, bool isBuilding);
    void update(float seconds) override;

private:
    void showTroops(Vec2 way);
    void showBanner();
    void leaveCastle();
    void showRing();
    Vec2 getSide(bool isBuilding) const; // of the target, on which they gather
    void goAndFight(CSoldier& soldier, Vec2 spot, Vec2 target);
    void fight(CSoldier& soldier, Vec2 target);
    ModelMarchInfo m_march;
    Vec2 m_from, m_to; // on the ground
    Ref<MapTroops> m_troops;
    Ref<Node> m_ring, m_banner;
    bool m_isFighting = false, m_isSelected = false;
};
