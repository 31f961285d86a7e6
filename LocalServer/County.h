#pragma once
#include "LocalServer/LocalServer.h"

// Who lives in Pennywold beside the player: on the map, in the chat, in the lists of the best.
struct County {
    struct League {
        int32_t id;
        const char *shortName, *name;
        int32_t flag;
    };
    struct Resident {
        int64_t id;
        const char* name;
        const League& league;
        int32_t head;
        int8_t vip;
        uint8_t castle; // its level; 0: he lives elsewhere
        uint16_t x, y;
    };
    static constexpr League kSpoons{501, "SPN", "The Crooked Spoon", 0x11}; // the player's
    static constexpr League kGrapes{502, "SRG", "The Sour Grapes", 0x24}, kNoLeague{0, "", ""},
        kDeepEnd{700, "DPE", "The Deep End", 0x86}; // of the other kingdom
    static constexpr Resident kMarrow{1002, "Auntie Marrow", kSpoons, 21, 4, 10, 626, 634},
        kButtons{1003, "Count Buttons", kSpoons, 15, 0, 9, 634, 634},
        kGrumbold{2001, "Baron Grumbold", kGrapes, 3, 6, 9, 652, 612},
        kNettle{1004, "Lady Nettle", kSpoons, 4, 1, 8, 626, 626},
        kPike{1005, "Old Pike", kSpoons, 19, 0, 7, 634, 626},
        kTansy{1006, "Tansy Two-Boots", kSpoons, 18, 0, 6, 630, 636},
        kDozewell{1007, "Sir Dozewell", kSpoons, 22, 2, 5, 622, 630},
        kFinch{1008, "Finch the New", kSpoons, 17, 0, 3, 638, 630},
        kZamir{2002, "زامر ابن الآبار السبع", kNoLeague, 15, 2, 0, 0, 0};
    static constexpr const Resident* kAll[] = {&kMarrow, &kButtons,  &kGrumbold, &kNettle, &kPike,
                                               &kTansy,  &kDozewell, &kFinch,    &kZamir};
    static constexpr Resident kDumpling{5001, "Duke Dumpling", kDeepEnd, 14, 0, 5, 622, 634},
        kWobble{5002, "Widow Wobble", kDeepEnd, 20, 0, 7, 626, 630},
        kSnore{5003, "Sir Snore", kDeepEnd, 22, 0, 9, 630, 626},
        kMustard{5004, "Old Mother Mustard", kDeepEnd, 21, 0, 10, 634, 622};
    static constexpr const Resident* kNextDoor[] = {
        &kDumpling, &kWobble, &kSnore, &kMustard}; // another kingdom
};
std::string playerName(LocalServer& server); // as the player calls himself now
int32_t playerHead(LocalServer& server);     // and his portrait
int32_t playerFigure(LocalServer& server);
std::pair<int32_t, int32_t> playerChatLook(LocalServer& server); // the frame and the bubble of his lines
int placeAmongLords(LocalServer& server, int ranking);           // 0: he is not in it
// a line of the chat may ask for a partner
void hearOfChildren(LocalServer& server, int channel, const std::string& extension);
void inviteWives(LocalServer& server); // who waits for a castle as high as it is now
void callStork(LocalServer& server, int mother, int favour, int games); // so many games with her so far
uint64_t whoSpeaksIn(LocalServer& server, int64_t group); // one of those he chats with there; 0: he is alone
uint64_t nextChatLine(LocalServer& server);               // the number of a line; they rise
void tellChat(LocalServer& server);                       // what was said on the map where the player is
std::vector<struct ChatHistory> linesOfEnvelopes(LocalServer& server); // that open those which are not over
