#include "UI/Building/PageArrows.h"

#include "UI/Foundation/IEffect.h"

void adornPageArrow(Node* place)
{
    constexpr int kGlides = 8228;
    if (!place) return;
    if (place->isMirrored()) place->setScale(-place->getScaleX(), place->getScaleY());
    IEffect::adorn(kGlides, place);
}

PageArrows::PageArrows(Controls& ui) : m_ui(ui)
{
    ui.whenBound([this] {
        m_ui.click("panel_page_view_click_left", [this] { turn(-1); });
        m_ui.click("panel_page_view_click_right", [this] { turn(1); });
        for (const char* place : {"node_page_view_click_left", "node_page_view_click_right"})
            adornPageArrow(m_ui.reader.FindController(place));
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
