#pragma once
#include "Base/NumberValue.h"
#include "UI/Foundation/Growth/NeedRow.h"

// Several resources for one thing. Who goes to buy one of them sees there what is needed of the others, too.
std::vector<SNeed> needsOfResources(const std::vector<NumberValue>& costs);
void buyMissing(int resource, const std::vector<NumberValue>& costs);
