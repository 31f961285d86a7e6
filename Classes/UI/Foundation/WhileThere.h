#pragma once

// An answer may be late. Whatever opens a screen, closes one or leads away does so only for who still looks at what he saw
// when he tapped for it, or has touched nothing since; never for who writes.
bool isStillThere();

// For an opener: shows what the player has asked for, unless he has left where he did.
//   open.listen(favorites().listCame, whileThere([] { showUniqueDialog<CFavoriteUI>(); }));
template <class Show>
auto whileThere(Show show)
{
    return [show](const auto&... answer) {
        if (isStillThere()) show(answer...);
    };
}

// The same for what moves the map: who has touched it since looks at something else there.
bool isUntouched();
template <class Move>
auto whileUntouched(Move move)
{
    return [move](const auto&... answer) {
        if (isUntouched()) move(answer...);
    };
}
