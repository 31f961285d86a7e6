#pragma once
#include "Logic/Map/ModelMarchInfo.h"
#include "Render/CSoldier.h"

// A march on the map: its soldiers walk in blocks from tile to tile, wherever the server's clock has them.
class CMarchModel final : public Node {
public:
    void show(const ModelMarchInfo& march); // anew, and walks
    int64_t getMarchID() const { return m_march.marchId; }
    const ModelMarchInfo& getMarch() const { return m_march; }
    bool covers(Vec2 screen) const;
    void runAttackAction(Vec2 target); // they gather around it and fight
    void update(float seconds) override;

private:
    void fight(CSoldier& soldier, Vec2 target);
    void addBlock(const std::string& formation, int figure, float& length);
    ModelMarchInfo m_march;
    Vec2 m_from, m_to; // on the ground
    std::vector<CSoldier*> m_soldiers;
    bool m_isFighting = false;
};
