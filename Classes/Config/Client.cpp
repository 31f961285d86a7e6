#include "Config/Client.h"

#include "Base/LookUp.h"
#include "Config/Text.h"
#include "Config/XmlFile.h"
#include "Engine/Core/Log.h"
#include "Engine/Core/MadeHere.h"

#include <algorithm>
#include <cstdlib>

using table::child;
using table::children;
using table::Element;

namespace {

// "1001,a;1002,b": a text for each number
std::map<int, std::string> readIndex(const Element* section, const char* attribute)
{
    std::map<int, std::string> texts;
    for (const auto& entry : table::split(table::text(section, attribute), ';'))
        if (const auto parts = table::split(entry, ','); parts.size() >= 2)
            texts[std::atoi(parts[0].c_str())] = parts[1];
    return texts;
}

void readStyle(const Element* section, Color& color)
{
    color.r = table::number(section, "r", color.r);
    color.g = table::number(section, "g", color.g);
    color.b = table::number(section, "b", color.b);
    color.a = table::number(section, "a", color.a);
}

// Rows without a readable "id" do not count.
std::vector<const Element*> rowsWithId(const Element* section, const char* name, const char* id = "id")
{
    auto rows = children(section, name);
    std::erase_if(rows, [id](const Element* e) { return !table::isNumber(e, id); });
    return rows;
}

} // namespace

void CClientGlobalConfig::loadData()
{
    loadIcons();
    const table::XmlFile messages(messageFile);
    table::readRows(children(messages.root()), m_messages);

    const table::XmlFile xml(file);
    const Element* root = xml.root();
    if (!root) return;
    readGroups(root);
    if (const auto* main = child(root, "mainui")) loadMainUi(child(main, "info"));
    if (const auto* e = child(root, "EnableFreeMarch")) EnableFreeMarch = table::number(e, "enable") == 1;
    readStyle(child(root, "RedTidStyle"), RedTidStyle);
    readStyle(child(root, "GrayTidStyle"), GrayTidStyle);
    readStyle(child(root, "DailyTaskGrayTidStyle"), DailyTaskGrayTidStyle);
    loadPictures(root);
    loadCity(root);
    loadLord(root);
    loadMarches(child(root, "MarchFormation"));
}

void CClientGlobalConfig::loadIcons()
{
    const table::XmlFile xml(iconFile);
    table::readRows(children(xml.child("Race"), "List"), m_races);
    table::readRows(children(xml.child("ArmyType"), "List"), m_armyTypes);
    table::readRows(children(xml.root(), "List"), m_icons);
}

void CClientGlobalConfig::loadMainUi(const Element* info)
{
    if (!info) return;
    mainui = table::readNew<MainUi>(*info);
    for (const auto& entry : table::split(table::text(info, "effect"), ';')) {
        const auto n = table::numbers(entry, ',');
        if (n.size() == 3)
            effect[n[2]] = {n[0], n[1]};
        else
            effect[0] = {};
    }
    const auto slots = table::split(table::text(info, "bg_effect"), ';');
    for (size_t i = 0; i < std::min(slots.size(), bg_effect.size()); ++i)
        if (const auto n = table::numbers(slots[i], ','); n.size() == 4)
            bg_effect[i] = {n[0], n[1], n[2], n[3]};
}

void CClientGlobalConfig::loadPictures(const Element* root)
{
    const auto* section = child(root, "Quality");
    std::string folder = table::text(section, "ImagePath");
    for (auto* e : rowsWithId(section, "Quality")) {
        auto& info = m_qualities[table::number(e, "id")];
        table::read(*e, info);
        if (e->Attribute("image")) info.image = folder + info.image;
        if (e->Attribute("image3")) info.image3 = folder + info.image3;
    }
    for (auto* e : rowsWithId(child(root, "RankImage"), "Rank"))
        if (e->Attribute("image")) m_rankImages[table::number(e, "id")] = table::text(e, "image");
    for (auto* e : rowsWithId(child(root, "Ranking"), "Ranking", "rank"))
        m_rankBackgrounds[table::number(e, "rank")] = table::text(e, "image");
    m_dragonShop.load(child(root, "DragonShopItem"));
    m_dragonShopDiscount.load(child(root, "DragonShopItemDiscount"));
    m_onlineReward.load(child(root, "OnlineRewardItem"));
    m_mobilization.load(child(root, "LeagueHighTaskItem"));
    for (auto* e : rowsWithId(child(root, "language_text"), "item", "key"))
        if (e->Attribute("csb_path"))
            m_rechargeLayouts.try_emplace(table::number(e, "key"), table::text(e, "csb_path"));
    section = child(root, "ChipQuality");
    folder = table::text(section, "ImagePath");
    for (auto* e : rowsWithId(section, "Quality"))
        m_chipImages[table::number(e, "id")] = folder + table::text(e, "image");
    table::readRows(rowsWithId(child(root, "InputTextFildFontStyle"), "FontStyle", "style"), m_inputStyles);
    table::readRows(rowsWithId(child(root, "NPCIconData"), "NPC"), m_npcIcons);
    table::readRows(rowsWithId(child(root, "PackageBg"), "item"), m_packageBgs);
    for (int id : table::numbers(table::text(child(root, "ShowSpecPoptipsItem"), "itemIds"), ','))
        m_specialTipItems.insert(id);
}

void CClientGlobalConfig::loadCity(const Element* root)
{
    table::readRows(children(child(root, "NpcMainCity")), m_npcs);
    table::readRows(children(child(root, "NpcScript")), m_npcScripts);
    if (const auto* e = child(child(root, "MoveNpcAction1"), nullptr)) table::read(*e, MoveNpcAction1);
    const auto& nodes = MoveNpcAction1.main_city_parent_name;
    const auto& limits = MoveNpcAction1.build_limit;
    for (size_t i = 0; i < std::min(nodes.size(), limits.size()); ++i)
        if (limits[i] > 0) npcBuildings[nodes[i]] = limits[i];
    if (const auto* e = child(child(root, "MainCitySoldierNpc"), nullptr))
        table::read(*e, MainCitySoldierNpc);
    for (auto* e : children(child(root, "MoveCloudAction")))
        MoveCloudAction.push_back(table::readNew<MoveCloudAc>(*e));
    for (auto* e : children(child(root, "FortressWalkPath")))
        FortressWalkPath.push_back(table::readNew<FortressWalkPathInfo>(*e));
}

void CClientGlobalConfig::loadLord(const Element* root)
{
    for (auto* e : children(child(root, "LordEquipbox"))) {
        if (!e->Attribute("id") || !e->Attribute("box")) break;
        LordEquipbox.push_back(table::readNew<LordEquipBox>(*e));
    }
    table::readRows(children(child(root, "LordEquipSuitMark")), m_suitMarks);
    for (auto* e : children(child(root, "LordForgeSuit")))
        m_forgeSuits.push_back(table::readNew<LordSuit>(*e));
    m_heroShares = readIndex(child(root, "FBShareGetHero"), "heroIDToIndex");
    m_soldierShares = readIndex(child(root, "FBShareSoldierLv"), "soldierLvToIndex");
    m_lordShares = readIndex(child(root, "FBShareLordLv"), "lordLvToIndex");
    m_chapters = readIndex(child(root, "ChapterName"), "id2Name");
    for (const auto& entry : table::split(table::text(child(root, "BuildingLvUpItem"), "item"), ';')) {
        const auto n = table::numbers(entry, ',');
        if (n.size() >= 2) m_levelUpItems[n[0]] = {n.begin() + 1, n.end()};
    }
    const auto* effects = child(root, "TowerDefenseAnimation");
    m_hangUpEffects[0] = table::numbers(table::text(effects, "auto"), ',');
    m_hangUpEffects[1] = table::numbers(table::text(effects, "normal"), ',');
    m_hangUpEffects[2] = table::numbers(table::text(effects, "boss"), ',');
    for (size_t i = 0; i < SoldierAttrValue.size(); ++i) {
        const std::string name = "attr_" + std::to_string(i);
        const auto n = table::numbers(table::text(child(root, "SoldierAttrValue"), name.c_str()), ',');
        if (n.size() == 3) SoldierAttrValue[i] = {n[0], n[1] == 1, float(n[2])};
    }
}

void CClientGlobalConfig::loadMarches(const Element* section)
{
    for (auto* e : children(section)) {
        const std::string kind = e->Name();
        if (kind == "List") {
            auto& lines = m_marchLines[table::number(e, "id")] = {};
            for (auto* line : children(e))
                lines.push_back(table::readNew<SMarchLineCsbMetadata>(*line));
            std::ranges::stable_sort(lines, std::greater{}, &SMarchLineCsbMetadata::count);
        } else if (kind == "Buildup") {
            for (auto* style : children(e))
                m_buildupStyles.push_back(table::readNew<SMarchStyleMetadata>(*style));
        }
    }
}

const MainUIEffect* CClientGlobalConfig::getNowEffect() const
{
    if (effect.empty()) return nullptr;
    const auto drawn = effect.upper_bound(std::rand() % 100);
    return drawn == effect.end() ? &effect.begin()->second : &drawn->second;
}

const TextInfo* CClientGlobalConfig::getUICommonIconTextInfo(int id) const
{
    if (const auto* icon = getUICommonIcon(id)) return TextConfigManager::singleton().getConfig(icon->tid);
    logLine("warning: UICommonIcon \"%d\" is lost.", id);
    static const TextInfo none{.text = "null UICommonIconTextInfo"};
    return &none;
}

const QualityInfo* CClientGlobalConfig::getQualityInfo(int quality) const
{
    static const QualityInfo none;
    if (const auto* info = lookUp(m_qualities, quality)) return info;
    return m_qualities.empty() ? &none : &m_qualities.begin()->second;
}

std::string CClientGlobalConfig::getRankImage(int rank) const
{
    return lookUp(m_rankImages, rank, "");
}

std::string CClientGlobalConfig::getRankBackgroundImage(int rank) const
{
    if (const auto* image = lookUp(m_rankBackgrounds, rank)) return *image;
    return m_rankBackgrounds.empty() ? "" : m_rankBackgrounds.rbegin()->second;
}

std::string CClientGlobalConfig::getRechargeTextCsbPath(int language) const
{
    const auto* layout = lookUp(m_rechargeLayouts, language);
    if (!layout) layout = lookUp(m_rechargeLayouts, 0);
    return layout ? *layout : "";
}

void CClientGlobalConfig::getSkillLvPic(int level, std::string& picture)
{
    picture = "pmrt_new/ui3/hero/hero_skill/hero_skill_icon" + std::to_string(level) + ".png";
}

const LordEquipBox* CClientGlobalConfig::getLordEquipSuitBox(int id) const
{
    const auto found = std::ranges::find(LordEquipbox, id, &LordEquipBox::id);
    return found == LordEquipbox.end() ? nullptr : &*found;
}
const LordSuit* CClientGlobalConfig::getLordForgeSuit(int id) const
{
    const auto found = std::ranges::find(m_forgeSuits, id, &LordSuit::id);
    return found == m_forgeSuits.end() ? nullptr : &*found;
}

NumberValue CClientGlobalConfig::getKingBattleChatItem(int index) const
{
    const auto& ids = KingBattleChatItem.id;
    if (index < 1 || size_t(index) > ids.size()) return {};
    return {ids[index - 1], 1};
}

bool CClientGlobalConfig::isFindBuildingLvUpItem(int item, std::vector<int>& kinds) const
{
    const auto* found = lookUp(m_levelUpItems, item);
    kinds = found ? *found : std::vector<int>{};
    return found;
}

const SMarchLineCsbMetadata* CClientGlobalConfig::getMarchLineCsbMeta(int marchKind, int64_t soldiers) const
{
    const bool isAttack = marchKind == 1 || marchKind == 2 || marchKind == 4;
    const auto* lines = lookUp(m_marchLines, isAttack ? 1 : marchKind == 8 ? 2 : 0);
    if (!lines) return nullptr;
    const auto fits = [soldiers](const auto& line) { return line.count <= soldiers; };
    const auto found = std::ranges::find_if(*lines, fits); // the largest comes first
    return found == lines->end() ? nullptr : &*found;
}

bool CClientGlobalConfig::find(const std::map<int, std::string>& texts, int key, std::string& text)
{
    const auto* found = lookUp(texts, key);
    if (found) text = *found;
    return found;
}

void CClientGlobalConfig::QualityPictures::load(const Element* section)
{
    for (auto* e : rowsWithId(section, "Quality")) {
        const int id = table::number(e, "id");
        if (e->Attribute("image")) images.try_emplace(id, table::text(e, "image"));
        effects.try_emplace(id, table::number(e, "effid"));
    }
}

std::string CClientGlobalConfig::QualityPictures::image(int quality) const
{
    return lookUp(images, quality, "");
}

int CClientGlobalConfig::QualityPictures::effect(int quality) const
{
    return lookUp(effects, quality, 0);
}

MADE_HERE(CClientGlobalConfig);
