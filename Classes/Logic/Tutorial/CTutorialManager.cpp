#include "Logic/Tutorial/CTutorialManager.h"

#include "App/AFAppEvent.h"
#include "App/GameFacts.h"
#include "Config/Text.h"
#include "Engine/Core/Log.h"
#include "Logic/PlayerUser.h"
#include "Logic/Task/PlotTaskManager.h"
#include "Protocol/ExtraAttributeMsg.h"

static constexpr int kLookMs = 30, kPauseMs = 500, kRestMs = 60'000, kExtraClientVersion = 15;

// Custom events

static std::vector<std::pair<std::string, std::string>>& events() // name, event
{
    static std::vector<std::pair<std::string, std::string>> all;
    return all;
}

ScriptEvent::ScriptEvent(const char* name, const char* event)
{
    events().emplace_back(name, event ? event : name);
    ScriptCondition(name, [name](auto&) { return CTutorialManager::singleton().hasHappened(name); });
}

void CTutorialManager::init()
{
    receive(&CTutorialManager::onAllDone);
    join(CGameLoad::singleton(), static_cast<IGameLoadListener*>(this));
    SSTimer::singleton().RegListener(this, kLookMs, SSTimer::FromEachCall);
    for (const auto& [name, event] : events())
        listen(event, [this, name = name] { m_state.happened.insert(name); });
    CGameLogic::singleton().isInTutorial = [this] { return isInTutorial(); };
    GameFacts::singleton().lastForceGuideID = [this] {
        return m_script ? table::number(m_script->root(), "lastForceGuideID", 1015) : 0;
    };
}

void CTutorialManager::OnGameReloaded()
{
    const bool wasRunning = isInTutorial();
    m_state = {};
    if (wasRunning) ended();
}

void CTutorialManager::onComplete()
{
    if (!m_script) m_script = std::make_unique<table::XmlFile>("xml/tutorial.xml");
    m_state.isLoaded = bool(*m_script);
}

void CTutorialManager::onAllDone(const CMSG_SYN_ALL_COMPLETE_GUIDE& m)
{
    m_state.done.insert(m.guideIds.begin(), m.guideIds.end());
}

std::vector<ScriptStep> CTutorialManager::tutorials() const
{
    std::vector<ScriptStep> all;
    if (m_script)
        for (const auto* element : table::children(m_script->root(), "Tutorial"))
            all.push_back({element});
    return all;
}

bool CTutorialManager::isFirstTutorialDoing() const
{
    const auto all = tutorials();
    return isInTutorial() && !all.empty() && all.front().element == m_state.running.element;
}

int CTutorialManager::getSkipTimeMs() const
{
    const ScriptStep root{m_script ? m_script->root() : nullptr}; // a guide may run without
    const int usual = root.number("skiptime", 15'000);
    return isTutorialDone(root.number("lastForceGuideID", 1015)) ? root.number("skiptime2", usual) : usual;
}

// Running

int CTutorialManager::onTimeUp(uint64_t)
{
    const int64_t nowMs = SSTimer::getTimeCountMS();
    if (isInTutorial()) {
        m_state.steps.look(nowMs);
        if (m_state.steps.getLostMs() > getSkipTimeMs()) return rest(nowMs), 0;
        if (!isInTutorial() || m_state.steps.isRunning()) return 0;
        if (!m_state.running.has("client")) SetCurrentStepDone(); // those come again
        end();
    } else if (nowMs >= m_state.nextLookMs) {
        m_state.nextLookMs = nowMs + kPauseMs;
        CheckAndLaunch();
    }
    return 0;
}

void CTutorialManager::CheckAndLaunch()
{
    if (!m_state.isLoaded || !PlotTaskManager::singleton().isInfoValid()) return;
    const int version = table::number(m_script->root(), "ClientVersion");
    if (GetMainPlayer()->getExtraAttr(kExtraClientVersion) < version) return;
    for (const auto& tutorial : tutorials())
        if (canBegin(tutorial)) return begin(tutorial);
}

bool CTutorialManager::canBegin(const ScriptStep& tutorial) const
{
    return tutorial.has("id") && tutorial.has("cond") && !isTutorialDone(tutorial.number("id")) &&
        ScriptCondition::holdAll(tutorial.text("cond"), tutorial);
}

void CTutorialManager::begin(const ScriptStep& tutorial)
{
    for (const auto& name : table::split(tutorial.text("cond"), ','))
        m_state.happened.erase(name);
    m_state.running = tutorial;
    m_state.steps.start(*tutorial.element);
    began();
}

void CTutorialManager::await(const std::string& event)
{
    m_state.awaited = EventDispatcher::singleton().connect(event, [this](const std::any&) {
        DelayCaller::callOnce([this] { m_state.awaited.reset(); }, 1); // not while it is being told
    });
}

void CTutorialManager::choose(const std::string& what, bool yes)
{
    if (yes)
        m_state.chosen.insert(what);
    else
        m_state.chosen.erase(what);
}

void CTutorialManager::end()
{
    m_state.running = {};
    m_state.awaited.reset();
    m_state.steps.stop();
    m_state.nextLookMs = 0;
    ended();
}

void CTutorialManager::rest(int64_t nowMs)
{
    end();
    m_state.nextLookMs = nowMs + kRestMs;
}

void CTutorialManager::RunStep(int id)
{
    if (isInTutorial()) end();
    for (const auto& tutorial : tutorials())
        if (tutorial.number("id") == id) return begin(tutorial);
}

// Done and skipped

void CTutorialManager::requestCompleteTutorial(int id, Completion how, const std::string& name)
{
    send(CMSG_COMPLETE_GUIDE_REQUEST{.guideId = uint32_t(id), .guideFlag = how == Completion::Skipped});
    m_state.done.insert(id);
    AFAppEvent::singleton().TutorialCompletion(id, name);
}

void CTutorialManager::complete(const ScriptStep& tutorial, Completion how)
{
    const std::string name = tutorial.text("FBDes");
    requestCompleteTutorial(tutorial.number("id"), how, name.empty() ? name : tr(name));
}

void CTutorialManager::SetCurrentStepDone()
{
    if (isInTutorial() && !isTutorialDone(m_state.running.number("id")))
        complete(m_state.running, Completion::Played);
}

void CTutorialManager::SkipStep()
{
    if (!isInTutorial()) return;
    if (!m_state.running.has("client")) SetCurrentStepDone();
    end();
    skipped();
}

void CTutorialManager::SkipAllStep()
{
    if (!isInTutorial()) return;
    const int group = m_state.running.number("group");
    for (const auto& tutorial : tutorials())
        if (tutorial.number("skip") == 1 && tutorial.number("group") == group &&
            !isTutorialDone(tutorial.number("id")))
            complete(tutorial, Completion::Skipped);
    end();
    skipped();
}

void CTutorialManager::markPlotTaskDone(const std::vector<int>& ids)
{
    for (const int id : ids)
        if (m_state.isLoaded && !isTutorialDone(id)) requestCompleteTutorial(id);
}

// Words about tutorials themselves

static CTutorialManager& manager()
{
    return CTutorialManager::singleton();
}

static const ScriptCondition s_conditions[] = {
    {"false", [](auto&) { return false; }},
    {"start", [](auto&) { return true; }}, // the player's first
    {"TutorialDone", [](auto& s) { return manager().isTutorialDone(s.number("tutorial_id")); }},
    {"TutorialNotDone", [](auto& s) { return !manager().isTutorialDone(s.number("not_id")); }},
    {"ForClientVersion",
     [](auto& s) { return GetMainPlayer()->getExtraAttr(kExtraClientVersion) >= s.number("version"); }},
    {"JoinBattle", [](auto&) { return manager().hasChosen("JoinBattle"); }},
    {"NotJoinBattle", [](auto&) { return !manager().hasChosen("JoinBattle"); }},
    {"ProtectPeople", [](auto&) { return manager().hasChosen("ProtectPeople"); }},
    {"NotProtectPeople", [](auto&) { return !manager().hasChosen("ProtectPeople"); }},
    {"DefendTrade", [](auto& s) { return manager().hasChosen("DefendTrade") == (s.number("choice") > 0); }},
    {"DefendNPC", [](auto&) { return manager().hasChosen("DefendNPC"); }},
    {"OnlineTime",
     [](auto& s) {
         return SSTimer::getServerTime() - GetMainPlayer()->getRegiesterTime() >= s.number("time");
     }},
};

static const ScriptAction s_actions[] = {
    {"MarkAsDone",
     [](auto& s) {
         s.has("id") ? manager().requestCompleteTutorial(s.number("id")) : manager().SetCurrentStepDone();
     }},
    {"SkipThisTutorial", [](auto&) { manager().SkipStep(); }},
    {"Halt", nullptr, [](auto&) { return StepState::Waits; }}, // until it is skipped
    {"DispatchCustomEvent", [](auto& s) { raise(s.text("name"), s.number("data")); }},
    {"WaitForCustomEvent", [](auto& s) { manager().await(s.text("name")); },
     [](auto& s) { return manager().hasCome() || !s.has("name") ? StepState::Done : StepState::Waits; }},
};
