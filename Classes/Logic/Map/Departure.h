#pragma once

// For whoever sends troops away: the player hears of it when the server says nothing.
void awaitDeparture();
