#pragma once
#include <json/value.h>

#include <cstdint>
#include <string>

// A chat line may be more than words: a place, a mail, news of the league, a proposal. Then it carries a small JSON object
// with its kind, "type", and what belongs to it. The numbers and keys are known to the server and to other versions.
enum class ChatFunction {
    None,
    MoveToWorld,
    JoinLeague,
    Place,
    Mail,
    AttackDominion,
    DominionNews,
    LeagueAttack,
    LeagueInvitation,
    DominionWar,
    ThirdForce,
    DominionWon,
    DominionLost,
    Appointment,
    AskToJoin = 15,
    DominionLeft = 17,
    RedEnvelope,
    Reward,
    DiffNation,
    AlienFight,
    BossKilled = 23,
    Boss,
    Camel,
    Anubis,
    MarryRequest,
    MarryBless,
    CallAnubis,
    AnubisNotice,
    NeedHelp,
};

// Of what a line carries. Null, and None: it is no such object.
Json::Value parseChatFunction(const std::string& extension);
ChatFunction getChatFunction(const std::string& extension);

// What the player's own lines carry.
std::string createMoveToWorld(int x, int y, int serverId);
std::string createJoinLeague(uint64_t leagueId, const std::string& leagueName);
std::string createFavoriteShare(int x, int y, int serverId);
std::string createFavoriteShareCastle(int x, int y, int serverId, const std::string& name);
std::string createFavoriteShareDominion(
    int x, int y, int serverId, const std::string& name, const std::string& tid);
std::string createAttackDominionMessage(int dominionId, const std::string& leagueName);
std::string createLeagueAttackMessage(const std::string& name);
struct RewardedPlayer {
    std::string league, name;
};
std::string createRewardMessage(
    int x, int y, int serverId, const RewardedPlayer& from, const RewardedPlayer& to);
// Of a place on the map with its level: a nation's, a boss's, a camel's or Anubis's. The name is a text id.
std::string createDiffNation(int level, int x, int y, ChatFunction kind, const std::string& nationName);
std::string createAlienFightTip(int level, const std::string& nationName);
std::string createCallAnubisTip(int x, int y, const std::string& playerName, const std::string& anubisName);
std::string createNeedHelp(int x, int y, int serverId);

struct MarryingChild {
    uint64_t playerId = 0, childId = 0;
    uint8_t officeLevel = 0, head = 0;
    std::string name;
};
std::string createMarryObject(const MarryingChild& child);
std::string createMarryBless(const MarryingChild& child, const MarryingChild& other);
MarryingChild readMarryingChild(const Json::Value& function, bool isOther = false);

enum DominionLatestType { // news of a dominion
    kDominionWon = 1,
    kDominionTaken,
    kDominionLost,
    kDominionCaptured,
    kDominionBuilt,
    kDominionDecayed,
    kDominionQuiet,
};
// The news as their own JSON tells them; of a quiet dominion only the id counts.
std::string createDominionInfomationShare(
    DominionLatestType latest, const std::string& news, int dominionId = 0);

// Numbers and texts of such an object. What is missing or of another kind is 0 or empty.
std::string textOf(const Json::Value& object, const char* key);
int64_t numberOf(const Json::Value& object, const char* key);
