#pragma once
#include "LocalServer/County.h"

// Anybody whom a league or a search has named, described as the county's own people are, for the time of the call.
void asResident(
    LocalServer& server, uint64_t player, const std::function<void(const County::Resident&)>& use);
std::string tagOf(LocalServer& server, const County::Resident& one); // of the league that he is in now
int32_t figureOf(const County::Resident& one);
int8_t languageOf(const County::Resident& one);
