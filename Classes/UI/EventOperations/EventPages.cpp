#include "UI/EventOperations/EventPages.h"

std::map<int, EventPages::Make>& EventPages::all()
{
    static std::map<int, Make> s_all;
    return s_all;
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
