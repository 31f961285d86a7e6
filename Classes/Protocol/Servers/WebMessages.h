/*
 * Turns the objects exchanged with the web administration into JSON and back. Each struct lists
 * its keys once, in a static members function, and hands itself to WebMessage as the template
 * argument. load and serialize both walk that one list with a different visitor, so the two
 * directions cannot drift apart. Elements of lists derive from WebMessage too, which gives them
 * the same pair of methods. The keys are agreed with the other side, so a member may be renamed
 * freely but its key may not.
 */
#pragma once
#include "Base/Json.h"

// What the web administration and the game servers tell each other as JSON objects. `members` names the key of
// each member, for both directions.

template <class M>
struct WebMessage {
    // M has to be the struct that derives from WebMessage<M>, since the cast below relies on it;
    // naming another struct there would compile in some cases and then access the wrong object. No
    // virtual call is involved, so the messages carry no hidden table pointer.
    void load(base::JsonReader& in)
    {
        // The visitor receives a reference to the member itself, so readObject can store straight
        // into it. With key "vip", for example, value is the int32_t vip of this very object.
        M::members(static_cast<M&>(*this), [&](const char* key, auto& value) { in.readObject(key, value); });
    }
    // Runs the same list as load, but on a const object: auto& in members then deduces a const M,
    // and value becomes a const reference. A members function that changed m would therefore fail
    // to compile here.
    void serialize(base::JsonSerializor& out) const
    {
        // The comma operators inside members evaluate from left to right, so the keys are handed
        // over in the order in which they are listed.
        M::members(
            static_cast<const M&>(*this), [&](const char* key, auto& value) { out.serialize(key, value); });
    }
};

// A fresh object already reports success, 0 with its text. Whoever reports a failure has to set
// both members, or the old text goes out beside the new number.
struct WebErrorReturn : WebMessage<WebErrorReturn> {
    int32_t errorNo = 0;
    std::string msg = "operate success";
    static void members(auto& m, auto member) { member("error_no", m.errorNo), member("msg", m.msg); }
};
struct WebCityFundReward : WebMessage<WebCityFundReward> {
    int32_t cmdType = 0;
    uint64_t accountId = 0;
    static void members(auto& m, auto member)
    {
        member("cmd_type", m.cmdType), member("qox_id", m.accountId);
    }
};
struct WebPlayerInfoRequest : WebMessage<WebPlayerInfoRequest> {
    int32_t cmdType = 0;
    uint64_t accountId = 0;
    uint8_t getItems = 0;
    static void members(auto& m, auto member)
    {
        member("cmd_type", m.cmdType), member("qox_id", m.accountId), member("get_items", m.getItems);
    }
};
// The answer carries its own error_no but no msg, unlike WebErrorReturn. Keys do not follow one
// pattern: ironMine is iron_mine while silverMine is silvermine, so look a key up in members
// instead of deriving it from the member's name.
struct WebPlayerInfoReturn : WebMessage<WebPlayerInfoReturn> {
    struct ItemData : WebMessage<ItemData> {
        int32_t id = 0, count = 0;
        static void members(auto& m, auto member) { member("id", m.id), member("count", m.count); }
    };
    int32_t errorNo = 0;
    uint64_t accountId = 0;
    std::string name;
    int64_t gold = 0, wood = 0, food = 0, ironMine = 0, silverMine = 0;
    int32_t cityLevel = 0, vip = 0;
    int64_t battlePower = 0;
    uint64_t leagueId = 0;
    std::string leagueName;
    int32_t monsterLevel = 0;
    uint8_t language = 0, userFlag = 0, online = 0;
    std::string ip, registerTime;
    int32_t serverId = 0;
    uint16_t posX = 0, posY = 0;
    uint8_t protect = 0;
    std::vector<ItemData> items;
    int64_t bindGold = 0;
    static void members(auto& m, auto member)
    {
        member("error_no", m.errorNo), member("qox_id", m.accountId), member("name", m.name),
            member("gold", m.gold), member("wood", m.wood), member("food", m.food),
            member("iron_mine", m.ironMine), member("silvermine", m.silverMine),
            member("city_level", m.cityLevel), member("vip", m.vip), member("battle_powwer", m.battlePower),
            member("league_id", m.leagueId), member("league_name", m.leagueName),
            member("monster_level", m.monsterLevel), member("language", m.language),
            member("user_flag", m.userFlag), member("online", m.online), member("ip", m.ip),
            member("register_time", m.registerTime), member("server_id", m.serverId), member("pos_x", m.posX),
            member("pos_y", m.posY), member("protect", m.protect), member("items", m.items),
            member("bind_gold", m.bindGold);
    }
};
struct WebForbitRequest : WebMessage<WebForbitRequest> {
    int32_t cmdType = 0;
    uint64_t accountId = 0;
    uint8_t flag = 0;
    static void members(auto& m, auto member)
    {
        member("cmd_type", m.cmdType), member("qox_id", m.accountId), member("flag", m.flag);
    }
};
struct WebBanChatRequest : WebMessage<WebBanChatRequest> {
    int32_t cmdType = 0;
    uint64_t accountId = 0;
    // An unsigned 32-bit number, so it reaches 4294967295, about 136 years in seconds, and has no
    // negative values to use as markers.
    uint32_t seconds = 0;
    static void members(auto& m, auto member)
    {
        member("cmd_type", m.cmdType), member("qox_id", m.accountId), member("seconds", m.seconds);
    }
};
struct WebPlacardRequest : WebMessage<WebPlacardRequest> {
    int32_t cmdType = 0;
    // A placard whose times is left alone asks for one showing, not for none.
    uint8_t language = 0, times = 1;
    std::string placard;
    static void members(auto& m, auto member)
    {
        member("cmd_type", m.cmdType), member("language", m.language), member("times", m.times),
            member("placard", m.placard);
    }
};
struct WebChargeRequest : WebMessage<WebChargeRequest> {
    int32_t cmdType = 0;
    std::string sn;
    int32_t serverId = 0;
    uint64_t accountId = 0;
    int32_t priceId = 0, giftId = 0;
    std::string currencyType;
    // A float holds about seven significant digits: 4.99 is stored as roughly 4.98999977. Compare
    // it with a tolerance, never for equality with a decimal price.
    float currencyNum = 0;
    int32_t coinType = 0, coinNum = 0;
    static void members(auto& m, auto member)
    {
        member("cmd_type", m.cmdType), member("sn", m.sn), member("server_id", m.serverId),
            member("qox_id", m.accountId), member("price_id", m.priceId), member("gift_id", m.giftId),
            member("currency_type", m.currencyType), member("currency_num", m.currencyNum),
            member("coin_type", m.coinType), member("coin_num", m.coinNum);
    }
};
struct WebGiftPackRequest : WebMessage<WebGiftPackRequest> {
    int32_t cmdType = 0;
    static void members(auto& m, auto member) { member("cmd_type", m.cmdType); }
};
struct WebOnlineRequest : WebMessage<WebOnlineRequest> {
    int32_t cmdType = 0, gameId = 0;
    static void members(auto& m, auto member) { member("cmd_type", m.cmdType), member("game_id", m.gameId); }
};
// One entry per server. Two servers with 120 and 45 players give a server_online list of two
// objects, each with its own server_id and amount.
struct WebOnlineReturn : WebMessage<WebOnlineReturn> {
    struct ServerOnline : WebMessage<ServerOnline> {
        int32_t serverId = 0, amount = 0;
        static void members(auto& m, auto member)
        {
            member("server_id", m.serverId), member("amount", m.amount);
        }
    };
    std::vector<ServerOnline> serverOnline;
    static void members(auto& m, auto member) { member("server_online", m.serverOnline); }
};
// One announcement holds its text in several languages, one Text per language, while the
// accessories stand outside the texts and so are the same for all of them.
struct WebSysAnnounce : WebMessage<WebSysAnnounce> {
    struct Text : WebMessage<Text> {
        uint32_t language = 0;
        std::string title, content;
        static void members(auto& m, auto member)
        {
            member("language", m.language), member("title", m.title), member("content", m.content);
        }
    };
    struct Accessory : WebMessage<Accessory> {
        int32_t type = 0;
        uint32_t id = 0, count = 0;
        static void members(auto& m, auto member)
        {
            member("type", m.type), member("id", m.id), member("count", m.count);
        }
    };
    int32_t cmdType = 0;
    uint32_t serverId = 0;
    uint64_t receiverId = 0;
    uint32_t mailType = 0;
    std::vector<Text> text;
    std::vector<Accessory> accessories;
    static void members(auto& m, auto member)
    {
        member("cmd_type", m.cmdType), member("server_id", m.serverId), member("receiver_id", m.receiverId),
            member("mail_type", m.mailType), member("text", m.text), member("accessories", m.accessories);
    }
};
struct WebRegistRequest : WebMessage<WebRegistRequest> {
    int32_t cmdType = 0;
    // Wider than the signed 32-bit serverId in WebRegistReturn, so copying the request's number
    // into the answer narrows it.
    uint64_t serverId = 0;
    static void members(auto& m, auto member)
    {
        member("cmd_type", m.cmdType), member("server_id", m.serverId);
    }
};
struct WebRegistReturn : WebMessage<WebRegistReturn> {
    int32_t serverId = 0, registerNum = 0, castleNum = 0;
    static void members(auto& m, auto member)
    {
        member("server_id", m.serverId), member("register_num", m.registerNum),
            member("castle_num", m.castleNum);
    }
};
// Has no cmd_type key, and neither has WebSubscription. The object alone does not tell which kind
// of request it is, so that must be known before load is called on the matching type.
struct WebSysDeductionRequest : WebMessage<WebSysDeductionRequest> {
    struct DeductionData : WebMessage<DeductionData> {
        uint32_t id = 0;
        int64_t value = 0;
        static void members(auto& m, auto member) { member("id", m.id), member("value", m.value); }
    };
    uint64_t accountId = 0;
    uint8_t type = 0;
    std::vector<DeductionData> data;
    static void members(auto& m, auto member)
    {
        member("qox_id", m.accountId), member("type", m.type), member("data", m.data);
    }
};
struct WebSubscription : WebMessage<WebSubscription> {
    uint64_t accountId = 0;
    int32_t priceId = 0;
    int64_t time = 0;
    static void members(auto& m, auto member)
    {
        member("qox_id", m.accountId), member("price_id", m.priceId), member("time", m.time);
    }
};
