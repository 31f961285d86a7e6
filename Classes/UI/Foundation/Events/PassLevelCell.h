#pragma once
#include "UI/Foundation/IBaseUIComponent.h"
#include "UI/Foundation/Rewards/RewardInfo.h"

// A level of a pass: what all players get there, and what those get who have unlocked more.
struct SPassLevel {
    struct Row {
        Rewards rewards;
        bool isOpen = true, isTaken = false;
    };
    int level = 0;
    bool isReached = false, isCurrent = false;
    bool isAhead = false;                        // shown by itself: what the player works for
    std::vector<Row> rows;                       // the free one first
    std::function<void()> take = {};             // a tap on what waits
    std::function<void(size_t row)> unlock = {}; // and on what is locked
    bool isReady() const;
};

// Its row. A tap on it takes what is ready.
class PassLevelCell : public IBaseUIComponent {
public:
    explicit PassLevelCell(const char* layout) : IBaseUIComponent(layout) {}
    void bindController() override;
    void show(const SPassLevel& level);

private:
    SPassLevel m_level;
};
