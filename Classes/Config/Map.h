/*
 * Declares the settings of the client's map, the map of servers, the kingdoms' neighbours and the
 * harbours. Each config names its XML file, fills its maps in loadData and hands out pointers into
 * them, which are null for an unknown key. As std::map does not move its entries, such a pointer
 * holds for as long as its entry exists. Getters that return a value have a fallback instead.
 */
#pragma once
#include "Base/LookUp.h"
#include "Config/GameConfigManager.h"
#include "Config/Records.h"
#include "Engine/Core/Geometry.h"

#include <map>

// How the world map looks: its menus, castles, march lines and markers.
ROW(ClientMapOperateInfo, (int) type, (string) tid, (string) icon_path);
// Keyed by lv, so a castle level must have its own row to get a model.
ROW(ClientMapCastleInfo, (int) lv, (int) model);
// Serves both march_line and march_buff, which are kept in separate maps because their types may
// overlap.
ROW(ClientMapColorInfo, (int) type, (Color, 0, 0, 0) colour);
class CClientMapConfig final : public BaseConfig<CClientMapConfig> {
public:
    static constexpr auto file = "resource/xml/map_client.xml";
    void loadData();
    float zoom[4] = {1.4f, 1.2f, 0.8f, 0.6f}; // the ground's; the view's two limits; unused

    const ClientMapOperateInfo* getOperateInfo(int operation) const
    {
        return lookUp(m_operations, operation);
    }
    const ClientMapCastleInfo* getCastleInfo(int castleLevel) const { return lookUp(m_castles, castleLevel); }
    const ClientMapColorInfo* getMarchLineColorInfo(int kind) const { return lookUp(m_marchLines, kind); }
    // From march_buff, whose green and blue loadData exchanges after reading.
    const ClientMapColorInfo* getMarchStatInfo(int kind) const { return lookUp(m_marchStates, kind); }
    int getMarchModelID(int marchKind) const; // 0: none
    // Looks up march_model directly by its type; 0 if there is no such row.
    int getCamelMarchModelID(int slot) const;
    // The `lineup` text of a fight_line row, returned as a copy; empty for an unknown kind.
    std::string getMarchLine(int kind) const;
    const std::string* getMarchIcon(int kind) const { return lookUp(m_queueIcons, kind); }
    // From march_queue_type, whereas getMarchIcon reads march_queue_icon.
    const std::string* getMarchOperationIcon(int operation) const
    {
        return lookUp(m_operationIcons, operation);
    }

private:
    std::map<int, ClientMapOperateInfo> m_operations;
    std::map<int, ClientMapCastleInfo> m_castles;
    std::map<int, ClientMapColorInfo> m_marchLines, m_marchStates;
    // From slot to model; getMarchModelID turns a march kind into the slot.
    std::map<int, int> m_marchModels;
    // Texts by type, from fight_line, march_queue_icon and march_queue_type in this order.
    std::map<int, std::string> m_fightLines, m_queueIcons, m_operationIcons;
};

// The map of all servers: pages of slots that repeat.
ROW(ServerMapDisplay, (float) for_scal_max, (float) for_scal_min, (float) for_scal_start,
    (float) attack_icon_scal, (float) defend_icon_scal, (int) max_count_attack, (int) max_count_defend,
    (string) attack_icon, (string) defend_icon, (Commas<Items<int>>) heroid);
// A slot on a page, not one server: id runs within the page, and servers a whole page apart share
// the entry.
struct ServerMapConfig {
    int id = 0;
    std::string icon;
};
// The icon is already the path; loadData resolves the number that the file gives.
struct ServerEventConfig {
    int id = 0;
    std::string tid, icon;
};
class CServerMapConfigManager final : public BaseConfig<CServerMapConfigManager> {
public:
    static constexpr auto file = "resource/xml/server_map.xml";
    void loadData();
    // These values hold until a file with a root is read, which replaces the whole struct.
    ServerMapDisplay display{1.8f, 1, 1, 1, 1, 100, 100};
    // Turns a count of 0 into 1, because getServerMapConfig divides by it.
    int getCountPerPage() const { return m_countPerPage ? m_countPerPage : 1; }
    // Takes any server number, not just a slot; null if the slot it falls on was not in the file.
    const ServerMapConfig* getServerMapConfig(int server) const;
    const std::map<int, ServerMapConfig>& getAll() const { return m_slots; }
    const std::map<int, ServerEventConfig>& getAllEvent() const { return m_events; }
    const ServerEventConfig* getEventConfig(int id) const { return lookUp(m_events, id); }
    // A random entry of display.heroid, or 1 while that list is empty.
    int getRandomHero() const;

private:
    int m_countPerPage = 0;
    std::map<int, ServerMapConfig> m_slots;
    std::map<int, ServerEventConfig> m_events;
};

// Which kingdom lies next to which. 0: none.
struct MapNeighbourConfig : BaseConfig<MapNeighbourConfig> {
    static constexpr auto file = "resource/xml/map_neighbour.xml";
    struct Info {
        // Kingdom numbers: prevX lies at x - 1, nextX at x + 1, prevY at y - 1 and nextY at y + 1.
        int prevX = 0, prevY = 0, nextX = 0, nextY = 0;
    };
    std::map<int, Info> rows; // by kingdom
    void loadData();
    // Null means that the kingdom has no place on the map, which differs from an Info of zeros, a
    // place without neighbours.
    const Info* getInfo(int kingdom) const { return lookUp(rows, kingdom); }
};

ROW(HarborInfo, (int) ID, (int) Model, (Full<Colons<FloatPair>>) Pos);
class CHarborConfig final : public BaseConfig<CHarborConfig> {
public:
    static constexpr auto file = "resource/xml/harbor.xml";
    void loadData();
    const HarborInfo* getConfig(int id) const { return lookUp(m_harbors, id); }
    Vec2 getNearestHarbor(float x, float y, int minDistance) const; // 0, 0: there is none
    // Of a march to another server's player, by sea; `unused` becomes 0.
    int getExpeditionDistance(float x1, float y1, float x2, float y2, int& unused) const;

private:
    // Sets how much the sea adds to an expedition; at 0 or below it adds nothing.
    int m_passRange = 0;
    std::map<int, HarborInfo> m_harbors;
};
