/*
 * Lets the player choose a place for his castle, or for a guild building if a territory is given.
 * A drag turns the finger's point into a tile and calls setPos, which moves the model, shows the
 * reach of towers and colours the tiles through getFree. Changes on the map start the same check
 * again. The check button then either asks and moves the castle, for an item or gold, or has the
 * building put up; both ways test the tiles once more, as they may have been taken since.
 */
#include "UI/Map/Placement/MapCastleMovingModel.h"

#include "Config/Item.h"
#include "Config/Xml/League.h"
#include "Logic/Bag/ItemManager.h"
#include "Logic/City/CBuildingDataManager.h"
#include "Logic/Dominion/CDominionBuildingManager.h"
#include "Logic/Hero/HeroQueueDataManager.h"
#include "Logic/Lord/LogicSkin.h"
#include "Logic/Map/CWatchTowerManager.h"
#include "Logic/Map/FortRange.h"
#include "Logic/Map/KingdomMap.h"
#include "Logic/Map/MapRules.h"
#include "Logic/Tip.h"
#include "UI/Foundation/MessageBox/CMessageBoxMgr.h"
#include "UI/Map/Effects/MapRanges.h"
#include "UI/Map/KingdomMapView.h"
#include "UI/Map/MapGround.h"
#include "UI/Map/Models/MapCastleModel.h"
#include "UI/March/MarchItems.h"

#include <algorithm>
#include <cmath>
#include <functional>

static constexpr Color kFree{107, 151, 51}, kTaken{185, 80, 52}, kEnough{255, 255, 255}, kMissing{255, 0, 0};

// The order matters: tile i stands i / 2 along x and i % 2 along y, as getFree counts them. The
// third, "10", is at x + 1, y.
static constexpr const char* kTiles[] = {
    "m_pBtnTouch_00", "m_pBtnTouch_01", "m_pBtnTouch_10", "m_pBtnTouch_11"};

static int sideOf(int territory)
{
    const auto* row = Alliance_territoryXml::singleton().getCellByKey(territory);
    // At least one tile, whatever the table says; without a row, two by two.
    return row ? std::max(1, row->Grid) : 2;
}

MapCastleMovingModel::MapCastleMovingModel(int territory)
    : MapBaseModel("scene/castle_2.csb"),
      m_territory(territory),
      m_side(sideOf(territory))
{
}

void MapCastleMovingModel::arrangeTiles() // the layout has them around the middle of two by two
{
    for (int i = 0; i < kMarked * kMarked; ++i) {
        Node* tile = ui.find(Name<>(kTiles[i]));
        if (!tile) continue;
        tile->setVisible(i < m_side * m_side);
        // With side 2 nothing moves. With side 1 and a tile 80 high, the single tile shown goes
        // down by 40, to the middle. The shift is added to the present place, so this may run just
        // once for a model.
        const float down = float(kMarked - m_side) * tile->getContentSize().h / 2;
        tile->setPosition(tile->getPosition() - Vec2{0, down});
    }
}

void MapCastleMovingModel::bindController()
{
    arrangeTiles();
    const auto* building = CDominionBuildingManager::getTerritorIconInfo(m_territory);
    // The picture is that of the building, or the player's own castle with its highest level and
    // the skin in use.
    showPicture(
        building ? building->icon
                 : MapCastleModel::getCityIcon(
                       CBuildingDataManager::singleton().getHighestLvl(kCastle),
                       LogicSkin::singleton().getCurUsedSkinType()));
    ui.localise("m_pBtnBack", "Text_1");
    ui.click("m_pBtnBack", [] { KingdomMapView::singleton().removeMenu(); });
    ui.click("m_pBtnCheck", [this] { m_territory ? onCreateGuildBuilding() : onMoveCastle(); });
    if (Widget* area = ui.find(Name<Widget>("m_pTouchArea")))
        area->setTouchFunction([this](Widget& sender, TouchKind kind) {
            if (kind != TouchKind::Moved) return;
            const MapGround& ground = MapGround::singleton();
            // Rounded to the nearest tile, so a point at 10.6 belongs to 11.
            const Vec2 tile = ground.toTile(ground.screenToNode(sender.getTouchMove()));
            setPos(int(std::lround(tile.x)), int(std::lround(tile.y)));
        });
    showCost();
    const auto lookAgain = [this] { // others come and go, and what is there may not be known yet
        scheduleOnce("free", [this](float) { showFree(); });
    };
    listen(KingdomMap::singleton().objectChanged, [lookAgain](const MapObject&) { lookAgain(); });
    listen(
        KingdomMap::singleton().objectGone, [lookAgain](const MapObject&, KingdomMap::Gone) { lookAgain(); });
}

void MapCastleMovingModel::showCost()
{
    // A building has no offers, so its button shows no item or price. For the castle the first
    // offer counts, here as in onMoveCastle.
    const auto offers = m_territory ? std::vector<MarchItem>{} : getMarchItems(0, kMoveCastleItems);
    ui.show("Image_1", !offers.empty());
    if (m_territory) {
        ui.text("m_pBtnBack", "buygold_btn_no");
        ui.text("Text_1", "guild_building_place");
        if (Node* label = ui.find(Name<>("Text_1"))) // it has no price below
            label->setPosition({label->getPosition().x, label->getParent()->getContentSize().h / 2});
    }
    if (offers.empty()) return;
    const bool owns = ItemManager::singleton().getItemCount(offers[0].item) > 0;
    const auto* item = ItemConfig::singleton().getItemInofByID(offers[0].item);
    // If he owns the item, its icon is shown with a 1; otherwise gold with the price, in red if he
    // has too little.
    ui.image("Image_1", owns && item ? item->IconFile : "icons/gold.png");
    ui.plain("m_pTextItemnum", std::to_string(owns ? 1 : offers[0].price));
    Node* cost = ui.find(Name<>("m_pTextItemnum"));
    if (cost)
        cost->setColor(owns || GetMainPlayer()->getValue(kAttrGold) >= offers[0].price ? kEnough : kMissing);
}

static bool isFree(int x, int y) // his own castle does not stand in its way
{
    const MapObject* there = KingdomMap::singleton().getObject(x, y);
    // The tiles of the old castle count as free, so it can move by a single tile and overlap its
    // former place.
    return MapRules::checkPlacable(x, y) || (there && GetMainPlayer()->isSelf(uint64_t(there->id)));
}

std::array<bool, MapCastleMovingModel::kMarked * MapCastleMovingModel::kMarked> MapCastleMovingModel::
    getFree() const
{
    std::array<bool, kMarked * kMarked> free{};
    // The place where the castle stands already is no move, so none of its tiles is free there.
    const bool isThere = !m_territory && KingdomMap::singleton().getSelfPos() == Vec2{float(m_x), float(m_y)};
    if (isThere || FortRange::getPlace(m_territory, m_x, m_y) != FortRange::Place::Fits) return free;
    for (int i = 0; i < kMarked * kMarked; ++i) {
        const int x = m_x + i / kMarked, y = m_y + i % kMarked;
        // Tiles beyond the side count as free, or a building of one tile could not pass isAll.
        // Buildings may not stand on black land; a castle may, but onMoveCastle warns first.
        free[size_t(i)] = i >= m_side * m_side ||
            (m_territory ? MapRules::checkPlacable(x, y) && !MapRules::checkBlackBlock(x, y) : isFree(x, y));
    }
    return free;
}

static bool isAll(const auto& flags)
{
    return std::ranges::all_of(flags, std::identity{});
}

MapCastleMovingModel::~MapCastleMovingModel()
{
    // The reaches hang on the parent of this model, so they do not go with it and must be taken
    // away here.
    for (const Ref<Node>& reach : m_reaches)
        reach->removeFromParent();
}

void MapCastleMovingModel::showReaches()
{
    const auto& territories = Alliance_territoryXml::singleton();
    const auto* row = territories.getCellByKey(m_territory);
    // Only towers have a reach to show. It hangs on the parent, so before the model is added to
    // one nothing can be drawn.
    if (!row || row->building_type != CDominionBuildingManager::kTower || !getParent()) return;
    const MapSquare here{m_x, m_y, m_side};
    const auto add = [&](const MapSquare& tiles, int range) {
        if (Node* reach = showReach(*getParent(), tiles, range, true)) m_reaches.emplace_back(reach);
    };
    // The first entry is the reach of the tower being placed, as it was added first. It alone
    // moves; those of the league's other towers stand still and are made once.
    if (!m_reaches.empty()) return m_reaches[0]->setPosition(MapGround::singleton().toNode(here.centre()));
    add(here, row->range);
    for (const auto& [territory, building] : CDominionBuildingManager::singleton().getAllSelfBuildingInfo())
        if (const auto* other = territories.getCellByKey(territory);
            other && other->building_type == row->building_type)
            add({building.posX, building.posY, std::max(1, other->Grid)}, other->range);
}

void MapCastleMovingModel::setPos(int x, int y)
{
    // A drag reports many points on the same tile; without this each would start the checks again.
    if (x == m_x && y == m_y) return;
    m_x = x, m_y = y;
    placeAt(MapSquare{x, y, m_side}.centre());
    // After placeAt, which sets the order by the place on the ground and would undo this.
    setLocalZOrder(MapGround::singleton().zOrderAt({0, 0})); // in front: nothing covers its buttons
    showReaches();
    showFree();
}

void MapCastleMovingModel::showFree()
{
    const auto free = getFree();
    for (size_t i = 0; i < free.size(); ++i)
        if (Node* tile = ui.find(Name<>(kTiles[i]))) tile->setColor(free[i] ? kFree : kTaken);
    // One taken tile is enough to turn the button gray.
    ui.gray("m_pBtnCheck", !isAll(free));
}

void MapCastleMovingModel::onMoveCastle()
{
    auto& boxes = CMessageBoxMgr::singleton();
    if (!isAll(getFree())) {
        boxes.showTip("cant_move_here");
        return;
    }
    if (HeroQueueDataManager::singleton().haveExpedition()) {
        boxes.showTip("map_move_city_limit_note_1");
        return;
    }
    const auto offers = getMarchItems(0, kMoveCastleItems);
    if (offers.empty()) return;
    const MarchItem offer = offers[0];
    // Fixed when the question is asked: it decides the price in the box and the way of paying
    // after the yes.
    const bool owns = ItemManager::singleton().getItemCount(offer.item) > 0;
    const bool isAttacked = CWatchTowerManager::singleton().beAttacked();
    // Two warnings make four texts: black land and an attack together, each alone, or neither.
    const bool isBlackLand = MapRules::checkAreaBlackBlock({m_x, m_y, m_side});
    boxes.showConfirm(
        TwoButtonParam{
            .text = isBlackLand && isAttacked ? "domain_war_blackland_migrate_tips_attacked"
                : isBlackLand                 ? "domain_war_blackland_migrate_tips"
                : isAttacked                  ? "map_move_city_limit_note_3"
                                              : "map_move_note",
            .stands =
                [owns, item = offer.item] {
                    // The question holds only while its terms do: if the item is used up or gained
                    // meanwhile, the price shown would be wrong, and with an army out the castle
                    // can't move.
                    return (ItemManager::singleton().getItemCount(item) > 0) == owns &&
                        !HeroQueueDataManager::singleton().haveExpedition();
                },
            .yesText = "mesbox_use_gold_check_btn",
            .noText = "buygold_btn_no",
            .cost = owns ? 0 : offer.price,
            .checkGold = !owns},
        [offer, owns, x = m_x, y = m_y] {
            // Place and offer were copied when the box opened, so the castle goes where he was
            // asked about. An owned item is named by its own id, a purchase by its id in the shop.
            KingdomMap::singleton().moveCastle(
                x, y, owns ? KingdomMap::Payment::OwnItem : KingdomMap::Payment::Gold,
                owns ? offer.item : offer.shopId);
            KingdomMapView::singleton().removeMenu();
        });
}

void MapCastleMovingModel::onCreateGuildBuilding()
{
    if (!isAll(getFree())) {
        // A fort that isn't finished gets a text of its own; other reasons share one.
        const bool isEarly = FortRange::getPlace(m_territory, m_x, m_y) == FortRange::Place::FortIsUnfinished;
        return showTip(
            {.textId = isEarly ? "guild_building_place_build_faild" : "guild_building_build_here"});
    }
    // Unlike the castle, the building is ordered without a question, and the menu closes at once.
    CDominionBuildingManager::singleton().build(m_territory, m_x, m_y);
    KingdomMapView::singleton().removeMenu();
}
