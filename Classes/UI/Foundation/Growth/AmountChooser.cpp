#include "UI/Foundation/Growth/AmountChooser.h"

#include "Base/Format.h"
#include "UI/Foundation/Inputs/HeldClicks.h"

static constexpr int64_t kFinest = 100'000; // stops of the slider

AmountChooser::AmountChooser(Controls& ui, const Names& names, std::function<void(int64_t)> changed)
    : m_ui(ui),
      m_names(names),
      m_changed(std::move(changed))
{
    ui.whenBound([this] { bind(); });
}

void AmountChooser::bind()
{
    if (*m_names.less.value)
        AddRepeatClickEventTo(m_ui.find(m_names.less), [this](float percent) { go(percent, -1); });
    if (*m_names.more.value)
        AddRepeatClickEventTo(m_ui.find(m_names.more), [this](float percent) { go(percent, 1); });
    if (Slider* slider = *m_names.slider.value ? m_ui.find(m_names.slider) : nullptr)
        slider->setSlideFunction([this](Slider& sender) { slide(sender); });
    if (TextField* field = *m_names.field.value ? m_ui.find(m_names.field) : nullptr)
        typeNumber(
            *field, [this](int64_t number) { type(number); }, m_names.empty);
}

int64_t AmountChooser::inside(int64_t amount) const
{
    amount = std::clamp(amount, m_least, m_most);
    return amount == m_most ? amount : amount - (amount - m_least) % m_step;
}

void AmountChooser::setRange(int64_t least, int64_t most, int64_t step)
{
    m_least = least;
    m_most = std::max(least, most);
    m_step = std::max<int64_t>(1, step);
    set(m_amount);
}

void AmountChooser::set(int64_t amount)
{
    const int64_t before = std::exchange(m_amount, inside(amount));
    show();
    if (m_amount != before && m_changed) m_changed(m_amount);
}

void AmountChooser::go(float percent, int direction)
{
    const int64_t least = std::max(m_step, m_buttonStep),
                  more = std::max(least, int64_t(float(m_most - m_least) * percent / 100));
    const int64_t rest = direction < 0 ? (m_amount - m_least) % m_step : 0; // of a last step that is shorter
    set(m_amount + direction * more + (rest ? m_step - rest : 0));
}

void AmountChooser::slide(const Slider& slider)
{
    const int64_t stops = slider.getMaximum(), at = slider.getValue();
    set(at >= stops ? end() : m_least + steps() * at / std::max<int64_t>(1, stops) * m_step);
}

void AmountChooser::type(int64_t typed)
{
    set(typed);
    if (typed > m_most) m_ui.plain(m_names.field, getFormatCount(m_amount));
}

void AmountChooser::show()
{
    if (Slider* slider = *m_names.slider.value ? m_ui.find(m_names.slider) : nullptr) {
        const int64_t stops = std::clamp<int64_t>(steps(), 1, kFinest);
        slider->setMaximum(int(stops));
        const double share =
            end() > m_least ? double(m_amount - m_least) / double(end() - m_least) : end() > 0;
        slider->setValue(int(double(stops) * share + 0.5));
    }
    TextField* field = *m_names.field.value ? m_ui.find(m_names.field) : nullptr;
    if (field && !field->hasKeyboard()) // else he may not have finished: what he typed stays
        field->setText(getFormatCount(m_amount));
    if (Widget* less = *m_names.less.value ? m_ui.find(m_names.less) : nullptr)
        less->setBright(m_amount > m_least);
    if (Widget* more = *m_names.more.value ? m_ui.find(m_names.more) : nullptr)
        more->setBright(m_amount < m_most);
}
