#pragma once
#include "Logic/Activity/RewardSteps.h"
#include "UI/Foundation/IBaseUIComponent.h"
#include "UI/Foundation/Lists/List.h"
#include "UI/Foundation/Rewards/RewardInfo.h"
#include "UI/Foundation/Texts/FilledText.h"

// What one row of an event's rewards shows: for a score, a rank, a day, a level.
struct Stu_Activity_Rank_Mark_Info {
    enum State { Shown, Locked, Ready, Taken } state = Shown;
    FilledText caption;
    Rewards rewards;
    int medal = 0;                   // 1 to 3: of that place
    int step = 0;                    // of a way
    std::function<void()> take = {}; // when it is ready
};
// The title may be one of the table's own, with both places.
Stu_Activity_Rank_Mark_Info rankRow(
    int first, int last, const Rewards& rewards, const std::string& titleId = {});
Stu_Activity_Rank_Mark_Info stepRow(
    const RewardStep& step, FilledText caption, std::function<void()> take = {});

// What the player's own place means: how far it is to the next one, or to a reward.
struct SOwnPlace {
    int rank = 0;                  // below 1: none
    int64_t score = 0, lowest = 0; // his, and the lowest on the list
    int64_t gap = 0;
    int lastPaid = 0; // place; 0: unknown
};
FilledText placeText(const SOwnPlace& own);

// That row. It grows with its rewards.
class AcitiviRankMarkOrRankUI final : public IBaseUIComponent {
public:
    AcitiviRankMarkOrRankUI() : IBaseUIComponent("ui/event_item1.csb") {}
    void bindController() override;
    void show(const Stu_Activity_Rank_Mark_Info& row);
    bool shows(const Stu_Activity_Rank_Mark_Info& row) const { return row.step == m_step; }

private:
    int m_step = 0;
    std::function<void()> m_take;
};

// A row for each step of a way. What he takes stays in its place until he comes back: he may be taking the next one.
enum class TakenSteps { Last, Gone };
void fillSteps(
    List& list, const RewardSteps& steps, const std::function<FilledText(const RewardStep& step)>& caption,
    const std::function<void(int id)>& take, TakenSteps taken = TakenSteps::Last);
