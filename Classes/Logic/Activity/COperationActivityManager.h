#pragma once
#include "Config/Xml/Camel.h"
#include "Engine/Core/Geometry.h"
#include "Logic/Activity/EventTimes.h"
#include "Logic/Activity/RewardSteps.h"
#include "Logic/Manager.h"
#include "Protocol/Events/OperationActivityMsg.h"
#include "Protocol/Map/MapBossMsg.h"
#include "Protocol/Map/MapMsg.h"

#include <array>

struct SLocateCamelCity { // a dominion that camels are driven to
    int cityId = 0;       // 0: none lies there; -1: the map ends
    int level = 0;        // 4: the main one
    std::string icon, nameTid;
    static constexpr int kMain = 4;
};

// Events in which the player and his league earn points on the kingdom map. In one of them camels walk over it, and the
// player drives them to certain dominions; in another one a giant stands in the way.
class COperationActivityManager final : public Manager<COperationActivityManager> {
public:
    static constexpr int kCamels = 1, kBoss = 2; // types of events
    Signal<> timesChanged, scoresChanged;
    Signal<const CMSG_BOSS_INFO_RETURN&> bossInfoCame;
    Signal<const std::vector<CamelPosInfo>&> camelsCame;
    Signal<Vec2> camelFound; // the nearest one, after a search

    void init();
    void OnGameReloaded() override { m_state = {}; }

    unsigned GetActivityId(int type) const; // 0: it is not announced
    bool IsOperationRuning(int type) const;
    int GetActivityType(unsigned event) const; // -1: it is none of these
    EventTimes::Round getRound(int type) const;
    const CamelXml::Head* getCamelRow() const; // how the camels look and what they are called; null: unknown

    // Points
    enum class Side { League = 1, Player };
    struct Point {
        int kind = 0;
        int64_t value = 0;
    };
    std::vector<Point> getPoints(int type, Side side) const; // of all that counts
    int64_t getOwnScore(int type) const;
    // the league's score, place and distances
    const CMSG_SYNC_OPERATION_ACTION& getLeagueScore(int type) const;
    RewardSteps getMarkAwardInfo(int type) const;
    static std::vector<int64_t> getMarks(int kind); // what each of its levels earns
    void request_QUERY_OPERATION_ACTION(int type);
    void requestBossInfo() const { send(CMSG_BOSS_INFO_REQUEST{}); }

    // What lies around a tile, by direction: the tags of the arrows around a camel.
    using Directions = std::array<SLocateCamelCity, 8>;
    static Directions GetNearestCamelCity(Vec2 tile);
    void requestCamels() const { send(CMSG_ALL_CAMELS_REQUEST{}); }
    void DoSearchCamel();
    void CheckProvinceMapNeedGuide() const; // once for each time that camels walk
    void request_DRIVE_CAMEL(
        const SCamelSyncInfoBase& camel, int direction, const std::vector<QueueHeroInfo>& heroes);

private:
    void onConfig(const CMSG_SYNC_OPERATION_ACTION_CONFIG& m);
    void onScores(const CMSG_SYNC_OPERATION_ACTION& m);
    void onCamels(const CMSG_ALL_CAMELS_RETURN& m);
    std::string tellArrival(const std::string& textId, const std::vector<std::string>& parts) const;
    void onBossPlace(const CMSG_BOSS_POS_RETURN& m);
    void onBossInfo(const CMSG_BOSS_INFO_RETURN& m) { bossInfoCame(m); }
    struct State {
        std::map<int, unsigned> events; // ids by type
        std::map<int, EventTimes> times;
        std::map<int, CMSG_SYNC_OPERATION_ACTION> scores;
        uint32_t camelArt = 11;
        uint32_t driven = 0; // the camel that the player drives: he looks for that one first
        bool isSearching = false;
    } m_state;
};

inline COperationActivityManager& operations()
{
    return COperationActivityManager::singleton();
}
