#include "UI/Foundation/SlowAnswer.h"

#include "Engine/Scene/Actions.h"
#include "Logic/CLoadingManager.h"
#include "Net/MessageSubject.h"
#include "Net/PaidOnce.h"
#include "Net/SentOnce.h"
#include "Protocol/Account/SystemMsg.h"
#include "UI/Foundation/CLoadingUI.h"
#include "UI/Foundation/IUniqueDialog.h"
#include "UI/Foundation/Layouts/LayoutParts.h"
#include "UI/Foundation/UIManager.h"

static constexpr int kSlowMs = 700;

namespace {
struct LastWait : Single<LastWait> {
    Ref<Node> wait; // its clock, then its spinner: only what was tapped last has one
    int64_t echoMs = -SSTimer::kPatienceMs;
    void awaits(const Ref<Node>& now)
    {
        if (wait) wait->removeFromParent();
        wait = now;
    }
};
} // namespace

static int64_t askForEcho() // which comes behind what was asked before
{
    const int64_t nowMs = SSTimer::getTimeCountMS();
    MessageSubject::singleton().send(CMSG_KEEP_LIVE_TEST{.clientTimeMs = uint64_t(nowMs)});
    return LastWait::singleton().echoMs = nowMs;
}

bool isSlowAnswerDue()
{
    const int64_t echoMs = LastWait::singleton().echoMs;
    return PaidOnce::singleton().echoMs < echoMs && SSTimer::getTimeCountMS() - echoMs < SSTimer::kPatienceMs;
}

static Vec2 middleOf(const Widget& button)
{
    return button.toWorldSpace({button.getContentSize().w / 2, button.getContentSize().h / 2});
}

static bool isTipOpen()
{
    return UIManager::singleton().findScreen("CSystemTip");
}

static void addWords(std::string& words, const Node& node)
{
    if (!node.isVisible()) return;
    if (const auto* text = dynamic_cast<const TextHolder*>(&node))
        std::ranges::copy_if(text->getText(), std::back_inserter(words), [](unsigned char letter) {
            return letter > 127 || std::isalpha(letter);
        });
    for (const auto& child : node.getChildren())
        addWords(words, *child);
}

std::string wordsIn(const Node& window)
{
    std::string words;
    addWords(words, window);
    return words;
}

// What a window is about: under another tab, or for another hero, the same button does something else.
static std::string subjectOf(const Widget& button)
{
    const Node* window = &button;
    while (window && !dynamic_cast<const IUniqueDialog*>(window))
        window = window->getParent();
    return window ? wordsIn(*window) : "";
}

namespace {
// Where the spinner lies: it goes along when a list scrolls, and for good when the button does.
class TappedPlace final : public Node {
public:
    TappedPlace(const Ref<Widget>& button, std::optional<std::string> subject)
        : m_button(button),
          m_subject(std::move(subject))
    {
    }
    void follow()
    {
        if (!m_button || !m_button->isRunning()) return setVisible(false);
        const Vec2 at = middleOf(*m_button);
        setPosition(getParent()->toNodeSpace(at));
        const bool isSame = !m_subject || subjectOf(*m_button) == *m_subject;
        setVisible(isSame && m_button->isShown() && !m_button->isClippedAway(at));
    }
    void onExit() override
    {
        Node::onExit();
        m_button = nullptr; // which may be the screen itself
    }

private:
    Ref<Widget> m_button;
    const std::optional<std::string> m_subject; // in the city there is none
};
} // namespace

SlowAnswer::SlowAnswer(Widget& tapped)
    : m_tapped(&tapped),
      m_at(middleOf(tapped)),
      m_foremost(getForemost()),
      m_waiting(CLoadingManager::singleton().countWaiting()),
      m_hasTip(isTipOpen())
{
}

bool SlowAnswer::isShownOtherwise() const
{
    return getForemost() > m_foremost || CLoadingManager::singleton().countWaiting() > m_waiting ||
        (!m_hasTip && isTipOpen());
}

void SlowAnswer::await() const
{
    Node* screens = UIManager::singleton().getMainLayer();
    if (!screens || isShownOtherwise()) return;
    const auto subject = m_foremost > 0 ? std::optional(subjectOf(*m_tapped)) : std::nullopt;
    // Where the line is known to be slow: asked for later, the spinner would outlast the answer.
    const int64_t askedMs = PaidOnce::singleton().tripMs < kSlowMs ? 0 : askForEcho();
    const auto look = [=, self = *this, spoken = SentOnce::timesSpoken(), foremost = getForemost()] {
        self.show(spoken, foremost, subject, askedMs);
    };
    auto clock = make<Node>(); // the button that it keeps ends with the screens, at the latest
    clock->runAction(act::sequence(act::delay(kSlowMs / 1000.f), act::call(look), act::removeSelf()));
    LastWait::singleton().awaits(clock);
    screens->addChild(clock);
}

void SlowAnswer::show(
    unsigned spoken, int foremost, const std::optional<std::string>& subject, int64_t echoMs) const
{
    // On a slow line what has come meanwhile may answer something else; the echo doesn't.
    const auto isEchoed = [](int64_t askedMs) { return PaidOnce::singleton().echoMs >= askedMs; };
    const bool hasAnswered = echoMs ? isEchoed(echoMs) : SentOnce::timesSpoken() != spoken;
    const auto screens = UIManager::singleton().getOpenScreens();
    const bool hasLeft = getForemost() != foremost;
    if (hasAnswered || hasLeft || screens.empty() || isShownOtherwise()) return;
    constexpr int kAboveAll = 999;
    auto holder = make<TappedPlace>(m_tapped, subject);
    auto place = make<Node>();
    const Size size = screens.back()->getContentSize();
    const bool hasClosed = foremost != m_foremost;
    holder->setPosition(hasClosed ? Vec2{size.w / 2, size.h / 2} : screens.back()->toNodeSpace(m_at));
    holder->addChild(place);
    holder->runAction(act::sequence(act::delay(CLoadingManager::kPatienceMs / 1000.f), act::removeSelf()));
    screens.back()->addChild(holder, kAboveAll);
    LastWait::singleton().wait = holder;
    const int64_t askedMs = echoMs ? echoMs : askForEcho();
    CLoadingManager::singleton().addListener(place.get(), 0);
    if (!hasClosed) holder->follow();
    holder->schedule("follow", [=, tapped = holder.get(), spinner = place.get()](float) {
        // The echo comes behind the answer. One that was asked for earlier tells nothing of it.
        if (isEchoed(askedMs)) CLoadingManager::singleton().removeListener(*spinner);
        if (!hasClosed) return tapped->follow();
        if (UIManager::singleton().hasGoneOn(askedMs) || getForemost() != foremost)
            tapped->setVisible(false); // it would lie on another building
    });
    for (const auto& part : holder->getChildren().back()->getChildren())
        if (auto* spinner = dynamic_cast<CLoadingCtrl*>(part.get())) // it would be overlooked in the city
            spinner->ui.show("m_pImageShade", hasClosed || !m_foremost);
}
