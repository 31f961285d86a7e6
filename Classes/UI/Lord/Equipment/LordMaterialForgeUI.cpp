#include "UI/Lord/Equipment/LordMaterialForgeUI.h"

#include "Base/Format.h"
#include "Config/Item.h"
#include "Config/Xml/Lord.h"
#include "Logic/Bag/ItemManager.h"
#include "UI/Foundation/Texts/WrappedText.h"
#include "UI/Lord/Equipment/LordEquipForgeBase.h"
#include "UI/Lord/Equipment/LordEquipMatShop.h"

static int countOf(int item)
{
    return ItemManager::singleton().getItemCount(item);
}

void LordMaterialForgeUI::bindController()
{
    ui.localise("m_pTopTextMerge", "m_pTopTextResolve", "m_pBtnMatSrc");
    ui.click("m_pBtnMerge", [this] { go(); });
    ui.click("m_pBtnMatSrc", [this] {
        const auto* row = Lord_materialXml::singleton().getCellByKey(data.thing.id);
        if (row) return LordEquipMatShop::open({.kind = SMatShop::Materials, .type = row->type});
        LordEquipMatShop::open({.kind = SMatShop::Gems});
    });
    listen(ItemManager::singleton().itemsChanged, [this](const auto&, const std::vector<int>&) {
        const bool isNew = std::exchange(m_hasAsked, false) || !m_count.most();
        isNew ? begin() : update(); // whatever else comes in, his choice stays
    });
}

void LordMaterialForgeUI::initData(const SMaterialForge&)
{
    m_hasAsked = false;
    const bool isGem = data.thing.kind == SLordThing::Gem;
    const auto chain = isGem ? LogicLordEquipment::GetGemAdvanceSheet(data.thing.id)
                             : LogicLordEquipment::GetMaterialAdvanceSheet(data.thing.id);
    m_steps.clear();
    for (const int step : chain)
        if (auto* cell = m_steps.add<ForgeStepCell>(SLordThing{data.thing.kind, step}))
            cell->setClickFunction([this, step](Widget&) { choose(step); });
    m_modes.choose(data.isDecomposing);
    begin();
}

void LordMaterialForgeUI::begin()
{
    update();
    m_count.set(m_count.most());
}

void LordMaterialForgeUI::choose(int item)
{
    data.thing.id = item;
    begin();
}

bool LordMaterialForgeUI::canWork(int item) const
{
    if (data.isDecomposing) return LogicLordEquipment::madeFrom(item).id && countOf(item) > 0;
    return LogicLordEquipment::mostToMerge(item) > 0;
}

void LordMaterialForgeUI::update()
{
    const int item = data.thing.id;
    const auto* row = ItemConfig::singleton().getItemInofByID(item);
    if (!row) return;
    const bool isGem = data.thing.kind == SLordThing::Gem, isDecomposing = data.isDecomposing;
    static constexpr const char* kTitles[2][2] = {
        {"armory_forge_title_3", "armory_forge_title_5"}, {"armory_forge_title_1", "armory_forge_title_6"}};
    ui.text("m_pTextInfo", kTitles[isGem][isDecomposing]);
    if (const ListView* list = m_steps.view())
        for (Widget* each : list->getItems())
            if (auto* cell = dynamic_cast<ForgeStepCell*>(each)) {
                cell->setSelected(cell->id() == item);
                cell->setTip(canWork(cell->id()));
            }
    showName(ui, "m_pTxtItemName", tr(row->NameID), row->Quality);
    ui.show("m_pTxtDescribe", !isGem);
    if (Text* text = ui.find(Name<Text>("m_pTxtDescribe")); text && !isGem)
        showText(*text, ItemManager::getItemDes(item));
    showEffects(m_effects, effectsOfGem(item).values());

    const ItemCount from = LogicLordEquipment::madeFrom(item);
    ui.show("m_pPanelMaterial0", from.id);
    ui.show("m_pImgMergeArrow", from.id && !isDecomposing);
    ui.show("m_pImgResolveArrow", from.id && isDecomposing);
    if (from.id) showItem(ui.find(Name<>("m_pPanelMaterial0")), int(from.id));
    showItem(ui.find(Name<>("m_pPanelMainItem")), item);
    const int needed = isDecomposing ? 1 : int(from.count),
              has = countOf(isDecomposing ? item : int(from.id));
    const char* count = isDecomposing ? "m_pTxtItemNum" : "m_pTxtMatNum0"; // beside what is used up
    ui.hide("m_pTxtItemNum", "m_pTxtMatNum0");
    ui.show(count, from.id);
    ui.text(
        count, has < needed ? "armory_forge_count_red" : "armory_forge_count_blue", getFormatCount(has),
        getFormatCount(needed));

    constexpr int64_t kMostShown = 9996;
    const int64_t unit = isDecomposing ? std::max<int64_t>(1, from.count) : 1;
    const int64_t most = !canWork(item) ? 0 : isDecomposing ? has : LogicLordEquipment::mostToMerge(item);
    const int64_t limit = std::min(most, kMostShown / unit);
    m_count.setRange(std::min<int64_t>(1, limit), limit);
    ui.show("m_pLayerInput", limit > 0);
    ui.text("m_pBtnMerge", isDecomposing ? "lord_equip_build_btn19" : "armory_forge_merge");
    showCount();
}

void LordMaterialForgeUI::showCount() // of what will come of it
{
    const int64_t unit =
        data.isDecomposing ? std::max<int64_t>(1, LogicLordEquipment::madeFrom(data.thing.id).count) : 1;
    ui.text("m_pTextFairyrevivelist_num", "item_ui_num", getFormatCount(m_count.amount() * unit));
    ui.text("m_pTextFairyrevivelist_nummax", "capture_res_max_num2", getFormatCount(m_count.most() * unit));
    ui.allow("m_pBtnMerge", m_count.amount() > 0);
}

void LordMaterialForgeUI::go()
{
    auto& equipment = LogicLordEquipment::singleton();
    const int item = data.thing.id, count = int(m_count.amount());
    m_hasAsked =
        data.isDecomposing ? equipment.requestDecompose(item, count) : equipment.requestMerge(item, count);
}
