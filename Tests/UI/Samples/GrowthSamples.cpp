#include "Logic/Hero/CSoulManager.h"
#include "Logic/Hero/HeroDataManager.h"
#include "Logic/Science/CScienceManager.h"
#include "Protocol/ScienceMsg.h"
#include "Tests/UI/Samples/Samples.h"
#include "UI/Hero/HeroDetailUI.h"
#include "UI/Science/CScienceInfoUI.h"
#include "UI/Science/ScienceTreeSkill.h"

namespace {

Node* hero(int id, HeroDetailUI::LabelType tab)
{
    HeroDataManager::singleton().OnGameReloaded(); // with this sample's tables
    CMSG_SYNC_HERO_SOUL souls;
    souls.embedded[1] = {1, 10801, 2};
    souls.embedded[2] = {2, 10805, 3};
    tell(souls);
    tell(CMSG_HERO_INFO{
        .heroes = {
            {{.heroId = 1, .level = 12, .experience = 6100, .grade = 5},
             {.heroId = 12, .level = 20, .experience = 21000, .grade = 13, .souls = {{1, 2}}}}}});
    auto* screen = showUniqueDialog<HeroDetailUI>(id);
    if (screen) screen->onLabelChanged(tab);
    return screen;
}

void study(int running)
{
    CScienceManager::singleton();
    tell(CMSG_SCIENCE_INFO{
        .runningId = int16_t(running),
        .secondsLeft = running ? 45 : 0,
        .levels = {{101, 3}, {102, 1}, {201, 1}}});
}

} // namespace

static const Samples s_growth({
    {"hero level", [] { return hero(12, HeroDetailUI::kLevel); }},
    {"hero skills", [] { return hero(1, HeroDetailUI::kSkills); }},
    {"hero souls", [] { return hero(12, HeroDetailUI::kSouls); }},
    {"research tree",
     [] {
         study(202);
         return showUniqueDialog<CScienceInfoUI>();
     }},
    {"research needs",
     [] {
         study(0);
         return showUniqueDialog<ScienceTreeSkill_Second>(105);
     }},
    {"research running",
     [] {
         study(202);
         return showUniqueDialog<ScienceTreeSkill_First>(202);
     }},
});
