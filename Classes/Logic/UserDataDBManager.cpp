#include "Logic/UserDataDBManager.h"

#include "Engine/Core/Files.h"
#include "Engine/Core/Log.h"
#include "Logic/PlayerUser.h"

#include <sqlite3.h>

namespace {

enum Table { RedPoint = 1, GroupChatCheck, PveHeroSelected }; // as the column tableType holds it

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

int UserDataDBManager::getRedPointTime(int type, int fallback)
{
    auto& known = state().redPoints;
    if (const int* sec = lookUp(known, type)) return *sec;
    const auto row = Database().run(
        "select clickTime from RedPoint where playerID=? and redPointType=?", {account(), type});
    return known[type] = row.empty() ? fallback : row[0];
}

void UserDataDBManager::setRedPointTime(int type, int sec)
{
    auto& known = state().redPoints;
    const int* before = lookUp(known, type);
    if (before && *before == sec) return;
    known[type] = sec;
    Database().run("replace into RedPoint values(?,?,?,?)", {account(), RedPoint, type, sec});
}

std::optional<UserDataDBManager::GroupChatCheck> UserDataDBManager::getGroupChatCheck()
{
    const auto row =
        Database().run("select serverID,versionID from GroupChatCheck where playerID=?", {account()});
    if (row.empty()) return std::nullopt;
    return GroupChatCheck{row[0], row[1]};
}

void UserDataDBManager::setGroupChatCheck(const GroupChatCheck& check)
{
    Database().run(
        "replace into GroupChatCheck values(?,?,?,?)",
        {account(), ::GroupChatCheck, check.serverId, check.versionId});
}

std::vector<int> UserDataDBManager::getPveHeroes()
{
    auto& heroes = state().heroes;
    if (!heroes) {
        heroes = Database().run(
            "select hero1,hero2,hero3,hero4,hero5 from PveHeroSelected where playerID=?", {account()});
        std::erase_if(*heroes, [](int hero) { return hero < 1; });
    }
    return *heroes;
}

void UserDataDBManager::setPveHeroes(const std::vector<int>& heroes)
{
    std::vector<int> chosen = heroes;
    chosen.resize(std::min(chosen.size(), kMostHeroes));
    if (getPveHeroes() == chosen) return;
    std::vector<int64_t> row = {account(), PveHeroSelected};
    row.insert(row.end(), chosen.begin(), chosen.end());
    row.resize(2 + kMostHeroes);
    Database().run("replace into PveHeroSelected values(?,?,?,?,?,?,?)", row);
    state().heroes = chosen;
}
