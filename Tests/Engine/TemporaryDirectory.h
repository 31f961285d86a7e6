#pragma once
#include <gtest/gtest.h>

#include <cstdlib>
#include <filesystem>
#include <string>

// A directory of its own, so that test programs may run side by side.
class TemporaryDirectory {
public:
    TemporaryDirectory()
    {
        std::string pattern = testing::TempDir() + "game-test-XXXXXX";
        path = std::string(mkdtemp(pattern.data())) + "/";
    }
    ~TemporaryDirectory() { std::filesystem::remove_all(path); }
    TemporaryDirectory(const TemporaryDirectory&) = delete;
    std::string path;
};
