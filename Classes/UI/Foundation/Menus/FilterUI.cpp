#include "UI/Foundation/Menus/FilterUI.h"

#include "Engine/Scene/Actions.h"
#include "UI/Foundation/Flight.h"
#include "UI/Foundation/IUniqueDialog.h"
#include "UI/Foundation/Layouts/LayoutParts.h"

static constexpr char kMenuName[] = "menu";
static constexpr int kZ = 1024;

namespace {
class FilterUIText final : public CellTemplate {
public:
    FilterUIText() : CellTemplate("ui/friend_menuboard_middle.csb") {}
    void show(const FilterRow& row, bool isNow, bool isLast)
    {
        ui.text("m_pText_text", own, row.text);
        ui.show("m_pImageBg", isNow);
        ui.show("m_pDepartLine", !isLast);
    }
};
} // namespace

// It lies over all that the screen shows: beside its button the list below would cover it.
static Node& rootOf(Node& anchor)
{
    Node* root = &anchor;
    while (root->getParent() && !dynamic_cast<IUniqueDialog*>(root))
        root = root->getParent();
    return *root;
}

void FilterUI::toggle(
    Node& anchor, const std::vector<FilterRow>& rows, int now, std::function<void(int)> chosen,
    float slideInSec, float slideOutSec)
{
    Node& root = rootOf(anchor);
    if (auto* open = dynamic_cast<FilterUI*>(root.getChildByName(kMenuName))) {
        open->close();
        if (open->m_anchor.get() == &anchor) return;
    }
    const auto menu = makeCell<FilterUI>();
    if (!menu) return;
    menu->setName(kMenuName);
    menu->m_slideInSec = slideInSec, menu->m_slideOutSec = slideOutSec;
    const Size size = anchor.getContentSize();
    menu->fill(rows, now, size.w, chosen);
    // From its middle: the rest of a button moves while it is pressed.
    menu->setPosition(middleIn(root, anchor) - Vec2{size.w / 2, size.h / 2});
    root.addChild(menu, kZ);
    menu->open(anchor);
}

void FilterUI::bindController()
{
    setAnchorPoint({0, 1});
}

void FilterUI::fill(
    const std::vector<FilterRow>& rows, int now, float width, const std::function<void(int)>& chosen)
{
    static constexpr size_t kMostVisible = 7;
    Size size{width, 0};
    for (const FilterRow& row : rows) {
        auto* cell = m_rows.add<FilterUIText>(row, row.value == now, &row == &rows.back());
        if (!cell) return;
        if (width > 0) cell->setContentSize({width, cell->getContentSize().h});
        cell->ui.showLong("m_pText_text");
        cell->ui.click("m_pLayout", [this, value = row.value, chosen] {
            close();
            if (chosen) chosen(value);
        });
        size.w = cell->getContentSize().w;
        if (m_rows.size() <= kMostVisible) size.h += cell->getContentSize().h;
    }
    setContentSize(size);
}

static bool covers(const Node& node, Vec2 place)
{
    const Size size = node.getContentSize();
    return Rect{0, 0, size.w, size.h}.contains(node.toNodeSpace(place));
}

void FilterUI::open(Node& anchor)
{
    m_anchor = Ref<Node>(&anchor);
    closeByBackKey(
        *this, [this] { return !m_closing; }, [this] { close(); });
    auto beside = make<TouchListener>();
    beside->began = [this](Touch& touch) {
        const Vec2 place = touch.getLocation();
        if (!covers(*this, place) && !covers(*m_anchor, place)) close();
        return false; // whatever lies there hears it, too
    };
    EventDispatcher::singleton().add(beside, *this);
    schedule("anchor", [this](float) {
        if (!m_anchor->isRunning() || !m_anchor->isShown()) removeFromParent(); // another tab
    });
    ListView* list = m_rows.view();
    if (!list) return;
    const Vec2 place = list->getPosition();
    list->setPosition(place + Vec2{0, getContentSize().h});
    list->runAction(act::moveTo(m_slideInSec, place));
}

void FilterUI::close()
{
    if (std::exchange(m_closing, true)) return;
    setName(""); // the next one may open already
    ListView* list = m_rows.view();
    if (!list) return removeFromParent();
    list->stopAllActions();
    list->runAction(act::moveBy(m_slideOutSec, {0, getContentSize().h}));
    runAction(act::sequence(act::delay(m_slideOutSec), act::removeSelf()));
}
