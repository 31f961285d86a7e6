#include "Net/PaidOnce.h"

#include "Base/SSTimer.h"
#include "Net/MessageSubject.h"
#include "Net/SentOnce.h"
#include "Protocol/Account/LoginMsg.h"
#include "Protocol/Account/SystemMsg.h"
#include "Protocol/Codec.h"
#include "Protocol/FreeOrders.h"
#include "Protocol/Paid.h"

#include <algorithm>

static bool isFreeOrder(const std::string& wish)
{
    CMsg request;
    return request.Create(wish.data(), uint16_t(wish.size())) && isFreeOrder(request.id(), request.GetBuf());
}

bool PaidOnce::isAwaited(const unsigned char* frame, int length)
{
    constexpr int64_t kForgottenMs =
        60'000; // by then the server has heard it, or the connection is a new one
    const int64_t patienceMs = SSTimer::kPatienceMs + tripMs;
    CMsg request;
    const auto* bytes = reinterpret_cast<const char*>(frame);
    const bool isWhole = request.Create(bytes, uint16_t(length));
    const auto* paid = isWhole && !isFree(request.id(), request.GetBuf()) ? findPaid(request.id()) : nullptr;
    std::string wish = CMsgCodec::unsealed(frame, length);
    std::erase(m_lost, wish); // here it is again
    if (!paid) return false;
    const int64_t nowMs = SSTimer::getAwakeMS();
    std::erase_if(m_sent, [=](const Sent& sent) { return nowMs - sent.sinceMs >= kForgottenMs; });
    const auto before = std::ranges::find(m_sent, wish, &Sent::wish);
    if (before == m_sent.end()) {
        m_sent.push_back({std::move(wish), {bytes, size_t(length)}, paid->request, paid->answer, nowMs});
        changedMs = SSTimer::getTimeCountMS();
        return false;
    }
    if (nowMs - before->sinceMs >= patienceMs && !before->echoMs) {
        before->echoMs = SSTimer::getTimeCountMS();
        MessageSubject::singleton().send(CMSG_KEEP_LIVE_TEST{.clientTimeMs = uint64_t(*before->echoMs)});
    }
    return true;
}

bool PaidOnce::isAnyAwaited() const
{
    const int64_t nowMs = SSTimer::getAwakeMS();
    return std::ranges::any_of(
        m_sent, [=, this](const Sent& sent) { return nowMs - sent.sinceMs < SSTimer::kPatienceMs + tripMs; });
}

void PaidOnce::failed(const unsigned char* frame, int length)
{
    std::string wish = CMsgCodec::unsealed(frame, length);
    const bool isPaid = std::erase_if(m_sent, [&](const Sent& sent) { return sent.wish == wish; });
    if (isPaid || isFreeOrder(wish)) m_lost.push_back(std::move(wish));
}

void PaidOnce::lineBroke()
{
    for (Sent& sent : m_sent)
        m_lost.push_back(std::move(sent.wish));
    m_sent.clear();
    for (std::string& wish : SentOnce::takeUnheard())
        if (isFreeOrder(wish)) m_lost.push_back(std::move(wish));
}

void PaidOnce::sendAgain()
{
    std::vector<std::string> frames;
    std::erase_if(m_sent, [&](Sent& sent) {
        const bool isHeard = sent.echoMs && *sent.echoMs <= echoMs;
        if (isHeard) frames.push_back(std::move(sent.frame));
        return isHeard;
    });
    for (const std::string& frame : frames)
        MessageSubject::singleton().sendMsg(
            reinterpret_cast<const unsigned char*>(frame.data()), int(frame.size()));
}

void PaidOnce::answered(const CMsg& answer)
{
    const unsigned message = answer.id();
    if (CMSG_KEEP_LIVE_TEST echo; message == echo.id && getData(echo, answer.GetBuf())) {
        echoMs = int64_t(echo.clientTimeMs);
        return sendAgain();
    }
    if (message == CMSG_QUICK_LOGIN_RETURN{}.id) return lineBroke();
    if (tellsWhyNot(message)) return forget();
    const size_t awaited = m_sent.size();
    const auto first = std::ranges::find(m_sent, message, &Sent::answer);
    if (first != m_sent.end()) m_sent.erase(first);
    if (tellsWhatIsLeft(message)) std::erase_if(m_sent, [](const Sent& sent) { return !sent.answer; });
    if (m_sent.size() < awaited) changedMs = SSTimer::getTimeCountMS();
}
