#pragma once
#include "Tests/Directories.h"
#include "Tests/Logic/Road.h"

// The sample game and its local server, which has to do what the screens promise.
class AtHome : public Road {
protected:
    AtHome()
    {
        Files::singleton().setResourceRoots({kSampleDir, kSampleDir + "resource/"});
        login();
    }
};
