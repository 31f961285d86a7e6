/*
 * Reads the settings of the world map, the map of servers, the kingdoms' neighbours and the
 * harbours from XML, and answers lookups from the maps filled that way. Each loadData has to run
 * before its getters have anything to find; until then they give their fallbacks. A march gets its
 * model in two steps, from its kind to a slot and from the slot to a model. The sea distance rests
 * on the search for the nearest harbour, made from the start and, if that finds one, from the
 * target.
 */
#include "Config/Map.h"

#include "Config/XmlFile.h"

#include <algorithm>
#include <cmath>
#include <cstdlib>

using table::children;
using table::Element;

// Drops the rows that lack the key attribute, so that none is filed under whatever an absent
// number reads as.
static std::vector<const Element*> keyed(const Element* section, const char* key)
{
    auto rows = children(section);
    std::erase_if(rows, [key](const Element* e) { return !e->Attribute(key); });
    return rows;
}

void CClientMapConfig::loadData()
{
    const table::XmlFile xml(file);
    table::readRows(keyed(xml.child("operate_map"), "type"), m_operations);
    table::readRows(keyed(xml.child("main_city"), "lv"), m_castles);
    table::readRows(keyed(xml.child("march_line"), "type"), m_marchLines);
    // These colours still need the exchange in the loop below; those of march_line are kept as
    // read.
    table::readRows(keyed(xml.child("march_buff"), "type"), m_marchStates);
    for (auto& [type, info] : m_marchStates)
        std::swap(info.colour.g, info.colour.b); // this list is written red, blue, green
    for (auto* e : keyed(xml.child("march_model"), "type"))
        m_marchModels[table::number(e, "type")] = table::number(e, "model");
    // Fills one map from one section; a later row of the same type replaces the earlier text.
    const auto readTexts = [&](const char* section, const char* attribute,
                               std::map<int, std::string>& texts) {
        for (auto* e : keyed(xml.child(section), "type"))
            texts[table::number(e, "type")] = table::text(e, attribute);
    };
    readTexts("fight_line", "lineup", m_fightLines);
    readTexts("march_queue_icon", "icon_path", m_queueIcons);
    readTexts("march_queue_type", "icon_path", m_operationIcons);
    const auto numbers = table::split(table::text(xml.root(), "zoom"), ',');
    // The shorter length bounds the loop: two numbers in the file leave zoom[2] and zoom[3] as
    // they were, and a fifth number is ignored.
    for (size_t i = 0; i < std::min(numbers.size(), std::size(zoom)); ++i)
        zoom[i] = table::real(numbers[i], zoom[i]);
}

// Several kinds share a slot: 0 and 100 use slot 1, 30 and 130 use slot 3. A result of 0 means
// either that the kind has no case here or that its slot has no row in march_model.
int CClientMapConfig::getMarchModelID(int marchKind) const
{
    switch (marchKind) {
    case 0:
    case 100: return getCamelMarchModelID(1);
    case 4:
    case 104: return getCamelMarchModelID(2);
    case 1:
    case 30:
    case 31:
    case 101:
    case 129:
    case 130: return getCamelMarchModelID(3);
    case 29:
    case 128: return getCamelMarchModelID(5);
    case 34: return getCamelMarchModelID(6);
    }
    return 0;
}

// A slot is the `type` of a march_model row, not a march kind.
int CClientMapConfig::getCamelMarchModelID(int slot) const
{
    return lookUp(m_marchModels, slot, 0);
}

// Comes from the fight_line section, not from march_line, which holds colours. An unknown kind
// gives an empty text.
std::string CClientMapConfig::getMarchLine(int kind) const
{
    return lookUp(m_fightLines, kind, "");
}

void CServerMapConfigManager::loadData()
{
    const table::XmlFile xml(file);
    if (!xml.root()) return;
    // Done before the check for sections, so the display settings load even from a file without
    // icons or servers.
    display = table::readNew<ServerMapDisplay>(*xml.root());
    // Servers and events name their icon by number, so the paths must be gathered first. A number
    // that no icon has gives an empty path.
    std::map<int, std::string> icons;
    for (auto* e : children(xml.child("icon")))
        icons[table::number(e, "id")] = table::text(e, "iconpath");
    // If either section is absent, slots, events and the page count stay as they were.
    if (!xml.child("icon") || !xml.child("server_info")) return;
    m_countPerPage = table::number(xml.child("server_info"), "count_per_page");
    for (auto* e : children(xml.child("server_info"))) {
        const int id = table::number(e, "id");
        m_slots[id] = {id, icons[table::number(e, "icon_id")]};
    }
    for (auto* e : children(xml.child("event_info"))) {
        const int id = table::number(e, "id");
        m_events[id] = {id, table::text(e, "tid"), icons[table::number(e, "icon_id")]};
    }
}

const ServerMapConfig* CServerMapConfigManager::getServerMapConfig(int server) const
{
    // Servers beyond the first page reuse its slots. With 10 to a page, server 23 has slot 3;
    // server 20 leaves a remainder of 0 and so takes slot 10, as slots count from 1.
    const int count = getCountPerPage(), slot = server % count;
    return lookUp(m_slots, slot ? slot : count);
}

int CServerMapConfigManager::getRandomHero() const
{
    // lrand48 gives no negative number, so the remainder is a valid index. An empty list would
    // mean a division by zero, hence the fixed 1.
    return display.heroid.empty() ? 1 : display.heroid[lrand48() % display.heroid.size()];
}

void MapNeighbourConfig::loadData()
{
    const table::XmlFile xml(file);
    // Every place is collected before neighbours are sought, because a neighbour may stand later
    // in the file. If two worlds name the same place, the later one holds it.
    std::map<std::pair<uint16_t, uint16_t>, int> kingdoms; // by y and x
    for (auto* e : children(xml.root(), "world")) {
        const auto pos = table::numbers(table::text(e, "pos"), ',');
        if (table::isNumber(e, "id") && pos.size() >= 2) kingdoms[{pos[1], pos[0]}] = table::number(e, "id");
    }
    for (const auto& [pos, kingdom] : kingdoms) {
        // Makes an entry even for a kingdom with no neighbours, whose Info then has four zeros.
        Info& info = rows[kingdom];
        const auto look = [&, y = pos.first, x = pos.second](int dx, int dy, int& neighbour) {
            // The sums are int and must be cast back to the key's type for the lookup. A miss
            // leaves the neighbour at its 0.
            if (const int* found = lookUp(kingdoms, std::pair(uint16_t(y + dy), uint16_t(x + dx))))
                neighbour = *found;
        };
        look(-1, 0, info.prevX);
        look(0, -1, info.prevY);
        look(1, 0, info.nextX);
        look(0, 1, info.nextY);
    }
}

void CHarborConfig::loadData()
{
    const table::XmlFile xml(file);
    m_passRange = table::number(xml.root(), "PassRange");
    table::readRows(children(xml.root()), m_harbors, table::Again::Updates);
}

Vec2 CHarborConfig::getNearestHarbor(float x, float y, int minDistance) const
{
    Vec2 nearest;
    // Also the limit of the search: a harbour 9999 or more away is not found.
    float best = 9999;
    for (const auto& [id, harbor] : m_harbors) {
        const float distance = std::hypot(harbor.Pos.x - x, harbor.Pos.y - y);
        // Of equally distant harbours the lowest id wins. The minimum is compared with the
        // distance rounded down, so 99.9 fails a minimum of 100 and 100.2 passes.
        if (distance >= best || int(distance) < minDistance) continue;
        nearest = {harbor.Pos.x, harbor.Pos.y};
        best = distance;
    }
    return nearest;
}

// Measures the way from the start to its nearest harbour and on to the target, plus an amount for
// the sea. With no harbour in reach of the start the result is 0.
int CHarborConfig::getExpeditionDistance(float x1, float y1, float x2, float y2, int& unused) const
{
    unused = 0;
    const Vec2 from{x1, y1}, to{x2, y2};
    const Vec2 first = getNearestHarbor(x1, y1, 0);
    if (first == Vec2{}) return 0;
    Vec2 second = getNearestHarbor(x2, y2, 100);
    // With both harbours the same, the two ways below are equal and the last formula decides.
    if (second == Vec2{}) second = first;

    const double square = double(m_passRange) * m_passRange;
    // With a range of 100, a way of 100 counts 10000 / 200 = 50 and a way of 300 counts 25. The
    // range itself is the most it can give, at a way of 0. The check for a positive range also
    // avoids 0 / 0.
    const auto passage = [&](float way) { // the sea counts less the longer the way to it
        const double sum = double(way) + m_passRange;
        return m_passRange > 0 ? float(uint32_t(square / sum)) : 0;
    };
    const float toHarbor = first.distance(from);
    // way2 skips the stretch between the two harbours; only the legs on land are added.
    const float way1 = toHarbor + first.distance(to), way2 = toHarbor + second.distance(to);
    const int distance1 = int(way1 + passage(way1)), distance2 = int(way2 + passage(way2));
    // The longer way counts. With a range of 100, 50 to the harbour, 30 from there to the target
    // and 120 from the second harbour, the results are 80 + 55 = 135 and 170 + 37 = 207, so 207 is
    // returned.
    if (distance1 < distance2) return distance2;
    const int share = way1 > 0 ? int(toHarbor / way1 * passage(way1)) : 0;
    // Tops the share up to the full passage of the way to the harbour. With a range of 100,
    // toHarbor 100 and way1 300, the share is int(25 / 3) = 8, the extra is 50 - 8 = 42, and the
    // result is 350.
    const int extra = std::max(0, int(passage(toHarbor)) - share);
    return int(way1 + share + extra);
}
