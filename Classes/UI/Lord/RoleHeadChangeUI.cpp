/*
 * Fills the dialog in which the player picks a portrait or a frame, and decides which of them are
 * open to him. findItem turns a row of either table into the same Item, and isOpen judges it; the
 * cells, the use button and the two public checks all go through this pair. updateUI flattens the
 * groups into m_rows, from which the list takes the layout and content of each row. A tap on a
 * picture changes just m_chosen and rebuilds the rows; the server is asked in use, and the rows
 * are rebuilt again once the player's attribute changes.
 */
#include "UI/Lord/RoleHeadChangeUI.h"

#include "Base/DateTime.h"
#include "Config/Lord.h"
#include "Config/Text.h"
#include "Config/Xml/Chat.h"
#include "Config/Xml/CitySkin.h"
#include "Logic/Activity/ChampionshipManager.h"
#include "Logic/CUserManager.h"
#include "Logic/Empire/CEmperorWarActivityManager.h"
#include "Logic/Friends/CRedEnvelopesManager.h"
#include "Logic/Hero/HeroDataManager.h"
#include "Logic/Lord/LogicSkin.h"
#include "Logic/PlayerUser.h"
#include "UI/Foundation/IEffect.h"
#include "UI/Foundation/Texts/WrappedText.h"

// What opens a portrait and a frame; their tables number it differently.
namespace {
// Other is closed to everybody, so a condition that the tables below don't cover keeps its item
// locked.
enum class Way { Always, Hero, Age, Skin, King, Emperor, Championship, Other };

struct Item {
    int id = 0, group = 0, condition = 0, value = 0, effect = 0;
    std::string name, picture;
    Way way = Way::Other;
};
} // namespace

// Empty if the table of that panel has no such id. The same id can stand for different items in
// the two tables, so it has to travel together with its panel.
static std::optional<Item> findItem(HeadPanel panel, int id)
{
    if (panel == HeadPanel::Heads) {
        const auto* row = CLordHeadConfig::singleton().getHeadInfo(id);
        if (!row) return {};
        // The place in the array is the ConditionType: 2 is Hero here, but King among the frames.
        static constexpr Way kWays[] = {Way::Other, Way::Always, Way::Hero, Way::Age};
        // As a size_t a negative ConditionType becomes huge, so one comparison guards both ends:
        // -1 and 4 both end as Way::Other.
        return Item{
            .id = id,
            .group = row->ShowType,
            .condition = row->ConditionType,
            .value = row->ConditionValue,
            .name = row->HeadName,
            .picture = row->SmallIcon,
            .way = size_t(row->ConditionType) < std::size(kWays) ? kWays[row->ConditionType] : Way::Other};
    }
    const auto* row = Chat_boxXml::singleton().getCellByKey(id);
    if (!row) return {};
    static constexpr Way kWays[] = {Way::Other, Way::Always, Way::King, Way::Emperor,
                                    Way::Hero,  Way::Skin,   Way::Age,  Way::Championship};
    return Item{
        .id = id,
        .group = row->ShowType,
        .condition = row->ConditionType,
        .value = row->ConditionValue,
        .effect = row->EffectID,
        .name = row->Name,
        .way = size_t(row->ConditionType) < std::size(kWays) ? kWays[row->ConditionType] : Way::Other};
}

// The item's value is an age in seconds. Registered at 1000 with a value of 500, an account has
// 300 left at 1200; zero or less means that the age is reached.
static int64_t ageLeft(const Item& item) // seconds until the account is old enough
{
    return GetMainPlayer()->getRegiesterTime() + item.value - SSTimer::getServerTime();
}

// Nothing is remembered between calls, so the answer can change while the dialog is open. An empty
// item counts as closed, which lets callers hand over the result of findItem unchecked.
static bool isOpen(const std::optional<Item>& item)
{
    if (!item) return false;
    switch (item->way) {
    case Way::Always: return true;
    case Way::Hero: {
        const auto* hero = HeroDataManager::singleton().getHeroInfoByID(item->value);
        // A hero may be known without being recruited, and that is not enough.
        return hero && hero->recruited;
    }
    case Way::Age: return ageLeft(*item) <= 0;
    case Way::Skin: return LogicSkin::singleton().isHaveSkinByID(item->value);
    case Way::King: return GetMainPlayer()->isSelf(CRedEnvelopesManager::singleton().getKingQoxID());
    case Way::Emperor:
        return CEmperorWarActivityManager::singleton().GetPlayerOfficialID() ==
            CEmperorWarActivityManager::kEmperor;
    // Asked by the frame's own id; the condition value plays no part here.
    case Way::Championship: return ChampionshipManager::singleton().isChatBoxEnabled(item->id);
    case Way::Other: return false;
    }
    return false;
}

bool IsHeadIconEnabled(int head)
{
    return isOpen(findItem(HeadPanel::Heads, head));
}

bool IsHeadFrameEnabled(int frame)
{
    return isOpen(findItem(HeadPanel::Frames, frame));
}

static bool isWorn(HeadPanel panel, int id)
{
    return GetMainPlayer()->getValue(panel == HeadPanel::Heads ? kAttrPortrait : kAttrChatBox) == id;
}

// Rows

void RoleHeadListTitleUI::show(HeadPanel panel, const RoleHeadRow& row, int)
{
    const char* family = panel == HeadPanel::Heads ? "lord_head_type_{1}" : "lord_head_frame_type_{1}";
    ui.text("m_pTextTitle", own, tr(fillText(family, {row.group})));
}

// An id without a table row leaves the cell as it was.
void RoleHeadItemCell::show(int id, bool isChosen)
{
    const auto item = findItem(m_panel, id);
    if (!item) return;
    // A frame has no picture of its own here, so it is previewed around the portrait that the
    // player wears now.
    const int portrait = m_panel == HeadPanel::Heads ? id : int(GetMainPlayer()->getValue(kAttrPortrait));
    if (const auto* head = CLordHeadConfig::singleton().getHeadInfo(portrait))
        ui.image("m_pImageIcon", head->SmallIcon);
    if (Node* frame = ui.find(Name<>("m_pNodeEffect"))) {
        // The cell is shown again after each change, so the former effect must go first, or they
        // would pile up in the node.
        frame->removeAllChildren();
        IEffect* effect = item->effect ? IEffect::adorn(item->effect, frame) : nullptr;
        if (effect) effect->stir();
    }
    ui.show("m_pPanelSelect", isChosen);
    ui.show("m_pPanelUsed", isWorn(m_panel, id));
    ui.show("m_pPanelLock", !isOpen(item));
}

// Counts the holders from 1 up to the first gap: with _1, _2 and _4 the answer is 2. It can be 0,
// which initData raises to 1.
int RoleHeadItemList::columns()
{
    int count = 0;
    while (count < kMostColumns && ui.find(Name<>(numbered("m_pLayerback_%d", count + 1))))
        ++count;
    return count;
}

void RoleHeadItemList::show(HeadPanel panel, const RoleHeadRow& row, int chosen)
{
    for (size_t i = 0; i < kMostColumns; ++i) {
        Node* holder = ui.find(Name<>(numbered("m_pLayerback_%d", int(i + 1))));
        if (!holder) return;
        const bool isUsed = i < row.ids.size();
        holder->setVisible(isUsed);
        if (!isUsed) continue;
        // The cell is made at the first use of its holder and refilled afterwards. If it could not
        // be made, the holder stays empty and the check below skips it.
        if (holder->getChildren().empty())
            if (auto cell = makeCell<RoleHeadItemCell>(panel)) holder->addChild(cell);
        const int id = row.ids[i];
        if (!holder->getChildren().empty())
            if (auto* cell = dynamic_cast<RoleHeadItemCell*>(holder->getChildren().front().get()))
                cell->show(id, id == chosen);
        // The id is captured by value because updateUI discards the rows, while the handler lives
        // on.
        ui.click(numbered("m_pLayerback_%d", int(i + 1)), [this, id] { m_choose(id); });
    }
}

static std::string wayTo(HeadPanel panel, const Item& item)
{
    const char* family = panel == HeadPanel::Heads ? "lord_head_get_{1}" : "lord_head_frame_get_{1}";
    const std::string id = fillText(family, {item.condition});
    switch (item.way) {
    case Way::Hero: {
        const auto* hero = HeroDataManager::singleton().getHeroInfoByID(item.value);
        return tr(id, hero ? hero->getNameText() : "");
    }
    // The required days come first, then what is left, in whole days rounded down: two and a half
    // days read as 2. Three hours would give 0, so the least that is told is 1.
    case Way::Age: {
        const int64_t left = ageLeft(item);
        const std::string days = tr(id, item.value / kDaySec);
        return left <= 0 ? days
                         : days + " " + tr("lord_head_left_days", std::max<int64_t>(1, left / kDaySec));
    }
    // The name told is that of the first type that contains the skin. If none does, the text goes
    // without it.
    case Way::Skin:
        for (const auto* type : City_skinXml::singleton().getDataArr())
            if (type->getCellByKey(item.value)) return tr(id, tr(type->Name));
        return tr(id);
    default: return tr(id);
    }
}

void RoleHeadSelectedUI::show(HeadPanel panel, const RoleHeadRow& row, int chosen)
{
    const auto item = findItem(panel, chosen);
    if (!item) return;
    ui.localise("Text_1");
    ui.text("m_pTextItemusea", own, tr(item->name));
    ui.text("m_pTextItemuseb", "roles_head_select_ways", wayTo(panel, *item));
    // The arrows are numbered from 0 but the holders from 1, so column 2 belongs to m_pImgArrow2
    // and m_pLayerback_3.
    for (int i = 0; i < RoleHeadItemList::kMostColumns; ++i)
        ui.show(numbered("m_pImgArrow%d", i), i == row.column);
    ui.allow("m_pBtnItemuse", isOpen(item) && !isWorn(panel, chosen));
    ui.click("m_pBtnItemuse", [this, panel, chosen] { use(panel, chosen); });
}

void RoleHeadSelectedUI::use(HeadPanel panel, int id)
{
    if (!isOpen(findItem(panel, id))) return ui.allow("m_pBtnItemuse", false); // somebody else is king by now
    auto& users = CUserManager::singleton();
    panel == HeadPanel::Heads ? users.requestChangeHeadIcon(id) : users.requestChangeChatBox(id);
}

// The screen

void RoleHeadChangeUI::bindController()
{
    // A new skin can open a frame while the dialog is visible, so the locks are judged again.
    listen(LogicSkin::singleton().ownedChanged, [this] { updateUI(); });
    join(CUserManager::singleton(), this);
}

void RoleHeadChangeUI::onMainPlayerAttrChange(int attribute)
{
    // Changes of other attributes arrive here too and would rebuild the list for nothing.
    if (attribute == kAttrPortrait || attribute == kAttrChatBox) updateUI();
}

void RoleHeadChangeUI::initData(const HeadPanel& panel)
{
    // Cleared before the rows are built, as an id chosen in the other panel would open the details
    // of a different item.
    m_chosen = kNone;
    ui.text(
        "m_pTextTitle",
        panel == HeadPanel::Heads ? "roles_head_select_title" : "roles_head_frame_select_title");
    // This row is loaded just to count its columns, so it needs no callback. The count must be at
    // least 1: updateUI advances by it, and with 0 its loop would not end.
    const auto row = make<RoleHeadItemList>(nullptr);
    m_columns = row->load(layoutOf(RoleHeadRow::Items)) ? std::max(1, row->columns()) : 1;
    updateUI();
}

// The map puts the groups in ascending order of ShowType; within a group the frames keep the order
// of their table.
static std::map<int, std::vector<int>> headGroupsOf(HeadPanel panel)
{
    if (panel == HeadPanel::Heads) return CLordHeadConfig::singleton().geAllHeadIDs();
    std::map<int, std::vector<int>> groups;
    for (const auto* row : Chat_boxXml::singleton().getDataArr())
        groups[row->ShowType].push_back(row->ID);
    return groups;
}

// Seven ids in three columns give a title and rows of 3, 3 and 1. If the fifth is chosen, a Detail
// row with column 1 follows the second of them.
void RoleHeadChangeUI::updateUI()
{
    m_rows.clear();
    for (const auto& [group, ids] : headGroupsOf(data)) {
        m_rows.push_back({.kind = RoleHeadRow::Title, .group = group});
        const auto columns = size_t(m_columns);
        for (size_t i = 0; i < ids.size(); i += columns) {
            const auto end = std::min(ids.size(), i + columns);
            std::vector<int> part(ids.begin() + ptrdiff_t(i), ids.begin() + ptrdiff_t(end));
            const auto chosen = std::ranges::find(part, m_chosen);
            // Both answers are needed before part is moved into the row below; afterwards it no
            // longer holds the ids.
            const bool isHere = chosen != part.end();
            const int column = int(chosen - part.begin());
            m_rows.push_back({.kind = RoleHeadRow::Items, .group = group, .ids = std::move(part)});
            if (isHere) m_rows.push_back({.kind = RoleHeadRow::Detail, .column = column});
        }
    }
    m_list.refresh();
}

// A second tap on the same picture closes its details. The search runs after updateUI because the
// index must fit the new rows; with nothing chosen there is no Detail row and the list is not
// scrolled.
void RoleHeadChangeUI::choose(int id)
{
    m_chosen = id == m_chosen ? kNone : id;
    updateUI();
    const auto details = std::ranges::find(m_rows, RoleHeadRow::Detail, &RoleHeadRow::kind);
    if (details != m_rows.end()) m_list.bringIntoView(size_t(details - m_rows.begin()));
}

// The path also tells makeRow which class to build, so the three paths of one panel must differ
// from each other.
std::string RoleHeadChangeUI::layoutOf(RoleHeadRow::Kind kind) const
{
    const bool isFrame = data == HeadPanel::Frames;
    return kind == RoleHeadRow::Title ? "ui/roles_head_list_title.csb"
        : kind == RoleHeadRow::Items  ? isFrame ? "ui/roles_head_frame_list.csb" : "ui/roles_head_list.csb"
        : isFrame                     ? "ui/roles_head_frame_use.csb"
                                      : "ui/roles_head_use.csb";
}

Ref<RoleHeadRowCell> RoleHeadChangeUI::makeRow(const std::string& layout)
{
    if (layout == layoutOf(RoleHeadRow::Title)) return make<RoleHeadListTitleUI>();
    if (layout == layoutOf(RoleHeadRow::Detail)) return make<RoleHeadSelectedUI>();
    return make<RoleHeadItemList>([this](int id) { choose(id); });
}
