#include "Tests/Directories.h"

const std::string kSourceDir = SOURCE_DIR, kSampleDir = kSourceDir + "Sample/";
