#pragma once
#include <string>
#include <vector>

// Answers the game's calls into Java as a phone of our own would: a device that is known by its data directory, an
// account that logs in at once, no store. Scripts send further callbacks themselves. With servers ("host:port"), the
// game is told to log in there.
void answerAsJavaSide(const std::vector<std::string>& servers);
