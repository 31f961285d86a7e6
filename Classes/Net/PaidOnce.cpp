#include "Net/PaidOnce.h"

#include "Base/SSTimer.h"
#include "Net/CMsg.h"
#include "Protocol/Account/LoginMsg.h"
#include "Protocol/Paid.h"

#include <algorithm>

bool PaidOnce::isAwaited(const unsigned char* frame, int length)
{
    const int64_t patienceMs = SSTimer::kPatienceMs + tripMs; // when nothing comes
    CMsg request;
    const auto* bytes = reinterpret_cast<const char*>(frame);
    const auto* paid = request.Create(bytes, uint16_t(length)) ? findPaid(request.id()) : nullptr;
    if (!paid) return false;
    const int64_t nowMs = SSTimer::getAwakeMS();
    std::erase_if(m_sent, [=](const Sent& sent) { return nowMs - sent.sinceMs >= patienceMs; });
    std::string text(bytes, size_t(length));
    if (std::ranges::count(m_sent, text, &Sent::frame)) return true;
    m_sent.push_back({std::move(text), paid->answer, nowMs});
    return false;
}

void PaidOnce::failed(const unsigned char* frame, int length)
{
    std::erase_if(
        m_sent, [text = std::string(reinterpret_cast<const char*>(frame), size_t(length))](const Sent& sent) {
            return sent.frame == text;
        });
}

void PaidOnce::answered(unsigned message)
{
    const bool isNewConnection = message == CMSG_QUICK_LOGIN_RETURN{}.id;
    if (isNewConnection || tellsWhyNot(message)) return forget();
    const auto first = std::ranges::find(m_sent, message, &Sent::answer);
    if (first != m_sent.end()) m_sent.erase(first);
    if (tellsWhatIsLeft(message)) std::erase_if(m_sent, [](const Sent& sent) { return !sent.answer; });
}
