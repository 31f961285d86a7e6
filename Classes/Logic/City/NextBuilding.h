#pragma once

// Where an idle builder should work next. Kind 0: nowhere. Position 0: one of that kind is to be built.
struct NextWork {
    int kind = 0, position = 0;
    bool operator==(const NextWork&) const = default;
};

// The first builder works for the castle's next level, the second one for everything else; neither waits for what the
// other one is working on while there is something else to do.
NextWork findNextBuilding(int builder);
