#include "UI/Foundation/Menus/ModelPopMenu.h"

#include "Logic/Bag/ItemManager.h"
#include "Logic/CGameLogic.h"
#include "UI/Foundation/Layouts/LayoutParts.h"
#include "UI/Foundation/SlowAnswer.h"

class ModelPopMenu::Cell final : public IBaseUIComponent {
public:
    using IBaseUIComponent::IBaseUIComponent;
    void show(const tModelPopMenuInfo& button)
    {
        ui.show("m_pImgRedPoint", button.redPoint);
        ui.show("m_pImgGreenPoint", button.greenPoint);
        ui.text("m_pTextPointCount", "war_guild_btn_num", button.pointCount);
        ui.hide("m_pPanelGold");
        ui.text("title", button.title.get());
        if (!button.icon.empty()) ui.image("icon", button.icon);
        ui.text("m_pTextOwn", button.own.get());
        ui.text("m_pTextTime", button.time.get());
        fitTitle();
        showCost(button);
        if (button.finish) button.finish(ui);
    }
    void showCost(const tModelPopMenuInfo& button)
    {
        ui.text("m_pTextGold", button.cost.get());
        ui.show("m_pPanelGold", !button.costIcon.empty());
        if (button.costIcon.empty()) return;
        ui.image("m_pimgGold", button.costIcon);
        placeCost();
    }

private:
    void fitTitle() // its background is as high as the wrapped text
    {
        Text* title = ui.find(Name<Text>("title"));
        auto* background = dynamic_cast<Widget*>(ui.reader.FindController("Image_1"));
        if (!title || !background) return;
        title->setTextArea({title->getContentSize().w, 0});
        const float height = title->getRenderedSize().h;
        if (height <= title->getContentSize().h) return;
        title->setContentSize({title->getContentSize().w, height});
        background->setContentSize({background->getContentSize().w, height});
        background->layOutChildren();
    }
    void placeCost() // icon and text together stand in the middle below the button
    {
        Layout* panel = ui.find(Name<Layout>("m_pPanelGold"));
        Text* cost = ui.find(Name<Text>("m_pTextGold"));
        const Node* button = ui.reader.FindController("Image_bg");
        if (!panel || !cost || !button) return;
        constexpr float kGap = 6, kBorder = 10;
        const float iconWidth = panel->getContentSize().w;
        const float width = iconWidth + cost->getRenderedSize().w + kGap;
        // From the outer edge of the icon, which the panel is as wide as.
        const auto place = [](Node& node, float edge) {
            node.setAnchorPoint({0, node.getAnchorPoint().y});
            node.setPosition({edge, node.getPosition().y});
        };
        place(*panel, button->getPosition().x - width / 2);
        cost->setTextArea({}); // as wide as the number
        place(*cost, iconWidth + kGap);
        if (Node* ground = ui.reader.FindController("m_pImgGoldBg")) {
            ground->setContentSize({width + 2 * kBorder, ground->getContentSize().h});
            place(*ground, -kBorder);
        }
    }
};

ModelPopMenu* ModelPopMenu::create(
    Node& parent, MenuType type, CPopMenuInfoVec buttons, std::function<void()> closed)
{
    static constexpr const char* rings[] = {
        "ui/buildbutton_city_%d.csb", "ui/buildbutton_city_field_%d.csb", "ui/buildbutton_%d.csb"};
    const auto menu = make<ModelPopMenu>();
    menu->m_buttons = std::move(buttons);
    if (!menu->load(numbered(rings[int(type)], int(menu->m_buttons.size())))) return nullptr;
    menu->fill(type);
    menu->followPlayer();
    menu->setOnExitCallback(std::move(closed));
    parent.addChild(menu);
    closeByBackKey(
        *menu, [ring = menu.get()] { return !ring->m_isClosing; },
        [ring = menu.get()] {
            if (!CGameLogic::singleton().isInTutorial()) ring->removeFromParent();
        });
    menu->ui.reader.PlayAnimation("open_ui");
    return menu.get();
}

Widget* ModelPopMenu::getButton(int operation) const
{
    for (size_t i = 0; i < m_cells.size(); ++i)
        if (m_buttons[i].operation == operation) return m_cells[i].get();
    return nullptr;
}

Widget* ModelPopMenu::findButton(const std::string& name) const
{
    if (name.empty()) return nullptr;
    if (name[0] >= '0' && name[0] <= '9') {
        const auto place = size_t(std::atoi(name.c_str()));
        return place < m_cells.size() ? m_cells[place].get() : nullptr;
    }
    for (size_t i = 0; i < m_cells.size(); ++i) {
        const std::string& icon = m_buttons[i].icon;
        const size_t from = icon.find_last_of("/\\>") + 1; // npos + 1 is 0
        const std::string picture = icon.substr(from, icon.rfind('.') - from);
        if (name.back() == '_' ? picture.starts_with(name) : picture == name) return m_cells[i].get();
    }
    return nullptr;
}

void ModelPopMenu::followPlayer()
{
    join(CUserManager::singleton(), this);
    listen(
        ItemManager::singleton().itemsChanged, [this](const auto&, const auto&) { UpdateMenuItemDisplay(); });
}

void ModelPopMenu::fill(MenuType type)
{
    const char* cell = type == MenuType::Map ? "ui/buildbuttoncell.csb" : "ui/buildbuttoncell_city.csb";
    for (int place = 0; const auto& button : m_buttons)
        addButton(button, place++, cell);
    bindBackground();
}

void ModelPopMenu::addButton(const tModelPopMenuInfo& button, int place, const char* layout)
{
    Node* holder = ui.find(Name<>(numbered("menu_%d", place)));
    const Ref<Cell> cell = holder ? makeCell<Cell>(layout) : Ref<Cell>();
    m_cells.push_back(cell);
    if (!cell) return;
    cell->show(button);
    if (button.click) {
        Widget* inner = cell->ui.reader.FindWidget("button");
        onTouchable(inner ? inner : cell.get(), button.click);
    }
    cell->setAnchorPoint({0.5f, 0.5f});
    holder->addChild(cell);
}

void ModelPopMenu::bindBackground()
{
    Widget* background = ui.reader.FindWidget("m_pBackLayer");
    if (!background && !getRootNode()->getChildren().empty())
        background = dynamic_cast<Widget*>(getRootNode()->getChildren().front().get());
    if (!background) return;
    onTouchable(background, [this] {
        if (!CGameLogic::singleton().isInTutorial()) close();
    });
}

void ModelPopMenu::onTouchable(Widget* widget, std::function<void()> click)
{
    SimpleCSReader::addPressSound(*widget);
    widget->setTouchEnabled(true);
    widget->setClickFunction([click = std::move(click)](Widget& button) { tapped(button, click); });
    registerTouchWidget(widget);
}

void ModelPopMenu::registerTouchWidget(Widget* widget)
{
    if (widget) m_touchable.emplace_back(widget);
}

void ModelPopMenu::unregisterTouchWidget(const Widget* widget)
{
    const auto found = std::ranges::find(m_touchable, widget, &Ref<Widget>::get);
    if (found != m_touchable.end()) m_touchable.erase(found);
}

void ModelPopMenu::UpdateMenuItemDisplay(float delaySec)
{
    scheduleOnce(
        "costs",
        [this](float) {
            if (m_refresh) m_refresh(m_buttons);
            for (size_t i = 0; i < m_cells.size(); ++i)
                if (m_cells[i]) m_cells[i]->showCost(m_buttons[i]);
        },
        delaySec);
}

void ModelPopMenu::close()
{
    if (std::exchange(m_isClosing, true)) return;
    m_object = 0;
    unschedule("costs");
    for (const auto& widget : std::exchange(m_touchable, {}))
        widget->setTouchEnabled(false);
    if (!ui.reader.IsAnimationInfoExists("close")) return removeFromParent();
    const auto closed = getOnExitCallback(); // now: the next menu may open while this one folds up
    setOnExitCallback({});
    if (closed) closed();
    ui.reader.PlayAnimation("close", [this] { removeFromParent(); });
}
