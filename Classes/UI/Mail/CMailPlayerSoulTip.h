#pragma once
#include "Logic/Battle/BattleDetailReport.h"
#include "UI/Foundation/IUniqueDialog.h"

// The souls that a hero of a battle wore, beside his head.
struct SPlayerSouls {
    float x = 0, y = 0; // of the head, on the screen
    std::vector<SlotsInfo> souls = {};
};
class CMailPlayerSoulTip final : public UniqueDialog<CMailPlayerSoulTip, SPlayerSouls> {
public:
    CMailPlayerSoulTip()
        : UniqueDialog(
              {.layout = "ui/mail_player_soul_tip.csb",
               .level = 12,
               .directClose = true,
               .fullScreen = false})
    {
    }
    void bindController() override;
    void initData(const SPlayerSouls& souls) override;
};
