#include "Logic/UserDataDBManager.h"

#include "Engine/Core/Files.h"
#include "Engine/Core/Log.h"
#include "Logic/PlayerUser.h"

#include <sqlite3.h>

namespace {

enum TableType { kRedPoint = 1, kGroupChatCheck, kPveHeroes };

constexpr char kCreate[] =
    "create table if not exists RedPoint (playerID integer,tableType integer,redPointType integer,"
    "clickTime integer,UNIQUE(playerID,redPointType));"
    "create table if not exists GroupChatCheck (playerID integer,tableType integer,serverID integer,"
    "versionID integer,UNIQUE(playerID));"
    "create table if not exists PveHeroSelected (playerID integer,tableType integer,hero1 integer,"
    "hero2 integer,hero3 integer,hero4 integer,hero5 integer,UNIQUE(playerID));";

// The file is open only while it is used. What fails is logged, and the game goes on without it.
class Database {
public:
    Database()
    {
        const std::string path = Files::singleton().getWritablePath(UserDataDBManager::file);
        if (sqlite3_open(path.c_str(), &m_handle) != SQLITE_OK) report();
        sqlite3_busy_timeout(m_handle, 200);
    }
    ~Database() { sqlite3_close(m_handle); }
    void create()
    {
        if (sqlite3_exec(m_handle, kCreate, nullptr, nullptr, nullptr) != SQLITE_OK) report();
    }
    // The first row as numbers; none when there is no row.
    std::vector<int> run(const char* sql, const std::vector<int64_t>& values)
    {
        std::vector<int> row;
        sqlite3_stmt* statement = nullptr;
        if (sqlite3_prepare_v2(m_handle, sql, -1, &statement, nullptr) != SQLITE_OK) {
            report();
            return row;
        }
        for (size_t i = 0; i < values.size(); ++i)
            sqlite3_bind_int64(statement, int(i) + 1, values[i]);
        const int result = sqlite3_step(statement);
        for (int i = 0; result == SQLITE_ROW && i < sqlite3_column_count(statement); ++i)
            row.push_back(sqlite3_column_int(statement, i));
        if (result != SQLITE_ROW && result != SQLITE_DONE) report();
        sqlite3_finalize(statement);
        return row;
    }

private:
    void report() { logLine("%s: %s", UserDataDBManager::file, sqlite3_errmsg(m_handle)); }
    sqlite3* m_handle = nullptr;
};

int64_t account()
{
    return int64_t(GetMainPlayer()->getQoxID());
}

} // namespace

void UserDataDBManager::init()
{
    Database().create();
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
        const auto row = Database().run(
            "select clickTime from RedPoint where playerID=? and redPointType=?", {account(), dot.type});
        known[dot.type] = row.empty() ? dot.clickSec : row[0];
    }
    dot.clickSec = known[dot.type];
}

bool UserDataDBManager::setUserData(const RedPoint& dot)
{
    auto& known = state().redPoints;
    const int* before = lookUp(known, dot.type);
    if (before && *before == dot.clickSec) return false;
    known[dot.type] = dot.clickSec;
    Database().run("replace into RedPoint values(?,?,?,?)", {account(), kRedPoint, dot.type, dot.clickSec});
    return true;
}

void UserDataDBManager::getUserData(GroupChatCheck& check)
{
    const auto row =
        Database().run("select serverID,versionID from GroupChatCheck where playerID=?", {account()});
    if (!row.empty()) check = {row[0], row[1]};
}

bool UserDataDBManager::setUserData(const GroupChatCheck& check)
{
    Database().run(
        "replace into GroupChatCheck values(?,?,?,?)",
        {account(), kGroupChatCheck, check.serverId, check.versionId});
    return true;
}

void UserDataDBManager::getUserData(PveHeroes& heroes)
{
    auto& known = state().heroes;
    if (!known) {
        known = Database().run(
            "select hero1,hero2,hero3,hero4,hero5 from PveHeroSelected where playerID=?", {account()});
        std::erase_if(*known, [](int hero) { return hero < 1; });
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
    std::vector<int64_t> row = {account(), kPveHeroes};
    row.insert(row.end(), chosen.begin(), chosen.end());
    row.resize(2 + kMostHeroes);
    Database().run("replace into PveHeroSelected values(?,?,?,?,?,?,?)", row);
    state().heroes = chosen;
    return true;
}
