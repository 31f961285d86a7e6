#pragma once
#include "Protocol/Wars/DominionActionMsg.h"
#include "UI/Foundation/IUniqueDialog.h"
#include "UI/Foundation/Lists/List.h"
#include "UI/Foundation/Lists/LongList.h"
#include "UI/League/LeagueMemberList.h"

// Something that the king may give away.
class EmpireRewardCell final : public IBaseUIComponent {
public:
    EmpireRewardCell() : IBaseUIComponent("ui/empire_reward_cell.csb") {}
    void show(const KingRewardInfo& reward);
};

class EmpireRewardUI final : public UniqueDialog<EmpireRewardUI> {
public:
    EmpireRewardUI()
        : UniqueDialog({.layout = "ui/empire_reward.csb", .directClose = true, .bottomMargin = 0})
    {
    }
    void bindController() override;
    void initData(const NoData&) override;

private:
    void refreshUI();
    List m_rewards{ui, "m_pListViewAll"};
};

// Who has got one of them.
class EmpireRewardRecordCellUI final : public IBaseUIComponent {
public:
    EmpireRewardRecordCellUI() : IBaseUIComponent("ui/empire_reward_record_cell.csb") {}
    void show(const KingRewardPlayer& receiver) { ui.text("m_pTextName", own, receiver.playerName); }
};
class EmpireRewardRecordUI final : public UniqueDialog<EmpireRewardRecordUI, std::vector<KingRewardPlayer>> {
public:
    EmpireRewardRecordUI()
        : UniqueDialog({.layout = "ui/empire_reward_record.csb", .level = 11, .directClose = true})
    {
    }
    void bindController() override { ui.localise("m_pTextTitle", "m_pTextNullTip"); }
    void initData(const std::vector<KingRewardPlayer>& receivers) override;

private:
    LongList<EmpireRewardRecordCellUI, KingRewardPlayer> m_receivers{ui, "m_pPanelAll"};
};

// The king chooses who gets it.
class CEmpireMemberUI final : public UniqueDialog<CEmpireMemberUI, int> { // the item
public:
    CEmpireMemberUI();
    void bindController() override;
    void initData(const int& item) override;

private:
    void onMemberClicked(const SLeagueMemberInfo& member) const;
    LeagueMemberBaseUI m_list;
};

// What the emperor's reign brings to everybody.
class EmpireBuffInfoUI final : public UniqueDialog<EmpireBuffInfoUI> {
public:
    EmpireBuffInfoUI() : UniqueDialog({.layout = "ui/emperor_buf_info.csb", .directClose = true}) {}
    void bindController() override { ui.localise("m_pTextinfo", "m_pDesc1", "m_pDesc2"); }
    void initControls() override;

private:
    List m_effects{ui, "m_pListView"};
};
