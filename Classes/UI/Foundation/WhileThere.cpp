#include "UI/Foundation/WhileThere.h"

#include "Engine/App/MainThread.h"
#include "UI/Foundation/IUniqueDialog.h"
#include "UI/Foundation/UIManager.h"

#include <ranges>

void AskedFrom::begin()
{
    m_isAwaited = true;
    m_screen.clear();
    MainThread::post([asked = weak_from_this()] { // a menu has closed by then
        const auto self = asked.lock();
        if (!self || !self->m_isAwaited) return;
        for (const IUniqueDialog* screen : UIManager::singleton().getOpenScreens() | std::views::reverse)
            if (screen->isOpen() && screen->isAutoClosable() && !screen->info.touchTransparent)
                return void(self->m_screen = screen->getScreenName());
    });
}

bool AskedFrom::endThere()
{
    m_isAwaited = false;
    const std::string screen = std::exchange(m_screen, {});
    return screen.empty() || UIManager::singleton().findScreen(screen);
}
