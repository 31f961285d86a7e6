/*
 * Keeps the lord's pieces, what he wears, his saved suits and the work on the anvil, and answers
 * the client's requests about them. Each piece is stored once under its id, while slots and suits
 * only name ids. The forge has room for one job: begin() writes it, finish() turns it into a
 * piece, and cancelling empties it. Gems and materials go in and out of the bag through
 * addItems(), with a negative count for what is taken.
 */
#include "LocalServer/Bag.h"
#include "Protocol/LordEquipMsg.h"

namespace {
struct Pieces {
    std::map<int32_t, LordEquipBase> own = {{1, {1, 102, {10601}}}, {2, {2, 201}}, {3, {3, 301}},
                                            {4, {4, 401}},          {5, {5, 501}}, {6, {6, 601}},
                                            {7, {7, 101}}};
    std::map<uint8_t, int32_t> worn = {{1, 1}, {2, 2}, {5, 5}}; // by slot
    std::vector<LordEquipPackageInfo> suits = {{1, "Sunday", {1, 2, 0, 0, 5}}};
    // State 4 is also what finish() leaves behind; begin() sets 1.
    CMSG_LORD_EQUIP_MERGE_SYN forge{.state = 4};
};
} // namespace

static Responder lordEquip([](LocalServer& server) {
    auto& own = server.data<Pieces>("LordEquip");
    const auto finish = [&] { // the piece on the anvil: a new one, or the old one improved
        auto& forge = own.forge;
        // An id of 0 asks for a new piece, which gets the highest id plus one: 8 after pieces 1 to
        // 7, or 1 if he has none.
        if (!forge.equipId) forge.equipId = own.own.empty() ? 1 : own.own.rbegin()->first + 1;
        own.own[forge.equipId].equipId = forge.equipId;
        // Only the two ids are written, so an improved piece keeps its gems.
        own.own[forge.equipId].configId = forge.configId;
        forge.state = 4;
        forge.endTime = 0;
        server.push(forge);
        // Cleared only after the push, from which the client learns the id of the piece.
        forge.equipId = 0;
    };
    const auto begin = [&](auto& request) {
        // The piece itself isn't touched until finish(), so a cancelled job leaves it as it was.
        own.forge = {.state = 1, .equipId = request.usedEquipId, .configId = request.configId};
        own.forge.endTime = server.endOfWork();
    };
    const auto tell = [&] {
        CMSG_LORD_EQUIP_SYN all{.suits = own.suits};
        // Works on a copy, as extract() takes the worn pieces out and leaves those in store. An id
        // in a slot without a piece behind it gives an empty node and is passed over.
        auto stored = own.own;
        for (const auto& [slot, id] : own.worn)
            if (const auto piece = stored.extract(id)) all.worn.push_back({piece.mapped(), slot});
        for (const auto& [id, piece] : stored)
            all.stored.push_back(piece);
        server.push(all);
    };
    server.onEnter([&, tell] {
        tell();
        server.push(own.forge);
    });
    server.on<CMSG_LORD_EQUIP_PUT>([&](auto& request) {
        // Takes the piece out of the slot it was in, so that it is never worn twice. Then the
        // wanted slot is emptied, and an equipId of 0 leaves it so.
        std::erase_if(own.worn, [&](auto& worn) { return worn.second == request.equipId; });
        own.worn.erase(request.slot);
        if (request.equipId) own.worn[request.slot] = request.equipId;
        server.push(CMSG_LORD_EQUIP_PUT_RETURN{.equipId = request.equipId, .slot = request.slot});
    });
    server.on<CMSG_LORD_GEM_PUT>([&](auto& request) {
        // The mask keeps the socket between 0 and 3. The gem that was there goes back to the bag,
        // and a gemId of 0 only takes it out.
        const int32_t out =
            std::exchange(own.own[request.equipId].gems.at(request.socket & 3), request.gemId);
        if (out) addItems(server, out, 1);
        if (request.gemId) addItems(server, request.gemId, -1);
        server.push(CMSG_LORD_GEM_PUT_RETURN{
            .equipId = request.equipId, .socket = request.socket, .gemId = request.gemId});
    });
    server.on<CMSG_LORD_EQUIP_NORMAL_MERGE>([&, begin](auto& request) {
        begin(request);
        server.push(own.forge);
    });
    server.on<CMSG_LORD_EQUIP_GOLD_MERGE>([begin, finish](auto& request) {
        begin(request);
        finish();
    });
    server.on<CMSG_LORD_EQUIP_GOLD_SPEED_MERGE>([finish](auto&) { finish(); });
    server.on<CMSG_LORD_EQUIP_COMPLETE_MERGE>([finish](auto&) { finish(); });
    server.on<CMSG_LORD_EQUIP_ITEM_SPEED_MERGE>([&](auto& request) {
        addItems(server, request.itemId, -request.count);
        // One item saves 30 seconds, so four bring the end 120 seconds nearer.
        own.forge.endTime -= 30 * request.count;
        server.push(own.forge);
    });
    server.on<CMSG_LORD_EQUIP_CANCEL_MERGE>([&](auto&) {
        own.forge = {};
        server.push(own.forge);
    });
    server.on<CMSG_LORD_EQUIP_DECOMPOSE>([&](auto& request) {
        own.own.erase(request.equipId);
        addItems(server, 10602, 1);
        server.push(CMSG_LORD_EQUIP_DECOMPOSE_RETURN{.equipId = request.equipId, .items = {{10602, 1}}});
    });
    server.on<CMSG_LORD_MATERIAL_MERGE>([&](auto& request) { // four give one of the next quality
        addItems(server, request.itemId, request.count);
        // The request names the result, and the lower quality has an id smaller by 2: three of
        // item N use up twelve of item N - 2.
        addItems(server, request.itemId - 2, -4 * request.count);
        server.push(CMSG_LORD_MATERIAL_MERGE_RETURN{.itemId = request.itemId, .count = request.count});
    });
    server.on<CMSG_LORD_GEM_MERGE>([&](auto& request) {
        addItems(server, request.itemId, request.count);
        addItems(server, request.itemId - 2, -4 * request.count);
        server.push(CMSG_LORD_GEM_MERGE_RETURN{.itemId = request.itemId, .count = request.count});
    });
    server.on<CMSG_LORD_PACKAGE_ADD>([&](auto& request) {
        own.suits.push_back({request.index, request.name});
        server.push(CMSG_LORD_PACKAGE_ADD_RETURN{.index = request.index, .name = request.name});
    });
    server.on<CMSG_LORD_PACKAGE_SET>([&, tell](auto& request) {
        // An index beyond the list changes nothing, but the client is still sent the whole state.
        if (request.suit.index < own.suits.size()) own.suits[request.suit.index] = request.suit;
        tell();
    });
    server.on<CMSG_LORD_PACKAGE_USE>([&](auto& request) {
        if (request.index >= own.suits.size()) return;
        // Cleared first, so slots for which the suit has a 0 end up bare instead of keeping their
        // old piece.
        own.worn.clear();
        const auto& places = own.suits[request.index].equipIds;
        for (size_t slot = 0; slot < places.size(); ++slot)
            if (places[slot]) own.worn[uint8_t(slot)] = places[slot];
        server.push(CMSG_LORD_PACKAGE_USE_RETURN{.index = request.index});
    });
});
