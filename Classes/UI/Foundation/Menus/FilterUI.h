#pragma once
#include "UI/Foundation/IBaseUIComponent.h"
#include "UI/Foundation/Lists/List.h"

struct FilterRow {
    int value;
    std::string text;
};

// A list of choices that slides down under a button: conditions of a filter, kinds of chat bubbles.
class FilterUI final : public CellTemplate {
public:
    FilterUI() : CellTemplate("ui/friend_menuboard_list.csb") {}
    // What the button does: opens the menu below the anchor, as wide as that, or closes the open one. It marks the row that
    // counts now.
    static void toggle(
        Node& anchor, const std::vector<FilterRow>& rows, int now, std::function<void(int value)> chosen,
        float slideInSec = 0.2f, float slideOutSec = 0.1f);
    void bindController() override;
    void close(); // slides back and leaves

private:
    void fill(
        const std::vector<FilterRow>& rows, int now, float width, const std::function<void(int)>& chosen);
    void open(Node& anchor);
    float m_slideInSec = 0, m_slideOutSec = 0;
    bool m_closing = false;
    Ref<Node> m_anchor; // its button
    List m_rows{ui, "m_pListView"};
};
