// What the city's own kinds of buildings show and offer; those of other features stand beside their screens.
#include "Config/Research.h"
#include "Logic/Science/CScienceManager.h"
#include "UI/City/BuildingLook.h"
#include "UI/City/COpeatorBuilding.h"
#include "UI/Foundation/MessageBox/CMessageBoxMgr.h"

// The academy

static CScienceManager& sciences()
{
    return CScienceManager::singleton();
}

static const KindLook s_academy(
    kAcademy,
    [](auto&, BuildingLook& look) {
        constexpr int kSignResearch = 1134;
        if (!sciences().isResearchScienceNow()) return look.idle(kSignResearch);
        look.job = sciences().job();
        look.jobIcon = "icons/research_flask.png";
        const int64_t paidSec = look.job.secondsLeft() - GetMainPlayer()->getBuildingFreeTime();
        if (paidSec > 0) {
            look.changesInMs = paidSec * 1000;
            return;
        }
        look.tip = BuildingLook::Free;
        look.tap = [] { sciences().sendMsgCompleteByTimeOver(); };
    },
    [](LookChanges& changes) { changes.follow(kAcademy, sciences().changed); });

static const KindOperations s_research(kAcademy, [](auto&, std::vector<int>& operations) {
    if (!sciences().isResearchScienceNow()) return;
    if (sciences().job().goldToFinish() > 0) {
        operations.push_back(31);
        if (hasSpeedUpItem(SpeedUpTarget::Research)) operations.push_back(32);
    }
    operations.push_back(62);
});

static void finishResearch(const CMainCityBuilding&)
{
    const RunningJob job = sciences().job();
    CMessageBoxMgr::singleton().showConfirm(
        {.text = "build_gold_up_text",
         .buttonText = "build_gold_up_btn",
         .cost = job.goldToFinish(),
         .checkGold = true,
         .remainingSec = int(job.secondsLeft())},
        [](eMessageBoxEvent event) {
            if (event == kBoxConfirmed) sciences().sendGoldSpeedUp();
        });
}

static void cancelResearch(const CMainCityBuilding&)
{
    const auto* row =
        ScienceConfig::singleton().getScienceInfoByScienceId(sciences().getAllScienceInfo()->runningId);
    if (!row) return;
    CMessageBoxMgr::singleton().showConfirm(
        {.text = {"mesbox_queue_research_check", row->Return}, .buttonText = "item_pop_btn_01"},
        [](eMessageBoxEvent event) {
            if (event == kBoxConfirmed) sciences().sendMsgToCancelScienceResearch();
        });
}

static const BuildingAction s_actions[] = {
    {31, finishResearch,
     [](auto&, tModelPopMenuInfo& button) { priceButton(button, sciences().job().goldToFinish()); }},
    {62, cancelResearch},
};
