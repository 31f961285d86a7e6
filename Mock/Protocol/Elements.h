#pragma once
#include <cstdint>

struct NumberValue { // an item, resource or attribute and how much of it
    int32_t id = 0, value = 0;
};
struct NumberValue64 {
    int32_t id = 0;
    int64_t value = 0;
};
