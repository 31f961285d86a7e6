#pragma once
// The tables with a file in Sample/. Each test file adds those it covers; the tests in SampleTest.cpp run over all:
//
//     const bool added = addSampleTables<Rush_eventXml, Rush_event_rewardXml>();
#include "Tests/Config/ConfigTest.h"
#include "Tests/Config/TableCheck.h"

#include <map>

struct SampleTable {
    std::vector<std::string> files;
    int (*load)();             // the rows it then has; -1 when they are not in one place
    void (*check)() = nullptr; // that all attributes are read, for tables that want them in order
};
bool addSampleTables(const std::vector<SampleTable>& tables);

// The files of Sample/, under both names that tables use: xml/... and resource/xml/...
const std::map<std::string, std::string>& sampleFiles();

template <class T>
int loadedRows()
{
    auto& t = T::singleton();
    if constexpr (requires { t.rows.size(); })
        return int(t.rows.size());
    else if constexpr (requires { t.getDataArr(); })
        return int(t.getDataArr().size());
    else
        return -1;
}

template <class... Tables>
bool addSampleTables()
{
    return addSampleTables({{{Tables::file}, &loadedRows<Tables>, &checkFile<Tables>}...});
}

class Sample : public ConfigTest {
protected:
    Sample() { memoryFiles() = sampleFiles(); }
    static int reload(const SampleTable& table)
    {
        GameConfigManager::singleton().doReloaded();
        return table.load();
    }
    static void agree(bool found, const std::string& what, auto... ids) // a row that another table names
    {
        std::string text = what;
        ((text += ' ' + std::to_string(ids)), ...);
        EXPECT_TRUE(found) << text;
    }
};
