#pragma once
#include "Engine/Widgets/Slider.h"
#include "UI/Foundation/Controls.h"
#include "UI/Foundation/Inputs/TextInputs.h"

// How many: a button for less and one for more, a slider between them, and a field to type. A held button goes on,
// faster and faster. Every way to the amount keeps it within its range, so all of them always agree.
class AmountChooser {
public:
    struct Names { // "": the layout has none
        Name<Widget> less, more;
        Name<Slider> slider;
        Name<TextField> field;
        LeftEmpty empty = LeftEmpty::OldNumber;
    };
    AmountChooser(Controls& ui, const Names& names, std::function<void(int64_t)> changed);
    AmountChooser(const AmountChooser&) = delete;
    void setRange(int64_t least, int64_t most, int64_t step = 1); // an amount beyond it moves inside
    void setButtonStep(int64_t step) { m_buttonStep = step; }     // where single ones are too few
    // Of several that share one room: what is left of it moves none of the others' knobs.
    void setSliderEnd(int64_t end) { m_sliderEnd = end; }
    void set(int64_t amount);
    int64_t amount() const { return m_amount; }
    int64_t most() const { return m_most; }

private:
    void bind();
    void go(float percent, int direction);
    void slide(const Slider& slider);
    void type(int64_t typed);
    void show();
    int64_t end() const { return std::max(m_most, m_sliderEnd); }
    int64_t steps() const { return (end() - m_least + m_step - 1) / m_step; }
    int64_t inside(int64_t amount) const;

    Controls& m_ui;
    const Names m_names;
    const std::function<void(int64_t)> m_changed;
    int64_t m_least = 0, m_most = 0, m_step = 1, m_amount = 0;
    int64_t m_buttonStep = 1, m_sliderEnd = 0;
};
