#pragma once
#include "Base/NumberValue.h"
#include "LocalServer/LocalServer.h"

// What the player's researches, skills ... make easier for him. Who keeps them adds their effects, by the ids of the table:
//   static const EffectSource s_skills([](LocalServer& server) { return std::vector<int>{...}; });
// The game adds up its own researches, skills ...; what else there is, only the server can tell it.
struct EffectSource {
    using Effects = std::vector<int> (*)(LocalServer& server);
    explicit EffectSource(Effects effects, bool isKnownToGame = true);
};
// What the game adds up although it does not work now, such as a skill that rests: it is told the true sum.
struct IdleEffects {
    explicit IdleEffects(EffectSource::Effects effects);
};
// What a table tells as a type and a value, not as an effect. The game doesn't add it up.
struct ValueSource {
    using Values = std::vector<NumberValue> (*)(LocalServer& server);
    explicit ValueSource(Values values);
};
std::map<int, int64_t> allEffects(LocalServer& server); // sums by type, mostly in hundredths of a percent
int64_t effectOf(LocalServer& server, int type);        // one of them
// What a work takes him; some have two effects.
int64_t shortened(LocalServer& server, int64_t seconds, int effect, int another = 0);
