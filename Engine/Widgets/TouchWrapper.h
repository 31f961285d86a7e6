#pragma once
#include "Engine/Widgets/DragView.h"

#include <optional>

// Stands between a scrolling view and touchable content that would keep the view from scrolling: it hands the touches
// of the widgets inside on to the view. Either of the two may be destroyed first.
class TouchWrapper : public Widget {
public:
    explicit TouchWrapper(DragView* view = nullptr) { setView(view); }
    ~TouchWrapper() override { setView(nullptr); }
    void setView(DragView* view); // a touch being handed on is cancelled on the former one
    DragView* getView() const { return m_view; }

    void interceptTouchEvent(TouchKind kind, Widget& sender, Touch* touch) override;

protected:
    bool onTouchBegan(Touch& touch) override;

private:
    friend class DragView;
    void cancelOnView();
    DragView* m_view = nullptr;
    std::optional<Touch> m_forwarded;
    bool m_drags = false; // it was far enough from where it began
};
