#pragma once
#include "Logic/Manager.h"
#include "Protocol/Map/DominionMsg.h"

struct CMSG_WORLD_BATTLE_DOMINION_RECORD_RETURN;
struct CMSG_CHAT_SHARE_CD;

// What has happened to a dominion lately, and when the player may share such news again.
class DominionInfomationManager final : public Manager<DominionInfomationManager> {
public:
    Signal<> newsCame;

    void init();
    void OnGameReloaded() override { m_state = {}; }
    void reqDominionInfomaion(int dominion);
    void reqWORLD_BATTLE_DOMINION_RECORD(int dominion); // on the map where servers fight
    const std::vector<DominionLatestInfo>& getDominionInfo() const { return m_state.news; }
    int getDominionId() const { return m_state.dominion; }

    bool share(int chatChannel, const std::string& extension); // false: not yet again, and he was told
    int64_t getTalkLeftTime(int chatChannel) const;            // seconds

private:
    void setSpeekTimeLimit(int chatChannel); // he has shared something there
    int64_t* deadlineOf(int chatChannel);    // null: it has none
    void onNews(const CMSG_DOMINION_LATEST_RETURN& m);
    void onRecords(const CMSG_WORLD_BATTLE_DOMINION_RECORD_RETURN& m);
    void onShareWait(const CMSG_CHAT_SHARE_CD& m);
    struct State {
        std::vector<DominionLatestInfo> news;
        int dominion = 0;
        int64_t kingdomShareSec = 0, leagueShareSec = 0; // by SSTimer::getTimeCountSEC
    } m_state;
};
