#pragma once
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

    int getRedPointTime(int type, int fallback = 0); // when it was tapped
    void setRedPointTime(int type, int sec);
    struct GroupChatCheck {
        int serverId = 0, versionId = 0;
    };
    std::optional<GroupChatCheck> getGroupChatCheck();
    void setGroupChatCheck(const GroupChatCheck& check);
    std::vector<int> getPveHeroes();
    void setPveHeroes(const std::vector<int>& heroes); // the first five count

private:
    struct State { // what the database says, for one account
        uint64_t account = 0;
        std::map<int, int> redPoints;
        std::optional<std::vector<int>> heroes;
    };
    State& state();
    State m_state;
};
