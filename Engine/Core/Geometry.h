/*
 * Plain value types for points, sizes, boxes, colours and matrices, with the small arithmetic
 * inline. Their defaults are usable as they stand: zero vectors, an empty box, opaque white and
 * the identity matrix. Comparison is member by member and exact, without tolerance, so results of
 * different calculations may differ in their last bits. A box is kept as corner and size, and its
 * far edges are computed on demand.
 */
#pragma once
#include <array>
#include <cmath>
#include <cstdint>

// Design units, origin lower left; degrees clockwise for node rotation.

struct Vec2 {
    float x = 0, y = 0;
    Vec2 operator+(Vec2 o) const { return {x + o.x, y + o.y}; }
    Vec2 operator-(Vec2 o) const { return {x - o.x, y - o.y}; }
    Vec2 operator*(float f) const { return {x * f, y * f}; }
    Vec2& operator+=(Vec2 o) { return *this = *this + o; }
    Vec2& operator-=(Vec2 o) { return *this = *this - o; }
    bool operator==(const Vec2&) const = default;
    // hypot avoids the overflow that squaring large coordinates could cause.
    float length() const { return std::hypot(x, y); }
    float distance(Vec2 o) const { return (*this - o).length(); }
};

struct Vec3 {
    float x = 0, y = 0, z = 0;
    bool operator==(const Vec3&) const = default;
};

struct Vec4 {
    float x = 0, y = 0, z = 0, w = 0;
    bool operator==(const Vec4&) const = default;
};

struct Size {
    float w = 0, h = 0;
    bool operator==(const Size&) const = default;
};

struct Rect {
    float x = 0, y = 0, w = 0, h = 0;
    bool operator==(const Rect&) const = default;
    float right() const { return x + w; }
    float top() const { return y + h; }
    // Edges count as inside, so a point on the common edge of two neighbouring boxes lies in both.
    // A negative width or height contains nothing.
    bool contains(Vec2 p) const { return p.x >= x && p.x <= right() && p.y >= y && p.y <= top(); }
    // Edges don't count here, unlike in contains: spans 0 to 10 and 10 to 20 do not intersect.
    bool intersects(const Rect& o) const
    {
        return x < o.right() && o.x < right() && y < o.top() && o.y < top();
    }
    Rect intersection(const Rect& o) const; // empty when they do not touch
};

struct Color {
    uint8_t r = 255, g = 255, b = 255, a = 255;
    bool operator==(const Color&) const = default;
};

// Column-major, as GL reads it: m[12] and m[13] are the translation.
struct Mat4 {
    std::array<float, 16> m{1, 0, 0, 0, 0, 1, 0, 0, 0, 0, 1, 0, 0, 0, 0, 1};
    // The index is column * 4 + row and is not checked; it must be 0 to 15.
    float operator[](int i) const { return m[i]; }
    bool operator==(const Mat4&) const = default;
    Mat4 operator*(const Mat4& o) const;
    Vec4 operator*(const Vec4& v) const;
    Vec3 transform(Vec3 point) const; // divides by w
    // Leaves out z and w, so it holds for matrices whose w stays 1, such as shifts, scales and
    // turns about z. A perspective needs the Vec3 overload, which divides.
    Vec2 transform(Vec2 point) const  // of a plane transform
    {
        return {m[0] * point.x + m[4] * point.y + m[12], m[1] * point.x + m[5] * point.y + m[13]};
    }
    Mat4 inverted() const; // identity when there is none

    static Mat4 translation(float x, float y, float z = 0);
    static Mat4 scale(float x, float y, float z = 1);
    static Mat4 rotationX(float degrees);
    static Mat4 rotationY(float degrees);
    static Mat4 rotationZ(float degrees);
    static Mat4 perspective(float fieldOfViewDegrees, float aspect, float near, float far);
    static Mat4 lookAt(Vec3 eye, Vec3 centre, Vec3 up);
};

Rect transformed(const Rect& rect, const Mat4& by); // the box around the four moved corners
