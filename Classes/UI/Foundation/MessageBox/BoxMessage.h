#pragma once
#include "Logic/Stands.h"
#include "UI/Foundation/Controls.h"
#include "UI/Foundation/Texts/FilledText.h"

// The message of a box, plain or with markup. The panel around it grows when the text needs more room; the part of the
// box that may grow is the label's parent, or the one that is named. `air`: what the text leaves free at least.
class BoxMessage {
public:
    BoxMessage(Controls& ui, Name<Text> name, Name<Layout> panel = {nullptr}, float air = 0);
    BoxMessage(const BoxMessage&) = delete;
    // room for other controls under the text
    void show(const FilledText& text, bool isRich, float moreBelow = 0);

    float stackBelow(std::initializer_list<Node*> controls); // those that are visible; the room they need

private:
    Node* panel() const;
    Controls& m_ui;
    Name<Text> m_name;
    Name<Layout> m_panel;
    float m_air;
    Size m_size, m_panelSize; // as the layout has them
    Vec2 m_place;
};

// Closes an open box as soon as what it asks about is over; `close` leaves it unanswered.
void closeWhenOver(Controls& ui, const Stands& stands, std::function<void()> close);
bool isOver(const Stands& stands, bool costs = false); // asked when the player answers: he is told

// What a button costs, in its middle: the currency's icon and the price, red when the player has too little.
inline constexpr Name<ImageView> kPriceIcon{"icon_currency_gold_common_4"};
void writePrice(Controls& ui, int64_t cost, bool isShort);
void centrePrice(Controls& ui);
