#include "UI/Foundation/CLoadingUI.h"

#include "Engine/Scene/Actions.h"
#include "Engine/Widgets/Button.h"
#include "Logic/CLoadingManager.h"
#include "UI/Foundation/Layouts/LayoutParts.h"

#include <map>

namespace {

// Where a spinner lies: over the panel, not in it. A list would take it for an item, and a panel may be hidden until it
// has something to show. The waiting ends with it, when the screen closes or the answer seems to be lost.
class SpinnerPlace final : public Node { // a row arranges widgets only
public:
    explicit SpinnerPlace(const Node& panel) : m_panel(&panel)
    {
        scheduleOnce(
            "lost", [this](float) { end(); }, CLoadingManager::kPatienceMs / 1000.f);
    }
    void onExit() override
    {
        Node::onExit();
        if (isLeavingForGood()) end();
    }

private:
    void end();
    const Node* m_panel; // the manager holds it while it waits
};

struct Spinners : Single<Spinners> {
    std::map<const Node*, Ref<Node>> all; // by the panel that waits
};

void SpinnerPlace::end()
{
    const auto& all = Spinners::singleton().all;
    const auto own = all.find(m_panel);
    if (own != all.end() && own->second == this) CLoadingManager::singleton().removeListener(*m_panel);
}

// What a button asked for is not asked twice while its spinner turns.
Ref<Widget> makeShield(Size size)
{
    auto shield = make<Widget>();
    shield->setContentSize(size);
    shield->setTouchEnabled(true);
    return shield;
}

} // namespace

// Most answers come at once: a wheel for a few frames would only flicker.
static void showLate(Controls& ui)
{
    Node& wheel = *ui.reader.FindRoot();
    wheel.setVisible(false);
    wheel.runAction(act::sequence(act::delay(0.3f), act::show()));
}

void CLoadingUI::initControls() // the back key doesn't reach the screens below either
{
    ui.show("m_pImageShade"); // between golden roofs the spinner alone would be overlooked
    showLate(ui);
    closeByBackKey(
        *this, [this] { return isOpen(); }, [] {});
}

static bool isOfScreen(const Node& panel)
{
    const Node* node = &panel;
    while (node && !dynamic_cast<const IUniqueDialog*>(node))
        node = node->getParent();
    return node;
}

void CLoadingCtrl::showOver(Node& panel)
{
    Ref<Node>& place = Spinners::singleton().all[&panel];
    if (place && place->getParent()) return;
    const auto spinner = makeCell<CLoadingCtrl>();
    if (!spinner) return;
    spinner->setAnchorPoint({0.5f, 0.5f});
    spinner->ui.show("m_pImageShade", !isOfScreen(panel)); // over the kingdom it would be overlooked
    showLate(spinner->ui);
    place = make<SpinnerPlace>(panel);
    if (dynamic_cast<Button*>(&panel)) place->addChild(makeShield(panel.getContentSize()));
    place->addChild(spinner);
    Node* around = panel.getParent();
    const Size size = panel.getContentSize();
    const Rect box = around ? panel.getBoundingBox() : Rect{0, 0, size.w, size.h};
    place->setPosition({box.x + box.w / 2, box.y + box.h / 2});
    (around ? *around : panel).addChild(place);
}

void CLoadingCtrl::turnWith(const Node& panel)
{
    const auto* place = lookUp(Spinners::singleton().all, &panel);
    if (place && *place) (*place)->setVisible(panel.isVisible());
}

void CLoadingCtrl::hideOver(Node& panel)
{
    const auto ended = Spinners::singleton().all.extract(&panel);
    if (ended && ended.mapped()) ended.mapped()->removeFromParent();
}
