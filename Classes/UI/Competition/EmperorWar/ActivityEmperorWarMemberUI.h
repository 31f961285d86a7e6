#pragma once
#include "Protocol/Wars/EmperorWarElements.h"
#include "UI/Foundation/IUniqueDialog.h"
#include "UI/Foundation/Lists/List.h"

// Somebody of a group. Its leader may change his rank.
class ActivityEmperorWarMemberCell final : public IBaseUIComponent {
public:
    enum EStyle {
        kSignup, // while groups form: the leader has a menu for each member
        kPoints, // in the battle, seen from home
        kForce,  // on the battle map: who is at war
        kOthers, // of another group, or while groups are matched
    };
    ActivityEmperorWarMemberCell() : IBaseUIComponent("ui/alliance_war_member_cell.csb") {}
    void show(const SForceMemberInfo& member, int row, EStyle style = kForce);
};
void fillOwnGroup(List& list); // in the style that suits the stage

// What the leader may do with a member.
class ActivityEmperorWarMemberOpMenu final
    : public UniqueDialog<ActivityEmperorWarMemberOpMenu, SForceMemberInfo> {
public:
    ActivityEmperorWarMemberOpMenu()
        : UniqueDialog({.layout = "ui/emperor_war_op_mem_menu.csb", .fullScreen = false})
    {
    }
    void bindController() override;
    void initData(const SForceMemberInfo& member) override;
};

// A group and its members. It opens with the group's number.
class ActivityEmperorWarMemberUI final : public UniqueDialog<ActivityEmperorWarMemberUI, uint64_t> {
public:
    ActivityEmperorWarMemberUI() : UniqueDialog({.layout = "ui/EmperorWarMember.csb", .directClose = true}) {}
    void bindController() override;
    void initData(const uint64_t& group) override;

private:
    void request();
    void UpdatePageData();
    List m_members{ui, "m_pListView"};
};
void showGroupHead(Controls& ui, uint64_t group); // its name, its size and strength or its points and place
