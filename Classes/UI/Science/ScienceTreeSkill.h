#pragma once
#include "UI/Foundation/Growth/JobView.h"
#include "UI/Foundation/Growth/NeedRow.h"
#include "UI/Foundation/IUniqueDialog.h"
#include "UI/Foundation/Lists/List.h"

void openResearch(int scienceId); // in the panel that fits its state

// What both research panels show: the research, its effect now and at the next level.
void showResearch(Controls& ui, int scienceId, const Tid& levelText = own);
std::string describeResearch(const struct Science_Info& science);

class ScienceResourceList final : public NeedRow {
public:
    ScienceResourceList()
        : NeedRow(
              "ui/science_list.csb",
              {"m_pimgScience_resource", "m_pBtnScience_add", "m_pTextScience_need_num",
               "m_pTextScience_have_num"})
    {
    }
};

// The research that runs: its clock, and the ways to shorten it.
class ScienceTreeSkill_First final : public UniqueDialog<ScienceTreeSkill_First, int> {
public:
    ScienceTreeSkill_First() : UniqueDialog({.layout = "ui/science_check1.csb", .fullScreen = false}) {}
    void bindController() override;
    void initData(const int& science) override;

private:
    void finishWithGold();
    void cancel();
    JobView m_job{ui, {"LoadingBar_1", "m_pTextScience_usetime", "m_pTextGold_num"}};
    int m_science = 0;
};

// A research that does not run: what its next level gives and needs.
class ScienceTreeSkill_Second final : public UniqueDialog<ScienceTreeSkill_Second, int> {
public:
    ScienceTreeSkill_Second() : UniqueDialog({.layout = "ui/science_check2.csb", .fullScreen = false}) {}
    void bindController() override;
    void initData(const int& science) override;

private:
    void update();
    std::vector<SNeed> needs();
    void study();
    void studyWithGold();
    List m_needs{ui, "m_pLayer_Science_list"};
    int m_science = 0;
};
