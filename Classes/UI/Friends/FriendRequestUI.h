#pragma once
#include "UI/Foundation/IUniqueDialog.h"

struct SFriendRequest { // who is asked
    uint64_t playerId = 0;
    std::string name, league;
    int head = 0, castle = 0, language = 0;
};

// Asks another player to be a friend, with a few words.
class FriendRequestUI final : public UniqueDialog<FriendRequestUI, SFriendRequest> {
public:
    FriendRequestUI() : UniqueDialog({.layout = "ui/friends_make_friend.csb", .level = 12}) {}
    void bindController() override;
    void initData(const SFriendRequest& player) override;

private:
    void showLeft();
};
