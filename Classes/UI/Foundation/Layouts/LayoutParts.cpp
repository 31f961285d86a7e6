#include "UI/Foundation/Layouts/LayoutParts.h"

#include "Engine/Render/Sprite.h"
#include "UI/Foundation/Help/CHelpUI.h"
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
