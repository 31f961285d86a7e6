#include "LocalServer/Effects.h"

#include "Config/Buff.h"
#include "Protocol/City/CityBuffMsg.h"

#include <map>
#include <optional>
#include <set>

enum class Source { Known, Unknown, Idle }; // to the game
static std::vector<EffectSource::Effects>& effectsFrom(Source source)
{
    static std::vector<EffectSource::Effects> all[3];
    return all[int(source)];
}

EffectSource::EffectSource(Effects effects, bool isKnownToGame)
{
    effectsFrom(isKnownToGame ? Source::Known : Source::Unknown).push_back(effects);
}

IdleEffects::IdleEffects(EffectSource::Effects effects)
{
    effectsFrom(Source::Idle).push_back(effects);
}

static std::vector<ValueSource::Values>& valueSources()
{
    static std::vector<ValueSource::Values> all;
    return all;
}

ValueSource::ValueSource(Values values)
{
    valueSources().push_back(values);
}

template <class F>
static void eachEffect(LocalServer& server, Source source, F use)
{
    constexpr int kOneHeros = 2; // a target: it counts for his own troops only
    for (const auto effects : effectsFrom(source))
        for (const int id : effects(server))
            if (const auto* row = CBuffEffect::singleton().getBuffEffectData(id);
                row && row->Target != kOneHeros && !row->Value.empty())
                use(row->Type, row->Value.front());
    if (source != Source::Unknown) return;
    for (const auto values : valueSources())
        for (const auto& [type, value] : values(server))
            use(type, value);
}

std::map<int, int64_t> allEffects(LocalServer& server)
{
    std::map<int, int64_t> sums;
    for (const Source source : {Source::Known, Source::Unknown})
        eachEffect(server, source, [&](int type, int64_t value) { sums[type] += value; });
    return sums;
}

int64_t effectOf(LocalServer& server, int type)
{
    return allEffects(server)[type];
}

// The game takes the server's word for a whole sum, so each one that changes is told again.
static Responder effects([](LocalServer& server) {
    const auto told =
        std::make_shared<std::optional<std::map<int32_t, int32_t>>>(); // null: he is not in the game
    const auto types = std::make_shared<std::set<int>>(); // also of what has ended since: their sums fall
    const auto tell = [&server, told, types] {
        std::map<int32_t, int32_t> sums;
        for (const Source source : {Source::Unknown, Source::Idle})
            eachEffect(server, source, [&](int type, int64_t) { types->insert(type); });
        auto all = allEffects(server);
        for (const int type : *types)
            sums[type] = int32_t(all[type]);
        if (sums != *told) server.push(CMSG_EFFECT_INFO{.effects = sums});
        *told = sums;
    };
    server.onEnter([=] {
        told->reset();
        tell();
    });
    server.onChanged([=] {
        if (*told) tell();
    });
});

int64_t shortened(LocalServer& server, int64_t seconds, int effect, int another)
{
    const int64_t speed = 10'000 + effectOf(server, effect) + effectOf(server, another);
    return seconds * 10'000 / std::max<int64_t>(10'000, speed);
}
