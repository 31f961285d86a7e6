#pragma once
#include "Engine/App/MainThread.h"
#include "Engine/Core/Files.h"
#include "Engine/Core/Log.h"
#include "Engine/Java/JavaBridge.h"
#include "Tests/Directories.h"
#include "Tests/Engine/TemporaryDirectory.h"
#include "Tests/World.h"

#include <fstream>
#include <sstream>

// The sample's files, a writable directory of its own, and a Java side that the test answers for.
class AppTest : protected TemporaryDirectory, public World { // the directory goes last
protected:
    AppTest()
    {
        s_log.clear();
        setLogListener([](const std::string& line) { s_log += line + '\n'; });
        Files::singleton().setResourceRoots({kSampleDir});
        Files::singleton().setWritableDirectory(path);
    }
    ~AppTest() override
    {
        MainThread::clear();
        setLogListener(nullptr);
    }
    static void setVersion(const std::string& attributes) // of this build
    {
        memoryFiles()["resource/local/verson.xml"] = "<version " + attributes + "/>";
    }
    static std::string called() // what Java was asked since the last call, "method argument ..."
    {
        std::ostringstream out;
        for (const auto& call : java().takeCalls()) {
            out << (out.tellp() > 0 ? "\n" : "") << call.method;
            for (const auto& argument : call.arguments)
                std::visit([&](const auto& value) { print(out, value); }, argument);
        }
        return out.str();
    }
    std::string readStored(const std::string& name) const // from the writable directory
    {
        std::ifstream file(path + name, std::ios::binary);
        return {std::istreambuf_iterator<char>(file), {}};
    }
    static std::string log() { return std::exchange(s_log, {}); }

private:
    template <class T>
    static void print(std::ostream& out, const T& value)
    {
        if constexpr (std::is_same_v<T, std::vector<std::string>>)
            for (const auto& text : value)
                out << " [" << text << ']';
        else if constexpr (std::is_same_v<T, JavaBytes>)
            out << ' ' << std::string(value.begin(), value.end());
        else if constexpr (!std::is_same_v<T, std::monostate>)
            out << ' ' << value;
    }
    static inline std::string s_log;
};
