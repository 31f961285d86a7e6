#pragma once
#include "Logic/Activity/RewardSteps.h"
#include "UI/Foundation/FilledText.h"
#include "UI/Foundation/IBaseUIComponent.h"
#include "UI/Foundation/Rewards/RewardInfo.h"

// What one row of an event's rewards shows: for a score, a rank, a day, a level.
struct Stu_Activity_Rank_Mark_Info {
    enum State { Shown, Locked, Ready, Taken } state = Shown;
    FilledText caption;
    Rewards rewards;
    int medal = 0;                   // 1 to 3: of that place
    std::function<void()> take = {}; // when it is ready
};
Stu_Activity_Rank_Mark_Info rankRow(int first, int last, const Rewards& rewards);
Stu_Activity_Rank_Mark_Info stepRow(
    const RewardStep& step, FilledText caption, std::function<void()> take = {});

// That row. It grows with its rewards.
class AcitiviRankMarkOrRankUI final : public IBaseUIComponent {
public:
    AcitiviRankMarkOrRankUI() : IBaseUIComponent("ui/event_item1.csb") {}
    void bindController() override;
    void show(const Stu_Activity_Rank_Mark_Info& row);

private:
    std::function<void()> m_take;
};
