#pragma once
#include "Base/Listening.h"
#include "Engine/Core/Single.h"

#include <cstdint>
#include <map>

// Those that the code knows by number; tables name the others, too. The parameter of the first two, which rules ask for
// as well, is a kind of building.
enum TaskKind {
    kTaskBuildings = 8,
    kTaskBuildingLevel = 9,
    kTaskTraining = 14,
    kTaskGather = 16,
    kTaskResearch = 18,
    kTaskHelpLeague = 28,
    kTaskGatherHours = 39,
    kTaskMonsters = 57,
    kTaskHold = 90,
    kTaskSign = 100,
    kTaskDonate = 103,
    kTaskGiveHelp = 110,
    kTaskHeroesOfLevel = 115,
    kTaskHeroesWithStars = 116,
    kTaskHeroes = 117,
    kTaskTrainingOfType = 127,
    kTaskDonation = 131,
    kTaskHarvest = 138,
    kTaskFurtherMonsters = 140
};

// How far the player is with each kind of task. The features that know it add a row beside their managers:
//   static const TaskCount s_researches(
//       19, [](int) { return sciences().hasStudyScienceNum(); }, [](TaskCounts& c) { c.follow(sciences().changed); });
// Story, daily, power and event tasks all ask here, and hear of changes in one place. What only the events of a week
// count comes through `EventDeeds`.
class TaskCounts final : public Single<TaskCounts>, Listening {
public:
    Signal<> changed; // one of them may be another now; at most once a frame
    void init();      // after the managers
    int64_t get(int kind, int parameter, int target = 1) const; // 0 for a kind that nobody counts
    bool isYesOrNo(int kind) const;                             // reached or not, so its target is 1

    template <class... A>
    void follow(Signal<A...>& signal)
    {
        listen(signal, [this](const A&...) { tellLater(); });
    }
    void tellLater();

private:
    bool m_isDue = false;
};

struct TaskCount {
    using Count = int64_t (*)(int parameter);
    using IsReached = bool (*)(int parameter, int target); // of a kind that is reached or not
    using Follow = void (*)(TaskCounts& counts);
    enum class Shown { Number, YesOrNo };
    TaskCount(int kind, Count count, Follow follow = nullptr, Shown shown = Shown::Number);
    TaskCount(int kind, IsReached isReached, Follow follow = nullptr);
    Count count = nullptr;
    IsReached isReached = nullptr;
    Follow follow;
    Shown shown;
};
