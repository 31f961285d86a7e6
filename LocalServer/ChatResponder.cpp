#include "LocalServer/County.h"
#include "Protocol/ChatMsg.h"

namespace {

struct Said { // by the player
    uint8_t channel = 0;
    uint64_t id = 0;
    int64_t time = 0;
    std::string text;
};
struct Chat {
    uint64_t lastId = 100'000;
    std::vector<Said> own; // of the world and the league, to be seen again
};

struct Line {
    ChatChannel channel;
    const County::Resident& by;
    int minutesAgo;
    const char* text;
};
const Line kLines[] = {
    {eCC_World, County::kGrumbold, 190, "Whoever took my second-best hat: I know. I know everything."},
    {eCC_World, County::kTansy, 186, "It is on your head, Baron."},
    {eCC_World, County::kZamir, 150, "صباح الخير للجميع! هل بقي شيء من الحساء؟"},
    {eCC_World, County::kMarrow, 149, "Always. Come to 1,626,634 and bring a spoon."},
    {eCC_World, County::kButtons, 62, "[chat_face]_4"},
    {eCC_World, County::kGrumbold, 12, "I do not like soup."},
    {eCC_World, County::kTansy, 11, "[chat_face]_2"},
    {eCC_League, County::kMarrow, 700,
     "Good morning, Spoons. Today we carry stones to Ferry Gate. Those who carry two may sit down; those who "
     "carry "
     "three may tell the others about it at supper."},
    {eCC_League, County::kButtons, 655, "I have carried one, and I have told everybody."},
    {eCC_League, County::kTansy, 35, "Wolves at 1,608,620. One of them has opinions."},
};

ChatHistory spoken(
    const County::Resident& by, ChatChannel channel, uint64_t id, int64_t time, std::string text)
{
    return {
        .sFromServerId = 1,
        .un64Id = id,
        .un64SenderId = uint64_t(by.id),
        .eChannel = channel,
        .strContent = std::move(text),
        .tSendTime = time,
        .unLanguage = 1,
        .strName = by.name,
        .strLeagueName = by.league.shortName,
        .cHead = by.head,
        .cVipLevel = by.vip};
}

struct Answer {
    const County::Resident& by;
    const char* text;
};
Answer answerTo(const CMSG_CHAT_SEND& said, uint64_t number)
{
    static constexpr const char* kWords[] = {
        "Yes. No. What was the question?", "That is what my mother said, too.", "[chat_face]_1",
        "Write it on a stone, then it is a law.", "I was just about to say that."};
    const char* words = kWords[number % std::size(kWords)];
    if (said.channel == eCC_Personal)
        for (const auto* one : County::kAll)
            if (uint64_t(one->id) == said.receiverId) return {*one, words};
    return {said.channel == eCC_League ? County::kMarrow : County::kGrumbold, words};
}

// Translations of the sample's lines; of any other it says what it is.
constexpr std::pair<const char*, const char*> kTranslations[] = {
    {"صباح", "Good morning, everybody! Is there any soup left?"},
    {"هل بقي", "Is there any soup left?"},
};

std::string decoded(const std::string& text) // %XX
{
    std::string out;
    for (size_t i = 0; i < text.size(); ++i)
        if (text[i] == '%' && i + 2 < text.size()) {
            out += char(std::stoi(text.substr(i + 1, 2), nullptr, 16));
            i += 2;
        } else {
            out += text[i];
        }
    return out;
}

} // namespace

static Responder translation([](LocalServer& server) {
    server.onWeb("/api/translate.php", [](const std::string& body) {
        const std::string texts = decoded(body.substr(body.find("texts=") + 6));
        const size_t end = texts.find('"', 3); // [{"12":"...
        std::string text = "(It is in your language already.)";
        for (const auto& [begin, translated] : kTranslations)
            if (texts.find(begin) != texts.npos) {
                text = translated;
                break;
            }
        return "{\"data\":{" + texts.substr(2, end - 1) + ":{\"t\":\"" + text + "\"}}}";
    });
});

static Responder chat([](LocalServer& server) {
    auto& own = server.data<Chat>("Chat");
    server.onEnter([&] {
        std::vector<ChatHistory> lines;
        uint64_t id = 0;
        for (const Line& line : kLines)
            lines.push_back(
                spoken(line.by, line.channel, ++id, server.now() - line.minutesAgo * 60, line.text));
        const std::string name = playerName(server);
        const County::Resident self{server.playerId, name.c_str(), County::kSpoons, 1, 3, 0, 0, 0};
        for (const Said& said : own.own)
            lines.push_back(spoken(self, ChatChannel(said.channel), said.id, said.time, said.text));
        std::ranges::reverse(lines); // the newest first
        server.push(CMSG_CHAT_HISTORY{.messages = lines});
    });
    server.on<CMSG_CHAT_SEND>([&](auto& request) {
        server.push(CMSG_CHAT_SEND_RETURN{
            .messageId = ++own.lastId, .sendTime = server.now(), .sendNumber = request.sendNumber});
        if (request.channel != eCC_Personal)
            own.own.push_back({uint8_t(request.channel), own.lastId, server.now(), request.content});
        if (own.own.size() > 40)
            own.own.erase(own.own.begin()); // the saved file has no room for more than 64 KB
        const auto [by, text] = answerTo(request, own.lastId);
        server.delayMs += 1500; // to think
        server.push(CMSG_CHAT_HISTORY{
            .messages = {spoken(by, request.channel, ++own.lastId, server.now() + 1, text)}});
        server.delayMs -= 1500;
    });
});
