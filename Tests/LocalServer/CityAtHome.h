#pragma once
#include "Tests/Directories.h"
#include "Tests/World.h"

// The sample game's player in his city, by the messages that his game sends.
class CityAtHome : public World {
protected:
    CityAtHome()
    {
        Files::singleton().setResourceRoots({kSampleDir, kSampleDir + "resource/"});
        enter();
    }
    template <class Request>
    int64_t gainedBy(Request request, int attribute)
    {
        const int64_t before = server.has(attribute);
        MessageSubject::singleton().send(request);
        run();
        return server.has(attribute) - before;
    }
    static constexpr int kFood = 3, kWood = 4;
};
