#pragma once
#include "Net/SentRequests.h"

#include <memory>
#include <string>

// Where the player asked the server for something that opens a screen or leads him away.
class AskedFrom : public std::enable_shared_from_this<AskedFrom> {
public:
    void begin();
    bool endThere(); // false: he looks at something else by now, or writes

private:
    bool m_isAwaited = false;
    std::string m_place;
};

// For an opener: shows what the player has asked for with one of these requests, unless he has left where he did.
//   open.listen(favorites().listCame, whileThere<CMSG_FAVORITE_INFO_REQUEST>([] { showUniqueDialog<CFavoriteUI>(); }));
template <class... Requests, class Show>
auto whileThere(Show show)
{
    const auto asked = std::make_shared<AskedFrom>();
    ((SentRequests::singleton().listeners[Requests{}.id] = [asked] { asked->begin(); }), ...);
    return [asked, show](const auto&... answer) {
        if (asked->endThere()) show(answer...);
    };
}
