#pragma once
#include "Engine/Core/Single.h"

#include <functional>
#include <map>

// Who wants to know when a request goes out, by the request's id.
class SentRequests final : public Single<SentRequests> {
public:
    std::map<unsigned, std::function<void()>> listeners;
    void tell(unsigned id) const
    {
        if (const auto one = listeners.find(id); one != listeners.end()) one->second();
    }
};
