#include "Logic/UserDataDBManager.h"

#include "Engine/Core/MadeHere.h"
#include "Logic/PlayerUser.h"

namespace {

enum TableType { kRedPoint = 1, kGroupChatCheck, kPveHeroes };

constexpr char kCreate[] =
    "create table if not exists RedPoint (playerID integer,tableType integer,redPointType integer,"
    "clickTime integer,UNIQUE(playerID,redPointType));"
    "create table if not exists GroupChatCheck (playerID integer,tableType integer,serverID integer,"
    "versionID integer,UNIQUE(playerID));"
    "create table if not exists PveHeroSelected (playerID integer,tableType integer,hero1 integer,"
    "hero2 integer,hero3 integer,hero4 integer,hero5 integer,UNIQUE(playerID));";

int64_t account()
{
    return int64_t(GetMainPlayer()->getQoxID());
}

} // namespace

void UserDataDBManager::init()
{
    m_db.setSchema(kCreate);
}

UserDataDBManager::State& UserDataDBManager::state()
{
    const uint64_t present = GetMainPlayer()->getQoxID();
    if (m_state.account != present) m_state = {.account = present};
    return m_state;
}

void UserDataDBManager::getUserData(RedPoint& dot)
{
    auto& known = state().redPoints;
    if (!known.contains(dot.type)) {
        known[dot.type] = dot.clickSec;
        m_db.each(
            "select clickTime from RedPoint where playerID=? and redPointType=?",
            [&](const Database::Row& row) { known[dot.type] = int(row.number(0)); }, account(), dot.type);
    }
    dot.clickSec = known[dot.type];
}

bool UserDataDBManager::setUserData(const RedPoint& dot)
{
    auto& known = state().redPoints;
    const int* before = lookUp(known, dot.type);
    if (before && *before == dot.clickSec) return false;
    known[dot.type] = dot.clickSec;
    m_db.run("replace into RedPoint values(?,?,?,?)", account(), kRedPoint, dot.type, dot.clickSec);
    return true;
}

void UserDataDBManager::getUserData(GroupChatCheck& check)
{
    m_db.each(
        "select serverID,versionID from GroupChatCheck where playerID=?",
        [&](const Database::Row& row) {
            check = {int(row.number(0)), int(row.number(1))};
        },
        account());
}

bool UserDataDBManager::setUserData(const GroupChatCheck& check)
{
    m_db.run(
        "replace into GroupChatCheck values(?,?,?,?)", account(), kGroupChatCheck, check.serverId,
        check.versionId);
    return true;
}

void UserDataDBManager::getUserData(PveHeroes& heroes)
{
    auto& known = state().heroes;
    if (!known) {
        known.emplace();
        m_db.each(
            "select hero1,hero2,hero3,hero4,hero5 from PveHeroSelected where playerID=?",
            [&](const Database::Row& row) {
                for (int i = 0; i < int(kMostHeroes); ++i)
                    if (row.number(i) > 0) known->push_back(int(row.number(i)));
            },
            account());
    }
    if (!known->empty()) heroes = *known;
}

bool UserDataDBManager::setUserData(const PveHeroes& heroes)
{
    PveHeroes chosen = heroes, before;
    chosen.resize(std::min(chosen.size(), kMostHeroes));
    std::erase_if(chosen, [](int hero) { return hero < 1; });
    getUserData(before);
    if (before == chosen) return false;
    PveHeroes row = chosen;
    row.resize(kMostHeroes);
    m_db.run(
        "replace into PveHeroSelected values(?,?,?,?,?,?,?)", account(), kPveHeroes, row[0], row[1], row[2],
        row[3], row[4]);
    state().heroes = chosen;
    return true;
}

MADE_HERE(UserDataDBManager);
