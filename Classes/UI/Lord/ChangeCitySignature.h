#pragma once
#include "UI/Foundation/IUniqueDialog.h"
#include "UI/Foundation/Inputs/NameInput.h"

// What stands below a castle on the map: the player's own, or that of a lord in his prison.
class ChangeCitySignature final : public UniqueDialog<ChangeCitySignature, uint64_t> { // whose; 0: his own
public:
    ChangeCitySignature() : UniqueDialog({.layout = "ui/city_signature.csb", .directClose = true}) {}
    void bindController() override;
    void initData(const uint64_t& playerId) override;

private:
    bool isOwn() const;
    void confirm();
    NameInput m_words{ui};
    uint64_t m_whose = 0;
};
