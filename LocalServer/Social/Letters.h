#pragma once
#include "Base/NumberValue.h"
#include "LocalServer/LocalServer.h"
#include "Protocol/Social/MailMsg.h"

// The mails of Pennywold: letters, and one report of each kind.
struct Letter {
    int64_t id;
    int32_t type;
    int minutesAgo;
    std::string title, content;
    std::vector<MailAccessory> gifts = {};
    int64_t sentSec = 0; // of one that came later, in place of the minutes
};
std::vector<Letter> writeLetters(LocalServer& server);
// Of all letters, and of all battles that are remembered, in bytes: the saved file has room for 64 KB of each kind, and a larger
// one would not be saved any more.
constexpr size_t kMostKept = 48'000;
// When the player first came: whatever is told of the time before keeps its date.
int64_t firstVisit(LocalServer& server);
// A mail that comes now, or came while the player was away.
void report(
    LocalServer& server, int32_t type, const std::string& content,
    const std::vector<MailAccessory>& gifts = {}, int64_t sentSec = 0);
// Letters of the table that bring gifts: what was earned and left behind, and what is paid each week. What an event pays
// comes in a letter of its number.
enum { kLeftBehind = 2, kWellDone = 55, kGiftCode = 61, kFriendLost };
void sendGifts( // nothing: no letter
    LocalServer& server, const std::vector<NumberValue>& items, int letter = kLeftBehind);
// The same, with resources among them.
void sendThings(LocalServer& server, const std::vector<MailAccessory>& gifts, int letter = kLeftBehind);
template <class Items, class Resources> // of a table's row
void append(std::vector<MailAccessory>& gifts, const Items& items, const Resources& resources)
{
    constexpr int kResource = 1, kItem = 2;
    for (const auto& [id, count] : items)
        gifts.push_back({kItem, int32_t(id), int32_t(count)});
    for (const auto& [id, count] : resources)
        gifts.push_back({kResource, int32_t(id), int32_t(count)});
}
void sendWord(LocalServer& server, int letter, const std::string& value); // that its text names
void changeKingdoms(std::string& report, const std::function<void(uint32_t& kingdom)>& change); // all in it
// A line of the player that leads to a mail.
void sayWhereMailIs(LocalServer& server, int channel, uint64_t receiver, const std::string& link);
std::string tellBattle(LocalServer& server, const std::string& id); // man by man; empty: nobody remembers it
void rememberBattle(
    LocalServer& server, const std::string& id, const std::string& report); // as it will be told
