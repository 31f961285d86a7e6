/*
 * Slides a list of running and idle work in and out beside the HUD, and keeps it current. Each
 * update collects the groups anew and counts those waiting. While the panel is open, refresh
 * writes into the existing cells, and fill rebuilds the list when the kinds or the number of slots
 * differ from m_shape. Opening fills the list first, so whatever went stale while it was closed is
 * not seen.
 */
#include "UI/MainUI/QueuePanel.h"

#include "Engine/Scene/Actions.h"
#include "UI/City/CNewMainCityUI.h"
#include "UI/City/NewCityMapUI.h"
#include "UI/Foundation/Growth/JobView.h"
#include "UI/Foundation/Layouts/PlayerNodes.h"

static constexpr Name<> kPanel{"m_pLayerLined"};
static constexpr Name<Widget> kHandle{"m_pLayerQueue"};

// CMainUIQueueSubCell

static std::string pictureOf(QueueSlot::Button button)
{
    // Indexed by QueueSlot::Button, so both must keep the same order: SpeedUp is 3 and gives
    // "btn1", Busy is 6 and gives "btn5".
    static constexpr const char* pictures[] = {"", "btn2", "btn3", "btn1", "btn8", "btn9", "btn5"};
    return button == QueueSlot::None ? "" : queuePicture(pictures[button]);
}

void CMainUIQueueSubCell::show(const QueueSlot& slot)
{
    const bool isSame = slot.looksLike(m_slot);
    // Stored even when nothing looks different, because the new slot may carry other callbacks.
    // The click handlers below read m_slot at the moment of the tap, so they need no rebinding.
    m_slot = slot;
    if (isSame) return;
    ui.click("m_pBtnClick", [this] {
        // A copy is called, so the function stays alive even if the call leads to a new m_slot.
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
    const std::string picture = slot.picture.empty() ? pictureOf(slot.button) : slot.picture;
    ui.show("m_pBtnClick", !picture.empty());
    if (!picture.empty()) ui.image("m_pBtnImage", picture);
    ui.show("m_pImgRedTip", slot.isWaiting);
}

void CMainUIQueueCell::show(const QueueGroup& group)
{
    ui.image("m_pImgType", group.icon);
    ui.plain("m_pTagTitle", group.title);
}

// QueuePanel

QueuePanel::QueuePanel(Controls& ui) : m_ui(ui)
{
    ui.whenBound([this] {
        m_ui.localise("m_pTextTitle");
        m_ui.click(kHandle, [this] { toggle(); });
        m_ui.click("m_pLayerLinedClick", [this] { close(); });
        m_ui.hide("m_pLayerLinedClick", "m_pImageQueue_left");
        // The resting places are taken once, before any glide, and serve as the fixed base for
        // both directions.
        if (Node* panel = m_ui.find(kPanel)) m_closedAt = panel->getPosition();
        if (Node* handle = m_ui.find(kHandle)) m_handleAt = handle->getPosition();
    });
}

static void closeRing()
{
    const auto* city = NewCityMapUI::_getDialog();
    if (city && city->getMainCityUI()) city->getMainCityUI()->closeMenu();
}

void QueuePanel::toggle()
{
    Node* panel = m_ui.find(kPanel);
    if (!panel) return;
    m_isOpen = !m_isOpen;
    m_ui.show("m_pImageQueue_left", m_isOpen);
    m_ui.show("m_pImageQueue_right", !m_isOpen);
    m_ui.show("m_pLayerLinedClick", m_isOpen);
    if (m_isOpen) {
        fill(getQueueGroups());
        closeRing(); // its buttons would stick out beside the list
    }
    // Targets count from the closed place, not from the present one, so a tap in mid-glide adds up
    // no error: with a width of 300, open is 300 to the right of it and closed is 0.
    const Vec2 way{m_isOpen ? panel->getContentSize().w : 0, 0};
    const auto glide = [this](Node* part, Vec2 to) {
        if (!part) return;
        part->stopAllActions();
        part->runAction(act::easeIn(act::moveTo(0.3f, to), m_isOpen ? 0.4f : 0.2f));
    };
    glide(panel, m_closedAt + way);
    glide(m_ui.find(kHandle), m_handleAt + way);
    update();
}

void QueuePanel::update()
{
    const auto groups = getQueueGroups();
    const int waiting = countWaiting(groups);
    m_ui.show("m_pPanelQueue", !m_isOpen && waiting);
    m_ui.text("m_pTextQueue", "war_guild_btn_num", waiting);
    // A closed panel leaves its cells alone.
    if (m_isOpen && !refresh(groups)) fill(groups);
}

bool QueuePanel::refresh(const std::vector<QueueGroup>& groups)
{
    if (!m_list.view() || groups.size() != m_shape.size()) return false;
    for (size_t i = 0; i < groups.size(); ++i)
        if (m_shape[i] != std::pair(groups[i].kind, groups[i].slots.size())) return false;
    // Counts list rows, names included: groups of 2 and 3 slots have their names at rows 0 and 3,
    // and their slots at 1 to 2 and 4 to 6.
    size_t row = 0;
    for (const QueueGroup& group : groups) {
        ++row; // its name
        for (const QueueSlot& slot : group.slots)
            if (auto* cell = dynamic_cast<CMainUIQueueSubCell*>(m_list.view()->getItem(row++)))
                cell->show(slot);
    }
    return true;
}

void QueuePanel::fill(const std::vector<QueueGroup>& groups)
{
    ListView* list = m_list.view();
    if (!list) return;
    // Remembers how far the list stood from its least offset, to restore that after the rebuild:
    // -300 with a least of -500 is 200, and with a new least of -400 it becomes -200.
    const float fromTop = list->getOffset().y - list->getMinOffset().y;
    m_list.clear();
    m_shape.clear();
    for (const QueueGroup& group : groups) {
        m_shape.emplace_back(group.kind, group.slots.size());
        m_list.add<CMainUIQueueCell>(group);
        for (const QueueSlot& slot : group.slots)
            m_list.add<CMainUIQueueSubCell>(slot);
    }
    list->forceLayout();
    // A short list can have a least offset above its greatest. The max keeps the range valid for
    // std::clamp, which needs its lower bound first.
    const float least = list->getMinOffset().y, most = std::max(least, list->getMaxOffset().y);
    list->setOffset({0, std::clamp(least + fromTop, least, most)});
}
