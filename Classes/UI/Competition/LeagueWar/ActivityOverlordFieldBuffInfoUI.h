#pragma once
#include "UI/Foundation/IUniqueDialog.h"
#include "UI/Foundation/Lists/List.h"

// A buff on the battle map, and what it does.
class ActivityOverlordFieldBuffCell final : public IBaseUIComponent {
public:
    struct Buff {
        std::string name, city; // text ids; no city: it is the war's own
        bool isHeld = true;     // by the player's league
        std::vector<int> effects;
    };
    ActivityOverlordFieldBuffCell() : IBaseUIComponent("ui/overlord_field_buff_cell.csb") {}
    void show(const Buff& buff);

private:
    List m_effects{ui, "m_pListBuff"};
};

// The buffs of the running war: its own, then those of the cities that the player's league holds, then the others.
class ActivityOverlordFieldBuffInfoUI final : public UniqueDialog<ActivityOverlordFieldBuffInfoUI> {
public:
    ActivityOverlordFieldBuffInfoUI()
        : UniqueDialog({.layout = "ui/overlord_field_buff_info.csb", .fullScreen = false})
    {
    }
    void bindController() override;
    void initControls() override;

private:
    void updateDominionInfo();
    List m_buffs{ui, "m_pListBuff"};
};

// What a city of the battle map is worth. It opens with its id.
class DominionStateUI final : public UniqueDialog<DominionStateUI, int> {
public:
    DominionStateUI() : UniqueDialog({.layout = "ui/dominion_state.csb", .fullScreen = false}) {}
    void bindController() override { ui.localise("m_pTextTitle", "m_pScoreText", "m_pBufferText"); }
    void initData(const int& city) override;
};
