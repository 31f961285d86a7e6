#include "UI/Lord/Equipment/LordEquipBookUI.h"

#include "Config/Global.h"
#include "Config/Item.h"
#include "Config/Text.h"
#include "Logic/Bag/ItemManager.h"
#include "Logic/Store/CGiftPackManager.h"
#include "UI/Foundation/Growth/EffectLineCell.h"
#include "UI/Foundation/Help/CHelpUI.h"
#include "UI/Lord/Equipment/LordEquipForgeUI.h"
#include "UI/Store/CGiftPackPopUI.h"

using Row = LogicLordEquipment::Row;
static constexpr int kMaterials = 4;
static constexpr float kLine = 52; // the height of an effect

// How a kind is got
enum { kFromPack = 0, kByForging = 1, kNotYet = 2, kHidden = 3 }; // hidden: only its suit's book has it

static int packOf(const Row&) // 0: it is not for sale now
{
    const int pack = CGlobalConfig::singleton().lord_NewEquip.GiftID;
    return CGiftPackManager::singleton().getFirstGiftPack(pack) ? pack : 0;
}

void LordEquipBluePrint::show(int config, bool hasButton)
{
    const Row* row = LogicLordEquipment::rowOf(config);
    if (!row) return;
    showKind(ui.find(Name<>("m_pPanelItem")), config);
    showKindTexts(ui, *row);
    showMaterials(*row);
    ui.show("m_pBtnForge", hasButton);
    if (hasButton) showForgeButton(*row);

    constexpr float kBare = 196;
    const auto lines = inGroups(effectsOfKind(config).lines());
    setContentSize({getContentSize().w, kBare + kLine * float(std::max<size_t>(1, lines.size()))});
    m_effects.fill<EffectLineCell>(lines);
    fitToWidth(m_effects);
}

void LordEquipBluePrint::showMaterials(const Row& row)
{
    const bool needsPiece = LogicLordEquipment::rowOf(row.consume_equip);
    ui.show("m_pImgPreEquip", needsPiece);
    if (needsPiece) {
        ui.image("m_pImgPreEquip", LogicLordEquipment::rowOf(row.consume_equip)->icon);
        ui.gray("m_pImgPreEquip", equipment().GetEquipmentCountByID(row.consume_equip).empty());
    }
    for (int i = 0; i < kMaterials; ++i) {
        const bool isUsed = size_t(i) < row.forging.size();
        ui.show(numbered("m_pPanelMat%d", i), isUsed);
        if (!isUsed) continue;
        const auto& material = row.forging[size_t(i)];
        showItem(ui.find(Name<>(numbered("m_pPanelMaterial%d", i))), int(material.id));
        ui.percent(
            numbered("m_pLoadingBar%d", i), int64_t(ItemManager::singleton().getItemCount(int(material.id))),
            int64_t(material.count));
    }
}

void LordEquipBluePrint::showForgeButton(const Row& row)
{
    ui.show("m_pBtnForge", row.isforging == kFromPack || row.isforging == kByForging);
    ui.click("m_pBtnForge", [this, &row] { onForge(row); });
    if (row.isforging == kByForging) {
        ui.allow("m_pBtnForge", true);
        return ui.text("m_pBtnForge", "lord_equip_build_btn15");
    }
    const int box = CGlobalConfig::singleton().getEquipItemBoxID(row.id);
    const bool isOwned = !equipment().GetEquipmentCountByID(row.id).empty() ||
        (box && ItemManager::singleton().getItemCount(box) > 0);
    ui.allow("m_pBtnForge", !isOwned && packOf(row));
    ui.text("m_pBtnForge", isOwned ? "lord_equip_build_btn22" : "lord_equip_build_btn24");
}

void LordEquipBluePrint::onForge(const Row& row)
{
    if (row.isforging == kByForging) {
        if (!needsSmithy()) LordEquipForgeUI::open({.config = row.id});
    } else if (const int pack = packOf(row))
        CGiftPackPopUI::open({pack});
}

// The list and its filters

LordBlueprints::LordBlueprints(
    Controls& ui, Name<Layout> panel, Filter& filter, std::function<void()> changed)
    : m_ui(ui),
      m_filter(filter),
      m_changed(std::move(changed)),
      m_qualities(
          ui, "m_pBtnQuality%d", "m_pImgQuality%d", 6,
          [this](int button) {
              m_filter.quality = button - 1;
              refresh();
          }),
      m_condition(ui, [this] { refresh(); }),
      m_list(
          ui, panel, TallList<LordEquipBluePrint>::Start::Top,
          {.count = [this] { return m_kinds.size(); },
           .layout = [](size_t) { return std::string("ui/lord_equip_blueprint.csb"); },
           .show = [this](LordEquipBluePrint& print, size_t row) { print.show(m_kinds[row], m_hasButtons); }})
{
    ui.whenBound([this] {
        m_ui.localise("m_pTxtLv", "m_pTxtEmpty", "m_pText_1");
        m_ui.click("m_pBtnSelectLv", [this] {
            m_filter.onlyWearable = !m_filter.onlyWearable;
            refresh();
        });
    });
    listen(ItemManager::singleton().itemsChanged, [this](const auto&, const auto&) { refresh(); });
    listen(CGiftPackManager::singleton().changed, [this] { refresh(); });
    listen(equipment().piecesChanged, [this] { refresh(); });
}

void LordBlueprints::show(Belongs belongs, bool hasButtons)
{
    m_belongs = std::move(belongs);
    m_hasButtons = hasButtons;
    m_qualities.mark(m_filter.quality + 1);
    m_condition.follow(ConditionFilter::OfPieces, m_filter.condition);
    refresh();
}

static int placeOfPart(int part) // among equals
{
    static constexpr int kPlaces[] = {0, 5, 1, 3, 4, 2, 6};
    return part >= 0 && size_t(part) < std::size(kPlaces) ? kPlaces[part] : 0;
}

void LordBlueprints::refresh()
{
    if (!m_belongs) return;
    std::vector<const Row*> rows;
    for (const Row* row : Lord_equipXml::singleton().getDataArr()) {
        const bool fits = m_belongs(*row) && (m_filter.quality < 0 || row->quality == m_filter.quality) &&
            (!m_filter.onlyWearable || LogicLordEquipment::isWearable(*row));
        if (fits && LogicLordEquipment::containEffect(row->effects, m_filter.condition)) rows.push_back(row);
    }
    std::ranges::stable_sort(rows, std::greater(), [](const Row* row) {
        return std::tuple(row->quality, row->lv, -placeOfPart(row->parts));
    });
    const auto before = std::exchange(m_kinds, {});
    for (const Row* row : rows)
        m_kinds.push_back(row->id);
    m_ui.show("m_pImgSelectedLv", m_filter.onlyWearable);
    m_ui.show("m_pTxtEmpty", m_kinds.empty());
    m_kinds == before ? m_list.refresh() : m_list.reload();
    if (m_changed) m_changed();
}

LordEquipBluePrint* LordBlueprints::first()
{
    LordEquipBluePrint* found = nullptr;
    m_list.forEachCell([&](LordEquipBluePrint& print, size_t row) {
        if (row == 0) found = &print;
    });
    return found;
}

// The whole book

void LordEquipBookUI::initData(const int& type)
{
    const LordSuit* suit = CClientGlobalConfig::singleton().getLordForgeSuit(type);
    suit ? ui.text("m_pTextInfo", suit->name) : ui.localise("m_pTextInfo");
    m_parts.mark(*s_part);
    showPart();
}

void LordEquipBookUI::showPart()
{
    m_prints.show([this](const Row& row) {
        return row.isforging != kHidden && row.parts == *s_part + 1 && (!data || row.type == data);
    });
}

// Suits

static void showMarks(Controls& ui, const LordSuit& suit)
{
    static constexpr struct {
        const char *image, *text;
    } kMarks[] = {
        {"m_pImgFirstMark", "m_pTxtFirstMark"},
        {"m_pImgSecondMark", "m_pTxtSecondMark"},
        {"m_pImgThirdMark", "m_pTxtThirdMark"}};
    for (size_t i = 0; const auto& [image, text] : kMarks) {
        const auto* mark =
            i < suit.mark.size() ? CClientGlobalConfig::singleton().getLordSuitMark(suit.mark[i]) : nullptr;
        ui.show(image, mark);
        ui.show(text, mark);
        if (mark) ui.image(image, mark->img), ui.text(text, mark->tid);
        ++i;
    }
}

namespace {
class SuitRow final : public CellTemplate {
public:
    SuitRow() : CellTemplate("ui/lord_equip_suit_row.csb") {}
    void show(const LordSuit& suit)
    {
        setTag(suit.id);
        ui.image("m_pImgBk", suit.img);
        ui.text("m_pTxtName", "armory_forge_suits_type3", tr(suit.name));
        showMarks(ui, suit);
        setClickFunction([id = suit.id](Widget&) { LordEquipSuitBookUI::open(id); });
    }
};

class ConditionCell final : public CellTemplate {
public:
    ConditionCell() : CellTemplate("ui/lord_equip_filter_row.csb") {}
    void show(int condition)
    {
        this->condition = condition;
        ui.plain("m_pTxtCondition", ConditionFilter::nameOf(condition));
    }
    int condition = 0;
};
} // namespace

void LordEquipSuitUI::initControls()
{
    m_suits.fill<SuitRow>(CClientGlobalConfig::singleton().getLordForgeSuits());
}

void LordEquipSuitUI::getWidgetAsync(const std::string& name, const std::function<void(Widget*)>& found)
{
    const int suit = std::atoi(name.c_str());
    if (const ListView* list = suit ? m_suits.view() : nullptr)
        for (Widget* row : list->getItems())
            if (row->getTag() == suit) return found(row);
    IUniqueDialog::getWidgetAsync(name, found);
}

void LordEquipSuitBookUI::bindController()
{
    ui.localise("m_pTxtAttrTitle", "m_pTxtMark");
    ui.click("m_pImgArrow", [this] {
        m_isBonusShown = !m_isBonusShown;
        calAttribute();
    });
    ui.click("m_pBtnHelpInfo", [this] {
        if (const auto* suit = CClientGlobalConfig::singleton().getLordForgeSuit(data)) callHelpUI(suit->tid);
    });
}

void LordEquipSuitBookUI::initData(const int& suit)
{
    if (LogicLordEquipment::isPlayed()) s_filter->quality = 0; // the tutorial means the first piece
    const LordSuit* found = CClientGlobalConfig::singleton().getLordForgeSuit(suit);
    if (found) {
        ui.text("m_pTextInfo", found->name);
        ui.image("m_pImgBk", found->img);
        showMarks(ui, *found);
    }
    const bool hasHelp = found && !found->tid.empty(); // then its pieces are not forged
    ui.show("m_pBtnHelpInfo", hasHelp);
    m_prints.show([this](const Row& row) { return row.type == data; }, !hasHelp);
}

EffectSum LordEquipSuitBookUI::bonusOf(int suit, int quality)
{
    constexpr int kRing = 6, kRings = 3;
    std::map<int, const Row*> parts;
    for (const Row* row : Lord_equipXml::singleton().getDataArr())
        if (row->type == suit && row->quality == quality) parts.try_emplace(row->parts, row);
    EffectSum sum;
    for (const auto& [part, row] : parts)
        for (int i = 0; i < (part == kRing ? kRings : 1); ++i)
            sum.addAll(row->effects);
    return sum;
}

void LordEquipSuitBookUI::calAttribute()
{
    constexpr int kBest = 4;
    const bool isAny = s_filter->quality < 0;
    int quality = isAny ? kBest : s_filter->quality;
    auto lines = bonusOf(data, quality).lines();
    while (isAny && lines.empty() && quality > 0) // simple suits have no better pieces
        lines = bonusOf(data, --quality).lines();
    ui.image("m_pArrowImg", m_isBonusShown ? "theme/arrow_down.png" : "theme/arrow_right.png");
    if (!m_isBonusShown) lines.clear();
    m_bonus.fill<EffectLineCell>(lines);
    fitToWidth(m_bonus);
    makeRoom();
}

void LordEquipSuitBookUI::makeRoom() // the bonuses push the list down
{
    Node* list = ui.find(Name<>("m_pPanelList"));
    auto* bonus = ui.find(Name<Widget>("m_pPanelAttribute"));
    if (!list || !bonus) return;
    constexpr float kGap = 8, kEdges = 24, kMargin = 2;
    const float bottom = list->getPosition().y, top = bonus->getPosition().y + bonus->getContentSize().h;
    const float needed = kEdges + (kLine + kMargin) * float(m_bonus.size());
    const float height = m_bonus.size() ? std::min(needed, (top - bottom) / 2) : 0;
    bonus->setVisible(height > 0);
    if (height > 0) {
        bonus->setContentSize({bonus->getContentSize().w, height});
        bonus->setPosition({bonus->getPosition().x, top - height});
        bonus->layOutChildren();
    }
    list->setContentSize({list->getContentSize().w, top - bottom - (height > 0 ? height + kGap : 0)});
    m_prints.resize();
}

void LordEquipSuitBookUI::getWidgetAsync(const std::string& name, const std::function<void(Widget*)>& found)
{
    LordEquipBluePrint* first = name == "m_pBtnForge" ? m_prints.first() : nullptr;
    first ? found(first->getButton()) : IUniqueDialog::getWidgetAsync(name, found);
}

// Choosing an effect

void LordEquipFilterUI::bindController()
{
    ui.localise("m_pTxtInfo", "m_pBtnConfirm");
    ui.click("m_pBtnConfirm", [this] {
        const auto confirmed = std::exchange(data.confirmed, {});
        const int condition = data.condition;
        closeUI();
        if (confirmed) confirmed(condition);
    });
}

void LordEquipFilterUI::initData(const SLordFilter& filter)
{
    std::vector<int> conditions = {0};
    const auto& own = ConditionFilter::conditions(filter.kind);
    conditions.insert(conditions.end(), own.begin(), own.end());
    m_conditions.fill<ConditionCell>(conditions);
    choose(filter.condition);
}

void LordEquipFilterUI::choose(int condition)
{
    data.condition = condition;
    const ListView* list = m_conditions.view();
    if (!list) return;
    for (Widget* row : list->getItems())
        if (auto* cell = dynamic_cast<ConditionCell*>(row)) {
            cell->ui.show("m_pImgCheck", cell->condition == condition);
            cell->setClickFunction([this, own = cell->condition](Widget&) { choose(own); });
        }
}
