#include "Engine/Widgets/TouchWrapper.h"

void TouchWrapper::setView(DragView* view)
{
    cancelOnView();
    if (m_view) std::erase(m_view->m_wrappers, this);
    m_view = view;
    if (m_view) m_view->m_wrappers.push_back(this);
}

void TouchWrapper::cancelOnView()
{
    if (!m_forwarded) return;
    Touch touch = *m_forwarded;
    m_forwarded.reset();
    if (m_view) m_view->onTouchCancelled(touch);
}

bool TouchWrapper::onTouchBegan(Touch& touch)
{
    cancelOnView();
    return Widget::onTouchBegan(touch);
}

void TouchWrapper::interceptTouchEvent(TouchKind kind, Widget& sender, Touch* touch)
{
    Touch forwarded = m_forwarded.value_or(Touch());
    if (!touch) {
        if (!m_forwarded) return;
        touch = &forwarded;
    }
    const Ref<DragView> view(m_view);
    switch (kind) {
    case TouchKind::Began:
        setTouchStart(touch->getLocation());
        m_forwarded = *touch;
        m_drags = false;
        if (view && isEnabled()) view->onTouchBegan(*touch);
        if (view && view->m_halted) sender.setHighlighted(false);
        break;
    case TouchKind::Moved:
        setTouchMove(touch->getLocation());
        m_drags |= touch->getLocation().distance(sender.getTouchStart()) > DragView::getDragDistance();
        if (m_drags) sender.setHighlighted(false);
        if (view && m_drags) view->onTouchMoved(*touch); // on the way back, too
        break;
    case TouchKind::Ended:
        setTouchEnd(touch->getLocation());
        m_forwarded.reset();
        if (view && view->m_moved && view->find(*touch)) sender.setHighlighted(false);
        if (view) view->onTouchEnded(*touch);
        break;
    case TouchKind::Cancelled:
        m_forwarded.reset();
        if (view) view->onTouchCancelled(*touch);
        break;
    }
}
