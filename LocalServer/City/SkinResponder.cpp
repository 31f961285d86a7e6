#include "Config/Buff.h"
#include "Config/Xml/CitySkin.h"
#include "LocalServer/City/Bonuses.h"
#include "LocalServer/City/City.h"
#include "LocalServer/Effects.h"
#include "LocalServer/League/Empire.h"
#include "LocalServer/Lord/Bag.h"
#include "LocalServer/Map/MapLand.h"
#include "Protocol/City/SkinMsg.h"

namespace {
struct Skins {
    std::set<int32_t> owned;
    int32_t worn = 0;
};
} // namespace

void useSkinItem(LocalServer& server, int32_t item)
{
    auto& own = server.data<Skins>("Skin");
    for (const auto* type : City_skinXml::singleton().getDataArr())
        for (const auto* row : type->getDataArr())
            if (row->ItemID == item) {
                own.worn = row->ID;
                if (row->Times) {
                    beginBonus(server, row->BuffID);
                    server.push(CMSG_CHANGE_SKIN_RETURN{.skinId = row->ID});
                } else {
                    own.owned.insert(row->ID);
                    server.push(CMSG_USE_SKIN_SUCESS{.skinId = row->ID});
                }
                return tellCastles(server);
            }
}

bool hasSkin(LocalServer& server, int32_t skin)
{
    const auto& owned = server.data<Skins>("Skin").owned;
    for (const auto* type : City_skinXml::singleton().getDataArr())
        if (const auto* row = type->getCellByKey(skin); row && row->Times) // lent, or better: his for ever
            return endOfBonus(server, row->BuffID) ||
                std::ranges::any_of(type->getDataArr(), [&](const auto* each) {
                       return !each->Times && owned.contains(each->ID);
                   });
    return owned.contains(skin);
}

std::string skinOnMap(LocalServer& server)
{
    constexpr int kFirstOfficial = 10001; // those of posts, which nobody owns
    const auto& own = server.data<Skins>("Skin");
    if (own.worn >= kFirstOfficial)
        return own.worn == skinOfPost(server) ? std::to_string(own.worn) + ",0,0" : std::string();
    for (const auto* type : City_skinXml::singleton().getDataArr())
        if (const auto* row = type->getCellByKey(own.worn)) {
            const bool isOwned = own.owned.contains(row->ID);
            const int64_t end = isOwned ? 0 : endOfBonus(server, row->BuffID);
            if (isOwned || end) return std::to_string(type->Type) + ",0," + std::to_string(end);
        }
    return "";
}

void takeOffLentSkin(LocalServer& server)
{
    auto& own = server.data<Skins>("Skin");
    if (!own.worn || !skinOnMap(server).empty()) return;
    own.worn = 0;
    server.push(CMSG_CHANGE_SKIN_RETURN{});
    tellCastles(server);
}

// Skins that are his for good grant something, too, as soon as no lent one of the kind does.
static const EffectSource s_skinEffects(
    [](LocalServer& server) {
        std::vector<int> effects;
        for (const auto* type : City_skinXml::singleton().getDataArr()) {
            const auto& skins = type->getDataArr();
            const auto isLent = [&](const auto* row) { return endOfBonus(server, row->BuffID) > 0; };
            if (std::any_of(skins.begin(), skins.end(), isLent)) continue;
            for (const auto* row : skins)
                if (const auto* buff = CBuffConfig::singleton().getBuff(row->BuffID);
                    buff && server.data<Skins>("Skin").owned.contains(row->ID))
                    effects.insert(effects.end(), buff->EffectID.begin(), buff->EffectID.end());
        }
        return effects;
    },
    false);

static Responder skin([](LocalServer& server) {
    auto& own = server.data<Skins>("Skin");
    server.onEnter([&] {
        server.push(CMSG_SYNC_SKIN_INFO{.skinIds = own.owned});
        if (skinOnMap(server).empty()) own.worn = 0;
        if (own.worn) server.push(CMSG_CHANGE_SKIN_RETURN{.skinId = own.worn});
    });
    server.on<CMSG_CHANGE_SKIN_REQUEST>([&](auto& request) {
        own.worn = request.skinId;
        server.push(CMSG_CHANGE_SKIN_RETURN{.skinId = own.worn});
        tellCastles(server);
    });
});
