/*
 * Draws a player's castle from the state that the map sends. The method show copies that state and
 * the numbers in its decoration list, then runs the partial draws, which read the copies. Two of
 * them also wait for a moment, the end of the skin or of the crazy time, and then run again by
 * themselves; a switch of the particle setting redraws the castle too. The skin is settled first,
 * because the size of the shield is looked up by it later. At the end the castle kind is
 * registered, with its maker and its menu.
 */
#include "UI/Map/Models/MapCastleModel.h"

#include "Base/DateTime.h"
#include "Base/SSString.h"
#include "Config/Dominion.h"
#include "Config/Global.h"
#include "Config/Xml/Championship.h"
#include "Config/Xml/CitySkin.h"
#include "Config/Xml/EmperorWar.h"
#include "Engine/Effects/Particles.h"
#include "Engine/Scene/Actions.h"
#include "Logic/Activity/EventTimes.h"
#include "Logic/Lord/LogicSkin.h"
#include "Logic/Map/MapFriends.h"
#include "Logic/PlayerDisplay.h"
#include "Logic/PlayerUser.h"
#include "UI/Foundation/IEffect.h"
#include "UI/Map/Menus/MapMenus.h"
#include "UI/Map/Models/MapPlaceModel.h"

// Bits of stateFlags, each tested with &, so several can hold at once: 3 is a shield and a fire
// together.
enum { kProtected = 1, kBurns = 2, kDust = 4, kBanner = 16, kCaptured = 32, kFoughtFor = 64 }; // state flags
// Levels and skins share one table: level 12 is row 12, skin 5 is row 1005. A castle of level 33
// is shown as level 3 with a star.
static constexpr int kSkins = 1000, kStars = 30; // rows of the skins; levels above are stars

// Gives null if the cell can't be made. An empty picture leaves the icon as the layout has it.
Ref<CityOfficialCell> CityOfficialCell::create(const std::string& picture, float scale)
{
    auto cell = makeCell<CityOfficialCell>();
    if (!cell || picture.empty()) return cell;
    cell->ui.image("m_pImageIcon", picture);
    if (Node* icon = cell->ui.find(Name<>("m_pImageIcon"))) icon->setScale(scale);
    return cell;
}

void CityOfficialCell::setIconBg(const std::string& picture, float scale)
{
    ui.show("m_pImageIconBg", !picture.empty());
    if (picture.empty()) return;
    ui.image("m_pImageIconBg", picture);
    if (Node* background = ui.find(Name<>("m_pImageIconBg"))) background->setScale(scale);
}

// The text id depends on whether the castle is the player's own, a league mate's or another's.
// While the crazy time lasts, its colour replaces the one that the text brings.
static TextInfo nameOf(const SCastleSynInfoBase& castle)
{
    constexpr Color kCrazy{255, 122, 102};
    const FilledText name(
        GetMainPlayer()->isSelf(uint64_t(castle.objectId)) ? "map_player_name_own"
            : MapFriends::isMember(castle.objectId)        ? "map_player_name_guild"
                                                           : "map_player_name_other",
        getNameWithLeague(castle.leagueShortName, ""), castle.playerName);
    TextInfo info = name.get();
    if (castle.crazyEndTime > SSTimer::getServerTime()) info.color = kCrazy, info.hasColor = true;
    return info;
}

// A skin without a row falls back to the row of the level. The result is null if that is missing
// too, so callers test it.
static const UserDefinedCityXml::Cell* lookRow(int level, int skin)
{
    const auto& cities = UserDefinedCityXml::singleton();
    const auto* row = skin > 0 ? cities.getCellByKey(kSkins + skin) : nullptr;
    return row ? row : cities.getCellByKey(level);
}

std::string MapCastleModel::getCityIcon(int level, int skin)
{
    const auto* row = lookRow(level, skin);
    return row ? row->SkinImage : "";
}

void MapCastleModel::bindController()
{
    // Both the effects and the choice between effect and picture depend on this setting, so they
    // are drawn again when it changes.
    listen<bool>("PARTICLE_SYSTEM_CHANGE_STATE", [this](bool) { showCityIconEffect(); });
}

void MapCastleModel::show(const MapObject& object)
{
    const auto* castle = object.as<SCastleSynInfoBase>();
    if (!castle) return;
    // A copy, because the timers and the particle listener draw again after this call has ended.
    m_castle = *castle;
    std::vector<int64_t> extras; // skin, one for the server, the skin's end, banner
    SSString::splitTo(castle->decorationList, extras, ',');
    // A short or empty list gives 0 for what it lacks. From "5,1,9000,7" come skin 5, skin end
    // 9000 and banner 7; the 1 is passed over.
    const auto extra = [&](size_t i) { return i < extras.size() ? extras[i] : 0; };
    m_extras = {.skin = int(extra(0)), .banner = int(extra(3)), .skinEnd = extra(2)};
    showCityIconEffect();
    showOwner();
    showSignature();
    showOffices();
    showFlags();
}

void MapCastleModel::showCityIconEffect()
{
    // The former wait is let go first: the model may now show another castle, or a skin without an
    // end.
    m_skinEnds = nullptr;
    if (m_extras.skinEnd) {
        const int64_t left = m_extras.skinEnd - SSTimer::getServerTime();
        // At the very second of the end the skin still counts. That is why the wait is set one
        // second later: then left is -1 and this branch drops the skin.
        if (left < 0)
            m_extras.skin = 0, m_extras.skinEnd = 0;
        else
            m_skinEnds =
                awaitNextPhase({{.changesAt = m_extras.skinEnd + 1}}, [this] { showCityIconEffect(); });
    }
    std::vector<int> front, back;
    if (const auto* row = lookRow(m_castle.castleLevel, m_extras.skin); row && Particles::areEnabled()) {
        // Above level 30 the effects of the level are added to those of the skin. Without a skin
        // both are the same row, and stars is cleared so that nothing is drawn twice.
        const auto* stars = m_castle.castleLevel > kStars ? lookRow(m_castle.castleLevel, 0) : nullptr;
        if (!stars || stars == row) stars = nullptr;
        front = {row->SuperCityFrontEffectID, stars ? stars->SuperCityFrontEffectID : 0};
        // The reverse order of the front list: there the stars come last, here first. keepEffects
        // drops the zeros.
        back = {stars ? stars->SuperCityBackEffectID : 0, row->SuperCityBackEffectID};
    }
    keepEffects("m_pNodeFrontEffect", front);
    keepEffects("m_pNodeBackEffect", back);
    showPicture(getCityIcon(m_castle.castleLevel, m_extras.skin));
    constexpr int kLastDrawn = 10000; // up to it skins are drawn by their effects, beyond by their picture
    const auto* skin = m_extras.skin > 0 && m_extras.skin <= kLastDrawn
        ? UserDefinedCityXml::singleton().getCellByKey(kSkins + m_extras.skin)
        : nullptr;
    // The picture gives way only if the skin has an effect and particles are on. With particles
    // off it comes back, as otherwise no castle would be seen.
    const bool isDrawn = skin && Particles::areEnabled() &&
        (skin->SuperCityFrontEffectID > 0 || skin->SuperCityBackEffectID > 0);
    ui.show("m_pLayerModel", !isDrawn);
}

void MapCastleModel::showOwner()
{
    showName(nameOf(m_castle));
    const bool isStar = m_castle.castleLevel > kStars;
    showLevel(isStar ? m_castle.castleLevel - kStars : m_castle.castleLevel);
    ui.show("m_pImageSuperStar", isStar);
    // At the end itself crazy is 0 and nameOf no longer colours the name, so here the wait needs
    // no extra second and the second run sets no new one.
    const int64_t crazy = m_castle.crazyEndTime - SSTimer::getServerTime();
    m_crazyEnds = nullptr;
    if (crazy > 0)
        m_crazyEnds = awaitNextPhase({{.changesAt = m_castle.crazyEndTime}}, [this] { showOwner(); });
}

// What he, or who has caught him, had painted below the castle
void MapCastleModel::showSignature()
{
    ui.show("m_pPanelSignature", !m_castle.signatureText.empty());
    if (m_castle.signatureText.empty()) return;
    constexpr int kByAnother = 2; // and above
    const int kind = m_castle.signatureKind;
    // Kinds 0 and 1 show the words as they are; from 2 on they are set into a sentence that tells
    // of another. Kind 0 has the first background, the rest the second.
    const std::string words = LogicSkin::getSignature(kind, m_castle.signatureText);
    ui.plain("m_pTextSignature", kind < kByAnother ? words : tr("city_signature_city_other1", words));
    ui.show("m_pImageSignatureBg1", !kind);
    ui.show("m_pImageSignatureBg2", kind);
    Text* text = ui.find(Name<Text>("m_pTextSignature"));
    if (!text) return;
    // Both backgrounds get the size, whichever is shown. A text 100 wide gives 126, with the left
    // end at -63.
    const float width = text->getRenderedSize().w + 26;
    for (const char* name : {"m_pImageSignatureBg1", "m_pImageSignatureBg2"})
        if (Node* background = ui.find(Name<>(name))) {
            background->setContentSize({width, background->getContentSize().h});
            background->setPosition({-width / 2, background->getPosition().y});
        }
}

void MapCastleModel::showOffices()
{
    Node* panel = ui.find(Name<>("m_pPanelNewSignature"));
    if (!panel) return;
    // The row is built anew at each show, or the badges of the last castle would stay.
    panel->removeAllChildren();
    float width = 0;
    const auto add = [&](const std::string& picture, const char* background = "") {
        const auto cell = CityOfficialCell::create(picture);
        if (!cell) return;
        cell->setIconBg(background);
        cell->setPosition({width, 0});
        panel->addChild(cell);
        // Each badge starts where the one before ends. Three of width 40 stand at 0, 40 and 80,
        // and the panel then moves to -60 to centre them.
        width += cell->getContentSize().w;
    };
    const auto& places = CDominionPlaceConfig::singleton();
    if (m_castle.stateFlags & kCaptured) add("icons/prison_bars.png");
    if (const auto* place =
            places.getPlaceInfo(BannerInfoConfig::singleton().King.id, int(m_castle.officialPlaceId)))
        add(place->Icon);
    if (const auto* place = places.getPlaceInfo(m_castle.dominionId, m_castle.dominionPlaceId))
        add(place->Icon, "theme/frame_white.png");
    panel->setPosition({-width / 2, panel->getPosition().y});
    showTitle();
}

void MapCastleModel::showTitle() // of a champion; above the name it would hide his castle
{
    constexpr int kTitles = 14300; // effects
    static constexpr char kHolder[] = "m_pOfficialEffectNode";
    const auto* title = World_champion_p_titleXml::singleton().getCellByKey(m_castle.championTitle);
    // Title 3 plays effect 14303; without a title the 0 leaves the holder without an effect. The
    // words are filled in below, once the effect is there.
    keepEffects(kHolder, {title ? kTitles + title->ID : 0});
    Node *holder = ui.find(Name<>(kHolder)), *signature = ui.find(Name<>("m_pPanelSignature"));
    if (!holder || !signature) return;
    // The title stands 40 below the signature's place if something is written there, else 6 below
    // it.
    holder->setPosition(signature->getPosition() - Vec2{0, m_castle.signatureText.empty() ? 6.f : 40.f});
    for (const auto& child : holder->getChildren())
        if (auto* effect = dynamic_cast<IEffect*>(child.get()))
            effect->ui.text("Text", "world_champion_personal_title_color", tr(title->TID));
}

void MapCastleModel::showFlags()
{
    constexpr int kUsualBanner = 1085, kFight = 1086, kPuffs = 1092;
    const auto has = [this](int flag) { return (m_castle.stateFlags & flag) != 0; };
    ui.show("m_pEffProtect", has(kProtected));
    const auto* row = lookRow(m_castle.castleLevel, m_extras.skin);
    if (Node* shield = ui.find(Name<>("m_pEffProtect")); shield && row && row->ProtectScale > 0)
        shield->setScale(row->ProtectScale);
    ui.show("m_pEffBurn", has(kBurns));

    const auto& banners = Championship_bannerXml::singleton();
    const auto* banner = m_extras.banner ? banners.getCellByKey(m_extras.banner) : nullptr;
    // A banner that the table doesn't know is replaced by its first row. If the row found has no
    // effect, the usual banner flies.
    if (!banner && m_extras.banner) banner = banners.getCellByIndex(0);
    const bool isOwnBanner = banner && banner->EffectID > 0;
    keepEffects("m_pEffAtkInfo", {has(kBanner) ? isOwnBanner ? banner->EffectID : kUsualBanner : 0});
    // Set back to 1 for the usual banner, since the model may have shown a scaled one before.
    if (Node* holder = ui.find(Name<>("m_pEffAtkInfo")))
        holder->setScale(isOwnBanner ? banner->CastleScale : 1);
    keepEffects("m_pEffMarker", {has(kFoughtFor) ? kFight : 0});
    keepEffects("m_pEffState", {has(kDust) ? kPuffs : 0});
}

static MapKindPart castle([](MapKinds& kinds) {
    kinds.add(
        MapKind::Castle,
        {.make = [](const MapObject& object) -> Ref<MapBaseModel> {
             // Castles of the computer's leagues come under the same kind, and are told apart here
             // by the type of their data.
             if (object.as<SThirdForceSynInfoBase>()) return makeThirdCastle(object);
             return makeCell<MapCastleModel>();
         },
         .tapped = onShowCastleMenu,
         .tapOrder = MapKindInfo::Buildings});
});
