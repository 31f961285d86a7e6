#include "UI/Soldier/SoldierCells.h"

#include "Config/MarkupText.h"
#include "Engine/Widgets/FittingList.h"
#include "Logic/CSpineModel.h"
#include "UI/Foundation/Layouts/PlayerNodes.h"
#include "UI/Foundation/Texts/FilledText.h"
#include "UI/Foundation/Texts/WrappedText.h"

static const Soldiers_skillXml::Cell* skillOf(int id)
{
    return Soldiers_skillXml::singleton().getCellByKey(id);
}

Ref<CSoldierImageCell> CSoldierImageCell::createCell(int soldier, Node* parent)
{
    auto cell = makeCell<CSoldierImageCell>();
    if (!cell) return cell;
    cell->setInfo(soldier);
    if (!parent) return cell;
    parent->removeAllChildren();
    const Size own = cell->getContentSize(), room = parent->getContentSize();
    const float scale = own.h > 0 ? room.h / own.h : 1;
    cell->setScale(scale);
    cell->setPosition({(room.w - own.w * scale) / 2, 0});
    parent->addChild(cell);
    return cell;
}

void CSoldierImageCell::setInfo(int soldier)
{
    const auto* row = LogicNewSoldier::getSoldierConfigById(soldier);
    if (!row) return;
    ui.image("m_pImageIcon", row->IconHalfBody);
    setSoldierLevelImage(ui.find(Name<Sprite>("m_pSpriteLv")), row->LV);
    ui.text("m_pTextLv", own, row->LV);
}

void showSoldierFigure(Controls& ui, const char* picture, const LogicNewSoldier::Cell& soldier)
{
    Node* place = ui.find(Name<>(picture));
    if (!place || (soldier.ModelID && place->getChildByTag(soldier.ModelID))) return;
    place->removeAllChildren();
    const auto model = soldier.ModelID ? CSpineModel::createModel(soldier.ModelID) : Ref<CSpineModel>();
    if (!model) return ui.image(picture, soldier.IconBody);
    ui.image(picture, "");
    model->setTag(soldier.ModelID);
    model->setPosition(
        model->getPosition() +
        Vec2{place->getContentSize().w / 2 + float(soldier.Offset.x), float(soldier.Offset.y)});
    place->addChild(model);
}

// Skills

std::string soldierSkillText(int id)
{
    const auto* skill = skillOf(id);
    if (!skill) return {};
    std::vector<TextValue> values(skill->ShowVariable.begin(), skill->ShowVariable.end());
    return formatText(skill->SkillInfo, values);
}

std::vector<int> skillsOf(const LogicNewSoldier::Cell& soldier)
{
    return {soldier.Skill.begin(), std::ranges::find(soldier.Skill, nullptr, skillOf)};
}

void CSoldierSkillIconCell::showIn(Node* holder, int skill)
{
    if (!holder) return;
    holder->removeAllChildren();
    const auto cell = makeCell<CSoldierSkillIconCell>();
    if (!cell) return;
    cell->setInfo(skill);
    cell->setScale(holder->getContentSize().w / std::max(1.f, cell->getContentSize().w));
    holder->addChild(cell);
}

void CSoldierSkillIconCell::bindController()
{
    ui.click("m_pPanelBg", [this] {
        const Node* place = ui.find(Name<>("m_pNodeInfo"));
        if (!skillOf(m_skill) || !place) return;
        CSoldierSkillInfoUI::open(m_skill);
        if (auto* info = CSoldierSkillInfoUI::_getDialog()) info->setContentPosition(place->toWorldSpace({}));
    });
}

void CSoldierSkillIconCell::setInfo(int id)
{
    m_skill = id;
    if (const auto* skill = skillOf(id)) ui.image("m_pImageIcon", skill->SkillIcon);
}

void CSoldierSkillInfoUI::initData(const int& id)
{
    const auto* skill = skillOf(id);
    if (!skill) return;
    ui.text("m_pTextName", own, tr(skill->SkillName));
    Text* text = ui.find(Name<Text>("m_pTextDesc"));
    if (!text) return;
    constexpr float kLeast = 96;
    const float before = text->getContentSize().h,
                needed = showWrapped(*text, fillMarkup("soldier_skill_desc", {soldierSkillText(id)}));
    text->setContentSize({text->getContentSize().w, before});
    growInWindow(*text, std::max(kLeast, needed) - before);
}

void CSoldierSkillInfoUI::setContentPosition(Vec2 world)
{
    constexpr float kEdge = 8;
    Node* panel = ui.find(Name<>("m_pPanelSkillContent"));
    if (!panel || !panel->getParent()) return;
    const Vec2 place = panel->getParent()->toNodeSpace(world);
    const float most = panel->getParent()->getContentSize().w - panel->getContentSize().w - kEdge;
    const Vec2 anchor = panel->getAnchorPoint();
    const Size size = panel->getContentSize();
    panel->setPosition(
        {std::clamp(place.x - size.w / 2, kEdge, std::max(kEdge, most)) + size.w * anchor.x,
         place.y + size.h * anchor.y});
}
