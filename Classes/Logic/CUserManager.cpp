#include "Logic/CUserManager.h"

#include "App/AFAppEvent.h"
#include "App/AuthManager.h"
#include "Base/DateTime.h"
#include "Base/LookUp.h"
#include "Base/Plausible.h"
#include "Config/Client.h"
#include "Config/Global.h"
#include "Config/Text.h"
#include "Config/Xml/Dominion.h"
#include "Engine/Core/KeyValueStore.h"
#include "Engine/Core/MadeHere.h"
#include "Logic/Activity/EventDeeds.h"
#include "Logic/CGameLogic.h"
#include "Logic/CLogicStateManager.h"
#include "Logic/City/CBuildingDataManager.h"
#include "Logic/PlayerUser.h"
#include "Logic/Tip.h"
#include "Protocol/Account/AttributeMsg.h"
#include "Protocol/Account/PMCommandMsg.h"
#include "Protocol/Account/ServerNameMsg.h"
#include "Protocol/City/CityBuffMsg.h"
#include "Protocol/Map/MapMsg.h"

static constexpr int kVigourNotification = 10;

CUserManager::CUserManager() : INotifyMsgListioner(kVigourNotification) {}

void CUserManager::init()
{
    using Self = CUserManager;
    receive(
        &Self::onMainPlayerAttr, &Self::onMainPlayerAttrChange, &Self::onNameChange, &Self::onPlayerEffect,
        &Self::onPlayerExtraAttrChg, &Self::onPlayerExtraAttrInfo, &Self::onMainPlayerDetail,
        &Self::onOtherPlayerDetail, &Self::onMigrateCost, &Self::onSynServerInfo, &Self::onKingdomSetTimes,
        &Self::onPmReturn);
}

// Requests

void CUserManager::requestPlayerInfo(uint64_t playerId, int serverId) const
{
    send(CMSG_GET_OTHER_EXTRA_ATTRIBUTE{.playerId = playerId, .serverId = uint32_t(serverId)});
}

void CUserManager::requestPlayerQuietly(uint64_t playerId)
{
    if (std::exchange(m_state.quietly, playerId) == playerId) return; // he is asked for already
    send(CMSG_GET_OTHER_EXTRA_ATTRIBUTE{.playerId = playerId});
    const auto giveUp = [playerId] { // else the next look at him would be lost instead
        if (singleton().m_state.quietly == playerId) singleton().m_state.quietly = 0;
    };
    constexpr char kLook[] = "quiet-look";
    SSTimer::singleton().ReleaseDelayCallerByName(kLook);
    DelayCaller::callOnce(giveUp, SSTimer::kPatienceMs, kLook);
}

void CUserManager::requestSelfInfo() const
{
    send(CMSG_GET_MYSELF_EXTRA_ATTRIBUTE{});
    ownDetailsAsked();
}

void CUserManager::requestChgHead(int first, int second) const
{
    send(CMSG_CHANGE_AVATAR_REQUEST{.avatarParam1 = uint32_t(first), .avatarParam2 = uint32_t(second)});
}

void CUserManager::requestOldPlayerReward(int page) const
{
    send(CMSG_RECEIVE_OLD_PLAYER_REWARD{.rewardIndex = uint8_t(page)});
}

void CUserManager::requestChangeHeadIcon(int id) const
{
    if (id >= 0 && id != GetMainPlayer()->getValue(kAttrPortrait)) send(CMSG_CHANGE_LORD_HEAD{.headId = id});
}

void CUserManager::requestChangeChatBox(int id) const
{
    if (id >= 0 && id != GetMainPlayer()->getValue(kAttrChatBox)) send(CMSG_CHANGE_CHAT_BOX{.chatBoxId = id});
}

void CUserManager::requestChangeName(const std::string& name, Payment payment, int item) const
{
    send(CMSG_CHANGE_NAME_REQUEST{.costType = uint8_t(payment), .itemId = item, .newName = name});
}

void CUserManager::requestRankMigrateCost(int serverId)
{
    m_state.migration.reset();
    send(CMSG_MIGRATE_COST_REQUEST{.serverId = uint32_t(serverId)});
}

// Attributes

void CUserManager::onMainPlayerAttr(const CMSG_ATTRIBUTE_INFO& m)
{
    m_state.quietly = 0; // after a login nobody answers what was asked before
    const std::pair<int, int64_t> values[] = {
        {kAttrLordLevel, m.lordLevel},
        {kAttrLordExp, m.lordExp},
        {kAttrPortrait, m.headId},
        {kAttrPower, m.battlePower},
        {kAttrVigour, m.energy},
        {kAttrGold, m.gold},
        {kAttrBoundGold, m.boundGold},
        {kAttrWood, m.wood},
        {kAttrFood, m.food},
        {kAttrIron, m.ironMine},
        {kAttrSilver, m.silverMine},
        {kAttrKills, m.attribute13},
        {kAttrHonour, m.leagueHonor},
        {kAttrVipLevel, m.vipLevel},
        {kAttrVipPoints, m.vipPoints},
        {8, m.attribute8},
        {kAttrSteel, m.forgeMaterial},
        {kAttrChatBanEnd, m.chatBanEndTime},
        {kAttrOverlordTime, m.overlordTimes},
        {kAttrMap, m.battleMapType},
        {21, m.attribute21},
        {25, m.attribute25},
        {kAttrFigure, m.lordModelId},
        {kAttrChatBox, m.chatBoxId},
        {kAttrChampionPoints, m.championshipValue},
        {kAttrHuntEnd, m.huntEndTime},
        {kAttrPveMedals, m.pveMedals},
        {kAttrMallPoints, m.mallPoints},
        {kAttrChatBubble, m.chatBubbleId},
    };
    auto& player = *GetMainPlayer();
    const int mapBefore = int(player.getValue(kAttrMap));
    for (const auto& [attribute, value] : values)
        player.setValue(attribute, plausible(value));
    player.setName(m.name);
    player.setGM(m.gmFlag == 1);
    player.setSignature(m.signatureType, m.signature);
    player.setRegiesterTime(m.registerTime);
    SSTimer::singleton().initServerTime(m.serverTime);
    saveLoginDate(SSTimer::getServerTime());

    each([](IUserListener& listener) { listener.onMainPlayerAttrChange(kAttrAll); });
    const int map = m.battleMapType;
    if (CGameLogic::singleton().isGameState() && map != mapBefore)
        onAttribute(kAttrMap, mapBefore, map); // a war began or ended for him while the connection was away
    else if (map && SSTimer::getServerTime() < m.battleMapEndTime)
        battleMapEntered(map, false);
    DelayCaller::callOnce([] { AuthManager::singleton().showPostNotificationsPermissionNextDay(); }, 2000);
    onNotifyMessageChanged();
}

void CUserManager::onMainPlayerAttrChange(const CMSG_SYN_ATTRIBUTE_CHANGE& m)
{
    const int attribute = m.attributeNumber;
    if (attribute < 0 || attribute >= kAttrAll) return;
    const int64_t before = GetMainPlayer()->getValue(attribute), value = plausible(m.value);
    GetMainPlayer()->setValue(attribute, value);
    each([&](IUserListener& listener) { listener.onMainPlayerAttrChange(attribute); });
    each([&](IUserListener& listener) {
        listener.onMainPlayerAttrChange(attribute, before, value, m.changeType);
    });
    onAttribute(attribute, before, value);
}

void CUserManager::onAttribute(int attribute, int64_t before, int64_t now)
{
    if (now < before) tellDeed(134, attribute, before - now);
    switch (attribute) {
    case kAttrVigour:
        if (now > before) awaitNextVigour();
        return onNotifyMessageChanged();
    case kAttrGold:
        if (now < before) AFAppEvent::singleton().SpentCredit(before - now);
        return;
    case kAttrVipLevel: return vipLevelChanged(int(before), int(now));
    case kAttrMap:
        if (now == before) return;
        if (now == 1 || now == 2)
            battleMapEntered(int(now), true);
        else if (before == 1 || before == 2)
            battleMapLeft(int(before));
    }
}

void CUserManager::onPlayerExtraAttrChg(const CMSG_SYN_EXTRA_ATTRIBUTE_CHANGE& m)
{
    GetMainPlayer()->setExtraAttr(m.extraAttributeNumber, m.value);
    if (m.extraAttributeNumber == kExtraVigourEnd || m.extraAttributeNumber == kExtraHolyPlaceEnd)
        awaitRecovery(m.extraAttributeNumber);
    each([&](IUserListener& listener) { listener.onMainPlayerExtraAttr(m.extraAttributeNumber); });
}

void CUserManager::onPlayerExtraAttrInfo(const CMSG_EXTRA_ATTRIBUTE_INFO& m)
{
    for (const auto& [number, value] : m.extraAttributes)
        GetMainPlayer()->setExtraAttr(number, value);
    awaitRecovery(kExtraVigourEnd);
    awaitRecovery(kExtraHolyPlaceEnd);
    each([](IUserListener& listener) { listener.onMainPlayerExtraAttr(kExtraAll); });
}

void CUserManager::onPlayerEffect(const CMSG_EFFECT_INFO& m)
{
    constexpr int kAllFields = 150, kSilverMines = 154;
    const auto first = m.effects.lower_bound(kAllFields);
    if (first != m.effects.end() && first->first <= kSilverMines) buildings().keepHarvests();
    GetMainPlayer()->setEffectInfo(m.effects);
}

// Details and names

void CUserManager::onMainPlayerDetail(const CMSG_SYN_MYSELF_EXTRA_ATTRIBUTE& m)
{
    m_state.details = m;
    each([](IUserListener& listener) { listener.onMainPlayerDetail(); });
}

void CUserManager::onOtherPlayerDetail(const CMSG_SYN_OTHER_EXTRA_ATTRIBUTE& m)
{
    if (m.data.playerId && m.data.playerId == m_state.quietly) return void(m_state.quietly = 0);
    m_state.otherDetails = m.data;
    otherDetailsCame();
}

void CUserManager::setOtherAttrSingnature(const std::string& text, int type)
{
    m_state.otherDetails.signature = text;
    m_state.otherDetails.signatureType = uint8_t(type);
}

// The server also sends a name alone, with the same id: then the result is missing, and 0.
void CUserManager::onNameChange(const CMSG_CHANGE_NAME_RETURN& m)
{
    if (m.result == 0) GetMainPlayer()->setName(m.name);
    each([](IUserListener& listener) { listener.onMainPlayerNameChange(); });
}

// Kingdoms

void CUserManager::onMigrateCost(const CMSG_MIGRATE_COST_RETURN& m)
{
    m_state.migration = m;
    m_state.migration->migrateCost = std::max(0, m.migrateCost);
    if (!m.showTip) return;
    showTip({.textId = "pve_stage_point_tip"});
    migrationRefused();
}

void CUserManager::onSynServerInfo(const CMSG_SYNC_SERVER_INFO_LIST& m)
{
    const auto& hidden = CGameLogic::singleton().getShieldServer();
    const int reviewServer = CClientGlobalConfig::singleton().CheckServer.id;
    for (const SServerInfo& server : m.servers) {
        const int id = int(server.serverId);
        if (id != reviewServer && !std::ranges::count(hidden, id)) m_state.servers[id] = server;
    }
    raise("DOMINIONCASTLE_UPDATE");
}

const SServerInfo* CUserManager::getServerInfo(int serverId) const
{
    return lookUp(m_state.servers, serverId);
}

void CUserManager::onKingdomSetTimes(const CMSG_SYNC_SERVER_NAME_FLAG_SET_TIME& m)
{
    m_state.nameSetSec = m.nameSetTime;
    m_state.bannerSetSec = m.flagSetTime;
}

static int64_t secondsLeft(int64_t setSec, int Dominion_baseXml::Attributes::*coolDownSec)
{
    const auto* rules = Dominion_baseXml::singleton().getHeadByIndex(0);
    const int64_t sinceSec = SSTimer::getServerTime() - setSec;
    return rules && setSec && sinceSec > 0 ? std::max<int64_t>(0, rules->*coolDownSec - sinceSec) : 0;
}

int64_t CUserManager::getCanSetNameTime() const
{
    return secondsLeft(m_state.nameSetSec, &Dominion_baseXml::Attributes::NameTime);
}

int64_t CUserManager::getCanSetBannerTime() const
{
    return secondsLeft(m_state.bannerSetSec, &Dominion_baseXml::Attributes::BannerTime);
}

// The announcement shows a badge once a week, until it is opened.

bool CUserManager::saveLoginDate(int64_t sec)
{
    auto& store = KeyValueStore::singleton();
    const std::string dateKey = GetMainPlayer()->getKey("login-date");
    const std::string clickKey = GetMainPlayer()->getKey("announcement-click");
    const int today = int(sec / kDaySec);
    const bool isNewWeek = store.getInt(dateKey) + 6 < today;
    if (isNewWeek) {
        store.setInt(dateKey, today);
        store.setBool(clickKey, false);
    }
    m_state.showsAnnouncement = !store.getBool(clickKey);
    return isNewWeek;
}

void CUserManager::setIsShowAnnouncementTip(bool show)
{
    if (std::exchange(m_state.showsAnnouncement, show) == show) return;
    if (!show) KeyValueStore::singleton().setBool(GetMainPlayer()->getKey("announcement-click"), true);
    announcementTipChanged();
}

// What recovers step by step: vigour, and attacks on holy places. The server gives a step when the game says that its time
// is over, and tells the next end.

void CUserManager::awaitRecovery(int attribute)
{
    m_state.recoveries[attribute].await(
        GetMainPlayer()->getExtraAttr(attribute), [this, attribute] { recover(attribute); });
}

void CUserManager::awaitNextVigour() // unless the server has told when, or will: it may only tell of the step
{
    auto& player = *GetMainPlayer();
    const int64_t endSec = player.getExtraAttr(kExtraVigourEnd);
    if (!endSec || endSec > SSTimer::getServerTime()) return;
    player.setExtraAttr(kExtraVigourEnd, endSec + CGlobalConfig::singleton().VigourTime);
    awaitRecovery(kExtraVigourEnd);
}

void CUserManager::recover(int attribute)
{
    const auto& player = *GetMainPlayer();
    const bool isVigour = attribute == kExtraVigourEnd;
    const auto* holyPlaces = DominiondefendbaseXml::singleton().getCellByIndex(0);
    const int64_t most = isVigour ? CGlobalConfig::singleton().getMaxVigour()
        : holyPlaces              ? holyPlaces->max_attack
                                  : 0;
    if ((isVigour ? player.getValue(kAttrVigour) : player.getExtraAttr(kExtraHolyPlaceTimes)) >= most)
        m_state.recoveries.erase(attribute); // until the server tells another end
    else
        isVigour ? send(CMSG_ENERGY_CD_END{}) : send(CMSG_HOLY_PLACE_TIMES_CD_END{});
}

INotifyMsgListioner::Notifications CUserManager::getNotifications() const
{
    const auto& player = *GetMainPlayer();
    const auto& rules = CGlobalConfig::singleton();
    const int64_t missing = rules.getMaxVigour() - player.getValue(kAttrVigour);
    if (missing <= 0) return {};
    return {{.afterSec = player.getTimeSpeed(kEffectVigourSpeed, unsigned(missing * rules.VigourTime))}};
}

void CUserManager::onPmReturn(const CMSG_PM_EFFECT_RETURN& m)
{
    askPlayer({.text = fillText("nLordValue:{1};nHeroValue:{2}", {m.lordValue, m.heroValue})});
}

MADE_HERE(CUserManager);
