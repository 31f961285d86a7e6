#pragma once
#include "Base/Listening.h"
#include "Base/SSTimer.h"

#include <memory>
#include <set>

// Where the player was when he sent one of these requests. Its answer may be late, and whatever opens a screen, closes one
// or leads away does so only for who is still there.
class AskedFrom final : public std::enable_shared_from_this<AskedFrom>, Listening {
public:
    explicit AskedFrom(std::set<unsigned> requests);
    // For each answer. False: he looks at something else by now, or writes. What has come up by itself doesn't count: who
    // has touched nothing since he asked still waits. A question that went with the line is asked again for him.
    bool endThere();
    bool endUntouched(); // for what moves the map below his finger

private:
    void begin(const std::string& frame);
    bool isThere() const;
    void askAgain();
    int m_underWay = 0, m_sight = 0;
    int64_t m_askedMs = 0;
    std::string m_question; // the last one; empty: it was an order
    DelayCallerPtr m_again;
    unsigned m_turned = 0;
    bool m_isTouched = false;
};

template <class... Requests>
std::shared_ptr<AskedFrom> askedFrom()
{
    return std::make_shared<AskedFrom>(std::set<unsigned>{Requests{}.id...});
}

// For an opener: shows what the player has asked for with one of these requests, unless he has left where he did.
//   open.listen(favorites().listCame, whileThere<CMSG_FAVORITE_INFO_REQUEST>([] { showUniqueDialog<CFavoriteUI>(); }));
template <class... Requests, class Show>
auto whileThere(Show show)
{
    return [asked = askedFrom<Requests...>(), show](const auto&... answer) {
        if (asked->endThere()) show(answer...);
    };
}

// The same for what moves the map: who has touched it since looks at something else there.
template <class... Requests, class Move>
auto whileUntouched(Move move)
{
    return [asked = askedFrom<Requests...>(), move](const auto&... answer) {
        if (asked->endUntouched()) move(answer...);
    };
}
