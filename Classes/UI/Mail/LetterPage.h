#pragma once
#include "UI/Mail/MailSections.h"

// A letter with all that came with it.
void fillLetterPage(List& page, const MailPtr& letter);
