#pragma once
#include <cstdint>
#include <string>

class Node;
class OffsetScrollView;
enum ChatChannel : uint8_t;

// What other screens want of the HUD. While there is none, nothing happens.
class HudCalls {
public:
    static void open(); // as the player left it
    static void close();
    static void setVisible(bool visible);
    static void showWayToCity();
    static void showWayToKingdom();
    static void cityScrolled(const OffsetScrollView& ground);
    static void makeRoomForRing(bool isOpen); // of a building's or a place's buttons
    static void closeQueues();
    static void flyItemGain(Node* from, int item); // into the bag
    static void flyResource(const Node& from, int attribute);
    static void flyNewPack(const std::string& picture, const Node& from); // to where it waits
    static void setChatChannel(ChatChannel channel);                      // whose lines it shows
};
