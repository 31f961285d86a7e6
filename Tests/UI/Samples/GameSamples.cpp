#include "Tests/UI/Samples/Samples.h"
#include "UI/MainUI/CMainUI.h"

// What a player sees in his first minutes.
static const Samples s_game({
    {"hud", [] { return showUniqueDialog<CMainUI>(); }},
});
