/*
 * Puts a map model in its place and draws what the kinds share: picture, level, name, effects and
 * death. After initController the plate hangs in the drawer's layer and no longer below the model,
 * so moves and changes of visibility are passed on with follow. The kinds fill the model from
 * their own show through the protected helpers, which may run again on a model in use.
 */
#include "UI/Map/Models/MapBaseModel.h"

#include "Config/Model.h"
#include "Engine/Scene/Actions.h"
#include "Render/RenderMgr.h"
#include "UI/Foundation/IEffect.h"
#include "UI/Map/MapGround.h"
#include "UI/Map/NodeTreeOrderDrawer.h"

#include <algorithm>

static constexpr Name<> kPlate{"m_pLayerName"}, kMenuNode{"m_pMenuNode"};
static constexpr Name<ImageView> kPicture{"m_pLayerModel"};
static constexpr int kPulseTag = 77;

// Nodes are set up before the plate is looked for. Until the drawer is stored at the end, placeAt
// and setVisible leave follow out.
void MapBaseModel::initController(NodeTreeOrderDrawer& drawer)
{
    RenderMgr::singleton().SetUpNode(*this);
    if (Node* plate = ui.find(kPlate)) {
        plate->setCascadeOpacity(true);
        drawer.hook(*this, plate);
    }
    m_drawer = &drawer;
}

void MapBaseModel::placeAt(Vec2 tile)
{
    const MapGround& ground = MapGround::singleton();
    const Vec2 at = ground.toNode(tile);
    setPosition(at);
    setLocalZOrder(ground.zOrderAt(at));
    if (m_drawer) m_drawer->follow(*this);
}

void MapBaseModel::setVisible(bool visible)
{
    IBaseUIComponent::setVisible(visible);
    if (m_drawer) m_drawer->follow(*this);
}

bool MapBaseModel::covers(Vec2 screen) const
{
    const Node* picture = const_cast<MapBaseModel*>(this)->ui.find(kPicture);
    if (!picture || !isVisible()) return false;
    // The box is smaller than the picture: of one 200 by 100 it takes x from 30 to 170 and y from
    // 5 to 90.
    const Size size = picture->getContentSize();
    const Vec2 low = MapGround::singleton().toScreen(*picture, {size.w * 0.15f, size.h * 0.05f});
    const Vec2 high = MapGround::singleton().toScreen(*picture, {size.w * 0.85f, size.h * 0.9f});
    return screen.x >= low.x && screen.x <= high.x && screen.y >= low.y && screen.y <= high.y;
}

Vec2 MapBaseModel::getMenuPlace() const
{
    const Node* node = const_cast<MapBaseModel*>(this)->ui.find(kMenuNode);
    return MapGround::singleton().toScreen(*this, node ? node->getPosition() : Vec2());
}

void MapBaseModel::playHighlightEffect(bool on)
{
    Node* picture = ui.find(kPicture);
    if (!picture) return;
    // The last pulse goes first, so a second call does not lay two over each other, and switching
    // off leaves the plain colour.
    picture->stopActionByTag(kPulseTag);
    picture->setColor({});
    if (!on) return;
    auto pulse = act::repeatForever(act::custom(1.2f, [](Node& node, float share) {
        // Share 0 gives 255, one half 205 and 1 again 255, so the rounds join without a jump.
        const auto light = uint8_t(205 + 50 * std::abs(2 * share - 1));
        node.setColor({light, light, light, 255});
    }));
    pulse->setTag(kPulseTag);
    picture->runAction(pulse);
}

static void playFor(IEffect* effect, float seconds)
{
    if (effect) effect->runAction(act::sequence(act::delay(seconds), act::removeSelf()));
}

void MapBaseModel::playFoundEffect()
{
    constexpr int kFound = 1116;
    IEffect* arrow = IEffect::createFromID(kFound, this);
    // The height of the menu node counts twice: at 40 the arrow stands at 40 + 40 + 24 = 104.
    if (const Node* middle = arrow ? ui.find(kMenuNode) : nullptr)
        arrow->setPosition(middle->getPosition() + Vec2{0, middle->getPosition().y + 24}); // above the figure
    playFor(arrow, 4);
}

void MapBaseModel::playHitEffect(int effect, float seconds)
{
    IEffect* hit = IEffect::createFromID(effect, this);
    if (hit) hit->setPosition(ui.find(kMenuNode) ? ui.find(kMenuNode)->getPosition() : Vec2());
    playFor(hit, seconds);
}

void MapBaseModel::setNameVisible(bool visible)
{
    // Done by scale, since the drawer sets the plate's visibility when the model is hidden or
    // shown again, and would undo a hiding done that way.
    if (Node* plate = ui.find(kPlate)) plate->setScale(visible ? 1.f : 0.f);
}

// Zeros drop out first, so {0, 7} is {7}. The same ids in the same order leave the running effects
// alone; otherwise the holder loses its children and the new list starts.
void MapBaseModel::keepEffects(const char* holder, std::vector<int> ids)
{
    std::erase(ids, 0);
    auto& running = m_effects[holder];
    if (running == ids) return;
    running = std::move(ids);
    if (Node* node = ui.find(Name<>(holder))) node->removeAllChildren();
    for (const int id : running)
        ui.effect(holder, id);
}

void MapBaseModel::fall(const std::string& dead, std::function<void()> atEnd, float liesSec)
{
    constexpr float kFadesSec = 0.6f;
    ui.show(kPlate, false);
    if (!dead.empty()) showPicture(dead);
    if (Node* picture = ui.find(kPicture))
        picture->runAction(act::sequence(act::delay(liesSec), act::fadeOut(kFadesSec)));
    // Runs on the model and not on the picture, so atEnd does not depend on the layout having one.
    // By default it comes after 1.2 + 0.6 = 1.8 seconds.
    runAction(act::sequence(act::delay(liesSec + kFadesSec), act::call(std::move(atEnd))));
}

void MapBaseModel::showModel(const SceneModelInfo& model)
{
    showPicture(model.ImageFile);
    Node* picture = ui.find(kPicture);
    if (!picture) return;
    // Read once from the layout. Read again at a later show, the offsets would add up: place 10
    // with offset 5 would give 15, then 20.
    if (!m_picturePlace) m_picturePlace = picture->getPosition();
    picture->setScale(model.Scale);
    picture->setPosition(*m_picturePlace + Vec2{model.Offset.x, model.Offset.y});
}

void MapBaseModel::showFigure(const SceneModelInfo* model, const std::string& usual, float size)
{
    if (model) return showModel(*model);
    SceneModelInfo picture;
    picture.ImageFile = usual;
    picture.Scale = size;
    showModel(picture);
}

void MapBaseModel::showLevel(int level)
{
    ui.show("m_pPanelNewLvBg", level > 0);
    ui.plain("m_pTextBMLevel", std::to_string(level));
}

void MapBaseModel::showName(const FilledText& name)
{
    constexpr float kBorder = 14;
    Text* text = ui.find(Name<Text>("m_pTextName"));
    Node* badge = ui.find(Name<>("m_pPanelNewLvBg"));
    const float badgeWidth = badge && badge->isVisible() ? 30 : 0; // see `showLevel`
    if (!text) return;
    ui.text("m_pTextName", name.get());
    // Its box ends where it does: some scripts stand at the right end of theirs.
    text->setContentSize({text->getRenderedSize().w, text->getContentSize().h});
    // A text 100 wide beside a badge makes 100 + 28 + 30 = 158: the background goes to -79, the
    // text to -35 and the badge to -87.
    const float width = text->getContentSize().w + 2 * kBorder + badgeWidth;
    if (Node* background = ui.find(Name<>("m_pImageNameBg"))) {
        background->setContentSize({width, background->getContentSize().h});
        background->setPosition({-width / 2, background->getPosition().y});
    }
    text->setPosition({-width / 2 + kBorder + badgeWidth, text->getPosition().y});
    if (badge) badge->setPosition({-width / 2 - 8, badge->getPosition().y});
}
