// Writes the larger edition's tables and texts into a folder, for --resources of the game and the local server.
#include "Tests/Directories.h"
#include "Tests/Edition.h"

#include <filesystem>
#include <fstream>

int main(int count, char** words)
{
    namespace fs = std::filesystem;
    if (count != 2) return 1;
    for (const char* folder : {"resource/xml", "resource/local/text"}) {
        const fs::path target = fs::path(words[1]) / folder;
        fs::create_directories(target);
        for (const auto& entry : fs::directory_iterator(kSampleDir + folder)) {
            std::ifstream in(entry.path(), std::ios::binary);
            const std::string content(std::istreambuf_iterator<char>(in), {});
            const std::string name = entry.path().filename().string();
            std::ofstream(target / name, std::ios::binary) << ofLargerEdition(folder + ('/' + name), content);
        }
    }
}
