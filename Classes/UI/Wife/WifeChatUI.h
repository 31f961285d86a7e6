#pragma once
#include "Logic/Wife/WifeTalk.h"
#include "UI/Foundation/IUniqueDialog.h"
#include "UI/Foundation/Lists/List.h"
#include "UI/Foundation/Notices/News.h"
#include "UI/Foundation/Rewards/HeldRewards.h"

// A line of a conversation, as high as its text and in a bubble as wide: the player's, hers or the narrator's.
class WifeChatCell : public IBaseUIComponent {
public:
    explicit WifeChatCell(const char* layout = "ui/wife_chat_cell_1.csb") : IBaseUIComponent(layout) {}
    void show(const WifeTalk::Line& line, int wife);

private:
    void showFace(Text& label, const struct EmojiConfigInfo& emoji);
    void fitBubble(float width);
    float side(); // the edge that the bubble grows from: 0 the left one
};
struct WifeChatOtherCell final : WifeChatCell {
    WifeChatOtherCell() : WifeChatCell("ui/wife_chat_cell_2.csb") {}
};
struct WifeChatNarrationCell final : WifeChatCell {
    WifeChatNarrationCell() : WifeChatCell("ui/wife_chat_cell_3.csb") {}
};

// One of the answers that the player may give.
class ChatChoiceCell final : public CellTemplate {
public:
    ChatChoiceCell() : CellTemplate("ui/wife_quest_cell.csb") {}
    void show(const std::string& textId) { ui.text("m_pTextAnswer", textId); }
    void setChosen(bool chosen) { ui.show("m_pPanelSelect", chosen); }
};

struct SWifeDate {
    int wife = 0, date = 0; // date 0: her first
};

// A date: tap to go on, hold to let it run, choose when she asks.
class WifeChatUI final : public UniqueDialog<WifeChatUI, SWifeDate> {
public:
    WifeChatUI() : UniqueDialog({.layout = "ui/wife_chat_view.csb", .directClose = true}) {}
    void bindController() override;
    void initData(const SWifeDate& with) override;
    void onClose() override;
    void onKeyBackImplement() override { leave(); }

private:
    void say(const WifeTalk::Line& line);
    void ask(const WifeTalk::Line& line);
    void end(int ending, bool isNew);
    void showAnswers(bool visible);
    void follow(TouchKind touch, bool hasMoved);
    void goOn();
    void leave();
    List m_lines{ui, "m_pListViewAll"}, m_answers{ui, "m_pListView"};
    std::unique_ptr<WifeTalk> m_talk;
    HeldRewards m_rewards;
    int m_wife = 0;
    float m_linesBottom = 0;                  // as the layout has it
    bool m_isHeld = false, m_wasOver = false; // when the finger came down
    const Undisturbed m_undisturbed;
};
