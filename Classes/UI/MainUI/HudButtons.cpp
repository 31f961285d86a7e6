#include "UI/MainUI/HudButtons.h"

#include "UI/Foundation/IEffect.h"
#include "UI/Foundation/Layouts/PlayerNodes.h"
#include "UI/Foundation/UIManager.h"

#include <limits>

namespace {
struct KnownButton {
    const char* name;
    HudButton::Condition isShown;
    HudButton::Tap tap;
};
struct KnownBadge {
    const char* number;
    HudBadge::Count count;
};
struct KnownSign {
    const char* place;
    HudSign::Effect effect;
};
struct KnownLook {
    const char *picture, *title;
    HudLook::Look (*look)();
};
} // namespace

static constexpr float kStep = 96, kWidth = 90;

// The places where buttons stand side by side, and their order. A layout may lack some: there are other ways.
static constexpr const char* kColumns[] = {
    "m_pImgSkill",       "m_pPowerUp",     "m_pSlaughter",  "m_pWarDamageRecoup",
    "m_playerFree_Help", "m_pImgFire",     "Image_4",       "m_pPanelWarTime",
    "m_pChampionDetail", "m_pSearchCamel", "m_pLayerworld", "m_pLayerDominion",
    "m_pBtnEmperorBuf",  "m_pNews"};
static constexpr const char* kRow[] = {
    "m_pLayerBtn_day7",
    "m_pLayerBtn_Newbie",
    "m_pLayerBtn_WishMaster",
    "m_pLayerBtn_Collect",
    "m_pLayerBtn_Solomon",
    "m_pLayerBtn_Day7Ac",
    "m_pLayerBtn_CheapDay7",
    "m_pLayerBtn_GiftHour12",
    "m_pLayerBtn_AccRebate",
    "m_pLayerConquer",
    "m_pBtnGuest"};

static std::vector<KnownButton>& buttons()
{
    static std::vector<KnownButton> all;
    return all;
}

static std::vector<KnownBadge>& badges()
{
    static std::vector<KnownBadge> all;
    return all;
}

static std::vector<KnownSign>& knownSigns()
{
    static std::vector<KnownSign> all;
    return all;
}

static std::vector<KnownLook>& looks()
{
    static std::vector<KnownLook> all;
    return all;
}

HudButton::HudButton(const char* button, Condition isShown, Tap tap)
{
    buttons().push_back({button, isShown, tap});
}

HudBadge::HudBadge(const char* number, Count count)
{
    badges().push_back({number, count});
}

HudSign::HudSign(const char* place, Effect effect)
{
    knownSigns().push_back({place, effect});
}

HudLook::HudLook(const char* picture, const char* title, Look (*look)())
{
    looks().push_back({picture, title, look});
}

HudButtons::HudButtons(Controls& ui)
    : m_ui(ui),
      m_counts(badges().size(), std::numeric_limits<int>::min()),
      m_shown(buttons().size(), -1),
      m_signs(knownSigns().size()),
      m_looks(looks().size())
{
    ui.whenBound([this] { bind(); });
}

void HudButtons::bind()
{
    for (const auto& group : {std::span<const char* const>(kColumns), std::span<const char* const>(kRow)})
        for (const char* name : group)
            if (m_ui.reader.FindController(name)) m_ui.hide(name);
    for (const KnownButton& button : buttons())
        m_ui.click(button.name, button.tap);
    Node *left = m_ui.reader.FindController("m_pPanelBtnLeft"),
         *right = m_ui.reader.FindController("m_pPanelBtnRight");
    if (!left || !right) return;
    const std::vector<Ref<Node>> others = right->getChildren();
    if (right->getContentSize().h >= kStep * float(others.size())) return;
    for (const auto& button : others) // a tablet has no room for them there
        button->removeFromParent(), left->addChild(button);
}

static void writeTitle(Controls& ui, const char* title, const std::string& text)
{
    ui.plain(title, text);
    const Text* label = ui.find(Name<Text>(title));
    if (label && label->getRenderedSize().w > label->getContentSize().w) ui.text(title, own); // a short one
}

void HudButtons::update()
{
    for (size_t i = 0; i < badges().size(); ++i)
        if (const int count = badges()[i].count(); count != std::exchange(m_counts[i], count))
            count == HudBadge::kDot ? showDot(m_ui, badges()[i].number, true)
                                    : showBadge(m_ui, badges()[i].number, count);
    updateSigns();
    for (size_t i = 0; i < looks().size(); ++i) {
        const HudLook::Look look = looks()[i].look();
        if (std::exchange(m_looks[i], look) == look) continue;
        if (!look.picture.empty()) m_ui.image(looks()[i].picture, look.picture);
        if (!look.titleId.empty()) m_ui.text(looks()[i].title, look.titleId);
        if (!look.title.empty()) writeTitle(m_ui, looks()[i].title, look.title);
    }
    const bool isNoticed = UIManager::singleton().findScreen("CMarqueeUI");
    bool isChanged = isNoticed != std::exchange(m_isNoticed, isNoticed);
    for (size_t i = 0; i < buttons().size(); ++i) {
        const int isShown = buttons()[i].isShown();
        if (isShown == std::exchange(m_shown[i], isShown)) continue;
        m_ui.show(buttons()[i].name, isShown);
        isChanged = true;
    }
    if (isChanged) pack();
}

void HudButtons::updateSigns()
{
    for (size_t i = 0; i < knownSigns().size(); ++i) {
        const int effect = knownSigns()[i].effect(), before = std::exchange(m_signs[i], effect);
        Node* place = effect != before ? m_ui.reader.FindController(knownSigns()[i].place) : nullptr;
        if (!place) continue;
        if (Node* old = before ? place->getChildByTag(before) : nullptr) old->removeFromParent();
        IEffect* sign = effect ? IEffect::adorn(effect, place) : nullptr;
        if (!sign) continue;
        const Size size = place->getContentSize();
        sign->setTag(effect); // a place may have several
        sign->setPosition({size.w / 2, size.h / 2});
        sign->stir();
    }
}

std::vector<Vec2> HudButtons::placesInColumn(size_t count, float height)
{
    std::vector<Vec2> places;
    if (height <= 0) return places;
    float x = kWidth / 2, y = kStep / 2;
    for (size_t i = 0; i < count; ++i) {
        places.push_back({x, y});
        y += kStep;
        if (height >= y + kStep / 2) continue;
        y = kStep / 2;
        x += kWidth;
    }
    return places;
}

static void putMiddle(Node& node, Vec2 at)
{
    const Size size = node.getContentSize();
    const Vec2 anchor = node.getAnchorPoint();
    node.setPosition({at.x + (anchor.x - 0.5f) * size.w, at.y + (anchor.y - 0.5f) * size.h});
}

void HudButtons::pack()
{
    const auto visible = [this](std::span<const char* const> names) {
        std::vector<Node*> found;
        for (const char* name : names)
            if (Node* node = m_ui.reader.FindController(name); node && node->isVisible())
                found.push_back(node);
        return found;
    };
    for (const char* name : {"m_pPanelBtnLeft", "m_pPanelBtnRight"}) {
        const Node* column = m_ui.reader.FindController(name);
        auto nodes = visible(kColumns);
        std::erase_if(nodes, [column](const Node* node) { return node->getParent() != column; });
        const auto places = placesInColumn(nodes.size(), column ? column->getContentSize().h : 0);
        for (size_t i = 0; i < places.size(); ++i)
            putMiddle(*nodes[i], places[i]);
    }
    const Node* row = m_ui.reader.FindController("panel_top_gift");
    constexpr float kLine = 106, kNotice = 32;
    Vec2 place{kWidth / 2, m_isNoticed ? 52 - kNotice : 52}; // it runs above them
    for (Node* node : visible(kRow)) {
        if (row && place.x + kWidth / 2 > row->getContentSize().w) // the right column begins there
            place = {kWidth / 2, place.y - kLine};
        putMiddle(*node, place);
        place.x += kStep - 2;
    }
}
