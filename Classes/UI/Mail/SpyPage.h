#pragma once
#include "UI/Mail/MailSections.h"

// All that a scout saw, or why he saw nothing; with the name of the player who shared it, if anybody did.
void fillSpyPage(List& page, const SpyReport& report, const CMail& mail, const std::string& sharer);
