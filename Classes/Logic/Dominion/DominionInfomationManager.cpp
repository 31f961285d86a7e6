#include "Logic/Dominion/DominionInfomationManager.h"

#include "Base/Json.h"
#include "Config/Global.h"
#include "Engine/Core/Json.h"
#include "Engine/Core/MadeHere.h"
#include "Logic/Chat/ChatFunction.h"
#include "Logic/Chat/ChatManager.h"
#include "Logic/Tip.h"
#include "Protocol/Social/ChatMsg.h"
#include "Protocol/Wars/EmperorWarMsg.h"

void DominionInfomationManager::init()
{
    using Self = DominionInfomationManager;
    receive(&Self::onNews, &Self::onRecords, &Self::onShareWait);
}

void DominionInfomationManager::reqDominionInfomaion(int dominion)
{
    m_state.dominion = dominion;
    send(CMSG_DOMINION_LATEST_REQUEST{.dominionId = int16_t(dominion)});
}

void DominionInfomationManager::reqWORLD_BATTLE_DOMINION_RECORD(int dominion)
{
    m_state.dominion = dominion;
    send(CMSG_WORLD_BATTLE_DOMINION_RECORD_REQUEST{.dominionId = uint32_t(dominion)});
}

void DominionInfomationManager::onNews(const CMSG_DOMINION_LATEST_RETURN& m)
{
    m_state.news = m.entries;
    newsCame();
}

void DominionInfomationManager::onRecords(const CMSG_WORLD_BATTLE_DOMINION_RECORD_RETURN& m)
{
    constexpr int kLostBattle = 12;
    m_state.news.clear();
    for (const std::string& text : m.records) {
        const Json::Value value = parseJson(text);
        if (!value.isObject()) continue;
        const base::JsonReader json(value);
        int type = 0;
        int64_t time = 0;
        std::string defender;
        READ_JSON(json, type, time);
        json.readObject("defender_league_name", defender);
        const DominionLatestType kind = defender.empty() ? kDominionCaptured
            : type == kLostBattle                        ? kDominionLost
                                                         : kDominionWon;
        m_state.news.push_back({.newsTime = time, .newsKind = uint8_t(kind), .details = text});
    }
    newsCame();
}

// Sharing

int64_t* DominionInfomationManager::deadlineOf(int channel)
{
    constexpr int kWorld[] = {1, 6, 7}, kLeague[] = {2, 8};
    if (std::ranges::count(kWorld, channel)) return &m_state.kingdomShareSec;
    return std::ranges::count(kLeague, channel) ? &m_state.leagueShareSec : nullptr;
}

void DominionInfomationManager::setSpeekTimeLimit(int channel)
{
    const auto& wait = CGlobalConfig::singleton().ShareCd;
    int64_t* deadline = deadlineOf(channel);
    if (!deadline) return;
    const bool isLeague = deadline == &m_state.leagueShareSec;
    *deadline = SSTimer::getTimeCountSEC() + (isLeague ? wait.share_union_cd : wait.share_kingdom_cd);
}

int64_t DominionInfomationManager::getTalkLeftTime(int channel) const
{
    const int64_t* deadline = const_cast<DominionInfomationManager*>(this)->deadlineOf(channel);
    return deadline ? std::max<int64_t>(0, *deadline - SSTimer::getTimeCountSEC()) : 0;
}

bool DominionInfomationManager::share(int channel, const std::string& extension)
{
    if (const int64_t left = getTalkLeftTime(channel)) {
        showTip({.textId = "speak_interva_tips", .values = {std::to_string(left)}});
        return false;
    }
    if (!ChatManager::singleton().sendChatMessage(ChatChannel(channel), "", 0, 0, extension)) return false;
    setSpeekTimeLimit(channel);
    return true;
}

void DominionInfomationManager::onShareWait(const CMSG_CHAT_SHARE_CD& m)
{
    m_state.kingdomShareSec = SSTimer::getTimeCountSEC() + m.worldSeconds;
    m_state.leagueShareSec = SSTimer::getTimeCountSEC() + m.leagueSeconds;
}

MADE_HERE(DominionInfomationManager);
