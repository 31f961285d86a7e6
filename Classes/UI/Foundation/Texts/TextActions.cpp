#include "UI/Foundation/Texts/TextActions.h"

#include "Base/DateTime.h"
#include "Base/Format.h"
#include "Config/Text.h"
#include "Engine/Widgets/TextHolder.h"
#include "UI/Foundation/ShownAction.h"

static void write(Node& node, const std::string& text)
{
    if (auto* holder = dynamic_cast<TextHolder*>(&node)) holder->setText(text);
    if (auto* label = dynamic_cast<Label*>(&node)) label->setText(text);
}

static int64_t between(int64_t from, int64_t to, float share)
{
    // The share of a day-long action is not exact to the second: a value counts as reached a moment early.
    constexpr double kMoment = 0.05;
    return share >= 1 ? to : from + int64_t(double(to - from) * share + (to < from ? -kMoment : kMoment));
}

// Shows each new value of a number that runs from one to another.
static act::Interval count(float seconds, int64_t from, int64_t to, std::function<std::string(int64_t)> text)
{
    return ShownAction::realTime(seconds, [=](Node& node) -> ShownAction::Show {
        return [=, &node, shown = std::make_shared<std::optional<int64_t>>()](float share) {
            const int64_t value = between(from, to, share);
            if (*shown != value) write(node, text(*(*shown = value)));
        };
    });
}

static act::Interval countTime(int64_t from, int64_t to, const std::function<std::string(int64_t)>& text)
{
    return count(float(std::abs(to - from)), from, to, text);
}

static std::string timeText(
    int64_t sec, unsigned parts, const std::string& format, const std::vector<std::string>& values)
{
    const std::string time = FormatTimeString(sec, parts);
    if (format.empty()) return time;
    std::vector<TextValue> all(values.begin(), values.end());
    all.push_back(time);
    return fillText(format, all);
}

act::Interval CTimeTextCounterAction::create(
    int64_t fromSec, int64_t toSec, unsigned parts, const std::string& format,
    const std::vector<std::string>& values)
{
    return countTime(fromSec, toSec, [=](int64_t sec) { return timeText(sec, parts, format, values); });
}

act::Interval CTimeCounterAction::create(
    int64_t fromSec, int64_t toSec, unsigned parts, const std::string& format)
{
    return countTime(fromSec, toSec, [=](int64_t sec) {
        return sec <= 0 && sec != fromSec ? std::string() : timeText(sec, parts, format, {});
    });
}

act::Interval CountStringTo::create(float seconds, int64_t from, int64_t to)
{
    return count(seconds, from, to, getFormatCount);
}

act::Interval UIChangeValueTo::create(float seconds, int from, int to, const std::string& suffix)
{
    return count(seconds, from, to, [suffix](int64_t value) { return std::to_string(value) + suffix; });
}

act::Interval CCustomTextAction::create(float seconds, std::function<std::string(float)> text)
{
    return ShownAction::realTime(seconds, [=](Node& node) -> ShownAction::Show {
        return [=, &node](float share) { write(node, text(share * seconds)); };
    });
}
