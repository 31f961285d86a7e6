#pragma once
#include <concepts>
#include <functional>

// What a question is about, and whether it still is so. It is asked each second while the question is open, and once more
// when the player answers: what no longer stands closes the question unanswered. So nobody throws away what he finished
// meanwhile, or pays for what is over. Who asks names it, or says why nothing can come between:
//   .stands = [task] { return mobilization().getOwnTask() == task; }
//   .stands = unchanged([] { return prison().ransom(); })
//   .stands = Stands::Leads
class Stands {
public:
    enum Always {
        IsRead, // the box only tells something
        Leads,  // its answer opens a screen or another question, which look for themselves
        Lasts,  // what it is about can't end, or is right at any time
    };
    Stands(Always) {} // NOLINT: it reads as a word
    template <std::predicate F>
    Stands(F holds) : m_holds(std::move(holds)) // NOLINT
    {
    }
    bool isFollowed() const { return bool(m_holds); }
    bool operator()() const { return !m_holds || m_holds(); }

private:
    std::function<bool()> m_holds;
};

// As long as an answer is the one that the player saw: a price, a state, who is there.
template <class F>
Stands unchanged(F ask)
{
    return [ask, before = ask()] { return ask() == before; };
}
