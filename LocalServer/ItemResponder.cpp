#include "LocalServer/Bag.h"
#include "Protocol/ItemMsg.h"

std::map<int32_t, int32_t> Bag::usual()
{
    std::map<int32_t, int32_t> items = {{10401, 6}, {10402, 15}, {10403, 3},  {10404, 9},
                                        {10405, 4}, {10406, 4},  {10407, 12}, {10408, 2},
                                        {10409, 4}, {10410, 4},  {10411, 12}};
    for (const auto& [first, last] : std::map<int32_t, int32_t>{
             {10001, 10010},
             {10101, 10105},
             {10201, 10202},
             {10301, 10304},
             {10311, 10312},
             {10420, 10420},
             {10501, 10502},
             {10601, 10604},
             {10701, 10702},
             {10901, 10901}})
        for (int32_t id = first; id <= last; ++id)
            items[id] = 5;
    return items;
}

void addItems(LocalServer& server, int32_t id, int32_t count)
{
    int32_t& has = server.data<Bag>("Item").counts[id];
    has = std::max(0, has + count);
    server.push(CMSG_ITEM_INFO{.items = {{{id, has}}}});
}

static Responder item([](LocalServer& server) {
    auto& own = server.data<Bag>("Item");
    const auto take = [&](int32_t id, int32_t count) { addItems(server, id, -count); };
    server.onEnter([&] {
        CMSG_ITEM_INFO all;
        for (const auto& [id, count] : own.counts)
            all.items.push_back({id, count});
        server.push(all);
    });
    server.on<CMSG_ITEM_USE>([&, take](auto& request) {
        take(request.itemId, request.count);
        server.push(CMSG_ITEM_USE_RESULT{.itemId = request.itemId});
        useSkinItem(server, int32_t(request.itemId));
    });
    server.on<CMSG_ITEM_USE_CHOOSE>([&, take](auto& request) {
        take(request.itemId, request.count);
        server.push(CMSG_ITEM_USE_RESULT{.itemId = request.itemId});
    });
    server.on<CMSG_ITEM_ADD_SOLDIER>([&, take](auto& request) {
        take(request.itemId, request.count);
        server.push(CMSG_ITEM_ADD_SOLDIER_SUC{
            .itemId = request.itemId, .soldierType = request.soldierType, .soldiers = request.count * 10});
    });
    server.on<CMSG_ITEM_SELL>([take](auto& request) {
        for (const auto& sold : request.items)
            take(sold.id, sold.value);
    });
});
