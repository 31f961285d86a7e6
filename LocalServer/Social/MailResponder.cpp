/*
 * Keeps the player's mailbox: the first letters, written anew at each look, and later reports,
 * stored in full. The map of flags decides which mails the player has, while the text is found by
 * id in both sources together. A new mail is merged into the last one or added, where older ones
 * may have to make room, and a task that runs later pushes it. Requests read mails, change flags,
 * hand out gifts once, and share a mail by a link in the chat.
 */
#include "Base/LookUp.h"
#include "Engine/Core/Json.h"
#include "LocalServer/County.h"
#include "LocalServer/Lord/Bag.h"
#include "LocalServer/Map/MapLand.h"
#include "LocalServer/Social/Letters.h"
#include "LocalServer/Social/Reports.h"
#include "Protocol/Social/ChatMsg.h"

namespace {

struct Mailbox {
    // A mail without an entry here counts as deleted. The bits are 1 for read, 2 for kept and 4
    // for gifts taken, so 5 is read and taken.
    std::map<int64_t, int32_t> flags; // of all that the player has
    bool isFilled = false;
    int64_t written = 0; // the last letter that has arrived
    std::vector<Letter> reports;
    int64_t lastTold = 0; // nothing is added to it any more
};
enum Operation { kRead = 1, kKeep, kLetGo, kShare, kTake, kDelete };
constexpr int32_t kKept = 2, kTaken = 4; // flags

// What others read about a report before they open it: who is in it, and who won.
Json::Value introduce(const Letter& letter)
{
    const Json::Value report = parseJson(letter.content);
    const bool isSpy = letter.type == 21, isAttack = report["type"].asInt() % 2;
    // The other side: the target of a spy report, else the defender if the type is odd and the
    // attacker if it is even.
    const Json::Value& other = report[isSpy ? "target" : isAttack ? "defend_side" : "attack_side"];
    const Json::Value& defender = report["defend_side"];
    Json::Value link;
    link["mail_type"] = letter.type;
    link["name"] = report.isMember("alien_type_id") ? report["alien_type_id"].asString() : other["name"];
    // The two kinds of report spell this key differently, and the lookup has to match them, so the
    // odd spelling must stay.
    link["league_name"] = other[isSpy ? "league" : "leguage"];
    link["detect_type"] = report["detect_type"];
    link[isSpy ? "detect_report_type" : "battle_report_type"] = report["type"];
    link["victory"] = report["victory"];
    link["defender_name"] = defender["player_id"].asUInt64() ? "" : defender["object_type"].asString();
    return link;
}

size_t sizeOf(const std::vector<Letter>& letters) // in the saved file
{
    size_t size = 0;
    // An estimate: 32 bytes for the fixed fields, then texts and gifts. A letter with 100 bytes of
    // content, no title and no gifts counts 132.
    for (const Letter& letter : letters)
        size += sizeof letter.id * 4 + letter.title.size() + letter.content.size() +
            letter.gifts.size() * sizeof(MailAccessory);
    return size;
}

class Mails {
public:
    Mails(LocalServer& server, Mailbox& own) : m_server(server), m_own(own) {}

    void fill() // with what is new since the last login
    {
        constexpr int kFirstLetters = 4; // that every old box has had
        // A box that is filled but has 0 here starts behind letter 4; a fresh one gets them all.
        // Since written moves along, a deleted letter does not come back at the next login.
        if (std::exchange(m_own.isFilled, true) && !m_own.written) m_own.written = kFirstLetters;
        // Older than an hour gives flag 1, read: letter 1 at 120 minutes gets it, letter 9 at 30
        // does not.
        for (const Letter& letter : writeLetters(m_server))
            if (letter.id > m_own.written)
                m_own.flags[m_own.written = letter.id] = letter.minutesAgo > 60; // he has read it before
    }
    const Letter* find(int64_t id)
    {
        // The copy is made anew, so a pointer from an earlier call on the same object is no longer
        // good. Flags are not asked: a deleted mail is found as long as its text is there, and a
        // shared link to it still opens.
        m_letters = writeLetters(m_server);
        m_letters.insert(m_letters.end(), m_own.reports.begin(), m_own.reports.end());
        const auto found = std::ranges::find(m_letters, id, &Letter::id);
        return found == m_letters.end() ? nullptr : &*found;
    }
    MailInfo describe(const Letter& letter) const
    {
        return {
            .id = letter.id,
            .senderName = nameToTell(m_server, "Pennywold"),
            .receiverID = m_server.playerId,
            .type = letter.type,
            .flag = lookUp(m_own.flags, letter.id, 0),
            .title = letter.title,
            .content = letter.content,
            .accessory = {letter.gifts.begin(), letter.gifts.end()},
            .time = letter.sentSec ? letter.sentSec : firstVisit(m_server) - letter.minutesAgo * 60};
    }
    // What ends at once comes in one letter.
    bool addToLast(const Letter& letter)
    {
        if (m_own.reports.empty() || letter.gifts.empty()) return false;
        Letter& last = m_own.reports.back();
        const bool isSame = last.type == letter.type && last.content == letter.content;
        // A mail may grow until it has been pushed, and within the second it was sent; after that
        // the player would not hear of the added gifts.
        if (!isSame || last.id <= m_own.lastTold || m_server.now() != last.sentSec) return false;
        for (const auto& [kind, what, count] : letter.gifts) {
            const auto known =
                std::ranges::find_if(last.gifts, [=, kind = kind, what = what](const auto& gift) {
                    return gift.kind == kind && gift.id == what;
                });
            if (known == last.gifts.end())
                last.gifts.push_back({kind, what, count});
            else
                known->count += count;
        }
        return true;
    }
    const Letter& add(Letter letter)
    {
        constexpr size_t kMost = 30, kMostWithGifts = 150;
        constexpr int64_t kFirst = 1001;
        auto& all = m_own.reports;
        const auto flagOf = [&](const Letter& old) { return lookUp(m_own.flags, old.id, kTaken); };
        const auto isKept = [&](const Letter& old) { return flagOf(old) & kKept; };
        const auto isDone = [&](const Letter& old) { // or deleted
            return !isKept(old) && (old.gifts.empty() || flagOf(old) & kTaken);
        };
        // The first mail that is done may go. From 150 on it is the oldest one, whatever its
        // state.
        auto oldest = std::ranges::find_if(all, isDone);
        if (all.size() >= kMostWithGifts) oldest = all.begin();
        const size_t others = all.size() - size_t(std::ranges::count_if(all, isKept));
        // Full means 30 that are not kept, or 60 in all. If none is done, as with 40 mails whose
        // gifts still wait, nothing is dropped here and the list can grow to 150.
        const bool isFull = others >= kMost || all.size() >= 2 * kMost;
        // Taken before anything is dropped, so the numbers go on rising even if the last mail has
        // to go.
        letter.id = all.empty() ? kFirst : all.back().id + 1;
        const auto drop = [&](auto old) { m_own.flags.erase(old->id), all.erase(old); };
        if (isFull && oldest != all.end()) drop(oldest);
        // The limit in bytes is stricter: done mails go first, then the oldest, kept or not, until
        // the new one fits or the list is empty.
        while (!all.empty() && sizeOf(all) + sizeOf({letter}) > kMostKept) {
            const auto done = std::ranges::find_if(all, isDone);
            drop(done == all.end() ? all.begin() : done);
        }
        if (!letter.sentSec) letter.sentSec = m_server.now();
        m_own.flags[letter.id] = 0;
        return all.emplace_back(std::move(letter));
    }
    void take(int64_t id)
    {
        const Letter* letter = find(id);
        // The caller checks that the id has flags, since this would create a missing entry. The
        // bit is set before the gifts are given, so a repeated request gives nothing.
        int32_t& flag = m_own.flags[id];
        if (!letter || flag & kTaken) return;
        flag |= kTaken;
        for (const auto& [kind, what, count] : letter->gifts)
            kind == 2 ? addItems(m_server, what, count) : m_server.earn(what, count);
    }
    void share(int64_t id, const std::string& where) // a line of the chat leads to it
    {
        const Letter* letter = find(id);
        const Json::Value place = parseJson(where);
        const auto number = [&](const char* key) {
            return place[key].isUInt64() ? place[key].asUInt64() : 0;
        };
        // Must come before number is called: JsonCpp does not let a key be looked up in a value
        // such as a list or a text.
        if (!letter || !place.isObject()) return;
        const uint64_t groupId = number("group_id");
        Json::Value link = introduce(*letter);
        link["type"] = 4; // a mail
        link["group_id"] = Json::UInt64(groupId);
        link["mail_id"] = Json::Int64(id);
        // A group id wins as the receiver; without one it is the player_id. Fields that are
        // missing or hold no number count as 0.
        sayWhereMailIs(
            m_server, int(number("channel")), groupId ? groupId : number("player_id"), writeJson(link));
    }

private:
    LocalServer& m_server;
    Mailbox& m_own;
    std::vector<Letter> m_letters;
};

} // namespace

int64_t firstVisit(LocalServer& server)
{
    int64_t& first = server.data<int64_t>("FirstLetters");
    return first ? first : first = server.now();
}

static void send(LocalServer& server, Letter letter)
{
    auto& own = server.data<Mailbox>("Mail");
    Mails all(server, own);
    // A merged letter needs no task of its own: the one still waiting looks the mail up by its id
    // when it runs, and finds the added gifts.
    if (all.addToLast(letter)) return;
    const int64_t id = all.add(std::move(letter)).id;
    server.later(0, [&server, &own, id] { // after what a login tells
        // A fresh view, as the one above is gone by now. lastTold closes the mail to additions
        // before it is pushed, and find gives null if the mail has been dropped meanwhile.
        Mails mails(server, own);
        own.lastTold = id;
        if (const Letter* sent = mails.find(id))
            server.push(CMSG_MAILBOX_MAIL{.mails = {mails.describe(*sent)}});
    });
}

void report(
    LocalServer& server, int32_t type, const std::string& content, const std::vector<MailAccessory>& gifts,
    int64_t sentSec)
{
    send(server, {.type = type, .content = content, .gifts = gifts, .sentSec = sentSec});
}

static constexpr int kOwnLetter = 101, kItem = 2;

static std::string textOf(int letter, const std::string& value)
{
    Json::Value content;
    content["type"] = letter, content["value"] = value;
    return writeJson(content);
}

void sendWord(LocalServer& server, int letter, const std::string& value)
{
    report(server, kOwnLetter, textOf(letter, value));
}

void sendGifts(LocalServer& server, const std::vector<NumberValue>& items, int type)
{
    std::vector<MailAccessory> gifts;
    for (const auto& [id, count] : items)
        gifts.push_back({kItem, id, count});
    sendThings(server, gifts, type);
}

void sendThings(LocalServer& server, const std::vector<MailAccessory>& gifts, int type)
{
    if (gifts.empty()) return;
    // Equal things are summed: 3 and 2 of item 10001 become one gift of 5. The map puts the gifts
    // in order of kind and id.
    std::map<std::pair<int32_t, int32_t>, int32_t> counts;
    for (const auto& [kind, id, count] : gifts)
        counts[{kind, id}] += count;
    Letter letter{.type = kOwnLetter, .content = R"({"type":)" + std::to_string(type) + "}"};
    for (const auto& [what, count] : counts)
        letter.gifts.push_back({what.first, what.second, count});
    send(server, std::move(letter));
}

static Responder mail([](LocalServer& server) {
    auto& own = server.data<Mailbox>("Mail");
    // Shared by the handlers, which outlive this function.
    const auto mails = std::make_shared<Mails>(server, own);
    onMigration(server, [&own](auto renumber) {
        for (Letter& letter : own.reports)
            changeKingdoms(letter.content, renumber);
    });
    server.onEnter([&server, &own, mails] {
        firstVisit(server); // is now, if it has not been before
        mails->fill();
        CMSG_MAILBOX_MAIL_IDS ids;
        for (const auto& [id, flag] : own.flags)
            ids.mails.push_back({id, flag});
        server.push(ids);
    });
    server.on<CMSG_MAILBOX_MAIL_REQUEST>([&server, &own, mails](auto& request) {
        CMSG_MAILBOX_MAIL reply;
        for (const int64_t id : request.mailIds)
            if (const Letter* letter = mails->find(id)) reply.mails.push_back(mails->describe(*letter));
        server.push(reply);
    });
    server.on<CMSG_MAILBOX_MAIL_OPERATION>([&own, mails](auto& request) {
        for (const int64_t id : request.mailIds) {
            // Ids without flags are passed over, so no operation can bring a deleted mail back.
            if (!own.flags.contains(id)) continue;
            switch (request.operation) {
            case kRead: own.flags[id] |= 1; break;
            case kKeep: own.flags[id] |= kKept; break;
            case kLetGo: own.flags[id] &= ~kKept; break;
            case kShare: mails->share(id, request.text); break;
            case kTake: mails->take(id); break;
            // The text of a report stays until add needs room, and then counts as done.
            case kDelete: own.flags.erase(id); break;
            }
        }
    });
    server.on<CMSG_CHAT_READ_SHARE_MAIL>([&server, mails](auto& request) {
        const Letter* letter = mails->find(int64_t(request.mailId));
        if (!letter) return server.push(CMSG_CHAT_READ_SHARE_MAIL_RESULT{.result = 1});
        server.push(CMSG_CHAT_READ_SHARE_MAIL_RESULT{
            .mailType = uint8_t(letter->type),
            .mailId = request.mailId,
            .title = letter->title,
            .content = letter->content,
            .time = mails->describe(*letter).time});
    });
    server.on<CMSG_BATTLE_DETAIL_REPORT_REQUEST>([&server](auto& request) {
        const std::string text = tellBattle(server, request.reportKey);
        server.push(CMSG_BATTLE_DETAIL_REPORT{
            .reportKey = request.reportKey, .content = text.empty() ? "" : packReport(text), .state = 2});
    });
});
