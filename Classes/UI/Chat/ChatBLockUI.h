#pragma once
#include "Protocol/Social/ChatElements.h"
#include "UI/Foundation/IUniqueDialog.h"
#include "UI/Foundation/Lists/List.h"
#include "UI/Foundation/Lists/Tabs.h"

class ChatBLockCell final : public IBaseUIComponent { // a blocked player
public:
    ChatBLockCell() : IBaseUIComponent("ui/chat_talkinfo_shields_cell.csb") {}
    void bindController() override { ui.localise("m_pButtonSure"); }
    void show(const BlockInfo& block);
};

class ChatBLockSettingCell1 final : public IBaseUIComponent { // whether a channel chooses who is heard
public:
    ChatBLockSettingCell1() : IBaseUIComponent("ui/chat_block_setting_item_1.csb") {}
    void bindController() override { ui.localise("m_pButtonOn", "m_pButtonOff"); }
    void show(const ChatBlockCondition& condition);
};

class ChatBLockSettingCell2 final : public IBaseUIComponent { // and whom it chooses
public:
    ChatBLockSettingCell2() : IBaseUIComponent("ui/chat_block_setting_item_2.csb") {}
    void bindController() override;
    void show(const ChatBlockCondition& condition);

private:
    void bindNumber(const char* field, std::function<void(int64_t)> typed);
    void showNumbers();
    ChatBlockCondition m_condition;
};

// Whom the player does not want to hear: the weak, by channel, and single players.
class ChatBLockUI final : public UniqueDialog<ChatBLockUI> {
public:
    ChatBLockUI();
    void bindController() override;
    void initControls() override;

private:
    void initBlockSetting();
    void initListview();
    List m_settings{ui, "m_pListViewSetting"}, m_blocks{ui, "m_pListViewShield"};
    Tabs m_tabs;
};
