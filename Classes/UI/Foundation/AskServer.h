#pragma once
#include "Engine/Scene/Node.h"

#include <functional>

// Asks the server for what a screen shows: now, and again after each new login, as what it said meanwhile is lost. What
// the screen shows by `follow` stays until the new answer is there, and no new spinner covers it.
void askServer(Node& screen, std::function<void()> ask);
bool isRepeatedAsk(); // during `ask`
bool isAskingAgain(const Node& screen);
