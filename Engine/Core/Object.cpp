#include "Engine/Core/Object.h"

#include <vector>

static std::vector<Ref<Object>>& pool()
{
    static auto& objects = *new std::vector<Ref<Object>>; // outlives every static object
    return objects;
}

void ReleasePool::keep(Ref<Object> object)
{
    if (object) pool().push_back(std::move(object));
}

void ReleasePool::drain()
{
    while (!pool().empty()) // destructors may hand over more
        std::vector<Ref<Object>>().swap(pool());
}
