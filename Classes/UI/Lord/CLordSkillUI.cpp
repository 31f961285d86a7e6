#include "UI/Lord/CLordSkillUI.h"

#include "Config/Text.h"
#include "Logic/EffectSum.h"
#include "Logic/Lord/LogicLordSkill.h"
#include "Logic/PlayerUser.h"
#include "UI/Foundation/Follow.h"
#include "UI/Foundation/IEffect.h"
#include "UI/Foundation/Layouts/PlayerNodes.h"
#include "UI/Foundation/Tips/CSystemTip.h"
#include "UI/Lord/CLordSkillUseUI.h"

#include <cmath>
#include <ranges>

void CLordSkillCell::show(int id)
{
    const auto* row = skills().shownLevel(id);
    if (!row) return;
    const int level = skills().getSkillLevel(id), highest = LogicLordSkill::getMaxLevel(id);
    ui.image("Icon", row->icon);
    ui.text("Name", own, tr(row->Tid));
    ui.text("Level", own, level, highest);
    ui.show("m_pImageBgInitiative", LogicLordSkill::isActive(id));
    ui.show("img_lv_bg", row->Subscript > 0);
    if (row->Subscript > 0) setSoldierLevelImage(ui.find(Name<Sprite>("sp_lv")), row->Subscript);
    ui.show("m_pImageLVMax", level >= highest);
    constexpr int kGlow = 8203;
    Node* behind = level >= highest ? ui.find(Name<>("m_pEffectNode")) : nullptr;
    if (behind && behind->getChildren().empty()) IEffect::adorn(kGlow, behind);
    ui.show("m_pPanelBar", level && level < highest);
    ui.percent("m_pLoadingBarLV", level, highest);
    ui.show("m_pImageTip", skills().getLeftSkillNum() > 0 && level < highest && skills().isUnlocked(id));
    ui.gray("m_pPanelIcon", !level && !skills().isUnlocked(id));
}

void CLordSkillUI::bindController()
{
    ui.localise("m_pTextTitle");
}

void CLordSkillUI::initControls()
{
    loadSkillItem();
    follow(*this, [this] {
        updateSkillNum();
        for (const auto& [skill, cell] : m_cells)
            cell->show(skill);
    });
    if (data) return bringIntoView(data);
    for (const auto& [skill, cell] : m_cells) // else where the player can go on
        if (skills().isUnlocked(skill) && skills().getSkillLevel(skill) < LogicLordSkill::getMaxLevel(skill))
            return bringIntoView(skill);
}

void CLordSkillUI::bringIntoView(int skill)
{
    const auto* cell = lookUp(m_cells, skill);
    ListView* list = m_list.view();
    if (!cell || !list) return;
    const float height = list->getInner().getContentSize().h, view = list->getContentSize().h;
    if (height <= view) return;
    const float above = height - (*cell)->getPosition().y - view / 2;
    list->scrollToPercentY(std::clamp(above * 100 / (height - view), 0.f, 100.f));
}

void CLordSkillUI::updateSkillNum()
{
    ui.text("m_pSkillPoint", "lord_skill_learn_2", skills().getLeftSkillNum());
    ui.show("m_pEffectNode", skills().getTipNum() > 0);
}

// Those that the row below names first stand first, so that no lines cross.
static void orderBranches(std::map<int, std::vector<int>>& rows)
{
    std::vector<int> named;
    for (auto& [depth, row] : std::views::reverse(rows)) {
        std::ranges::stable_sort(
            row, {}, [&](int id) { return std::ranges::find(named, id) - named.begin(); });
        named.clear();
        for (const int id : row)
            if (const auto* first = LogicLordSkill::rowOf(id)->getCellByKey(1))
                for (const auto& needed : first->Previous)
                    named.push_back(needed.skillId);
    }
}

// A row below the deepest of the skills that each one needs.
void CLordSkillUI::loadSkillItem()
{
    constexpr int kOfCastle = 5, kOutside = 6;
    constexpr float kRow = 240, kWidth = 700, kTop = 120;
    std::map<int, int> depths;
    std::vector<const Lord_skillXml::Head*> shown;
    for (const auto* head : Lord_skillXml::singleton().getDataArr())
        if (head->LordSkillType != kOfCastle && head->LordSkillType != kOutside) shown.push_back(head);
    const auto deepen = [&] { // the table may name a skill before those that it needs
        bool hasGrown = false;
        for (const auto* head : shown)
            if (const auto* first = head->getCellByKey(1))
                for (const auto& needed : first->Previous) {
                    if (!needed.skillId || depths[head->ID] > depths[needed.skillId]) continue;
                    depths[head->ID] = depths[needed.skillId] + 1;
                    hasGrown = true;
                }
        return hasGrown;
    };
    for (size_t round = 0; round < shown.size() && deepen(); ++round) // no longer where two need each other
        ;
    std::map<int, std::vector<int>> rows;
    for (const auto* head : shown)
        rows[depths[head->ID]].push_back(head->ID);
    orderBranches(rows);
    ListView* list = m_list.view();
    if (!list || rows.empty()) return;
    auto tree = make<Widget>();
    const float height = kRow * float(rows.size());
    tree->setContentSize({kWidth, height});
    tree->setMirrored(list->isMirrored());
    std::map<int, Vec2> places;
    for (const auto& [depth, ids] : rows)
        for (size_t i = 0; i < ids.size(); ++i)
            places[ids[i]] = {
                kWidth * (float(i) + 0.5f) / float(ids.size()), height - kTop - kRow * float(depth)};
    m_cells.clear();
    for (const auto& [id, place] : places) {
        const auto* head = LogicLordSkill::rowOf(id);
        if (const auto* first = head->getCellByKey(1))
            for (const auto& needed : first->Previous) {
                const auto from = places.find(needed.skillId);
                if (from == places.end()) continue;
                const Vec2 way = from->second - place;
                auto line = make<Widget>();
                line->setAnchorPoint({0.5f, 0});
                line->setContentSize({0, std::hypot(way.x, way.y)});
                createLineNode(line.get());
                line->setRotation(std::atan2(way.x, way.y) * 180 / 3.14159265f);
                line->setPosition(place);
                tree->addChild(line, -1);
            }
        const auto cell = makeCell<CLordSkillCell>();
        if (!cell) continue;
        cell->setAnchorPoint({0.5f, 0.5f});
        cell->setPosition(place);
        cell->setClickFunction([id = id](Widget&) { CLordSkillInfoUI::open(id); });
        tree->addChild(cell);
        m_cells[id] = cell.get();
    }
    m_list.clear();
    list->addItem(tree);
}

// One skill

void CLordSkillNeededCell::show(const Lord_skillXml::CPREVIOUS& needed)
{
    const auto& [skill, level] = needed;
    const auto* head = LogicLordSkill::rowOf(skill);
    const auto* row = head ? head->getCellByKey(level) : nullptr;
    if (!row) return;
    ui.image("Icon", row->icon);
    ui.text("Name", own, tr(row->Tid));
    ui.text("Level", own, skills().getSkillLevel(skill), level);
    ui.gray("Icon", skills().getSkillLevel(skill) < level);
}

void CLordSkillInfoUI::bindController()
{
    ui.localise("m_pText_1", "m_pTextUse", "m_pTextNext");
    ui.click("m_pLearnBtn", [this] { onLearnClick(); });
    ui.click("m_pBtnUse", [this] { useLordSkill(data); });
}

void CLordSkillInfoUI::initData(const int&)
{
    follow(*this, [this] { update(); });
}

static std::string gainOf(
    int skill, int level) // in a number, which its text doesn't say; "+0%" before he has it
{
    const auto sumAt = [skill](int number) {
        EffectSum sum;
        if (const auto* row = LogicLordSkill::rowOf(skill)->getCellByKey(number)) sum.add(row->EffectID);
        return sum;
    };
    const auto lines = sumAt(level).compare(level ? EffectSum() : sumAt(1));
    return lines.empty() ? "" : lines[0].value;
}

static bool isLordTooLow(int level)
{
    return GetMainPlayer()->getValue(kAttrLordLevel) < level;
}

void CLordSkillInfoUI::update()
{
    const auto* row = skills().shownLevel(data);
    if (!row) return;
    const int level = skills().getSkillLevel(data), highest = LogicLordSkill::getMaxLevel(data);
    ui.image("Icon", row->icon);
    ui.text("m_pTextTitle", own, tr(row->Tid));
    ui.text("Level", own, level, highest);
    ui.text("m_pTextDesc", own, LogicLordSkill::getSkillDesc(data, level));
    const auto* next = LogicLordSkill::rowOf(data)->getCellByKey(level + 1);
    const bool isUnlocked = skills().isUnlocked(data);
    auto needed = next && !isUnlocked ? next->Previous : decltype(next->Previous)();
    std::erase_if(needed, [](const auto& skill) { return !skill.skillId; });
    refill<CLordSkillNeededCell>(m_needed, needed);
    ui.show("m_pUnLearnLayout", m_needed.size());
    const int lordLevel = skills().getSkillUnlockLevel(data);
    ui.text(
        "m_pSkillPreText", isLordTooLow(lordLevel) ? "armory_forge_new_1" : "lord_skill_needs_first",
        lordLevel);
    const bool isPassive = LogicLordSkill::rowOf(data)->LordSkillType == LogicLordSkill::kPassive;
    ui.show("m_pPanelNextTip", (level > 0 || isPassive) && level < highest && !m_needed.size());
    if (level < highest) ui.text("m_pTextDesc2", own, LogicLordSkill::getSkillDesc(data, level + 1));
    ui.show("m_pAddText", isPassive && level > 0);
    ui.show("m_pPannelNext", isPassive);
    ui.show("m_pTextDesc2", !isPassive);
    ui.text("m_pAddText", own, gainOf(data, level));
    ui.text("m_pAddText1", own, gainOf(data, level));
    ui.text("m_pAddText2", own, gainOf(data, level + 1));
    ui.show("m_pTextSkillFull", level >= highest);
    ui.show("m_pLearnBtn", level < highest);
    ui.gray("m_pLearnBtn", skills().getLeftSkillNum() < 1 || !isUnlocked);
    const bool isUsable = LogicLordSkill::isActive(data) && level > 0;
    const int64_t effect = skills().effectLeft(data), rest = skills().coolDownLeft(data);
    ui.show("m_pBtnUse", isUsable);
    ui.gray("m_pBtnUse", rest > 0);
    ui.show("m_pTextTime", isUsable && (effect || rest));
    if (effect || rest)
        ui.countdown(
            "m_pTextTime", effect ? "lord_skill_works" : "lord_skill_rest_left", effect ? effect : rest, {});
}

void CLordSkillInfoUI::onLearnClick()
{
    if (skills().getLeftSkillNum() < 1) return CSystemTip::showTid("lord_skill_no_points");
    if (const int level = skills().getSkillUnlockLevel(data); isLordTooLow(level))
        return CSystemTip::showTid("armory_forge_new_1", level);
    if (!skills().isUnlocked(data)) return CSystemTip::showTid("lord_skill_locked");
    skills().requestSetupSkill(data);
}
