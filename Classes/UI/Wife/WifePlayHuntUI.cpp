#include "UI/Wife/WifePlayHuntUI.h"

#include "App/AudioManager.h"
#include "Base/CSyncRandom.h"
#include "Config/Item.h"
#include "Config/Xml/Wife.h"
#include "Engine/Core/Random.h"
#include "Engine/Scene/Actions.h"
#include "Logic/Wife/WifeDataManager.h"
#include "UI/Foundation/Flight.h"

static constexpr int kHunt = 6, kSoundArrows = 455, kSoundShot = 456;
enum Score {
    kNoseShare = 5,
    kTwoShare,
    kWolfLeast,
    kWolfMost,
    kManyShare,
    kBrushShare
}; // in the table's list
static constexpr Name<ImageView> kCrossbow{"m_pImgCrossbow"};
static constexpr Name<Layout> kGround{"m_pPanelContent"};

static const Wife_gameXml::Head& rules() // without them no game starts
{
    static const Wife_gameXml::Head none{};
    const auto* row = Wife_gameXml::singleton().getHeadByKey(kHunt);
    return row ? *row : none;
}

static const Wife_gameXml::Cell& numbers()
{
    static const Wife_gameXml::Cell none{};
    const auto* row = Wife_gameXml::singleton().getCellByKey(kHunt, 1);
    return row ? *row : none;
}

template <class List>
static auto at(const List& list, int place) // 0 where the table has none
{
    return size_t(place) < list.size() ? list[size_t(place)] : std::remove_cvref_t<decltype(list[0])>{};
}

// Who runs there

void WifeHuntAniamlCell::show(EAnimalType type)
{
    m_type = type;
    m_score = type == kWolf ? randomInt(at(rules().score, kWolfLeast), at(rules().score, kWolfMost))
                            : at(rules().score, type);
    ui.image("m_pImgAnimal", numbered("family/prey_%d", type));
    const auto range = at(rules().Hit_Range, type);
    const Size body{float(range.width), float(range.height)}, cell = getContentSize();
    if (Node* box = ui.find(Name<>("m_pPanelBody"))) {
        box->setContentSize(body);
        box->setPosition({(cell.w - body.w) / 2, (cell.h - body.h) / 2});
    }
    if (Node* nose = ui.find(Name<>("m_pPanelHead"))) {
        const float scale = at(rules().Head_Ratio, type), width = nose->getContentSize().w * scale;
        nose->setScale(scale);
        nose->setPosition( // of who runs to the right; the wolf comes the other way
            {type == kWolf ? (cell.w - body.w) / 2 : (cell.w + body.w) / 2 - width,
             float(at(rules().Head_Location, type))});
    }
    Node* model = ui.find(Name<>("m_pNodeAnimal"));
    if (!model) return;
    const auto place = at(rules().Location, type);
    model->setPosition({float(place.x), float(place.y)});
    if (type == kDuck)
        model->runAction(act::repeatForever(act::sequence(
            act::easeInOut(act::moveBy(0.35f, {0, 16})), act::easeInOut(act::moveBy(0.35f, {0, -16})))));
    else
        model->runAction(act::repeatForever(
            act::jumpBy(type == kHedgehog ? 0.25f : 0.4f, {}, type == kHare ? 34 : 14, 1)));
}

void WifeHuntAniamlCell::run(float way)
{
    m_targetX = getPosition().x + way;
    runOn();
}

void WifeHuntAniamlCell::runOn()
{
    const float speed = float(std::max(1, int(at(rules().speed, m_type))));
    const float way = std::abs(m_targetX - getPosition().x);
    runAction(act::sequence(act::moveTo(way / speed, {m_targetX, getPosition().y}), act::removeSelf()));
}

bool WifeHuntAniamlCell::covers(const char* name, Vec2 world)
{
    constexpr float kWool = 22; // half of the ball, which is generous
    const Node* box = ui.find(Name<>(name));
    if (!box) return false;
    const Rect area =
        transformed({0, 0, box->getContentSize().w, box->getContentSize().h}, box->getNodeToWorld());
    return Rect{area.x - kWool, area.y - kWool, area.w + 2 * kWool, area.h + 2 * kWool}.contains(world);
}

WifeHuntAniamlCell::Hit WifeHuntAniamlCell::hit(Vec2 world)
{
    if (m_hp <= 0 || !getParent()) return Hit::None;
    const bool isNose = m_type != kDuck && covers("m_pPanelHead", world);
    if (!isNose && !covers("m_pPanelBody", world)) return Hit::None;
    stopAllActions();
    if (!isNose && m_type != kDuck && --m_hp > 0) {
        runAction(act::sequence(
            act::rotateTo(0.08f, -12), act::rotateTo(0.12f, 12), act::rotateTo(0.08f, 0),
            act::call([this] { runOn(); })));
        return Hit::Brushed;
    }
    m_hp = 0;
    playDieAction();
    return isNose ? Hit::Nose : Hit::Caught;
}

void WifeHuntAniamlCell::playDieAction() // it is caught, and goes home proudly
{
    ui.show("m_pNodeScore");
    setCascadeOpacity(true);
    if (Node* root = getRootNode()) root->setCascadeOpacity(true);
    runAction(act::sequence(
        act::jumpBy(0.4f, {}, 50, 1), act::delay(0.2f),
        act::together(act::scaleTo(0.3f, 0.3f), act::fadeOut(0.3f)), act::removeSelf()));
}

int WifeHuntAniamlCell::getScore(Hit hit) const
{
    switch (hit) {
    case Hit::Brushed: return m_score * at(rules().score, kBrushShare) / 100;
    case Hit::Nose: return m_score * at(rules().score, kNoseShare) / 100;
    default: return m_score;
    }
}

void WifeHuntScoreCell::show(const char* textId, int points, bool isSpecial)
{
    ui.text("m_pTextHitScore", textId, points);
    ui.show("m_pImgPerfectBg", isSpecial);
}

void WifeHuntAddArrowCell::show(int arrows, bool isWolfArrow)
{
    ui.text("m_pTextAddArrow", "wife_hunt_add_arrow", arrows);
    ui.show("m_pImgPerfectBg", !isWolfArrow);
    ui.show("m_pImgWolfArrrow", isWolfArrow);
}

// The game

void WifePlayHuntUI::bindController()
{
    SmallGame::bindController();
    ui.localise("m_pTextHunting");
    ui.hide("m_pBgRushHour");
    if (Widget* field = ui.find(Name<Widget>("m_pPanelTouch")))
        field->setTouchFunction([this](Widget& sender, TouchKind touch) {
            if (touch == TouchKind::Ended) shoot(sender.getTouchEnd());
        });
}

void WifePlayHuntUI::showTime(int seconds)
{
    ui.text("m_pTextTime", own, seconds);
}

void WifePlayHuntUI::getReady()
{
    const auto* row = WifeXml::singleton().getHeadByKey(wife());
    if (row) ui.image("m_pImageIcon", row->Head_Icon);
    ui.text("m_pTextBuffNum", own, WifeDataManager::singleton().getHuntBonus(wife()));
    m_arrows = numbers().maxmount;
    m_flying = m_plainHits = m_favour = m_wolfArrows = 0;
    m_wolfChance = at(rules().Wolf_Arrow, 0);
    ui.text("m_pTextArrowNum", own, m_arrows);
    ui.show("m_pImgTimeBg");
    int left = rules().Ready_Time;
    const auto count = [this](int second) { ui.text("m_pBmfTextTime", own, second); };
    count(left);
    schedule(
        "count",
        [count, left](float) mutable {
            if (--left > 0) count(left);
        },
        1);
}

void WifePlayHuntUI::begin()
{
    constexpr float kGoSec = 0.7f;
    unschedule("count");
    ui.text("m_pBmfTextTime", "family_hunt_begins");
    scheduleOnce(
        "go", [this](float) { ui.hide("m_pImgTimeBg"); }, kGoSec);
    initPrey(rules().Produce_rate);
    const auto& rush = rules().Rush_hour; // from, to, how many more in percent, how long
    if (rush.size() < 4) return;
    const float start = randomFloat(float(rush[0]), float(rush[1]));
    scheduleOnce(
        "rush", [this](float) { showRushHourTip(true); }, start);
    scheduleOnce(
        "calm", [this](float) { showRushHourTip(false); }, start + float(rush[3]));
}

void WifePlayHuntUI::showRushHourTip(bool isRush)
{
    ui.show("m_pBgRushHour", isRush);
    initPrey(rules().Produce_rate / (isRush ? 1 + float(rules().Rush_hour[2]) / 100 : 1));
}

void WifePlayHuntUI::initPrey(float intervalSec)
{
    m_seed = randomInt(0, 1023);
    unschedule("prey");
    spawn();
    schedule(
        "prey", [this](float) { spawn(); }, std::max(0.2f, intervalSec));
}

void WifePlayHuntUI::spawn()
{
    static constexpr const char* kLayers[] = {"m_pNodeFar", "m_pNodeMiddle", "m_pNodeNear", "m_pNodeSky"};
    constexpr int kSky = 3;
    std::erase_if(m_animals, [](const auto& animal) { return !animal->getParent(); });
    const auto& shares = numbers().pop;
    int draw = CSyncRandom::getRandLessThan(uint64_t(m_seed++), 100), type = 0;
    while (type < int(shares.size()) && type < kWolf && draw >= shares[size_t(type)])
        draw -= shares[size_t(type++)];
    Node* layer = ui.find(Name<>(kLayers[type == kDuck ? kSky : randomInt(0, kSky - 1)]));
    const Layout* ground = ui.find(kGround);
    auto animal = makeCell<WifeHuntAniamlCell>();
    if (!layer || !ground || !animal) return;
    constexpr float kBeside = 300; // both ways out of sight
    const float way = (ground->getContentSize().w + kBeside) / layer->getScaleX();
    animal->show(EAnimalType(type));
    animal->setPosition({type == kWolf ? way : 0, 0});
    layer->addChild(animal);
    animal->run(type == kWolf ? -way : way);
    m_animals.push_back(animal);
}

void WifePlayHuntUI::shoot(Vec2 world)
{
    Layout* ground = ui.find(kGround);
    Node* crossbow = ui.find(kCrossbow);
    if (!isPlaying() || !m_arrows || !ground || !crossbow) return;
    ui.text("m_pTextArrowNum", own, --m_arrows);
    ++m_flying;
    const Vec2 target = ground->toNodeSpace(world), start{target.x, crossbow->getPosition().y + 60};
    crossbow->stopAllActions();
    crossbow->setPosition({target.x, crossbow->getPosition().y});
    crossbow->runAction(act::sequence(act::scaleTo(0.05f, 1.1f, 0.85f), act::scaleTo(0.2f, 1, 1)));
    AudioManager::singleton().PlayEffect(kSoundShot);
    constexpr float kFar = 0.45f; // its size where it lands
    auto arrow = make<ImageView>("family/soft_arrow");
    arrow->setContentSize({44, 110});
    arrow->setAnchorPoint({0.5f, 0.8f}); // the ball
    arrow->setPosition(start);
    const float seconds = std::max(0.f, target.y - start.y) / float(std::max(1, rules().Speed_Shoot));
    arrow->runAction(act::sequence(
        act::easeOut(act::together(act::moveTo(seconds, target), act::scaleTo(seconds, kFar))),
        act::call([this, world] {
            --m_flying;
            if (isPlaying()) isHitTarget(world);
        }),
        act::fadeOut(0.15f), act::removeSelf()));
    ground->addChild(arrow, 10);
}

void WifePlayHuntUI::isHitTarget(Vec2 world)
{
    using Hit = WifeHuntAniamlCell::Hit;
    Layout* ground = ui.find(kGround);
    const Vec2 place = ground->toNodeSpace(world);
    int points = 0, caught = 0, lines = 0;
    const auto tell = [&](const char* text, int score, bool isSpecial) {
        constexpr float kLine = 56, kNextSec = 0.15f;
        points += score;
        auto cell = makeCell<WifeHuntScoreCell>();
        if (!cell) return;
        cell->show(text, score, isSpecial);
        rise(*cell, place + Vec2{0, 40 + kLine * float(lines)}, kNextSec * float(lines));
        ++lines;
    };
    for (const auto& animal : std::vector(m_animals)) {
        const Hit hit = animal->hit(world);
        if (hit == Hit::None) continue;
        if (hit == Hit::Brushed) {
            tell("wife_hunt_hurt", animal->getScore(hit), false);
            continue;
        }
        tell("wife_game_hunt_16", animal->getScore(Hit::Caught), false);
        if (hit == Hit::Nose) tell("wife_game_hunt_17", animal->getScore(hit), true);
        ++caught;
        std::erase(m_animals, animal); // it goes home by itself, even when the game ends
        const EAnimalType type = animal->getAnimalType();
        m_favour += at(numbers().Gamereward, type);
        if (type == kHare) ++m_plainHits;
        if (type == kDuck) showAddArrow(place);
        if (type == kWolf) showAddWolfArrow(place);
    }
    if (caught > 1)
        tell(
            caught == 2 ? "wife_game_hunt_18" : "wife_hunt_3kill",
            points * at(rules().score, caught == 2 ? kTwoShare : kManyShare) / 100, true);
    addScore(int(float(points) * WifeDataManager::singleton().getHuntBonus(wife())));
    if (!m_arrows && !m_flying) finish();
}

void WifePlayHuntUI::rise(IBaseUIComponent& cell, Vec2 place, float delaySec)
{
    Layout* ground = ui.find(kGround);
    if (!ground) return;
    const float half = cell.getContentSize().w / 2; // it stays in sight
    cell.setAnchorPoint({0.5f, 0.5f});
    cell.setPosition({std::clamp(place.x, half, std::max(half, ground->getContentSize().w - half)), place.y});
    cell.setCascadeOpacity(true);
    if (Node* root = cell.getRootNode()) root->setCascadeOpacity(true);
    cell.setOpacity(0);
    cell.runAction(act::sequence(
        act::delay(delaySec), act::together(act::fadeIn(0.15f), act::moveBy(0.2f, {0, 15})), act::delay(0.5f),
        act::together(act::fadeOut(0.25f), act::moveBy(0.25f, {0, 25})), act::removeSelf()));
    ground->addChild(Ref<Node>(&cell), 20);
}

void WifePlayHuntUI::showAddArrow(Vec2 place)
{
    const int more = randomInt(at(rules().Extra_Arrow, 0), at(rules().Extra_Arrow, 1));
    const auto cell = makeCell<WifeHuntAddArrowCell>();
    if (more <= 0 || !cell) return;
    m_arrows += more;
    ui.text("m_pTextArrowNum", own, m_arrows);
    cell->show(more, false);
    rise(*cell, place - Vec2{0, 40}, 0.2f);
    AudioManager::singleton().PlayEffect(kSoundArrows);
}

void WifePlayHuntUI::showAddWolfArrow(Vec2 place) // each wolf who brings none makes the next one likelier to
{
    if (randomInt(0, 99) >= m_wolfChance) {
        m_wolfChance *= at(rules().Wolf_Arrow, 1);
        return;
    }
    m_wolfChance = at(rules().Wolf_Arrow, 0);
    const int today = WifeDataManager::singleton().getHunt().rewardsToday;
    const auto cell = makeCell<WifeHuntAddArrowCell>();
    if (today + m_wolfArrows >= rules().Arrow_Max || !cell) return;
    ++m_wolfArrows;
    cell->show(1, true);
    rise(*cell, place - Vec2{0, 40}, 0.2f);
    AudioManager::singleton().PlayEffect(kSoundArrows);
    flyToBag(place);
}

void WifePlayHuntUI::flyToBag(Vec2 place)
{
    Layout* ground = ui.find(kGround);
    Node* bag = ui.find(Name<>("m_pLayerBag"));
    const auto* item = ItemConfig::singleton().getItemInofByID(rules().Arrow_Item);
    if (!bag || !item) return;
    auto icon = make<ImageView>(item->IconFile);
    icon->setContentSize({64, 64});
    icon->setAnchorPoint({0.5f, 0.5f});
    icon->setPosition(place);
    icon->runAction(act::sequence(
        act::delay(0.9f), act::easeIn(act::moveTo(0.4f, middleIn(*ground, *bag))),
        act::call([bag = Ref<Node>(bag)] {
            bag->runAction(act::sequence(act::scaleTo(0.1f, 1.3f), act::scaleTo(0.15f, 1)));
        }),
        act::removeSelf()));
    ground->addChild(icon, 30);
}

void WifePlayHuntUI::end()
{
    for (const auto& animal : m_animals)
        if (animal->getParent()) animal->removeFromParent();
    m_animals.clear();
    ui.hide("m_pBgRushHour");
}

std::string WifePlayHuntUI::getRewardTitle() const
{
    return score() ? tr("wife_game_hunt_10", score()) : SmallGame::getRewardTitle();
}

void WifePlayHuntUI::send(int score)
{
    const bool isSent = WifeDataManager::singleton().requestHuntResult(
        {.wife = wife(),
         .score = score,
         .plainHits = m_plainHits,
         .favour = m_favour,
         .arrows = m_wolfArrows});
    if (!isSent) closeGame();
}
