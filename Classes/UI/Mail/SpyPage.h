#pragma once
#include "UI/Mail/MailSections.h"

// All that a scout saw, or why he saw nothing.
void fillSpyPage(List& page, const SpyReport& report, const CMail& mail);
