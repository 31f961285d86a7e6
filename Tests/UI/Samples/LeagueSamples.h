#pragma once

void liveInLeague(); // as its deputy
