#pragma once
#include "Protocol/Family/ChildMsg.h"
#include "UI/Foundation/IUniqueDialog.h"
#include "UI/Foundation/Lists/List.h"

// Somebody asks for one of the player's children.
class ChildMarriageProposeItemUI final : public IBaseUIComponent {
public:
    ChildMarriageProposeItemUI() : IBaseUIComponent("ui/child_marriage_propose_item.csb") {}
    void bindController() override;
    void show(const MarryRequestInfo& proposal);

private:
    MarryRequestInfo m_proposal;
};

// All who ask.
class ChildMarriageProposeUI final : public UniqueDialog<ChildMarriageProposeUI> {
public:
    ChildMarriageProposeUI() : UniqueDialog({.layout = "ui/child_marriage_propose.csb", .directClose = true})
    {
    }
    void bindController() override;
    void initData(const NoData&) override;

private:
    void updateUI();
    List m_proposals{ui, "m_pListView"};
};

// Who a proposed child is, and what a marriage costs. A proposal that was read in the chat does not expire.
class ChildMarriageObjectInfoUI final : public UniqueDialog<ChildMarriageObjectInfoUI, MarryRequestInfo> {
public:
    ChildMarriageObjectInfoUI()
        : UniqueDialog(
              {.layout = "ui/child_marriage_object_info.csb",
               .level = 11,
               .directClose = true,
               .fullScreen = false})
    {
    }
    void bindController() override;
    void initData(const MarryRequestInfo& proposal) override;

private:
    void updateItems();
};

// Which of the player's children it shall be.
class ChildMarriageSelectMemberItemUI final : public IBaseUIComponent {
public:
    ChildMarriageSelectMemberItemUI() : IBaseUIComponent("ui/child_marriage_select_member_item.csb") {}
    void show(uint64_t child);
};
class ChildMarriageSelectMemberUI final : public UniqueDialog<ChildMarriageSelectMemberUI, MarryRequestInfo> {
public:
    ChildMarriageSelectMemberUI()
        : UniqueDialog(
              {.layout = "ui/child_marriage_select_member.csb",
               .level = 12,
               .directClose = true,
               .fullScreen = false})
    {
    }
    void bindController() override;
    void initData(const MarryRequestInfo& proposal) override;

private:
    void updateSelectButtonVisible();
    void turn(int pages);
    void onClickAccept();
    std::vector<uint64_t> m_children;
};
