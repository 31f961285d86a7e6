#pragma once
class LocalServer;

// The list of the championship's levels that counts now: its seasons take turns with them.
int levelsOfSeason(LocalServer& server);
