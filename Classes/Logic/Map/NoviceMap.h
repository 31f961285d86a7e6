#pragma once
#include "Config/XmlFile.h"

#include <cstdint>
#include <string>

// The stories of the tutorials on a kingdom map of their own: its castles, monsters and marches stand in tables, and come
// as if a server had told them. Row 0: all of the present scene.
struct NoviceMap {
    static void enter(int scene); // with all that belongs to it
    static void addConfigBuildings(int row);
    static void addConfigMarch(int row);
    static void addConfigMonster(int row);
    static void addConfigHolyMonster(int row);
    static void removeConfigMonster(int object);
    static void removeConfigMarch(int march);
    static void setConfigMarchStatus(int march, bool stands);
    static int getMusic();              // of the present scene, or the usual one of the map
    static bool isQuietAtFirst();       // entering the map ends all sounds, but in some scenes
    static bool isEnemy(int64_t march); // in a story; anywhere else nobody is
    static bool isWayHidden(const struct ModelMarchInfo& march);
    static bool isHeard(const struct ModelMarchInfo& march); // whoever it is
    static std::string getLordName(int64_t march);           // who leads it there; empty: nobody says

    // One told before the game begins: castles and dominions of a `Map` in "xml/storymap.xml".
    static void enterStory(int map);
    static void addStoryMarches(const table::Element& step); // its `march` children
};
