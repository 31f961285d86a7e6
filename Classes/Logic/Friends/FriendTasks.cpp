// What tasks ask about friends.
#include "Logic/Friends/FriendsManager.h"
#include "Logic/Task/TaskCount.h"

static const TaskCount s_friends(
    128, [](int) { return int64_t(FriendsManager::singleton().getNumOfFriends()); },
    [](TaskCounts& counts) { counts.follow(FriendsManager::singleton().friendsChanged); });
