#include "UI/Foundation/Notices/News.h"

#include "Engine/App/View.h"
#include "Logic/CGameLogic.h"
#include "Net/Taps.h"
#include "UI/Foundation/CUIDialogManager.h"
#include "UI/Foundation/IUniqueDialog.h"
#include "UI/Foundation/Layouts/LayoutParts.h"
#include "UI/Foundation/Rewards/RewardCell.h"
#include "UI/Foundation/Rewards/TellReward.h"
#include "UI/Foundation/Tips/TextSysTips.h"
#include "UI/Foundation/UIManager.h"

#include <map>

static int s_undisturbed = 0;
static int64_t s_disturbableMs = 0; // since then

static bool areGainsFlying()
{
    const Widget* layer = UIManager::singleton().getEffectLayer();
    return layer && std::ranges::any_of(layer->getChildren(), [](const auto& node) {
               return dynamic_cast<const RewardCell*>(node.get());
           });
}

namespace {
class NewsQueue final : public Single<NewsQueue>, public IGameReloaded {
public:
    NewsQueue()
    {
        GameReloadManager::singleton().Register(this); // which outlives it, as it is made first
        s_disturbableMs = 0;
    }
    void OnGameReloaded() override { m_waiting.clear(), m_shown.clear(), m_clock = {}; }
    void add(News kind, std::function<IUniqueDialog*()> open)
    {
        constexpr int kTogetherMs = 100; // the answers to one event come in any order
        m_waiting.emplace(kind, std::move(open));
        if (!m_clock) lookIn(kTogetherMs);
    }
    void waitFor(const IUniqueDialog& screen) { m_shown = screen.getScreenName(); }
    bool isWaiting() const { return !m_waiting.empty() && m_waiting.begin()->first < News::Invitation; }
    bool isShowing() const { return UIManager::singleton().findScreen(m_shown); }
    bool isWelcome() const
    {
        constexpr int kRestMs = 1500; // what a fight has brought comes first
        const int64_t restedMs = wallClockMs() - s_disturbableMs;
        const bool isWriting = View::singleton().getTextInput();
        return !s_undisturbed && !isWriting && (restedMs < 0 || restedMs >= kRestMs) &&
            !UIManager::singleton().findScreen("SceneChangeUI"); // which may lead to the next fight
    }

private:
    void lookIn(int ms)
    {
        m_clock = DelayCaller::create([this] { look(); });
        m_clock->start(ms);
    }
    bool isBusy() const
    {
        const std::string first[] = {m_shown, "NewRewardEffect", "CGiftBuySuccess", "CSystemTip"};
        const auto* question = CUIDialogManager::getUIByName("messagebox_ok"); // one after the other
        return !isWelcome() || (question && question->isOpen()) || CGameLogic::singleton().isInTutorial() ||
            areGainsFlying() || std::ranges::any_of(first, [](const auto& screen) {
                return UIManager::singleton().findScreen(screen);
            });
    }
    static bool isAtLeisure() // on the map he is on his way to something, and an alarm leaves him no time
    {
        const auto& screens = UIManager::singleton();
        return screens.isAtRest() && screens.findScreen("NewCityMapUI") && !screens.findScreen("WarEffectUI");
    }
    static bool isTimeFor(News kind)
    {
        static constexpr News kAtOnce[] = {News::Game, News::Purchase, News::Answer, News::VipLevel};
        if (std::ranges::count(kAtOnce, kind)) return true;
        return !getForemost() && !Taps::singleton().isAnyAwaited() &&
            (kind != News::Invitation || isAtLeisure());
    }
    void look()
    {
        constexpr int kAgainMs = 300;
        const DelayCallerPtr running = std::exchange(m_clock, {});
        for (auto next = m_waiting.begin(); next != m_waiting.end() && !isBusy();)
            if (const auto one = next++; isTimeFor(one->first))
                if (auto* screen = m_waiting.extract(one).mapped()()) {
                    screen->ui.click("touchclose", {}); // a tap that he meant for the city
                    waitFor(*screen);
                }
        if (!m_waiting.empty()) lookIn(kAgainMs);
    }
    std::multimap<News, std::function<IUniqueDialog*()>> m_waiting;
    std::string m_shown;    // the last one
    DelayCallerPtr m_clock; // while something waits
};
} // namespace

void tellNews(News kind, std::function<IUniqueDialog*()> open)
{
    NewsQueue::singleton().add(kind, std::move(open));
}

void tellAnswer(std::function<IUniqueDialog*()> open, const FilledText& text)
{
    const bool isNext = NewsQueue::singleton().isShowing(); // he reads the answer to something like it
    if (!isNext && isElsewhere()) return TextSysTips::singleton().show(text);
    if (isNext || !isNewsWelcome()) return tellNews(News::Answer, std::move(open));
    if (const auto* window = open()) newsAfter(*window);
}

void newsAfter(const IUniqueDialog& screen)
{
    NewsQueue::singleton().waitFor(screen);
}

bool isNewsWelcome()
{
    return NewsQueue::singleton().isWelcome();
}

bool isNewsWaiting()
{
    return NewsQueue::singleton().isWaiting();
}

Undisturbed::Undisturbed()
{
    NewsQueue::singleton(); // it is there before the rest begins
    ++s_undisturbed;
}

Undisturbed::~Undisturbed()
{
    if (!--s_undisturbed) s_disturbableMs = wallClockMs();
}
