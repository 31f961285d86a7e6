#pragma once
#include "UI/Child/ChildMarriageParts.h"
#include "UI/Foundation/IUniqueDialog.h"

// What two engaged children have to do before they marry, each on his side. It opens with the player's.
class ChildMarriageTaskUI final : public UniqueDialog<ChildMarriageTaskUI, uint64_t> {
public:
    ChildMarriageTaskUI()
        : UniqueDialog(
              {.layout = "ui/child_marriage_task.csb", .level = 11, .directClose = true, .fullScreen = false})
    {
    }
    void bindController() override;
    void initData(const uint64_t& child) override;

private:
    void updateUI();
    void updateTaskState(Side side, uint32_t progress);
    void updateShareTime();
    void onClickJump();
    void onClickCancel();
    uint32_t m_partnerProgress = 0;
};

// Both have done it: the page in the book, to be signed.
class ChildMarriageSucCheckUI final : public UniqueDialog<ChildMarriageSucCheckUI, uint64_t> {
public:
    ChildMarriageSucCheckUI()
        : UniqueDialog(
              {.layout = "ui/children_marriage_suc_check.csb",
               .level = 11,
               .directClose = true,
               .fullScreen = false})
    {
    }
    void bindController() override;
    void initData(const uint64_t& child) override;

private:
    void updateWorldTime();
};

// They are married, and what it gives.
class ChildMarriageCongratulationUI final : public UniqueDialog<ChildMarriageCongratulationUI, uint64_t> {
public:
    ChildMarriageCongratulationUI()
        : UniqueDialog(
              {.layout = "ui/children_marriage_suc_pop.csb",
               .level = 12,
               .directClose = true,
               .fullScreen = false})
    {
    }
    void bindController() override;
    void initData(const uint64_t& child) override;
};
