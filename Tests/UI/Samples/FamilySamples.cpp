#include "Logic/Child/ChildDataManager.h"
#include "Logic/Wife/WifeDataManager.h"
#include "Tests/UI/Samples/Samples.h"
#include "UI/Child/ChildBringUpUI.h"
#include "UI/Child/ChildrenMainUI.h"
#include "UI/Wife/WifeChatUI.h"
#include "UI/Wife/WifeMainViewUI.h"

namespace {

Node* home(int wife)
{
    WifeDataManager::singleton();
    WifeInfo known{.wifeId = 1, .impressionLevel = 3, .impressionValue = 120, .dateCountFree = 3};
    known.curSchedule = {{1, 4}, {2, 4}, {3, 4}, {4, 4}};
    tell(CMSG_SYNC_WIFE_INFO{.wives = {known}});
    auto* screen = showUniqueDialog<WifeMainViewUI>();
    if (screen) screen->visit(wife);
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
    .identityStatus = 7};

} // namespace

static const Samples s_family({
    {"wife at home", [] { return home(1); }},
    {"wife not met", [] { return home(4); }},
    {"wife talk", [] { return showUniqueDialog<WifeChatUI>(1); }},
    {"children growing",
     [] {
         nursery(kNib);
         return showUniqueDialog<ChildrenMainUI>();
     }},
    {"children grown up",
     [] {
         nursery(kDottie);
         return showUniqueDialog<ChildrenMainUI>();
     }},
    {"children study",
     [] {
         nursery(kNib);
         return showUniqueDialog<ChildBringUpUI>(9001);
     }},
});
