// The lord's pages, what is chosen for him, and the prison.
#include "Logic/CUserManager.h"
#include "Logic/Lord/LogicLordPrison.h"
#include "Tests/UI/Samples/Samples.h"
#include "UI/Bag/CChipCompose.h"
#include "UI/Lord/CRoleDetailUI.h"
#include "UI/Lord/CRoleHeadSelect.h"
#include "UI/Lord/CRoleOther.h"
#include "UI/Lord/CRoleUI.h"
#include "UI/Lord/ChangeCitySignature.h"
#include "UI/Lord/Prison/LordOfferSettingUI.h"
#include "UI/Lord/Prison/PrisonDialogs.h"
#include "UI/Lord/Prison/PrisonUI.h"
#include "UI/Lord/RoleHeadChangeUI.h"
#include "UI/Lord/RoleUISoldierBufEff.h"

namespace {

// The same man is the other lord, the first prisoner and the captor, so the dialogs opened with
// this id find what the tell functions have told.
constexpr int64_t kBaron = 2001;

void tellBaron()
{
    // His league is 502, not the player's 501. The eleven infoValues go by position, so one put in
    // between would shift all that follow.
    tell(CMSG_SYN_OTHER_EXTRA_ATTRIBUTE{
        .data = {
            .playerId = kBaron,
            .name = "Baron Grumbold",
            .leagueId = 502,
            .infoText1 = "The Sour Grapes",
            .serverId = 1,
            .lordSkin = 3,
            .infoValue1 = 12,
            .infoValue2 = 810,
            .infoCount1 = 171'900,
            .infoCount2 = 1440,
            .infoValues = {27, 9, 14, 3, 64, 1890, 12, 315, 0, 0, 0x31},
            .infoFlag = 1,
            .entries =
                {{.entryValue1 = 1, .entryValue2 = 101},
                 {.entryValue1 = 2, .entryValue2 = 501, .entryFlag = 4}},
            .signature = "I do not like soup.",
            .infoValue4 = 9,
            .infoValue5 = 3,
            .infoText2 = "SRG"}});
}

// Fills the prison with the given number of guests, each different in what the screen has to show.
// The first is always kBaron, so one guest is enough for the dialogs that ask for him.
void tellPrison(int guests)
{
    LogicLordPrison::singleton();
    const int64_t now = SSTimer::getServerTime();
    CMSG_LORD_CATCH_INFO_RETURN all;
    static constexpr const char* kNames[] = {"Baron Grumbold", "Lady Nettle of the Far Hill", "Old Pike"};
    // Guest 0 is 2001, level 12, head 3, with 3000 seconds to go. Guest 1 is 2002, level 11, head
    // 11, and his time ran out 60 seconds ago. Guest 2 is 2003, level 10, head 19, and the only
    // one in state 2. Names repeat from a fourth guest on, and the level, an unsigned byte, would
    // wrap below zero after the thirteenth.
    for (int i = 0; i < guests; ++i)
        all.prisoners.push_back(
            {.playerId = kBaron + i,
             .startTime = now - 100,
             .endTime = now + (i == 1 ? -60 : 3000),
             .ransomFood = 500,
             .ransomWood = 120'000,
             .level = uint8_t(12 - i),
             .headId = 3 + 8 * i,
             .state = uint8_t(i == 2 ? 2 : 1),
             .leagueShortName = i == 2 ? "" : "SRG",
             .name = kNames[i % 3]});
    // Told even without guests, so that an empty list replaces what an earlier sample left.
    tell(all);
    // An empty prison gets no punishment log. Otherwise there are two records, the older one from
    // two hours ago and the newer from 30 seconds ago.
    if (guests) {
        CMSG_LORD_PUNISH_INFO log;
        log.records.push_back(
            {.time = now - 7200, .punishId = 2, .itemId = 10002, .itemCount = 1, .slaveName = "Old Pike"});
        log.records.push_back(
            {.time = now - 30,
             .punishId = 1,
             .itemId = 10001,
             .itemCount = 1,
             .slaveName = "Baron Grumbold"});
        tell(log);
    }
}

// Opens the prison first and fills it 0.2 seconds later, so that this list comes last and is the
// one that stays. The number of guests is captured by value, because the callback runs after this
// function has returned.
Node* showPrison(int guests)
{
    auto* screen = showUniqueDialog<PrisonUI>();
    if (screen) // after the server's answer
        screen->schedule(
            "guests", [guests](float) { tellPrison(guests); }, 0.2f);
    return screen;
}

// Makes the player's lord a captive of the baron. The samples use state 1 for a lord who is held
// and 3 for one who comes home. Follow it with freeLord, or later samples start with a captive
// lord.
void catchLord(uint8_t state)
{
    LogicLordPrison::singleton();
    const int64_t now = SSTimer::getServerTime();
    // Captured 600 seconds ago with 1200 still to go, so a third of the time has passed.
    tell(CMSG_LORD_CATCH_BASE_SYN{
        .ransomFood = 900,
        .ransomWood = 600,
        .rewardFood = 100,
        .startTime = now - 600,
        .endTime = now + 1200,
        .captorId = kBaron,
        .state = state});
    // The captor's name, level and place come in a message of their own; they must describe the
    // man whose id went out as captorId.
    tell(CMSG_LORD_CATCHER_INFO_RETURN{
        .headId = 3,
        .level = 9,
        .tileX = 652,
        .tileY = 612,
        .name = "Baron Grumbold",
        .leagueShortName = "SRG"});
}

// Undoes catchLord by telling the same message with all fields at their defaults. It stands as the
// third field of the samples that catch the lord.
void freeLord()
{
    tell(CMSG_LORD_CATCH_BASE_SYN{});
}

} // namespace

// Where an entry has a comma in its return, the left side is done completely before the dialog on
// the right is opened, and only the dialog is returned.
static const Samples s_lord({
    {"lord editing",
     [] {
         auto* page = showUniqueDialog<CRoleUI>();
         // The edit panel is part of the page and is shown by its name in the layout, once the
         // page exists.
         if (page) page->ui.show("m_pPanelEdit");
         return page;
     }},
    {"lord caught", [] { return catchLord(1), showUniqueDialog<CRoleUI>(); }, freeLord},
    {"lord comes home", [] { return catchLord(3), showUniqueDialog<CRoleUI>(); }, freeLord},
    {"lord details", [] { return showUniqueDialog<CRoleDetailUI>(); }},
    {"from the barracks", [] { return showUniqueDialog<RoleUISoldierBufEff>(); }},
    {"another lord", [] { return tellBaron(), showUniqueDialog<CRoleOther>(); }},
    {"another lord details",
     [] { return tellBaron(), showUniqueDialog<CRoleDetailOther>(OtherLord::now()); }},
    {"castle signature", [] { return showUniqueDialog<ChangeCitySignature>(); }},
    {"portraits", [] { return showUniqueDialog<RoleHeadChangeUI>(HeadPanel::Heads); }},
    {"portrait frames", [] { return showUniqueDialog<RoleHeadChangeUI>(HeadPanel::Frames); }},
    {"lord figure", [] { return showUniqueDialog<CRoleHeadSelect>(); }},
    {"new lord", [] { return showUniqueDialog<CRoleHeadSelect>(LordImage::Create); }},
    {"made of pieces", [] { return showUniqueDialog<CChipCompose>(10905); }},
    {"prison", [] { return showPrison(3); }},
    {"prison empty", [] { return showPrison(0); }},
    {"ransom", [] { return tellPrison(1), showUniqueDialog<LordRasomSettingUI>(kBaron); }},
    {"prisoner goes",
     [] {
         // A single guest will do, since the first one told is kBaron, the prisoner this decision
         // is about.
         return tellPrison(1), showUniqueDialog<LordHandConfirmUI>({SPrisonerDecision::Release, kBaron});
     }},
    {"prison bonus", [] { return showUniqueDialog<LordAtkBonusUI>(); }},
    {"who holds the lord", [] { return catchLord(1), showUniqueDialog<LordCheckOfferUI>(); }, freeLord},
    {"reward for the lord", [] { return catchLord(1), showUniqueDialog<LordRewardSettingUI>(); }, freeLord},
    {"rewards offered",
     [] {
         // Here the dialog comes first and the offers second, so they reach a screen that is
         // already open.
         auto* screen = showUniqueDialog<LordOffersUI>(kBaron);
         CMSG_LORD_BEREWARD_INFO_RETURN offers;
         offers.offers.push_back(
             {.playerId = 1004, .food = 400, .wood = 250, .leagueShortName = "SPN", .name = "Lady Nettle"});
         tell(offers);
         return screen;
     }},
    {"without a lord", [] { return showUniqueDialog<LordPrisonedDebuffUI>(); }},
    {"key for the lord",
     [] { return showUniqueDialog<PrisionUseKeyUI>({.item = 10907, .textId = "capture_text_tips10"}); }},
});
