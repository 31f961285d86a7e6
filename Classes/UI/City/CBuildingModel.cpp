#include "UI/City/CBuildingModel.h"

#include "Config/Client.h"
#include "Engine/Scene/Actions.h"
#include "Logic/City/CMainCityBuilding.h"
#include "UI/Foundation/Growth/JobView.h"

bool CBuildingModel::show(const CMainCityBuilding& building)
{
    const ClientBuildingInfo* info = building.getClientInfo();
    if (!info) return false;
    if (info->csb_path != m_layoutName) { // another look at this level
        m_layoutName = info->csb_path;
        if (!load(m_layoutName)) return false;
        Widget* touched = ui.reader.FindWidget("Panel_touch");
        if (touched) touched->setTouchEnabled(true);
        ui.click("Panel_touch", [this] { onClick(m_position); });
    }
    if (building.isBusy())
        updateRepair(building);
    else
        removeTimeBar();
    showCollect(
        building.isResourceFull() && !building.isBusy() ? building.getResourceFunction()->harvest_type : 0);
    m_lookAgain.reset();
    if (const int64_t wait = building.isBusy() ? 0 : building.getMsUntilFull()) {
        const int attribute = building.getResourceFunction()->harvest_type;
        m_lookAgain = DelayCaller::create([this, attribute] { showCollect(attribute); });
        m_lookAgain->start(wait);
    }
    return true;
}

void CBuildingModel::showCollect(int attribute)
{
    if (m_collect) m_collect->removeFromParent();
    m_collect = nullptr;
    const auto* icon = attribute ? CClientGlobalConfig::singleton().getUICommonIcon(attribute) : nullptr;
    const Node* place = ui.reader.FindController("m_pLayerTipIcon");
    if (!icon || !place || !(m_collect = makeCell<IBaseUIComponent>("ui/collect2.csb"))) return;
    const Size size = place->getContentSize();
    m_collect->ui.image("m_pimgCollect", icon->Image);
    m_collect->ui.click("m_pBtnCollect_2", [this] { onClick(m_position); });
    m_collect->setInterceptScrollView(getView());
    m_collect->setAnchorPoint({0.5f, 0.25f});
    m_collect->setPosition(m_overlay.toNodeSpace(place->toWorldSpace({size.w / 2, 0})));
    m_overlay.addChild(m_collect);
}

void CBuildingModel::updateRepair(const CMainCityBuilding& building)
{
    removeTimeBar();
    const Node* fences = ui.reader.FindController("m_pLayerFences");
    if (fences && (m_fences = makeCell<IBaseUIComponent>(building.getClientInfo()->building_csb.c_str()))) {
        m_fences->setContentSize(fences->getContentSize());
        const_cast<Node*>(fences)->addChild(m_fences);
    }
    const Node* place = ui.reader.FindController("m_pTimeBar");
    m_timeBar = makeCell<IBaseUIComponent>("ui/buildtime.csb");
    if (!place || !m_timeBar) return;
    const Size size = place->getContentSize();
    m_timeBar->setAnchorPoint({0.5f, 0.5f});
    m_timeBar->setPosition(m_overlay.toNodeSpace(place->toWorldSpace({size.w / 2, size.h / 2})));
    m_overlay.addChild(m_timeBar);
    showJob(m_timeBar->ui, "LoadingBar_1", "m_pTextBuildtime", "build_up_time", building.job());
}

void CBuildingModel::removeTimeBar()
{
    for (auto* part : {&m_fences, &m_timeBar}) {
        if (*part) (*part)->removeFromParent();
        *part = nullptr;
    }
}

void CBuildingModel::playFinish()
{
    setAnchorPoint({0.5f, 0});
    setPosition({getContentSize().w / 2, 0});
    runAction(act::sequence(
        act::scaleTo(0.12f, 1.08f, 0.9f), act::scaleTo(0.12f, 0.95f, 1.1f), act::scaleTo(0.1f, 1)));
}
