#include "Logic/Tutorial/CTutorialManager.h"

#include "App/AFAppEvent.h"
#include "App/AudioManager.h"
#include "App/GameFacts.h"
#include "Config/Text.h"
#include "Engine/App/MainThread.h"
#include "Engine/Core/MadeHere.h"
#include "Logic/PlayerUser.h"
#include "Logic/Task/PlotTaskManager.h"
#include "Logic/Tutorial/CTaskGuideManager.h"
#include "Protocol/Account/ExtraAttributeMsg.h"

static constexpr int kLookMs = 30, kPauseMs = 500, kRestMs = 60'000;

int getAudioIDByTextID(const std::string& textId)
{
    return textId.empty() ? 0 : std::atoi(tr(textId).c_str());
}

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
    preloadAudio();
    CheckAndLaunch(); // at once: no greeting opens before it
}

void CTutorialManager::preloadAudio() const
{
    std::vector<int> voices;
    for (const auto& number : table::split(table::text(m_script->child("PreloadAudio"), "id"), ';'))
        if (const int voice = getAudioIDByTextID("_voice_guide_story_" + number)) voices.push_back(voice);
    AudioManager::singleton().PreloadEffect(voices);
}

void CTutorialManager::checkAndRecordTime()
{
    constexpr int kLastWithoutTimes = 2'009'999, kFirstMark = 90'000;
    if (GetMainPlayer()->getExtraAttr(kExtraClientVersion) <= kLastWithoutTimes) return;
    const int64_t staySec = SSTimer::getServerTime() - GetMainPlayer()->getRegiesterTime();
    std::vector<int> marks;
    for (const int minute : table::numbers(table::text(m_script->root(), "RecordTime"), ';')) {
        const int64_t leftSec = minute * int64_t(60) - staySec;
        if (leftSec > 0) {
            m_state.nextTime->start(leftSec * 1000);
            break;
        }
        marks.push_back(kFirstMark + minute);
    }
    markPlotTaskDone(marks);
}

void CTutorialManager::onAllDone(const CMSG_SYN_ALL_COMPLETE_GUIDE& m)
{
    for (const int id : m_state.done) // else he would be led once more after the next start
        if (!std::ranges::count(m.guideIds, id)) send(CMSG_COMPLETE_GUIDE_REQUEST{.guideId = uint32_t(id)});
    m_state.done.insert(m.guideIds.begin(), m.guideIds.end());
}

std::vector<ScriptStep> CTutorialManager::tutorials(const char* kind) const
{
    std::vector<ScriptStep> all;
    if (m_script)
        for (const auto* element : table::children(m_script->root(), kind))
            all.push_back({element});
    return all;
}

bool CTutorialManager::isStartDone() const
{
    return std::ranges::any_of(tutorials(), [this](const ScriptStep& each) {
        return each.text("cond") == "start" && isTutorialDone(each.number("id"));
    });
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

int CTutorialManager::getUpgradeHero() const
{
    return ScriptStep{m_script ? m_script->root() : nullptr}.number("upgradeHeroID", 201);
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
    if (!m_state.nextTime) {
        m_state.nextTime = DelayCaller::create([this] { checkAndRecordTime(); });
        checkAndRecordTime();
    }
    for (const auto& tutorial : tutorials())
        if (canBegin(tutorial)) return begin(tutorial);
}

bool CTutorialManager::canBegin(const ScriptStep& tutorial) const
{
    return tutorial.has("id") && tutorial.has("cond") && !isTutorialDone(tutorial.number("id")) &&
        ScriptCondition::holdAll(tutorial.text("cond"), tutorial);
}

std::set<std::string> CTutorialManager::forget(const std::string& condition)
{
    std::set<std::string> events;
    for (const auto& name : table::split(condition, ','))
        if (m_state.happened.erase(name)) events.insert(name);
    return events;
}

void CTutorialManager::begin(const ScriptStep& tutorial)
{
    forget(tutorial.text("cond"));
    CTaskGuideManager::singleton().closeTaskGuide(); // first: whoever hears of its end closes what points
    m_state.running = tutorial;
    m_state.steps.start(*tutorial.element);
    began();
}

void CTutorialManager::await(const std::string& event)
{
    m_state.awaited = EventDispatcher::singleton().connect(event, [this](const std::any&) {
        MainThread::post([this] { m_state.awaited.reset(); }); // not while it is being told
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
    rested();
}

void CTutorialManager::RunStep(int id)
{
    if (isInTutorial()) end();
    for (const auto& tutorial : tutorials())
        if (tutorial.number("id") == id) return begin(tutorial);
}

void CTutorialManager::RunManualStep(int id)
{
    if (isInTutorial()) end();
    for (const auto& tutorial : tutorials("ManualTutorial"))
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
    const bool isManual = isInTutorial() && std::string_view(m_state.running.element->Name()) != "Tutorial";
    if (isInTutorial() && !isManual && !isTutorialDone(m_state.running.number("id")))
        complete(m_state.running, Completion::Played);
}

void CTutorialManager::SkipStep()
{
    if (!isInTutorial()) return;
    if (!m_state.running.has("client")) SetCurrentStepDone();
    end();
    skipped(true);
}

void CTutorialManager::SkipAllStep()
{
    if (!isInTutorial()) return;
    const int group = m_state.running.number("group");
    for (const auto& tutorial : tutorials())
        if (tutorial.has("id") && tutorial.number("skip") == 1 && tutorial.number("group") == group &&
            !isTutorialDone(tutorial.number("id")))
            complete(tutorial, Completion::Skipped);
    end();
    skipped(group);
}

void CTutorialManager::SkipTutorialForOldVersion()
{
    static constexpr std::string_view kOfTheMoment[] = {"AtMainCity", "NoDialog", "NoGoldWorker"};
    for (const auto& tutorial : tutorials()) {
        if (!m_state.isLoaded || !tutorial.number("forNew") || isTutorialDone(tutorial.number("id")))
            continue;
        auto names = table::split(tutorial.text("cond"), ',');
        if (names.size() > 1)
            std::erase_if(names, [](auto& name) { return std::ranges::count(kOfTheMoment, name) > 0; });
        if (tutorial.has("cond") && ScriptCondition::holdAll(names, tutorial))
            complete(tutorial, Completion::Skipped);
    }
}

void CTutorialManager::markPlotTaskDone(const std::vector<int>& ids)
{
    for (const int id : ids)
        if (m_state.isLoaded && !isTutorialDone(id)) requestCompleteTutorial(id);
}

// Words about tutorials themselves

static CTutorialManager& tutorials()
{
    return CTutorialManager::singleton();
}

static const ScriptCondition s_conditions[] = {
    {"false", [](auto&) { return false; }},
    {"start", [](auto&) { return !tutorials().isStartDone(); }}, // the player's first
    {"TutorialDone", [](auto& s) { return tutorials().isTutorialDone(s.number("tutorial_id")); }},
    {"TutorialNotDone", [](auto& s) { return !tutorials().isTutorialDone(s.number("not_id")); }},
    {"ForClientVersion",
     [](auto& s) { return GetMainPlayer()->getExtraAttr(kExtraClientVersion) >= s.number("version"); }},
    {"HasName", // that he chose himself: another one would cost him something
     [](auto&) { return (GetMainPlayer()->getExtraAttr(kExtraAccountFlags) & 1) != 0; }},
    {"JoinBattle", [](auto&) { return tutorials().hasChosen("JoinBattle"); }},
    {"NotJoinBattle", [](auto&) { return !tutorials().hasChosen("JoinBattle"); }},
    {"ProtectPeople", [](auto&) { return tutorials().hasChosen("ProtectPeople"); }},
    {"NotProtectPeople", [](auto&) { return !tutorials().hasChosen("ProtectPeople"); }},
    {"DefendTrade", [](auto& s) { return tutorials().hasChosen("DefendTrade") == (s.number("choice") > 0); }},
    {"DefendNPC", [](auto&) { return tutorials().hasChosen("DefendNPC"); }},
    {"OnlineTime",
     [](auto& s) {
         return SSTimer::getServerTime() - GetMainPlayer()->getRegiesterTime() >= s.number("time");
     }},
};

static const ScriptAction s_actions[] = {
    {"MarkAsDone",
     [](auto& s) {
         if (!s.has("id")) return tutorials().SetCurrentStepDone();
         const std::string name = s.text("FBDes");
         tutorials().requestCompleteTutorial(
             s.number("id"), CTutorialManager::Completion::Played, name.empty() ? name : tr(name));
     }},
    {"SkipThisTutorial", [](auto&) { tutorials().SkipStep(); }},
    {"Halt", nullptr, [](auto&) { return StepState::Waits; }}, // until it is skipped
    {"DispatchCustomEvent", [](auto& s) { raise(s.text("name"), s.number("data")); }},
    {"WaitForCustomEvent", [](auto& s) { tutorials().await(s.text("name")); },
     [](auto& s) { return tutorials().hasCome() || !s.has("name") ? StepState::Done : StepState::Waits; }},
};

MADE_HERE(CTutorialManager);
