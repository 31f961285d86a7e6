#include "UI/Foundation/Layouts/LayoutParts.h"

#include "Engine/Render/Sprite.h"
#include "Engine/Scene/Actions.h"
#include "UI/Foundation/Help/CHelpUI.h"
#include "UI/Foundation/TappedSpot.h"
#include "UI/Foundation/UIManager.h"

void repeatBackground(const SimpleCSReader& reader)
{
    auto* sprite = dynamic_cast<Sprite*>(reader.FindController("full_repeat_image"));
    if (!sprite || !sprite->getTexture() || !sprite->getParent()) return;
    const Size size = sprite->getParent()->getContentSize();
    sprite->getTexture()->setFilter(true);
    sprite->getTexture()->setRepeat(true, true);
    sprite->setTextureRect({0, 0, size.w, size.h});
}

void showHelpOnTap(Controls& ui)
{
    constexpr char kButton[] = "m_pBtnHelp";
    auto* button = dynamic_cast<Button*>(ui.reader.FindController(kButton));
    const std::string id = button ? button->getLayoutText() : "";
    if (id.empty()) return;
    button->setText("");
    ui.click(kButton, [id] { callHelpUI(id); });
}

static constexpr int kWhoTakesIt = -1; // no key: it only asks them, the topmost first
static int s_foremost = 0;

void closeByBackKey(Node& root, std::function<bool()> takesIt, std::function<void()> close)
{
    static int s_last = 0;
    auto keys = make<KeyListener>();
    keys->released = [takesIt = std::move(takesIt), close = std::move(close), number = ++s_last](int key) {
        if (key == kWhoTakesIt && !s_foremost && takesIt()) s_foremost = number;
        if (key != kBackKey || !UIManager::singleton().isKeyBack() || !takesIt()) return;
        UIManager::singleton().setKeyBack(false);
        close();
    };
    EventDispatcher::singleton().add(keys, root);
}

int getForemost()
{
    s_foremost = 0;
    EventDispatcher::singleton().keyReleased(kWhoTakesIt);
    return s_foremost;
}

bool isCovered(const Node& control, const Node* exceptBy)
{
    const Node* layer = UIManager::singleton().getMainLayer();
    const Node* screen = &control;
    while (screen->getParent() && screen->getParent() != layer)
        screen = screen->getParent();
    const auto& screens = layer->getChildren();
    auto above = std::ranges::find_if(screens, [&](auto& node) { return node.get() == screen; });
    return above != screens.end() && std::any_of(above + 1, screens.end(), [=](const auto& node) {
               const auto* widget = dynamic_cast<const Widget*>(node.get());
               return widget && widget->isTouchEnabled() && widget->isVisible() && widget != exceptBy;
           });
}

static Widget& takeTapsFrom(Node& place)
{
    constexpr int kAboveAll = 999;
    auto shield = make<Widget>();
    shield->setAnchorPoint({0, 0});
    shield->setContentSize(place.getContentSize());
    shield->setTouchEnabled(true);
    place.addChild(shield, kAboveAll);
    return *shield;
}

static void ignoreTaps(Node& screen, float seconds, const char* name = "opens")
{
    Widget& shield = takeTapsFrom(screen);
    shield.setName(name);
    shield.runAction(act::sequence(act::delay(seconds), act::removeSelf()));
}

void ignoreSecondTap(Node& screen, Node* outside)
{
    constexpr float kLatestSec = 0.3f, kLatestOutsideSec = 0.7f;
    ignoreTaps(screen, kLatestSec);
    TappedSpot::singleton().screenChanged();
    if (outside) ignoreTaps(*outside, kLatestOutsideSec, "beside");
}

void ignoreUnreadTap(Node& screen)
{
    constexpr float kUnreadSec = 0.8f;
    ignoreTaps(screen, kUnreadSec);
}

void letReadFirst(Node& button)
{
    static constexpr float kReadSec = 0.8f; // who taps again and again doesn't read
    Widget& shield = takeTapsFrom(button);
    const auto left = std::make_shared<float>(kReadSec);
    shield.setTouchFunction([left](Widget&, TouchKind) { *left = kReadSec; });
    shield.schedule("read", [&shield, left](float seconds) {
        *left = isCovered(shield) ? kReadSec : *left - seconds;
        if (*left > 0) return;
        shield.unschedule("read");
        shield.runAction(act::removeSelf());
    });
}

std::string nameOfLayout(const std::string& file)
{
    const size_t start = file.rfind('/') + 1; // none: 0
    return file.substr(start, file.rfind('.') - start);
}

int levelAboveOthers(const ScreenInfo& info, const Node* self)
{
    constexpr int kGround = 1; // the city and battles: all else lies above them
    int level = info.level;
    if (info.touchTransparent || level == kGround) return level; // as tips, the HUD and tutorials do
    for (const IUniqueDialog* other : UIManager::singleton().getOpenScreens())
        if (other != self && other->isOpen() && other->isAutoClosable() && !other->info.touchTransparent)
            level = std::max(level, other->getLocalZOrder());
    return level;
}
