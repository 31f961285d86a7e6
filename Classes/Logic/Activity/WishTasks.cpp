// What tutorials ask about the wishing lamp, an event of a player's first days.
#include "Base/SSTimer.h"
#include "Config/Xml/WishMaster.h"
#include "Logic/PlayerUser.h"
#include "Logic/Tutorial/ScriptWords.h"

static const ScriptCondition s_runs("WishActivity", [](auto&) {
    constexpr int64_t kDaySec = 86400;
    const auto* event = WishXml::singleton().getCellByKey(1);
    const int64_t came = GetMainPlayer()->getRegiesterTime();
    return event && SSTimer::getServerTime() < came - came % kDaySec + event->New_Server_Time;
});
