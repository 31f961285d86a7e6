#include "UI/Foundation/Nodes/CUIShaderManager.h"

#include "Base/LookUp.h"
#include "Engine/Events/EventDispatcher.h"

void CUIShaderManager::init()
{
    m_recreated = EventDispatcher::singleton().connect(
        "event_come_to_foreground", [this](const std::any&) { recreate(); });
}

Program& CUIShaderManager::addProgram(const std::string& key, Initialiser initialiser)
{
    Entry& entry = m_programs[key];
    entry = {make<Program>(Program::kStandardVertex, "", key), std::move(initialiser)};
    entry.initialiser(*entry.program);
    return *entry.program;
}

Program* CUIShaderManager::programForKey(const std::string& key) const
{
    const Entry* entry = lookUp(m_programs, key);
    return entry ? entry->program.get() : nullptr;
}

void CUIShaderManager::recreate() const
{
    for (const auto& [key, entry] : m_programs)
        entry.initialiser(*entry.program);
}
