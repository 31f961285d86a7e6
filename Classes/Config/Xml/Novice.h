#pragma once
#include "Config/Records.h"
#include "Config/Table.h"

// The map of the tutorial shows scenes that exist only here. `Relative` positions count from the player's castle.
struct Novice_map_sceneXml : table::Table<Novice_map_sceneXml> { // `BGM` 0 plays the usual music
    static constexpr auto file = "xml/novice_map_scene.xml";
    ROW(Cell, (int) ID, (bool) UIVisible, (int) BGM, (bool) StopAudioOnEnter, (bool) MarchAudio);
};

// `BuildType`: 1 castle, 2 and 5 dominion, 3 camp, 4 invaders. With an `Action` it waits for the tutorial.
struct Novice_map_buildingsXml : table::Table<Novice_map_buildingsXml> {
    static constexpr auto file = "xml/novice_map_buildings.xml";
    ROW(Cell, (int) ID, (int) ObjectID, (int) BuildType, (string) CastleName, (IntPoint) Pos, (int) Level,
        (int) Status, (bool) Mine, (int) Action, (int) SceneID, (bool) Relative);
};

// Between two of these buildings. `LordName`: a text, or "MyLord" for the player's own name.
struct Novice_map_marchXml : table::Table<Novice_map_marchXml> {
    static constexpr auto file = "xml/novice_map_march.xml";
    ROW(Cell, (int) ID, (int) ObjectID, (int) Source, (int) Target, (int) Speed, (int) Type, (bool) Mine,
        (bool) Follow, (int) Status, (int) MoveTime, (string) LeagueShortName, (string) LordName,
        (bool) ArrowLineHide, (int) SceneID);
};

struct Novice_map_monsterXml : table::Table<Novice_map_monsterXml> { // always relative
    static constexpr auto file = "xml/novice_map_monster.xml";
    ROW(Cell, (int) ID, (int) ObjectID, (IntPoint) Pos, (int) Type, (int) Status, (int) Action, (int) SceneID,
        (bool) Relative);
};

struct Novice_holy_monsterXml : table::Table<Novice_holy_monsterXml> { // relative to the dominion `Type`
    static constexpr auto file = "xml/novice_holy_monster.xml";
    using Cell = Novice_map_monsterXml::Cell;
};

struct Novice_world_trendXml : table::Table<Novice_world_trendXml> { // battles in the news; times in seconds
    static constexpr auto file = "xml/novice_world_trend.xml";
    ROW(Cell, (int) ID, (int) Dominion, (int) AtkLeagueID, (string) AtkLeagueShort, (int) DefThirdForceTypeID,
        (int) DefLeagueID, (string) DefLeagueShort, (int) RemainingTime, (int) Buildup);
};

struct Novice_rewardXml : table::Table<Novice_rewardXml> { // for each day of the sign-in
    static constexpr auto file = "xml/novice_reward.xml";
    using CNOVICEREWARD = ItemCount;
    ROW(Cell, (int) ID, (Items<CNOVICEREWARD>) noviceReward);
};

struct OnlineXml : table::Table<OnlineXml> { // boxes for staying, from 1; `Time` in seconds
    static constexpr auto file = "xml/online.xml";
    ROW(Attributes, (int) ID, (int) Time, (IntPair) Drop, (Items<int>) DropItem, (int) BoxType);
    ROW(Cell, (int) Lv, (ItemCount) Item, (int) Eattribute);
    using Head = table::Group<Attributes, Cell>;
};
