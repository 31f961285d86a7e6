#pragma once
#include "Logic/RunningJob.h"
#include "Logic/Stands.h"
#include "UI/Foundation/Controls.h"

enum class Nothing { IsFree, IsNothing }; // at a price of 0 the thing is given, or none is chosen yet
// In red it is too much.
void showGold(Controls& ui, Name<TextHolder> name, int64_t gold, Nothing nothing = Nothing::IsFree);

// As long as a work goes on. Its end may come nearer, as with each help of the league: then it costs less than the player
// was told. Its last seconds may be free.
Stands whileRuns(std::function<RunningJob()> job, int64_t freeSec = 0);
// As long as it also takes the time that it took: items that were counted for it would be wasted else.
Stands whileAsLong(const std::function<RunningJob()>& job);
// As long as something costs no more than the player was told: he may be robbed of what it takes.
Stands whileNoDearer(Stands stands, std::function<int64_t()> price);
// Whether the player wants to pay for what is left of a work.
void askToFinishForGold(
    const std::function<int64_t()>& gold, const std::function<RunningJob()>& job,
    const std::function<void()>& finish, int64_t freeSec = 0);
void askToBuyAtOnce( // or a whole one, which may become cheaper while he is asked, but not dearer
    const std::function<int64_t()>& gold, const Stands& stands, const std::function<void()>& buy,
    const std::function<int64_t()>& secondsLeft = {});

// A job that is only watched: its bar fills and its time runs down by themselves.
void showJob(
    Controls& ui, Name<LoadingBar> bar, Name<TextHolder> time, const Tid& timeId, const RunningJob& job,
    std::function<void()> onEnd = {});

// Follows a running job in whatever layout: its bar, the time that is left and the gold that ends it now.
class JobView {
public:
    struct Names {
        Name<LoadingBar> bar;
        Name<TextHolder> time, gold;
        int64_t (*price)(int64_t seconds) = RunningJob::goldFor; // of what is left
    };
    JobView(Controls& ui, Names names) : m_ui(ui), m_names(names) {}
    void follow(std::function<RunningJob()> job, std::function<void()> onEnd);

private:
    void show(const RunningJob& job);
    Controls& m_ui;
    Names m_names;
};
