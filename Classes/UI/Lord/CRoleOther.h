#pragma once
#include "Logic/Lord/OtherLord.h"
#include "UI/Foundation/IUniqueDialog.h"
#include "UI/Foundation/Lists/List.h"
#include "UI/Lord/RoleFacts.h"

// Another player's lord, as the server told last: what he wears, what he has done, and what may be asked of him.
class CRoleOther final : public UniqueDialog<CRoleOther> {
public:
    CRoleOther() : UniqueDialog({.layout = "ui/roles_system_2.csb", .directClose = true}) {}
    void bindController() override;
    void initData(const NoData&) override { updateUI(); }

private:
    void updateUI();
    void updateSignature();
    void updateInviteButton();
    void updateFriendStatus();
    void showEquipment();
    void onBtnKick();
    BottomBar m_buttons{ui, 4}; // the last is for friends
    List m_facts{ui, "m_pListView"};
    float m_signatureHeight = 0;
};

// One in words and numbers. It stays open below pages of others.
class CRoleDetailOther final : public UniqueDialog<CRoleDetailOther, OtherLord> {
public:
    CRoleDetailOther()
        : UniqueDialog({.layout = "ui/roles_other_detail.csb", .directClose = true, .bottomMargin = 0})
    {
    }
    void bindController() override;
    void initData(const OtherLord& lord) override;

private:
    List m_deeds{ui, "m_pListView"};
};
