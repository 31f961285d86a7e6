#pragma once
#include <cstdint>
#include <string>
#include <vector>

// Something that the player gets.
struct RewardInfo {
    enum Type { Attribute, Item, Equipment, OwnedPiece, Soldier } type = Attribute;
    int id = 0;
    int64_t count = 0;
    std::string text = {}; // shown in place of the count
    bool isHighlighted = false;
};
using Rewards = std::vector<RewardInfo>;

// How a reward is called and shown. An empty name: nobody knows it.
struct SRewardLook {
    std::string name, icon;
    int quality = -1; // its name has the quality's colour; -1: none
};
SRewardLook lookOf(const RewardInfo& reward);
std::string countOf(const RewardInfo& reward);
