#include "UI/Foundation/WhileThere.h"

#include "Engine/App/MainThread.h"
#include "Engine/App/View.h"
#include "UI/Foundation/IUniqueDialog.h"
#include "UI/Foundation/UIManager.h"

#include <ranges>

// The city or the map, and what lies uppermost there.
static std::string whatHeSees()
{
    const UIManager& screens = UIManager::singleton();
    const std::string ground = screens.findScreen("NewCityMapUI") ? "city " : "map ";
    for (const IUniqueDialog* screen : screens.getOpenScreens() | std::views::reverse)
        if (screen->isOpen() && screen->isAutoClosable() && !screen->info.touchTransparent)
            return ground + screen->getScreenName();
    return ground;
}

void AskedFrom::begin()
{
    m_isAwaited = true;
    m_place.clear();
    MainThread::post([asked = weak_from_this()] { // a menu has closed by then
        const auto self = asked.lock();
        if (self && self->m_isAwaited) self->m_place = whatHeSees();
    });
}

bool AskedFrom::endThere()
{
    m_isAwaited = false;
    const std::string place = std::exchange(m_place, {});
    return place.empty() || (place == whatHeSees() && !View::singleton().getTextInput());
}
