#pragma once
#include "UI/Foundation/Rewards/RewardInfo.h"

// What an answer has brought: a dialog for who still waits for it. Past who does something else by now it flies.
void tellReward(const Rewards& rewards);
bool isElsewhere(); // by his last touch: an answer that comes now finds him at something else
