#pragma once
#include "Engine/Core/Geometry.h"

// A map zooms by the wheel as by two fingers, unless something covers it at that place. Steps above 0 come nearer.
void turnWheel(Vec2 at, float steps);
