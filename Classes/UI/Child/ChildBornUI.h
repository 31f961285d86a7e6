#pragma once
#include "UI/Foundation/IUniqueDialog.h"

// A baby has come: who it is, and its first name.
class ChildBornUI final : public UniqueDialog<ChildBornUI, uint64_t> {
public:
    ChildBornUI()
        : UniqueDialog(
              {.layout = "ui/child_born_view.csb", .level = 11, .directClose = true, .fullScreen = false})
    {
    }
    void bindController() override;
    void initData(const uint64_t& child) override;
};

// A child is grown up: what it looks like now, and what it can. One after the other.
class ChildShowYouthUI final : public UniqueDialog<ChildShowYouthUI, uint64_t> {
public:
    ChildShowYouthUI()
        : UniqueDialog(
              {.layout = "ui/child_born_view.csb", .level = 11, .directClose = true, .fullScreen = false})
    {
    }
    void bindController() override;
    void initData(const uint64_t& child) override;
};

// A child has reached another level by its studies.
struct ChildStudyResult;
class ChildLevelUpUI final : public UniqueDialog<ChildLevelUpUI, std::shared_ptr<const ChildStudyResult>> {
public:
    ChildLevelUpUI() : UniqueDialog({.layout = "ui/child_level_up.csb", .level = 12, .fullScreen = false}) {}
    void bindController() override;
    void initData(const std::shared_ptr<const ChildStudyResult>& result) override;
};
