#pragma once
#include "Engine/Core/Geometry.h"
#include "Render/CSoldier.h"

// Soldiers on the map in blocks, one behind the other, that look the same way: a march, or those who camp around a tent.
class MapTroops final : public Node {
public:
    struct Block {
        std::vector<CSoldier*> soldiers;
        std::vector<Vec2> places; // theirs, in tiles behind the middle of its front
        float behind = 0;         // the front of the first one, on the ground
        bool isShown = true;
    };
    using Counts = std::map<int, int64_t>; // soldiers by type
    // A soldier's id is type x 1000 + level.
    static int typeOf(uint32_t soldier) { return int(soldier / 1000); }
    void show(Counts troops, Vec2 way, const char* action);    // `way`: where they look, in tiles
    void showRally(Vec2 way, const char* action);              // always the same, whoever takes part
    void showFigure(int figure, Vec2 way, const char* action); // a single one
    std::vector<Block>& blocks() { return m_blocks; }
    std::vector<CSoldier*> all() const;
    Vec2 getMiddle() const; // of all blocks, on the ground

private:
    void begin(Vec2 way, const char* action);
    void addBlocks(int type, int count, const std::string& formation);
    void addBlock(int figure, const std::string& formation);
    std::vector<Block> m_blocks;
    Vec2 m_ahead;
    float m_angle = 0, m_length = 0; // hundredths of a tile
    std::string m_action;
};
