#include "UI/Foundation/CLoadingUI.h"

static constexpr char kName[] = "loading";

void CLoadingCtrl::showIn(Node& panel)
{
    if (panel.getChildByName(kName)) return;
    const auto spinner = makeCell<CLoadingCtrl>();
    if (!spinner) return;
    const Size size = panel.getContentSize();
    spinner->setName(kName);
    spinner->setAnchorPoint({0.5f, 0.5f});
    spinner->setPosition({size.w / 2, size.h / 2});
    panel.addChild(spinner);
}

void CLoadingCtrl::hideIn(Node& panel)
{
    if (Node* spinner = panel.getChildByName(kName)) spinner->removeFromParent();
}
