#include "Engine/Core/Files.h"
#include "Logic/Bag/ItemManager.h"
#include "Logic/Child/ChildDataManager.h"
#include "Logic/PlayerUser.h"
#include "Logic/Wife/WifeDataManager.h"
#include "Logic/Wife/WifeTalk.h"
#include "Net/Taps.h"
#include "Tests/World.h"

namespace {
class Family : public World {
protected:
    Family()
    {
        memoryFiles()[Wife_appointmentXml::file] =
            "<r><L Dialogue_ID='11001' type='3'/><L Dialogue_ID='11002' type='1'/><L Dialogue_ID='11003' "
            "type='2'/>"
            "<L Dialogue_ID='11004' type='4'/><L Dialogue_ID='11101' type='1'/><L Dialogue_ID='11102' "
            "type='1'/>"
            "<L Dialogue_ID='11103' type='1'/><L Dialogue_ID='11104' type='1'/>"
            "<L Dialogue_ID='11105' type='5' Result='111'/></r>";
        memoryFiles()[Posterity_lvXml::file] = "<r><O Jazz='1'><L LV='1' Exp='50'/><L LV='2' Exp='100'/><L "
                                               "LV='3' Exp='150'/><L LV='4' Exp='200'/>"
                                               "<L LV='5'/></O></r>";
        memoryFiles()[Posterity_raiseXml::file] = "<r><S ID='4' EXP='40'/><S ID='9' EXP='90'/></r>";
        memoryFiles()[Posterity_libraryXml::file] =
            "<l><L LibraryID='1'><C PosterityID='1' Stunt1ID='1001' Stunt2Rreview='200102;200201;200101'/>"
            "<C PosterityID='2' Stunt1ID='1002' Stunt2Rreview='200102;200201;200101'/></L></l>";
        memoryFiles()[Wife_dialogueXml::file] = "<r><W ID='1'><Q Dialogue_ID='2'/></W></r>";
        enter();
        run();
        server.sent();
    }
    void goOn(WifeTalk& talk, int lines)
    {
        for (int line = 0; line < lines; ++line)
            talk.goOn(), run();
    }
    WifeDataManager& wives = WifeDataManager::singleton();
    ChildDataManager& children = ChildDataManager::singleton();
};

struct Heard : Listening { // a date, as its screen would hear it
    explicit Heard(WifeTalk& talk)
    {
        listen(talk.said, [this](const WifeTalk::Line& line) { last = line.Dialogue_ID; });
        listen(talk.asked, [this](const WifeTalk::Line& line) { last = line.Dialogue_ID; });
        listen(talk.ended, [this](int ending, bool isNew) { last = ending, wasNew = isNew; });
    }
    int last = 0;
    bool wasNew = false;
};
} // namespace

TEST_F(Family, ADateAsksTheServerOnlyWhereItDecides)
{
    WifeTalk talk(1, 11);
    Heard heard(talk);
    talk.begin();
    EXPECT_EQ(wives.getDateCountLeft(1), 3);
    talk.goOn();
    talk.goOn(); // too early: the answer is awaited
    run();
    talk.goOn();
    talk.goOn();
    EXPECT_EQ(heard.last, 11004);
    EXPECT_EQ(server.sent(), "CMSG_WIFE_DATE_ANSWER_REQUEST 1 11001 0 1 0");
    EXPECT_EQ(wives.getDateCountLeft(1), 2);
    talk.answer(1);
    run();
    for (int line = 0; line < 4; ++line)
        talk.goOn();
    run();
    EXPECT_EQ(heard.last, 111);
    EXPECT_TRUE(heard.wasNew);
    EXPECT_TRUE(wives.isGetDateEndByID(1, 111));
}

TEST_F(Family, ANewStartBreaksADateOffAndThePlayerHearsOfIt)
{
    const auto back = [this] {
        CGameLogic::singleton().loginLeft();
        return std::exchange(tips, {});
    };
    for (const bool leaves : {true, false}) {
        WifeTalk talk(1, 11);
        talk.begin();
        EXPECT_EQ(back(), std::vector<std::string>{}); // it has cost nothing yet
        talk.goOn();
        run();
        if (leaves) talk.leave();
    }
    EXPECT_EQ(back(), std::vector<std::string>{"wife_date_broken_off"});
    EXPECT_EQ(back(), std::vector<std::string>{});
}

TEST_F(Family, AnAnswerThatGotLostIsAskedForAgain)
{
    WifeTalk talk(1, 11);
    Heard heard(talk);
    talk.begin();
    server.once<CMSG_WIFE_DATE_ANSWER_REQUEST>([](auto&) {});
    talk.goOn();
    run();
    EXPECT_TRUE(talk.isWaiting());
    talk.askAgain();
    run();
    EXPECT_EQ(heard.last, 11002);
    EXPECT_EQ(wives.getDateCountLeft(1), 2); // paid once
}

TEST_F(Family, AnEndingIsNewThoughItsAnswerGotLost)
{
    WifeTalk talk(1, 11);
    Heard heard(talk);
    talk.begin();
    goOn(talk, 3);
    talk.answer(1);
    run();
    goOn(talk, 3);
    server.once(CMSG_WIFE_DATE_ANSWER_REQUEST{}.id, [&](const char* frame) {
        server.answerAsUsual(frame);
        MessageSubject::singleton().disconnect();
        server.accept();
    });
    int told = 0;
    listen(ItemManager::singleton().rewardsCame, [&](auto&) { ++told; });
    goOn(talk, 1);
    enter();
    run();
    EXPECT_EQ(told, 0) << "its end shows them";
    ASSERT_TRUE(wives.isGetDateEndByID(1, 111));
    talk.askAgain();
    run();
    EXPECT_EQ(heard.last, 111);
    EXPECT_TRUE(heard.wasNew);
}

TEST_F(Family, ANewConnectionHearsToWhichDateAnEndingBelongs)
{
    WifeTalk talk(1, 11);
    talk.begin();
    goOn(talk, 3);
    talk.answer(1);
    run();
    goOn(talk, 2);
    talk.askAgain(); // more lines follow here
    goOn(talk, 1);
    server.sent();
    talk.askAgain();
    EXPECT_EQ(server.sent(), "");
    talk.goOn();
    EXPECT_EQ(server.sent(), "CMSG_WIFE_DATE_ANSWER_REQUEST 1 11104 0 1 1");
}

TEST_F(Family, ADateGoesOnWhenTheServerHasSwallowedAQuestion)
{
    constexpr int kTooLongSec = 9;
    WifeTalk talk(1, 11);
    Heard heard(talk);
    talk.begin();
    const auto goOn = [&](int choice) {
        choice ? void(talk.answer(choice)) : talk.goOn();
        run();
    };
    for (const int choice : {0, 1}) {
        for (int line = 0; choice && line < 4; ++line)
            talk.goOn();
        const int before = heard.last;
        server.once<CMSG_WIFE_DATE_ANSWER_REQUEST>([](auto&) {});
        goOn(choice);
        goOn(choice); // too early
        EXPECT_EQ(heard.last, before);
        run(kTooLongSec);
        goOn(choice);
        EXPECT_EQ(heard.last, choice ? 11101 : 11002);
    }
    EXPECT_EQ(wives.getDateCountLeft(1), 2); // paid once
}

TEST_F(Family, AChildGrowsUpWithItsLastLevel)
{
    int told = 0;
    listen(
        children.studied, [&](const ChildStudyResult& result) { told += result.newLevel > result.oldLevel; });
    for (int i = 0; i < 40 && children.getChild(9001)->isGrowing(); ++i) {
        children.requestStudy(9001, 1);
        run();
    }
    EXPECT_EQ(told, 2);
    EXPECT_EQ(
        children.getChildCatalogueTabData(ChildDataManager::kYouths), (std::vector<uint64_t>{9002, 9001}));
    EXPECT_FALSE(children.hasFreeStudy(9001));
}

TEST_F(Family, WhatAStudyHasBroughtIsToldThoughItsAnswerWasLost)
{
    std::string told;
    listen(children.studied, [&](const ChildStudyResult& result) {
        told += std::to_string(result.experience) + " to level " + std::to_string(result.newLevel);
    });
    for (const bool isHeard : {false, true}) {
        if (!isHeard) server.once<CMSG_WIFE_CHILD_STUDY_GOLD_REQUEST>([](auto&) {});
        children.requestStudy(9001, 10);
        MessageSubject::singleton().disconnect();
        server.accept();
        enter();
        CGameLogic::singleton().userInfoComplete();
        EXPECT_EQ(told, isHeard ? "130 to level 4" : "");
    }
}

TEST_F(Family, EachBirthIsToldOnce)
{
    std::string told;
    listen(children.childBorn, [&](uint64_t child) { told += std::to_string(child); });
    CMSG_WIFE_SYNC_CHILD_INFO all;
    for (const uint64_t child : {7, 8})
        all.children[child].childId = child;
    server.push(CMSG_WIFE_CHILD_GET_NEW_RETURN{.child = all.children[7]});
    server.push(all);
    server.push(CMSG_WIFE_CHILD_GET_NEW_RETURN{.child = all.children[8]});
    run();
    EXPECT_EQ(told, "78");
}

TEST_F(Family, TheInnHearsWhenEverybodyGoesElsewhere)
{
    wives.requestWifeOffsetTime(0);
    run();
    int told = 0;
    listen(wives.wifeChanged, [&](int) { ++told; });
    for (int time = 0; time < 4; ++time) {
        const auto before = wives.getTimeOfDay();
        sleep(wives.getNextRefreshSceneTime() - 2);
        run(1);
        EXPECT_EQ(wives.getTimeOfDay(), before);
        told = 0;
        run(2);
        EXPECT_NE(wives.getTimeOfDay(), before);
        EXPECT_GT(told, 0);
    }
}

TEST_F(Family, TomorrowsPlanComesWithFreeGames)
{
    constexpr int kHoursEast = 0;
    wives.requestWifeOffsetTime(kHoursEast);
    wives.requestModifySchedule(1, WifeDataManager::kNoon, WifeDataManager::kLibrary);
    wives.requestPlay(1);
    run();
    EXPECT_EQ(wives.getSceneTypeByTime(WifeDataManager::kNoon, 1), WifeDataManager::kDiningRoom);
    server.once<CMSG_WIFE_REFRESH_SCHEDULE_REQUEST>([](auto&) {}); // it gets lost
    sleep(wives.getNextRefreshTime());
    run(0.5);
    EXPECT_EQ(wives.getSceneTypeByTime(WifeDataManager::kNoon, 1), WifeDataManager::kDiningRoom);
    run(2);
    EXPECT_EQ(wives.getSceneTypeByTime(WifeDataManager::kNoon, 1), WifeDataManager::kLibrary);
    EXPECT_TRUE(wives.getWifeInfoByID(1)->playCounts.empty());
}

TEST_F(Family, AGameThatTheServerCountedBeginsAfterABrokenConnection)
{
    std::string begun;
    listen(wives.gameStarted, [&](int wife) { begun += std::to_string(wife); });
    listen(wives.huntStarted, [&](int wife) { begun += "hunt" + std::to_string(wife); });
    const auto ask = [&](int game) { game ? wives.requestPlay(game) : wives.requestHunting(2); };
    for (const int game : {1, 0})
        for (const bool isHeard : {false, true}) {
            if (!isHeard)
                server.once(
                    game ? CMSG_WIFE_START_GAME_REQUEST{}.id : CMSG_WIFE_HUNTING_REQUEST{}.id, [](auto*) {});
            ask(game);
            MessageSubject::singleton().disconnect();
            server.accept();
            enter();
            CGameLogic::singleton().userInfoComplete();
            EXPECT_EQ(std::exchange(begun, {}), !isHeard ? "" : game ? "1" : "hunt2");
        }
}

TEST_F(Family, APaidGameWaitsOverANewStartUntilItIsPlayed)
{
    std::string begun;
    listen(wives.gameStarted, [&](int wife) { begun += std::to_string(wife); });
    wives.requestPlay(1);
    run();
    server.sent();
    for (const bool isPlayed : {false, true}) {
        if (isPlayed) wives.endPlay(1);
        begun.clear();
        wives.OnGameReloaded();
        enter();
        CGameLogic::singleton().loginLeft();
        EXPECT_EQ(begun, isPlayed ? "" : "1");
        wives.requestPlay(1);
        EXPECT_EQ(server.sent().empty(), !isPlayed);
    }
}

TEST_F(Family, AProposalWithoutALineIsMadeOnceItIsBack)
{
    Taps::singleton().lineBroke();
    Taps::singleton().during([this] { children.requestNewMarry(9002, {1002}); });
    server.sent();
    enter();
    EXPECT_EQ(server.sent().find("MARRY_NEW"), std::string::npos);
    EXPECT_TRUE(children.hasProposed(1002, 9002));
    Taps::singleton().lineIsBack();
    EXPECT_EQ(server.sent(), "CMSG_WIFE_CHILD_MARRY_NEW_REQUEST [ 1002 ] 9002");
}

TEST_F(Family, NothingIsTrainedTwiceWhileItsAnswerIsAwaited)
{
    server.delayMs = 4000;
    children.requestExercise(9002, 10);
    run(1);
    children.requestExercise(9002, 10);
    EXPECT_EQ(server.sent(), "CMSG_WIFE_CHILD_EXERCISE_REQUEST 9002 10");
    run(4);
    children.requestExercise(9002, 1);
    EXPECT_EQ(server.sent(), "CMSG_WIFE_CHILD_EXERCISE_REQUEST 9002 1");
}

TEST_F(Family, RestsAsLongAsWasSaidBeforeItsClockWasSet)
{
    constexpr int kHourSec = 3600, kHoursEast = 2;
    const struct {
        int hour, restHours; // there
    } clocks[] = {{7, 25}, {8, 48}, {23, 33}};
    for (const auto& clock : clocks) {
        SCOPED_TRACE(clock.hour);
        const int64_t now = SSTimer::getServerTime() + kHoursEast * kHourSec;
        run(double((clock.hour + 24) * kHourSec - now % (24 * kHourSec)));
        wives.requestWifeOffsetTime(kHoursEast);
        run();
        EXPECT_EQ(wives.getNextRefreshTime(), clock.restHours * kHourSec);
        run(clock.restHours * kHourSec - 60);
        EXPECT_TRUE(wives.getPlayGameLock());
        run(120);
        EXPECT_FALSE(wives.getPlayGameLock());
    }
}

TEST_F(Family, AQuestionIsToldWhenItsTimeHasCome)
{
    const int64_t now = SSTimer::getServerTime();
    constexpr int kUnknown = 99; // to the tables: nothing could be shown
    server.push(CMSG_WIFE_GET_RANDOM_DIALOGUE_RETURN{
        .offers = {{.wifeId = 1, .dialogs = {{kUnknown, 1}, {2, now + 60}}}}});
    run(59);
    int told = 0;
    listen(wives.wifeChanged, [&](int) { told = wives.getDailyDialogID(1); });
    EXPECT_EQ(wives.getDailyDialogID(1), 0);
    run(2);
    EXPECT_EQ(told, 2);
}

TEST_F(Family, AnswersAboutStrangersMakeNoWife)
{
    server.push(CMSG_WIFE_TOUCH_RETURN{.wifeId = 77, .impressionGain = 5, .impressionLevel = 2});
    run();
    EXPECT_FALSE(wives.getWifeInfoByID(77));
}

TEST_F(Family, DatesSpendWhatIsFreeFirst)
{
    static constexpr struct {
        int free, bought, dates, left;
    } kCases[] = {{3, 2, 1, 4}, {3, 2, 4, 1}, {1, 0, 5, 0}};
    for (const auto& c : kCases) {
        WifeInfo known{.wifeId = 1, .dateCountFree = c.free, .dateCountBought = c.bought};
        server.push(CMSG_SYNC_WIFE_INFO{.wives = {known}});
        run();
        wives.cutDateCount(1, c.dates);
        EXPECT_EQ(wives.getDateCountLeft(1), c.left) << c.free << '+' << c.bought << '-' << c.dates;
    }
}

TEST_F(Family, AnOverdueMarriageIsAskedForUntilItEnds)
{
    ChildInfo child{.childId = 9002, .identityStatus = ChildDataManager::kEngaged, .partnerChildName = "Ivy"};
    child.deadline = uint64_t(SSTimer::getServerTime() + 10);
    CMSG_WIFE_SYNC_CHILD_INFO all;
    all.children[9002] = child;
    server.push(all);
    for (int i = 0; i < 2; ++i) // both get lost
        server.once<CMSG_WIFE_CHILD_MARRY_TIMEOUT_REQUEST>([](auto&) {});
    run(9);
    EXPECT_EQ(server.sent(), "");
    run(3);
    EXPECT_EQ(
        server.sent(),
        "CMSG_WIFE_CHILD_MARRY_TIMEOUT_REQUEST 9002\nCMSG_WIFE_CHILD_MARRY_TIMEOUT_REQUEST 9002");
    server.push(CMSG_WIFE_CHILD_MARRY_TIMEOUT_RETURN{.childId = 9002});
    run(120);
    EXPECT_EQ(server.sent(), "");
    EXPECT_EQ(children.getChild(9002)->partnerChildName, "");
    EXPECT_EQ(children.getChild(9002)->identityStatus, uint32_t(ChildDataManager::kSingle));
}

TEST_F(Family, AnAcceptedProposalGoesWithTheAnswerOnly)
{
    const MarryRequestInfo ivy{
        .playerId = 7, .childId = 70, .childName = "Ivy", .officeLevel = 2, .expiryTime = 1ull << 40};
    server.push(CMSG_WIFE_CHILD_MARRY_LIST_RETURN{.proposals = {ivy}});
    run();
    server.once<CMSG_WIFE_CHILD_MARRY_ACCEPT_REQUEST>([&](auto& request) {
        EXPECT_TRUE(request.fromList);
        server.push(CMSG_WIFE_CHILD_MARRY_ACCEPT_RETURN{
            .firstPlayerId = 7,
            .firstChildId = 70,
            .secondPlayerId = request.ownPlayerId,
            .secondChildId = request.ownChildId,
            .partner = ivy});
    });
    children.requestAcceptMarry(9002, 7, 70, false);
    EXPECT_EQ(children.getMarryRequestList().size(), 1u);
    run();
    EXPECT_TRUE(children.getMarryRequestList().empty());
    EXPECT_EQ(children.getMarriageTaskStatus(9002), ChildDataManager::Task::Running);
    EXPECT_EQ(children.getChild(9002)->partnerChildName, "Ivy");
}

TEST_F(Family, TwoWhoMarryIntoOneFamilyKeepTheirPartnersApart)
{
    CMSG_WIFE_SYNC_CHILD_INFO all;
    for (const auto& [id, partner] : {std::pair(1, "Ivy"), std::pair(2, "Oak")})
        all.children[uint64_t(id)] = {
            .childId = uint64_t(id), .partnerPlayerId = 7, .partnerChildName = partner};
    server.push(all);
    run();
    server.once<CMSG_WIFE_CHILD_GET_NAME_REQUEST>([&](auto&) {
        server.push(CMSG_WIFE_CHILD_GET_NAME_RETURN{
            .newPartnerPlayerId = 7,
            .oldPartnerPlayerId = 7,
            .partnerPlayerName = "Nettle",
            .partnerChildName = "Ash"});
    });
    children.requestGetChildName(2);
    run();
    EXPECT_EQ(children.getChild(1)->partnerChildName, "Ivy");
    EXPECT_EQ(children.getChild(2)->partnerChildName, "Ash");
    EXPECT_EQ(children.getChild(1)->partnerPlayerName, "Nettle");
}

TEST_F(Family, TrainingNeverThrowsItsResultsAway)
{
    children.requestExercise(9002, 10);
    run();
    const auto* child = children.getChild(9002);
    ASSERT_EQ(child->trainingCandidates.size(), 10u);
    const int chosen = int(child->trainingCandidates[0]);
    EXPECT_NE(int(child->secondTalent), chosen);
    children.requestReplaceAttribute(9002, chosen);
    run();
    EXPECT_EQ(int(child->secondTalent), chosen);
    EXPECT_TRUE(child->trainingCandidates.empty());
}

TEST_F(Family, WhatTrainingMayBringIsKnownSinceBirth)
{
    server.push(CMSG_WIFE_CHILD_GET_NEW_RETURN{.child = {.childId = 5, .firstTalent = 100201}});
    run();
    EXPECT_EQ(children.getChildTrainBuffPreview(5).size(), 3u);
}
