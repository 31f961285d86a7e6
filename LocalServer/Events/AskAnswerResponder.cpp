#include "Base/DateTime.h"
#include "Config/Xml/Quiz.h"
#include "LocalServer/Events/EventCalendar.h"
#include "LocalServer/Lord/Bag.h"
#include "Protocol/Events/AskAnswerMsg.h"

namespace {
struct Exam {
    int16_t passed = 1; // a bit for each day: whoever comes in the middle of his first quiz may go on with it
    int64_t begin = 0, questionBegin = 0;
    uint8_t state = 0, coins = 0, right = 0, wrong = 0;
    std::vector<int16_t> questions;
};
} // namespace

static Responder askAnswer([](LocalServer& server) {
    constexpr int kQuiz = 603;
    static constexpr int kTypes[] = {1, 1, 2, 2, 3}; // of exams, by day
    enum { kPassed = 0, kGoesOn = 1, kFailed = 2 };
    enum { kRunning = 1, kFinished = 2 };
    auto& own = server.data<Exam>("AskAnswer");
    const auto tell = [&] {
        server.push(CMSG_ASK_MODULE_INFO{
            .examFlags = own.passed,
            .examStartTime = own.begin,
            .questionTime = own.questionBegin,
            .examState = own.state,
            .coins = own.coins,
            .rightCount = own.right,
            .wrongCount = own.wrong,
            .questionIds = own.questions});
    };
    const auto today = [&] {
        return int(std::clamp<int64_t>((server.now() - periodOf(server, kQuiz).begin) / kDaySec, 0, 4));
    };
    onNewRound(server, kQuiz, [&] { own = {.passed = 0}; });
    server.onEnter([&, tell] {
        const EventPeriod period = periodOf(server, kQuiz);
        server.push(CMSG_SYNC_ASK_ANSWER_ACTION{
            .beginTime = period.begin,
            .endTime = period.end,
            .roundDuration = int32_t(5 * kDaySec),
            .roundInterval = int32_t(2 * kDaySec)});
        tell();
    });
    server.on<CMSG_ASK_MODULE_INFO_REQUEST>([tell](auto&) { tell(); });
    server.on<CMSG_ASK_MODULE_START_REQUEST>([&, tell](auto& request) {
        const int64_t today = server.now() - (server.now() - periodOf(server, kQuiz).begin) % kDaySec;
        if (!request.questionIds.empty() && own.begin < today) { // one each day
            own.begin = own.questionBegin = server.now();
            own.state = kRunning;
            own.right = own.wrong = 0;
            own.questions = request.questionIds;
        }
        tell();
    });
    server.on<CMSG_ASK_MODULE_ANSWER_REQUEST>([&, tell, today](auto& request) {
        const int type = kTypes[today()];
        const auto* rules = Question_rewardXml::singleton().getHeadByKey(type);
        const auto* question = rules
            ? Question_taskXml::singleton().getCellByKey(rules->questionID, request.questionId)
            : nullptr;
        if (!question || own.state != kRunning) return;
        if (request.questionId != own.questions[size_t(own.right + own.wrong)])
            return tell(); // it has been answered, and he has not heard of it
        ++(request.answer == question->right ? own.right : own.wrong);
        own.questionBegin = server.now();
        int16_t result = kGoesOn;
        if (size_t(own.right + own.wrong) >= own.questions.size()) {
            own.state = kFinished;
            result = own.right >= rules->needscore ? kPassed : kFailed;
            if (result == kPassed) own.passed = int16_t(own.passed | 1 << today());
            for (const auto* row : rules->getDataArr())
                if (row->score.size() >= 2 && row->score[0] <= own.right && own.right <= row->score[1])
                    addAll(server, row->reward);
        }
        server.push(CMSG_ASK_MODULE_ANSWER_RETURN{
            .questionId = request.questionId,
            .rightAnswer = int16_t(question->right),
            .answerTime = server.now(),
            .examState = result});
        tell();
    });
});
