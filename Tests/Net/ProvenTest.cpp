#include "Net/Proven.h"

#include "Net/Taps.h"
#include "Protocol/City/ScienceMsg.h"
#include "Protocol/Map/DominionMsg.h"
#include "Tests/World.h"

namespace {

class Proven : public World {
protected:
    Proven()
    {
        MessageSubject::singleton().registerListener<CMSG_SCIENCE_INFO>(this, [](auto&) {});
    }
    void expect(const std::string& name, int number)
    {
        whenProven(
            [=, this] { return value == number; }, [=, this] { told += name + ' '; },
            [=, this] { told += "no " + name + ' '; });
    }
    void hear(int number)
    {
        value = number;
        server.push(CMSG_SCIENCE_INFO{});
        run();
    }
    int value = 0;
    std::string told;
};

} // namespace

TEST_F(Proven, SuccessIsToldOnceByWhatProvesIt)
{
    expect("first", 1);
    expect("second", 2);
    hear(0); // an answer to something else
    EXPECT_EQ(told, "");
    hear(2);
    hear(1);
    hear(2);
    run(60);
    EXPECT_EQ(told, "second first ");
}

TEST_F(Proven, WhatIsTooLateOrLostWithTheLineIsNot)
{
    expect("late", 1);
    run(9);
    hear(1);
    expect("lost", 2);
    MessageSubject::singleton().disconnect();
    server.accept();
    hear(2);
    EXPECT_EQ(told, "no late no lost ");
}

TEST_F(Proven, WhoTapsAgainBeforeTheAnswerIsToldOnce)
{
    const auto discard = [this] {
        MessageSubject::singleton().send(CMSG_DOMINION_DISCARD{.dominionId = 7});
        expect("gone", 1);
    };
    for (int i = 0; i < 2; ++i)
        Taps::singleton().during(discard, this);
    hear(1);
    EXPECT_EQ(told, "gone ");
}

TEST_F(Proven, WhatItTellsMayBeginAnother)
{
    whenProven([this] { return value == 1; }, [this] { expect("next", 1); });
    hear(1);
    EXPECT_EQ(told, "");
    hear(1);
    EXPECT_EQ(told, "next ");
}

TEST_F(Proven, ANumberHasRisenSinceItWasAsked)
{
    value = 3;
    whenProven(risen([this] { return value; }), [this] { told += "more"; });
    for (const int number : {2, 3})
        hear(number);
    EXPECT_EQ(told, "");
    hear(4);
    EXPECT_EQ(told, "more");
}
