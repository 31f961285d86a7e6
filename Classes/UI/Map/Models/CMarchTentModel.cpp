#include "Logic/Map/MapFriends.h"
#include "Logic/PlayerDisplay.h"
#include "Logic/PlayerUser.h"
#include "UI/Foundation/IEffect.h"
#include "UI/Map/MapTroops.h"
#include "UI/Map/Menus/MapMenus.h"
#include "UI/Map/Models/MapBaseModel.h"

#include <cmath>
#include <numbers>

// An army that camps: its tent, whose it is, and the soldiers in front of it.
class CMarchTentModel final : public MapBaseModel {
public:
    CMarchTentModel() : MapBaseModel("scene/map_tent.csb") {}
    void show(const MapObject& object) override;
    void playHighlightEffect(bool on) override // a ring below them
    {
        ui.show("m_pSelectEffRoot", on);
        if (on && !m_hasRing) ui.effect("m_pSelectEffRoot", kEffectRing), m_hasRing = true;
    }

private:
    void showSoldiers(const SStationSynInfoBase& tent);
    Ref<MapTroops> m_soldiers;
    std::map<uint32_t, int64_t> m_shown;
    bool m_hasRing = false;
};

void CMarchTentModel::show(const MapObject& object)
{
    const auto* tent = object.as<SStationSynInfoBase>();
    if (!tent) return;
    const bool isOwn = GetMainPlayer()->isSelf(uint64_t(tent->ownerId));
    const bool isFriend = !isOwn && MapFriends::isMember(tent->ownerId);
    ui.show("m_pimgMonster_1", isOwn);
    ui.show("m_pimgMonster_2", isFriend);
    ui.show("m_pimgMonster_3", tent->ownerId && !isOwn && !isFriend);
    showPicture(isOwn || isFriend ? "map/march_tent.png" : "map/march_tent_hostile.png");
    showName({"map_player_name_tent", getNameWithLeague(tent->leagueShortName, tent->playerName)});
    ui.show("m_pLayerName", tent->ownerId);
    if (!m_soldiers || m_shown != tent->soldiers) showSoldiers(*tent);
}

void CMarchTentModel::showSoldiers(const SStationSynInfoBase& tent)
{
    Node* holder = ui.find(Name<>("m_pSoldiers"));
    if (!holder) return;
    m_shown = tent.soldiers;
    if (!m_soldiers) {
        m_soldiers = make<MapTroops>();
        holder->addChild(m_soldiers);
        // the tent stands upright, they stand on the ground
        holder->setRotation3D({-getRotation3D().x, 0, 0});
    }
    MapTroops::Counts troops;
    for (const auto& [soldier, count] : tent.soldiers)
        troops[MapTroops::typeOf(soldier)] += count;
    const float angle = float(tent.direction) * std::numbers::pi_v<float> / 180;
    m_soldiers->show(std::move(troops), {std::cos(angle), std::sin(angle)}, "idle");
    Vec2 sum; // they stand around the tent, not behind it
    const auto soldiers = m_soldiers->all();
    for (const CSoldier* soldier : soldiers)
        sum = sum + soldier->getPosition();
    if (!soldiers.empty()) m_soldiers->setPosition(sum * (-1 / float(soldiers.size())));
}

static MapKindPart tent([](MapKinds& kinds) {
    kinds.add(
        MapKind::Tent,
        {.make = [](const MapObject&) -> Ref<MapBaseModel> { return makeCell<CMarchTentModel>(); },
         .tapped = onShowTentMenu});
});
