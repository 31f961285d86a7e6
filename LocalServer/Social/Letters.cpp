/*
 * Tells the mails that a box begins with, and the battles that reports lead to. The letters are
 * written anew from fixed texts on each call, with the player's name and home kingdom put in.
 * Battles fought later are stored as text under "Battles", within a limit of count and bytes; a
 * battle is looked for there first, and then among those of the first letters.
 */
#include "LocalServer/Social/Letters.h"

#include "Config/Language.h"
#include "Engine/Core/Json.h"
#include "LocalServer/County.h"
#include "LocalServer/Map/MapLand.h"
#include "LocalServer/Social/Reports.h"

void changeKingdoms(std::string& report, const std::function<void(uint32_t&)>& change)
{
    // The digits must follow the colon directly. When 1 becomes 27, the one digit after
    // "server_id": is replaced by two. The search goes on behind the key, so the same place is not
    // found again.
    for (const std::string key : {"\"server_id\":", "\"serverid\":"})
        for (size_t at = report.find(key); at != report.npos; at = report.find(key, at)) {
            at += key.size();
            const auto told = uint32_t(std::atoi(report.c_str() + at));
            uint32_t kingdom = told;
            change(kingdom);
            if (kingdom != told) report.replace(at, std::to_string(told).size(), std::to_string(kingdom));
        }
}

static std::string personal(LocalServer& server, const std::string& text)
{
    std::string told = personal(text, uint64_t(server.playerId), playerName(server), endOfVisit(server));
    changeKingdoms(told, [&](uint32_t& kingdom) { // they are written in the first one
        if (kingdom == 1) kingdom = homeServer(server);
    });
    return told;
}

std::vector<Letter> writeLetters(LocalServer& server)
{
    constexpr int kHour = 60;
    const bool isArabic = server.language == kArabic;
    // Ids must rise down the table and stay below 1001: the mailbox takes what lies above the last
    // id it has seen, and numbers its own reports from 1001.
    std::vector<Letter> letters = {
        {1, 22, 2 * kHour, "", kWon},
        {2, 22, 7 * kHour, "", kLost},
        {3, 101, 20 * kHour, "", R"({"type":1})", {{1, 1, 50}, {2, 10001, 3}, {2, 10101, 2}}},
        {4,
         1,
         26 * kHour,
         isArabic ? "مهرجان الحساء" : "The soup festival",
         isArabic ? "أحضر ملعقة. أحضر اثنتين إن كان لك أصدقاء."
                  : "Bring a spoon. Bring two, if you have friends.",
         {{2, 10006, 1}}},
        {5, 21, 3 * kHour, "", kSeen},
        {6, 21, 9 * kHour, "", kNoticed},
        {7, 31, 4 * kHour, "", kMonsterBeaten},
        {8, 31, 5 * kHour, "", kMonsterWon},
        {9, 32, 30, "", kBoss},
        {10, 41, 6 * kHour, "", kGathered},
        {11, 51, 8 * kHour, "", kArena},
        {12, 52, 11 * kHour, "", kCannons},
        {13, 131, 12 * kHour, "", R"({"type":31,"value":"3","dominion_level":2})"},
    };
    constexpr int kReports = 20, kWelcome = 101; // mails of a lower type are letters
    // A new player has done nothing yet that somebody could tell of.
    if (server.isNewPlayer) {
        std::erase_if(
            letters, [](const Letter& letter) { return letter.type >= kReports && letter.type != kWelcome; });
        for (Letter& letter : letters)
            letter.minutesAgo = 1;
    }
    for (Letter& letter : letters)
        letter.content = personal(server, letter.content);
    return letters;
}

static std::string tellFirstBattle(
    LocalServer& server, const std::string& id) // of those in the first letters
{
    if (id == "b1") return personal(server, kTroops);
    for (const auto& [letter, troops] : {std::pair(kLost, kTroopsOfLost), {kArena, kTroopsOfArena}}) {
        Json::Value told = parseJson(personal(server, letter));
        if (told["detail"] != id) continue;
        told["id"] = id, told["summary"] = parseJson(personal(server, troops));
        return writeJson(told);
    }
    return "";
}

using Battles = std::vector<std::pair<std::string, std::string>>; // by id; the last ones

static Responder battles([](LocalServer& server) {
    // The stored texts need this; the first battles take the home kingdom each time they are told.
    onMigration(server, [&](auto renumber) {
        for (auto& [id, report] : server.data<Battles>("Battles"))
            changeKingdoms(report, renumber);
    });
});

std::string tellBattle(LocalServer& server, const std::string& id)
{
    const auto& fought = server.data<Battles>("Battles");
    const auto known = std::ranges::find(fought, id, &Battles::value_type::first);
    if (known != fought.end()) return known->second;
    return tellFirstBattle(server, id);
}

void rememberBattle(LocalServer& server, const std::string& id, const std::string& report)
{
    constexpr size_t kMost = 30; // as many as the letters that tell of them
    auto& fought = server.data<Battles>("Battles");
    fought.emplace_back(id, report);
    size_t size = 0;
    for (const auto& [battle, text] : fought)
        size += text.size();
    // The oldest go first, and their bytes are taken off before they are erased. A single text
    // above the byte limit empties the list, itself included, and is not remembered.
    for (; fought.size() > kMost || size > kMostKept; fought.erase(fought.begin()))
        size -= fought.front().second.size();
}
