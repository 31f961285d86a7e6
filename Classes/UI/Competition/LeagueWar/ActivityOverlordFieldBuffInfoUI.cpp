/*
 * Lists the buffs of the war on the battle map: first the one that belongs to the war itself, then
 * those of the cities, with the ones the player's league holds in front. Opening asks for the map,
 * and mapCame builds the list. A second, smaller dialog tells the effects and the points of a
 * single city.
 */
#include "UI/Competition/LeagueWar/ActivityOverlordFieldBuffInfoUI.h"

#include "Config/Xml/LordWar.h"
#include "Logic/Activity/Wars/OverlordBuffWarManager.h"
#include "Logic/Map/MapFriends.h"
#include "Logic/PlayerDisplay.h"
#include "UI/Competition/LeagueWar/ActivityOverlordBuffInfoUI.h"
#include "UI/Foundation/AskServer.h"
#include "UI/Foundation/Layouts/GrowWith.h"

void ActivityOverlordFieldBuffCell::show(const Buff& buff)
{
    ui.text(
        "m_pTxtName", buff.isHeld ? "elemental_war_buff_state_3" : "elemental_war_buff_state_2",
        tr(buff.name));
    // The war's own buff comes without a city and gets the other text.
    if (buff.city.empty())
        ui.text("m_pTxtDesc", "elemental_war_buff_tip_1");
    else
        ui.text("m_pTxtDesc", "elemental_war_buff_tip_2", tr(buff.city));
    m_effects.fill<ActivityOverlordBuffAttributeCell>(buff.effects);
    // Has to follow the fill, as the cell takes its size from the rows in the list.
    growWith(*this, m_effects);
}

void ActivityOverlordFieldBuffInfoUI::bindController()
{
    ui.localise("m_pTxtTitle");
    listen(weatherWar().mapCame, [this] { updateDominionInfo(); });
}

void ActivityOverlordFieldBuffInfoUI::initControls()
{
    // Type 0 means there is no buff war, so the dialog closes before it asks for anything.
    if (!weatherWar().getBuffWarType()) return closeUI();
    askServer(*this, [this] {
        weatherWar().requestMap();
        ui.await<LeagueWar::MapInfo>("m_pListBuff");
    });
}

void ActivityOverlordFieldBuffInfoUI::updateDominionInfo()
{
    using Buff = ActivityOverlordFieldBuffCell::Buff;
    const int type = weatherWar().getBuffWarType();
    const auto* buff = Lord_war_event_buffXml::singleton().getCellByKey(type);
    const auto* cities = Lord_war_event_cityXml::singleton().getHeadByKey(type);
    m_buffs.clear();
    if (!buff) return;
    // Leaves out city and isHeld, so the cell shows it as a buff without a city. With no effects
    // the row is dropped.
    if (const auto effects = effectsOfWarBuff(type); !effects.empty())
        m_buffs.add<ActivityOverlordFieldBuffCell>(Buff{.name = buff->Buff_Name, .effects = effects});
    std::vector<Buff> all;
    if (cities)
        for (const auto* city : cities->getDataArr()) {
            // A city is held if some force has it as its dominion and belongs to the player's own
            // league.
            const bool isHeld =
                std::ranges::any_of(weatherWar().getMapInfo().forces, [&](const LeagueForceBattleMap& force) {
                    return int(force.dominionId) == city->ID &&
                        MapFriends::isOwnLeague(int64_t(force.leagueId));
                });
            std::vector<int> effects{city->EffectId.first, city->EffectId.second};
            // A city has up to two effects, and 0 marks a free slot: {7, 0} becomes {7}.
            std::erase(effects, 0);
            all.push_back({city->Buff_Name, city->TID, isHeld, effects});
        }
    // Stable, so both parts keep the order of the config: with B and D held, A B C D becomes B D A
    // C.
    std::ranges::stable_partition(all, &Buff::isHeld);
    for (const Buff& city : all)
        m_buffs.add<ActivityOverlordFieldBuffCell>(city);
}

void DominionStateUI::initData(const int& id)
{
    constexpr int kScoreOfCities = 26;
    // Takes the type from the map the player is on, not from getBuffWarType as the list above
    // does.
    const auto* city =
        Lord_war_event_cityXml::singleton().getCellByKey(OverlordBuffWarManager::getTypeOnMap(), id);
    const auto* score =
        city ? Lord_war_event_scoreXml::singleton().getCellByKey(kScoreOfCities, city->Lv) : nullptr;
    // Also covers an unknown city, for which score is null; the texts then stay as they were.
    if (!score) return;
    std::string effects = getBuffEffectDes(city->EffectId.first);
    // The line break is added only with a second text, so one effect leaves no empty line.
    if (const std::string second = getBuffEffectDes(city->EffectId.second); !second.empty())
        effects += '\n' + second;
    ui.text("m_pTextBuffer", "lord_war_event_sate_text2", effects);
    ui.text("m_pTextScore", "lord_war_event_sate_text1", score->Mark);
}
