#pragma once
class LocalServer;

// The list of the championship's levels that counts now: its seasons take turns with them.
int levelsOfSeason(LocalServer& server);
// Over the player's castle and armies until the season's end, as its levels have brought it; 0: none.
int bannerOfSeason(LocalServer& server);
