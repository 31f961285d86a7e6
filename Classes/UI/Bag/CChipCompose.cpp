#include "UI/Bag/CChipCompose.h"

#include "Config/Hero.h"
#include "Config/Item.h"
#include "Logic/Bag/ItemManager.h"
#include "Protocol/Lord/ItemMsg.h"
#include "UI/Foundation/Items/BatchUse.h"
#include "UI/Foundation/Items/ItemCellUI.h"

namespace {
struct Needed {
    int id = 0, needed = 0;
    bool isFirst = false;
};

class CChipComposeCellItem final : public CellTemplate {
public:
    CChipComposeCellItem() : CellTemplate("ui/chip_compose_item_cell.csb") {}
    void show(const Needed& material)
    {
        const int owned = ItemManager::singleton().getItemCount(material.id);
        const bool isEnough = owned >= material.needed;
        ui.show("m_pImgAddFlag", !material.isFirst);
        ui.text(
            "m_pTextNum", isEnough ? "ui_chip_compose_item_num1" : "ui_chip_compose_item_num2", owned,
            material.needed);
        if (auto* cell = ItemCellUI::createItemCell(ui.find(Name<>("m_pItemRootNd")))) {
            cell->setItemID(material.id);
            cell->setItemCount(0);
            cell->setClickEnabled(true);
        }
        ui.gray("m_pItemRootNd", !isEnough);
    }
};
} // namespace

static std::string nameOf(int item)
{
    const auto* row = ItemConfig::singleton().getItemInofByID(item);
    return row ? tr(row->NameID) : "";
}

int CChipCompose::getComposeMax(int item)
{
    const auto* recipe = CEquipConfig::singleton().getEquipData(item);
    std::optional<int> most;
    for (const auto& [material, needed] : recipe ? recipe->Forging : NumberValues())
        if (needed > 0) {
            const int sets = int(ItemManager::singleton().getItemCount(material) / needed);
            most = std::min(most.value_or(sets), sets);
        }
    return most.value_or(0);
}

void CChipComposeCell::bindController()
{
    ui.localise("m_pTextBtnTitle");
    ui.click("m_pButtonCompose", [this] { compose(); });
}

void CChipComposeCell::show(const Recipe& recipe)
{
    m_recipe = recipe;
    const bool canMake = CChipCompose::getComposeMax(recipe.item) > 0;
    ui.text(
        "m_pTextItemName", canMake ? "ui_chip_compose_item_name1" : "ui_chip_compose_item_name2",
        nameOf(recipe.item));
    ui.allow("m_pButtonCompose", canMake);
    Node* holder = ui.find(Name<>("m_pItemRootNd"));
    if (holder) holder->removeAllChildren();
    if (auto* cell = ItemCellUI::createItemCell(holder)) {
        cell->setItemID(recipe.item);
        cell->setItemCount(0);
        cell->setClickEnabled(true);
    }
    ui.gray("m_pItemRootNd", !canMake);

    std::vector<Needed> materials;
    if (const auto* row = CEquipConfig::singleton().getEquipData(recipe.item))
        for (const auto& [id, needed] : row->Forging)
            materials.push_back({.id = id, .needed = int(needed)});
    std::ranges::stable_partition(materials, [&](const Needed& m) { return m.id == recipe.piece; });
    if (!materials.empty()) materials.front().isFirst = true;
    m_materials.fill<CChipComposeCellItem>(materials);
}

void CChipComposeCell::compose() const
{
    ScreenClasses::open(
        "UsedItemInBatches",
        UseParams{
            .itemId = m_recipe.item,
            .use =
                [](int item, int count) {
                    if (count > 0)
                        MessageSubject::singleton().send(
                            CMSG_ITEM_EQUIP_COMPLEX{.itemId = item, .count = count});
                },
            .most = [item = m_recipe.item] { return CChipCompose::getComposeMax(item); },
            .text = {"ui_chip_compose_ui_tip", nameOf(m_recipe.item)},
            .buttonText = "lord_equip_build_btn6"});
}

void CChipCompose::bindController()
{
    ui.localise("m_pTxtTip");
    listen(ItemManager::singleton().itemsChanged, [this](const auto&, const std::vector<int>&) { update(); });
}

void CChipCompose::initData(const int& piece)
{
    ui.text("m_pTextTitle", own, nameOf(piece));
    update();
}

void CChipCompose::update()
{
    const auto* items = CEquipConfig::singleton().getChipToItems(data);
    std::vector<CChipComposeCell::Recipe> recipes;
    for (const int item : items ? *items : std::vector<int>())
        recipes.push_back({item, data});
    const auto others = std::ranges::stable_partition(
        recipes, [](const auto& recipe) { return getComposeMax(recipe.item) > 0; });
    std::reverse(recipes.begin(), others.begin()); // the best of them is the last in the table
    m_recipes.fill<CChipComposeCell>(recipes);
}
