#pragma once
#include <string>

// For a folder of the device that would grow for ever: all but so many of its files go, the oldest first.
void keepNewestFiles(const std::string& folder, size_t count);
