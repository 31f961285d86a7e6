#pragma once
#include "Protocol/Lord/LordCatchMsg.h"
#include "UI/Foundation/IBaseUIComponent.h"
#include "UI/Foundation/IUniqueDialog.h"
#include "UI/Foundation/Lists/List.h"

// A lord in the player's prison: what he pays, how long he stays, and what may be done with him. In the second part of
// his stay he can be put to work.
class PrisionerCell final : public IBaseUIComponent {
public:
    explicit PrisionerCell(bool canWork)
        : IBaseUIComponent(canWork ? "ui/build_prisoner_2.csb" : "ui/build_prisoner_1.csb")
    {
    }
    void bindController() override;
    void show(const LordCathInfo& prisoner);
    int64_t playerId() const { return m_playerId; }

private:
    void updateTime();
    void punishSlave();
    int64_t m_playerId = 0;
};

// One thing that happened to a prisoner.
class PunishRecordCell final : public IBaseUIComponent {
public:
    PunishRecordCell() : IBaseUIComponent("ui/build_prison_record.csb") {}
    void show(const PunishRecord& record);
    static std::string textOf(const PunishRecord& record);
    static std::string timeOf(const PunishRecord& record);
};

// The prison: its guests, the strength that they give, and what happened there.
class PrisonUI final : public UniqueDialog<PrisonUI> {
public:
    PrisonUI() : UniqueDialog({.layout = "ui/build_prison.csb", .directClose = true, .bottomMargin = 0}) {}
    void bindController() override;
    void initControls() override;
    void onKeyBackImplement() override { closeUpper("m_pPunishInfoPanel"); }

private:
    void updatePrisoners();
    void updateSecond();
    void updateBonus();
    void onRespPunishRecord();
    void showRecords(bool isShown);
    List m_prisoners{ui, "m_pListPrisioner"};
    List m_records{ui, "m_pPunishRecordListView"};
    std::vector<int64_t> m_working; // who could be put to work when the list was made
};
