#include "UI/Lord/RoleHeadChangeUI.h"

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
#include "UI/Foundation/Events/OffUntilAnswered.h"
#include "UI/Foundation/IEffect.h"
#include "UI/Foundation/Texts/WrappedText.h"

// What opens a portrait and a frame; their tables number it differently.
namespace {
enum class Way { Always, Hero, Age, Skin, King, Emperor, Championship, Other };

struct Item {
    int id = 0, group = 0, condition = 0, value = 0, effect = 0;
    std::string name, picture;
    Way way = Way::Other;
};
} // namespace

static std::optional<Item> findItem(HeadPanel panel, int id)
{
    if (panel == HeadPanel::Heads) {
        const auto* row = CLordHeadConfig::singleton().getHeadInfo(id);
        if (!row) return {};
        static constexpr Way kWays[] = {Way::Other, Way::Always, Way::Hero, Way::Age};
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

static int64_t ageLeft(const Item& item) // seconds until the account is old enough
{
    return GetMainPlayer()->getRegiesterTime() + item.value - SSTimer::getServerTime();
}

static bool isOpen(const std::optional<Item>& item)
{
    if (!item) return false;
    switch (item->way) {
    case Way::Always: return true;
    case Way::Hero: {
        const auto* hero = HeroDataManager::singleton().getHeroInfoByID(item->value);
        return hero && hero->recruited;
    }
    case Way::Age: return ageLeft(*item) <= 0;
    case Way::Skin: return LogicSkin::singleton().isHaveSkinByID(item->value);
    case Way::King: return GetMainPlayer()->isSelf(CRedEnvelopesManager::singleton().getKingQoxID());
    case Way::Emperor:
        return CEmperorWarActivityManager::singleton().GetPlayerOfficialID() ==
            CEmperorWarActivityManager::kEmperor;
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

void RoleHeadRow::showTitle(HeadPanel panel, int group)
{
    const char* family = panel == HeadPanel::Heads ? "lord_head_type_{1}" : "lord_head_frame_type_{1}";
    ui.text("m_pTextTitle", own, tr(fillText(family, {group})));
}

void RoleHeadItemCell::show(HeadPanel panel, int id, bool isChosen)
{
    const auto item = findItem(panel, id);
    if (!item) return;
    const int portrait = panel == HeadPanel::Heads ? id : int(GetMainPlayer()->getValue(kAttrPortrait));
    if (const auto* head = CLordHeadConfig::singleton().getHeadInfo(portrait))
        ui.image("m_pImageIcon", head->SmallIcon);
    if (Node* frame = ui.find(Name<>("m_pNodeEffect"))) {
        frame->removeAllChildren();
        if (item->effect) IEffect::createFromID(item->effect, frame);
    }
    ui.show("m_pPanelSelect", isChosen);
    ui.show("m_pPanelUsed", isWorn(panel, id));
    ui.show("m_pPanelLock", !isOpen(item));
}

void RoleHeadRow::showItems(HeadPanel panel, std::span<const int> ids, int chosen, const Choose& choose)
{
    for (int i = 0; i < kColumns; ++i) {
        const char* name = numbered("m_pLayerback_%d", i + 1);
        Node* holder = ui.find(Name<>(name));
        if (!holder) continue;
        const bool isUsed = size_t(i) < ids.size();
        holder->setVisible(isUsed);
        if (!isUsed) continue;
        if (holder->getChildren().empty())
            if (auto cell = makeCell<RoleHeadItemCell>()) holder->addChild(cell);
        const int id = ids[size_t(i)];
        if (!holder->getChildren().empty())
            if (auto* cell = dynamic_cast<RoleHeadItemCell*>(holder->getChildren().front().get()))
                cell->show(panel, id, id == chosen);
        ui.click(name, [choose, id] { choose(id); });
    }
}

static std::string wayTo(HeadPanel panel, const Item& item)
{
    constexpr int kDaySec = 86'400;
    const char* family = panel == HeadPanel::Heads ? "lord_head_get_{1}" : "lord_head_frame_get_{1}";
    const std::string id = fillText(family, {item.condition});
    switch (item.way) {
    case Way::Hero: {
        const auto* hero = HeroDataManager::singleton().getHeroInfoByID(item.value);
        return tr(id, hero ? hero->getNameText() : "");
    }
    case Way::Age: {
        const int64_t left = ageLeft(item);
        const std::string days = tr(id, item.value / kDaySec);
        return left <= 0 ? days
                         : days + " " + tr("lord_head_left_days", std::max<int64_t>(1, left / kDaySec));
    }
    case Way::Skin:
        for (const auto* type : City_skinXml::singleton().getDataArr())
            if (type->getCellByKey(item.value)) return tr(id, tr(type->Name));
        return tr(id);
    default: return tr(id);
    }
}

void RoleHeadRow::showDetail(HeadPanel panel, int id, int column)
{
    const auto item = findItem(panel, id);
    if (!item) return;
    ui.localise("Text_1");
    ui.text("m_pTextItemusea", own, tr(item->name));
    ui.text("m_pTextItemuseb", "roles_head_select_ways", wayTo(panel, *item));
    for (int i = 0; i < kColumns; ++i)
        ui.show(numbered("m_pImgArrow%d", i), i == column);
    ui.allow("m_pBtnItemuse", isOpen(item) && !isWorn(panel, id));
    ui.click("m_pBtnItemuse", [this, panel, id] {
        offUntilAnswered(
            *this, "m_pBtnItemuse", [this, panel, id] { ui.allow("m_pBtnItemuse", !isWorn(panel, id)); });
        auto& users = CUserManager::singleton();
        panel == HeadPanel::Heads ? users.requestChangeHeadIcon(id) : users.requestChangeChatBox(id);
    });
}

// The screen

void RoleHeadChangeUI::bindController()
{
    listen(LogicSkin::singleton().ownedChanged, [this] { updateUI(); });
    join(CUserManager::singleton(), this);
}

void RoleHeadChangeUI::onMainPlayerAttrChange(int attribute)
{
    if (attribute == kAttrPortrait || attribute == kAttrChatBox) updateUI();
}

void RoleHeadChangeUI::initData(const HeadPanel& panel)
{
    data = panel;
    m_chosen = 0;
    ui.text(
        "m_pTextTitle",
        panel == HeadPanel::Heads ? "roles_head_select_title" : "roles_head_frame_select_title");
    updateUI();
}

static std::map<int, std::vector<int>> groupsOf(HeadPanel panel)
{
    if (panel == HeadPanel::Heads) return CLordHeadConfig::singleton().geAllHeadIDs();
    std::map<int, std::vector<int>> groups;
    for (const auto* row : Chat_boxXml::singleton().getDataArr())
        groups[row->ShowType].push_back(row->ID);
    return groups;
}

void RoleHeadChangeUI::updateUI()
{
    m_rows.clear();
    for (const auto& [group, ids] : groupsOf(data)) {
        m_rows.push_back({.kind = Row::Title, .group = group});
        for (size_t i = 0; i < ids.size(); i += RoleHeadRow::kColumns) {
            const auto end = std::min(ids.size(), i + RoleHeadRow::kColumns);
            std::vector<int> part(ids.begin() + ptrdiff_t(i), ids.begin() + ptrdiff_t(end));
            const auto chosen = std::ranges::find(part, m_chosen);
            const bool isHere = m_chosen && chosen != part.end();
            const int column = int(chosen - part.begin());
            m_rows.push_back({.kind = Row::Items, .group = group, .ids = std::move(part)});
            if (isHere) m_rows.push_back({.kind = Row::Detail, .column = column});
        }
    }
    TableView* before = m_list.view();
    const float fromTop = before ? before->getOffset().y - before->getMinOffset().y : 0;
    m_list.reload();
    if (TableView* view = m_list.view()) {
        const float least = view->getMinOffset().y, most = std::max(least, view->getMaxOffset().y);
        view->setOffset({0, std::clamp(least + fromTop, least, most)});
    }
}

void RoleHeadChangeUI::choose(int id)
{
    m_chosen = id == m_chosen ? 0 : id;
    updateUI();
}

const char* RoleHeadChangeUI::layoutOf(const Row& row)
{
    return row.kind == Row::Title ? "ui/roles_head_list_title.csb"
        : row.kind == Row::Items  ? "ui/roles_head_list.csb"
                                  : "ui/roles_head_use.csb";
}

void RoleHeadChangeUI::showRow(RoleHeadRow& cell, size_t index)
{
    const Row& row = m_rows[index];
    switch (row.kind) {
    case Row::Title: return cell.showTitle(data, row.group);
    case Row::Items: return cell.showItems(data, row.ids, m_chosen, [this](int id) { choose(id); });
    case Row::Detail: return cell.showDetail(data, m_chosen, row.column);
    }
}
