#pragma once
#include "Engine/Core/Geometry.h"

namespace MathTool {

// Moves every point along the light until it lies in the plane: the points whose product with the normal is `value`.
Mat4 getPlanarShadowProjectMatrix(Vec3 normal, float value, Vec3 light);

} // namespace MathTool
