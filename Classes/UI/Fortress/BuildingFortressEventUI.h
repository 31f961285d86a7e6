#pragma once
#include "Logic/Pending.h"
#include "UI/Foundation/IUniqueDialog.h"
#include "UI/Foundation/Lists/List.h"

struct CMSG_CPART_BUILD_EVENT_RETURN;

struct HoldQuestion {
    int position = 0, event = 0;
};

// The people of a hold ask something. The answer makes them happier, or not, and brings a reward.
class BuildingFortressEventUI final : public UniqueDialog<BuildingFortressEventUI, HoldQuestion> {
public:
    BuildingFortressEventUI()
        : UniqueDialog(
              {.layout = "ui/fortress_question_and_answer.csb", .directClose = true, .fullScreen = false})
    {
    }
    void bindController() override;
    void initData(const HoldQuestion& question) override;

private:
    void onAnswerBtnClick(int answer);
    void showAnswerResult(const CMSG_CPART_BUILD_EVENT_RETURN& result);
    int getHappy() const;
    List m_rewards{ui, "m_pListViewReward"};
    int m_happyBefore = 1;
    bool m_isRight = false;
    Pending m_answer{[this] { closeUI(); }}; // without a result there is nothing to read
};
