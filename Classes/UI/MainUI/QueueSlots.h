#pragma once
#include "Logic/RunningJob.h"

#include <functional>
#include <string>
#include <vector>

// Everything that takes time in the city, for the queue panel of the HUD.
enum eMainUIQueueCellType {
    kQueueBuilders = 1,
    kQueueTraining,
    kQueueResearch,
    kQueueHealing,
    kQueueMarches,
    kQueueWishes,
    kQueueMobilization,
    kQueuePatrol,
};

// What one builder, barracks, army ... does now.
struct QueueSlot {
    enum Button { None, Go, Hire, SpeedUp, Finish, Claim, Busy };
    std::string icon, title;
    std::string hint = {}; // while no time runs; none: that it is idle
    RunningJob job = {};
    Button button = None;
    std::string picture = {};         // of the button, where it has one of its own
    bool isWaiting = false;           // for the player: a red dot, and a number on the closed panel
    std::function<void()> press = {}; // the button
    std::function<void()> tap = {};   // anywhere else; none: as the button
    void idle() { button = Go, isWaiting = true, press = tap; } // he could begin something
    bool looksLike(const QueueSlot& other) const;
};
struct QueueGroup {
    int kind = 0;
    std::string icon, title;
    std::vector<QueueSlot> slots;
};

// The slots of a kind; none: it is not in the panel. The feature that knows them adds the row:
//   static const QueueKind s_patrol(kQueuePatrol, [] { return std::vector<QueueSlot>{...}; });
struct QueueKind {
    using Slots = std::vector<QueueSlot> (*)();
    QueueKind(eMainUIQueueCellType kind, Slots slots);
};
std::vector<QueueGroup> getQueueGroups(); // in the order of the panel
int countWaiting(const std::vector<QueueGroup>& groups);

std::string queuePicture(const char* name);
std::string queueTitle(int queue); // of the table of queues
std::string buildingKindName(int kind);
// A work of SpeedUpTarget::Kind runs: its time, and a button that shortens it or ends it for nothing.
void showRunning(QueueSlot& slot, int kind, int position);

void goToWork(int builder); // to his building, to the next one, or to his hire
