#include "Engine/Core/Log.h"

#include <benchmark/benchmark.h>

void addScreens(); // one for each sample screen

int main(int count, char** words)
{
    setLogListener([](const std::string&) {}); // the figures only
    benchmark::Initialize(&count, words);
    if (benchmark::ReportUnrecognizedArguments(count, words)) return 1;
    addScreens();
    benchmark::RunSpecifiedBenchmarks();
}
