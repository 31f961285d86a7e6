#include "UI/Foundation/AskServer.h"

#include "Engine/App/Scheduler.h"
#include "Logic/CGameLogic.h"
#include "Net/Taps.h"
#include "Protocol/Account/SystemMsg.h"

static constexpr char kAgain[] = "ask again";
static bool s_isRepeated = false;

static void awaitAnswer(Node& screen)
{
    const int64_t askedMs = SSTimer::getTimeCountMS();
    MessageSubject::singleton().send(CMSG_KEEP_LIVE_TEST{.clientTimeMs = uint64_t(askedMs)});
    Scheduler::singleton().schedule(screen, kAgain, {}, [=, &screen](float) {
        const bool hasCome = !Taps::singleton().isAwaited(askedMs); // the echo comes behind it
        if (hasCome || SSTimer::getTimeCountMS() - askedMs >= SSTimer::kPatienceMs)
            Scheduler::singleton().unschedule(&screen, kAgain);
    });
}

void askServer(Node& screen, std::function<void()> ask)
{
    Taps::singleton().aside(ask);
    const auto isDue = std::make_shared<bool>(false);
    const auto noteLogin = [isDue, &screen] {
        if (!Scheduler::singleton().isScheduled(&screen, "ask")) return; // it has just gone
        *isDue = true;
        Scheduler::singleton().schedule(screen, kAgain, {}, [](float) {}); // from now on
    };
    const auto login =
        std::make_shared<Connection>(CGameLogic::singleton().userInfoComplete.connect(noteLogin));
    Scheduler::singleton().schedule(screen, "ask", {}, [=, &screen](float) {
        if (!login || !std::exchange(*isDue, false)) return;
        s_isRepeated = true;
        ask();
        s_isRepeated = false;
        awaitAnswer(screen);
    });
}

bool isRepeatedAsk()
{
    return s_isRepeated;
}

bool isAskingAgain(const Node& screen)
{
    return Scheduler::singleton().isScheduled(&screen, kAgain);
}
