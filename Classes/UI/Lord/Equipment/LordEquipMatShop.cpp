/*
 * Fills two dialogs: one lists the shop packs and the owned boxes for the wanted kind of material,
 * the other lists what a single box may give. The first takes its boxes and pack page from the
 * client config and drops the boxes of which the player has none. The second gets its rows from
 * contentOfBox, which merges materials and gems of one type into a row with a list of qualities.
 * The cell then turns that list into a single quality or a range through qualitiesOf.
 */
#include "UI/Lord/Equipment/LordEquipMatShop.h"

#include "Base/Format.h"
#include "Config/Client.h"
#include "Config/Item.h"
#include "Config/MarkupText.h"
#include "Config/Xml/Lord.h"
#include "Logic/Bag/ItemManager.h"
#include "UI/Foundation/Follow.h"
#include "UI/Foundation/Items/BatchUse.h"
#include "UI/Foundation/Items/CItemViewUI.h"
#include "UI/Foundation/Items/ItemCellUI.h"
#include "UI/Store/CBuyPackageTypeCell.h"

namespace {
class LordEquipMatCell final : public IBaseUIComponent { // a box that can be opened
public:
    LordEquipMatCell() : IBaseUIComponent("ui/lord_equip_mat_cell.csb") {}
    void show(int item)
    {
        // An item without a row leaves the cell as the layout made it, with no click set on its
        // button.
        const auto* row = ItemConfig::singleton().getItemInofByID(item);
        if (!row) return;
        ui.localise("m_pBtnUse");
        ui.text("m_pTextName", own, tr(row->NameID));
        ui.text("m_pTextNote", ItemManager::getItemDes(item));
        if (auto* cell = ItemCellUI::createItemCell(ui.find(Name<>("m_pLayerBaglistback")))) {
            cell->setItemID(item);
            // Only a drop box reacts to a click on its icon; the button below works for each item
            // that has a row.
            cell->setClickEnabled(ItemManager::isDropBoxItem(item));
        }
        // The item is captured by value, since the click comes long after show has returned.
        ui.click("m_pBtnUse", [item] { askHowManyToUse(item); });
    }
};

class LordEquipMatBoxInfoCell final : public IBaseUIComponent {
public:
    LordEquipMatBoxInfoCell() : IBaseUIComponent("ui/lord_equip_mat_boxInfo_cell.csb") {}
    void bindController() override { ui.rich("m_pTextItemname"); }
    void show(const DropItemShowInfo& info, int row);
};
} // namespace

// Sources

void LordEquipMatShop::bindController()
{
    ui.localise("m_pTxtTips");
}

void LordEquipMatShop::initData(const SMatShop&)
{
    // Nothing else here fills the list, so the first fill hangs on this as well as the later ones.
    follow(*this, [this] { refreshUI(); });
}

void LordEquipMatShop::refreshUI()
{
    const auto& config = CClientGlobalConfig::singleton();
    ui.text(
        "m_pTextInfo", data.kind == SMatShop::Steel ? "armory_forge_title_7" : "lord_equip_build_title11");
    // A copy of the configured list, because boxes are erased from it below and the config must
    // stay whole.
    std::vector<int> boxes;
    // Page 0 stays for gems, which name no package page, and for a type without a suit box row.
    // Such a type also leaves the boxes empty, so that only packs found for page 0 could still be
    // listed.
    int page = 0;
    if (data.kind == SMatShop::Steel) {
        boxes = config.LordSteelbox.steel;
        page = config.LordSteelbox.package_page;
    } else if (data.kind == SMatShop::Gems)
        boxes = config.LordGembox.gem;
    else if (const auto* row = config.getLordEquipSuitBox(data.type)) {
        boxes = row->box;
        page = row->package_page;
    }
    std::erase_if(boxes, [](int box) { return ItemManager::singleton().getItemCount(box) <= 0; });
    const auto packs = packsInList(page);
    Refill sources(m_sources);
    for (const int pack : packs)
        sources.add<CBuyPackageTypeCell>(pack);
    for (const int box : boxes)
        sources.add<LordEquipMatCell>(box);
    // The hint shows only when neither a pack nor an owned box is left to list.
    ui.show("m_pTxtTips", packs.empty() && boxes.empty());
}

// What is in a box

static int materialTypeOf(int item) // 0: it has none
{
    // Materials are looked up first, then gems. Both give a material_id, and that number is what
    // contentOfBox groups by.
    if (const auto* material = Lord_materialXml::singleton().getCellByKey(item)) return material->material_id;
    const auto* gem = Lord_gemXml::singleton().getCellByKey(item);
    return gem ? gem->material_id : 0;
}

std::vector<DropItemShowInfo> contentOfBox(int box)
{
    constexpr int kResource = 1;
    const auto* own = ItemConfig::singleton().getItemInofByID(box);
    const auto* content = BoxConfig::singleton().getBoxInfoByID(box);
    std::vector<DropItemShowInfo> rows;
    // A box missing from either table yields no rows rather than failing.
    if (!own || !content) return rows;
    // Puts one thing into the rows. Say that a box drops three items of type 7, with qualities 0,
    // 2 and 2: the first opens a type row with {0}, the second makes it {0, 2}, and the third,
    // whose quality is already there, gets an item row of its own. A type row keeps the count 1,
    // however many items join it.
    const auto add = [&](int type, int id, int64_t count) {
        if (type == kResource) return rows.push_back({DropItemShowInfo::Resource, id, count});
        const auto* item = ItemConfig::singleton().getItemInofByID(id);
        // Things without a config row are left out, and so are items of type kItemTask inside a
        // box of that same type.
        if (!item || (own->Type == kItemTask && item->Type == kItemTask)) return;
        // In a box of type kItemChoice nothing is merged: group 0 sends each item to a row of its
        // own with its own count.
        const int group = own->Type == kItemChoice ? 0 : materialTypeOf(id);
        const auto known = std::ranges::find_if(rows, [=](const auto& row) {
            return row.kind == DropItemShowInfo::MaterialType && row.id == group;
        });
        if (group && known == rows.end())
            return rows.push_back({DropItemShowInfo::MaterialType, group, 1, id, {item->Quality}});
        // The test of group has to come first: without a group, known is the end of the rows and
        // must not be read.
        if (!group || std::ranges::count(known->qualities, item->Quality))
            return rows.push_back({DropItemShowInfo::Item, id, count});
        if (item->Quality < known->qualities.back()) known->item = id;
        known->qualities.push_back(item->Quality);
    };
    // Fixed content goes in before the drops, so it leads the list and its materials are the ones
    // that open the type rows.
    for (const auto& fixed : content->Fixed)
        add(fixed.type, fixed.id, fixed.count);
    // A box of type kItemTask shows its fixed content alone; its drop tables are not read.
    if (own->Type == kItemTask) return rows;
    for (const auto& [drop, chance] : content->Drop)
        if (const auto* drops = CClientDropConfig::singleton().getDropBoxInfo(drop))
            for (const auto& given : drops->items)
                add(given.Type, given.ID, given.Num);
    return rows;
}

static std::string qualitiesOf(std::vector<int> qualities) // the texts may colour their names
{
    // Sorts its own copy, so the row keeps the order in which the qualities were found. The list
    // must not be empty, which holds for type rows: each is made with one quality.
    std::ranges::sort(qualities);
    // The texts and colours are numbered with a gap after 0: quality 0 stays 0, 1 becomes 2 and 2
    // becomes 3. A list of {2, 0} thus reads as the range from 0 to 3.
    const auto shown = [](int quality) { return quality > 0 ? quality + 1 : 0; };
    const int least = shown(qualities.front()), best = shown(qualities.back());
    const auto name = [](int quality) { return tr("hero_quality_" + std::to_string(quality)); };
    const auto color = [](int quality) {
        constexpr float kOnPaper = 0.62f; // the colours are made for dark wood
        const Color c = CClientGlobalConfig::singleton().getQualityInfo(quality)->nameTextColor;
        const auto darker = [](auto part) { return unsigned(kOnPaper * float(part)); };
        // Six hex digits and the closing zero. A part of 255 becomes 158, written as 9E.
        char text[7];
        std::snprintf(text, sizeof text, "%02X%02X%02X", darker(c.r), darker(c.g), darker(c.b));
        return std::string(text);
    };
    if (least == best) return tr("lord_equip_mat_boxInfo_cell_quality_1", color(least), name(least));
    return tr("lord_equip_mat_boxInfo_cell_quality_2", color(least), name(least), color(best), name(best));
}

void LordEquipMatBoxInfoCell::show(const DropItemShowInfo& info, int index)
{
    // Every second row has the background, beginning with row 0.
    ui.show("m_pImageBg", index % 2 == 0);
    ui.show("m_pImageIcon", info.kind == DropItemShowInfo::Resource);
    ui.text("m_pTextBag", own, getFormatCount(info.count));
    // The id of a resource belongs to the common icons and not to the items, so this branch
    // returns before the item lookups.
    if (info.kind == DropItemShowInfo::Resource) {
        const auto* icon = CClientGlobalConfig::singleton().getUICommonIcon(info.id);
        if (!icon) return;
        ui.image("m_pImageIcon", icon->Icon);
        return ui.text("m_pTextItemname", own, tr(icon->tid), "");
    }
    const bool isType = info.kind == DropItemShowInfo::MaterialType;
    // A type row's id is a material type; the item that stands for it, with its icon and its
    // click, is kept apart.
    const int item = isType ? info.item : info.id;
    if (auto* cell = ItemCellUI::createItemCell(ui.find(Name<>("m_pLayoutItem")))) {
        cell->setItemID(item);
        cell->hideItemCount();
        cell->setClickedFun(
            [](int id, int) { CItemViewUI::showItemViewUIByItemID(id, CItemViewUI::Boxes::LikeItems); });
    }
    const auto* row = ItemConfig::singleton().getItemInofByID(item);
    const auto* type = isType ? Lord_material_typeXml::singleton().getCellByKey(info.id) : nullptr;
    constexpr Name<TextHolder> kName{"m_pTextItemname"};
    // The markup is filled into the text of the layout, not into what the label shows now, so a
    // second fill still finds the places for name and qualities. Without a type row the plain item
    // name is used.
    if (auto* name = type ? ui.find(kName) : nullptr)
        ui.text(kName, fillMarkup(name->getLayoutText(), {tr(type->name), qualitiesOf(info.qualities)}));
    else if (row)
        ui.text("m_pTextItemname", own, tr(row->NameID), "");
}

void LordEquipMatBoxInfoUI::bindController()
{
    ui.localise("m_pButtonConfirm");
    ui.click("m_pButtonConfirm", [this] { closeUI(); });
}

void LordEquipMatBoxInfoUI::initData(const int& box)
{
    const auto* row = ItemConfig::singleton().getItemInofByID(box);
    if (!row) return;
    ui.text("m_pTextTitle", own, tr(row->NameID));
    ui.text("m_pTextNum", own, getFormatCount(ItemManager::singleton().getItemCount(box)));
    // The tip follows the box's type, and the one for kItemTask also names the level from which
    // the box can be used.
    if (row->Type == kItemTask)
        ui.text("m_pTxtTips", "level_box_get_tip", row->UseLevel);
    else
        ui.text("m_pTxtTips", row->Type == kItemChoice ? "i_i_d_choose" : "lord_equip_mat_boxInfo_tip");
    m_content.fill<LordEquipMatBoxInfoCell>(contentOfBox(box));
}
