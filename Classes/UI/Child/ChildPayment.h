#pragma once
#include "Logic/Child/ChildDataManager.h"
#include "UI/Foundation/Controls.h"

// Studies and trainings cost things; what the player lacks he may buy with gold, after he was asked.
void payForChild(ChildDataManager::Price price, std::function<void()> pay);
void showPrice(Controls& ui, const char* text, ChildDataManager::Price price); // red: he lacks some

// The name and the effect of a talent.
void showTalent(Controls& ui, const char* name, const char* value, int buff);
