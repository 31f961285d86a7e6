#pragma once
#include "UI/Foundation/IUniqueDialog.h"
#include "UI/Foundation/Lists/List.h"

// The question of the day, and three answers in any order. It opens with the wife who asks.
class WifeQuestUI final : public UniqueDialog<WifeQuestUI, int> {
public:
    WifeQuestUI()
        : UniqueDialog(
              {.layout = "ui/wife_quest_view.csb", .level = 12, .directClose = true, .fullScreen = false})
    {
    }
    void bindController() override;
    void initData(const int& wife) override;

private:
    void markAnswer(const Widget* chosen);
    int m_question = 0;
    List m_answers{ui, "m_pListView"};
};
