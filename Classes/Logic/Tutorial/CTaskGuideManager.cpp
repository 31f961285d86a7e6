#include "Logic/Tutorial/CTaskGuideManager.h"

#include "Engine/Core/MadeHere.h"
#include "Logic/Tutorial/CTutorialManager.h"

static constexpr int kGuideLookMs = 30;
static constexpr int64_t kJourneyMs = 4000; // to the map, or until a slow server lets a screen open

void CTaskGuideManager::init()
{
    SSTimer::singleton().RegListener(this, kGuideLookMs, SSTimer::FromEachCall);
}

void CTaskGuideManager::RunGuide(int id)
{
    closeTaskGuide();
    if (id <= 0) return;
    if (CTutorialManager::singleton().isInTutorial()) { // that one points already, unless it is about to end
        m_next = id;
        m_nextSinceMs = SSTimer::getTimeCountMS();
        return;
    }
    if (!m_script) m_script = std::make_unique<table::XmlFile>("xml/task_guide.xml");
    for (const auto* guide : table::children(m_script->root(), "Guide"))
        if (table::number(guide, "id") == id) return m_steps.start(*guide);
}

void CTaskGuideManager::closeTaskGuide()
{
    m_next = 0;
    if (!isInGuide()) return;
    m_steps.stop();
    ended();
}

int CTaskGuideManager::onTimeUp(uint64_t)
{
    const int64_t nowMs = SSTimer::getTimeCountMS();
    if (m_next && !CTutorialManager::singleton().isInTutorial())
        RunGuide(nowMs - m_nextSinceMs < kJourneyMs ? m_next : 0);
    if (!isInGuide()) return 0;
    m_steps.look(nowMs);
    if (!isInGuide()) ended();
    if (m_steps.getLostMs() > kJourneyMs) closeTaskGuide(); // he has gone elsewhere
    return 0;
}

MADE_HERE(CTaskGuideManager);
