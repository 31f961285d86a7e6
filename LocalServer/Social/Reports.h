/*
 * Holds ready-made reports as JSON texts and the two functions that prepare them for sending.
 * personal() puts the player's data in place of the marks, and packReport() zips the result behind
 * its length. They have to run in this order, as the marks cannot be found in zipped bytes. The
 * figures of a battle agree with each other and with the troop lists further down, so a number
 * changed in one place has to be changed in the others.
 */
#pragma once
#include <zlib.h>

#include <cstring>
#include <string>

// One report of each kind, as real servers write them: JSON. @ME is the player, @NAME his name, @SOON when the next
// giant comes.
inline std::string personal(std::string text, uint64_t player, const std::string& name, int64_t nextGiant)
{
    // The number marks stand without quotes in the texts and become JSON numbers: "player_id":@ME
    // turns into "player_id":1001 for player 1001. @NAME stands inside quotes.
    const std::pair<const char*, std::string> words[] = {
        {"@ME", std::to_string(player)}, {"@NAME", name}, {"@SOON", std::to_string(nextGiant)}};
    // The search goes on behind the value just put in, so a value that contains its own mark is
    // not replaced again and the loop comes to an end. A text without marks comes back unchanged.
    for (const auto& [word, value] : words)
        for (size_t at = text.find(word); at != text.npos; at = text.find(word, at + value.size()))
            text.replace(at, std::strlen(word), value);
    return text;
}

// As it travels: the length, then the zipped text.
inline std::string packReport(const std::string& text)
{
    // The most that zipping can need, so the buffer is large enough even for a text that does not
    // shrink.
    uLongf size = compressBound(text.size());
    std::string file(4 + size, '\0');
    // The length of the text before zipping, lowest byte first: 700 is 0x2BC and gives BC 02 00
    // 00. The reader needs it to know how much room to make.
    for (size_t i = 0; i < 4; ++i)
        file[i] = char(text.size() >> (8 * i));
    // Here size goes in as the room behind the four bytes and comes out as the bytes really used.
    compress(
        reinterpret_cast<Bytef*>(file.data() + 4), &size, reinterpret_cast<const Bytef*>(text.data()),
        text.size());
    // Cuts off the unused end of the buffer; without this, zeros would follow the zipped data.
    file.resize(4 + size);
    return file;
}

// The player attacks and wins. On each side loss, injured and survival add up to amount: 120 + 310
// + 1970 = 2400. One side's kill is the other's loss and injured: 640 + 1270 = 1910. kTroops
// splits the same figures and shares the id b1; there the defenders' 430 are 360 by troops, 58 by
// traps and 12 by the tower.
inline constexpr char kWon[] =
    R"({"type":1,"detail":"b1","victory":true,"resource":[{"key":3,"value":18400},{"key":4,"value":9200},{"key":5,"value":1250}],
"attack_side":{"server_id":1,"name":"@NAME","leguage":"SPN","head":1,"portrait":1,"posx":630,"posy":630,"power":26950,
"amount":2400,"kill":1910,"loss":120,"injured":310,"survival":1970,"player_id":@ME,"buff_list":[{"nBuffID":101,"nValue":1500},{"nBuffID":102,"nValue":500}]},
"defend_side":{"server_id":1,"name":"Baron Grumbold","leguage":"SRG","head":3,"portrait":3,"posx":652,"posy":612,"power":28394,
"amount":2150,"kill":430,"loss":640,"injured":1270,"survival":240,"trap_loss":35,"player_id":2001,"buff_list":[{"nBuffID":101,"nValue":900},{"nBuffID":102,"nValue":800}]},
"protect":0,"nDieValue":0,"protect_injured":310})";
// Here the player defends, so the marks are on the other side. The sums hold as in kWon, and
// kTroopsOfLost has to match: its attackers kill 260 + 440 = 700, its defenders 190 + 110 by
// troops, 18 by traps and 12 by the tower, which makes 330.
inline constexpr char kLost[] =
    R"({"type":2,"detail":"b2","victory":false,"resource":[{"key":3,"value":7300}],
"attack_side":{"server_id":1,"name":"Baron Grumbold","leguage":"SRG","head":3,"portrait":3,"posx":652,"posy":612,"power":28394,"amount":2600,"kill":700,"loss":90,"injured":240,"survival":2270,"player_id":2001},
"defend_side":{"server_id":1,"name":"@NAME","leguage":"SPN","head":1,"portrait":1,"posx":630,"posy":630,"power":26950,"amount":900,"kill":330,"loss":60,"injured":640,"survival":200,"trap_loss":12,"player_id":@ME}})";
// The totals have to fit their lists: 550 + 800 + 800 = 2150 defenders, 80 + 40 = 120 injured, 35
// + 12 = 47 traps. The supporters' 300 are counted apart.
inline constexpr char kSeen[] =
    R"({"type":1,"detect_type":0,"target":{"name":"Baron Grumbold","league":"SRG","head":3,"posx":652,"posy":612,"serverid":1,"lv":9},
"resource":[{"type":3,"collected_count":48000,"uncollected_count":2600},{"type":4,"collected_count":31000,"uncollected_count":900},{"type":5,"collected_count":8200}],
"defence_heros":{"amount":2150,"heros":[{"id":12,"slv":4,"lv":14,"armyid":8001,"army_amount":550,"max_army_amount":600,"battle_value":7600},
{"id":6,"slv":2,"lv":11,"armyid":1002,"army_amount":800,"max_army_amount":800,"battle_value":8900},{"id":0,"armyid":4002,"army_amount":800}]},
"injured_num":120,"injured_armys":[{"id":1002,"num":80},{"id":4002,"num":40}],
"support_heros":{"amount":300,"supporter":[{"level":6,"name":"Cousin Grumbold","heros":[{"id":4,"slv":1,"lv":6,"armyid":1001,"army_amount":300,"max_army_amount":400,"battle_value":1400}]}]},
"defence":{"trap":[{"id":1,"count":35},{"id":2,"count":12}],"trap_amount":47,"tower1":4,"tower2":3},
"skill_list":[{"id":1,"lv":1}],"buff_list":[{"id":101,"lv":900},{"id":102,"lv":800}]})";
// Has the same target as kSeen, but nothing about resources or troops.
inline constexpr char kNoticed[] =
    R"({"type":2,"success":0,"detect_type":0,"target":{"name":"Baron Grumbold","league":"SRG","head":3,"posx":652,"posy":612,"serverid":1,"lv":9}})";
// 74 injured and 826 survivors make the army of 900. What the first kill brings is listed apart
// from the usual drop.
inline constexpr char kMonsterBeaten[] =
    R"({"server_id":1,"nMonsterID":1003,"nMonsterPosX":616,"nMonsterPosY":620,"bFirstKill":true,"bWin":true,"battle":9400,"army":900,"loss":0,"injured":74,"survival":826,
"first_kill_drop":[{"nType":2,"nItemID":10009,"nCount":1},{"nType":2,"nItemID":10101,"nCount":3}],
"drop":[{"nType":1,"nItemID":3,"nCount":4200},{"nType":2,"nItemID":10001,"nCount":2}],"ucTimes":1,"nExp":320,"nLordExp":150})";
// The counterpart, where the monster wins: 655 + 45 = 700, no experience and no drop lists.
inline constexpr char kMonsterWon[] =
    R"({"server_id":1,"nMonsterID":1012,"nMonsterPosX":652,"nMonsterPosY":620,"bWin":false,"battle":7500,"army":700,"loss":0,"injured":655,"survival":45,"ucTimes":2,"nExp":0,"nLordExp":0})";
// The one text with @SOON, so personal() needs a proper time for it. Again 180 + 1220 = 1400.
inline constexpr char kBoss[] =
    R"({"server_id":1,"nID":3,"nPosX":656,"nPosY":656,"nHp":240000,"battle":6000,"army":1400,"loss":0,"injured":180,"survival":1220,"nEndTime":@SOON,"nHurt":60000,
"drop":[{"nItemID":10001,"nCount":1},{"nItemID":10602,"nCount":1}]})";
inline constexpr char kGathered[] =
    R"({"ucResourceType":0,"nResourceID":302,"nValue":36000,"serverid":1,"nResourcePosX":616,"nResourcePosY":648,"nExp":90,"drop":[{"nItemID":10101,"nCount":1,"nType":2}]})";
// Nobody is lost in the arena, so there is no loss field and kill equals the other side's injured:
// 870 and 240. Injured and survival alone make up the 900.
inline constexpr char kArena[] =
    R"({"type":1,"detail":"b3","victory":true,"attack_side":{"name":"@NAME","leguage":"SPN","head":1,"power":26950,"amount":900,"kill":870,"injured":240,"survival":660,"player_id":@ME},
"defend_side":{"name":"Lady Nettle","leguage":"SPN","head":4,"power":23266,"amount":900,"kill":240,"injured":870,"survival":30,"player_id":1004}})";
// The kills of the cannons, 64 + 224 = 288, are the player's injured and lost over all three
// armies: 192 + 82 + 14.
inline constexpr char kCannons[] =
    R"({"vecCannon":[{"id":7,"name":"","kill":64},{"id":4001,"name":"SRG","kill":224}],
"vecPlayer":[{"id":@ME,"name":"@NAME","league":"SPN","armys":[{"hero_id":2,"skilllevel":6,"level":15,"id":4003,"injured":180,"loss":12,"alive":608},
{"hero_id":1,"skilllevel":5,"level":12,"id":2002,"injured":82,"loss":0,"alive":518},
{"hero_id":0,"skilllevel":0,"level":0,"id":1002,"injured":14,"loss":0,"alive":86}]}]})";

// The first battle, man by man.
inline constexpr char kTroops[] =
    R"({"id":"b1","type":1,
"attack_side":{"server_id":1,"name":"@NAME","leguage":"SPN","head":1,"posx":630,"posy":630,"power":26950,"amount":2400,"kill":1910,"loss":120,"injured":310,"survival":1970,"player_id":@ME},
"defend_side":{"server_id":1,"name":"Baron Grumbold","leguage":"SRG","head":3,"posx":652,"posy":612,"power":28394,"amount":2150,"kill":430,"loss":640,"injured":1270,"survival":240,"trap_loss":35,"player_id":2001},
"summary":{"attackers":[
{"id":@ME,"name":"@NAME","league":"SPN","queue_id":1,"head":1,"level":12,"armys":[
{"hero_id":2,"skilllevel":6,"level":15,"id":4003,"kill":820,"loss":30,"injured":90,"survival":680,"vecSlots":[{"unSoulID":10801,"ucLevel":3}]},
{"hero_id":1,"skilllevel":5,"level":12,"id":2002,"kill":510,"loss":60,"injured":120,"survival":420}]},
{"id":1002,"name":"Auntie Marrow","league":"SPN","queue_id":1,"head":21,"level":13,"armys":[
{"hero_id":3,"skilllevel":4,"level":10,"id":1002,"kill":580,"loss":30,"injured":100,"survival":870}]}],
"defenders":[
{"id":2001,"name":"Baron Grumbold","league":"SRG","queue_id":1,"head":3,"level":12,"armys":[
{"hero_id":12,"skilllevel":13,"level":20,"id":8001,"kill":210,"loss":180,"injured":340,"survival":80},
{"hero_id":6,"skilllevel":2,"level":11,"id":1002,"kill":150,"loss":460,"injured":930,"survival":160}],
"traps":[{"id":1,"kill":40,"loss":25,"survival":10},{"id":2,"kill":18,"loss":10,"survival":2}],"towers":[{"id":3,"level":4,"kill":12}]}]}})";
// The troops of the two others.
inline constexpr char kTroopsOfLost[] = R"({"attackers":[
{"id":2001,"name":"Baron Grumbold","league":"SRG","queue_id":1,"head":3,"level":12,"armys":[
{"hero_id":12,"skilllevel":13,"level":20,"id":8001,"kill":260,"loss":40,"injured":100,"survival":760},
{"hero_id":6,"skilllevel":2,"level":11,"id":1002,"kill":440,"loss":50,"injured":140,"survival":1510}]}],
"defenders":[{"id":@ME,"name":"@NAME","league":"SPN","queue_id":1,"head":1,"level":12,"armys":[
{"hero_id":2,"skilllevel":6,"level":15,"id":4003,"kill":190,"loss":30,"injured":360,"survival":110},
{"hero_id":1,"skilllevel":5,"level":12,"id":2002,"kill":110,"loss":30,"injured":280,"survival":90}],
"traps":[{"id":1,"kill":18,"loss":12,"survival":23}],"towers":[{"id":3,"level":4,"kill":12}]}]})";
// Splits the figures of kArena: 520 + 350 = 870 kills for the player, 130 + 110 = 240 for the
// Lady. Unlike kTroops it starts at the attackers, without id, sides or summary around them.
inline constexpr char kTroopsOfArena[] = R"({"attackers":[
{"id":@ME,"name":"@NAME","league":"SPN","queue_id":1,"head":1,"level":12,"armys":[
{"hero_id":2,"skilllevel":6,"level":15,"id":4003,"kill":520,"injured":110,"survival":390},
{"hero_id":1,"skilllevel":5,"level":12,"id":2002,"kill":350,"injured":130,"survival":270}]}],
"defenders":[{"id":1004,"name":"Lady Nettle","league":"SPN","queue_id":1,"head":4,"level":11,"armys":[
{"hero_id":3,"skilllevel":4,"level":10,"id":1002,"kill":130,"injured":490,"survival":10},
{"hero_id":4,"skilllevel":3,"level":9,"id":1001,"kill":110,"injured":380,"survival":20}]}]})";
