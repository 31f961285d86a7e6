#pragma once
#include "Engine/Core/Single.h"
#include "Logic/PerPlayer.h"

#include <string>

struct LanguageData;

// Two actions of the settings: another language, and a gift code.
class CSetingManager final : public Single<CSetingManager> {
public:
    void switchLanguage(const LanguageData& language);       // asks first: the game logs in again
    void requestCDKey(const std::string& code);              // letters and digits; a tip tells the result
    const std::string& getLastCode() { return *m_lastCode; } // as long as it has brought nothing

private:
    PerPlayer<std::string> m_lastCode;
};
