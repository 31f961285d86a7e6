#pragma once
#include <string>

// Known to one source file only, so that all others come out of the compiler's cache wherever the project lies.
extern const std::string kSourceDir, kSampleDir; // end in "/"
