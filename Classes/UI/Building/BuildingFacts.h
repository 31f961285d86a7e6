#pragma once
#include "Logic/Soldier/LogicNewSoldier.h"
#include "UI/Foundation/Texts/FilledText.h"

#include <vector>

constexpr int kStorehouse = 5; // a kind

// One thing that buildings of a kind do, with its value at each level. Details, the upgrade screen and the table of all
// levels show the same ones.
struct BuildingFact {
    using Value = std::string (*)(int kind, int level); // empty: nothing at this level
    using More = FilledText (*)(int kind, int level);   // what the player's effects add; none: nothing
    const char* name;                                   // its text; null: that of the resource
    Value value;
    int column = 0;              // in the table of all levels, from 1; 0: in none
    const char* title = nullptr; // there, where it is another one
    int resource = 0;            // whose picture and name it has
    More more = nullptr;
    enum Gain { Always, IfNew, Words, Never } gain = Always; // in the list of what the next level brings
    std::string (*own)() = nullptr; // what the player has now, where his own deeds change it
    Value cell = nullptr;           // in the table, where it differs

    std::string getName() const;
    std::string getTitle() const; // of its column
    std::string getIcon() const;
    std::string getCell(int kind, int level) const { return (cell ? cell : value)(kind, level); }
};
const std::vector<BuildingFact>& factsOf(int kind);      // in the order of the details
std::vector<const BuildingFact*> getColumnsOf(int kind); // in that of the table
// That higher barracks bring, and from which level on; null: they know them all.
std::pair<const LogicNewSoldier::Cell*, int> nextSoldier(int kind, int level);
