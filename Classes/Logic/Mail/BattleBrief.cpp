/*
 * Makes the title, notes, booty and comparison of bonuses that a battle's mail shows, out of its
 * BattleReport. Nearly every choice hangs on getBattleFoe, while the names come ready in
 * SBattleSides from the caller. Nothing is stored between calls. The functions that take the whole
 * mail also look at its gifts, and return an empty list if it holds no battle report.
 */
#include "Logic/Mail/BattleBrief.h"

#include "Config/Text.h"
#include "Logic/PlayerDisplay.h"

#include <algorithm>

std::string getBattleTitle(const BattleReport& report, const SBattleSides& sides)
{
    if (getBattleFoe(report) == BattleFoe::LeagueBoss)
        return tr(report.victory ? "mail_type_22_21_1_1" : "mail_type_22_21_2_1", sides.shortName);
    // The key is made of the type and the outcome: a lost battle of type 3 gives mail_type_22_3_2.
    // A new type therefore needs texts for both outcomes.
    return tr(SSString::format("mail_type_22_{1}_{2}", report.type, report.victory ? 1 : 2));
}

bool isAllDied(const BattleReport& report)
{
    // A twentieth of the defenders, in whole numbers: against 1000 the attackers must have killed
    // fewer than 50. Below 20 defenders the limit is 0, and no count of kills is under that.
    constexpr int kLeastPart = 20;
    const BattleFoe foe = getBattleFoe(report);
    return report.isAttack() && foe != BattleFoe::Invader && foe != BattleFoe::LeagueBoss &&
        foe != BattleFoe::Guardian && report.attack_side.survival == 0 &&
        report.attack_side.kill < report.defend_side.amount / kLeastPart;
}

std::vector<BattleReport::Resource> getBattleBooty(const CMail& mail)
{
    std::vector<BattleReport::Resource> booty;
    const BattleReport* report = mail.getBattleReport();
    if (!report) return booty;
    // The report gives amounts without telling whose gain they are. If the player defended,
    // resources count as taken from him: 500 becomes -500. Entries of 0 are dropped.
    for (auto [key, value] : report->resource)
        if (value) booty.push_back({key, !report->isAttack() && isResourceAttribute(key) ? -value : value});
    for (const MailAccessory& gift : mail.info.accessory) {
        // A gift with the id of something already listed is added to it, so each id found here
        // keeps one row: -500 and a gift of 200 show as -300.
        const auto same = std::ranges::find(booty, gift.id, &BattleReport::Resource::key);
        if (same != booty.end())
            same->value += gift.count;
        else if (gift.count)
            booty.push_back({gift.id, gift.count});
    }
    return booty;
}

// How the fight ended, or nothing.
static std::string getEnd(const BattleReport& r)
{
    const auto &own = r.getOwnSide(), &other = r.getOpponent();
    // The result is the key of a text, which getBattleNotes translates. Against these foes a
    // victory always has an end to tell, but a defeat has one only if no attacker survived.
    switch (getBattleFoe(r)) {
    case BattleFoe::Invader:
    case BattleFoe::LeagueBoss:
        if (r.victory) return r.destroy ? "mail_battlefield_fight_des1" : "mail_sanctuary_fight_des1";
        return r.attack_side.survival ? "" : "mail_battlefield_fight_des2";
    case BattleFoe::Guardian:
        if (r.victory) return r.destroy ? "mail_sanctuary_fight_des3" : "mail_sanctuary_fight_des1";
        return r.attack_side.survival ? "" : "mail_sanctuary_fight_des4";
    default: break;
    }
    static constexpr int kTold[] = {1, 2, 3, 4, 8, 13, 14, 17, 19, 27, 28, 29, 30, 35, 36}; // no places
    if (!std::ranges::count(kTold, r.type)) return "";
    // Here own and other follow the side the player was on, so one test serves attack and defence.
    // An end is told if the losing side has no survivors and the winning side killed someone;
    // anything between gives nothing.
    if (r.victory && !other.survival && own.kill) return "mail_battlefield_fight_des1";
    return !r.victory && !own.survival && other.kill ? "mail_battlefield_fight_des2" : "";
}

// Who was carried home in place of dying.
static std::string getProtection(const BattleReport& r, const SBattleSides& sides)
{
    // protect counts in hundredths of a percent, and the fraction is cut: 2550 is told as 25.
    const int part = r.protect / 100;
    const std::string injured = getFormatCount(r.protect_injured), saved = getFormatCount(r.nDieValue);
    constexpr int kForCity = 25; // whoever defended it
    // This must come before the switch: getBattleFoe makes type 25 a Player or a Dominion, and
    // neither has a case there.
    if (r.protect > 0 && r.type == kForCity) return tr("mail_sanctuary_fight_des2", part, injured);
    // Stage and Village tell nDieValue as the number saved, the others protect_injured. A foe
    // without a case goes on to the plain text at the end.
    if (r.protect > 0) switch (getBattleFoe(r)) {
        case BattleFoe::Invader: return tr("mail_attack_alien_protect", part, injured);
        case BattleFoe::LeagueBoss: return tr("mail_attack_anubis_protect_1", sides.shortName, part, injured);
        case BattleFoe::Guardian: return tr("mail_sanctuary_fight_des2", part, injured);
        case BattleFoe::Stage: return tr("mail_battlefield_pve_save", part, saved);
        case BattleFoe::Village: return tr("mail_battlefield_cpart_save", part, saved);
        case BattleFoe::Knight: return tr("mail_attack_knight_protect", part, injured);
        default: break;
        }
    if (getBattleFoe(r) == BattleFoe::Stage) return ""; // there they are its stars
    return r.protect_injured ? tr("mail_battlefield_txt", injured) : "";
}

static std::string getPlaceResult(const BattleReport& r, const SBattleSides& sides)
{
    const SBattleSide& held = sides.defender; // a dominion is known without those who guard it
    const std::string place = getBattleFoe(r) == BattleFoe::Territory ? held.getFullName() : held.name;
    if (r.isAttack()) return tr(r.victory ? "victory_occupy_text" : "combat_failure_text", place);
    // A lost defence also names the league of the attacker, who holds the place now.
    return r.victory ? tr("defensive_victory_text", place)
                     : tr("defensive_failure_text", sides.attacker.league, place);
}

// Notes appear in the order in which they are added here. Empty ones are dropped, so the helpers
// can return an empty string when they have nothing to tell.
std::vector<std::string> getBattleNotes(const CMail& mail, const SBattleSides& sides)
{
    std::vector<std::string> notes;
    const auto add = [&](const std::string& note) {
        if (!note.empty()) notes.push_back(note);
    };
    const BattleReport* report = mail.getBattleReport();
    if (!report) return notes;
    const BattleReport& r = *report;
    const BattleFoe foe = getBattleFoe(r);
    if (sides.isPlace) add(getPlaceResult(r, sides));
    if (const std::string end = getEnd(r); !end.empty()) add(tr(end));
    add(getProtection(r, sides));
    // These tips stand in for a reward, so they show if the battle brought neither resources nor
    // gifts. Gifts already taken still count.
    if (r.resource.empty() && !mail.hasGifts()) {
        if (foe == BattleFoe::Invader) add(tr("warfare_mail_battle_tips"));
        if (foe == BattleFoe::LeagueBoss) add(tr("anubis_battle_tips_1", sides.shortName));
    }
    const bool isCastle = r.type == 3 || r.type == 4 || r.type == 13 || r.type == 14;
    if (isAllDied(r))
        add(tr("mail_battlefield_alldied"));
    else if (isCastle && r.getOwnSide().injured && !r.protect_injured)
        add(tr("mail_battlefield_txt", getFormatCount(r.getOwnSide().injured)));
    if (r.bResourcesProtection) add(tr("mail_castle_battle_catch_tip"));
    // For stages and villages getProtection uses nDieValue as the number of saved soldiers, so it
    // must not be told here as the dead.
    if (r.nDieValue > 0 && foe != BattleFoe::Stage && foe != BattleFoe::Village)
        add(tr("mail_battlefield_soldier_dead", getFormatCount(r.nDieValue)));
    return notes;
}

std::vector<SLeaderAddEffDisp> compareLeaders(const BattleReport& report)
{
    std::vector<SLeaderAddEffDisp> rows;
    const auto& defender = report.defend_side.buff_list;
    for (size_t i = 0; i < report.attack_side.buff_list.size(); ++i) {
        const auto& own = report.attack_side.buff_list[i];
        // Both lists are matched by position, not searched. Where the ids differ at one position
        // the row is skipped; where the defender's list has ended, his bonus counts as 0. A value
        // of 1250 shows as 12.5.
        if (i < defender.size() && defender[i].nBuffID != own.nBuffID) continue;
        const float other = i < defender.size() ? float(defender[i].nValue) / 100 : 0;
        rows.push_back({getArmyAttributeName(int(own.nBuffID)), float(own.nValue) / 100, other});
    }
    return rows;
}
