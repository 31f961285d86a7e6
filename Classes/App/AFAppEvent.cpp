/*
 * Turns milestones, called in by the game or read from server messages, into named events for the
 * platform's tracking. They all end in onCompleEvent, which notes the value in m_state, sends it
 * on as CMSG_ADD_AF_OPERATE and passes the event's name to PlatformImpl. The two "Once" methods
 * stand before it and compare with the values already noted. CMSG_AF_INFO has to fill that state
 * first; before it, and after OnGameReloaded, events are dropped.
 */
#include "App/AFAppEvent.h"

#include "App/AuthManager.h"
#include "App/GameFacts.h"
#include "App/PlatformImpl.h"
#include "Base/LookUp.h"
#include "Config/Text.h"
#include "Config/Xml/Tracking.h"
#include "Engine/Core/Log.h"
#include "Net/MessageSubject.h"
#include "Protocol/Account/AFAppEventMsg.h"
#include "Protocol/Account/AttributeMsg.h"
#include "Protocol/Account/ExtraAttributeMsg.h"
#include "Protocol/City/BuildingMsg.h"

#include <iterator>

namespace {

// Seen as bits, 7 holds 1, 2 and 4, while 5 leaves out 2. The 16 is in neither, so an event for
// the table's channel has to be reported by a call of its own.
constexpr int kAll = 7, kPurchases = 5, kFirst = 1, kTable = 16; // channels
constexpr int kTableEvents = 100;                                // events from here on are named by the table

// The place in this list is the event number that the methods below use: 0 is tutorial_begin, 36
// is attack_otherturf. New names belong at the end, since one put in between would rename all that
// follow, and the reported values are kept by number.
constexpr const char* kNames[] = {
    "tutorial_begin",   "tutorial_complete", "begin_checkout",    "Purchases",        "Spent_Credits",
    "join_group",       "intimacy_Harem1",   "intimacy_Harem2",   "intimacy_Harem3",  "defense_attack",
    "kill_monsterlv5",  "level_up",          "reach_castlelv5",   "reach_castlelv10", "reach_castlelv13",
    "reach_castlelv16", "reach_castlelv19",  "reach_castlelv22",  "kill_monsterlv1",  "kill_monsterlv2",
    "kill_monsterlv4",  "reach_castlelv2",   "reach_castlelv3",   "reach_castlelv4",  "quest_1",
    "unlock_newarea",   "onlinegift_3mins",  "onlinegift_10mins", "train_troops500",  "train_troops2000",
    "train_troops10k",  "train_troops50k",   "reach_might50k",    "reach_might500k",  "reach_might1m",
    "reach_might5m",    "attack_otherturf",
};

// Numbers below 100 are looked up in the list, the others in the table. A number that neither
// knows, such as 37 or -1, gives an empty name, and onCompleEvent then tells the platform nothing.
std::string nameOf(AFAppEvent::AFEvent event)
{
    if (event < kTableEvents) return event >= 0 && event < int(std::size(kNames)) ? kNames[event] : "";
    const auto* row = Ec_eventXml::singleton().getCellByKey(event);
    return row ? row->name : "";
}

// An event of its own for some of the numbers that a milestone reaches.
struct Step {
    int64_t number;
    AFAppEvent::AFEvent event;
    int channels;
};

// Finds exact matches only; a number between two steps gives null.
template <size_t N>
const Step* findStep(const Step (&steps)[N], int64_t number)
{
    for (const auto& step : steps)
        if (step.number == number) return &step;
    return nullptr;
}

} // namespace

void AFAppEvent::init()
{
    auto& subject = MessageSubject::singleton();
    // The message type is deduced from the handler's parameter, so a new message needs only its
    // handler and one more line below.
    const auto receive = [&]<class M>(void (AFAppEvent::*handler)(const M&)) {
        subject.registerListener<M>(this, [this, handler](const M& message) { (this->*handler)(message); });
    };
    receive(&AFAppEvent::onCMSG_AF_INFO);
    receive(&AFAppEvent::onPlayerExtraAttrChg);
    receive(&AFAppEvent::onMsgBuildingUpReward);
    receive(&AFAppEvent::onMsgSynSingleBuilding);
    receive(&AFAppEvent::onMainPlayerAttrChange);
}

AFAppEvent::~AFAppEvent()
{
    // The listeners call into this object and were registered under it, so this one call removes
    // them all before it is gone.
    MessageSubject::singleton().unregisterListener(this);
}

// Reporting

int AFAppEvent::reported(AFEvent event) const
{
    // Zero stands for "never reported", so events are noted with values above it.
    return lookUp(m_state.reported, event, 0);
}

bool AFAppEvent::onCompleEvent(AFEvent event, int value, const Values& values, int channels)
{
    if (!m_state.isKnown) {
        logLine("AFEvent error!!!: %d ", event);
        return false;
    }
    // Noted before the name is looked up, so an event without a name counts as reported too,
    // though the answer is false.
    m_state.reported[event] = value;
    MessageSubject::singleton().send(CMSG_ADD_AF_OPERATE{.eventId = event, .value = value});
    const std::string name = nameOf(event);
    if (name.empty()) {
        logLine("AFEvent key empty!!!: %d ", event);
        return false;
    }
    PlatformImpl::singleton().sendAdEvent(channels, name, values);
    return true;
}

bool AFAppEvent::onOnceCompleEvent(AFEvent event, const Values& values, int channels)
{
    return reported(event) == 0 && onCompleEvent(event, 1, values, channels);
}

// Only a new highest level is told. After 5, level 7 is reported and noted; 7 again or 6 stays
// silent.
bool AFAppEvent::onOnceLevelCompleEvent(AFEvent event, int level, int channels)
{
    return reported(event) < level && onCompleEvent(event, level, {std::to_string(level)}, channels);
}

// Milestones

void AFAppEvent::TutorialCompletion(int step, const std::string& name)
{
    constexpr int kFirstStep = 10001;
    if (step == kFirstStep) {
        onOnceCompleEvent(0, {}, kAll);
    } else if (step == GameFacts::singleton().lastForceGuideID()) {
        // The Once check guards the event only. The permission is asked for whenever this step
        // arrives.
        onOnceCompleEvent(1, {name, std::to_string(step), "1"}, kAll);
        AuthManager::singleton().showPostNotificationsPermission();
    }
    // Runs for every step, the first and last included, and reports those higher than any before.
    onOnceLevelCompleEvent(101, step, kTable);
}

static AFAppEvent::Values productValues(int64_t productId)
{
    return {GameFacts::singleton().productPrice(int(productId)), std::to_string(productId)};
}

void AFAppEvent::InitiateCheckout(int64_t productId)
{
    onCompleEvent(2, 1, productValues(productId), kAll);
}

// A purchase can happen again, so there is no Once check. It goes out twice under different
// numbers: 3 is named by the list, 102 by the table.
void AFAppEvent::PurchaseFinish(int64_t productId)
{
    onCompleEvent(3, 1, productValues(productId), kPurchases);
    onCompleEvent(102, 1, productValues(productId), kTable);
}

void AFAppEvent::SpentCredit(int64_t amount)
{
    const std::string gold = tr("ui_resource_1");
    onCompleEvent(4, 1, {gold, "1", gold, std::to_string(amount)}, kAll);
}

void AFAppEvent::JoinGuild(int64_t leagueId)
{
    onOnceCompleEvent(5, {std::to_string(leagueId)}, kAll);
}

void AFAppEvent::HitMonsterlv(int level)
{
    // Each entry is level, event, channels: level 4 reports event 20, kill_monsterlv4. Level 3 has
    // no entry and reports nothing.
    static constexpr Step kSteps[] = {{1, 18, kFirst}, {2, 19, kFirst}, {4, 20, kFirst}, {5, 10, kAll}};
    if (const auto* step = findStep(kSteps, level)) onOnceCompleEvent(step->event, {}, step->channels);
}

// Two server messages lead here, so the same level can come twice; the Once checks keep the second
// quiet. Level 12 reports only the general events 11 and 100, while 13 adds event 14,
// reach_castlelv13.
void AFAppEvent::reach_castlelv(int level)
{
    static constexpr Step kSteps[] = {{2, 21, kFirst}, {3, 22, kFirst}, {4, 23, kFirst},
                                      {5, 12, kAll},   {10, 13, kAll},  {13, 14, kAll},
                                      {16, 15, kAll},  {19, 16, kAll},  {22, 17, kAll}};
    if (level < 2) return;
    onOnceLevelCompleEvent(11, level, kAll);
    onOnceLevelCompleEvent(100, level, kTable);
    if (const auto* step = findStep(kSteps, level)) onOnceCompleEvent(step->event, {}, step->channels);
}

void AFAppEvent::WifeImpressionLv(int kind, int level)
{
    // Kinds 1 to 3 become events 6 to 8 and 108 to 110. Any other kind would hit the numbers of
    // other events.
    if (kind < 1 || kind > 3) return;
    // Thresholds must rise, because the highest one reported blocks those below it. A first report
    // of level 9 tells 3, 5 and 8; a later level 10 tells only 10.
    for (const int threshold : {3, 5, 8, 10, 13})
        if (threshold <= level) onOnceLevelCompleEvent(5 + kind, threshold, kAll);
    onOnceLevelCompleEvent(107 + kind, level, kTable);
}

void AFAppEvent::PVEChapter(int chapter)
{
    // Only these chapters count, and only when reached exactly: chapter 7 reports nothing. Once 20
    // is noted, 10 is not told any more.
    for (const int told : {5, 10, 20, 30, 40})
        if (told == chapter) onOnceLevelCompleEvent(9, chapter, kAll);
}

void AFAppEvent::Quest_1()
{
    onOnceCompleEvent(24, {}, kFirst);
}

void AFAppEvent::UnlockNewarea(int area)
{
    if (area == 1) onOnceCompleEvent(25, {}, kFirst);
}

void AFAppEvent::OnlinegiftMins(int step)
{
    // The argument is a step, not minutes: step 1 is the event named for 3 minutes, step 3 the one
    // for 10.
    if (step == 1) onOnceCompleEvent(26, {}, kFirst);
    if (step == 3) onOnceCompleEvent(27, {}, kFirst);
}

void AFAppEvent::AttackOtherturf()
{
    onOnceCompleEvent(36, {}, kAll);
}

void AFAppEvent::TaskReward1(int number)
{
    onOnceLevelCompleEvent(103, number, kTable);
}

void AFAppEvent::TaskReward2(int number)
{
    onOnceLevelCompleEvent(104, number, kTable);
}

// From the server

void AFAppEvent::onCMSG_AF_INFO(const CMSG_AF_INFO& m)
{
    // Replaces everything noted so far by the server's list. An empty list also makes the state
    // known, so an account without any events can begin to report.
    m_state = {.isKnown = true};
    for (const auto& event : m.events)
        m_state.reported[event.eventId] = event.value;
}

void AFAppEvent::onMainPlayerAttrChange(const CMSG_SYN_ATTRIBUTE_CHANGE& m)
{
    constexpr int kLordLevel = 29;
    if (m.attributeNumber == kLordLevel) onOnceLevelCompleEvent(105, int(m.value), kTable);
}

void AFAppEvent::onMsgBuildingUpReward(const CMSG_SYN_UPGRADE_REWARD& m)
{
    // The castle is 2 as a reward flag but 1 as a building kind in the next handler; the two
    // messages number it differently.
    constexpr int kCastle = 2;
    if (m.rewardFlag == kCastle) reach_castlelv(m.cityLevel);
}

void AFAppEvent::onMsgSynSingleBuilding(const CMSG_BUILDING_OPERAT_RETURN& m)
{
    constexpr int kCastle = 1;
    if (m.building.kind == kCastle) reach_castlelv(m.building.level);
}

void AFAppEvent::onPlayerExtraAttrChg(const CMSG_SYN_EXTRA_ATTRIBUTE_CHANGE& m)
{
    // Tells every threshold that the value has reached, each once, even if it jumped over several.
    // The event number rises for missed thresholds too, so it keeps in step with the list: 60'000
    // from event 111 on reports 111, 112 and 113.
    const auto reach = [&](AFEvent event, std::initializer_list<int64_t> thresholds, int channels) {
        for (const int64_t threshold : thresholds) {
            if (m.value >= threshold) onOnceCompleEvent(event, {}, channels);
            ++event;
        }
    };
    // Seven amounts take seven event numbers: 111 to 117 for one attribute and 118 to 124 for the
    // other. An eighth would make the two ranges overlap.
    static constexpr std::initializer_list<int64_t> kAmounts = {1'000,   10'000,    50'000,   100'000,
                                                                500'000, 1'000'000, 5'000'000};
    switch (m.extraAttributeNumber) {
    case 7: reach(118, kAmounts, kTable); break;
    case 13: // troops trained
        reach(111, kAmounts, kTable);
        reach(28, {500, 2'000, 10'000, 50'000}, kAll);
        break;
    case 24: HitMonsterlv(int(m.value)); break;
    case 38: // in a league
        // The message only says that the player is in a league; which one comes from GameFacts.
        if (m.value == 1) JoinGuild(GameFacts::singleton().leagueId());
        break;
    case 39: reach(32, {50'000, 500'000, 1'000'000, 5'000'000}, kAll); break; // might
    }
}
