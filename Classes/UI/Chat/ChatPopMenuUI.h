#pragma once
#include "UI/Foundation/IUniqueDialog.h"
#include "UI/Foundation/Lists/List.h"
#include "UI/Foundation/Texts/FilledText.h"

struct ChatMenuItem {
    FilledText label;
    std::string icon;
    std::function<void()> action;
    // Until then, by the server's clock, it waits and shows this text with the seconds.
    int64_t enabledSec = 0;
    const char* waitingText = "";
};
struct ChatMenuInfo {
    std::string title; // as it stands
    std::vector<ChatMenuItem> items;
};

class ChatMenuCell final : public IBaseUIComponent {
public:
    ChatMenuCell() : IBaseUIComponent("ui/chat_popmenu_cell.csb") {}
    void show(const ChatMenuItem& item);
};

// What can be done with a line or a talk. Choosing something closes it.
class ChatPopMenuUI final : public UniqueDialog<ChatPopMenuUI, ChatMenuInfo> {
public:
    ChatPopMenuUI()
        : UniqueDialog(
              {.layout = "ui/chat_popmenu.csb", .level = 15, .directClose = true, .fullScreen = false})
    {
    }
    void initControls() override;
    void initData(const ChatMenuInfo& menu) override;

private:
    Size m_panelSize, m_listSize; // as the layout has them
    List m_items{ui, "m_pPanelButtons"};
};
