#pragma once
#include "UI/Foundation/Lists/List.h"
#include "UI/MainUI/QueueSlots.h"

class CMainUIQueueSubCell final : public IBaseUIComponent {
public:
    CMainUIQueueSubCell() : IBaseUIComponent("ui/main_ui_queue_sub_cell.csb") {}
    void show(const QueueSlot& slot);

private:
    QueueSlot m_slot;
};

// The name of one kind of work, above all who do it.
class CMainUIQueueCell final : public IBaseUIComponent {
public:
    CMainUIQueueCell() : IBaseUIComponent("ui/main_ui_queue_cell.csb") {}
    void show(const QueueGroup& group);
};

// The tab at the left edge of the HUD. A tap slides out what all builders, barracks, armies ... are doing; closed, it
// tells how many wait for the player.
class QueuePanel {
public:
    explicit QueuePanel(Controls& ui);
    void update(); // once a second: whatever has changed shows
    void toggle();
    void close()
    {
        if (m_isOpen) toggle();
    }
    bool isOpen() const { return m_isOpen; }

private:
    void fill(const std::vector<QueueGroup>& groups);
    bool refresh(const std::vector<QueueGroup>& groups); // false: there are other slots now
    Controls& m_ui;
    List m_list{m_ui, "m_pListView"};
    Vec2 m_closedAt, m_handleAt;                 // of the panel, and of what opens it
    std::vector<std::pair<int, size_t>> m_shape; // kinds, and how many slots each has
    bool m_isOpen = false;
};
