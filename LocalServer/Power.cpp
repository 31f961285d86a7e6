#include "LocalServer/Power.h"

#include "LocalServer/City/City.h"

static std::map<std::string, PowerSource::Sum>& sources()
{
    static std::map<std::string, PowerSource::Sum> all;
    return all;
}

PowerSource::PowerSource(const char* name, Sum sum)
{
    sources()[name] = sum;
}

static Responder power([](LocalServer& server) {
    auto& counted = server.data<std::map<std::string, int64_t>>("CountedPower");
    server.onEnter([&] {
        for (const auto& [name, sum] : sources())
            counted.try_emplace(name, sum(server)); // what he begins with is in his power already
    });
    server.onChanged([&] {
        for (auto& [name, before] : counted) {
            const auto source = sources().find(name);
            const int64_t now = source == sources().end() ? before : source->second(server);
            if (const int64_t more = now - std::exchange(before, now)) server.earn(kAttrPower, more);
        }
    });
});
