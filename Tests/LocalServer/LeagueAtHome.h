#pragma once
#include "Base/LookUp.h"
#include "LocalServer/City/Barracks.h"
#include "LocalServer/Lord/Bag.h"
#include "LocalServer/Map/Travels.h"
#include "Tests/Directories.h"
#include "Tests/World.h"

// The sample game's player with his league, by the messages that his game sends.
class LeagueAtHome : public World {
protected:
    LeagueAtHome()
    {
        Files::singleton().setResourceRoots({kSampleDir, kSampleDir + "resource/"});
        enter();
    }
    template <class Request>
    void send(const Request& request, double seconds = 0)
    {
        MessageSubject::singleton().send(request);
        run(seconds);
    }
    int64_t has(int item) { return lookUp(server.data<Bag>("Item").counts, item, 0); }
    int64_t swordsmen() { return server.data<Soldiers>("Soldier").own[1002]; }
    Travels& travels = server.data<Travels>("Travels");
};
