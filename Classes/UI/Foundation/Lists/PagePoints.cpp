/*
 * Rebuilds the row of page points from a hidden model at each call, centred in its panel, which
 * shows only for more than one page.
 */
#include "UI/Foundation/Lists/PagePoints.h"

void showPagePoints(Controls& ui, int open, int pages)
{
    static constexpr Name<> kPoints{"m_pPanelPoints"};
    static constexpr Name<Widget> kPoint{"m_pCellPoint"};
    ui.hide(kPoint);
    ui.show(kPoints, pages > 1);
    Node* points = ui.find(kPoints);
    const Widget* model = ui.find(kPoint);
    if (!points || !model) return;
    points->removeAllChildren();
    const Size room = points->getContentSize();
    // Points move closer together when they would not fit: 10 pages in a room of 300 get steps of
    // 30, even if the model is 40 wide.
    const float step = std::min(model->getContentSize().w, room.w / float(std::max(1, pages)));
    for (int i = 0; i < pages; ++i) {
        auto point = ui.copy<IBaseUIComponent>(kPoint);
        if (!point) return;
        point->ui.show("Image_big", i == open);
        point->ui.show("Image_small", i != open);
        point->setVisible(true);
        point->setAnchorPoint({0.5f, 0.5f});
        point->setPosition({room.w / 2 + (float(i) - float(pages - 1) / 2) * step, room.h / 2});
        points->addChild(point);
    }
}
