#pragma once
// The tables with a file in Sample/. Each test file adds those it covers; the tests in SampleTest.cpp run over all:
//
//     const bool added = addSampleTables<Rush_eventXml, Rush_event_rewardXml>();
#include "Tests/Config/ConfigTest.h"
#include "Tests/Config/TableCheck.h"

#include <map>

struct SampleTable {
    std::vector<std::string> files;
    int (*load)(); // the rows it then has; -1 when they are not in one place
    // For tables that want their attributes in order:
    const table::RowType* rows = nullptr;
    const table::RowType* cells = nullptr;
    const char* others = nullptr;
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

template <class T>
SampleTable sampleTable()
{
    if constexpr (requires { typename T::Head; })
        return {{T::file}, &loadedRows<T>, &T::Head::rowType(), &T::Cell::rowType(), kOthersIn<T>};
    else
        return {{T::file}, &loadedRows<T>, &T::Cell::rowType(), nullptr, kOthersIn<T>};
}
template <class... Tables>
bool addSampleTables()
{
    return addSampleTables({sampleTable<Tables>()...});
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
