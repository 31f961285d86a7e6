#pragma once
#include "UI/Foundation/Growth/AmountChooser.h"
#include "UI/Foundation/IUniqueDialog.h"
#include "UI/Foundation/Lists/List.h"

// A present for a wife: what she likes and the player has, and how many. It opens with her.
class WifeSendGiftUI final : public UniqueDialog<WifeSendGiftUI, int> {
public:
    WifeSendGiftUI() : UniqueDialog({.layout = "ui/wife_send_gift.csb", .level = 12, .fullScreen = false}) {}
    void bindController() override;
    void initData(const int& wife) override;
    void getWidgetAsync(const std::string& name, const std::function<void(Widget*)>& found) override;

private:
    void refresh();
    void updateScrollBtn();
    void choose(int item);
    void give();
    void send();
    int m_item = 0;
    NumberValue m_given; // item, count; until she has it
    List m_items{ui, "m_pListView"};
    AmountChooser m_count{ui, {"m_pBtnLessen", "m_pBtnAdd", "Slider_1", "TextField_1"}, [](int64_t) {}};
};
