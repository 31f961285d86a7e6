#include "Config/Mail.h"

#include "Config/Dominion.h"
#include "Config/Text.h"
#include "Engine/Core/Files.h"
#include "Engine/Core/Json.h"
#include "LocalServer/Social/Reports.h"
#include "Logic/CUserManager.h"
#include "Logic/Hero/HeroDataManager.h"
#include "Logic/Mail/BattleBrief.h"
#include "Logic/Mail/BattleRounds.h"
#include "Logic/Mail/CMailDBUtil.h"
#include "Logic/Mail/CMailManager.h"
#include "Logic/Mail/MailTitles.h"
#include "Logic/Mail/SystemLetter.h"
#include "Logic/PlayerDisplay.h"
#include "Logic/PlayerUser.h"
#include "Net/Taps.h"
#include "Protocol/Account/AttributeMsg.h"
#include "Protocol/Lord/HeroMsg.h"
#include "Protocol/Lord/ItemMsg.h"
#include "Tests/Directories.h"
#include "Tests/Engine/TemporaryDirectory.h"
#include "Tests/World.h"

namespace {

class MailTest : TemporaryDirectory, public World {
protected:
    MailTest()
    {
        Files::singleton().setWritableDirectory(path);
        Files::singleton().setResourceRoots({kSampleDir, kSampleDir + "resource/"});
        mails.loadLocalData();
    }
    // Of one type, numbered from 1, the newest first.
    void fill(int type, int count, const std::string& content = {})
    {
        CMSG_MAILBOX_MAIL all;
        for (int id = 1; id <= count; ++id)
            all.mails.push_back({.id = id, .type = type, .content = content, .time = 1000 - id});
        server.push(all);
        run();
        server.sent();
    }
    CMailManager& mails = (GetMainPlayer()->setLoginID(1001, false), CMailManager::singleton());
};

CMail mailOf(int type, const std::string& content, const std::string& title = {})
{
    return CMail({.type = type, .title = title, .content = content});
}

} // namespace

TEST_F(MailTest, AreFetchedOnceAndForgottenWithTheServer)
{
    CMSG_MAILBOX_MAIL_IDS ids;
    std::vector<int64_t> asked;
    server.on<CMSG_MAILBOX_MAIL_REQUEST>([&](auto& request) {
        CMSG_MAILBOX_MAIL reply;
        for (const int64_t id : request.mailIds) {
            asked.push_back(id);
            reply.mails.push_back({.id = id, .type = 150, .time = id});
        }
        server.push(reply);
    });
    for (int id = 1; id <= 45; ++id)
        ids.mails.push_back({id, 0});
    server.push(ids);
    run(1);
    EXPECT_EQ(asked.size(), 45u);
    EXPECT_EQ(mails.getMailGroup(kMailNotice).size(), 45u);

    mails.loadLocalData(); // the next login: one was read elsewhere, one is gone
    asked.clear();
    ids.mails[0].flag = kMailRead;
    ids.mails.pop_back();
    server.push(ids);
    run();
    EXPECT_TRUE(asked.empty());
    EXPECT_EQ(mails.getUnreadCount(kMailNotice), 43u);
    int stored = 0;
    CMailDBUtil::singleton().getDataInfo([&](const MailInfo&) { ++stored; });
    EXPECT_EQ(stored, 44);
}

TEST_F(MailTest, ThoseThatHaveGoneMeanwhileDontKeepTheOthersBack)
{
    server.on<CMSG_MAILBOX_MAIL_REQUEST>([&](auto& request) {
        CMSG_MAILBOX_MAIL reply;
        for (const int64_t id : request.mailIds)
            if (id > 20) reply.mails.push_back({.id = id, .type = kMailNotice});
        if (!reply.mails.empty()) server.push(reply);
    });
    CMSG_MAILBOX_MAIL_IDS ids;
    for (int id = 1; id <= 45; ++id)
        ids.mails.push_back({id, 0});
    server.push(ids);
    run(1);
    EXPECT_EQ(mails.getMailGroup(kMailNotice).size(), 25u);
}

TEST_F(MailTest, GiftsWhoseClaimWasLostWithTheConnectionCanBeTakenAgain)
{
    server.push(CMSG_MAILBOX_MAIL{.mails = {{.id = 1, .type = kMailNotice, .accessory = {{2, 10001, 1}}}}});
    run();
    const MailPtr mail = mails.getMailGroup(kMailNotice).at(0);
    mails.recvAccessory(mail);
    EXPECT_TRUE(mail->isMailFlag(kMailTaken));
    server.sent();
    int came = 0;
    listen(mails.giftsCame, [&](const MailPtr&) { ++came; });
    MessageSubject::singleton().disconnect();
    server.accept();
    server.push(CMSG_ITEM_INFO{.items = {{{10001, 5}}}}); // as after each login
    server.push(CMSG_MAILBOX_MAIL_IDS{.mails = {{1, kMailRead}}});
    run();
    EXPECT_EQ(came, 0);
    EXPECT_FALSE(mail->isMailFlag(kMailTaken));
    mails.recvAccessory(mail);
    EXPECT_EQ(server.sent(), "CMSG_MAILBOX_MAIL_OPERATION [ 1 ] 5 \"\"");
}

TEST_F(MailTest, AfterALostConnectionTheyAreAsHeHasLeftThemOnHisOtherDevice)
{
    constexpr int kKept = kMailRead | kMailFavourite;
    server.push(CMSG_MAILBOX_MAIL{
        .mails = {
            {.id = 1, .type = kMailNotice, .flag = kMailRead, .time = 3},
            {.id = 2, .type = kMailNotice, .flag = kKept, .time = 2},
            {.id = 3, .type = kMailNotice, .accessory = {{2, 10001, 1}}}}});
    run();
    mails.addNotice("A notice", "of this device");
    MessageSubject::singleton().disconnect();
    server.accept();
    server.sent();
    server.push(CMSG_MAILBOX_MAIL_IDS{.mails = {{1, kKept}, {2, kMailRead}}});
    run();
    EXPECT_EQ(server.sent(), "");
    ASSERT_EQ(mails.getMailGroup(kMailNotice).size(), 3u);
    EXPECT_EQ(mails.getMailGroup(kMailNotice)[1]->info.flag, kKept);
    EXPECT_EQ(mails.getMailGroup(kMailNotice)[2]->info.flag, kMailRead);
}

TEST_F(MailTest, WhatHeDoesWithThemWithoutALineStays)
{
    fill(kMailNotice, 3);
    Taps::singleton().lineBroke();
    Taps::singleton().during([this] {
        const auto letters = mails.getMailGroup(kMailNotice);
        mails.readMail(letters[0]);
        mails.favoriteMail(letters[1], true);
        mails.deleteMail(letters[2]);
    });
    server.push(CMSG_MAILBOX_MAIL_IDS{.mails = {{1, 0}, {2, 0}, {3, 0}}});
    run();
    EXPECT_EQ(server.sent(), "");
    Taps::singleton().lineIsBack();
    EXPECT_EQ(
        server.sent(),
        "CMSG_MAILBOX_MAIL_OPERATION [ 1 ] 1 \"\"\nCMSG_MAILBOX_MAIL_OPERATION [ 2 ] 2 \"\"\n"
        "CMSG_MAILBOX_MAIL_OPERATION [ 3 ] 6 \"\"");
    ASSERT_EQ(mails.getMailGroup(kMailNotice).size(), 2u);
    EXPECT_EQ(mails.getUnreadCount(kMailNotice), 1u);
    EXPECT_EQ(mails.getFavoriteMailCount(), 1u);
}

TEST_F(MailTest, GiftsThatCameWhileNobodyListenedAreFound)
{
    server.push(CMSG_MAILBOX_MAIL{.mails = {{.id = 1, .type = kMailNotice, .accessory = {{2, 10001, 1}}}}});
    run();
    server.once<CMSG_MAILBOX_MAIL_OPERATION>([](auto&) {}); // its answer is lost with the connection
    const MailPtr mail = mails.getMailGroup(kMailNotice).at(0);
    mails.recvAccessory(mail);
    int found = 0;
    listen(mails.giftsFound, [&](const MailPtr&) { found += mail->isMailFlag(kMailTaken); });
    for (int login = 0; login < 2; ++login) {
        MessageSubject::singleton().disconnect();
        server.accept();
        server.push(CMSG_MAILBOX_MAIL_IDS{.mails = {{1, kMailTaken}}});
        run();
        EXPECT_EQ(found, 1);
    }
}

TEST_F(MailTest, GiftsThatDontComeCanBeTakenAgainUnlessTheServerKnowsBetter)
{
    const MailInfo letter{.id = 1, .type = kMailNotice, .accessory = {{2, 10001, 1}}};
    server.push(CMSG_MAILBOX_MAIL{.mails = {letter}});
    run();
    const MailPtr mail = mails.getMailGroup(kMailNotice).at(0);
    int came = 0, found = 0;
    listen(mails.giftsCame, [&](const MailPtr&) { ++came; });
    listen(mails.giftsFound, [&](const MailPtr&) { ++found; });
    for (const int flag : {0, int(kMailTaken)}) {
        server.once<CMSG_MAILBOX_MAIL_OPERATION>([](auto&) {});
        server.once<CMSG_MAILBOX_MAIL_REQUEST>([&, flag](auto&) {
            MailInfo known = letter;
            known.flag = flag;
            server.push(CMSG_MAILBOX_MAIL{.mails = {known}});
        });
        mails.recvAccessory(mail);
        server.push(CMSG_ITEM_INFO{.items = {{{10002, 5}}}}); // something else
        run(10);
        EXPECT_EQ(mail->info.flag, flag);
    }
    EXPECT_EQ(came, 0);
    EXPECT_EQ(found, 3); // twice not taken, once taken after all
    EXPECT_EQ(mails.getMailGroup(kMailNotice).size(), 1u);
}

TEST_F(MailTest, OnlyALetterThatNobodyHasReadIsAnnounced)
{
    std::string told;
    listen(mails.letterCame, [&](const MailPtr& mail) { told += mail->info.title + ' '; });
    const auto send = [this](int64_t id, int type, int flag, const char* title) {
        server.push(CMSG_MAILBOX_MAIL{.mails = {{.id = id, .type = type, .flag = flag, .title = title}}});
        run();
    };
    send(501, kMailSystem, 0, "new");
    send(502, kMailSystem, kMailRead, "read");
    send(503, kMailBattle, 0, "battle");
    send(501, kMailSystem, 0, "again");
    EXPECT_EQ(told, "new ");
}

TEST_F(MailTest, AttachmentsKeepTheFormOfStoredFiles)
{
    List8<MailAccessory> gifts;
    for (int i = 0; i < 100; ++i)
        gifts.push_back({2, 10000 + i, i});
    const std::string bytes = packAccessories(gifts);
    EXPECT_EQ(bytes.size(), 1208u);
    EXPECT_EQ(bytes.substr(8, 8), std::string("\x10\x27\0\0\x02\0\0\0", 8)); // the id stands before the kind
    const auto read = unpackAccessories(bytes);
    ASSERT_EQ(read.size(), 100u);
    EXPECT_EQ(read.back().id, 10099);
    EXPECT_EQ(unpackAccessories(bytes.substr(0, 21)).size(), 1u);
}

TEST_F(MailTest, ManyAreReadAndDeletedInOneRequestAndFavouritesStay)
{
    fill(kMailBattle, 4);
    const auto all = mails.getMailGroup(kMailBattle);
    mails.favoriteMail(all[0], true);
    mails.readMail(all[1]);
    server.sent();
    mails.readMails(all);
    EXPECT_EQ(server.sent(), "CMSG_MAILBOX_MAIL_OPERATION [ 1 3 4 ] 1 \"\"");
    mails.readMails(all);
    mails.deleteMails(all);
    EXPECT_EQ(server.sent(), "CMSG_MAILBOX_MAIL_OPERATION [ 2 3 4 ] 6 \"\"");
    EXPECT_EQ(mails.getMailGroup(kMailBattle), CMailManager::Mails{all[0]});
    EXPECT_FALSE(mails.deleteMail(all[0]));
}

TEST_F(MailTest, NoRequestNamesMoreThanServersRead)
{
    std::vector<MailInfo> many;
    for (int id = 1; id <= 1001; ++id)
        many.push_back({.id = id, .type = kMailMonster});
    mails.addMail(many);
    size_t told = 0, requests = 0;
    server.on<CMSG_MAILBOX_MAIL_OPERATION>(
        [&](auto& request) { told += request.mailIds.size(), ++requests; });
    mails.readAllMailByOneKey();
    run();
    EXPECT_EQ(std::pair(told, requests), std::pair(size_t(1001), size_t(2)));
}

TEST_F(MailTest, NoMoreThanFiftyAreKept)
{
    fill(kMailSpy, 51);
    const auto all = mails.getMailGroup(kMailSpy);
    for (const MailPtr& mail : all)
        mails.favoriteMail(mail, true);
    EXPECT_EQ(mails.getFavoriteMailCount(), 50u);
    EXPECT_EQ(tips.back(), "mail_msg_Favoris_full");
}

TEST_F(MailTest, GiftsAreShownWhenTheyHaveCome)
{
    CUserManager::singleton(); // hears of the food
    const std::vector<MailAccessory> gifts = {{2, 10001, 3}, {1, kAttrFood, 50}};
    for (const int id : {7, 8})
        server.push(CMSG_MAILBOX_MAIL{
            .mails = {{.id = id, .type = kMailSystem, .accessory = {gifts.begin(), gifts.end()}}}});
    run();
    std::vector<int64_t> came;
    listen(mails.giftsCame, [&](const MailPtr& from) { came.push_back(from->info.id); });
    server.on<CMSG_MAILBOX_MAIL_OPERATION>([](auto&) {});
    const MailPtr second = mails.getMailGroup(kMailSystem)[0], first = mails.getMailGroup(kMailSystem)[1];
    mails.recvAccessory(first);
    mails.recvAccessory(first); // a double tap
    mails.recvAccessory(second);
    EXPECT_FALSE(mails.deleteMail(first)); // its gifts would go with it
    EXPECT_EQ(tips.back(), "mail_gifts_coming");
    const auto has = [&](int items, int food) {
        server.push(CMSG_ITEM_INFO{.items = {{{10001, items}}}});
        server.push(CMSG_SYN_ATTRIBUTE_CHANGE{.attributeNumber = kAttrFood, .value = food});
        run();
        return came;
    };
    EXPECT_EQ(has(0, 70), std::vector<int64_t>()); // a field's harvest
    EXPECT_EQ(has(3, 50), std::vector<int64_t>{7});
    EXPECT_EQ(has(6, 100), (std::vector<int64_t>{7, 8}));
    EXPECT_TRUE(mails.deleteMail(first));
}

TEST_F(MailTest, AHeroWhoComesWithALetterIsAGiftToo)
{
    constexpr int kHero = 3;
    ASSERT_TRUE(heroes().getHeroInfoByID(kHero)); // who may still join
    int came = 0;
    listen(mails.giftsCame, [&](const MailPtr&) { ++came; });
    server.on<CMSG_MAILBOX_MAIL_OPERATION>(
        [&](auto&) { server.push(CMSG_HERO_INFO{.heroes = {{{.heroId = kHero}}}}); });
    for (const int expected : {1, 2}) { // the second time he is there already
        server.push(CMSG_MAILBOX_MAIL{
            .mails = {{.id = expected, .type = kMailNotice, .accessory = {{kMailHero, kHero, 1}}}}});
        run();
        const MailPtr letter = mails.getMailGroup(kMailNotice)[0];
        mails.recvAccessory(letter);
        EXPECT_EQ(came, expected - 1);
        run(10);
        EXPECT_EQ(came, expected);
        EXPECT_TRUE(letter->isMailFlag(kMailTaken));
    }
}

TEST_F(MailTest, ANoticeOfThisDeviceGoesWhenItWasOpened)
{
    mails.addNotice("Gone", "You left the group.");
    const MailPtr notice = mails.getMailGroup(kMailNotice)[0];
    EXPECT_EQ(mails.readAllMailByOneKey(), 1u); // he has only seen that it is there
    EXPECT_EQ(mails.getMailGroup(kMailNotice).size(), 1u);
    mails.readMail(notice);
    EXPECT_TRUE(mails.getMailGroup(kMailNotice).empty());
    EXPECT_EQ(server.sent(), "");
}

TEST_F(MailTest, LettersFillTheirTextsFromWhatTheServerSends)
{
    const struct {
        const char *name, *content, *text;
    } cases[] = {
        {"numbers in words", R"({"type":210,"value":"5000,1200"})", "mail_main_13(5,000, 3,800, 1,200)"},
        {"one number", R"({"type":217,"value":"1234567"})", "mail_text_217(1,234,567)"},
        {"two numbers", R"({"type":217,"value":"1,2"})", ""},
        {"a price below one", R"({"type":11,"value":"1,0.99"})", "w_sysmail_11_d(, 0.99)"},
        {"no price", R"({"type":11,"value":"1,0.00"})", "mail_main_51(, 0.00)"},
        {"too few parts", R"({"type":216,"value":"SPN,Pike"})", ""},
        {"a league before its player", R"({"type":214,"value":"SPN,Old Pike"})",
         "mail_text_214(tid_chat_main_clanname(SPN)Old Pike)"},
        {"a name with a comma", R"({"type":214,"value":"SPN,Old, old Pike"})",
         "mail_text_214(tid_chat_main_clanname(SPN)Old, old Pike)"},
        {"markup of a stranger", R"({"type":221,"value":"[color red]x"})",
         "mail_main_221([\u2060color red]x)"},
        {"an unknown letter", R"({"type":9999})", "mail_main_47"},
        {"a known one that the table lacks", R"({"type":155,"value":"2,77"})", "mail_main_47"},
        {"no JSON", "Bring a spoon.", "Bring a spoon."},
    };
    for (const auto& c : cases)
        EXPECT_EQ(SystemLetter(mailOf(kMailNotice, c.content)).text, c.text) << c.name;
    EXPECT_EQ(
        SystemLetter(mailOf(kMailNotice, R"({"type":31,"value":"7,4001,0,7"})")).dominions,
        (std::vector{4001, 7}));
    const auto taxed = SystemLetter(mailOf(kMailNotice, R"({"type":218,"value":"SPN,Pike"})"));
    EXPECT_EQ(taxed.gifts.size(), 3u); // what a share goes of, though nothing can be taken
    const SystemLetter rewarded(mailOf(kMailNotice, R"({"type":9999,"reward":"4|500"})"));
    EXPECT_TRUE(rewarded.gifts.empty()); // he has it already
    ASSERT_TRUE(rewarded.reward);
    EXPECT_EQ(std::pair(rewarded.reward->key, rewarded.reward->value), std::pair(4, int64_t(500)));
}

TEST_F(MailTest, ACardThatWasBoughtTellsWhatItBringsAndHowLong)
{
    memoryFiles()[CSystemMailConfig::file] = "<mails><mail Type='11' Title_Tid='card'/></mails>";
    const SystemLetter card(mailOf(kMailNotice, R"({"type":11})", "312,4"));
    EXPECT_FALSE(card.packEffects.empty());
    EXPECT_EQ(card.packDays, 7);
}

TEST_F(MailTest, ANoticeNamesTheScoutWhoeverSharesIt)
{
    SpyReport report{.type = SpyReport::Noticed};
    report.target.name = "Grumbold";
    EXPECT_EQ(getSpyTitle(report, "Merrit"), getSpyTitle(report, ""));
    report.type = SpyReport::Seen;
    EXPECT_NE(getSpyTitle(report, "Merrit"), getSpyTitle(report, ""));
}

TEST_F(MailTest, AScoutedMarchOfALeagueNamesWhoWasSeenToo)
{
    SpyReport report{.detect_type = SpyReport::LeagueFight, .fightLeague = "SPN", .fightName = "Spoons"};
    report.target.name = "Grumbold";
    EXPECT_EQ(getSpyTarget(report).name, "Grumbold");
    EXPECT_NE(getSpyTitle(report).find("Spoons"), std::string::npos);
}

TEST_F(MailTest, AListOfMailsThatIsCutShortAsksForNone)
{
    server.sent();
    server.push(CMSG_MAILBOX_MAIL_IDS{.mails = {{0, 0}, {0, 0}}});
    run(1);
    EXPECT_EQ(server.sent(), "");
}

TEST_F(MailTest, ASharedReportIsNamedByItsLine)
{
    const struct {
        const char *share, *title;
    } cases[] = {
        {R"({"mail_type":21,"detect_type":0,"detect_report_type":1,"name":"Pike","league_name":"SPN"})",
         "mail_type_share_21_1(tid_chat_main_clanname(SPN)Pike)"},
        {R"({"mail_type":21,"detect_type":0,"detect_report_type":2,"name":"Pike"})",
         "mail_type_share_21_2(Pike)"},
        {R"({"mail_type":21,"detect_type":6,"name":"Pike"})", ""},
        {R"({"mail_type":22,"battle_report_type":1,"name":"Pike","victory":true})",
         "mail_type_share_22_1(Pike)"},
        {R"({"mail_type":22,"battle_report_type":8,"name":"3","serverId":1})",
         "mail_type_share_22_8(1, w_knight_1)"},
        {R"({"mail_type":22,"battle_report_type":6,"defender_name":"4","name":"Pike","league_name":"SPN"})",
         "mail_type_share_22_6(SPN, 4)"},
        {R"({"mail_type":22,"battle_report_type":6,"defender_name":"","name":"Pike","league_name":"SPN"})",
         "mail_type_share_22_6(SPN, tid_chat_main_clanname(SPN)Pike)"},
        {R"({"mail_type":31})", ""},
        {R"([1,2])", ""},
    };
    for (const auto& c : cases)
        EXPECT_EQ(getSharedMailTitle(parseJson(c.share)), c.title) << c.share;
}

TEST_F(MailTest, KnightsAreCalledAfterWhoLeadsThem)
{
    memoryFiles()["xml/activity_knight_monster.xml"] =
        R"(<forces><Force MonsterID="31" Power="9" effects="" MonsterType_1="2" Monster1="" MonsterType_2="1"/></forces>)";
    const SBattleSide force = getBattleSides({.type = 8, .attack_side = {.name = "31"}}).attacker;
    EXPECT_EQ(force.name, "w_knight_2");
    EXPECT_EQ(force.picture, "people/merchant.png");
    BattleDetailReport report{.type = 108};
    report.summary.attackers = {{.name = "2"}, {.name = "2,31"}, {.name = "8,31"}}; // man by man
    const Rounds round = makeRounds(report);
    EXPECT_EQ(round.attackers[0].name, "w_knight_2");
    EXPECT_EQ(round.attackers[1].name, "w_knight_1") << "the second troop of the force";
    EXPECT_EQ(round.attackers[1].picture, "people/enemy_lord.png");
    EXPECT_EQ(round.attackers[2].name, "");
}

TEST_F(MailTest, ADominionIsNamedWithALeagueOnlyInAFightWithComputers)
{
    const std::string name = tr(CDominionConfig::singleton().getConfig(1)->TID);
    ASSERT_TRUE(CDominionNpcConfig::singleton().getinfo(1)) << "a league with the dominion's number";
    const auto target = [](uint32_t server) {
        const BattleReport report{
            .type = 5, .defend_side = {.server_id = server, .leguage = "SPN", .object_type = 1}};
        return getBattleTarget(report, getBattleSides(report));
    };
    const int own = GetMainPlayer()->getServerId();
    EXPECT_EQ(target(1), tr("ui_mail_battle_obj_def", own, name));
    EXPECT_EQ(target(1'000'000), "ui_mail_battle_obj_pve_def " + getNameWithLeague("SPN", name));
}

TEST_F(MailTest, WhoIsNoPlayerHasNoKingdom)
{
    const int own = GetMainPlayer()->getServerId();
    const struct {
        int type;
        std::string line;
    } cases[] = {
        {1, tr("ui_mail_battle_obj_def", own, "Wolf")}, {2, tr("ui_mail_battle_obj_attack", own, "Fox")},
        {8, "ui_mail_battle_obj_attack_npc()"},         {11, "ui_mail_battle_obj_pve_def Wolf"},
        {17, "ui_mail_battle_obj_pve_def Wolf"},        {19, "ui_mail_battle_obj_pve_def Wolf"},
        {21, "ui_mail_battle_obj_pve_def Wolf"},        {23, "mail_type_22_23(Wolf)"},
    };
    for (const auto& c : cases) {
        const BattleReport report{
            .type = c.type, .attack_side = {.name = "Fox"}, .defend_side = {.name = "Wolf"}};
        EXPECT_EQ(getBattleTarget(report, getBattleSides(report)), c.line) << c.type;
    }
}

TEST_F(MailTest, WhoFellAtOnceLearnsNothingOfTheOthers)
{
    BattleReport report{
        .type = 1, .attack_side = {.amount = 500, .kill = 49}, .defend_side = {.amount = 1000}};
    EXPECT_TRUE(isAllDied(report));
    report.attack_side.kill = 50;
    EXPECT_FALSE(isAllDied(report));
    report.type = 2;
    report.attack_side.kill = 0;
    EXPECT_FALSE(isAllDied(report));
}

TEST_F(MailTest, OnlyFightsOfTroopsSayThatNobodyWasLeft)
{
    const auto count = [](int type) {
        const CMail mail = mailOf(
            kMailBattle,
            R"({"victory":true,"attack_side":{"kill":9,"survival":5},"defend_side":{"player_id":7},"type":)" +
                std::to_string(type) + '}');
        return std::ranges::count(
            getBattleNotes(mail, getBattleSides(*mail.getBattleReport())), "mail_battlefield_fight_des1");
    };
    for (const auto& [type, told] : {std::pair(1, 1), {3, 1}, {35, 1}, {5, 0}, {9, 0}, {7, 0}, {15, 0}})
        EXPECT_EQ(count(type), told) << type;
}

TEST_F(MailTest, AStagesStarsAreNoWounded)
{
    const CMail stage = mailOf(kMailBattle, R"({"type":17,"victory":true,"protect_injured":3})");
    EXPECT_EQ(getBattleNotes(stage, getBattleSides(*stage.getBattleReport())), std::vector<std::string>());
}

TEST_F(MailTest, WhatWasTakenFromThePlayerIsALoss)
{
    CMail mail = mailOf(kMailBattle, R"({"type":2,"resource":[{"key":3,"value":500},{"key":4,"value":0}]})");
    mail.info.accessory = {{1, 3, 20}, {2, 10001, 2}};
    const auto booty = getBattleBooty(mail);
    ASSERT_EQ(booty.size(), 2u);
    EXPECT_EQ(booty[0].value, -480);
    EXPECT_EQ(booty[1].key, 10001);
}

TEST_F(MailTest, TheOwnTroopsStandFirstInTheDetailedReport)
{
    BattleDetailReport report;
    ASSERT_TRUE(report.parse(personal(kTroops, GetMainPlayer()->getQoxID(), "Merrit", 0)));
    std::swap(report.summary.attackers[0], report.summary.attackers[1]);
    // nobody: last, however he fought
    report.summary.attackers.push_back({.armys = {{.id = 1001, .kill = 5000}}});
    const Rounds round = makeRounds(report);
    ASSERT_EQ(round.attackers.size(), 3u);
    EXPECT_TRUE(round.attackers[0].isSelf);
    EXPECT_TRUE(round.attackers[2].isNpc);
    EXPECT_TRUE(round.attackers[2].isBest && round.attackers[2].items[0].isBest);
    EXPECT_EQ(round.defenders[0].items.back().kind, RoundItemInfo::Tower);
    EXPECT_EQ(sumByKind(round.attackers).at(4).lost, 120);
}

TEST_F(MailTest, InvadersWithoutANameHaveTheirTables)
{
    BattleDetailReport report{.type = 104};
    report.summary.defenders = {{.id = 1}, {.id = 99}};
    const Rounds round = makeRounds(report);
    EXPECT_EQ(round.defenders[0].name, "monster_ui_attack_name_lv(w_invader_1, 1)");
    EXPECT_EQ(round.defenders[1].name, "mail_battlefield_npc");
    EXPECT_TRUE(round.defenders[0].isNpc);
}

TEST_F(MailTest, AtAStageNobodyIsHiddenByWhatElseWasLost)
{
    BattleDetailReport report{.type = 5};
    BattlePlayer player{.name = "Merrit", .armys = {{.hero_id = 3, .id = 1001}}, .other = {.kill = 9}};
    report.summary.attackers = {player};
    player.armys = {{.hero_id = 30012, .id = 1001}, {.hero_id = 30000, .id = 1002}};
    report.summary.defenders = {player};
    const Rounds round = makeRounds(report);
    EXPECT_EQ(round.attackers[0].items.back().kind, RoundItemInfo::Other);
    EXPECT_FALSE(round.attackers[0].hasUnknownTroops());
    const auto& heroes = round.defenders[0].items; // the higher soldiers first
    EXPECT_EQ(std::pair(heroes[0].hero, heroes[0].face), std::pair(30000, 0));
    EXPECT_EQ(std::pair(heroes[1].hero, heroes[1].face), std::pair(3, 12));
    EXPECT_EQ(round.defenders[0].picture, "people/enemy_lord.png");
    report.type = 6;
    report.defend_side.head = 100;
    EXPECT_EQ(makeRounds(report).defenders[0].picture, "city/farm.png") << "a village";
    report.type = 1;
    EXPECT_EQ(makeRounds(report).defenders[0].items[1].hero, 30012) << "a player's has no other";
}

TEST_F(MailTest, ScoutsTellOfTrapsOnlyWhatTheySaw)
{
    const std::pair<const char*, int> cases[] = {
        {R"({"trap":[]})", -1},
        {R"({"trap":[],"trap_amount":9})", 0},
        {R"({"trap":[{"id":0,"count":9}],"trap_amount":9})", -1},
        {R"({"trap":[{"id":1,"count":9}]})", 1}};
    for (const auto& [walls, rows] : cases) {
        const CMail mail = mailOf(kMailSpy, std::string(R"({"type":1,"defence":)") + walls + '}');
        const auto& traps = mail.get<SpyReport>()->traps;
        EXPECT_EQ(traps ? int(traps->counts.size()) : -1, rows) << walls;
    }
}

TEST_F(MailTest, WhatElseAMarchGatheredIsAnItemUnlessItIsAnAttribute)
{
    const CMail mail = mailOf(
        kMailResource,
        R"({"drop":[{"nType":0,"nItemID":10001,"nCount":2},{"nType":1,"nItemID":4,"nCount":9}]})");
    const auto& drop = mail.get<ResourceReport>()->drop;
    ASSERT_EQ(drop.size(), 2u);
    EXPECT_EQ(drop[0].nType, ReportDrop::Item);
    EXPECT_EQ(drop[1].nType, ReportDrop::Attribute);
}

TEST_F(MailTest, EveryReportSurvivesNonsense)
{
    const char* bodies[] = {
        "",
        "[]",
        "7",
        "{}",
        R"({"drop":{"x":1},"nHp":-5,"resource":"no","vecCannon":[[]]})",
        "{\"a\":",
        R"({"defence_heros":3,"defence":[1],"target":[],"marchinfo":7,"heros":[null]})"};
    for (const int type :
         {kMailSystem, kMailSpy, kMailBattle, kMailMonster, kMailBoss, kMailResource, kMailArena, kMailCannon,
          kMailNotice})
        for (const char* body : bodies)
            getMailTitle(mailOf(type, body)); // nothing falls over
}
