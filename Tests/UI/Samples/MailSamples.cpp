/*
 * Fills the mailbox with one set of letters and reports and opens the mail screens on it. write
 * turns a report from the local server into one for the main player, and fillMailbox tells them
 * all at once. The single mail samples then take the first mail of a kind, while the troop and
 * lord details fetch their report by key.
 */
#include "LocalServer/Social/Reports.h"
#include "Logic/Battle/CBattleReport.h"
#include "Logic/Mail/CMailManager.h"
#include "Logic/PlayerUser.h"
#include "Tests/UI/Samples/Samples.h"
#include "UI/Dominion/DominionInfomationShareUI.h"
#include "UI/Mail/CMailAllUI.h"
#include "UI/Mail/CMailBattleDetailUI.h"
#include "UI/Mail/CMailFavoriteUI.h"
#include "UI/Mail/CMailOtherUI.h"
#include "UI/Mail/CMailPlayerSoulTip.h"

// Made anew on each call, with the current player's id and the time of the call.
static std::string write(const char* report)
{
    return personal(report, GetMainPlayer()->getQoxID(), "Merrit of Larkstead", SSTimer::getServerTime());
}

static void fillMailbox()
{
    const int64_t now = SSTimer::getServerTime();
    CMSG_MAILBOX_MAIL mails;
    // The id is the number of mails so far plus one, and each mail is 4000 seconds older than the
    // one before: the first is 4000 seconds old, the twelfth 48000.
    const auto add = [&](int type, const std::string& content, const std::string& title = "") {
        const int64_t id = int64_t(mails.mails.size()) + 1;
        mails.mails.push_back(
            {.id = id, .type = type, .title = title, .content = content, .time = now - id * 4000});
    };
    add(kMailBattle, write(kWon));
    add(kMailBattle, write(kLost));
    add(kMailSpy, write(kSeen));
    add(kMailSpy, write(kNoticed));
    add(kMailMonster, write(kMonsterBeaten));
    add(kMailMonster, write(kMonsterWon));
    add(kMailBoss, write(kBoss));
    add(kMailResource, write(kGathered));
    add(kMailCannon, write(kCannons));
    add(kMailArena, write(kArena));
    add(kMailNotice, R"({"type":31,"value":"3","dominion_level":2})");
    add(kMailSystem, "Bring a spoon. Bring two, if you have friends.", "The soup festival");
    // Belongs to the mail added last, so it must stay directly behind the system letter.
    mails.mails.back().accessory = {{2, 10006, 1}, {1, 1, 50}, {3, 2, 1}};
    tell(mails);
}

static MailPtr firstMail(int type) // null: a test has deleted it, and it comes no second time
{
    // Every filling uses the ids 1 to 12 again, so it brings no new mails beside the old ones.
    fillMailbox();
    const auto& mails = CMailManager::singleton().getMailGroup(type);
    return mails.empty() ? nullptr : mails.front();
}

static Node* showMail(int type)
{
    const MailPtr mail = firstMail(type);
    // Without a mail no dialog is opened, and the null goes back to the caller.
    return mail ? showUniqueDialog<CMailOtherUI>(mail) : nullptr;
}

static Node* showDetail(const char* tab)
{
    // The report is told before the dialog asks for it. Both must use the key b1, since the dialog
    // gets no mail to read from.
    tell(CMSG_BATTLE_DETAIL_REPORT{.pushed = 1, .reportKey = "b1", .content = packReport(write(kTroops))});
    auto* screen = showUniqueDialog<CMailBattleDetailUI>({nullptr, "b1"});
    // The tab is reached by clicking its button, found by name. If the dialog or the button is
    // missing, the click is left out.
    if (Widget* button = screen ? screen->ui.find(Name<Widget>(tab)) : nullptr) button->click();
    return screen;
}

// Without the sample's tables there is no such mail.
static Sample mail(const char* name, std::function<Node*()> open)
{
    return {name, std::move(open), {}, true};
}

static Sample list(const char* name, int type)
{
    // The type is captured by value because the function runs long after list has returned. Type 0
    // is used for the page of all kinds.
    return mail(name, [type]() -> Node* {
        fillMailbox();
        return showUniqueDialog<CMailAllUI>(type);
    });
}

static const Samples s_mail({
    list("mail kinds", 0),
    list("mail letters", kMailSystem),
    list("mail battles", kMailBattle),
    list("mail scouts", kMailSpy),
    list("mail monsters", kMailMonster),
    list("mail boss", kMailBoss),
    list("mail gathering", kMailResource),
    list("mail cannons", kMailCannon),
    mail(
        "mail kept",
        [] {
            fillMailbox();
            return showUniqueDialog<CMailFavoriteUI>();
        }),
    mail("mail letter", [] { return showMail(kMailSystem); }),
    mail("mail dominion", [] { return showMail(kMailNotice); }),
    mail("mail scout", [] { return showMail(kMailSpy); }),
    mail(
        "mail battle",
        []() -> Node* {
            // Opens the report from the mail itself, without the key that showDetail uses.
            const MailPtr mail = firstMail(kMailBattle);
            return mail ? showUniqueDialog<CMailBattleDetailUI>({mail}) : nullptr;
        }),
    mail("mail troops", [] { return showDetail("m_pBtn_3_2"); }),
    mail("mail lords", [] { return showDetail("m_pBtn_3_3"); }),
    mail(
        "mail souls",
        [] {
            return showUniqueDialog<CMailPlayerSoulTip>({100, 600, {{10801, 3}, {10804, 1}}});
        }),
    mail("share", [] { return showUniqueDialog<DominionInfomationShareUI>(); }),
});
