/*
 * Follows two things: the player's own lord when he is caught, and the lords in the player's
 * prison. Handlers registered in init write the messages into m_state and tell of the change,
 * while the request methods check that state before they send. A capture has two parts, one up to
 * endTime and then a further getExecuteTime() seconds, and on each call onTimeUp looks for times
 * that have run out. Punishments are kept for the day, and those the own lord suffers are turned
 * into mails.
 */
#include "Logic/Lord/LogicLordPrison.h"

#include "Config/Building.h"
#include "Config/Global.h"
#include "Config/Text.h"
#include "Config/Xml/Lord.h"
#include "Engine/Core/Json.h"
#include "Engine/Core/MadeHere.h"
#include "Logic/City/CBuildingDataManager.h"
#include "Logic/Mail/CMailManager.h"
#include "Logic/Question.h"
#include "Logic/ReportEnd.h"

static int64_t now()
{
    return SSTimer::getServerTime();
}

static const auto& rules()
{
    return CGlobalConfig::singleton().prison;
}

static int prisonLevel()
{
    return CBuildingDataManager::singleton().getHighestLvl(kPrison);
}

static const PrisonFunction* prisonRow(int level)
{
    return CBuildingFunctionConfig::singleton().getPrisonFunction(kPrison, level);
}

void LogicLordPrison::init()
{
    using Self = LogicLordPrison;
    receive(
        &Self::onOwnLord, &Self::onCaptor, &Self::onCaptured, &Self::onRansomPaid, &Self::onReward,
        &Self::onBack, &Self::onReleased, &Self::onPunished, &Self::onRansomSet, &Self::onKeyUsed);
    receive(
        &Self::onPrisoners, &Self::onNewPrisoner, &Self::onRansom, &Self::onRelease, &Self::onExecute,
        &Self::onDefeat, &Self::onPaidFree, &Self::onEscape);
    receive(&Self::onPunishments, &Self::onPunish, &Self::onOwnPunishments);
    SSTimer::singleton().RegListener(this, 1000, SSTimer::Rhythm);
}

void LogicLordPrison::onNewDay()
{
    // Only the set that blocks a second punishment is emptied; the records stay.
    m_state.punishedToday.clear();
    punishmentsChanged();
}

int LogicLordPrison::onTimeUp(uint64_t)
{
    // With the prison unknown, getExecuteTime could fall back to level 1 and end a lord's time at
    // the wrong moment.
    if (CBuildingDataManager::singleton().getAllBuildings().empty())
        return 0; // so the prison is unknown, too
    // The prisoners come before the checks below, which return early while the own lord is at home
    // or his time still runs.
    releaseWhoseTimeIsOver();
    const auto& own = m_state.own;
    if (own.state == kAtHome || getOwnEnd() >= now()) return 0;
    // The message names the state that has ended, so it must go out before goOn replaces it. A
    // lord who was held is then on his way back; any other is at home.
    send(CMSG_LORD_SELF_STATUS_TIME_OVER{.state = own.state});
    goOn(isHeld() ? kReturning : kAtHome, own.startTime, getOwnEnd());
    return 0;
}

// The player's own lord

int64_t LogicLordPrison::getOwnEnd() const
{
    // Only in the state kCaptured does the second part count. With an endTime of 1000 and 300
    // seconds for execution, the end is 1300; in the other states it is 1000.
    return m_state.own.endTime + (m_state.own.state == kCaptured ? getExecuteTime() : 0);
}

int64_t LogicLordPrison::getCaughtRemainTime() const
{
    return isHeld() ? std::max<int64_t>(0, getOwnEnd() - now()) : 0;
}

// Gives the first resource the player has too little of, or 0 if he can pay. The amounts and
// kResources are read by the same index, so they must keep the same order.
int LogicLordPrison::getFirstMissing() const
{
    const Amounts ransom = getRansom();
    for (size_t i = 0; i < ransom.size(); ++i)
        if (GetMainPlayer()->getValue(kResources[i]) < ransom[i]) return kResources[i];
    return 0;
}

int64_t LogicLordPrison::getIssueRewardCD() const
{
    return std::max<int64_t>(0, m_state.rewardReadySec - now());
}

int64_t LogicLordPrison::weightOf(const Amounts& amounts)
{
    int64_t weight = 0;
    // Each amount counts by the weight of its resource: 10 and 20 at weights 1 and 5 make 110.
    for (size_t i = 0; i < amounts.size(); ++i)
        weight += amounts[i] * CGlobalConfig::singleton().getResourceWeight(kResources[i]);
    return weight;
}

int64_t LogicLordPrison::getMinWeight()
{
    return rules().Minload;
}

void LogicLordPrison::requestCatcherInfo() const
{
    // There is nobody to ask about while the lord is at home or his captor is unknown.
    if (m_state.own.captorId && m_state.own.state != kAtHome) send(CMSG_LORD_CATCHER_INFO_REQUEST{});
}

bool LogicLordPrison::requestPayRansom() const
{
    // The ransom is checked against what the player owns at this moment, and nothing is sent if
    // one resource falls short.
    return isHeld() && !getFirstMissing() && send(CMSG_LORD_PAY_RANSOM_REQUEST{});
}

bool LogicLordPrison::requestReward(const Amounts& reward, bool tellAll, bool tellLeague)
{
    // Refused without a captor, below the least weight, or while the rest since the last
    // announcement still runs.
    if (!m_state.own.captorId || weightOf(reward) < leastReward() || getIssueRewardCD()) return false;
    // Whom to tell is remembered until onReward comes. The message itself counts the league as
    // told whenever all are told.
    m_state.isToldToAll = tellAll;
    m_state.isToldToLeague = tellLeague;
    return send(CMSG_LORD_REWARD_LORD_REQUEST{
        .captorId = m_state.own.captorId,
        .food = reward[0],
        .wood = reward[1],
        .iron = reward[2],
        .tellAll = tellAll,
        .tellLeague = tellAll || tellLeague});
}

static constexpr int kRewardRestSec = 600; // between two announcements

void LogicLordPrison::onOwnLord(const CMSG_LORD_CATCH_BASE_SYN& m)
{
    auto& own = m_state.own;
    own = m;
    // Without an earlier reward the ready time stays as it was.
    if (own.lastRewardTime > 0) m_state.rewardReadySec = own.lastRewardTime + kRewardRestSec;
    ownLordChanged();
    requestPrisoners();
    // This reads the captor and the state, so it can come only after the new data has been stored.
    requestCatcherInfo();
}

void LogicLordPrison::onCaptor(const CMSG_LORD_CATCHER_INFO_RETURN& m)
{
    m_state.captor = m;
    ownLordChanged();
}

void LogicLordPrison::onCaptured(const CMSG_LORD_BE_CATCH& m)
{
    // Only these four fields change here; the rest of m_state.own is kept. The captor's details
    // come with the message, so they need not be asked for.
    m_state.own.captorId = m.captorId;
    m_state.own.state = kCaptured;
    m_state.own.startTime = m.startTime;
    m_state.own.endTime = m.endTime;
    m_state.captor = {
        .headId = m.headId,
        .level = m.level,
        .tileX = m.tileX,
        .tileY = m.tileY,
        .name = m.name,
        .leagueShortName = m.leagueShortName};
    ownLordChanged();
}

void LogicLordPrison::goOn(OwnState state, int64_t start, int64_t end)
{
    // The whole record is replaced, so the captor, ransom and reward fall back to their defaults.
    // Only lastRewardTime is carried over. The captor's id goes with them, which also stops
    // requestReward.
    m_state.own = {
        .startTime = start,
        .endTime = end,
        .state = uint8_t(state),
        .lastRewardTime = m_state.own.lastRewardTime};
    ownLordChanged();
}

void LogicLordPrison::onRansomPaid(const CMSG_LORD_PAY_RANSOM_RETURN& m)
{
    // A result of 0 means success. The start and end known so far are kept, whereas onReleased and
    // onKeyUsed take theirs from the message.
    if (!m.result) goOn(kReturning, m_state.own.startTime, getOwnEnd());
}

void LogicLordPrison::onBack(const CMSG_LORD_BACK_LORD_RETURN& m)
{
    if (!m.result) goOn(kAtHome, m_state.own.startTime, getOwnEnd());
}

void LogicLordPrison::onReleased(const CMSG_LORD_BE_RELEASE& m)
{
    goOn(kReturning, m.startTime, m.endTime);
}

void LogicLordPrison::onKeyUsed(const CMSG_LORD_CATCH_USE_KEY_ITEM_RETURN& m)
{
    if (!m.result) goOn(kReturning, m.startTime, m.endTime);
}

void LogicLordPrison::onPunished(const CMSG_LORD_BE_EXECUTE&)
{
    // The time left must be read before the state changes, as kPunished no longer includes the
    // second part. At 1100, with an endTime of 1000 and 300 seconds for execution, 200 are left
    // and the new endTime is 1300. With the state set first, those 200 seconds would be lost.
    m_state.own.endTime = now() + getCaughtRemainTime();
    m_state.own.startTime = now();
    m_state.own.state = kPunished;
    ownLordChanged();
}

void LogicLordPrison::onReward(const CMSG_LORD_REWARD_LORD_RETURN& m)
{
    if (m.result) return;
    m_state.own.rewardFood = m.food;
    m_state.own.rewardWood = m.wood;
    m_state.own.rewardIron = m.iron;
    // A time of 0 leaves the present rest as it is.
    if (m.time) m_state.rewardReadySec = m.time + kRewardRestSec;
    // The marks are cleared as they are read, so a later answer does not tell everyone again.
    rewardOffered(std::exchange(m_state.isToldToAll, false), std::exchange(m_state.isToldToLeague, false));
    ownLordChanged();
}

void LogicLordPrison::onRansomSet(const CMSG_LORD_UPDATE_RANSOM& m)
{
    m_state.own.ransomFood = m.food;
    m_state.own.ransomWood = m.wood;
    m_state.own.ransomIron = m.iron;
    ownLordChanged();
}

// The player's prison

int LogicLordPrison::getExecuteTime()
{
    // Level 1 is the least, so there is a time to reckon with even without a prison; getOwnEnd
    // needs it for the own lord as well.
    const auto* row = prisonRow(std::max(1, prisonLevel()));
    return row ? row->executed_time : 0;
}

int LogicLordPrison::getMaxPrisonerCount()
{
    // Here the level is not raised to 1: a level without a row means room for no one.
    const auto* row = prisonRow(prisonLevel());
    return row ? row->catch_num : 0;
}

int LogicLordPrison::getEnslaveTime()
{
    // This time is read from level 1 whatever the level of the prison.
    const auto* row = prisonRow(1);
    return row ? row->catch_time : 0;
}

// The pointer leads into the vector of prisoners and holds only until a prisoner is added or
// removed. getPrisionerInfo hands out the same pointer as const.
LordCathInfo* LogicLordPrison::find(int64_t playerId)
{
    const auto found = std::ranges::find(m_state.prisoners, playerId, &LordCathInfo::playerId);
    return found == m_state.prisoners.end() ? nullptr : &*found;
}

const LordCathInfo* LogicLordPrison::getPrisionerInfo(int64_t playerId) const
{
    return const_cast<LogicLordPrison*>(this)->find(playerId);
}

bool LogicLordPrison::canBePunished(const LordCathInfo& prisoner)
{
    // Possible only in the second part, with its end left out: for an endTime of 1000 and 300
    // seconds, from 1000 up to 1299.
    return prisoner.state == kHeld && prisoner.endTime <= now() &&
        now() < prisoner.endTime + getExecuteTime();
}

int64_t LogicLordPrison::getSecondsLeft(const LordCathInfo& prisoner) const
{
    // The count starts anew when the first part is over. With an endTime of 1000 and 300 seconds
    // for execution, 100 are left at 900 and 200 at 1100.
    const bool isSecondPart = prisoner.state == kHeld && prisoner.endTime <= now();
    return std::max<int64_t>(0, prisoner.endTime + (isSecondPart ? getExecuteTime() : 0) - now());
}

int LogicLordPrison::getHighestPrisoner() const
{
    int highest = 0;
    for (const auto& prisoner : m_state.prisoners)
        highest = std::max<int>(highest, prisoner.level);
    return highest;
}

bool LogicLordPrison::requestRansom(int64_t playerId, const Amounts& ransom) const
{
    return getPrisionerInfo(playerId) &&
        send(CMSG_LORD_SET_RANSOM_REQUEST{
            .playerId = playerId, .food = ransom[0], .wood = ransom[1], .iron = ransom[2]});
}

bool LogicLordPrison::requestRelease(int64_t playerId) const
{
    return getPrisionerInfo(playerId) && send(CMSG_LORD_RELEASE_LORD_REQUEST{.playerId = playerId});
}

bool LogicLordPrison::requestExecute(int64_t playerId) const
{
    const auto* prisoner = getPrisionerInfo(playerId);
    // Someone who already serves can't be executed again. Unlike canBePunished, this looks at the
    // state alone and not at the time.
    return prisoner && prisoner->state == kHeld && send(CMSG_LORD_EXECUTE_LORD_REQUEST{.playerId = playerId});
}

// He stays in the list until the server has let him go.
void LogicLordPrison::releaseWhoseTimeIsOver()
{
    for (const auto& prisoner : m_state.prisoners) {
        const int64_t end = prisoner.endTime + (prisoner.state == kHeld ? getExecuteTime() : 0);
        // Each prisoner has one entry here, empty until his time is over. Once it is filled,
        // further calls start no second release for him. If his end lies ahead again, the entry is
        // emptied and a later end counts anew.
        auto& release = m_state.released[prisoner.playerId];
        if (end >= now())
            release = nullptr;
        else if (!release)
            release = reportEnd(0, [this, id = prisoner.playerId] { requestRelease(id); });
    }
}

void LogicLordPrison::removePrisoner(int64_t playerId)
{
    m_state.released.erase(playerId);
    // Listeners are told only if someone was really taken out, so a repeated message for the same
    // player changes nothing.
    if (std::erase_if(m_state.prisoners, [&](const auto& each) { return each.playerId == playerId; }))
        prisonersChanged();
}

void LogicLordPrison::onPrisoners(const CMSG_LORD_CATCH_INFO_RETURN& m)
{
    m_state.prisoners.clear();
    // The list is new as a whole, so releases begun for the old one are dropped and start again if
    // they are still due.
    m_state.released.clear();
    for (const auto& prisoner : m.prisoners)
        m_state.prisoners.push_back(prisoner);
    prisonersChanged();
}

void LogicLordPrison::onNewPrisoner(const CMSG_LORD_CATCH_LORD& m)
{
    m_state.released.erase(m.prisoner.playerId); // he was here before
    // A player is kept once only: the old entry goes and the new one is put at the end.
    std::erase_if(m_state.prisoners, [&](const auto& each) { return each.playerId == m.prisoner.playerId; });
    m_state.prisoners.push_back(m.prisoner);
    prisonersChanged();
}

void LogicLordPrison::onRansom(const CMSG_LORD_SET_RANSOM_RETURN& m)
{
    auto* prisoner = m.result ? nullptr : find(m.playerId);
    if (!prisoner) return;
    prisoner->ransomFood = m.food;
    prisoner->ransomWood = m.wood;
    prisoner->ransomIron = m.iron;
    prisonersChanged();
}

void LogicLordPrison::onRelease(const CMSG_LORD_RELEASE_LORD_RETURN& m)
{
    if (!m.result) removePrisoner(m.playerId);
}

void LogicLordPrison::onExecute(const CMSG_LORD_EXECUTE_LORD_RETURN& m)
{
    auto* prisoner = m.result ? nullptr : find(m.playerId);
    if (!prisoner) return;
    // A new term begins, so a release begun for the old one no longer applies.
    m_state.released.erase(m.playerId);
    prisoner->state = kServing;
    prisoner->startTime = now();
    // From now on endTime is the whole end, as the execution time is added only in the state
    // kHeld.
    prisoner->endTime = now() + getEnslaveTime();
    prisonersChanged();
}

void LogicLordPrison::onDefeat(const CMSG_LORD_BE_DEFEAT&)
{
    // All prisoners are lost at once, and the releases begun for them with them.
    m_state.prisoners.clear();
    m_state.released.clear();
    prisonersChanged();
}

void LogicLordPrison::onPaidFree(const CMSG_LORD_BE_PAY_RANSOM& m)
{
    removePrisoner(m.playerId);
}

void LogicLordPrison::onEscape(const CMSG_LORD_ESCAPE& m)
{
    removePrisoner(m.playerId);
}

void LogicLordPrison::checkWhenBuySheild(std::function<void()> use) const
{
    // With nobody to lose, use runs at once. Otherwise it runs only if the player confirms, and
    // any other answer drops it.
    if (m_state.prisoners.empty()) return use();
    askPlayer(
        {.textId = "capture_attack_tips",
         .stands = Stands::Lasts, // without prisoners he loses none
         .buttonTextId = "item_pop_btn_01",
         .answered = [use = std::move(use)](int event) {
             if (event == Questions::kConfirmed) use();
         }});
}

// Punishments

int LogicLordPrison::GetTodayMaxPunishTimes()
{
    return rules().PunishmentTimes;
}

bool LogicLordPrison::CanPunishSlave(int64_t playerId) const
{
    // Three limits hold together: the times for today, the player being in the prison, and one
    // punishment a day for each prisoner.
    return CanTodayPunishSlave() && getPrisionerInfo(playerId) && !m_state.punishedToday.contains(playerId);
}

bool LogicLordPrison::requestPunish(int64_t playerId) const
{
    return CanPunishSlave(playerId) && send(CMSG_LORD_PUNISH_REQUEST{.playerId = playerId});
}

void LogicLordPrison::onPunishments(const CMSG_LORD_PUNISH_INFO& m)
{
    // Records and today's set are both replaced, not added to what was there.
    m_state.punishments = m.records;
    m_state.punishedToday = m.punishedToday;
    punishmentsChanged();
}

void LogicLordPrison::onPunish(const CMSG_LORD_PUNISH_RETURN& m)
{
    // The prisoner may have left before the answer came. The record is still made, with an empty
    // name.
    const auto* prisoner = getPrisionerInfo(m.playerId);
    m_state.punishedToday.insert(m.playerId);
    m_state.punishments.push_back(
        {.time = now(),
         .punishId = m.punishId,
         .itemId = m.itemId,
         .itemCount = m.itemCount,
         .slaveName = prisoner ? prisoner->name : ""});
    punishmentsChanged();
}

void LogicLordPrison::onOwnPunishments(const CMSG_LORD_BE_PUNISH_RECORD_INFO& m)
{
    constexpr int kPunishedMail = 224; // how its text is made
    // This set holds the ids of just those mails that are made from the records below, so it is
    // built anew with them.
    m_state.mails.clear();
    std::vector<MailInfo> mails;
    for (const auto& record : m.records) {
        // A punishment that the table doesn't know still gets its mail, but with an empty text id.
        const auto* row = Lord_catchXml::singleton().getCellByKey(record.punishId);
        Json::Value body;
        body["type"] = kPunishedMail;
        body["slaveHolder"] = record.holderName;
        body["slaveTextID"] = row ? row->SlaveTextID : "";
        mails.push_back(
            {.id = record.recordId,
             .senderName = "System",
             .receiverID = int64_t(GetMainPlayer()->getQoxID()),
             .type = kMailNotice,
             .flag = record.mailFlags,
             .title = tr("mail_title_224"),
             .content = writeJson(body),
             .time = record.time});
        m_state.mails.insert(record.recordId);
    }
    // Without records no mail is added and no event is raised, yet the set of ids has been emptied
    // already.
    if (mails.empty()) return;
    CMailManager::singleton().addMail(mails);
    raise("PRISON_UPDATE_BEPUNISH_RECORD");
}

void LogicLordPrison::requestSetBePunishMailRecordFlag(int64_t mail) const
{
    send(CMSG_LORD_SET_BE_PUNISH_FLAG{.recordIds = {mail}});
}

void LogicLordPrison::requestDeleteBePunishMailRecord(int64_t mail)
{
    // The id is forgotten at once, without waiting for an answer.
    m_state.mails.erase(mail);
    send(CMSG_LORD_DEL_BE_PUNISH_MAIL{.recordIds = {mail}});
}

MADE_HERE(LogicLordPrison);
