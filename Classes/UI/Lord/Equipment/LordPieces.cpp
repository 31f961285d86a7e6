#include "UI/Lord/Equipment/LordPieces.h"

#include "Config/Client.h"
#include "Config/Item.h"
#include "Config/Xml/Lord.h"
#include "Logic/City/CBuildingDataManager.h"
#include "Logic/PlayerUser.h"
#include "UI/Foundation/Follow.h"
#include "UI/Foundation/Growth/EffectLineCell.h"
#include "UI/Foundation/IEffect.h"
#include "UI/Foundation/Items/CItemViewUI.h"
#include "UI/Foundation/Items/EquipmentCellUI.h"
#include "UI/Foundation/Items/ItemCellUI.h"
#include "UI/Foundation/Menus/FilterUI.h"
#include "UI/Foundation/MessageBox/CMessageBoxMgr.h"
#include "UI/Foundation/Texts/TextStyles.h"
#include "UI/Foundation/Tips/CSystemTip.h"
#include "UI/Lord/Equipment/LordEquipForgeUI.h"
#include "UI/Lord/Equipment/LordEquipForgeUI_WakeUp.h"
#include "UI/Lord/Equipment/LordEquipmentGemChangeUI.h"
#include "UI/Lord/Equipment/LordEquipmentInfoUI.h"
#include "UI/Task/TaskRoute.h"

template <class Cell>
static void put(Node& holder, const Ref<Cell>& cell)
{
    cell->setAnchorPoint({});
    cell->setTouchEnabled(false);
    cell->setScale(holder.getContentSize().w / std::max(1.f, cell->getContentSize().w));
    holder.addChild(cell);
}

void adornChosen(Widget& cell, bool isChosen, float margin)
{
    constexpr int kChosen = 14505;
    constexpr float kFrame = 112; // its side
    Node* before = cell.getChildByTag(kChosen);
    if (before && !isChosen) before->removeFromParent();
    IEffect* light = before || !isChosen ? nullptr : IEffect::adorn(kChosen, &cell);
    if (!light) return;
    const Size size = cell.getContentSize();
    light->setTag(kChosen);
    light->setPosition({size.w / 2, size.h / 2});
    light->setScale((size.w - 2 * margin) / kFrame);
    light->stir();
}

void showName(Controls& ui, Name<TextHolder> label, const std::string& name, int quality)
{
    ui.text(label, "armory_forge_name", name);
    if (TextHolder* text = ui.find(label)) setTxtWhiteBackgroundQuality(*text, quality);
}

void showKindTexts(Controls& ui, const LogicLordEquipment::Row& kind)
{
    showName(ui, "m_pTxtEquipName", tr(kind.Tid), kind.quality);
    const char* level = LogicLordEquipment::isWearable(kind) ? "armory_forge_lv" : "armory_forge_lv_red";
    ui.text("m_pTxtEquipLv", level, kind.lv);
}

void showPiece(Node* holder, int id)
{
    if (!holder) return;
    const auto* piece = equipment().FindEquipment(id);
    if (!piece) return holder->removeAllChildren();
    std::string look = std::to_string(piece->configId);
    for (const int gem : piece->gems)
        look += ' ' + std::to_string(gem);
    if (holder->getChildByName(look)) return; // it is shown already
    holder->removeAllChildren();
    const auto cell = EquipmentCellUI::createItemCell();
    if (!cell) return;
    cell->setName(look);
    cell->setEquipmentInfo({piece->configId, piece->gems});
    put(*holder, cell);
}

void showKind(Node* holder, int config)
{
    if (!holder) return;
    holder->removeAllChildren();
    const auto cell =
        LogicLordEquipment::rowOf(config) ? EquipmentCellUI::createItemCell() : Ref<EquipmentCellUI>();
    if (!cell) return;
    cell->setEquipmentType(config);
    put(*holder, cell);
}

void showItem(Node* holder, int item, ItemCounts counts)
{
    if (!holder) return;
    holder->removeAllChildren();
    auto* cell = ItemCellUI::createItemCell(holder);
    if (!cell) return;
    cell->setItemID(item);
    if (counts == ItemCounts::Hidden) cell->hideItemCount();
    cell->setClickEnabled(false);
    cell->setTouchEnabled(false);
}

// Places

std::array<int, LogicLordEquipment::kPlaces> wornPieces()
{
    std::array<int, LogicLordEquipment::kPlaces> pieces{};
    for (int slot = 0; slot < LogicLordEquipment::kPlaces; ++slot)
        pieces[size_t(slot)] = equipment().GetSlotEquipID(slot);
    return pieces;
}

void showPlaces(Controls& ui, const std::array<int, LogicLordEquipment::kPlaces>& pieces)
{
    for (int slot = 0; slot < LogicLordEquipment::kPlaces; ++slot) {
        const int piece = pieces[size_t(slot)], name = slot + 1;
        const bool isFilled = equipment().FindEquipment(piece),
                   isOpen = LogicLordEquipment::IsSlotUnLock(slot);
        const bool canFill = isOpen && !isFilled &&
            !equipment().GetEquipmentCountByType(LogicLordEquipment::partOf(slot), true).empty();
        ui.show(numbered("m_pLayerAdd_%d", name), canFill);
        ui.show(numbered("m_pLayerLock_%d", name), !isOpen);
        ui.text(
            numbered("m_pTextLock_%d", name), "lord_equip_build_text5",
            LogicLordEquipment::unlockLevel(slot));
        ui.show(numbered("Slot_%d_DeftIcon", name), !isFilled);
        showPiece(ui.find(Name<>(numbered("m_pLayerEf_%d", name))), piece);
    }
}

bool isPlaceLocked(int slot)
{
    if (LogicLordEquipment::IsSlotUnLock(slot)) return false;
    CSystemTip::showTid("lord_equip_build_text32", LogicLordEquipment::unlockLevel(slot));
    return true;
}

// Effects

namespace {
class EffectGroupCell final : public IBaseUIComponent {
public:
    EffectGroupCell() : IBaseUIComponent("ui/lord_effect_group.csb") {}
    void show(int group, const char* title)
    {
        ui.text("m_pNameLab0", title, tr("lord_equip_build_group_" + std::to_string(group)));
    }
};
} // namespace

using Lines = std::vector<EffectSum::Line>;

static std::map<int, Lines> groupsOf(const Lines& lines) // without those that the table doesn't know
{
    std::map<int, Lines> groups;
    for (const auto& line : lines)
        if (const auto* row = Lord_effectXml::singleton().getCellByKey(line.type))
            groups[row->text_type].push_back(line);
    return groups;
}

Lines inGroups(const Lines& lines)
{
    Lines sorted;
    for (const auto& [group, own] : groupsOf(lines))
        sorted.insert(sorted.end(), own.begin(), own.end());
    return sorted;
}

void showEffects(List& list, const Lines& lines, const char* title)
{
    const auto groups = groupsOf(lines);
    {
        Refill rows(list);
        for (const auto& [group, own] : groups) {
            rows.add<EffectGroupCell>(group, title);
            for (int row = 0; const auto& line : own)
                rows.add<EffectLineCell>(line, row++);
        }
    }
    fitToWidth(list);
}

void showPieceEffects(List& list, int piece, int worn)
{
    const EffectSum own = equipment().effectsOf(piece);
    if (piece == worn) return showEffects(list, own.values());
    const char* title = worn ? "lord_equip_compared" : kGroupTitle;
    showEffects(list, own.changes(equipment().effectsOf(worn)), title);
}

EffectSum effectsOfKind(int config)
{
    EffectSum sum;
    if (const auto* row = LogicLordEquipment::rowOf(config)) sum.addAll(row->effects);
    return sum;
}

EffectSum effectsOfGem(int gem)
{
    EffectSum sum;
    if (const auto* row = Lord_gemXml::singleton().getCellByKey(gem)) sum.addAll(row->effects);
    return sum;
}

// What can be done with a piece

const char* upgradeTitle(int piece)
{
    using enum LogicLordEquipment::Upgrade;
    const auto status = equipment().getEquipUpgradeStatus(piece);
    return status == Awake     ? "lord_equip_honor_btn1"
        : status == AwakeAgain ? "lord_equip_honor_btn2"
                               : "lord_equip_build_btn20";
}

void showUpgrade(Controls& ui, Name<Button> button, int piece)
{
    const auto* found = equipment().FindEquipment(piece);
    const bool isLast = found && !equipment().isEquipEnableWakeUp(piece) &&
        !LogicLordEquipment::GetNextForgeEquipID(found->configId);
    ui.allow(button, !isLast);
    ui.text(button, isLast ? "armory_forge_tips_1" : upgradeTitle(piece));
}

bool needsSmithy()
{
    constexpr int kBuild = 5; // a way of tasks: to a free place for it
    if (CBuildingDataManager::singleton().getHighestLvl(kSmithy) > 0) return false;
    CSystemTip::showTid("lord_equip_build_text31");
    TaskRoute::go({.skipType = kBuild, .skipValue = kSmithy}, 0);
    return true;
}

static void openForgeOf(int piece)
{
    const bool awakes = equipment().isEquipEnableWakeUp(piece);
    const auto* found = equipment().FindEquipment(piece);
    if (!awakes && !found) return;
    if (auto* info = LordEquipmentInfoUI::_getDialog()) info->closeUI(); // it would cover the smithy
    if (awakes) return LordEquipForgeUI_WakeUp::open(piece);
    const int next = LogicLordEquipment::GetNextForgeEquipID(found->configId);
    LordEquipForgeUI::open({.config = next ? next : found->configId, .piece = piece});
}

void upgradePiece(int piece)
{
    if (!needsSmithy()) openForgeOf(piece);
}

void askToUpgradePiece(int piece)
{
    if (needsSmithy()) return;
    if (!equipment().FindUseEquipment(piece)) return openForgeOf(piece);
    CMessageBoxMgr::singleton().showConfirm(
        {.text = "armory_forge_tips_5", .stands = Stands::Leads, .buttonText = "item_pop_btn_01"},
        [piece] { openForgeOf(piece); });
}

void openForge(const char* then)
{
    const auto& forge = equipment().GetLordEquipForgeInfo();
    const auto* row = LogicLordEquipment::rowOf(forge.configId);
    if (row && LogicLordEquipment::GetHonourForgeEquipID(forge.configId) == forge.configId)
        LordEquipForgeUI_WakeUp::open(forge.equipId);
    else
        LordEquipForgeUI::open({.config = forge.configId, .piece = forge.equipId, .then = then});
}

void askToDestroy(int piece)
{
    const auto* found = equipment().FindEquipment(piece);
    const auto* row = found ? LogicLordEquipment::rowOf(found->configId) : nullptr;
    if (!row) return;
    CMessageBoxMgr::singleton().showConfirm(
        {.text = row->forging.empty() ? "lord_equip_check5" : "lord_equip_check1",
         .stands =
             [piece] { return equipment().FindEquipment(piece) && !equipment().FindUseEquipment(piece); },
         .buttonText = "lord_equip_build_btn19"},
        [piece] { equipment().requestDestroyEquip(piece); });
}

bool tellWhyNotWear(int piece)
{
    using enum LogicLordEquipment::WhyNot;
    const auto why = equipment().whyNotWear(piece);
    if (why == Nothing) return false;
    const auto& row = *LogicLordEquipment::rowOf(equipment().FindEquipment(piece)->configId);
    if (why == LordLevel)
        CSystemTip::showTid(
            "lord_equip_build_tiaojian_shuxing4", row.lv, GetMainPlayer()->getValue(kAttrLordLevel));
    else
        CSystemTip::showTid(
            "lord_equip_build_tiaojian_shuxing5", LogicLordEquipment::IsUnlockPart(row.parts),
            CBuildingDataManager::singleton().getHighestLvl(kSmithy));
    return true;
}

// Cells

void LordPieceCell::show(const SLordThing& thing)
{
    setTag(thing.id);
    Node* holder = ui.find(Name<>("m_pItemRootNd"));
    const bool isPiece = thing.kind == SLordThing::Piece,
               isForged = isPiece && thing.id == SLordThing::kOnAnvil;
    if (isForged)
        showKind(holder, equipment().GetLordEquipForgeInfo().configId);
    else if (isPiece)
        showPiece(holder, thing.id);
    else
        showItem(holder, thing.id, ItemCounts::Shown);
    const auto* piece = isPiece ? equipment().FindEquipment(thing.id) : nullptr;
    const auto* row = piece ? LogicLordEquipment::rowOf(piece->configId) : nullptr;
    const bool isInSuit = equipment().isEditingSuit() && equipment().GetEditSuitSlot(thing.id) >= 0;
    ui.gray("m_pItemRootNd", row && !LogicLordEquipment::isWearable(*row));
    ui.show("m_pImageTip", isPiece && equipment().IsNewEquipment(thing.id));
    ui.show("m_pPanelMask0", isForged);
    ui.show(
        "Use",
        piece &&
            (equipment().isEditingSuit() ? isInSuit : equipment().FindUseEquipment(thing.id) != nullptr));
}

std::vector<SSocket> socketsOf(int piece)
{
    std::vector<SSocket> all;
    for (int socket = 0; equipment().FindEquipment(piece) && socket < LogicLordEquipment::kSockets; ++socket)
        all.push_back({piece, socket});
    return all;
}

void GemSocketCell::show(const SSocket& at)
{
    const auto* piece = equipment().FindEquipment(at.piece);
    if (!piece) return;
    const int gem = piece->gems[size_t(at.socket)];
    const auto* item = ItemConfig::singleton().getItemInofByID(gem);
    ui.show("Icon", item);
    ui.show("Quality0", item);
    ui.show("panel_add", !item);
    const bool hasBetter = equipment().HasBestGem(at.piece, at.socket);
    ui.show("Point", item && hasBetter);
    ui.show("Add", !item && hasBetter);
    if (item) {
        ui.image("Icon", item->IconFile);
        ui.image("Quality0", item->qualityBg);
    }
    ui.click("m_pGemItem", [at, gem] {
        gem ? CItemViewUI::showItemViewUIByItemID(gem) : LordEquipmentGemChangeUI::open(at);
    });
    ui.show("Image_remove", item);
    ui.click("Image_remove", [at] { CLordRemoveGemItemUI::open(at); });
    ui.text("m_pTextBtn", item ? "lord_equip_build_btn17" : "lord_equip_build_btn18");
    ui.click(
        "Use", [at, item] { item ? CLordRemoveGemItemUI::open(at) : LordEquipmentGemChangeUI::open(at); });
}

// Filters

ConditionFilter::ConditionFilter(Controls& ui, std::function<void()> changed)
    : m_ui(ui),
      m_changed(std::move(changed))
{
    ui.whenBound([this] { m_ui.click("m_pPopMenuBg", [this] { toggle(); }); });
}

void ConditionFilter::follow(Kind kind, int& condition)
{
    m_kind = kind;
    m_condition = &condition;
    update();
}

std::string ConditionFilter::nameOf(int condition)
{
    return tr("armory_forge_attr_name_3", tr(LogicLordEquipment::GetConditionNameTid(condition)));
}

const std::vector<int>& ConditionFilter::conditions(Kind kind)
{
    const auto& config = CClientGlobalConfig::singleton();
    return kind == OfGems ? config.LordGemFilter.conditions : config.LordEquipFilter.conditions;
}

void ConditionFilter::update()
{
    m_ui.plain("m_pTxtCondition", nameOf(condition()));
    m_ui.showLong("m_pTxtCondition");
}

void ConditionFilter::toggle()
{
    Node* anchor = m_ui.find(Name<>("m_pMenuNode"));
    if (!anchor || !m_condition) return;
    std::vector<FilterRow> rows = {{0, nameOf(0)}};
    for (const int condition : conditions(m_kind))
        rows.push_back({condition, nameOf(condition)});
    FilterUI::toggle(*anchor, rows, *m_condition, [this](int condition) {
        if (std::exchange(*m_condition, condition) == condition) return;
        update();
        m_changed();
    });
}

MarkedButtons::MarkedButtons(
    Controls& ui, const char* button, const char* mark, int count, std::function<void(int)> chosen)
    : m_ui(ui),
      m_mark(mark),
      m_count(count)
{
    ui.whenBound([this, button, chosen = std::move(chosen)] {
        for (int i = 0; i < m_count; ++i)
            m_ui.click(numbered(button, i), [this, i, chosen] {
                if (i == m_marked) return;
                this->mark(i);
                chosen(i);
            });
    });
}

void MarkedButtons::mark(int button)
{
    m_marked = button;
    for (int i = 0; i < m_count; ++i)
        m_ui.show(numbered(m_mark, i), i == button);
}
