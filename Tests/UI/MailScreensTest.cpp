#include "Engine/Widgets/CheckBox.h"
#include "Logic/Chat/ChatManager.h"
#include "Logic/Mail/CMailManager.h"
#include "Logic/PlayerUser.h"
#include "Protocol/Social/ChatMsg.h"
#include "Tests/UI/Probe.h"
#include "UI/Chat/ChatFunctionText.h"
#include "UI/Foundation/CUIDialogManager.h"
#include "UI/Mail/CMailAllUI.h"
#include "UI/Mail/CMailBattleDetailUI.h"
#include "UI/Mail/CMailFavoriteUI.h"
#include "UI/Mail/CMailMainCell.h"
#include "UI/Mail/CMailOtherUI.h"
#include "UI/Mail/MailActions.h"
#include "UI/Mail/MailSections.h"

namespace {
class MailScreens : public ScreenTest { // the sample's player has mails of most kinds
protected:
    MailScreens()
    {
        enterSample();
        run(2);
    }
};
} // namespace

TEST_F(MailScreens, KindsFollowEachOtherInOneList)
{
    auto* screen = showUniqueDialog<CMailAllUI>(0);
    const auto& mails = CMailManager::singleton();
    const std::vector<int> kinds = mails.getMailGroups();
    ASSERT_GE(kinds.size(), 5u);
    for (const int before : kinds)
        for (const int kind : kinds) { // their cells differ in class and in number
            screen->initData(before);
            screen->initData(kind);
            EXPECT_EQ(Probe(screen).cells("m_pListLayer2").size(), mails.getMailGroup(kind).size());
        }
}

TEST_F(MailScreens, WhoLooksAtAnEmptyListStaysThereWhenMailComes)
{
    auto* screen = showUniqueDialog<CMailAllUI>(0);
    auto& mails = CMailManager::singleton();
    screen->initData(kMailMonster);
    mails.deleteMails(mails.getMailGroup(kMailMonster));
    EXPECT_TRUE(Probe(screen).visible("m_pTextNoMailTip"));
    mails.addNotice("A title", "Some words.");
    EXPECT_TRUE(Probe(screen).visible("m_pListLayer2"));
    EXPECT_FALSE(Probe(screen).visible("m_pListLayer1"));
}

TEST_F(MailScreens, WithoutKeptMailsTheirPageIsLeft)
{
    for (const int type : {kMailSystem, kMailBattle}) {
        const MailPtr mail = mails().getMailGroup(type).front();
        mails().favoriteMail(mail, true);
        run(1);
        ASSERT_EQ(mails().getFavoriteMailCount(), 1);
        auto* screen = showUniqueDialog<CMailFavoriteUI>();
        for (const char* list : {"m_pListLayer1", "m_pListLayer2"}) {
            Probe(screen).cells(list).at(0)->click();
            run();
        }
        mails().favoriteMail(mail, false);
        run(1);
        if (auto* report = CMailBattleDetailUI::_getDialog())
            report->closeUI();
        else
            screen->onKeyBackImplement();
        run(1);
        EXPECT_FALSE(CMailFavoriteUI::_getDialog()) << type;
    }
}

TEST_F(MailScreens, WhoIsBlockedLeavesTheTalks)
{
    constexpr uint64_t kNettle = 2003;
    auto* screen = showUniqueDialog<CMailAllUI>(kMailTalk);
    const auto count = [&] { return Probe(screen).cells("m_pListLayer2").size(); };
    const size_t before = count();
    server.push(CMSG_CHAT_HISTORY{
        .messages = {
            {.un64Id = 900'000,
             .un64SenderId = kNettle,
             .un64ReceiverId = GetMainPlayer()->getQoxID(),
             .eChannel = eCC_Personal,
             .strContent = "Buy my hats!",
             .tSendTime = server.now()}}});
    run(1);
    EXPECT_EQ(count(), before + 1);
    chat().addBlock(kNettle);
    EXPECT_EQ(count(), before);
}

TEST_F(MailScreens, AHeroWhoCameAlongIsNoResource)
{
    mails().addMail(
        {{.id = 900, .type = kMailNotice, .content = R"({"type":2})", .accessory = {{kMailHero, 3, 1}}}});
    Probe ui(showUniqueDialog<CMailOtherUI>(mails().getMailGroup(kMailNotice).back()));
    EXPECT_TRUE(ui.cells<CMailBattleResourceCellUI>("m_pListViewAll").empty());
    EXPECT_EQ(ui.cells<CMailNoticeHero>("m_pListViewAll").size(), 1u);
}

TEST_F(MailScreens, GiftsAreNotDeletedUnasked)
{
    const auto count = [] { return CMailManager::singleton().getMailGroup(kMailSystem).size(); };
    const auto letters = CMailManager::singleton().getMailGroup(kMailSystem);
    ASSERT_EQ(letters.size(), 1u);
    ASSERT_TRUE(letters[0]->hasGifts());
    deleteMails(letters);
    EXPECT_EQ(count(), 1u);
    letters[0]->info.flag |= kMailTaken;
    deleteMails(letters);
    EXPECT_EQ(count(), 0u);
    const auto fights = CMailManager::singleton().getMailGroup(kMailBattle);
    for (const MailPtr& fight : fights)
        fight->info.accessory = {{kMailItem, 10001, 3}}; // which the troops have brought home
    deleteMails(fights);
    EXPECT_TRUE(CMailManager::singleton().getMailGroup(kMailBattle).empty());
}

TEST_F(MailScreens, WhoThinksBetterOfDeletingKeepsHisChoice)
{
    auto* screen = showUniqueDialog<CMailAllUI>(kMailSystem);
    const auto letters = [&] { return Probe(screen).cells<CMailMainCell>("m_pListLayer2"); };
    const auto box = [&] { return letters().at(0)->ui.find(Name<CheckBox>("m_pCheckBoxCheck")); };
    const auto answer = [&](const char* button) {
        Probe(screen).click("m_pDeleteBtn");
        Probe(CUIDialogManager::getUIByName("messagebox_ok")).click(button);
        run(1);
    };
    box()->click();
    answer("m_pBtnClose");
    EXPECT_TRUE(box()->isSelected());
    answer("m_pButtonConfirm");
    EXPECT_TRUE(letters().empty());
}

TEST_F(MailScreens, WhoFellAtOnceIsNoScout)
{
    mails().addMail(
        {{.id = 900,
          .type = kMailBattle,
          .content =
              R"({"type":1,"detail":"b9","attack_side":{"amount":1},"defend_side":{"amount":2000,"survival":2000}})"}});
    auto* screen = showUniqueDialog<CMailBattleDetailUI>({mails().getBattleMail("b9")});
    for (const char* tab : {"m_pBtn_3_2", "m_pBtn_3_3"}) {
        server.sent();
        Probe(screen).click(tab);
        EXPECT_EQ(server.sent(), "");
        EXPECT_TRUE(Probe(screen).visible("m_pListViewAll_1"));
    }
}

TEST_F(MailScreens, OthersReadHowASharedFightEnded)
{
    for (const MailPtr& mail : mails().getMailGroup(kMailBattle)) {
        mails().share(mail, {.channel = eCC_World});
        run(1);
        const std::string said = getRealString(chat().getHistoryByChannel(eCC_World).back());
        const BattleReport& report = *mail->getBattleReport();
        EXPECT_NE(said.find(report.victory ? "won" : "lost"), said.npos) << said;
        EXPECT_NE(said.find(report.getOpponent().name), said.npos) << said;
    }
}
