/*
 * Holds two lists of messages against each other: the structs declared under Classes/Protocol,
 * read as text, and the lines of LocalServer/wire.txt. Both become sorted sets of id and name, so
 * a difference shows in either direction and equal ids stand side by side. A third scan takes
 * message names out of the test sources, to find messages that no test mentions. The findings
 * gather in one string, so that a single failure shows them together.
 */
#include "Tests/Directories.h"

#include <gtest/gtest.h>

#include <cstring>
#include <filesystem>
#include <fstream>
#include <map>
#include <set>

namespace {

struct Record {
    unsigned id;
    std::string name;
    // Compares the id first, then the name; the search for shared ids needs this order.
    auto operator<=>(const Record&) const = default;
};

std::set<Record> recordsOfTheWireTable()
{
    std::set<Record> records;
    std::ifstream in(kSourceDir + "LocalServer/wire.txt");
    for (std::string line; std::getline(in, line);) {
        char name[100];
        unsigned id;
        // The sign between number and name is matched but not counted, hence 2; lines of another
        // shape are skipped.
        if (std::sscanf(line.c_str(), "%u %*1[<>=x] %99s", &id, name) == 2) records.insert({id, name});
    }
    return records;
}

// Reads the declarations as text: no file may include all headers.
std::set<Record> recordsOfTheHeaders(std::string& problems)
{
    std::set<Record> records;
    std::map<std::string, std::string> files; // by struct
    for (const auto& entry : std::filesystem::recursive_directory_iterator(kSourceDir + "Classes/Protocol")) {
        if (entry.path().extension() != ".h") continue;
        const std::string file = entry.path().filename();
        std::ifstream in(entry.path());
        std::string current;
        for (std::string line; std::getline(in, line);) {
            char name[100];
            unsigned id;
            // The pattern starts at the first column, so an indented struct inside another does
            // not change the current name. Without a brace on the line it may be a mere forward
            // declaration.
            if (std::sscanf(line.c_str(), "struct %99[A-Za-z0-9_]", name) == 1 &&
                line.find('{') != line.npos) {
                current = name;
                const auto [first, isNew] = files.emplace(current, file);
                if (!isNew) problems += current + " stands in " + first->second + " and in " + file + '\n';
            } else if (const char* header = std::strstr(line.c_str(), "uint16_t length = 0, id = "))
                if (std::sscanf(header, "uint16_t length = 0, id = %u;", &id) == 1)
                    records.insert({id, current});
        }
    }
    return records;
}

std::set<std::string> wordsOfTheTests()
{
    std::set<std::string> words;
    for (const auto& entry : std::filesystem::directory_iterator(kSourceDir + "Tests/Protocol")) {
        std::ifstream in(entry.path());
        const std::string text{std::istreambuf_iterator<char>(in), {}};
        for (size_t at = 0; (at = text.find("MSG_", at)) != text.npos; ++at) {
            // Begins one character before the match, which turns MSG_ back into CMSG_.
            const size_t end = text.find_first_of(" ,;>{(", at);
            words.insert(text.substr(at - 1, end - at + 1));
        }
    }
    return words;
}

} // namespace

TEST(Messages, EachStandsOnceInTheHeadersAndInTheWireTable)
{
    std::string problems;
    const std::set<Record> declared = recordsOfTheHeaders(problems), listed = recordsOfTheWireTable();
    for (const auto& record : listed)
        if (!declared.contains(record))
            problems += std::to_string(record.id) + ' ' + record.name + " has no record\n";
    for (const auto& record : declared)
        if (!listed.contains(record))
            problems += std::to_string(record.id) + ' ' + record.name + " is not in the wire table\n";

    const std::set<std::string> tested = wordsOfTheTests();
    // Only names with one letter before MSG_ must be tested; DatabaseRequest, for one, is exempt.
    for (const auto& record : declared)
        if (record.name.find("MSG_") == 1 && !tested.contains(record.name))
            problems += record.name + " is in no test\n";

    const std::set<unsigned> shared = {0, 203, 21364};
    // Equal ids are neighbours here, so one look ahead is enough.
    for (auto record = declared.begin(), next = record; record != declared.end(); record = next)
        if (++next != declared.end() && next->id == record->id && !shared.contains(record->id))
            problems += record->name + " and " + next->name + " have the same id\n";
    EXPECT_EQ(problems, "");
}
