#pragma once
#include "Base/Database.h"
#include "Logic/Manager.h"

#include <map>
#include <optional>
#include <vector>

// What this device remembers for each account, in a database of its own: when red dots were tapped, which group chat was
// checked, whom the player last sent into a campaign battle.
class UserDataDBManager final : public Manager<UserDataDBManager> {
public:
    static constexpr auto file = "user_data.db";
    static constexpr size_t kMostHeroes = 5;
    void init();
    void OnGameReloaded() override { m_state = {}; }

    struct RedPoint {
        int type = 0, clickSec = 0; // when it was tapped
    };
    struct GroupChatCheck {
        int serverId = 0, versionId = 0;
    };
    using PveHeroes = std::vector<int>;
    // What is not stored stays as the caller has it. A red dot is found by its type.
    void getUserData(RedPoint& dot);
    void getUserData(GroupChatCheck& check);
    void getUserData(PveHeroes& heroes);
    // False: it is stored already.
    bool setUserData(const RedPoint& dot);
    bool setUserData(const GroupChatCheck& check);
    bool setUserData(const PveHeroes& heroes); // the first five count

private:
    struct State { // what the database says, for one account
        uint64_t account = 0;
        std::map<int, int> redPoints;
        std::optional<PveHeroes> heroes;
    };
    State& state();
    State m_state;
    Database m_db{file};
};
