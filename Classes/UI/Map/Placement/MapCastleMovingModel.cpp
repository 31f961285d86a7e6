#include "UI/Map/Placement/MapCastleMovingModel.h"

#include "Config/Item.h"
#include "Logic/Bag/ItemManager.h"
#include "Logic/City/CBuildingDataManager.h"
#include "Logic/Hero/HeroQueueDataManager.h"
#include "Logic/Map/CWatchTowerManager.h"
#include "Logic/Map/KingdomMap.h"
#include "Logic/Map/MapRules.h"
#include "UI/Foundation/MessageBox/CMessageBoxMgr.h"
#include "UI/Map/KingdomMapView.h"
#include "UI/Map/MapGround.h"
#include "UI/Map/Models/MapCastleModel.h"
#include "UI/March/MarchItems.h"

#include <cmath>

static constexpr Color kFree{107, 151, 51}, kTaken{185, 80, 52};

void MapCastleMovingModel::bindController()
{
    showPicture(MapCastleModel::getCityIcon(CBuildingDataManager::singleton().getHighestLvl(kCastle), 0));
    ui.localise("m_pBtnBack", "Text_1");
    ui.click("m_pBtnBack", [] { KingdomMapView::singleton().removeMenu(); });
    ui.click("m_pBtnCheck", [this] { onMoveCastle(); });
    if (Widget* area = ui.find(Name<Widget>("m_pTouchArea")))
        area->setTouchFunction([this](Widget& sender, TouchKind kind) {
            if (kind != TouchKind::Moved) return;
            const MapGround& ground = MapGround::singleton();
            const Vec2 tile = ground.toTile(ground.screenToNode(sender.getTouchMove()));
            setPos(int(std::lround(tile.x)), int(std::lround(tile.y)));
        });
    showCost();
}

void MapCastleMovingModel::showCost()
{
    const auto offers = getMarchItems(0, kMoveCastleItems);
    ui.show("Image_1", !offers.empty());
    if (offers.empty()) return;
    const bool owns = ItemManager::singleton().getItemCount(offers[0].item) > 0;
    const auto* item = ItemConfig::singleton().getItemInofByID(offers[0].item);
    ui.image("Image_1", owns && item ? item->IconFile : "icons/gold.png");
    ui.plain("m_pTextItemnum", std::to_string(owns ? 1 : offers[0].price));
}

static bool isFree(int x, int y) // his own castle does not stand in its way
{
    const MapObject* there = KingdomMap::singleton().getObject(x, y);
    return MapRules::checkPlacable(x, y) || (there && GetMainPlayer()->isSelf(uint64_t(there->id)));
}

bool MapCastleMovingModel::canPlace() const
{
    for (int i = 0; i < kSide * kSide; ++i)
        if (!isFree(m_x + i / kSide, m_y + i % kSide)) return false;
    return true;
}

void MapCastleMovingModel::setPos(int x, int y)
{
    if (x == m_x && y == m_y) return;
    m_x = x, m_y = y;
    placeAt(MapSquare{x, y, kSide}.centre());
    const char* tiles[] = {"m_pBtnTouch_00", "m_pBtnTouch_01", "m_pBtnTouch_10", "m_pBtnTouch_11"};
    for (int i = 0; i < kSide * kSide; ++i)
        if (Node* tile = ui.find(Name<>(tiles[i])))
            tile->setColor(isFree(x + i / kSide, y + i % kSide) ? kFree : kTaken);
    ui.gray("m_pBtnCheck", !canPlace());
}

void MapCastleMovingModel::onMoveCastle()
{
    auto& boxes = CMessageBoxMgr::singleton();
    if (!canPlace()) {
        boxes.showTip("cant_move_here");
        return;
    }
    if (HeroQueueDataManager::singleton().haveExpedition()) {
        boxes.showTip("map_move_city_limit_note");
        return;
    }
    const auto offers = getMarchItems(0, kMoveCastleItems);
    if (offers.empty()) return;
    const MarchItem offer = offers[0];
    const bool owns = ItemManager::singleton().getItemCount(offer.item) > 0;
    const bool isAttacked = CWatchTowerManager::singleton().beAttacked();
    boxes.showConfirm(
        TwoButtonParam{
            .text = isAttacked ? "map_move_city_limit_note_3" : "map_move_note",
            .yesText = "item_pop_btn_01",
            .noText = "buygold_btn_no",
            .cost = owns ? 0 : offer.price,
            .checkGold = !owns},
        [offer, owns, x = m_x, y = m_y](eMessageBoxEvent event) {
            if (event != kBoxConfirmed) return;
            KingdomMap::singleton().moveCastle(
                x, y, owns ? KingdomMap::Payment::OwnItem : KingdomMap::Payment::Gold,
                owns ? offer.item : offer.shopId);
            KingdomMapView::singleton().removeMenu();
        });
}
