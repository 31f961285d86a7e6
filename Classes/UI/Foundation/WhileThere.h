#pragma once
#include "Net/SentRequests.h"

#include <memory>
#include <string>

// The screen where the player asked the server for something that opens another one.
class AskedFrom : public std::enable_shared_from_this<AskedFrom> {
public:
    void begin();
    bool endThere(); // false: he has left it. The city and the map are everywhere

private:
    bool m_isAwaited = false;
    std::string m_screen;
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
