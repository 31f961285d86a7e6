#pragma once
#include "Engine/Widgets/TouchWrapper.h"

using CUIScrollViewTouchWrapper = TouchWrapper;
