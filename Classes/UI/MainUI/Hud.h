#pragma once
#include "Engine/App/View.h"
#include "UI/Foundation/IUniqueDialog.h"

// An overlay that keeps clear of the device's cut-outs, as all that lies over the city and the map does.
inline ScreenInfo hud(const char* layout, int level)
{
    ScreenInfo info = overlay(layout, level);
    info.topMargin = View::singleton().getSafeTop();
    info.bottomMargin = View::singleton().getSafeBottom();
    return info;
}
