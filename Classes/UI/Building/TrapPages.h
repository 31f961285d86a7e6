#pragma once
#include "UI/Building/PageArrows.h"
#include "UI/Foundation/IBaseUIComponent.h"

struct TrapConfig;

// The picture of a trap on a page of its own.
class PageNewTrapCell final : public IBaseUIComponent {
public:
    PageNewTrapCell() : IBaseUIComponent("ui/trap_list_3.csb") {}
    void show(const TrapConfig& trap);
};

// The kinds of traps side by side, as both screens of the workshop show them.
class TrapPages {
public:
    TrapPages(Controls& ui, std::function<void()> turned);
    void fill(int trap);              // begins with this one
    const TrapConfig* chosen() const; // null: there are none
    void showArrows() { m_arrows.update(); }

private:
    PageView* view() const { return m_ui.find(Name<PageView>{"PageView_1"}); }
    Controls& m_ui;
    PageArrows m_arrows{m_ui};
    std::vector<const TrapConfig*> m_traps;
};
void destroyTraps(const TrapConfig& trap); // asks how many
