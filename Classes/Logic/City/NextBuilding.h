#pragma once

// What an idle builder should do next: build one of this kind, or improve the best one. The first builder works for the
// castle's next level, the second one for everything else. 0: nothing is
// left to do, or the city has no castle.
int findNextBuilding(int builder);
