#include "Logic/Chat/ChatFunction.h"

#include "Engine/Core/Json.h"

Json::Value parseChatFunction(const std::string& extension)
{
    if (extension.empty()) return {};
    Json::Value object = parseJson(extension);
    return object.isObject() && object["type"].isIntegral() ? object : Json::Value();
}

ChatFunction getChatFunction(const std::string& extension)
{
    return ChatFunction(numberOf(parseChatFunction(extension), "type"));
}

std::string textOf(const Json::Value& object, const char* key)
{
    return object.isObject() && object[key].isString() ? object[key].asString() : std::string();
}

int64_t numberOf(const Json::Value& object, const char* key)
{
    if (!object.isObject()) return 0;
    const Json::Value& value = object[key];
    if (value.isInt64()) return value.asInt64();
    return value.isUInt64() ? int64_t(value.asUInt64()) : 0;
}

static std::string write(ChatFunction kind, Json::Value object)
{
    object["type"] = int(kind);
    return writeJson(object) + '\n';
}

static Json::Value placeOf(int x, int y)
{
    Json::Value place(Json::objectValue);
    place["x"] = x, place["y"] = y;
    return place;
}

static Json::Value placeOf(int x, int y, int serverId)
{
    Json::Value place = placeOf(x, y);
    place["serverId"] = serverId;
    return place;
}

std::string createMoveToWorld(int x, int y, int serverId)
{
    return write(ChatFunction::MoveToWorld, placeOf(x, y, serverId));
}

std::string createJoinLeague(uint64_t leagueId, const std::string& leagueName)
{
    Json::Value league;
    league["leagueId"] = Json::UInt64(leagueId), league["name"] = leagueName;
    return write(ChatFunction::JoinLeague, league);
}

std::string createFavoriteShare(int x, int y, int serverId)
{
    return write(ChatFunction::Place, placeOf(x, y, serverId));
}

std::string createFavoriteShareCastle(int x, int y, int serverId, const std::string& name)
{
    Json::Value place = placeOf(x, y, serverId);
    place["name"] = name;
    return write(ChatFunction::Place, place);
}

std::string createFavoriteShareDominion(
    int x, int y, int serverId, const std::string& name, const std::string& tid)
{
    Json::Value place = placeOf(x, y, serverId);
    if (!name.empty()) place["name"] = name;
    place["tid"] = tid;
    return write(ChatFunction::Place, place);
}

std::string createAttackDominionMessage(int dominionId, const std::string& leagueName)
{
    Json::Value attack;
    attack["dominion_id"] = dominionId, attack["league_name"] = leagueName;
    return write(ChatFunction::AttackDominion, attack);
}

std::string createLeagueAttackMessage(const std::string& name)
{
    Json::Value attack;
    attack["name"] = name;
    return write(ChatFunction::LeagueAttack, attack);
}

std::string createRewardMessage(
    int x, int y, int serverId, const RewardedPlayer& from, const RewardedPlayer& to)
{
    Json::Value reward = placeOf(x, y, serverId);
    reward["leagueFrom"] = from.league, reward["playerFrom"] = from.name;
    reward["leagueTo"] = to.league, reward["playerTo"] = to.name;
    return write(ChatFunction::Reward, reward);
}

std::string createDiffNation(int level, int x, int y, ChatFunction kind, const std::string& nationName)
{
    Json::Value place = placeOf(x, y);
    place["lv"] = level, place["nationName"] = nationName;
    return write(kind, place);
}

std::string createAlienFightTip(int level, const std::string& nationName)
{
    Json::Value fight;
    fight["lv"] = level, fight["nationName"] = nationName;
    return write(ChatFunction::AlienFight, fight);
}

std::string createCallAnubisTip(int x, int y, const std::string& playerName, const std::string& anubisName)
{
    Json::Value call = placeOf(x, y);
    call["playerName"] = playerName, call["anubisName"] = anubisName;
    return write(ChatFunction::CallAnubis, call);
}

std::string createNeedHelp(int x, int y, int serverId)
{
    return write(ChatFunction::NeedHelp, placeOf(x, y, serverId));
}

static std::string keyOf(const char* key, bool isOther)
{
    return isOther ? std::string("Other") + key : key;
}

static void put(Json::Value& function, const MarryingChild& child, bool isOther = false)
{
    function[keyOf("PlayerID", isOther)] = Json::UInt64(child.playerId);
    function[keyOf("ChildID", isOther)] = Json::UInt64(child.childId);
    function[keyOf("OfficeLevel", isOther)] = child.officeLevel;
    function[keyOf("Head", isOther)] = child.head;
    function[keyOf("Name", isOther)] = child.name;
}

MarryingChild readMarryingChild(const Json::Value& function, bool isOther)
{
    const auto number = [&](const char* key) { return numberOf(function, keyOf(key, isOther).c_str()); };
    return {
        uint64_t(number("PlayerID")), uint64_t(number("ChildID")), uint8_t(number("OfficeLevel")),
        uint8_t(number("Head")), textOf(function, keyOf("Name", isOther).c_str())};
}

std::string createMarryObject(const MarryingChild& child)
{
    Json::Value request;
    put(request, child);
    return write(ChatFunction::MarryRequest, request);
}

std::string createMarryBless(const MarryingChild& child, const MarryingChild& other)
{
    Json::Value bless;
    put(bless, child), put(bless, other, true);
    return write(ChatFunction::MarryBless, bless);
}

std::string createDominionInfomationShare(DominionLatestType latest, const std::string& news, int dominionId)
{
    Json::Value share(Json::objectValue);
    if (latest == kDominionQuiet) {
        share["dominion_type"] = latest, share["dominion_id"] = dominionId;
        return write(ChatFunction::DominionNews, share);
    }
    const Json::Value told = parseJson(news);
    if (!told.isObject() || latest < kDominionWon || latest > kDominionQuiet)
        return write(ChatFunction::DominionNews, share);
    const auto copyText = [&](const char* key) { share[key] = textOf(told, key); };
    const auto copyNumber = [&](const char* key) { share[key] = Json::Int64(numberOf(told, key)); };
    share["dominion_type"] = latest;
    copyNumber("dominion_id");
    switch (latest) {
    case kDominionBuilt: copyText("league_name"), copyNumber("level"); break;
    case kDominionDecayed: copyNumber("level"), copyNumber("level_degrade"); break;
    default:
        copyText("battle_report_id"), copyText("attacker_league_name"), copyNumber("attacker_npc_league_id");
        if (latest != kDominionTaken) copyText("attacker_name");
        if (latest == kDominionWon || latest == kDominionLost) copyText("defender_league_name");
    }
    return write(ChatFunction::DominionNews, share);
}
