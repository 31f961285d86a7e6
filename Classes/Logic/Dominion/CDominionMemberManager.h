#pragma once
#include "Config/Dominion.h"
#include "Logic/CLogicStateManager.h"
#include "Logic/Manager.h"
#include "Logic/Pending.h"
#include "Protocol/League/LeagueElements.h"
#include "Protocol/Map/DominionMsg.h"

struct CMSG_DOMINION_ACTION_SET_SLAVE_RETURN;
struct CMSG_HOLY_PLACE_POS_RETURN;

// Who holds the posts of a dominion: those of the league's own by its members, those of others as they let one see. It
// grants and takes them. The player's own post has effects.
class CDominionMemberManager final : public Manager<CDominionMemberManager>, public ILogicState {
public:
    struct DominionSimpleInfo {
        int dominion = 0, officialCount = 0, heroCount = 0, heroLimit = 0;
        int state = 0; // of its war, as the time of a rally
        int64_t stateEndSec = 0;
    };
    struct Holder { // without a player the post is free
        uint64_t playerId = 0;
        std::string name;
        int headId = 0;
        int64_t power = 0; // 0: unknown
    };
    struct HolyPlaceOpenInfo {
        int64_t nextOpenAfter = 0; // seconds after the server's first day; 0: none is left
        int64_t secondsLeft = 0;   // of the holy war
        std::set<int> newestHolyIds;
    };
    enum PlaceType { Official = 1, Slave };

    Signal<int> simpleInfoCame, placesChanged; // of this dominion
    Signal<uint64_t> kingsCityCame;            // its posts were asked for: to look at, or for this slave
    Signal<> slaveRefused, postAnswered;       // the second one: somebody got or lost a post, or did not
    Signal<Vec2> holyPlaceFound;

    void init();
    void OnGameReloaded() override;
    int getType() const override { return 2; }
    void calculateState() override;

    void requestDominionSimple(int dominion) const;
    void requestDominionPlace(int dominion) const;
    void requestKingsCity(uint64_t slave = 0); // and shows it
    static int kingsCity();
    const DominionSimpleInfo& getDominionSimpleInfo() const { return m_state.simple; }
    int getCurDominionID() const { return m_state.dominion; }

    Holder getHolder(int dominion, const DominionPlace& place) const;
    int countOfficials(int dominion) const;
    // a free one can't be given before
    int64_t getCoolTimeByPlace(int dominion, const DominionPlace& place) const;
    bool mayGivePosts(int dominion) const;
    bool mayChain() const;                                      // others to the posts of shame
    void grantPlayer(int dominion, int place, uint64_t player); // he loses the post he had
    void dismissPlayer(int dominion, uint64_t player);
    void setSlave(int place, uint64_t player) const; // in the king's city; 0: sets him free

    void requestHolyPlacePos();
    HolyPlaceOpenInfo getHolyNewOpen() const;

private:
    void onMsgDominionInfo(const CMSG_SYNC_DOMINION_SIMPLE_BATTLE_INFO& m);
    void onMsgPlaceInfo(const CMSG_SYNC_DOMINION_OFFICIAL_INFO& m);
    void onMsgOfficeResult(const CMSG_SET_DOMINION_OFFICIAL_RESULT& m);
    void onMsgSlaveSetResult(const CMSG_DOMINION_ACTION_SET_SLAVE_RETURN& m);
    void onMsgHolyPlacePosReturn(const CMSG_HOLY_PLACE_POS_RETURN& m);
    void requestGrantPlace(int dominion, int place, uint64_t player);
    void synSelfPlace();
    struct State {
        DominionSimpleInfo simple;
        int dominion = 0; // whose posts came last
        std::map<int, uint64_t> officials;
        std::map<int, int64_t> coolTimes;
        std::map<int, Slave_Data> slaves;
        std::map<int, SOtherLeagueViewDominionOfficial> others;
        Pending kingsCity; // its posts are to be shown
        uint64_t nextSlave = 0;
        CMSG_SET_DOMINION_OFFICIAL lastGrant;
        std::pair<int, int> ownPost;
        int64_t lastHolySec = 0;
        int holyDominion = 0;
    } m_state;
};

inline CDominionMemberManager& posts()
{
    return CDominionMemberManager::singleton();
}
