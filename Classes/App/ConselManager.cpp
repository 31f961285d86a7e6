#include "App/ConselManager.h"

#include "App/CSystemEnvironment.h"
#include "Config/Text.h"
#include "Config/Version.h"
#include "Config/XmlFile.h"
#include "Engine/App/MainThread.h"
#include "Engine/Core/Files.h"
#include "Net/MessageSubject.h"
#include "Protocol/Account/PMCommandMsg.h"

#include <cstdlib>

void ConselManager::Init(uint16_t port)
{
    if (!CUrlConfig::singleton().getGameInfo()->configTest || m_console) return;
    m_console = std::make_unique<Console>();
    const auto add =
        [this](const char* name, const char* help, void (ConselManager::*function)(const std::string&)) {
            m_console->addCommand(name, help, [function](const std::string& arguments) {
                MainThread::post([=] { (singleton().*function)(arguments); });
            });
        };
    add("gm", "GM \xC3\xFC\xC1\xEE:cmd", &ConselManager::gm); // the testers' terminals use GBK
    add("reload_text", "reload_text", &ConselManager::reloadText);
    add("change_account", "change_account qoxid", &ConselManager::changeAccount);
    m_console->listenOnTCP(port);
}

void ConselManager::gm(const std::string& command)
{
    if (!command.empty() && command[0] == '/')
        MessageSubject::singleton().send(CMSG_PM_COMMAND{.command = command});
}

// "reload_text NAME" reads the texts again; "reload_text NAME OTHER" takes OTHER wherever NAME is asked for.
void ConselManager::reloadText(const std::string& arguments)
{
    Files& files = Files::singleton();
    const auto names = table::split(arguments, ' ');
    if (!std::exchange(m_readsWritable, true)) {
        auto paths = files.getSearchPaths();
        paths.push_back(files.getWritableDirectory());
        files.setSearchPaths(paths);
    }
    if (names.size() == 2) files.setAlias(names[0], names[1]);

    const auto& environment = CSystemEnvironment::singleton();
    TextConfigManager::singleton().OnGameReloaded(); // a new one has read nothing yet
    auto& texts = TextConfigManager::singleton();
    texts.localLanguage = environment.getLocalLanguage();
    texts.curLanguage = environment.getCurLanguage();
    texts.initFromFile(TextConfigManager::Login, texts.curLanguage);
    texts.initFromFile(TextConfigManager::Main, texts.curLanguage);
    const std::string name = names.empty() ? "" : names[0];
    textsRead((files.getSize(name) > 0 ? "Success:" : "Failure:") + files.getFullPath(name));
}

void ConselManager::changeAccount(const std::string& id)
{
    accountChosen(std::strtoll(id.c_str(), nullptr, 10));
}
