#include "Logic/Tutorial/CTaskGuideManager.h"

#include "Engine/Core/MadeHere.h"
#include "Logic/Tutorial/CTutorialManager.h"

static constexpr int kGuideLookMs = 30;

void CTaskGuideManager::init()
{
    SSTimer::singleton().RegListener(this, kGuideLookMs, SSTimer::FromEachCall);
}

void CTaskGuideManager::RunGuide(int id)
{
    closeTaskGuide();
    if (id <= 0 || CTutorialManager::singleton().isInTutorial()) return; // that one points already
    if (!m_script) m_script = std::make_unique<table::XmlFile>("xml/task_guide.xml");
    for (const auto* guide : table::children(m_script->root(), "Guide"))
        if (table::number(guide, "id") == id) return m_steps.start(*guide);
}

void CTaskGuideManager::closeTaskGuide()
{
    if (!isInGuide()) return;
    m_steps.stop();
    ended();
}

int CTaskGuideManager::onTimeUp(uint64_t)
{
    if (!isInGuide()) return 0;
    m_steps.look(SSTimer::getTimeCountMS());
    if (!isInGuide()) ended();
    constexpr int64_t kJourneyMs = 4000; // to the map, or until a slow server lets a screen open
    if (m_steps.getLostMs() > kJourneyMs) closeTaskGuide(); // he has gone elsewhere
    return 0;
}

MADE_HERE(CTaskGuideManager);
