#pragma once
#include "Logic/Child/ChildDataManager.h"
#include "Logic/Pending.h"
#include "UI/Foundation/IBaseUIComponent.h"
#include "UI/Foundation/IUniqueDialog.h"

// A subject on the wheel.
class ChildBringUpCell final : public IBaseUIComponent {
public:
    ChildBringUpCell() : IBaseUIComponent("ui/child_bringup_cell.csb") {}
    void show(const Posterity_raiseXml::Cell& subject);
};

// Study: a hand goes round a wheel of things to learn and stops where the server says. What the child has learnt shows
// when it stands still; leaving early shows it at once.
class ChildBringUpUI final : public UniqueDialog<ChildBringUpUI, uint64_t> {
public:
    ChildBringUpUI() : UniqueDialog({.layout = "ui/child_bring_up.csb", .directClose = true}) {}
    void bindController() override;
    void initData(const uint64_t& child) override;
    void onClose() override { tellLevel(); } // also when the hand still turns
    uint64_t child() const { return data; }

private:
    void refreshUI();
    void study(int times);
    void turn(float seconds); // to the next subject
    void showResult();
    void tellLevel();
    void setEnableButton(bool on);

    std::optional<ChildStudyResult> m_result;
    Pending m_request;
    bool m_isTurning = false;
    int m_subject = 0, m_steps = 0; // where the hand is; how far it has gone this time
};
