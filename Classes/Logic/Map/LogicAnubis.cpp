#include "Logic/Map/LogicAnubis.h"

#include "Base/SSString.h"
#include "Config/Global.h"
#include "Config/Text.h"
#include "Config/Xml/Boss.h"
#include "Config/Xml/Invasion.h"
#include "Engine/Core/MadeHere.h"
#include "Logic/Activity/CActivityManager.h"
#include "Logic/Bag/ItemManager.h"
#include "Logic/Chat/ChatFunction.h"
#include "Logic/Chat/ChatManager.h"
#include "Logic/Map/KingdomMap.h"
#include "Logic/Map/MapFriends.h"
#include "Logic/PlayerUser.h"
#include "Logic/Tip.h"
#include "Protocol/Account/ExtraAttributeMsg.h"
#include "Protocol/League/LeagueBossMsg.h"

#include <algorithm>

static const AnubisXml::Head* bossRow(int type)
{
    return AnubisXml::singleton().getHeadByKey(type);
}

void LogicAnubis::init()
{
    receive(&LogicAnubis::onUsed, &LogicAnubis::onSchedule, &LogicAnubis::onBought);
}

bool LogicAnubis::isAnubisActivity(unsigned event)
{
    const auto heads = AnubisXml::singleton().getDataArr();
    return event &&
        std::ranges::any_of(heads, [&](auto* head) { return unsigned(head->ActivityID) == event; });
}

int LogicAnubis::getAnubisTypeByAnubisId(int64_t boss)
{
    int type = 0;
    for (const auto* head : AnubisXml::singleton().getDataArr())
        for (const auto* cell : head->getDataArr())
            if (cell->ID == boss) type = head->typeID;
    return type;
}

bool LogicAnubis::isValid(int type)
{
    const auto* row = bossRow(type);
    if (!row || !row->ActivityID) return row;
    return CActivityManager::singleton().getRound(unsigned(row->ActivityID)).isRunning();
}

std::vector<SAnubisItemMeta> LogicAnubis::getAlreadyItems()
{
    std::vector<SAnubisItemMeta> items;
    for (const auto* row : AnubisXml::singleton().getDataArr()) {
        const int owned = ItemManager::singleton().getItemCount(row->callitem.id);
        if (owned > 0 && isValid(row->typeID))
            items.push_back({row->typeID, row->callitem.id, owned, row->cost});
    }
    std::ranges::sort(items, std::greater(), &SAnubisItemMeta::typeId);
    return items;
}

int LogicAnubis::getMaxAtkNum(int type)
{
    const auto* row = bossRow(type);
    return row ? row->MaxNum : 0;
}

int LogicAnubis::getLeftAtkNum(int type)
{
    const auto* row = bossRow(type);
    if (!row) return 0;
    const KingdomMap& map = KingdomMap::singleton();
    const auto isMeant = [&](int64_t boss, int x, int y) { // one of this type; unless told, it is looked for
        const MapObject* there = boss ? nullptr : map.getObject(x, y);
        const auto* seen = there ? there->as<SAlienSyncInfoBase>() : nullptr;
        if (seen) boss = seen->invasionId;
        return !boss || getAnubisTypeByAnubisId(boss) == type;
    };
    std::map<int, bool> queues; // on their way, or waiting for others; true: for one of this type
    for (const auto& [id, march] : map.getOwnerMarches()) {
        std::vector<int64_t> told; // target, ..., boss
        SSString::splitTo(march.marchParam, told, ',');
        const bool attacks =
            march.marchType == kMarchAnubisRally || march.marchType == kMarchAnubisRallyAttack;
        if (attacks)
            queues.emplace(
                march.queueId, isMeant(told.size() > 2 ? told[2] : 0, march.destTileX, march.destTileY));
    }
    for (const auto& rally : map.getBuildups())
        if (rally.marchKind() == kMarchAnubisRally)
            queues.emplace(rally.buildupWord, isMeant(rally.boss, rally.targetX, rally.targetY));
    const int64_t used = GetMainPlayer()->getExtraAttr(row->ExtraAttribute) +
        std::ranges::count(queues, true, [](const auto& queue) { return queue.second; });
    return int(std::clamp<int64_t>(row->MaxNum - used, 0, row->MaxNum));
}

void LogicAnubis::requestUseAnubisItem(int item, int x, int y) const
{
    for (const auto* row : AnubisXml::singleton().getDataArr())
        if (row->callitem.id == item && !isValid(row->typeID)) return showTip({.textId = "nothing_paid"});
    if (!MapFriends::isInLeague()) return showTip({.textId = "war_tips_text1"}); // only a rally can attack it
    send(CMSG_LEAGUE_BOSS_ITEM_USE_REQUEST{
        .itemId = uint32_t(item), .posX = uint16_t(x), .posY = uint16_t(y)});
}

bool LogicAnubis::isNewAnubis(int x, int y, bool forget)
{
    auto& spots = m_state.summonedSpots;
    return forget ? spots.erase({x, y}) > 0 : spots.contains({x, y});
}

void LogicAnubis::onUsed(const CMSG_LEAGUE_BOSS_ITEM_USE_RETURN& m)
{
    m_state.summonedSpots.insert({m.posX, m.posY});
    const auto* boss = InvasionXml::singleton().getCellByKey(int(m.bossKey));
    ChatManager::singleton().sendChatFunction( // the league comes along
        eCC_League, createCallAnubisTip(m.posX, m.posY, GetMainPlayer()->getName(), boss ? boss->Name : ""));
}

void LogicAnubis::onSchedule(const CMSG_SYNC_LEAGUE_BOSS_ACTION_CONFIG& m)
{
    for (const auto* row : AnubisXml::singleton().getDataArr())
        if (std::ranges::none_of(m.actions, [&](const auto& action) {
                return bossRow(int(action.bossId)) &&
                    bossRow(int(action.bossId))->ActivityID == row->ActivityID;
            }))
            CActivityManager::singleton().deleteAction(unsigned(row->ActivityID)); // it comes no more
    for (const SLeagueBossAction& action : m.actions) {
        const auto* row = bossRow(int(action.bossId));
        if (!row || !row->ActivityID) continue;
        CActivityManager::singleton().insertAction(
            {.activityId = uint32_t(row->ActivityID),
             .firstRoundTime = int64_t(action.beginTime),
             .endTime = int64_t(action.endTime),
             .roundDuration = action.openDuration,
             .roundInterval = action.closedDuration,
             .startNoticeMinutes = {5, 0},
             .endNoticeMinutes = {5, 0}});
    }
}

int LogicAnubis::getAlienLeftTimes()
{
    constexpr int kExtraAttacks = 71; // that were rewarded today
    std::set<int> queues;             // on their way, or waiting for others
    for (const auto& [id, march] : KingdomMap::singleton().getOwnerMarches())
        if (isOneOf(march.marchType, {kMarchInvaderRally, kMarchInvaderRallyAttack}))
            queues.insert(march.queueId);
    for (const auto& rally : KingdomMap::singleton().getBuildups())
        if (rally.marchKind() == kMarchInvaderRally && rally.job().secondsLeft() > 0)
            queues.insert(rally.buildupWord);
    const int64_t used = GetMainPlayer()->getExtraAttr(kExtraAttacks) + int64_t(queues.size());
    return int(std::max<int64_t>(0, CGlobalConfig::singleton().invasion.numbertimes - used));
}

void LogicAnubis::requestBuyAlienTimes() const
{
    send(CMSG_BUY_ALIEN_REWARD_TIMES_REQUEST{});
}

void LogicAnubis::onBought(const CMSG_BUY_ALIEN_REWARD_TIMES_RETURN& m)
{
    if (m.result) return;
    showTip({.textId = "warfare_buy_success"});
    rewardedAttackBought();
}

MADE_HERE(LogicAnubis);
