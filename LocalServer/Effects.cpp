#include "LocalServer/Effects.h"

#include "Config/Buff.h"

static std::vector<EffectSource::Effects>& sources()
{
    static std::vector<EffectSource::Effects> all;
    return all;
}

EffectSource::EffectSource(Effects effects)
{
    sources().push_back(effects);
}

int64_t effectOf(LocalServer& server, int type)
{
    int64_t sum = 0;
    for (const auto effects : sources())
        for (const int id : effects(server))
            if (const auto* row = CBuffEffect::singleton().getBuffEffectData(id);
                row && row->Type == type && !row->Value.empty())
                sum += row->Value.front();
    return sum;
}

int64_t shortened(LocalServer& server, int64_t seconds, int effect)
{
    return seconds * 10'000 / std::max<int64_t>(10'000, 10'000 + effectOf(server, effect));
}
