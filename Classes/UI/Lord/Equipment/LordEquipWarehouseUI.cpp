/*
 * Shows the lord's pieces, gems or materials in one grid, a page at a time. onClickPage stores the
 * page and ties the filter to that page's own condition; refreshItems then asks things() for the
 * filtered, sorted list and fills the grid. News of pieces or of the bag runs refreshItems again.
 * The page must be stored first, since the filter, the list and the texts are all chosen by it.
 */
#include "UI/Lord/Equipment/LordEquipWarehouseUI.h"

#include "Config/Xml/Lord.h"
#include "Logic/Bag/ItemManager.h"
#include "UI/Lord/Equipment/LordEquipItemInfo.h"

void LordEquipWarehouseUI::bindController()
{
    ui.localise("m_pTextInfo", "m_pTxtPage0", "m_pTxtPage1", "m_pTxtPage2");
    m_things.showDetail(
        [this](const SLordThing& thing) { return LordEquipItemInfo::create(thing, m_things.column()); });
    listen(m_things.chosen, [this](const SLordThing* thing) {
        if (!thing || thing->kind != SLordThing::Piece) return;
        // A piece in the forge has no details to show here: the choice is taken back and the forge
        // opened instead. kOnAnvil is the id that things() gives to the entry for work in
        // progress.
        if (thing->id == SLordThing::kOnAnvil || equipment().IsForging(thing->id)) {
            m_things.choose(0);
            return openForge();
        }
        // Looking at a piece makes it an old one, so the mark of the page is worked out again at
        // once.
        equipment().SetEquipmentOld(thing->id);
        ui.show("m_pImgNew0", equipment().HasNewEquipment());
    });
    listen(equipment().piecesChanged, [this] { refreshItems(); });
    listen(ItemManager::singleton().itemsChanged, [this](const auto&, const std::vector<int>&) {
        // Page 0 lists pieces, which do not come from the bag's items, so only the other pages
        // need a refill.
        if (s_look->page) refreshItems();
    });
}

void LordEquipWarehouseUI::onClickPage(int page)
{
    s_look->page = page;
    ui.show("m_pPanelCondition", page != SLordThing::Material);
    ui.show("m_pTxtEquipCount", page == SLordThing::Piece);
    m_filter.follow(
        page == SLordThing::Gem ? ConditionFilter::OfGems : ConditionFilter::OfPieces,
        s_look->conditions[page]);
    // Emptied first, so that refreshItems starts afresh and not from the things of the former
    // page.
    m_things.fill({}, {});
    refreshItems();
}

static bool fits(const LordEquipBase& piece, int condition)
{
    const auto* row = LogicLordEquipment::rowOf(piece.configId);
    // A piece fits by its own effects or by those of one of its gems. A piece without a config row
    // is kept, so that a filter cannot hide it.
    return !row || LogicLordEquipment::containEffect(row->effects, condition) ||
        std::ranges::any_of(piece.gems, [=](int item) {
            const auto* gem = Lord_gemXml::singleton().getCellByKey(item);
            return gem && LogicLordEquipment::containEffect(gem->effects, condition);
        });
}

std::vector<SLordThing> LordEquipWarehouseUI::things() const
{
    std::vector<SLordThing> all;
    const int condition = m_filter.condition();
    if (s_look->page == SLordThing::Piece) {
        auto pieces = equipment().GetAllEquipments();
        std::erase_if(pieces, [=](const auto& piece) { return !fits(piece, condition); });
        equipment().sortEquipment(pieces);
        for (const auto& piece : pieces)
            all.push_back({SLordThing::Piece, piece.equipId});
        // Added after filter and sorting, so the work on the anvil comes last and shows under each
        // condition.
        if (equipment().IsForging()) all.push_back({SLordThing::Piece, SLordThing::kOnAnvil});
        return all;
    }
    const bool isGem = s_look->page == SLordThing::Gem;
    std::vector<NumberValue> items;
    ItemManager::singleton().getItemsByType(isGem ? kItemGem : kItemMaterial, items);
    for (const auto& item : items) {
        const auto* gem = Lord_gemXml::singleton().getCellByKey(item.id);
        if (!isGem || !gem || LogicLordEquipment::containEffect(gem->effects, condition))
            all.push_back({isGem ? SLordThing::Gem : SLordThing::Material, item.id});
    }
    const auto orderOf = [=](const SLordThing& thing) {
        const auto* material = Lord_materialXml::singleton().getCellByKey(thing.id);
        // Negated ids put the higher gem first: 13 and 12 sort as -13 and -12. Materials go by
        // Sort_id, those without a row counting as 0, and equal ones keep the bag's order.
        return isGem ? -thing.id : material ? material->Sort_id : 0;
    };
    std::ranges::stable_sort(all, {}, orderOf);
    return all;
}

void LordEquipWarehouseUI::refreshItems()
{
    static constexpr const char* kEmpty[] = {
        "lord_store_empty", "lord_store_no_gems", "lord_store_no_material"};
    auto all = things();
    ui.show("m_pTxtEmpty", all.empty());
    ui.text("m_pTxtEmpty", s_look->conditions[s_look->page] ? "lord_store_none_fits" : kEmpty[s_look->page]);
    ui.text(
        "m_pTxtEquipCount", "armory_forge_equip_count",
        equipment().GetAllEquipments().size() + equipment().IsForging(), LogicLordEquipment::kMost);
    ui.show("m_pImgNew0", equipment().HasNewEquipment());
    m_things.fill(std::move(all), [](const SLordThing& thing) { return thing.id; });
}
