#pragma once
#include "Base/SSTimer.h"
#include "Logic/Manager.h"
#include "Logic/Tutorial/StepMachine.h"

// Shows the player the way to a task after he has tapped its "Go": the guides of "xml/task_guide.xml", in the words of
// the tutorials. A guide only points; it never takes a tap away.
class CTaskGuideManager final : public Manager<CTaskGuideManager>, ISSTimerListener {
public:
    Signal<> ended;
    void init();
    void OnGameReloaded() override { closeTaskGuide(); }
    void RunGuide(int id); // in place of the running one; 0: only that one ends. A tutorial ends first
    void closeTaskGuide();
    bool isInGuide() const { return m_steps.isRunning(); }

private:
    int onTimeUp(uint64_t lateMs) override;
    std::unique_ptr<table::XmlFile> m_script;
    StepMachine m_steps;
    int m_next = 0; // when the tutorial has ended
    int64_t m_nextSinceMs = 0;
};
