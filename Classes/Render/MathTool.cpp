#include "Render/MathTool.h"

Mat4 MathTool::getPlanarShadowProjectMatrix(Vec3 n, float value, Vec3 l)
{
    const float along = n.x * l.x + n.y * l.y + n.z * l.z;
    if (along == 0) return Mat4::scale(0, 0, 0); // it never gets there: no shadow
    const float k = -1 / along;
    return {
        {k * (-n.y * l.y - n.z * l.z), k * n.x * l.y, k * n.x * l.z, 0, //
         k * n.y * l.x, k * (-n.x * l.x - n.z * l.z), k * n.y * l.z, 0, //
         k * n.z * l.x, k * n.z * l.y, k * (-n.x * l.x - n.y * l.y), 0, //
         -k * value * l.x, -k * value * l.y, -k * value * l.z, 1}};
}
