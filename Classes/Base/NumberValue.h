#pragma once
#include <cstdint>

// A kind (an item, a resource, a condition) and how much of it; tables and messages are full of them.
struct NumberValue {
    int32_t id = 0, value = 0;
    bool operator==(const NumberValue&) const = default;
};
struct NumberValue64 {
    int32_t id = 0;
    int64_t value = 0;
};
