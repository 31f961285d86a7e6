/*
 * Computes with column-major 4x4 matrices and axis-aligned boxes. translation, scale and the
 * rotations start from the identity and set the entries that differ, perspective starts from
 * scale, and lookAt fills in all sixteen itself. Products chain such matrices, the right factor
 * acting first. Points then go through the result with transform, and a box is moved by its
 * corners. No state is kept between calls.
 */
#include "Engine/Core/Geometry.h"

#include <algorithm>
#include <cstring>
#include <numbers>

static float radians(float degrees)
{
    return degrees * std::numbers::pi_v<float> / 180;
}

// The box begins at the larger of the left and bottom edges and ends at the smaller of the right
// and top ones: spans 0 to 10 and 4 to 20 give 4 with width 6. Boxes that miss each other, or
// share just an edge, give zero width and height.
Rect Rect::intersection(const Rect& o) const
{
    const float left = std::max(x, o.x), bottom = std::max(y, o.y);
    const float width = std::min(right(), o.right()) - left, height = std::min(top(), o.top()) - bottom;
    return width > 0 && height > 0 ? Rect{left, bottom, width, height} : Rect{left, bottom, 0, 0};
}

// A column of the product is this matrix applied to the same column of o, so o acts first:
// translation(10, 0) * scale(2, 2) takes the point (1, 1) to (12, 2).
Mat4 Mat4::operator*(const Mat4& o) const
{
    using Column [[gnu::vector_size(4 * sizeof(float))]] = float; // every node that moves comes by here
    Column own[4], product[4];
    // Copied rather than cast, as the array is aligned for single floats and a Column wants more.
    std::memcpy(own, m.data(), sizeof own);
    for (size_t i = 0; i < 4; ++i) {
        const float* by = &o.m[i * 4];
        product[i] = own[0] * by[0] + own[1] * by[1] + own[2] * by[2] + own[3] * by[3];
    }
    Mat4 result;
    std::memcpy(result.m.data(), product, sizeof product);
    return result;
}

Vec4 Mat4::operator*(const Vec4& v) const
{
    // The entries of one row lie four apart in the column-major array.
    const auto row = [&](int i) { return m[i] * v.x + m[4 + i] * v.y + m[8 + i] * v.z + m[12 + i] * v.w; };
    return {row(0), row(1), row(2), row(3)};
}

Vec3 Mat4::transform(Vec3 p) const
{
    const Vec4 v = *this * Vec4{p.x, p.y, p.z, 1};
    // A w of 0 can't be divided by; the coordinates then stay undivided.
    const float w = v.w == 0 ? 1 : v.w;
    return {v.x / w, v.y / w, v.z / w};
}

// The adjugate divided by the determinant. The a values are 2x2 minors of the first two columns,
// the b values of the last two, and both the determinant and the sixteen entries are put together
// from them.
Mat4 Mat4::inverted() const
{
    // Cofactors of the 2x2 blocks.
    const float a0 = m[0] * m[5] - m[1] * m[4], a1 = m[0] * m[6] - m[2] * m[4],
                a2 = m[0] * m[7] - m[3] * m[4];
    const float a3 = m[1] * m[6] - m[2] * m[5], a4 = m[1] * m[7] - m[3] * m[5],
                a5 = m[2] * m[7] - m[3] * m[6];
    const float b0 = m[8] * m[13] - m[9] * m[12], b1 = m[8] * m[14] - m[10] * m[12];
    const float b2 = m[8] * m[15] - m[11] * m[12], b3 = m[9] * m[14] - m[10] * m[13];
    const float b4 = m[9] * m[15] - m[11] * m[13], b5 = m[10] * m[15] - m[11] * m[14];
    const float determinant = a0 * b5 - a1 * b4 + a2 * b3 + a3 * b2 - a4 * b1 + a5 * b0;
    // Caught before the division, which would otherwise fill the result with infinities or NaN.
    if (determinant == 0 || !std::isfinite(determinant)) return {};
    const float d = 1 / determinant;
    return {
        {d * (m[5] * b5 - m[6] * b4 + m[7] * b3), d * (-m[1] * b5 + m[2] * b4 - m[3] * b3),
         d * (m[13] * a5 - m[14] * a4 + m[15] * a3), d * (-m[9] * a5 + m[10] * a4 - m[11] * a3),
         d * (-m[4] * b5 + m[6] * b2 - m[7] * b1), d * (m[0] * b5 - m[2] * b2 + m[3] * b1),
         d * (-m[12] * a5 + m[14] * a2 - m[15] * a1), d * (m[8] * a5 - m[10] * a2 + m[11] * a1),
         d * (m[4] * b4 - m[5] * b2 + m[7] * b0), d * (-m[0] * b4 + m[1] * b2 - m[3] * b0),
         d * (m[12] * a4 - m[13] * a2 + m[15] * a0), d * (-m[8] * a4 + m[9] * a2 - m[11] * a0),
         d * (-m[4] * b3 + m[5] * b1 - m[6] * b0), d * (m[0] * b3 - m[1] * b1 + m[2] * b0),
         d * (-m[12] * a3 + m[13] * a1 - m[14] * a0), d * (m[8] * a3 - m[9] * a1 + m[10] * a0)}};
}

Mat4 Mat4::translation(float x, float y, float z)
{
    Mat4 t;
    t.m[12] = x, t.m[13] = y, t.m[14] = z;
    return t;
}

Mat4 Mat4::scale(float x, float y, float z)
{
    Mat4 s;
    s.m[0] = x, s.m[5] = y, s.m[10] = z;
    return s;
}

// Positive degrees turn the y axis towards z.
Mat4 Mat4::rotationX(float degrees)
{
    Mat4 r;
    r.m[5] = r.m[10] = std::cos(radians(degrees));
    r.m[6] = std::sin(radians(degrees));
    r.m[9] = -r.m[6];
    return r;
}

// Positive degrees turn the z axis towards x, which is why the signs sit the other way round than
// in the other two.
Mat4 Mat4::rotationY(float degrees)
{
    Mat4 r;
    r.m[0] = r.m[10] = std::cos(radians(degrees));
    r.m[8] = std::sin(radians(degrees));
    r.m[2] = -r.m[8];
    return r;
}

// Positive degrees turn x towards y, counterclockwise with y up: 90 takes (1, 0) to (0, 1). Node
// rotation counts clockwise, so its sign is the opposite.
Mat4 Mat4::rotationZ(float degrees)
{
    Mat4 r;
    r.m[0] = r.m[5] = std::cos(radians(degrees));
    r.m[1] = std::sin(radians(degrees));
    r.m[4] = -r.m[1];
    return r;
}

// Depth runs from -1 at near to 1 at far after the division by w. near and far must differ, and
// aspect must not be 0.
Mat4 Mat4::perspective(float fieldOfViewDegrees, float aspect, float near, float far)
{
    const float f = 1 / std::tan(radians(fieldOfViewDegrees) / 2);
    Mat4 p = scale(f / aspect, f, (far + near) / (near - far));
    // Makes w equal to -z, the distance in front of the eye. For that the 1 that scale leaves in
    // m[15] has to go as well.
    p.m[11] = -1;
    p.m[14] = 2 * far * near / (near - far);
    p.m[15] = 0;
    return p;
}

// The camera looks along its own negative z, so back points from the centre to the eye. The three
// axes become the rows, and the last column brings the eye to the origin: an eye at (0, 0, 5)
// looking at the origin with y up gives a plain shift by -5 in z.
Mat4 Mat4::lookAt(Vec3 eye, Vec3 centre, Vec3 up)
{
    const auto cross = [](Vec3 a, Vec3 b) {
        return Vec3{a.y * b.z - a.z * b.y, a.z * b.x - a.x * b.z, a.x * b.y - a.y * b.x};
    };
    const auto dot = [](Vec3 a, Vec3 b) { return a.x * b.x + a.y * b.y + a.z * b.z; };
    const auto unit = [&](Vec3 v) {
        const float length = std::sqrt(dot(v, v));
        // A zero vector stays zero instead of turning into NaN. That happens when eye and centre
        // coincide, or when up is parallel to the view.
        return length == 0 ? v : Vec3{v.x / length, v.y / length, v.z / length};
    };
    const Vec3 back = unit({eye.x - centre.x, eye.y - centre.y, eye.z - centre.z});
    const Vec3 side = unit(cross(up, back)), top = cross(back, side);
    return {
        {side.x, top.x, back.x, 0, side.y, top.y, back.y, 0, side.z, top.z, back.z, 0, -dot(side, eye),
         -dot(top, eye), -dot(back, eye), 1}};
}

Rect transformed(const Rect& r, const Mat4& by)
{
    const Vec2 corners[] = {
        by.transform(Vec2{r.x, r.y}), by.transform(Vec2{r.right(), r.y}), by.transform(Vec2{r.x, r.top()}),
        by.transform(Vec2{r.right(), r.top()})};
    // Given a braced list, minmax returns values and not references, so they outlive the list. A
    // box 2 wide and 1 high at the origin, turned by 90 degrees, becomes x -1, y 0, width 1,
    // height 2.
    const auto [left, right] = std::minmax({corners[0].x, corners[1].x, corners[2].x, corners[3].x});
    const auto [bottom, top] = std::minmax({corners[0].y, corners[1].y, corners[2].y, corners[3].y});
    return {left, bottom, right - left, top - bottom};
}
