#pragma once
#include "Base/SSTimer.h"

#include <list>

// Tells a success by what proves it: the value stands, the march exists, the number has risen. A message may answer another
// wish, or somebody else's. It is asked after each message, for as long as an answer is waited for; several at once don't
// disturb each other. What doesn't hold by then, or before the line breaks, is `unproven`: nothing is told.
//   if (requestKingdomBanner(banner)) whenProven([=] { return ownBanner() == banner; }, [] { showTip({"new_banner"}); });
void whenProven(std::function<bool()> proof, std::function<void()> tell, std::function<void()> unproven = {});

// The proof of what adds to a number, such as that of the marches to a place.
template <class F>
std::function<bool()> risen(F count)
{
    return [count, before = count()] { return count() > before; };
}

// For `MessageSubject` and `Taps`.
class Proofs final : public Single<Proofs> {
public:
    struct Awaited {
        std::function<bool()> proof;
        std::function<void()> tell, unproven;
        DelayCallerPtr end = {};
    };
    void await(Awaited success);
    void ask();
    size_t count() const { return m_all.size(); }
    void keep(size_t count); // the first ones
    void lineBroke();

private:
    friend Single<Proofs>;
    Proofs() { SSTimer::singleton(); } // made first, so it ends last
    std::list<Awaited> m_all;
};
