/*
 * Switches between tabs: a click leads to choose, which updates marks, panels and label colours
 * and then tells the screen through m_onChoose. Tabs may have a panel each or share the whole
 * layout, whose lists then go back to their top.
 */
#include "UI/Foundation/Lists/Tabs.h"

#include "Engine/Widgets/ListView.h"
#include "UI/Foundation/CLoadingUI.h"
#include "UI/Foundation/Lists/TurnedPages.h"
#include "UI/Foundation/Texts/TextStyles.h"

Tabs::Tabs(Controls& ui, std::vector<Tab> tabs, std::function<void(int)> onChoose)
    : m_ui(ui),
      m_tabs(std::move(tabs)),
      m_onChoose(std::move(onChoose))
{
    ui.whenBound([this] {
        for (int i = 0; const auto& tab : m_tabs) {
            if (*tab.label.value) m_ui.localise(tab.label);
            m_ui.click(tab.button, [this, i] { choose(i); });
            ++i;
        }
    });
}

static void beginAtTop(Node& node)
{
    auto* list = dynamic_cast<ListView*>(&node);
    // The search ends at a vertical list, so lists inside its rows keep their place.
    if (list && list->getDirection() == ScrollDirection::Vertical) return list->jumpTo(ScrollEdge::Top);
    for (const auto& child : node.getChildren())
        beginAtTop(*child);
}

static void showPanel(Node* panel, bool isChosen)
{
    if (!panel) return;
    panel->setVisible(isChosen);
    CLoadingCtrl::turnWith(*panel); // another page may wait in the same place
}

void Tabs::choose(int chosen)
{
    // Stored before anything else, so a call for the same tab from within m_onChoose returns at
    // once.
    const int before = std::exchange(m_current, chosen);
    if (chosen == before) return;
    // The first choice, with no tab open before, isn't a turned page.
    if (before >= 0) ++TurnedPages::singleton().count;
    for (int i = 0; const auto& tab : m_tabs) {
        m_ui.show(tab.mark, i == chosen);
        if (*tab.panel.value)
            showPanel(m_ui.find(tab.panel), i == chosen);
        else if (Node* root = i == chosen ? m_ui.reader.FindRoot() : nullptr)
            beginAtTop(*root); // the same lists get other things
        if (Text* label = *tab.label.value ? m_ui.find(tab.label) : nullptr)
            setTabBtnTextColor(*label, i == chosen, false);
        ++i;
    }
    if (m_onChoose) m_onChoose(chosen);
}
