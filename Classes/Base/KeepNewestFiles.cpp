/*
 * Lists the regular files directly in a folder with their write times, sorts them and removes
 * those from position `count` on.
 */
#include "Base/KeepNewestFiles.h"

#include "Engine/Core/Files.h"

#include <algorithm>
#include <filesystem>

void keepNewestFiles(const std::string& folder, size_t count)
{
    namespace fs = std::filesystem;
    Files::singleton().createDirectory(folder);
    std::error_code error;
    std::vector<std::pair<fs::file_time_type, std::string>> files;
    for (const auto& file : fs::directory_iterator(Files::singleton().getWritablePath(folder), error))
        if (file.is_regular_file(error))
            files.emplace_back(file.last_write_time(error), folder + '/' + file.path().filename().string());
    // Newest first; at equal times the greater path comes first.
    std::ranges::sort(files, std::greater{});
    for (size_t i = count; i < files.size(); ++i)
        Files::singleton().remove(files[i].second);
}
