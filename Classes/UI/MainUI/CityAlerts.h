#pragma once
#include "UI/MainUI/HudButtons.h"

int64_t getWarSecondsLeft();        // 0: there is no war
HudLook::Look lookOfPack(int pack); // its name, in turn with the time that is left to buy it
