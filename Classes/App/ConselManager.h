#pragma once
#include "Engine/Core/Signal.h"
#include "Engine/Core/Single.h"
#include "Engine/Net/Console.h"

#include <memory>

// The testers' console. Only test builds open it.
class ConselManager final : public Single<ConselManager> {
public:
    Signal<int64_t> accountChosen;        // the game starts anew as this account
    Signal<const std::string&> textsRead; // whether and where the texts were found, for a tip

    void Init(uint16_t port = 5679); // 0: any free one
    uint16_t getPort() const { return m_console ? m_console->getPort() : 0; }

private:
    void gm(const std::string& command);
    void reloadText(const std::string& arguments);
    void changeAccount(const std::string& id);
    bool m_readsWritable = false;
    std::unique_ptr<Console> m_console;
};
