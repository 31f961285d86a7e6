#pragma once
#include <cstdint>
#include <functional>
#include <string>

struct MapObject;
struct MapSquare;
struct ModelMarchInfo;
struct Vec2;

// Questions about the map that menus and items ask before the player acts.
struct MapRules {
    // His castle stands in his own kingdom, and that is what he looks at: no war, no other kingdom's map, no story.
    // KingdomMap::isSelfServer() is also true on the map of a war, as soon as his castle stands there.
    static bool isAtHome();
    using IsBlocked = std::function<bool(int x, int y)>;
    static void setGround(IsBlocked isBlocked); // water and mountains, of the map that is shown
    static bool checkPlacable(int x, int y);    // nothing stands on the tile, and something could
    static bool checkBlackBlock(int x, int y);  // nobody may take it; only the own kingdom has such land
    static bool checkAreaBlackBlock(const MapSquare& area);
    static constexpr int kThrone = 600;  // its tile, in both directions
    static bool seesThrone(Vec2 centre); // it is large: whoever looks near it must be told of it, too
    // seconds until the holy place opens; 0: it is open, or is none
    static int64_t OpenHolyTime(int dominion);
    static bool isFoughtOver(const MapObject& target, const ModelMarchInfo& march); // when it arrives there
    static int findNearestDominion(int level = 0, bool attackable = false); // to the castle; 0: there is none
    static bool isShowCrossAttack(); // players of the kingdom that is shown may be attacked from afar
    static bool isInBuildUpAttack();
    // In days; 0: as long as a new kingdom is closed to those of others.
    static std::string FormatMigrateServerTime(int64_t seconds = 0);
    static bool checkAndNoticeShieldUse(); // whether he may use a shield; tells why not
};
