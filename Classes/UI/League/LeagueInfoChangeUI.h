#pragma once
#include "Protocol/League/LeagueElements.h"
#include "UI/Foundation/IUniqueDialog.h"
#include "UI/Foundation/Lists/List.h"

// One setting of the league: a title that a tap opens, and below it what can be changed.
class LeagueInfoChangeCell : public IBaseUIComponent {
public:
    explicit LeagueInfoChangeCell(const char* layout) : IBaseUIComponent(layout) {}
    void bindController() override;
    void initController() override;
    void show() {} // nothing but itself

protected:
    virtual void bindCellCtrl() = 0;
    void setUnused(float height); // of its box
    void showCost(Name<TextHolder> name, const NumberValue& cost);
    void clearWhenChanged(ELeagueAttrType type); // what was typed: it is bought

private:
    void setOpen(bool open);
    Size m_size;
    float m_unused = 0;
    bool m_isOpen = false;
};

class LeagueInfoChangeCellDeclaration final : public LeagueInfoChangeCell {
public:
    LeagueInfoChangeCellDeclaration() : LeagueInfoChangeCell("ui/alliance_change_declaration.csb") {}

private:
    void bindCellCtrl() override;
    void updateLimitText();
    std::string m_told; // what the league says
};

class LeagueInfoChangeCellRecruit final : public LeagueInfoChangeCell {
public:
    LeagueInfoChangeCellRecruit() : LeagueInfoChangeCell("ui/alliance_change_recruit.csb") {}

private:
    static constexpr int kMaxLevel = 30;
    struct Limit {
        ELeagueAttrType type;
        Name<TextField> field;
        std::string told = {}; // what the league asks for
    };
    void bindCellCtrl() override;
    void updateInfo();
    void updateLimits();
    void updateSave();
    void setOpenToAll(bool open);
    bool isTyped(const Limit& limit);
    void save();
    Limit m_limits[2] = {
        {ELeagueAttrType::JoinLevelLimit, {"TextField_level"}},
        {ELeagueAttrType::JoinPowerLimit, {"TextField_power"}}};
};

class LeagueInfoChangeCellGuildName final : public LeagueInfoChangeCell {
public:
    LeagueInfoChangeCellGuildName() : LeagueInfoChangeCell("ui/alliance_change_guildname.csb") {}

private:
    void bindCellCtrl() override;
};

class LeagueInfoChangeCellAbbreviation final : public LeagueInfoChangeCell {
public:
    LeagueInfoChangeCellAbbreviation() : LeagueInfoChangeCell("ui/alliance_change_abbreviation.csb") {}

private:
    void bindCellCtrl() override;
};

class LeagueInfoChangeCellGuildLanguage final : public LeagueInfoChangeCell {
public:
    LeagueInfoChangeCellGuildLanguage() : LeagueInfoChangeCell("ui/alliance_change_language.csb") {}

private:
    void bindCellCtrl() override;
    List m_languages{ui, "ListView_2"};
};

// The league's settings, as far as the player's rank may change them.
class LeagueInfoChangeUI final : public UniqueDialog<LeagueInfoChangeUI> {
public:
    LeagueInfoChangeUI();
    ~LeagueInfoChangeUI() override;
    void bindController() override;
    void initControls() override;

private:
    List m_settings{ui, "m_pListView"};
};
