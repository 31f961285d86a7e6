/*
 * Keeps the player's soldiers, trainings and wounded as the server reports them, and tells screens
 * and device notifications when they change. Requests only send and, for a new training, remember
 * the choice; the numbers move when the answer arrives. New totals of a type run through
 * onUpdateSoldier, which closes its training, and new end times through NotiCanClaim, which sets a
 * timer for each type. Handlers write m_state before they signal, because listeners read it back
 * through the getters. The remembered choices lie in the key-value store under the player's own
 * key and are read on first use.
 */
#include "Logic/Soldier/LogicNewSoldier.h"

#include "Base/Format.h"
#include "Base/Plausible.h"
#include "Base/ValueList.h"
#include "Config/Client.h"
#include "Config/Text.h"
#include "Engine/Core/KeyValueStore.h"
#include "Engine/Core/MadeHere.h"
#include "Logic/Activity/EventDeeds.h"
#include "Logic/Bag/ItemManager.h"
#include "Logic/City/CBuildingDataManager.h"
#include "Logic/PlayerDisplay.h"
#include "Logic/Task/TaskCount.h"
#include "Logic/Tip.h"
#include "Protocol/Lord/HeroMsg.h"

static constexpr int kHealingNotification = 4;

LogicNewSoldier::LogicNewSoldier() : INotifyMsgListioner(kHealingNotification) {}

void LogicNewSoldier::init()
{
    using Self = LogicNewSoldier;
    receive(
        &Self::onSYS_SOLDIER_INFO, &Self::onSOLDIER_NORMAL_PRODUCE_RETURN,
        &Self::onSOLDIER_ITEM_SPEED_PRODUCE_RETURN, &Self::onSOLDIER_PRODUCE_OVER_RETURN,
        &Self::onSOLDIER_NORMAL_CURE_RETURN, &Self::onSOLDIER_ITEM_SPEED_CURE_RETURN,
        &Self::onSOLDIER_CURE_OVER_RETURN, &Self::onSOLDIER_CHANGE_LEVEL, &Self::onSOLDIER_DISMISS_RETURN,
        &Self::onHeroSoldierRecruitReturn);
    NotifyProducSoldier::singleton();
    listen(
        CBuildingDataManager::singleton().cityChanged, [this] { // now the barracks tell the soldiers' level
            // Training, healing and injured are keyed by type, so a new level only changes the id
            // inside. The soldiers themselves are keyed by id and can't be renamed this way;
            // onSOLDIER_CHANGE_LEVEL and onUpdateSoldier move them.
            const auto rename = [](auto& groups) {
                for (auto& [type, group] : groups)
                    group.soldierId = getSoldierId(type);
            };
            rename(m_state.training), rename(m_state.healing), rename(m_state.injured);
            healingChanged();
        });
}

void LogicNewSoldier::OnGameReloaded()
{
    // Also clears hasRecord, so the remembered choices are read anew for the player who is then
    // loaded.
    m_state = {};
}

// How many there are

int64_t LogicNewSoldier::getSoldierNumById(int id) const
{
    const auto* soldiers = lookUp(m_state.soldiers, id);
    return soldiers ? soldiers->num : 0;
}

int64_t LogicNewSoldier::getSoldierNumByType(int type) const
{
    int64_t sum = 0;
    // Sums over all levels, since rows of a former level stay in the map with 0.
    for (const auto& [id, soldiers] : m_state.soldiers)
        if (getSoldierType(id) == type) sum += soldiers.num;
    return sum;
}

int64_t LogicNewSoldier::getAllSoldierNum() const
{
    int64_t sum = 0;
    for (const auto& [id, soldiers] : m_state.soldiers)
        sum += soldiers.num;
    return sum;
}

void LogicNewSoldier::getSoldierNum(Counts& out) const
{
    out.clear();
    for (const auto& [id, soldiers] : m_state.soldiers)
        out[id] = soldiers.num;
}

bool LogicNewSoldier::SortSoldier(std::vector<SoldierInfo>& out, const Soldiers* soldiers, bool positiveOnly)
{
    out.clear();
    if (!soldiers) return false;
    for (const auto& [id, each] : *soldiers)
        if (!positiveOnly || each.num > 0) out.push_back(each);
    // Highest level first, then the lower type: 1004, 2005, 1005 become 1005, 2005, 1004.
    std::ranges::stable_sort(out, {}, [](const SoldierInfo& each) {
        return std::pair(-getSoldierLevelById(each.soldierId), getSoldierType(each.soldierId));
    });
    return !out.empty();
}

void LogicNewSoldier::getQueueHero(
    std::vector<QueueHeroInfo>& out, const std::vector<int>& heroes, const Counts& soldiersByHero)
{
    // Appends in the order of the heroes without clearing the list. A hero with no entry gets 0
    // soldiers.
    for (const int hero : heroes) {
        const auto* soldiers = lookUp(soldiersByHero, hero);
        out.push_back({uint32_t(hero), soldiers ? uint32_t(*soldiers) : 0});
    }
}

void LogicNewSoldier::tellSoldiers()
{
    soldiersChanged();
    raise("NEWSOLDIER_SOLDIER_CHANGE");
}

void LogicNewSoldier::setSoldierNum(int id, int64_t count)
{
    auto& soldiers = m_state.soldiers[id];
    // A row just created has soldierId 0, so the first report of an id counts as a change even
    // when its number is 0.
    const bool isAnother = soldiers.soldierId != id || soldiers.num != count;
    soldiers = {id, count};
    if (isAnother) tellSoldiers();
}

void LogicNewSoldier::onSYS_SOLDIER_INFO(const CMSG_SYS_SOLDIER_INFO& m)
{
    auto& state = m_state;
    // The message is a full snapshot, so whatever it doesn't name must go, the timers included.
    // Choices and level-ups waiting to be shown stay.
    state.soldiers.clear(), state.training.clear(), state.ends.clear(), state.healing.clear();
    for (const auto& [id, count] : m.soldiers)
        state.soldiers[id] = {id, count};
    setInjured(m.injured);
    for (const auto& [type, count, endTime] : m.training)
        state.training[type] = {getSoldierId(type), count, endTime};
    for (const auto& [type, count] : m.healing)
        state.healing[type] = {getSoldierId(type), count};
    tellSoldiers();
    // Runs over a copy: NotiCanClaim calls listeners, and one that changed the trainings would
    // otherwise pull the map from under the loop.
    for (const auto& [type, batch] : Trained(state.training))
        NotiCanClaim(type, batch.endTime);
    // NotiCanClaim does this for each batch, but with no training left the loop does nothing and
    // old notifications would remain.
    NotifyProducSoldier::singleton().onNotifyMessageChanged(); // they may have been called to arms elsewhere
    setCureEndTime(m.healEndTime);
    healingChanged();
}

// Takes the new total of a type, not the increase: with 100 on hand, a count of 130 means 30 more.
// An increase is taken as a collected training, so its batch and timer go; a caller that wants to
// keep the batch must save it first. Deeds, signal and tip follow only for an increase.
void LogicNewSoldier::onUpdateSoldier(int type, int64_t count)
{
    // Must be reckoned before the rows below change, or the difference would be lost.
    const int64_t more = count - getSoldierNumByType(type);
    const int id = getSoldierId(type);
    if (more > 0) {
        m_state.training.erase(type);
        m_state.ends.erase(type);
    }
    // Done before setSoldierNum, which signals: a listener adding up the type would otherwise
    // count the old level too.
    for (auto& [each, soldiers] : m_state.soldiers)
        if (getSoldierType(each) == type && each != id)
            soldiers.num = 0; // they are counted under the new level
    setSoldierNum(id, count);
    if (more <= 0) return;
    tellDeed(14, 0, more);
    tellDeed(127, type, more);
    SendCanClaimEvent(type);
    NotifyProducSoldier::singleton().onNotifyMessageChanged();
    const Cell* cell = getSoldierConfigById(id);
    if (const auto* box = CClientGlobalConfig::singleton().getMessageConfig(2))
        showTip(
            {.textId = box->content,
             .values = {std::to_string(more), cell ? tr(cell->Name) : ""},
             .titleId = box->title,
             .image = box->icon_path});
}

void LogicNewSoldier::onHeroSoldierRecruitReturn(const CMSG_HERO_SOLDIER_RECRUIT_RETURN& m)
{
    if (!m.result) return soldiersChanged(); // he may try again
    for (const auto& [type, count] : m.soldiers) {
        // A copy, because onUpdateSoldier erases the batch when the total grows. If 20 are in
        // training and 5 are recruited, the 20 are put back afterwards with their end time, which
        // also sets the timer again. A batch already due is replaced by an empty one here and so
        // isn't put back.
        const auto batch = isCanClaim(type) ? SoldierTraining() : lookUp(m_state.training, type, {});
        onUpdateSoldier(type, count);
        if (batch.num) // they are still being trained
            onSOLDIER_NORMAL_PRODUCE_RETURN(
                {.soldierType = type, .count = batch.num, .endTime = batch.endTime});
    }
}

void LogicNewSoldier::onSOLDIER_CHANGE_LEVEL(const CMSG_SOLDIER_CHANGE_LEVEL& m)
{
    // The level comes from the message rather than from the barracks, whose state may not have
    // caught up yet.
    const int type = m.soldierType, id = getSoldierId(type, m.level);
    for (auto& [each, soldiers] : m_state.soldiers)
        if (getSoldierType(each) == type) soldiers.num = 0;
    m_state.soldiers[id] = {id, m.countAfter};
    m_state.injured[type] = {id, m.injuredAfter};
    // Healing and training are changed only where the type has an entry, so no empty batch
    // appears. The end of the training stays as it was.
    if (auto* healing = lookUp(m_state.healing, type)) *healing = {id, m.healingAfter};
    if (auto* training = lookUp(m_state.training, type))
        training->soldierId = id, training->num = m.trainingAfter;
    // Queued before any signal, so that takeLevelUp finds it when levelUpDue arrives; several
    // level-ups are handed out in the order they came.
    m_state.levelUps.push_back(m);
    tellSoldiers();
    canClaim(type);
    healingChanged();
    levelUpDue();
}

std::optional<CMSG_SOLDIER_CHANGE_LEVEL> LogicNewSoldier::takeLevelUp()
{
    if (m_state.levelUps.empty()) return {};
    // Copied, since pop_front destroys the element.
    const auto next = m_state.levelUps.front();
    m_state.levelUps.pop_front();
    return next;
}

void LogicNewSoldier::onSOLDIER_DISMISS_RETURN(const CMSG_SOLDIER_DISMISS_RETURN& m)
{
    const int id = getSoldierId(m.soldierType);
    auto* soldiers = lookUp(m_state.soldiers, id);
    if (m.count < 1) return;                    // nobody has gone
    if (soldiers && soldiers->num >= m.count) { // else their new number was told before
        soldiers->num -= m.count;
        tellSoldiers();
    }
    SRewards back{.inDialog = true};
    // The refund is per soldier and is given whether or not the number was lowered above: 20
    // dismissed at 3 of a resource bring 60.
    if (const Cell* cell = getSoldierConfigById(id))
        for (const auto& [resource, amount] : cell->OneFireGetR)
            back.rewards.push_back({SRewards::Attribute, resource, amount * m.count});
    if (!back.rewards.empty()) ItemManager::singleton().rewardsCame(back);
}

// Training

bool LogicNewSoldier::isCanClaim(int type) const
{
    const auto* batch = getProduceInfo(type);
    // An endTime of 0 means no end is set; without the middle test it would pass for one long
    // gone.
    return batch && batch->endTime && batch->endTime <= SSTimer::getServerTime();
}

int LogicNewSoldier::getSpecTrainRemainTime(int type) const
{
    const auto* batch = getProduceInfo(type);
    if (!batch || batch->num <= 0) return 0;
    return int(std::max<int64_t>(0, batch->endTime - SSTimer::getServerTime()));
}

int LogicNewSoldier::getSpecTrainAllTime(int type) const
{
    const auto* batch = getProduceInfo(type);
    const Cell* cell = batch ? getSoldierConfigById(batch->soldierId) : nullptr;
    // The base time of the whole batch goes through the player's present effects, so the result
    // can differ from the duration the server set at the start.
    return cell && batch->num > 0
        ? getRecruitTimeSpeed(batch->soldierId, int64_t(batch->num) * cell->OneProTime)
        : 0;
}

bool LogicNewSoldier::isSpecBuildingInTrain(int building, int& secondsLeft) const
{
    const int type = getSoldierTypeByBuildingType(building);
    const auto* batch = getProduceInfo(type);
    secondsLeft = getSpecTrainRemainTime(type);
    // True also for a batch that has ended but isn't collected; secondsLeft is then 0. A building
    // that trains nobody gives type 0 and finds no batch.
    return batch && batch->num > 0;
}

int LogicNewSoldier::getCurrentSoldierIdByBuildingType(int building) const
{
    const auto* batch = getProduceInfo(getSoldierTypeByBuildingType(building));
    // A running batch shows its own soldier; otherwise it is the one the building trains now.
    return batch ? batch->soldierId : getSoldierIdByBuildingType(building);
}

RunningJob LogicNewSoldier::trainingJob(int type) const
{
    const int left = getSpecTrainRemainTime(type);
    if (!left) return {};
    // endTime is by the server's clock, while the job wants SSTimer's count of seconds, so the end
    // is now plus what is left. The total is never less than the rest, even if effects have
    // shortened the reckoned time.
    return {SSTimer::getTimeCountSEC() + left, std::max(left, getSpecTrainAllTime(type))};
}

bool LogicNewSoldier::requestSoldierNormalProduce(int id, int count, Boxes boxes)
{
    CMSG_SOLDIER_NORMAL_PRODUCE_REQUEST request{.soldierType = getSoldierType(id), .count = count};
    // A list that is given but empty still says yes; only leaving it out says no.
    request.useItems = boxes.has_value();
    if (boxes) request.items = std::move(*boxes);
    const bool isSent = send(request);
    // Remembered even if sending failed, so the screen offers the same number again.
    setRecordRecruitNum(id, count);
    return isSent;
}

bool LogicNewSoldier::requestSoldierGoldProduce(int id, int count)
{
    const bool isSent =
        send(CMSG_SOLDIER_GOLD_PRODUCE_REQUEST{.soldierType = getSoldierType(id), .count = count});
    setRecordRecruitNum(id, count);
    return isSent;
}

bool LogicNewSoldier::requestSoldierGoldSpeedProduce(int type) const
{
    return getProduceInfo(type) && send(CMSG_SOLDIER_GOLD_SPEED_PRODUCE_REQUEST{.soldierType = type});
}

bool LogicNewSoldier::requestSoldierItemSpeedProduce(int id, int item, int count) const
{
    return send(CMSG_SOLDIER_ITEM_SPEED_PRODUCE_REQUEST{
        .soldierType = getSoldierType(id), .itemId = item, .itemCount = count});
}

bool LogicNewSoldier::requestSoldierProduceOver(const std::vector<int>& types) const
{
    CMSG_SOLDIER_PRODUCE_OVER_REQUEST request;
    // Types without a batch are dropped, but not those still running: callers choose what is due,
    // as collectSoldierProduce does. If none is left, nothing is sent and the result is false.
    for (const int type : types)
        if (getProduceInfo(type)) request.soldierTypes.insert(type);
    return !request.soldierTypes.empty() && send(request);
}

void LogicNewSoldier::collectSoldierProduce() const
{
    // Gathered first so that one request covers all types.
    std::vector<int> ready;
    for (const auto& [type, batch] : m_state.training)
        if (batch.num > 0 && batch.endTime <= SSTimer::getServerTime()) ready.push_back(type);
    if (!ready.empty()) requestSoldierProduceOver(ready);
}

bool LogicNewSoldier::requestSoldierDismiss(int id, int count) const
{
    return send(CMSG_SOLDIER_DISMISS_REQUEST{.soldierType = getSoldierType(id), .count = count});
}

void LogicNewSoldier::SendCanClaimEvent(int type)
{
    canClaim(type);
    raise("NEWSOLDIER_CAN_CLAIM", type);
}

// Signals canClaim at once, whether the batch is due or has just begun, and again when the timer
// runs out, so listeners must ask isCanClaim for the state. With an endTime of 0 there is neither
// timer nor signal, just the renewed notifications.
void LogicNewSoldier::NotiCanClaim(int type, int64_t endTime)
{
    // The former timer goes first: a speed-up brings a new end, and a batch already due needs
    // none.
    m_state.ends.erase(type);
    if (endTime) {
        const int64_t left = endTime - SSTimer::getServerTime();
        if (left > 0) {
            auto& end = m_state.ends[type] = DelayCaller::create([this, type] { SendCanClaimEvent(type); });
            end->start(plausible(left) * 1000);
        }
        SendCanClaimEvent(type);
    }
    NotifyProducSoldier::singleton().onNotifyMessageChanged();
}

void LogicNewSoldier::onSOLDIER_NORMAL_PRODUCE_RETURN(const CMSG_SOLDIER_NORMAL_PRODUCE_RETURN& m)
{
    m_state.training[m.soldierType] = {getSoldierId(m.soldierType), m.count, m.endTime};
    NotiCanClaim(m.soldierType, m.endTime);
}

void LogicNewSoldier::onSOLDIER_ITEM_SPEED_PRODUCE_RETURN(const CMSG_SOLDIER_ITEM_SPEED_PRODUCE_RETURN& m)
{
    // Only a known batch gets the new end; none is created, as its number of soldiers would be
    // missing.
    if (auto* batch = lookUp(m_state.training, m.soldierType)) batch->endTime = m.endTime;
    NotiCanClaim(m.soldierType, m.endTime);
}

void LogicNewSoldier::onSOLDIER_PRODUCE_OVER_RETURN(const CMSG_SOLDIER_PRODUCE_OVER_RETURN& m)
{
    // The count is the type's total after collecting; onUpdateSoldier finds the increase itself.
    onUpdateSoldier(m.soldierType, m.count);
}

// What he chose last

template <class Numbers>
static void readNumbers(const char* name, Numbers& numbers)
{
    std::vector<NumberValue64> pairs;
    // Reads back what writeNumbers stores. Entries are added to the map, so keys already there and
    // not in the text would remain.
    convertSSStringToTypeValueVec(KeyValueStore::singleton().getString(GetMainPlayer()->getKey(name)), pairs);
    for (const auto& [key, value] : pairs)
        numbers[key] = int(value);
}

template <class Numbers>
static void writeNumbers(const char* name, const Numbers& numbers)
{
    std::string text;
    // One "key,value;" for each entry: 50 of soldier 1003 and -1 for 2001 become
    // "1003,50;2001,-1;".
    for (const auto& [key, value] : numbers)
        text += std::to_string(key) + ',' + std::to_string(value) + ';';
    KeyValueStore::singleton().setString(GetMainPlayer()->getKey(name), text);
}

void LogicNewSoldier::readRecord()
{
    // The flag is set and its old value tested in one step, so the store is read once until the
    // state is reset.
    if (std::exchange(m_state.hasRecord, true)) return;
    readNumbers("recruit-num", m_state.recruitNum);
    readNumbers("recruit-soldier", m_state.lastRecruited);
}

// Writes both maps whole. readRecord must have run before, or choices stored earlier would be
// overwritten by the few in memory.
void LogicNewSoldier::saveRecord() const
{
    writeNumbers("recruit-num", m_state.recruitNum);
    writeNumbers("recruit-soldier", m_state.lastRecruited);
}

static constexpr int kBeginnersCastle = 3;

int64_t LogicNewSoldier::getRecordRecruitNum(int id)
{
    constexpr int kForBeginners = 10;
    readRecord();
    // The beginner's 10 needs an empty record and a castle of level 3 at most; after any choice an
    // unrecorded soldier gives -1 instead.
    if (m_state.recruitNum.empty() &&
        CBuildingDataManager::singleton().getHighestLvl(kCastle) <= kBeginnersCastle)
        return kForBeginners;
    return lookUp(m_state.recruitNum, id, -1);
}

void LogicNewSoldier::setRecordRecruitNum(int id, int64_t count)
{
    readRecord();
    // Asked before the line below adds an entry, after which the record is no longer empty.
    const bool isFirst = m_state.recruitNum.empty() &&
        CBuildingDataManager::singleton().getHighestLvl(kCastle) < kBeginnersCastle;
    // -1 stands for the maximum, so the choice follows when the maximum grows: with 200 possible,
    // choosing 200 stores -1 and choosing 50 stores 50. The first choice below castle level 3 is
    // stored as -1 whatever the number.
    m_state.recruitNum[id] = isFirst || count == getRecruitMaxNum(id) ? -1 : count;
    m_state.lastRecruited[getSoldierType(id)] = id;
    saveRecord();
}

int LogicNewSoldier::getLastRecruitSoldier(int type)
{
    readRecord();
    // 0, which is no soldier's id, if he has trained none of this type.
    return lookUp(m_state.lastRecruited, type, 0);
}

INotifyMsgListioner::Notifications NotifyProducSoldier::getNotifications() const
{
    Notifications all;
    const int64_t now = SSTimer::getServerTime();
    // Batches already due are left out. The list is built from the current trainings, so they must
    // be up to date before onNotifyMessageChanged is called. An end at 5600 with the clock at 5000
    // gives a notice in 600 seconds.
    for (const auto& [type, batch] : LogicNewSoldier::singleton().getAllProduceInfo())
        if (batch.endTime > now)
            all.push_back(
                {.afterSec = batch.endTime - now,
                 .values = {FormateNumber(batch.num), LogicNewSoldier::getSoldierTypeName(type)}});
    return all;
}

MADE_HERE(LogicNewSoldier);
