#include "UI/City/CNewMainCityUI.h"

#include "App/AudioManager.h"
#include "Config/Client.h"
#include "Engine/Core/Random.h"
#include "Engine/Scene/Actions.h"
#include "Engine/Widgets/OffsetScrollView.h"
#include "Logic/Bag/ItemManager.h"
#include "Logic/City/CBuildingDataManager.h"
#include "Logic/City/COpenAreaManager.h"
#include "Logic/Tutorial/CTaskGuideManager.h"
#include "Net/Taps.h"
#include "UI/Building/CNewBuildingDetail.h"
#include "UI/City/COpeatorBuilding.h"
#include "UI/Foundation/Flight.h"
#include "UI/Foundation/IEffect.h"
#include "UI/Foundation/Layouts/GrowWith.h"
#include "UI/Foundation/Menus/ModelPopMenu.h"
#include "UI/Foundation/Nodes/CUIWipeNode.h"
#include "UI/Foundation/Sight.h"
#include "UI/MainUI/HudCalls.h"

static constexpr int kLastPosition = CBuildingDataManager::kLastPosition;
static constexpr int kWallParts = 16; // at most, where a tap means the wall
static constexpr int kModelZ = -1, kOverlayZ = 100, kRingZ = 102;

static constexpr std::pair<const char*, const char*> kOtherNames[] = { // of what has no number
    {"name_node_friend", "build_name_friend"},
    {"name_node_fortress_mgr", "build_name_fortress_mgr"}};

CNewMainCityUI::CNewMainCityUI(OffsetScrollView& view) : IBaseUIComponent("ui/map_bg_new.csb"), m_view(view)
{
    setInterceptScrollView(&view);
    setSwallowTouches(false); // the ground can be dragged
    setTouchEnabled(true);
    setAnchorPoint({});
    setClickFunction([this](Widget&) { onBackGroundClick(); });
}

void CNewMainCityUI::bindController()
{
    addChild(m_overlay, kOverlayZ);
    const auto swipes = make<Node>();
    addChild(swipes, kOverlayZ + 1);
    CUIWipeNode::listenTouchOn(swipes.get());
    for (int position = 1; position <= kLastPosition; ++position) {
        if (Widget* plot = ui.reader.FindWidget(numbered("Button_0%d", position)))
            plot->setClickFunction([this, position](Widget&) { onClickBuildingCell(position); });
        initNameNode(position);
    }
    for (const auto& [node, name] : kOtherNames)
        addName(node, FilledText(name).get());
    for (int part = 1; part <= kWallParts; ++part)
        if (Widget* wall = ui.reader.FindWidget(numbered("m_pButtonWall_%d", part)))
            wall->setClickFunction([this](Widget&) { onClickBuildingCell(kWall); });
    listen(buildings().cityChanged, [this] {
        if (!buildings().getBuilding(m_selected)) closeMenu(); // after a lost line he goes on with its ring
        for (int position = 1; position <= kLastPosition; ++position)
            updateBuilding(position);
        refreshSigns();
    });
    listen(CGameLogic::singleton().userInfoComplete, [this] {
        const CMainCityBuilding* building = buildings().getBuilding(getSelectedBuilding());
        const auto now = building ? COpeatorBuilding::getNowOpearte(*building) : std::vector<int>();
        // One that was opened while the game knew less may lack a button, which is no reason to take it away.
        const bool stands =
            std::ranges::all_of(m_offered, [&](int operation) { return std::ranges::count(now, operation); });
        if (!stands) closeMenu();
    });
    listen(buildings().buildingChanged, [this](int position) {
        constexpr int kTakenDown = 1036, kMoved = 1130;
        Widget* slot = getBuildingLay(position);
        const bool stands = buildings().getBuilding(position),
                   isGone = m_models.contains(position) && !stands;
        if (m_menu && m_selected == position) isGone ? closeMenu() : m_menu->UpdateMenuItemDisplay();
        if (slot && (m_isMoving ? stands : isGone))
            if (IEffect* dust = IEffect::createFromID(m_isMoving ? kMoved : kTakenDown, slot))
                dust->setPosition({slot->getContentSize().w / 2, slot->getContentSize().h / 4});
        updateBuilding(position);
        showAllLvlNode();
        if (position == buildings().getHighestLvlBuidingIndex(kCastle)) initOpenArea();
        if (position == kBank) initLockBuilding();
    });
    listen(ItemManager::singleton().itemsChanged, [this](auto&, auto&) { showAllLvlNode(); });
    join(CUserManager::singleton(), static_cast<IUserListener*>(this));
    m_looks.init();
    listen(m_looks.changed, [this](int kind) {
        for (const auto& [position, building] : buildings().getAllBuildings())
            if (building.getBuildTpye() == kind) updateBuilding(position);
    });
    listen(m_looks.plays, [this](int kind, int effect) {
        for (const auto& [position, model] : m_models)
            if (const auto* building = buildings().getBuilding(position);
                building && building->getBuildTpye() == kind)
                model->play(effect);
    });
    listen(GetMainPlayer()->effectsReceived, [this](const PlayerUser::Effects& effects) {
        if (!effects.contains(kEffectFreeBuildingTime)) return;
        for (const auto& [position, building] : buildings().getAllBuildings())
            if (building.isBusy()) updateBuilding(position); // some work may now end for nothing
    });
    listen(buildings().collected, [this](int position) { flyCollected(position); });
    listen(ItemManager::singleton().itemDropped, [this](int position, int item) {
        HudCalls::flyItemGain(getBuildingLay(position), item);
    });
    listen(buildings().buildingGivenUp, [this](int position) { flyReturned(position); });
    listen(buildings().editSelected, [this](int position) {
        if (const auto model = m_models.find(position); model != m_models.end()) model->second->choose();
    });
    bindSigns();
    listen(buildings().workFinished, [this](int position) {
        if (const auto model = m_models.find(position); model != m_models.end()) model->second->playFinish();
    });
}

void CNewMainCityUI::initController()
{
    for (int position = 1; position <= kLastPosition; ++position)
        updateBuilding(position);
    refreshSigns();
    m_folk.init();
    m_movers.init();
}

// A few icons, one after the other, on their way to the number.
void CNewMainCityUI::flyResource(Widget& from, int attribute, int icons)
{
    static constexpr int kSounds[] = {49, 54, 50, 52}; // food, wood, iron, silver
    const int kind = attribute - kAttrFood;
    if (kind >= 0 && kind < int(std::size(kSounds))) AudioManager::singleton().PlayEffect(kSounds[kind]);
    constexpr float kPauseSec = 0.2f;
    from.runAction(act::repeat(
        act::sequence(
            act::callWith([attribute](Node& node) { HudCalls::flyResource(node, attribute); }),
            act::delay(kPauseSec)),
        std::clamp(icons, 1, CClientGlobalConfig::singleton().mainui.fly_resource_num_max)));
}

void CNewMainCityUI::flyCollected(int position)
{
    const auto* building = buildings().getBuilding(position);
    const ResourceFunction* field = building ? building->getResourceFunction() : nullptr;
    Widget* slot = getBuildingLay(position);
    if (!field || !slot) return;
    const double share =
        field->max_capacity > 0 ? std::min(1., building->getStorage() / field->max_capacity) : 0;
    flyResource(
        *slot, field->harvest_type,
        CClientGlobalConfig::singleton().mainui.fly_resource_num_min + int(share * 10));
}

void CNewMainCityUI::flyReturned(int position)
{
    const auto* building = buildings().getBuilding(position);
    const LevelUpInfo* row = building
        ? CBuildingLevelUpConfig::singleton().getBuildInfo(building->getBuildTpye(), building->getLevel())
        : nullptr;
    Widget* slot = getBuildingLay(position);
    if (!row || !slot) return;
    for (const auto& cost : row->requirement_money)
        flyResource(*slot, cost.id, randomInt(1, 10));
}

Widget* CNewMainCityUI::getSign(int position) const
{
    const auto model = m_models.find(position);
    return model != m_models.end() ? model->second->getSign() : nullptr;
}

Widget* CNewMainCityUI::getTapArea(int position) const
{
    const auto model = m_models.find(position);
    Widget* area = model != m_models.end() ? model->second->ui.reader.FindWidget("Panel_touch") : nullptr;
    return area ? area : getBuildingLay(position);
}

Widget* CNewMainCityUI::getBuildingLay(int position) const
{
    return ui.reader.FindWidget(numbered("Button_building_0%d", position));
}

void CNewMainCityUI::updateBuilding(int position)
{
    Widget* slot = getBuildingLay(position);
    const CMainCityBuilding* building = buildings().getBuilding(position);
    if (!slot) return;
    if (!building) {
        if (const auto gone = m_models.extract(position)) gone.mapped()->removeFromParent();
    } else {
        Ref<CBuildingModel>& model = m_models[position];
        if (!model) {
            model = make<CBuildingModel>(position, slot->getContentSize(), *m_overlay);
            model->setInterceptScrollView(&m_view);
            model->onClick = [this](int at) { onClickBuildingCell(at); };
            model->onLook = [this](int at) {
                if (!Taps::singleton().isLineAway()) closeOldMenu(at);
            };
            slot->addChild(model, kModelZ);
        }
        model->show(*building);
        if (m_menu) showSign(false); // the ring stands there, or close by
    }
    showBuildingLvl(position);
}

void CNewMainCityUI::showBuildingLvl(int position)
{
    Node* place = ui.reader.FindController(numbered("m_pLv_0%d", position));
    const CMainCityBuilding* building = buildings().getBuilding(position);
    if (!place) return;
    const bool stands = building && building->getNowStatus() != kConstructing;
    place->setVisible(stands);
    if (!stands) return;
    auto& badge = m_levels[position];
    if (!badge && (badge = makeCell<IBaseUIComponent>("ui/map_bg_01_list.csb"))) place->addChild(badge);
    if (!badge) return;
    const bool hasStar = building->getLevel() > kHonourLevel;
    badge->ui.plain("m_pTextLv", std::to_string(building->getLevel() - (hasStar ? kHonourLevel : 0)));
    badge->ui.show("m_pNodeLv", !hasStar);
    badge->ui.show("m_pImgLv", hasStar);
    badge->ui.show("FileNode_up", !building->isToBeWon() && buildings().getBuildingCanLevelUp(position));
}

void CNewMainCityUI::showAllLvlNode()
{
    constexpr int kSoonMs = 300; // changes come in swarms
    if (!m_levelsDue)
        m_levelsDue = DelayCaller::create([this] {
            for (const auto& [position, building] : buildings().getAllBuildings())
                showBuildingLvl(position);
        });
    m_levelsDue->start(kSoonMs);
}

void CNewMainCityUI::initNameNode(int position)
{
    const auto* allowed = CBuildingAreaConfig::singleton().getBuildVec(position);
    if (!allowed || allowed->size() != 1) return;
    if (const auto* info = CClientBuildingConfigManager::singleton().getInfo(allowed->front(), 1))
        addName(numbered("name_node_0%d", position), FilledText("build_name_show", tr(info->name_tid)).get());
}

void CNewMainCityUI::addName(const char* node, const TextInfo& name)
{
    Node* place = ui.reader.FindController(node);
    const auto plate = place ? makeCell<IBaseUIComponent>("ui/building_text_4.csb") : Ref<IBaseUIComponent>();
    if (!plate) return;
    place->setVisible(false);
    plate->setAnchorPoint({0.5f, 0.5f});
    growWithText(*plate, "m_pTextName", name);
    place->addChild(plate);
}

void CNewMainCityUI::showNames(bool on)
{
    for (const auto& [node, name] : kOtherNames)
        if (Node* place = ui.reader.FindController(node)) place->setVisible(on);
    for (int position = 1; position <= kLastPosition; ++position)
        if (Node* name = ui.reader.FindController(numbered("name_node_0%d", position))) {
            const auto model = m_models.find(position);
            const CMainCityBuilding* building = buildings().getBuilding(position);
            const bool isIdle = building && model != m_models.end() && !building->isBusy() &&
                !(model->second->hasBar() && hasOrders(building->getBuildTpye()));
            name->setVisible(on && isIdle && position != getSelectedBuilding());
        }
}

// Scrolling

Vec2 CNewMainCityUI::findOffset(const Widget& slot) const // with which the view shows it
{
    const Size view = m_view.getContentSize();
    const Vec2 middle = middleIn(m_view.getContainer(), slot);
    const Vec2 least = m_view.getMinOffset(), most = m_view.getMaxOffset();
    constexpr float kHudAbove = 144, kHudBelow = 236; // it stands in the middle of what they leave free
    const Vec2 wish = Vec2{view.w / 2, (view.h - kHudAbove + kHudBelow) / 2} - middle * m_view.getZoom();
    return {std::clamp(wish.x, least.x, most.x), std::clamp(wish.y, least.y, most.y)};
}

float CNewMainCityUI::moveScrollViewToBuidling(int position, float seconds)
{
    const Widget* slot = getBuildingLay(position);
    if (!slot) return 0;
    const Vec2 target = findOffset(*slot);
    if (target.distance(m_view.getOffset()) < 10) return 0;
    if (seconds > 0)
        m_view.setOffset(target, seconds);
    else
        m_view.setOffset(target);
    return seconds;
}

void CNewMainCityUI::showPlace(int position)
{
    closeMenu();
    m_selected = position;
    moveScrollViewToBuidling(position, 0.3f);
}

// Taps

void CNewMainCityUI::onBackGroundClick()
{
    if (!m_view.hasMoved() && !CGameLogic::singleton().isInTutorial()) closeMenu();
}

void CNewMainCityUI::moveScrollViewTo(Vec2 offset, float seconds)
{
    m_view.setOffset(offset * m_view.getZoom(), seconds);
}

void CNewMainCityUI::setScrollZoomScale(float zoom, float seconds)
{
    m_view.setZoom(zoom, seconds);
}

void CNewMainCityUI::onClickBuildingCell(int position, bool wantsRing)
{
    const bool wasOpen = getSelectedBuilding() == position;
    if (wasOpen && Sight::singleton().isDouble()) return;
    if (!wantsRing && position != m_selected) // a guide speaks of the building that it began at
        CTaskGuideManager::singleton().closeTaskGuide();
    closeMenu();
    if (wasOpen && !wantsRing) return;
    if (buildings().isInEditStatus()) {
        m_isMoving = true;
        buildings().putEditIndex(position);
        m_isMoving = false;
        return;
    }
    if (!COpenAreaManager::singleton().isPositionOpened(position)) return;
    const CMainCityBuilding* building = buildings().getBuilding(position);
    if (!building) return onClickFreePlot(position);
    if (!building->getClientInfo()) return;
    if (building->getNowStatus() == kRemoving && building->job().secondsLeft() <= 1)
        return; // as good as gone
    const BuildingLook look = lookOf(*building);
    const bool isWanted = look.tip == BuildingLook::Collect || look.tip == BuildingLook::Help ||
        (look.tip == BuildingLook::Free && building->getNowStatus() == kUpgrading);
    if (building->isToBeWon()) return ScreenClasses::openOrTell("BuildingFortressInfoUI", position);
    if (isWanted && look.tap && !wantsRing) return m_models.at(position)->act(look.tap);
    AudioManager::singleton().PlayEffect(
        CClientBuildingConfigManager::singleton().getSoundId(building->getBuildTpye()));
    // The answer would turn "Upgrade" into "Cancel" under his finger.
    if (buildings().isBeingOrdered(position)) return void(moveScrollViewToBuidling(position, 0.3f));
    showPopMenu(*building, COpeatorBuilding::getNowOpearte(*building));
}

void CNewMainCityUI::onClickFreePlot(int position)
{
    if (openSpecBuilding(position) || buildings().isBeingOrdered(position)) return;
    const std::vector<int> kinds = buildings().getBuildable(position);
    if (kinds.empty()) return;
    moveScrollViewToBuidling(position, 0.3f); // what he builds isn't hidden behind the HUD
    if (CBuildingAreaConfig::singleton().getBuildVec(position)->size() == 1)
        CNewBuildingDetail::open({position, kinds.front()});
    else
        ScreenClasses::openOrTell("CCreatePageNewBuildingUI", BuildingPlot{position});
}

void CNewMainCityUI::showPopMenu(const CMainCityBuilding& building, const std::vector<int>& operations)
{
    const int position = building.getIndex();
    CPopMenuInfoVec buttons;
    for (const int operation : operations) {
        const OpearteAction* row = CClientBuildingOpearteConfig::singleton().getInfo(operation);
        if (!row) continue;
        auto& button = buttons.emplace_back(tModelPopMenuInfo{
            .operation = operation,
            .title = FilledText(row->tid),
            .icon = row->icon_path,
            .click = [this, position, operation] { onClickBuildingMenu(position, operation); }});
        COpeatorBuilding::modifyOperation(building, button);
    }
    const Widget* slot = getBuildingLay(position);
    if (buttons.empty() || !slot) return;
    moveScrollViewToBuidling(position, 0.3f);
    constexpr int kSmall = 14; // a kind whose buttons stand closer
    using Ring = ModelPopMenu::MenuType;
    const Ring ring = building.getBuildTpye() == kSmall ? Ring::CityField : Ring::City;
    m_menu = ModelPopMenu::create(m_view.getContainer(), ring, std::move(buttons), [this] {
        m_menu = nullptr;
        showSign(true);
        HudCalls::makeRoomForRing(false);
    });
    if (!m_menu) return;
    if (Widget* beside = m_menu->ui.reader.FindWidget("m_pBackLayer"))
        beside->setTouchEnabled(false); // what is tapped there closes the ring, and answers at once
    m_menu->setCostFunction([position](CPopMenuInfoVec& ring) {
        const CMainCityBuilding* now = buildings().getBuilding(position);
        for (auto& button : ring)
            if (now) COpeatorBuilding::modifyOperation(*now, button);
    });
    m_selected = position;
    m_offered = operations;
    showSign(false);
    HudCalls::makeRoomForRing(true);
    m_menu->setInterceptScrollView(&m_view);
    m_menu->setLocalZOrder(kRingZ);
    placeMenu(*slot, building.getBuildTpye());
    if (Node* above = m_menu->getInfoNode())
        if (const auto name = makeCell<IBaseUIComponent>("ui/building_text_3.csb")) {
            name->ui.text("m_pTextName", "build_operate_text_name", tr(building.getClientInfo()->name_tid));
            name->setAnchorPoint({0.5f, 0.5f});
            name->setPosition({0, findNamePlace(*above, name->getContentSize().h)});
            above->addChild(name);
        }
}

float CNewMainCityUI::findNamePlace(const Node& above, float height) const
{
    constexpr float kClear = 56; // of the buttons
    const Widget* sign = getSign(m_selected);
    if (!sign || !sign->isVisible()) return kClear;
    const Vec2 top = m_menu->toNodeSpace(sign->toWorldSpace({0, sign->getContentSize().h}));
    return std::max(kClear, top.y - above.getPosition().y + height / 2); // "Free" can still be tapped
}

void CNewMainCityUI::placeMenu(const Widget& slot, int kind)
{
    const Size size = slot.getContentSize();
    const auto* own = CClientBuildingConfigManager::singleton().getBuildingMenuInfo(kind);
    Vec2 place = m_view.getContainer().toNodeSpace(slot.toWorldSpace({size.w / 2, size.h * 0.45f}));
    if (own) place += {float(own->menu_offset.first), float(own->menu_offset.second)};
    // At the edge of the ground it stands beside the building, clear of the buttons around the view.
    constexpr float kButtons = 104, kHalfRing = 250;
    const float room = kButtons + kHalfRing, zoom = m_view.getZoom(), offset = findOffset(slot).x;
    const float inView =
        std::clamp(place.x * zoom + offset, room, std::max(room, m_view.getContentSize().w - room));
    m_menu->setPosition({(inView - offset) / zoom, place.y});
    m_menuScale = own ? float(own->menu_scale) : 1;
    onZoomed();
}

void CNewMainCityUI::onZoomed()
{
    if (m_menu) m_menu->setScale(m_menuScale / m_view.getZoom()); // fingers do not grow with the city
}

void CNewMainCityUI::showSign(bool visible)
{
    for (const auto& [position, model] : m_models)
        position == m_selected ? model->showSign(visible) : model->showLine(visible);
}

void CNewMainCityUI::closeMenu()
{
    if (m_menu) std::exchange(m_menu, nullptr)->close();
}

void CNewMainCityUI::closeOldMenu(int position)
{
    const CMainCityBuilding* building = buildings().getBuilding(position);
    if (getSelectedBuilding() != position || !building) return;
    if (COpeatorBuilding::getNowOpearte(*building) != m_offered) closeMenu();
}

void CNewMainCityUI::onClickBuildingMenu(int position, int operation)
{
    closeMenu();
    COpeatorBuilding::singleton().command(operation, position);
}
