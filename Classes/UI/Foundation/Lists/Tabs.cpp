#include "UI/Foundation/Lists/Tabs.h"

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

void Tabs::choose(int chosen)
{
    if (chosen == std::exchange(m_current, chosen)) return;
    for (int i = 0; const auto& tab : m_tabs) {
        m_ui.show(tab.mark, i == chosen);
        if (*tab.panel.value) m_ui.show(tab.panel, i == chosen);
        if (Text* label = *tab.label.value ? m_ui.find(tab.label) : nullptr)
            setTabBtnTextColor(*label, i == chosen, false);
        ++i;
    }
    if (m_onChoose) m_onChoose(chosen);
}
