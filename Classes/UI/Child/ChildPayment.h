#pragma once
#include "Logic/Child/ChildDataManager.h"
#include "UI/Foundation/Controls.h"

// What children learn by costs items; gold makes up for those that are missing. The player is asked first, until he wants
// no more questions: then the button shows the gold.
struct SChildPayment {
    const char* note; // under which it is kept that he is not to be asked
    void pay(ChildDataManager::Price price, std::function<void()> paid) const;
    void show(Controls& ui, const char* text, const char* icon, ChildDataManager::Price price) const;

private:
    bool asks() const;
    std::string key() const;
};
inline constexpr SChildPayment kStudyPayment{"childStudyUseGold"},
    kTrainingPayment{"childSpecialTrainUseGold"};

// A talent's name and what it gives.
void showTalent(Controls& ui, const char* name, const char* value, int buff);
