#include "LocalServer/Map/MapLand.h"
#include "Protocol/Map/FavoriteMsg.h"

namespace {
struct Favorites {
    std::vector<FavoriteData> places = {
        {1, 652, 612, 2, "Grumbold's den"}, {1, 626, 634, 1, "Auntie Marrow"}};

    static Favorites ofNewPlayer() { return {.places = {}}; }
};
} // namespace

static Responder favorite([](LocalServer& server) {
    auto& own = server.data<Favorites>("Favorite");
    onMigration(server, [&](auto renumber) {
        for (FavoriteData& place : own.places)
            renumber(place.serverId);
    });
    const auto isAt = [](const auto& place) {
        return [&place](const FavoriteData& known) {
            return known.serverId == place.serverId && known.x == place.x && known.y == place.y;
        };
    };
    server.on<CMSG_FAVORITE_INFO_REQUEST>(
        [&](auto&) { server.push(CMSG_FAVORITE_INFO_RETURN{.favorites = own.places}); });
    server.on<CMSG_UPDATE_FAVORITE_REQUEST>([&, isAt](auto& request) {
        const auto known = std::ranges::find_if(own.places, isAt(request.favorite));
        if (known == own.places.end())
            own.places.push_back(request.favorite);
        else
            *known = request.favorite;
        server.push(CMSG_UPDATE_FAVORITE_RETURN{.favorite = request.favorite});
    });
    server.on<CMSG_DEL_FAVORITE_REQUEST>([&, isAt](auto& request) {
        std::erase_if(own.places, isAt(request));
        server.push(CMSG_DEL_FAVORITE_RETURN{.serverId = request.serverId, .x = request.x, .y = request.y});
    });
});
