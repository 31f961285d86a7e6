#include "UI/Science/CScienceInfoUI.h"

#include "Base/DateTime.h"
#include "Config/Client.h"
#include "Config/Research.h"
#include "Engine/Render/Sprite.h"
#include "Engine/Scene/Actions.h"
#include "Logic/City/CBuildingDataManager.h"
#include "Logic/PlayerUser.h"
#include "Logic/Science/CScienceManager.h"
#include "Logic/Task/PlotTaskManager.h"
#include "UI/Foundation/Follow.h"
#include "UI/Foundation/IEffect.h"
#include "UI/Foundation/Layouts/PlayerNodes.h"
#include "UI/Foundation/MessageBox/LockedFunction.h"
#include "UI/Science/ScienceTreeSkill.h"

static constexpr float kWidth = 746, kLowest = 170, kRowHeight = 250;

// CScienceNameLvInfo

void CScienceNameLvInfo::show(int id)
{
    m_science = id;
    const auto& manager = CScienceManager::singleton();
    const auto* row = ScienceConfig::singleton().getScienceInfoByScienceId(id);
    if (!row) return;
    const Science_Info& science = *row;
    const int level = manager.getScienceLvBySkillByID(id), top = int(science.levels.size());
    const bool isRunning = manager.getAllScienceInfo()->runningId == id && manager.isResearchScienceNow();
    const bool isReached = manager.checkBuildLevelReach(id) && manager.checkNeedScienceReach(id);
    const bool isLocked = !isReached && !level;
    ui.text("m_pTextName", isLocked ? "type_paging_name_gray" : "type_paging_name", tr(science.Tid));
    const char* style = manager.isFull(id) ? "check_main_lv_info_max_new"
        : isLocked                         ? "check_main_lv_info_gray"
        : isReached                        ? "check_main_lv_info_new"
                                           : "check_main_lv_info_red";
    ui.text("m_pTextOne", style, level, top);
    ui.image("m_pImgPic", science.icon);
    ui.percent("m_pLoadingBarLV", level, top);
    ui.show("m_pImageLVMax", manager.isFull(id));
    ui.gray("m_pImgPic", isLocked);
    ui.gray("m_pImageFrame", isLocked);
    ui.show("m_pImageLock", isLocked);
    ui.show("m_pNodeTime", isRunning);
    constexpr int kStudies = 8202, kComplete = 8204;
    Node* holder = ui.find(Name<>("m_pNodeEff"));
    const int effect = isRunning ? kStudies : manager.isFull(id) ? kComplete : 0;
    if (holder && std::exchange(m_effect, effect) != effect) {
        holder->removeAllChildren();
        if (effect) IEffect::adorn(effect, holder);
    }
    if (!isRunning) return;
    if (manager.job().goldToFinish() > 0)
        ui.text("m_pTextTime", own, FormateDateTime(unsigned(manager.getEndingTime())));
    else
        ui.text("m_pTextTime", "ui_gold_free_oc");
}

void CScienceNameLvInfo::enableClick()
{
    const auto open = [this] {
        if (auto* screen = CScienceInfoUI::_getDialog()) screen->clearHighlight(); // the player has found it
        openResearch(m_science);
    };
    ui.click("m_pLayerClick", open);
    ui.click("m_pNodeTime", open); // above it
}

void ScienceTreeHead::show(int type)
{
    int known = 0, all = 0;
    for (const auto& [id, science] : *ScienceConfig::singleton().getScience(unsigned(type))) {
        known += CScienceManager::singleton().getScienceLvBySkillByID(id);
        all += int(science.levels.size());
    }
    ui.text("m_pTextType", numbered("science_type_%d", type + 1));
    ui.image("m_pImgPic", numbered("research/branch_%d.png", type + 1));
    ui.percent("m_pLoadingBar", known, all);
    ui.text("m_pTextProgress", own, known, all);
}

// ScienceTreeUI

ScienceTreeUI::ScienceTreeUI(int type) : m_type(type)
{
    const auto* sciences = ScienceConfig::singleton().getScience(unsigned(type));
    if (!sciences) return;
    int rows = 0;
    for (const auto& [id, science] : *sciences)
        rows = std::max(rows, science.Position.row);
    setContentSize({kWidth, kLowest + rows * kRowHeight});
    m_head = makeCell<ScienceTreeHead>();
    if (m_head)
        m_head->setPosition({0, kLowest + rows * kRowHeight - m_head->getContentSize().h}), addChild(m_head);
    for (const auto& [id, science] : *sciences)
        addNode(science);
    for (const auto& [id, science] : *sciences)
        drawLines(science);
    follow(*this, [this] { updateAllSkill(); });
}

CScienceNameLvInfo* ScienceTreeUI::getScienceNode(int id) const
{
    const auto found = m_nodes.find(id);
    return found == m_nodes.end() ? nullptr : found->second;
}

void ScienceTreeUI::addNode(const Science_Info& science)
{
    auto node = makeCell<CScienceNameLvInfo>();
    if (!node) return;
    const auto& [row, column, columns] = science.Position;
    node->setAnchorPoint({0.5f, 0.5f});
    node->setPosition(
        {columns > 1 ? kWidth / (columns - 1) * (column - 1) : 0, kLowest + (row - 1) * kRowHeight});
    node->enableClick();
    addChild(node, 1, science.ID);
    m_nodes[science.ID] = node.get();
}

void ScienceTreeUI::drawLines(const Science_Info& science)
{
    const auto* first = lookUp(science.levels, 1);
    const Node* node = getScienceNode(science.ID);
    if (!first || !node) return;
    const bool isMarked = first->PreviousLine.size() == first->Previous.size();
    for (size_t i = 0; i < first->Previous.size(); ++i) {
        const Node* needed = getScienceNode(first->Previous[i].id);
        if (!needed || (isMarked && !first->PreviousLine[i])) continue;
        const Vec2 way = needed->getPosition() - node->getPosition();
        auto line = make<Node>();
        line->setContentSize({0, std::hypot(way.x, way.y)});
        line->setPosition(node->getPosition());
        line->setRotation(std::atan2(way.x, way.y) * 180 / float(M_PI));
        line->setCascadeOpacity(true);
        if (Node* drawn = createLineNode(line.get())) drawn->setCascadeOpacity(true);
        addChild(line, -1);
        m_lines.push_back({line, first->Previous[i].id});
    }
}

void ScienceTreeUI::updateAllSkill()
{
    for (const auto& [id, node] : m_nodes)
        node->show(id);
    if (m_head) m_head->show(m_type);
    for (const auto& [line, from] : m_lines)
        line->setOpacity(CScienceManager::singleton().getScienceLvBySkillByID(from) ? 255 : 90);
}

// The locks

static constexpr struct SBranchLock {
    int type;
    const char* panel;
    int function; // of the main screen
} kLocks[] = {{4, "m_pPanelBtnArtLock", 15}, {5, "m_pPanelBtnFormationLock", 16}};

static int lockOf(int type) // the function that it waits for; 0: it is open
{
    constexpr int kRestrictVersion = 15; // an attribute: since which version the player plays
    if (GetMainPlayer()->getExtraAttr(kRestrictVersion) <
        CClientGlobalConfig::singleton().ScienceRestrict.version)
        return 0;
    const auto lock = std::ranges::find(kLocks, type, &SBranchLock::type);
    const bool isOpen =
        lock == std::end(kLocks) || PlotTaskManager::singleton().isMainUIFunctionUnlock(lock->function);
    return isOpen ? 0 : lock->function;
}

int findNextResearch()
{
    constexpr int kTypes = 6;
    int further = 0;
    if (sciences().isResearchScienceNow()) return 0;
    for (int type = 0; type < kTypes; ++type) {
        const auto* researches = ScienceConfig::singleton().getScience(unsigned(type));
        if (!researches || lockOf(type)) continue;
        for (const auto& [id, research] : *researches) {
            const bool isOpen = sciences().nextLevel(id) && sciences().checkBuildLevelReach(id) &&
                sciences().checkNeedScienceReach(id);
            if (isOpen && !sciences().getScienceLvBySkillByID(id)) return id;
            if (isOpen && !further) further = id;
        }
    }
    return further;
}

void showBranchLocks(Controls& ui)
{
    for (const auto& lock : kLocks) {
        ui.show(lock.panel, lockOf(lock.type));
        ui.click(lock.panel, [function = lock.function] { tellWhenItOpens(function); });
    }
}

// CScienceInfoUI

void CScienceInfoUI::bindController()
{
    follow(*this, [this] {
        ui.text("m_pTextInfo", own, CBuildingDataManager::singleton().getHighestLvl(kAcademy));
        showBranchLocks(ui);
    });
}

void CScienceInfoUI::onClickScienceType(int type)
{
    if (const int function = lockOf(type)) return tellWhenItOpens(function);
    m_branches.choose(type);
}

void CScienceInfoUI::initData(const int& science)
{
    const auto& manager = CScienceManager::singleton();
    const auto& state = *manager.getAllScienceInfo();
    if (state.runningId && !manager.getEndingTime()) manager.sendMsgCompleteByTimeOver();
    const int shown = science ? science : state.runningId ? state.runningId : state.lastId;
    const auto* row = ScienceConfig::singleton().getScienceInfoByScienceId(shown);
    onClickScienceType(row && !lockOf(row->Type - 1) ? row->Type - 1 : 0);
    if (science) JumpToScience(science);
}

void CScienceInfoUI::showBranch(int type)
{
    m_list.clear();
    auto tree = make<ScienceTreeUI>(type);
    m_tree = tree.get();
    ListView* view = m_list.view();
    if (!view) return;
    tree->setMirrored(view->isMirrored());
    view->addItem(tree);
    view->setArrowHint(true);
}

void CScienceInfoUI::JumpToScience(int id)
{
    const auto* science = ScienceConfig::singleton().getScienceInfoByScienceId(id);
    if (!science) return;
    onClickScienceType(science->Type - 1);
    Node* node = m_tree->getScienceNode(id);
    if (!node) return;
    scrollTo(*node);
    clearHighlight();
    m_highlight = make<Sprite>("theme/arrow_down.png");
    const Size size = node->getContentSize();
    m_highlight->setPosition({size.w / 2, size.h + 10});
    m_highlight->runAction(
        act::repeatForever(act::sequence(act::moveBy(0.4f, {0, 16}), act::moveBy(0.4f, {0, -16}))));
    node->addChild(m_highlight);
}

void CScienceInfoUI::clearHighlight()
{
    if (m_highlight) m_highlight->removeFromParent();
    m_highlight = nullptr;
}

void CScienceInfoUI::scrollTo(const Node& node) // to the middle, as far as the tree's ends allow
{
    auto* view = m_list.view();
    if (!view) return;
    view->forceLayout();
    const float middle = view->getContentSize().h / 2 - node.getPosition().y;
    view->setOffset({0, std::clamp(middle, view->getMinOffset().y, view->getMaxOffset().y)});
}

void CScienceInfoUI::getWidgetAsync(const std::string& name, const std::function<void(Widget*)>& found)
{
    const int science = name == "next" ? findNextResearch() : std::atoi(name.c_str());
    found(m_tree ? m_tree->getScienceNode(science) : nullptr);
}
