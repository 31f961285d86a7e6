#include "Logic/Map/CLaunchExpedition.h"

#include "Engine/Core/MadeHere.h"

void CLaunchExpedition::dispathEvent(E_EXPEDITION_EVENT_TYPE type) const
{
    each([type](IExpeditionEventListener& listener) { listener.onExpeditionEvent(type); });
}

MADE_HERE(CLaunchExpedition);
