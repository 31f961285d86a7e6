#include "Config/Version.h"
#include "Logic/CGlobalControl.h"
#include "Tests/UI/Samples/Samples.h"
#include "UI/Foundation/Help/CHelpUI.h"
#include "UI/Foundation/Help/CNewHelpUI.h"
#include "UI/Foundation/Notices/CMarqueeUI.h"
#include "UI/Foundation/Notices/CUpdateWebUI.h"
#include "UI/Foundation/Notices/CWebUI.h"

namespace {

const std::string kShort = "Soup gives vigour. Vigour gives marches. Marches give appetite.";

FilledText longText(int times)
{
    std::string text;
    for (int i = 0; i < times; ++i)
        text += (i ? "\n\n" : "") + std::to_string(i + 1) +
            ". Every soldier eats once a day, and tells everybody how it was. An army that is away eats "
            "what it carries, so send bigger carts with longer marches.";
    return FilledText::plain(text);
}

Node* notice(SLoginNotice::Kind kind, int64_t value = 0)
{
    return showUniqueDialog<CUpdateWebUI>(
        {.kind = kind,
         .text = "The new version has rounder wheels, warmer soup and fewer geese in the throne room.\\n"
                 "It takes a minute.",
         .value = value});
}

Node* maintenance()
{
    auto& control = CGlobalControl::singleton();
    control.setMaintainEndTime("2024-03-15 10:00:00");
    return notice(SLoginNotice::Maintenance, control.getMaintainEndTimeInt() - 5400);
}

} // namespace

static const Samples s_notices({
    {"help", [] { return showUniqueDialog<CHelpUI>(FilledText::plain(kShort)); }},
    {"help long", [] { return showUniqueDialog<CHelpUI>(longText(12)); }},
    {"help rich",
     [] {
         return showUniqueDialog<CHelpUI>(
             FilledText::plain("Ask [color #a93a48]the cook[color #503820] for [size 36]more soup"));
     }},
    {"help with tip",
     [] {
         return showUniqueDialog<CNewHelpUI>(
             {"help_title", longText(2), FilledText::plain("A full pot helps against most troubles.")});
     }},
    {"help two texts",
     [] {
         auto* help = showUniqueDialog<CHelpUIForSoldierItemUse>();
         help->setContent(HelpUITextType::First, longText(1));
         help->setContent(HelpUITextType::Second, FilledText::plain(kShort));
         return help;
     }},
    {"marquee",
     [] {
         return showUniqueDialog<CMarqueeUI>({.text = "Baron Grumbold has lost his hat. He is not amused."});
     }},
    {"web page", [] { return showUniqueDialog<CWebUI>(); }},
    {"event page", [] { return showUniqueDialog<CActiveWebUI>(); }},
    {"bulletin",
     [] { return showUniqueDialog<CBulletinUI>("The bridge is closed today.\\nThe troll has a cold."); }},
    {"update offered", [] { return notice(SLoginNotice::UpdateOffered); }},
    {"update required", [] { return notice(SLoginNotice::UpdateRequired); }},
    {"maintenance", maintenance},
    {"files missing", [] { return notice(SLoginNotice::FilesMissing, 9); }},
});
