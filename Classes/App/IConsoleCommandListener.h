#pragma once
#include <functional>
#include <map>
#include <set>
#include <string>
#include <vector>

class IConsoleCommandListener;

class IConsoleManager {
public:
    virtual ~IConsoleManager() = default;
    virtual void Register(IConsoleCommandListener* listener) = 0;
    virtual void UnRegister(IConsoleCommandListener* listener) = 0;
};
class NullConsoleManager final : public IConsoleManager {
public:
    void Register(IConsoleCommandListener*) override {}
    void UnRegister(IConsoleCommandListener*) override {}
};

// Declares console commands of its own, for as long as it lives.
class IConsoleCommandListener {
public:
    using Arguments = std::vector<std::string>;
    using Commands = std::map<std::string, std::function<void(const Arguments&)>>;
    IConsoleCommandListener();
    IConsoleCommandListener(const IConsoleCommandListener&) = delete;
    virtual ~IConsoleCommandListener();
    // false: not its own
    virtual bool processConsoleCommand(const std::string& name, const Arguments& arguments);
    Commands& getConsoleCommands() { return m_commands; }

    // by the first that can
    static bool processAllConsoleCommand(const std::string& name, const Arguments& arguments);
    static std::set<IConsoleCommandListener*>& getCommandListeneres();
    static IConsoleManager& getSharedConsole();
    static void doRegisterAllCommand();

private:
    Commands m_commands;
};
