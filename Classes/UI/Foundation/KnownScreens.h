#pragma once
#include <string>

// Whether a screen of that class exists. A button whose target does not is hidden.
bool isScreenKnown(const std::string& className);
