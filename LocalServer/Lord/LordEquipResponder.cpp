/*
 * Runs the lord's equipment: the pieces owned, the places they are worn in, the suits and the work
 * on the anvil. One Pieces record holds it all and is shared by the request handlers and by the
 * sums of effects and power. Work goes from begin, which checks and takes the price, to finish,
 * which writes the piece into own. Paying gold at the start does both in one request, while other
 * work stays in forge until a later one. Places and suits hold piece numbers only, so readers look
 * each up in own and skip what is gone.
 */
#include "Config/Xml/Lord.h"
#include "LocalServer/City/City.h"
#include "LocalServer/Effects.h"
#include "LocalServer/Lord/Bag.h"
#include "LocalServer/Lord/Pieces.h"
#include "LocalServer/Power.h"

namespace {
struct Pieces {
    // Keyed by the piece's own number, which must equal the equipId inside. The second value is
    // the config row, and gems follow where there are any.
    std::map<int32_t, LordEquipBase> own = {{1, {1, 102, {10601}}}, {2, {2, 201}}, {3, {3, 301}},
                                            {4, {4, 401}},          {5, {5, 501}}, {6, {6, 601}},
                                            {7, {7, 101}},          {8, {8, 320}}, {9, {9, 421}}};
    std::map<uint8_t, int32_t> worn = {{0, 1}, {1, 2}, {4, 5}}; // by place, from 0
    // The numbers stand in order of place, with 0 for an empty one: this suit fills places 0, 1
    // and 4.
    std::vector<LordEquipPackageInfo> suits = {{0, "Sunday", {1, 2, 0, 0, 5}}};
    // State 4 is the idle anvil and state 1 a piece in work. A nonzero endTime is what marks it as
    // taken.
    CMSG_LORD_EQUIP_MERGE_SYN forge{.state = 4};
    int32_t newest = 9; // no later piece has its number, and so its place in a suit

    // forge and newest keep their defaults, so a new player's first piece gets number 10.
    static Pieces ofNewPlayer() { return {.own = {}, .worn = {}, .suits = {}}; }
};
constexpr int kLastStep = 20, kSmithy = 22; // a step, a building
} // namespace

static const Lord_equipXml::Cell* rowOf(int32_t config)
{
    return Lord_equipXml::singleton().getCellByKey(config);
}

// Effects and power both start from this list, so a piece that is owned but not worn counts for
// neither.
std::vector<LordEquipInfo> piecesWorn(LocalServer& server)
{
    auto& pieces = server.data<Pieces>("LordEquip");
    std::vector<LordEquipInfo> worn;
    for (const auto& [place, id] : pieces.worn)
        if (const LordEquipBase* piece = lookUp(pieces.own, id)) worn.push_back({*piece, place});
    return worn;
}

static const EffectSource s_pieceEffects([](LocalServer& server) {
    std::vector<int> effects;
    // The generic parameter lets one lambda take rows of both tables, pieces and gems. An id
    // without a row adds nothing.
    const auto add = [&effects](const auto* row) {
        if (row) effects.insert(effects.end(), row->effects.begin(), row->effects.end());
    };
    for (const LordEquipInfo& piece : piecesWorn(server)) {
        add(rowOf(piece.configId));
        for (const int32_t gem : piece.gems)
            add(Lord_gemXml::singleton().getCellByKey(gem));
    }
    return effects;
});

int64_t powerOfPieces(LocalServer& server)
{
    int64_t all = 0;
    const auto add = [&all](const auto* row) { all += row ? row->Power : 0; };
    for (const LordEquipInfo& piece : piecesWorn(server)) {
        add(rowOf(piece.configId));
        for (const int32_t gem : piece.gems)
            add(Lord_gemXml::singleton().getCellByKey(gem));
    }
    return all;
}
static const PowerSource s_pieces("Pieces", powerOfPieces);

static int64_t secondsOf(LocalServer& server, const Lord_equipXml::Cell& piece) // a good smithy is faster
{
    const auto* smithy =
        CBuildingFunctionConfig::singleton().getArmoryFunction(kSmithy, levelOf(cityOf(server), kSmithy));
    // accelerate is in ten-thousandths: a time of 1000 with 2500 gives 750 seconds. Multiplying in
    // 64 bits before dividing keeps the precision, and without a smithy row the full time stands.
    return piece.time * int64_t(10'000 - (smithy ? smithy->accelerate : 0)) / 10'000;
}

static ItemCount madeFrom(int32_t item) // what one of it is made from
{
    // Gems are looked up before materials, so one function serves both kinds. For any other item
    // the result is empty, and merge and split refuse it by its id.
    if (const auto* gem = Lord_gemXml::singleton().getCellByKey(item)) return gem->forging;
    const auto* material = Lord_materialXml::singleton().getCellByKey(item);
    return material ? material->forging : ItemCount{};
}

// What awakes is chance: he pays for the one that the smithy shows before.
static const Lord_equipXml::Cell* shownFor(const Lord_equipXml::Cell& made)
{
    // Takes the first row in table order that grows from the same piece, so the price does not
    // depend on which one chance picked. A piece at or below the last step is priced by its own
    // row.
    for (const auto* row : Lord_equipXml::singleton().getDataArr())
        if (made.equip_lv > kLastStep && row->consume_equip == made.consume_equip) return row;
    return &made;
}

static Responder lordEquip([](LocalServer& server) {
    auto& own = server.data<Pieces>("LordEquip");
    const auto finish = [&] { // the piece on the anvil: a new one, or the old one improved
        auto& forge = own.forge;
        if (!forge.configId) return;
        // Numbering goes on above the highest key in own, even if newest has fallen behind it. A
        // number used twice would overwrite a piece.
        if (!own.own.empty()) own.newest = std::max(own.newest, own.own.rbegin()->first);
        if (!forge.equipId) forge.equipId = ++own.newest;
        // An improved piece keeps its number, and with it its gems, its place and its suits; only
        // the config changes.
        own.own[forge.equipId].equipId = forge.equipId;
        own.own[forge.equipId].configId = forge.configId;
        forge.state = 4;
        forge.endTime = 0;
        // Sent while forge still names the piece, so the client learns what was made. The reset
        // has to come after it.
        server.push(forge);
        forge = {.state = 4};
    };
    // False: there is no such recipe, or the anvil is taken.
    const auto begin = [&](int32_t config, int32_t piece) {
        const auto* row = rowOf(config);
        // The anvil counts as taken until finish or a cancel clears endTime, even when the time
        // has run out. A piece of 0 means a new one, so only other numbers must be owned.
        if (!row || own.forge.endTime || (piece && !own.own.contains(piece))) return false;
        // A first awakening starts from the piece that the row consumes. If the piece is already
        // something else, its present row sets the price, through steel2 and forging2.
        const bool isAgain = piece && own.own[piece].configId != row->consume_equip; // awakened already
        const auto* price = isAgain ? rowOf(own.own[piece].configId) : shownFor(*row);
        const int steel = isAgain ? price->steel2 : price->steel;
        // Steel is only compared here, before takeAll removes any materials, and is charged once
        // both have succeeded. A refusal for lack of steel therefore costs nothing.
        if (server.has(kAttrSteel) < steel || !takeAll(server, isAgain ? price->forging2 : price->forging))
            return false;
        server.earn(kAttrSteel, -steel);
        own.forge = {
            .state = 1,
            .equipId = piece,
            .configId = config,
            .endTime = server.endOfWork(secondsOf(server, *row))};
        return true;
    };
    const auto awakened = [&](int32_t config, int32_t piece) { // by chance, which here takes turns
        const int32_t from = config ? rowOf(config)->consume_equip : own.own[piece].configId;
        std::vector<int32_t> all;
        for (const auto* row : Lord_equipXml::singleton().getDataArr())
            if (row->consume_equip == from && row->equip_lv > kLastStep) all.push_back(row->id);
        if (all.size() > 1) std::erase(all, config); // nobody pays for what he has
        // The clock picks: with two candidates left, even seconds give the first and odd ones the
        // second. The current config is dropped only when another remains, so a single candidate
        // can come again. 0 means that there was none.
        return all.empty() ? 0 : all[size_t(server.now()) % all.size()];
    };
    const auto tell = [&] {
        CMSG_LORD_EQUIP_SYN all{.suits = own.suits};
        // Works on a copy: extracting the worn pieces from it leaves just the stored ones, so no
        // piece is listed twice and own stays whole.
        auto stored = own.own;
        for (const auto& [slot, id] : own.worn)
            if (const auto piece = stored.extract(id)) all.worn.push_back({piece.mapped(), slot});
        for (const auto& [id, piece] : stored)
            all.stored.push_back(piece);
        server.push(all);
    };
    // tell is a local of this function and the handler runs after it has ended, so it is captured
    // by copy. The same holds for begin, finish and the other helpers below.
    server.onEnter([&, tell] {
        tell();
        server.push(own.forge);
    });
    server.onCommand("piece ROW", "a friend sends one of lord_equip.xml", [&](std::istream& words) {
        int32_t config = 0;
        words >> config;
        if (!rowOf(config)) return;
        if (!own.own.empty()) own.newest = std::max(own.newest, own.own.rbegin()->first);
        LordEquipBase& piece = own.own[++own.newest];
        piece.equipId = own.newest, piece.configId = config;
        server.push(CMSG_LORD_NEW_EQUIP_SYN{.equips = {piece}});
    });
    server.on<CMSG_LORD_EQUIP_PUT>([&](auto& request) {
        if (request.equipId && !own.own.contains(request.equipId)) return;
        // Clears the piece's old place first, so that it is never worn twice. Putting piece 2 from
        // place 1 into place 4, where 5 was, leaves place 1 empty and 5 stored. An equipId of 0
        // just empties the slot.
        std::erase_if(own.worn, [&](auto& worn) { return worn.second == request.equipId; });
        own.worn.erase(request.slot);
        if (request.equipId) own.worn[request.slot] = request.equipId;
        server.push(CMSG_LORD_EQUIP_PUT_RETURN{.equipId = request.equipId, .slot = request.slot});
    });
    server.on<CMSG_LORD_GEM_PUT>([&](auto& request) {
        LordEquipBase* piece = lookUp(own.own, request.equipId);
        std::vector<ItemCount> needed;
        for (const int32_t item : {request.removalItemId, request.gemId})
            if (item) needed.push_back({item, 1});
        // The piece is tested before takeAll, so a request for an unknown one uses up no items.
        if (!piece || !takeAll(server, needed)) return;
        // The mask keeps the socket between 0 and 3: a 5 is read as 1.
        const int32_t out = std::exchange(piece->gems.at(request.socket & 3), request.gemId);
        if (out && !needed.empty()) addItems(server, out, 1); // without a tool it breaks
        server.push(CMSG_LORD_GEM_PUT_RETURN{
            .equipId = request.equipId, .socket = request.socket, .gemId = request.gemId});
    });

    // The anvil
    server.on<CMSG_LORD_EQUIP_NORMAL_MERGE>([&, begin](auto& request) {
        if (begin(request.configId, request.usedEquipId)) server.push(own.forge);
    });
    server.on<CMSG_LORD_EQUIP_GOLD_MERGE>([&, begin, finish](auto& request) {
        if (!begin(request.configId, request.usedEquipId)) return;
        // The payment must come before finish, which clears the endTime it is counted from. As the
        // work has just begun, this is the price of the whole time.
        payForTime(server, own.forge.endTime - server.now());
        finish();
    });
    server.on<CMSG_LORD_EQUIP_NORMAL_AWAKE>([&, begin, awakened](auto& request) {
        // The chosen row is settled before begin takes the price, and the result is already named
        // in the forge sent to the client.
        if (begin(awakened(request.configId, request.equipId), request.equipId)) server.push(own.forge);
    });
    server.on<CMSG_LORD_EQUIP_GOLD_AWAKE>([&, begin, awakened, finish](auto& request) {
        if (!begin(awakened(request.configId, request.equipId), request.equipId)) return;
        payForTime(server, own.forge.endTime - server.now());
        finish();
    });
    server.on<CMSG_LORD_EQUIP_GOLD_SPEED_MERGE>([&, finish](auto&) {
        payForTime(server, own.forge.endTime - server.now());
        finish();
    });
    server.on<CMSG_LORD_EQUIP_COMPLETE_MERGE>([&, finish](auto&) {
        if (server.hasEnded(own.forge.endTime)) finish();
    });
    server.on<CMSG_LORD_EQUIP_ITEM_SPEED_MERGE>([&](auto& request) {
        if (!own.forge.endTime) return;
        // Moves endTime itself, by reference. Even if the end is now past, the piece is not made
        // here: that takes a completing request.
        useOnWork(server, own.forge.endTime, request.itemId, request.count);
        server.push(own.forge);
    });
    server.on<CMSG_LORD_EQUIP_CANCEL_MERGE>([&](auto&) {
        // A piece that was being improved stays as it was, because only finish writes the new
        // config to it.
        own.forge = {.state = 4};
        server.push(own.forge);
    });
    server.on<CMSG_LORD_EQUIP_DECOMPOSE>([&](auto& request) {
        if (request.equipId == own.forge.equipId) return; // it lies on the anvil
        // For an unknown number the extracted node is empty, and the reply goes out without items.
        const auto piece = own.own.extract(request.equipId);
        std::erase_if(own.worn, [&](auto& worn) { return worn.second == request.equipId; });
        CMSG_LORD_EQUIP_DECOMPOSE_RETURN reply{.equipId = request.equipId};
        if (const auto* row = piece ? rowOf(piece.mapped().configId) : nullptr) {
            // Halves are rounded up: 5 give back 3, and 1 gives back 1. Gems come back whole.
            for (const auto& [item, count] : row->forging) // half of it
                reply.items.push_back({int32_t(item), int32_t(count + 1) / 2});
            for (const int32_t gem : piece.mapped().gems)
                if (gem) reply.items.push_back({gem, 1});
        }
        addAll(server, reply.items);
        server.push(reply);
    });

    // Gems and materials
    const auto merge = [&]<class Answer>(int32_t item, int32_t count, Answer answer) {
        const ItemCount from = madeFrom(item);
        if (!from.id || !takeAll(server, std::vector{from}, count)) return;
        addItems(server, item, count);
        server.push(answer);
    };
    const auto split = [&]<class Answer>(int32_t item, int32_t count, Answer answer) {
        const ItemCount from = madeFrom(item);
        if (!from.id || !spendItems(server, item, count)) return;
        addItems(server, int32_t(from.id), int32_t(from.count) * count);
        server.push(answer);
    };
    server.on<CMSG_LORD_MATERIAL_MERGE>([merge](auto& r) {
        merge(r.itemId, r.count, CMSG_LORD_MATERIAL_MERGE_RETURN{.itemId = r.itemId, .count = r.count});
    });
    server.on<CMSG_LORD_GEM_MERGE>([merge](auto& r) {
        merge(r.itemId, r.count, CMSG_LORD_GEM_MERGE_RETURN{.itemId = r.itemId, .count = r.count});
    });
    server.on<CMSG_LORD_MATERIAL_DECOMPOSE>([split](auto& r) {
        split(r.itemId, r.count, CMSG_LORD_MATERIAL_DECOMPOSE_RETURN{.itemId = r.itemId, .count = r.count});
    });
    server.on<CMSG_LORD_GEM_DECOMPOSE>([split](auto& r) {
        split(r.itemId, r.count, CMSG_LORD_GEM_DECOMPOSE_RETURN{.itemId = r.itemId, .count = r.count});
    });

    // Suits
    server.on<CMSG_LORD_PACKAGE_ADD>([&](auto& request) {
        // The row is that of the next suit: whoever has one pays the gold of row 2. Without such a
        // row there are no more to buy, and spend comes last so that a refusal is free.
        const auto* row = Lord_DressupXml::singleton().getCellByKey(int(own.suits.size()) + 1);
        if (!row || !spend(server, {kAttrGold, row->gold})) return;
        own.suits.push_back({request.index, request.name});
        server.push(CMSG_LORD_PACKAGE_ADD_RETURN{.index = request.index, .name = request.name});
    });
    server.on<CMSG_LORD_PACKAGE_SET>([&](auto& request) {
        // The index is used as a position in suits, so it is checked against the size before the
        // whole suit is replaced.
        if (request.suit.index >= own.suits.size()) return;
        own.suits[request.suit.index] = request.suit;
        server.push(CMSG_LORD_PACKAGE_SET_RETURN{.suit = request.suit});
    });
    server.on<CMSG_LORD_PACKAGE_USE>([&](auto& request) {
        if (request.index >= own.suits.size()) return;
        // Everything comes off first, so places that the suit leaves empty end up bare.
        own.worn.clear();
        const auto& places = own.suits[request.index].equipIds;
        for (size_t slot = 0; slot < places.size(); ++slot) {
            const LordEquipBase* piece = lookUp(own.own, places[slot]);
            const auto* row = piece ? rowOf(piece->configId) : nullptr; // it may have grown above the lord
            // A piece above the lord's level or on the anvil is left out, and its place stays
            // empty while the rest of the suit is put on.
            if (row && row->lv <= server.has(kAttrLordLevel) && places[slot] != own.forge.equipId)
                own.worn[uint8_t(slot)] = places[slot];
        }
        server.push(CMSG_LORD_PACKAGE_USE_RETURN{.index = request.index});
    });
});
