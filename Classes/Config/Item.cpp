/*
 * Fills the tables of items, boxes, drops and queue speed-ups from their XML files; the getters in
 * the header then look rows up by number. Items are more than copied: their loadData puts folders
 * before the picture names and copies the first sell price and the quality frames into them, so
 * that callers need no second lookup.
 */
#include "Config/Item.h"

#include "Config/XmlFile.h"

using table::children;

void ItemConfig::loadData()
{
    const table::XmlFile xml(file, "loadItemConfig");
    const auto* root = xml.root();
    const std::string folder = table::text(root, "ImagePath"), folder2 = table::text(root, "ImagePath2"),
                      folder3 = table::text(root, "ImagePath3");
    // Qualities come first, because the items below look up their frames among them.
    for (auto* e : children(root, "ItemQua")) {
        m_qualities[table::number(e, "Quality")] = {
            .imageBg = folder + table::text(e, "ImageBg"),
            .imageBg2 = folder + table::text(e, "ImageBg"),
            .beforeImage = folder + table::text(e, "BeforeImage"),
            .equipImage = folder3 + table::text(e, "EquipImage"),
            .equipImage2 = folder3 + table::text(e, "EquipImage2"),
            .beforeImageRound = folder + table::text(e, "BeforeImageRound"),
            .imageBgRound = folder + table::text(e, "ImageBgRound"),
        };
    }
    for (auto* e : children(root, "List")) {
        ItemCfgInfo item;
        table::read(*e, item);
        // Any value but 1 becomes 0.
        item.ColorDisplay = item.ColorDisplay == 1;
        item.IconFile = folder + item.IconFile;
        item.IconFile2 = folder2 + item.IconFile2;
        if (!item.SellPrice.empty()) {
            item.sellType = item.SellPrice[0].id;
            item.sellValue = item.SellPrice[0].value;
        }
        if (const auto* pictures = getQualityImage(item.Quality)) {
            item.qualityBg = item.qualityBg2 = pictures->imageBg;
            item.qualityBefore = pictures->beforeImage;
        }
        // A later row with the same Id replaces the earlier one.
        rows[item.Id] = item;
    }
}

void ItemConfig::getPieceQuality(int quality, std::string& picture)
{
    if (quality < 0 || quality > 4) return;
    // The pictures count from 1: quality 0 takes common_hero_quality1.png.
    picture = "pmrt_new/ui3/common/common_hero_quality" + std::to_string(quality + 1) + ".png";
}

std::string ItemConfig::getSoulQuality(int hero, bool soulStyle) const
{
    int quality = 1;
    // Goes through all items, as rows are keyed by item and not by hero; if several match, the one
    // with the highest id decides.
    for (const auto& [id, item] : rows)
        if (item.Type == 7 && item.Value == hero) quality = item.Quality;
    quality = quality < 1 ? 1 : quality % 5;
    const char* picture =
        soulStyle ? "pmrt_new/ui3/hero/hero_soul_quality" : "pmrt_new/ui3/common/common_item_quality";
    return picture + std::to_string(quality) + ".png";
}

void BoxConfig::loadData()
{
    const table::XmlFile xml(file, "loadConfig");
    table::readRows(children(xml.root(), "List"), rows);
}

void CClientDropConfig::loadData()
{
    const table::XmlFile xml(file);
    for (auto* box : table::childrenFrom(xml.root(), "Random")) {
        const int id = table::number(box, "DropID");
        // Assigning a new record empties the list of a DropID that came before, so a repeated box
        // replaces the earlier one and does not add to it.
        auto& info = rows[id] = {.DropID = unsigned(id)};
        for (auto* e : children(box, "List"))
            info.items.push_back(table::readNew<ClientDropItemInfo>(*e));
    }
}

void CItemSpeedUpConfigManager::loadData()
{
    const table::XmlFile xml(file);
    table::readRows(children(xml.root()), rows, table::Again::IsIgnored);
}
