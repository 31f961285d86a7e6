#pragma once
#include "Config/Records.h"
#include "Config/Table.h"

// The maps of the city (type 0) and of scene battles. `mapMode`: 1 pictures of CityBigMapXml, 2 a tiled map.
struct NewMapPathXml : table::Table<NewMapPathXml> { // values on the root element: ->root.zoom.upper
    static constexpr auto file = "xml/newMapPath.xml";
    ROW(Zoom, (float) upper, (float) lower, (float) initial);
    ROW(Root, (Zoom) zoom);
    ROW(Cell, (int) mapType, (int) mapMode, (string) resPath, (string) name, (int) EdgeSpace,
        (string) barrierPath);
    Root root;
};

// What stands on a map. A battle changes these objects: it works on a copy that it takes at its beginning.
// `attrib`: 1 the attacker's, 2 the defender's; `pos` and `area` in cells of the grid.
struct NewMapObjXml : table::Table<NewMapObjXml> {
    static constexpr auto file = "xml/newMapObj.xml";
    ROW(Size, (int) width, (int) height);
    ROW(Attributes, (int) mapType);
    ROW(Cell, (int) Id, (int) objType, (int) attrib, (IntPoint) pos, (Size) area, (int) eventId);
    using Head = table::Group<Attributes, Cell>;
};

struct NewMapModelXml : table::Table<NewMapModelXml> { // by `objType`; `ModeId` 0 shows nothing
    static constexpr auto file = "xml/newMapModel.xml";
    using Size = NewMapObjXml::Size;
    ROW(Cell, (int) type, (string) Name, (Size) gridSize, (bool) isBarrier, (string) ImgName, (int) ModeId,
        (FloatPair) hpPos, (FloatPair) modePos, (FloatPair) boundingPos, (float) boundingRadius);
};

struct NewMapTroopIconXml : table::Table<NewMapTroopIconXml> { // faces of the computer's heroes
    static constexpr auto file = "xml/newMapTroopIcon.xml";
    ROW(Cell, (int) TroopIconId, (string) TroopIcon, (string) TroopIconRound);
};

// Scripts of a battle. `EventType`: kind of the condition and its arguments; `Actions`: likewise, one after the other.
struct NewMapEventXml : table::Table<NewMapEventXml> {
    static constexpr auto file = "xml/newMapEvent.xml";
    ROW(Attributes, (int) EventId, (Items<int>) EventType);
    ROW(Cell, (int) ActionsID, (Items<int>) Actions);
    using Head = table::Group<Attributes, Cell>;
};

struct NewMapEventUnitXml : table::Table<NewMapEventUnitXml> { // troops that an event creates
    static constexpr auto file = "xml/newMapEventUnit.xml";
    ROW(CMONSTER, (int) heroId, (int) troopIconId, (int) heroLevel, (int) heroGrade, (int) soldierId,
        (int) soldierCount, (int) seventh);
    ROW(Cell, (int) EventUnitId, (Items<CMONSTER>) Monster, (Items<int>) effects, (int) SkillSoldiers);
};

// A line of a story within a battle. An animation, a layout and its name there, may play before it, or stay with it
// and the steps after it.
struct NewMapEventStoryXml : table::Table<NewMapEventStoryXml> {
    static constexpr auto file = "xml/newMapEventStory.xml";
    ROW(Cell, (int) EventStoryId, (string) EventStoryImage, (string) EventStoryNameTid,
        (string) EventStoryTid, (string) EventStoryAnim, (string) EventStoryAnimName,
        (int) EventStoryAnimSteps);
};

struct NewMapEventImageXml : table::Table<NewMapEventImageXml> {
    static constexpr auto file = "xml/newMapEventImage.xml";
    ROW(Cell, (int) EventImageId, (int) EventImage, (int) EventImageTid);
};
