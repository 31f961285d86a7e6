#include "UI/Building/PageArrows.h"

#include "UI/Foundation/IEffect.h"

PageArrows::PageArrows(Controls& ui) : m_ui(ui)
{
    ui.whenBound([this] {
        constexpr int kGlides = 8228;
        m_ui.click("panel_page_view_click_left", [this] { turn(-1); });
        m_ui.click("panel_page_view_click_right", [this] { turn(1); });
        for (const char* place : {"node_page_view_click_left", "node_page_view_click_right"})
            if (Node* node = m_ui.reader.FindController(place)) {
                if (node->isMirrored()) node->setScale(-node->getScaleX(), node->getScaleY());
                IEffect::adorn(kGlides, node);
            }
    });
}

void PageArrows::turn(int by)
{
    if (PageView* view = pages()) view->scrollToPage(view->getCurrentPage() + by);
}

void PageArrows::update()
{
    const PageView* view = pages();
    const int page = view ? view->getCurrentPage() : 0, count = view ? int(view->getPages().size()) : 0;
    m_ui.show("panel_page_view_click_left", page > 0);
    m_ui.show("panel_page_view_click_right", page + 1 < count);
}
