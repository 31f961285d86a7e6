#include "LocalServer/LocalServer.h"
#include "Protocol/MailMsg.h"

namespace {

struct Mailbox {
    std::map<int64_t, int32_t> flags; // of all that the player has
    bool isFilled = false;
};

constexpr char kWon[] =
    R"({"type":1,"detail":"1-1","victory":true,"resource":[{"key":3,"value":18400},{"key":4,"value":9200},{"key":5,"value":1250}],
"attack_side":{"server_id":1,"name":"Merrit of Larkstead","leguage":"SPN","head":1,"portrait":1,"posx":630,"posy":630,"power":184300,
"amount":2400,"kill":1910,"loss":120,"injured":310,"survival":1970,"player_id":1001,"buff_list":[{"nBuffID":3,"nValue":1500},{"nBuffID":107,"nValue":500}]},
"defend_side":{"server_id":1,"name":"Baron Grumbold","leguage":"SRG","head":3,"portrait":3,"posx":652,"posy":612,"power":171900,
"amount":2150,"kill":430,"loss":640,"injured":1270,"survival":240,"trap_loss":35,"player_id":2001,"buff_list":[{"nBuffID":3,"nValue":900},{"nBuffID":107,"nValue":800}]},
"protect":0,"nDieValue":0,"protect_injured":1234})";
constexpr char kLost[] =
    R"({"type":2,"detail":"1-2","victory":false,"resource":[{"key":3,"value":7300}],
"attack_side":{"server_id":1,"name":"Baron Grumbold","leguage":"SRG","head":3,"portrait":3,"posx":652,"posy":612,"power":192000,"amount":2600,"kill":700,"loss":90,"injured":240,"survival":2270,"player_id":2001},
"defend_side":{"server_id":1,"name":"Merrit of Larkstead","leguage":"SPN","head":1,"portrait":1,"posx":630,"posy":630,"power":120400,"amount":900,"kill":330,"loss":60,"injured":640,"survival":200,"trap_loss":12,"player_id":1001}})";

struct Letter {
    int64_t id;
    int32_t type;
    int hoursAgo;
    const char *title, *content;
    List8<MailAccessory> gifts;
};
const Letter kLetters[] = {
    {1, 22, 2, "", kWon, {}},
    {2, 22, 7, "", kLost, {}},
    {3, 101, 20, "", R"({"type":1})", {{1, 1, 50}, {2, 10001, 3}, {2, 10101, 2}}},
    {4, 1, 26, "The soup festival", "Bring a spoon. Bring two, if you have friends.", {{2, 10006, 1}}},
};

} // namespace

static Responder mail([](LocalServer& server) {
    auto& own = server.data<Mailbox>("Mail");
    server.onEnter([&] {
        if (!std::exchange(own.isFilled, true))
            for (const Letter& letter : kLetters)
                own.flags[letter.id] = 0;
        CMSG_MAILBOX_MAIL_IDS ids;
        for (const auto& [id, flag] : own.flags)
            ids.mails.push_back({id, flag});
        server.push(ids);
    });
    server.on<CMSG_MAILBOX_MAIL_REQUEST>([&](auto& request) {
        CMSG_MAILBOX_MAIL reply;
        for (const int64_t id : request.mailIds)
            for (const Letter& letter : kLetters)
                if (letter.id == id)
                    reply.mails.push_back(
                        {.id = id,
                         .senderName = "Pennywold",
                         .receiverID = int64_t(server.playerId),
                         .type = letter.type,
                         .flag = own.flags[id],
                         .title = letter.title,
                         .content = letter.content,
                         .accessory = letter.gifts,
                         .time = server.now() - letter.hoursAgo * 3600});
        server.push(reply);
    });
    server.on<CMSG_MAILBOX_MAIL_OPERATION>([&](auto& request) {
        static constexpr int kSets[] = {0, 1, 2, 0, 0, 4};
        for (const int64_t id : request.mailIds) {
            if (request.operation == 6) own.flags.erase(id);
            if (request.operation == 3) own.flags[id] &= ~2;
            if (request.operation > 0 && request.operation < 6) own.flags[id] |= kSets[request.operation];
        }
    });
});
