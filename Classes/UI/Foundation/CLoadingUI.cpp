#include "UI/Foundation/CLoadingUI.h"

#include <map>

namespace {
struct Spinners : Single<Spinners> {
    std::map<const Node*, Ref<Node>> all; // by the panel that waits
};
} // namespace

// It lies over the panel, not in it: a list would take it for an item, and a panel may be hidden until it has something
// to show.
void CLoadingCtrl::showOver(Node& panel)
{
    Ref<Node>& place = Spinners::singleton().all[&panel];
    if (place && place->getParent()) return;
    const auto spinner = makeCell<CLoadingCtrl>();
    if (!spinner) return;
    spinner->setAnchorPoint({0.5f, 0.5f});
    place = make<Node>(); // a row arranges widgets only
    place->addChild(spinner);
    Node* around = panel.getParent();
    const Size size = panel.getContentSize();
    const Rect box = around ? panel.getBoundingBox() : Rect{0, 0, size.w, size.h};
    place->setPosition({box.x + box.w / 2, box.y + box.h / 2});
    (around ? *around : panel).addChild(place);
}

void CLoadingCtrl::hideOver(Node& panel)
{
    const auto ended = Spinners::singleton().all.extract(&panel);
    if (ended && ended.mapped()) ended.mapped()->removeFromParent();
}
