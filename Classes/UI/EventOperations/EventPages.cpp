#include "UI/EventOperations/EventPages.h"

#include "UI/Foundation/Lists/TurnedPages.h"

std::map<int, EventPages::Make>& EventPages::all()
{
    static std::map<int, Make> s_all;
    return s_all;
}

bool ChosenPage::choose(int number)
{
    static constexpr Name<> kContent{"m_pPanelContent"};
    Node* content = m_ui.find(kContent);
    const auto make = EventPages::all().find(number);
    if (!content || make == EventPages::all().end()) return false;
    auto& chosen = m_pages[number];
    if (!chosen && (chosen = make->second())) {
        chosen->setContentSize(content->getContentSize());
        content->addChild(chosen);
    }
    for (const auto& [other, page] : m_pages)
        if (page) page->setVisible(other == number);
    if (const int before = std::exchange(m_number, number); before && before != number)
        ++TurnedPages::singleton().count;
    return true;
}

IBaseUIComponent* ChosenPage::get() const
{
    const auto found = m_pages.find(m_number);
    return found == m_pages.end() ? nullptr : found->second.get();
}

WholePage::WholePage(Ref<IBaseUIComponent> page) : m_page(std::move(page)), m_size(m_page->getContentSize())
{
    addChild(Ref<Node>(m_page));
}

void WholePage::setContentSize(Size size)
{
    IBaseUIComponent::setContentSize(size);
    const float scale = m_size.h > 0 ? std::min(1.f, size.h / m_size.h) : 1;
    m_page->setScale(scale);
    m_page->setContentSize({m_size.w, size.h / scale});
    m_page->setPosition({(size.w - m_size.w * scale) / 2, 0});
}
