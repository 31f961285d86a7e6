/*
 * State of one story chapter and the small messages that change it: 2900 carries the chapter with
 * its flags and finished quests, and the others report single steps, several of them by their id
 * alone.
 */
#pragma once
#include "Protocol/Message.h"

// 2900-2907: the chapters of the story

struct CMSG_SYNC_PLOT_QUEST_INFO_NEW {
    uint16_t length = 0, id = 2900;
    uint8_t chapterId = 0;
    int32_t questFlags = 0;
    std::set<uint8_t> completedQuests; // indexes in the chapter
};
struct CMSG_PLOT_QUEST_COMPLETED_NEW {
    uint16_t length = 0, id = 2901;
    // An index without a chapter, so it means something only together with the current chapterId.
    uint8_t questIndex = 0;
};
struct CMSG_PLOT_QUEST_RECEIVE_AWARD_NEW {
    uint16_t length = 0, id = 2902;
    uint8_t chapterId = 0;
};
struct CMSG_PLOT_QUEST_CHANGE_FLAG_NEW {
    uint16_t length = 0, id = 2903;
    // These join the flags already held and don't replace them: 4 added to 1 gives 5.
    int32_t questFlags = 0; // to add
};
struct CMSG_PLOT_QUEST_UNLOCK {
    uint16_t length = 0, id = 2904;
    List1000<int32_t> unlockedIds;
};
struct CMSG_PLOT_QUEST_ATTACK_NPC {
    uint16_t length = 0, id = 2905;
};
struct CMSG_PLOT_QUEST_COLLECT {
    uint16_t length = 0, id = 2906;
};
struct CMSG_PLOT_QUEST_LEGUE_HELP {
    uint16_t length = 0, id = 2907;
};
