#pragma once
#include <array>
#include <cstdint>
#include <cstring>
#include <string>
#include <type_traits>
#include <utility>
#include <vector>

class Wire;
template <class T, class Visitor>
constexpr void visitFields(T& record, Visitor&& visit); // Message.h

// Adds up the bytes of fields that always take the same number of them: numbers, and what consists of nothing else.
struct WidthSum {
    unsigned sum = 0;
    bool isFixed = true;
    template <class... T>
    constexpr void operator()(const T&...);
};
template <class T>
constexpr unsigned fixedWidth() // 0: it varies
{
    if constexpr (std::is_arithmetic_v<T> || std::is_enum_v<T>) {
        return sizeof(T);
    } else if constexpr (
        !std::is_trivially_destructible_v<T> || !std::is_aggregate_v<T> ||
        requires(T & v, Wire & w) { v.wire(w); } || requires(T & v) { v.begin(); }) {
        return 0;
    } else {
        T record{};
        WidthSum width;
        visitFields(record, width);
        return width.isFixed ? width.sum : 0;
    }
}
template <class T>
constexpr unsigned kFixedWidth = fixedWidth<T>();
template <class A, class B>
constexpr unsigned kFixedWidth<std::pair<A, B>> =
    kFixedWidth<A>&& kFixedWidth<B> ? kFixedWidth<A> + kFixedWidth<B> : 0;
template <class T, size_t N>
constexpr unsigned kFixedWidth<std::array<T, N>> = N* kFixedWidth<T>;
template <class... T>
constexpr void WidthSum::operator()(const T&...)
{
    sum += (kFixedWidth<T> + ...);
    isFixed = isFixed && (kFixedWidth<T> && ...);
}

// The place between two fields. As a local value it stays in registers while a record's fields pass.
template <bool kReading>
class Cursor {
public:
    Cursor(const char* at, const char* end) : m_at(const_cast<char*>(at)), m_end(end) {}
    const char* at() const { return m_at; }
    bool fits(size_t width) const { return width <= size_t(m_end - m_at); }
    template <class T>
    static size_t width(const T&)
    {
        return kFixedWidth<T>;
    }
    static size_t width(const std::string& value) { return 2 + value.size(); } // to write it

    template <class... T>
    void operator()(T&... values) // of fixed width, and they fit
    {
        Cursor c = *this; // no byte that is written can change it
        (c.move(values), ...);
        *this = c;
    }
    template <class T>
    void list(T* values, size_t count) // the same
    {
        if constexpr (std::is_arithmetic_v<T> && !std::is_same_v<T, bool>) {
            if (count) raw(values, count * sizeof(T));
        } else {
            auto cursor = *this;
            for (size_t i = 0; i < count; ++i)
                cursor.move(values[i]);
            *this = cursor;
        }
    }
    void number(uint32_t& value, unsigned width) // 1, 2 or 4 bytes, and they fit
    {
        if (width == 2)
            raw(&value, 2);
        else if (width == 1)
            raw(&value, 1);
        else
            raw(&value, 4);
    }
    bool read(std::string& value) // false: it does not fit, and nothing happened
    {
        uint16_t size = 0;
        if (!fits(2)) return false;
        std::memcpy(&size, m_at, 2);
        if (!fits(2 + size_t(size))) return false;
        value.assign(m_at + 2, size);
        m_at += 2 + size;
        return true;
    }

private:
    template <class T>
    void move(T& value)
    {
        if constexpr (std::is_arithmetic_v<T> || std::is_enum_v<T>)
            raw(&value, sizeof value);
        else
            visitFields(value, *this);
    }
    void move(std::string& value) // to write it
    {
        uint16_t size = value.size();
        raw(&size, 2);
        raw(value.data(), size);
    }
    void move(bool& value)
    {
        char byte = value;
        raw(&byte, 1);
        value = byte != 0;
    }
    template <class A, class B>
    void move(std::pair<A, B>& values)
    {
        (*this)(values.first, values.second);
    }
    template <class T, size_t N>
    void move(std::array<T, N>& values)
    {
        if constexpr (std::is_arithmetic_v<T> && !std::is_same_v<T, bool>)
            raw(values.data(), sizeof values);
        else
            for (T& value : values)
                move(value);
    }
    void raw(void* value, size_t width)
    {
        std::memcpy(kReading ? value : m_at, kReading ? m_at : value, width);
        m_at += width;
    }
    char* m_at;
    const char* m_end;
};
