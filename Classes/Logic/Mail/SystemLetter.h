#pragma once
#include "Logic/Mail/CMail.h"

#include <optional>

// The words of the game's own letters. Most carry the number of a row in the table of such letters, and what its texts are
// filled with; some numbers fill theirs in a way of their own.
struct SystemLetter {
    explicit SystemLetter(const CMail& mail);
    std::string title, text;
    std::vector<MailAccessory> gifts;
    std::optional<BattleReport::Resource> reward; // that he has already: it is only told
    bool showsAmounts = false;                    // its gifts are listed as an income
    std::vector<int> dominions;                   // whose bonuses it tells
    int dominionLevel = 0;
    int placeDominion = 0, place = 0; // an office, whose bonuses it tells
    int boughtPack = 0;
    std::vector<int> packEffects; // that it brings beside its gifts, for so many days
    int packDays = 0;
    bool isRansom = false; // its gifts are what a prisoner paid

private:
    void addPack(int pack);
};
