#include "UI/MainUI/QueuePanel.h"

#include "Engine/Scene/Actions.h"
#include "UI/Foundation/Growth/JobView.h"
#include "UI/Foundation/PlayerNodes.h"

static constexpr Name<> kPanel{"m_pLayerLined"};

// CMainUIQueueSubCell

static const char* pictureOf(QueueSlot::Button button)
{
    static constexpr const char* pictures[] = {
        nullptr, "main_list_btn2", "main_list_btn3", "main_list_btn1", "main_list_btn8", "main_list_btn9", "main_list_btn5"};
    return pictures[button];
}

void CMainUIQueueSubCell::show(const QueueSlot& slot)
{
    const bool isSame = slot.looksLike(m_slot);
    m_slot = slot;
    if (isSame) return;
    ui.click("m_pBtnClick", [this] {
        if (const auto press = m_slot.press) press();
    });
    ui.click("m_pPanelClick", [this] {
        if (const auto tap = m_slot.tap ? m_slot.tap : m_slot.press) tap();
    });
    ui.image("m_pImgIcon", slot.icon);
    ui.plain("m_pTextTitle", slot.title);
    ui.showLong("m_pTextTitle");
    const bool isRunning = slot.job.secondsLeft() > 0;
    ui.show("m_pPanelProgress", isRunning);
    ui.show("m_pTextTip", !isRunning);
    if (isRunning)
        showJob(ui, "m_pLBprogress", "m_pTextProgress", own, slot.job);
    else if (slot.hint.empty())
        ui.text("m_pTextTip", "main_ui_queue_cell_idle");
    else
        ui.plain("m_pTextTip", slot.hint);
    const char* picture = pictureOf(slot.button);
    ui.show("m_pBtnClick", picture);
    if (picture) ui.image("m_pBtnImage", std::string("pmrt_new/ui3/mian/") + picture + ".png");
    ui.show("m_pImgRedTip", slot.isWaiting);
}

// CMainUIQueueCell

void CMainUIQueueCell::show(const QueueGroup& group)
{
    m_kind = group.kind;
    ui.image("m_pImgType", group.icon);
    ui.plain("m_pTagTitle", group.title);
    Node* holder = ui.find(Name<>{"m_pListView"});
    if (!holder) return;
    float height = 0;
    for (const QueueSlot& slot : group.slots)
        if (const auto cell = makeCell<CMainUIQueueSubCell>()) {
            cell->show(slot);
            cell->setAnchorPoint({});
            height += cell->getContentSize().h;
            m_slots.push_back(cell.get());
            holder->addChild(Ref<Node>(cell));
        }
    const Size room = holder->getContentSize(), size = getContentSize();
    setContentSize({size.w, size.h + height - room.h});
    holder->setContentSize({room.w, height});
    for (float top = height; CMainUIQueueSubCell* cell : m_slots)
        cell->setPosition({0, top -= cell->getContentSize().h});
}

bool CMainUIQueueCell::update(const QueueGroup& group)
{
    if (group.kind != m_kind || group.slots.size() != m_slots.size()) return false;
    for (size_t i = 0; i < m_slots.size(); ++i)
        m_slots[i]->show(group.slots[i]);
    return true;
}

// QueuePanel

QueuePanel::QueuePanel(Controls& ui) : m_ui(ui)
{
    ui.whenBound([this] {
        m_ui.localise("main_ui_queue_title");
        m_ui.click("m_pLayerQueue", [this] { toggle(); });
        m_ui.click("m_pLayerLinedClick", [this] { close(); });
        m_ui.hide("m_pLayerLinedClick", "m_pImageQueue_left");
        if (Node* panel = m_ui.find(kPanel)) m_closedAt = panel->getPosition();
    });
}

void QueuePanel::toggle()
{
    Node* panel = m_ui.find(kPanel);
    if (!panel) return;
    m_isOpen = !m_isOpen;
    m_ui.show("m_pImageQueue_left", m_isOpen);
    m_ui.show("m_pImageQueue_right", !m_isOpen);
    m_ui.show("m_pLayerLinedClick", m_isOpen);
    if (m_isOpen) fill(getQueueGroups());
    panel->stopAllActions();
    const Vec2 target{m_isOpen ? 0 : m_closedAt.x, m_closedAt.y};
    panel->runAction(act::easeIn(act::moveTo(0.3f, target), m_isOpen ? 0.4f : 0.2f));
    update();
}

void QueuePanel::update()
{
    const auto groups = getQueueGroups();
    const int waiting = countWaiting(groups);
    m_ui.show("m_pPanelQueue", !m_isOpen && waiting);
    m_ui.text("m_pTextQueue", "war_guild_btn_num", waiting);
    if (!m_isOpen || !m_list.view()) return;
    const auto& cells = m_list.view()->getItems();
    bool isSame = cells.size() == groups.size();
    for (size_t i = 0; isSame && i < cells.size(); ++i) {
        auto* cell = dynamic_cast<CMainUIQueueCell*>(cells[i]);
        isSame = cell && cell->update(groups[i]);
    }
    if (!isSame) fill(groups);
}

void QueuePanel::fill(const std::vector<QueueGroup>& groups)
{
    ListView* list = m_list.view();
    if (!list) return;
    const float fromTop = list->getOffset().y - list->getMinOffset().y;
    m_list.fill<CMainUIQueueCell>(groups);
    list->forceLayout();
    const float least = list->getMinOffset().y, most = std::max(least, list->getMaxOffset().y);
    list->setOffset({0, std::clamp(least + fromTop, least, most)});
}
