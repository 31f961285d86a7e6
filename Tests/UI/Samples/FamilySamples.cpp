#include "Logic/Bag/ItemManager.h"
#include "Logic/Child/ChildDataManager.h"
#include "Logic/Wife/WifeDataManager.h"
#include "Protocol/Lord/ItemMsg.h"
#include "Tests/UI/Samples/Samples.h"
#include "UI/Child/ChangeChildNameUI.h"
#include "UI/Child/ChildBornUI.h"
#include "UI/Child/ChildBringUpUI.h"
#include "UI/Child/ChildMarriageProposeUI.h"
#include "UI/Child/ChildMarriageRequestUI.h"
#include "UI/Child/ChildMarriageTaskUI.h"
#include "UI/Child/ChildSpecialTrainUI.h"
#include "UI/Child/ChildrenMainUI.h"
#include "UI/Wife/WifeChatUI.h"
#include "UI/Wife/WifeClothUI.h"
#include "UI/Wife/WifeDateEndUI.h"
#include "UI/Wife/WifeDateMainUI.h"
#include "UI/Wife/WifeFavorRewardUI.h"
#include "UI/Wife/WifeHuntUI.h"
#include "UI/Wife/WifeMainViewUI.h"
#include "UI/Wife/WifeMemoryMainUI.h"
#include "UI/Wife/WifePhotoUI.h"
#include "UI/Wife/WifeQuestUI.h"
#include "UI/Wife/WifeScheduleUI.h"
#include "UI/Wife/WifeSendGiftUI.h"

namespace {

void meet(int place = WifeDataManager::kWashHouse)
{
    WifeDataManager::singleton();
    WifeInfo known{
        .wifeId = 1, .impressionLevel = 3, .impressionValue = 120, .todayImpression = 35, .dateCountFree = 3};
    const auto now = uint8_t(place);
    known.curSchedule = {{1, now}, {2, now}, {3, now}, {4, now}};
    known.nextSchedule = {{1, 1}, {2, 2}, {3, 3}, {4, 5}};
    known.appearanceId = 1;
    known.completeDates = {{111, 1}, {112, 1}};
    known.dailyDialogs = {{.dialogId = 1, .time = 1}};
    tell(CMSG_SYNC_WIFE_INFO{.wives = {known}});
    tell(CMSG_ITEM_INFO{.items = {{10501, 12}, {10503, 3}, {10504, 1}, {10505, 2}}});
}

Node* home(int wife)
{
    meet();
    auto* screen = showUniqueDialog<WifeMainViewUI>();
    if (screen) screen->showWife(wife);
    return screen;
}

template <int Place>
Node* play() // the game of that room, a moment after the start
{
    meet(Place);
    auto* screen = showUniqueDialog<WifeMainViewUI>();
    if (screen) screen->play(1);
    return screen;
}

void nursery(ChildInfo child)
{
    ChildDataManager::singleton().OnGameReloaded();
    CMSG_WIFE_SYNC_CHILD_INFO all;
    all.children[child.childId] = child;
    tell(all);
}

const ChildInfo kNib{
    .childId = 9001,
    .headId = 1,
    .experience = 60,
    .firstTalent = 100103,
    .level = 3,
    .officeLevel = 1,
    .name = "Nib",
    .motherId = 1};
const ChildInfo kDottie{
    .childId = 9002,
    .headId = 2,
    .firstTalent = 100207,
    .secondTalent = 200101,
    .level = 7,
    .officeLevel = 2,
    .name = "Dottie",
    .motherId = 2,
    .identityStatus = 7,
    .firstTalentId = 1002};

ChildInfo engaged(uint32_t status) // to somebody with a long name
{
    ChildInfo child = kDottie;
    child.identityStatus = status;
    child.partnerPlayerId = 1004;
    child.partnerChildId = 10041;
    child.partnerHeadId = 3;
    child.partnerOfficeLevel = 2;
    child.partnerPlayerName = "Lady Nettle of Farhill";
    child.partnerChildName = "Thistle";
    child.partnerLeagueName = "SPN";
    child.deadline = uint64_t(SSTimer::getServerTime() + 200'000);
    child.task.partnerPartDone = 1;
    return child;
}

MarryRequestInfo thistle()
{
    return {
        .playerId = 1004,
        .childId = 10041,
        .headId = 3,
        .leagueName = "SPN",
        .playerName = "Lady Nettle of Farhill",
        .childName = "Thistle",
        .officeLevel = 2,
        .expiryTime = uint64_t(SSTimer::getServerTime() + 100'000)};
}

} // namespace

static const Samples s_family({
    {"wife at home", [] { return home(1); }},
    {"wife first visit",
     [] {
         Node* screen = home(1);
         raise("FIRST_ENTER_HAREM", 0);
         return screen;
     }},
    {"wife not met", [] { return home(4); }},
    {"wife talk", [] { return showUniqueDialog<WifeChatUI>({1}); }},
    {"wife dates", [] { return meet(), showUniqueDialog<WifeDateMainUI>(1); }},
    {"wife endings",
     [] {
         return meet(), showUniqueDialog<WifeDateEndUI>({1, 11});
     }},
    {"wife perfect ending", [] { return showUniqueDialog<WifeDateGoodEndNewUI>({{15101}}); }},
    {"wife invitations", [] { return meet(), showUniqueDialog<CBuyLetterUI>(1); }},
    {"wife question", [] { return meet(), showUniqueDialog<WifeQuestUI>(1); }},
    {"wife gift", [] { return meet(), showUniqueDialog<WifeSendGiftUI>(1); }},
    {"wife day", [] { return meet(), showUniqueDialog<WifeScheduleUI>(1); }},
    {"wife tomorrow",
     [] {
         return meet(), showUniqueDialog<WifeScheduleModifyUI>({1, WifeDataManager::kNoon});
     }},
    {"wife favour levels", [] { return meet(), showUniqueDialog<WifeFavorRewardUI>(1); }},
    {"wife memories", [] { return meet(), showUniqueDialog<WifeMemoryMainUI>(); }},
    {"wife album",
     [] {
         meet();
         auto* screen = showUniqueDialog<WifeMemoryMainUI>();
         if (auto* album = screen ? screen->ui.find(Name<Widget>("m_pBtnPhoto")) : nullptr) album->click();
         return screen;
     }},
    {"wife photograph",
     [] {
         return showUniqueDialog<CFacebookSharePhoto>(
             {.shareImage = "family/photo_1", .from = "w_wife_photo_1"});
     }},
    {"wife dresses", [] { return meet(), showUniqueDialog<WifeClothUI>(1); }},
    {"wife pillows", play<WifeDataManager::kParlour>},
    {"wife dinner", play<WifeDataManager::kDiningRoom>},
    {"wife roses", play<WifeDataManager::kGarden>},
    {"wife cards", play<WifeDataManager::kLibrary>},
    {"hunt", [] { return meet(), showUniqueDialog<WifeHuntUI>(); }},
    {"hunt without company",
     [] {
         WifeDataManager::singleton().OnGameReloaded();
         return showUniqueDialog<WifeHuntUI>();
     }},
    {"hunt game",
     []() -> Node* {
         meet();
         auto* screen = showUniqueDialog<WifeHuntUI>();
         tell(CMSG_WIFE_HUNTING_RETURN{});
         return screen;
     }},
    {"hunt ranking", [] { return meet(), showUniqueDialog<WifeHuntRankUI>(); }},
    {"hunt prizes", [] { return showUniqueDialog<WifeHuntRewardUI>(); }},
    {"children growing",
     [] {
         nursery(kNib);
         return showUniqueDialog<ChildrenMainUI>();
     }},
    {"children a dozen",
     [] {
         ChildDataManager::singleton().OnGameReloaded();
         CMSG_WIFE_SYNC_CHILD_INFO all;
         for (uint64_t id = 9001; id < 9013; ++id) {
             ChildInfo& child = all.children[id] = kNib;
             child.childId = id;
             child.name = "Wilhelmina Thistledo"; // twenty letters
         }
         tell(all);
         return showUniqueDialog<ChildrenMainUI>();
     }},
    {"children none",
     [] {
         ChildDataManager::singleton().OnGameReloaded();
         return showUniqueDialog<ChildrenMainUI>();
     }},
    {"children grown up",
     [] {
         nursery(kDottie);
         return showUniqueDialog<ChildrenMainUI>();
     }},
    {"children engaged", [] { return nursery(engaged(8)), showUniqueDialog<ChildrenMainUI>(); }},
    {"children married", [] { return nursery(engaged(9)), showUniqueDialog<ChildrenMainUI>(); }},
    {"child partner wanted", [] { return nursery(kDottie), showUniqueDialog<ChildMarriageRequestUI>(9002); }},
    {"child partner asked", [] { return nursery(kDottie), showUniqueDialog<ChildRequestComfirmUI>({9002}); }},
    {"child partner answers",
     [] {
         return showUniqueDialog<ChildRequestTipsUI>(
             tr("posterity_adult_propose_manner_friend_tips2", "Auntie Marrow, Old Pike"));
     }},
    {"child partner found",
     [] {
         return nursery(kDottie),
                showUniqueDialog<ChildMarriageProposeGlobalUI>({9002, {thistle(), thistle()}});
     }},
    {"child proposals",
     [] {
         nursery(kDottie);
         auto* screen = showUniqueDialog<ChildMarriageProposeUI>();
         tell(CMSG_WIFE_CHILD_MARRY_LIST_RETURN{.proposals = {thistle(), thistle()}});
         return screen;
     }},
    {"child proposed",
     [] { return nursery(kDottie), showUniqueDialog<ChildMarriageObjectInfoUI>(thistle()); }},
    {"child for whom",
     [] { return nursery(kDottie), showUniqueDialog<ChildMarriageSelectMemberUI>(thistle()); }},
    {"child task of both", [] { return nursery(engaged(8)), showUniqueDialog<ChildMarriageTaskUI>(9002); }},
    {"child wedding", [] { return nursery(engaged(8)), showUniqueDialog<ChildMarriageSucCheckUI>(9002); }},
    {"child wedded",
     [] { return nursery(engaged(9)), showUniqueDialog<ChildMarriageCongratulationUI>(9002); }},
    {"children study",
     [] {
         nursery(kNib);
         return showUniqueDialog<ChildBringUpUI>(9001);
     }},
    {"child name", [] { return nursery(kNib), showUniqueDialog<ChangeChildNameUI>(9001); }},
    {"child born", [] { return nursery(kNib), showUniqueDialog<ChildBornUI>(9001); }},
    {"child youth", [] { return nursery(kDottie), showUniqueDialog<ChildShowYouthUI>(9002); }},
    {"child level",
     [] {
         nursery(kNib);
         return showUniqueDialog<ChildLevelUpUI>(std::make_shared<ChildStudyResult>(ChildStudyResult{
             .child = 9001, .oldLevel = 2, .newLevel = 3, .oldTalent = 100102, .newTalent = 100103}));
     }},
    {"child training", [] { return nursery(kDottie), showUniqueDialog<ChildSpecialTrainUI>(9002); }},
    {"child training may bring",
     [] { return nursery(kDottie), showUniqueDialog<ChildSpecialTrainPreview>(9002); }},
    {"child trained",
     [] {
         ChildInfo child = kDottie;
         child.trainingCandidates = {200102, 200201, 200101};
         return nursery(child), showUniqueDialog<ChildSpecialTrainResultUI>(9002);
     }},
    {"child new talent", [] { return nursery(kDottie), showUniqueDialog<ChildSpecialTrainSucPop>(9002); }},
});
