#include "UI/Fortress/HoldCells.h"

#include "Config/Client.h"
#include "Config/Image.h"
#include "Config/Item.h"
#include "Logic/City/CMainCityBuilding.h"
#include "Logic/PlayerDisplay.h"
#include "UI/Foundation/Items/ItemCellUI.h"

std::string getHappyIcon(int happy)
{
    return happy < 1 ? "" : fillText(CImagePathConfig::singleton().getPath("cpart_happy_icon"), {happy});
}

void showFace(Controls& ui, int happy)
{
    if (const std::string face = getHappyIcon(happy); !face.empty()) ui.image("img_face", face);
}

void showHold(Controls& ui, Name<ImageView> picture, const CMainCityBuilding& hold)
{
    if (const auto* look = hold.getClientInfo()) {
        ui.image(picture, look->small_icon);
        if (Node* icon = ui.find(picture)) icon->setScale(look->scale > 0 ? look->scale : 1);
    }
    showFace(ui, hold.getCpartHappyState());
}

void BuildingFortressItemCell::show(int id, int64_t count)
{
    const bool isItem = ItemConfig::singleton().getItemInofByID(id);
    ui.show("panel_item", isItem);
    ui.show("panel_resource", !isItem);
    if (isItem) {
        if (auto* item = ItemCellUI::createItemCell(ui.find(Name<>("panel_item")))) {
            if (item->getItemID() != id) item->setItemID(id);
            item->setItemCount(count);
            item->setClickEnabled(true);
        }
        return;
    }
    const auto* icon = CClientGlobalConfig::singleton().getUICommonIcon(id);
    if (!icon) return;
    ui.image("img_res", icon->Image);
    ui.text("m_pTextResNum", own, getFormatValue(id, count));
}
