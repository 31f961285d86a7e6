#include "UI/Foundation/Nodes/CUIPageView.h"

#include <algorithm>
#include <cmath>

CUIPageView::CUIPageView(Size page) : OffsetScrollView(page), m_page(page)
{
    setAnchorPoint({0, 0});
    setDirection(ScrollDirection::Horizontal);
}

void CUIPageView::pushPage(const Ref<Node>& page)
{
    const float start = getPageLength() * float(m_count);
    page->setPosition(page->getPosition() + (isSideways() ? Vec2{start, 0} : Vec2{0, start}));
    addChild(page);
    page->setTag(kFirstTag + m_count++);
    const float length = getPageLength() * float(m_count);
    setInnerSize(isSideways() ? Size{length, m_page.h} : Size{m_page.w, length});
}

Node* CUIPageView::getPageAtIndex(int index) const
{
    return index >= 0 && index < m_count ? getContainer().getChildByTag(kFirstTag + index) : nullptr;
}

Vec2 CUIPageView::getOffsetOf(int index) const // a page smaller than the view stands in its middle
{
    const float view = isSideways() ? getContentSize().w : getContentSize().h;
    const float offset = (view - getPageLength()) / 2 - getPageLength() * float(index);
    return isSideways() ? Vec2{offset, 0} : Vec2{0, offset};
}

void CUIPageView::setCurPageIndex(int index)
{
    m_current = std::clamp(index, 0, std::max(0, m_count - 1));
    setOffset(getOffsetOf(m_current));
    if (m_onPage) m_onPage(m_current);
}

void CUIPageView::onDragBegan()
{
    OffsetScrollView::onDragBegan();
    m_dragStart = onAxis(getOffset());
}

void CUIPageView::onDragEnded(Vec2)
{
    const float way = onAxis(getOffset()) - m_dragStart, pages = std::abs(way) / getPageLength();
    const bool turns = pages >= 0.5f;
    if (turns)
        m_current =
            std::clamp(m_current + (way < 0 ? 1 : -1) * (int(pages) + 1), 0, std::max(0, m_count - 1));
    setOffset(getOffsetOf(m_current), turns ? 0.15f : 0.1f);
}

void CUIPageView::onScrollEnded()
{
    OffsetScrollView::onScrollEnded();
    if (isDragging() || std::exchange(m_told, m_current) == m_current) return;
    if (m_onPage) m_onPage(m_current);
}
