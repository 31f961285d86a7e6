#include "App/IConsoleCommandListener.h"

#include <algorithm>

IConsoleCommandListener::IConsoleCommandListener()
{
    getCommandListeneres().insert(this);
}

IConsoleCommandListener::~IConsoleCommandListener()
{
    getCommandListeneres().erase(this);
}

std::set<IConsoleCommandListener*>& IConsoleCommandListener::getCommandListeneres()
{
    static auto& all = *new std::set<IConsoleCommandListener*>; // listeners may live until the process ends
    return all;
}

bool IConsoleCommandListener::processConsoleCommand(const std::string& name, const Arguments& arguments)
{
    const auto command = m_commands.find(name);
    if (command == m_commands.end()) return false;
    command->second(arguments);
    return true;
}

bool IConsoleCommandListener::processAllConsoleCommand(const std::string& name, const Arguments& arguments)
{
    return std::ranges::any_of(getCommandListeneres(), [&](auto* listener) {
        return listener->processConsoleCommand(name, arguments);
    });
}

IConsoleManager& IConsoleCommandListener::getSharedConsole()
{
    static NullConsoleManager none;
    return none;
}

void IConsoleCommandListener::doRegisterAllCommand()
{
    for (auto* listener : getCommandListeneres())
        getSharedConsole().Register(listener);
}
