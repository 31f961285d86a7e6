#pragma once

// While it lives, the system seems to look for the address of the host of this name.
class HangingHost {
public:
    static constexpr char kName[] = "hanging.test";
    HangingHost();
    ~HangingHost();
    static int countSearches(); // that go on
};
