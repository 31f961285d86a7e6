#include "UI/City/NewCityMapUI.h"

#include "App/AudioManager.h"
#include "Config/Client.h"
#include "Config/XmlFile.h"
#include "Logic/City/CBuildingDataManager.h"
#include "Logic/City/CWishPoolManager.h"
#include "Logic/PerPlayer.h"
#include "UI/City/CNewMainCityUI.h"
#include "UI/City/NewCityMap.h"
#include "UI/Foundation/Menus/ModelPopMenu.h"
#include "UI/Foundation/UIManager.h"
#include "UI/MainUI/HudCalls.h"
#include "UI/Map/MapWays.h"

namespace {
// Whoever comes home from the map or a battle goes on where he was.
struct LastLook final : Single<LastLook> {
    struct View {
        Vec2 offset;
        float zoom = 0; // he has not left yet
    };
    PerPlayer<View> view;
};
} // namespace

NewCityMapUI::~NewCityMapUI()
{
    if (m_view) m_view->setDelegate(nullptr);
}

void NewCityMapUI::initControls()
{
    const auto& config = CClientGlobalConfig::singleton().mainui;
    m_view = make<OffsetScrollView>(getContentSize());
    m_view->setBounce(false);
    addChild(m_view);

    const auto ground = make<NewCityMap>(*m_view);
    m_view->setInnerSize(ground->getBigMapSize());
    m_view->addChild(ground);
    m_ground = ground.get();

    // Never so small that one sees beyond the ground
    const Size view = getContentSize(), map = ground->getBigMapSize();
    const float least = std::max({config.for_city_min, view.w / map.w, view.h / map.h});
    m_view->setZoomLimits(least, config.for_city_max);
    m_view->setZoom(config.config_start_scal);

    const auto city = make<CNewMainCityUI>(*m_view);
    if (city->load()) {
        m_city = city.get();
        m_view->addChild(city);
        m_city->moveScrollViewToBuidling(config.for_ui_start_building, 0);
    }
    m_view->setDelegate(this);
    if (const auto& last = *LastLook::singleton().view; last.zoom > 0) {
        m_view->setZoom(last.zoom);
        m_view->setOffset(last.offset);
    }
    join(CGameLoad::singleton(), static_cast<IGameLoadListener*>(this));
    scrollViewDidScroll(*m_view);
    constexpr int kMusicCity = 1;
    AudioManager::singleton().PlayBackground(kMusicCity);
}

void NewCityMapUI::onClose()
{
    if (m_view) *LastLook::singleton().view = {m_view->getOffset(), m_view->getZoom()};
}

void NewCityMapUI::onComplete() // now the wishes are known
{
    const int pool = CBuildingDataManager::singleton().getHighestLvlBuidingIndex(kWishPool);
    if (m_city && pool > 0 && CWishPoolManager::singleton().isHaveFreeTimesWish())
        m_city->moveScrollViewToBuidling(pool, 0);
}

void NewCityMapUI::getWidgetAsync(const std::string& name, const std::function<void(Widget*)>& found)
{
    if (!m_city) return found(nullptr);
    const size_t line = name.find_first_of("_/");
    const std::string kind = name.substr(0, line), rest = line == name.npos ? "" : name.substr(line + 1);
    const int number = std::atoi(rest.c_str());
    if (kind == "operation" || kind == "menu") { // "operation_86,87": whichever the ring has
        ModelPopMenu* ring = m_city->getMenu();
        Widget* button = ring && kind == "menu" ? ring->findButton(rest) : nullptr;
        if (ring && kind == "operation")
            for (const int operation : table::numbers(rest, ','))
                if (!button) button = ring->getButton(operation);
        return found(button);
    }
    const auto& buildings = CBuildingDataManager::singleton();
    const bool isPosition = !kind.empty() && kind.find_first_not_of("0123456789") == kind.npos;
    const int position = isPosition ? std::atoi(kind.c_str())
        : kind == "building"        ? buildings.getHighestLvlBuidingIndex(number)
        : kind == "Empty"           ? buildings.getEmtpyIndexByBuildingType(number)
                                    : number;
    if (!isPosition && kind != "building" && kind != "plot" && kind != "tip" && kind != "Empty")
        return found(m_city->ui.reader.FindWidget(name));
    if (m_city->getSelectedBuilding() != position)
        m_city->closeMenu(); // another one's ring would lie over it
    HudCalls::closeQueues(); // and so would the list of works
    // Asked again and again until it stands still.
    if (m_view->isScrolling() || m_city->moveScrollViewToBuidling(position, 0.3f) > 0) return;
    found(kind == "tip" ? m_city->getSign(position) : m_city->getTapArea(position));
}

void NewCityMapUI::scrollViewDidScroll(OffsetScrollView& view)
{
    m_ground->doMoveMap();
    HudCalls::cityScrolled(view);
}

void NewCityMapUI::scrollViewDidZoom(OffsetScrollView&)
{
    m_ground->doMoveMap();
    if (m_city) m_city->onZoomed();
}

void NewCityMapUI::onScrollBegin(OffsetScrollView&)
{
    if (m_city) m_city->onScrollBegin();
}

void NewCityMapUI::onScrollEnd(OffsetScrollView&)
{
    if (m_city) m_city->onScrollEnd();
}

CNewMainCityUI* goToCity()
{
    leaveMap();
    const NewCityMapUI* city = NewCityMapUI::_getDialog();
    if (!city || !city->getMainCityUI()) return nullptr;
    UIManager::singleton().closeAllAutoCloseDialog();
    HudCalls::closeQueues();
    return city->getMainCityUI();
}

bool goToBuilding(int position)
{
    auto* city = goToCity();
    if (city) city->onClickBuildingCell(position, true); // it scrolls there
    return city;
}
