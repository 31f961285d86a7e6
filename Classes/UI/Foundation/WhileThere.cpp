#include "UI/Foundation/WhileThere.h"

#include "Engine/App/View.h"
#include "Net/Taps.h"
#include "UI/Foundation/Layouts/LayoutParts.h"
#include "UI/Foundation/Lists/TurnedPages.h"
#include "UI/Foundation/ScreenOpeners.h"
#include "UI/Foundation/UIManager.h"

static int64_t whatHeSees()
{
    const int foremost = getForemost();
    const bool isCity = !foremost && UIManager::singleton().findScreen("NewCityMapUI");
    return int64_t(TurnedPages::singleton().count) << 32 | (isCity ? 0xFFFF'FFFF : unsigned(foremost));
}

static const Opener s_sight([](ScreenOpeners& open) {
    Taps::singleton().sight = whatHeSees;
    open.listen(UIManager::singleton().touched, [] { Taps::singleton().touched(); });
});

bool isStillThere()
{
    return Taps::singleton().isThere() && !View::singleton().getTextInput();
}

bool isUntouched()
{
    return Taps::singleton().isUntouched();
}
