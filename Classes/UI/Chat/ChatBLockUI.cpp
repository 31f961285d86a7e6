#include "UI/Chat/ChatBLockUI.h"

#include "Config/Lord.h"
#include "Logic/Chat/ChatManager.h"
#include "Logic/PlayerDisplay.h"
#include "Logic/PlayerUser.h"
#include "Protocol/Social/ChatMsg.h"
#include "UI/Foundation/Inputs/TextInputs.h"
#include "UI/Foundation/Layouts/GrowWith.h"
#include "UI/Foundation/Texts/FilledText.h"
#include "UI/Foundation/Tips/CSystemTip.h"
#include "UI/League/LeagueFlagCell.h"

void ChatBLockCell::show(const BlockInfo& block)
{
    if (const auto* head = CLordHeadConfig::singleton().getHeadInfo(block.nHead))
        ui.image("m_pImageIcon", head->SmallIcon);
    LeagueFlagCell::create(block.nLeagueFlag, ui.find(Name<>("m_pImageFlag")));
    ui.text(
        "m_pTextName", "tid_chat_blacklist_name",
        getNameWithLeague(block.strPlayerLeagueName, block.strPlayerName));
    ui.showLong("m_pTextName");
    ui.text("m_pTextNum", "tid_chat_main_power", getFormatValue(kAttrPower, block.n64Power));
    ui.click("m_pButtonSure", [id = block.un64PlayerId, name = block.strPlayerName] {
        CSystemTip::showTid("tid_chat_main_screen_cancel", name);
        chat().deleteBlock(id);
    });
}

void ChatBLockSettingCell1::show(const ChatBlockCondition& condition)
{
    const bool isWorld = condition.nChannel == eCC_World, isOpen = condition.bOpen;
    ui.text("m_pTextTitle", isWorld ? "chat_block_chat" : "chat_block_privateChat");
    ui.showLong("m_pTextTitle");
    const char* tip = isWorld ? isOpen ? "chat_block_chat_open" : "chat_block_chat_close"
        : isOpen              ? "chat_block_private_chat_open"
                              : "chat_block_private_chat_close";
    growWithText(*this, "m_pTextTip", FilledText(tip).get());
    ui.show("m_pButtonOn", isOpen);
    ui.show("m_pButtonOff", !isOpen);
    for (const char* button : {"m_pButtonOn", "m_pButtonOff"})
        ui.click(button, [this, condition, button] {
            ui.await<CMSG_CHAT_SET_BLOCK_CONDITION_RETURN>(button);
            chat().request_CHAT_SET_BLOCK_CONDITION_REQUEST(
                {.bOpen = !condition.bOpen, .nChannel = condition.nChannel, .ucMinLevel = 1});
        });
}

void ChatBLockSettingCell2::bindController()
{
    static constexpr int64_t kHighest = 30;
    ui.localise("m_pTextLimitTitle", "m_pTextLevel", "m_pTextPower", "Button_save");
    bindNumber("TextField_level", [this](int64_t level) {
        m_condition.ucMinLevel = uint8_t(std::clamp<int64_t>(level, 1, kHighest));
    });
    bindNumber("TextField_power", [this](int64_t power) { m_condition.n64MinPower = power; });
    ui.click("Button_save", [this] {
        for (const char* name : {"TextField_level", "TextField_power"})
            if (auto* field = ui.find(Name<TextField>(name))) field->closeKeyboard();
        ui.await<CMSG_CHAT_SET_BLOCK_CONDITION_RETURN>("Button_save");
        chat().request_CHAT_SET_BLOCK_CONDITION_REQUEST(m_condition);
    });
}

void ChatBLockSettingCell2::bindNumber(const char* name, std::function<void(int64_t)> typed)
{
    constexpr int kDigits = 15;
    TextField* field = ui.input(name);
    if (!field) return;
    field->setMaxLength(kDigits);
    typeNumber(*field, [this, typed](int64_t number) {
        typed(number);
        showNumbers();
    });
}

void ChatBLockSettingCell2::show(const ChatBlockCondition& condition)
{
    m_condition = condition;
    showNumbers();
}

void ChatBLockSettingCell2::showNumbers()
{
    ui.text("TextField_level", "chat_block_textfield_num", int(m_condition.ucMinLevel));
    ui.text("TextField_power", "chat_block_textfield_num", m_condition.n64MinPower);
}

ChatBLockUI::ChatBLockUI()
    : UniqueDialog({.layout = "ui/chat_talkinfo_shields.csb", .directClose = true}),
      m_tabs(
          ui,
          {{"m_pTabButton_1", "m_pTextItemTitle1", "m_pImageTabBtn_1", "Panel_setting"},
           {"m_pTabButton_2", "m_pTextItemTitle2", "m_pImageTabBtn_2", "Panel_shield"}})
{
}

void ChatBLockUI::bindController()
{
    ui.localise("m_pTextChatText", "m_pTextTip", "m_pTextItemTitle1", "m_pTextItemTitle2");
    listen(chat().blocksChanged, [this] { initListview(); });
    listen(chat().blockConditionChanged, [this](bool isSaved) {
        if (isSaved) return CSystemTip::showTid("chat_block_set_sucess"); // what else he typed stays
        initBlockSetting();
    });
}

void ChatBLockUI::initControls()
{
    initBlockSetting();
    initListview();
    m_tabs.choose(0);
}

void ChatBLockUI::initBlockSetting()
{
    m_settings.clear();
    for (const ChatChannel channel : {eCC_World, eCC_Personal}) {
        const auto* known = chat().getChatBlockCondition(channel);
        const auto condition = known ? *known : ChatBlockCondition{.nChannel = channel, .ucMinLevel = 1};
        m_settings.add<ChatBLockSettingCell1>(condition);
        if (condition.bOpen) m_settings.add<ChatBLockSettingCell2>(condition);
    }
}

void ChatBLockUI::initListview()
{
    m_blocks.clear();
    for (const auto& [id, block] : chat().getBlocks())
        m_blocks.add<ChatBLockCell>(block);
    ui.show("m_pTextTip", m_blocks.size() == 0);
}
