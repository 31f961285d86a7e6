/*
 * Works out which castle skin of each type the player may wear, and handles the texts written
 * below castles. Owned skins come from the server and lent ones from running buffs;
 * reloadCurHaveSkin() rebuilds the usable map from both. Requests leave the state alone: the worn
 * skin and the player's signature follow the server's messages. Signature requests first ask the
 * prison whether the lord concerned is within reach.
 */
#include "Logic/Lord/LogicSkin.h"

#include "Config/Dominion.h"
#include "Config/Text.h"
#include "Config/Xml/Castle.h"
#include "Config/Xml/CitySkin.h"
#include "Engine/Core/MadeHere.h"
#include "Logic/City/CCityPlusManager.h"
#include "Logic/League/LeagueDataManager.h"
#include "Logic/Lord/LogicLordPrison.h"
#include "Logic/PlayerUser.h"
#include "Logic/Tip.h"
#include "Protocol/Account/AttributeMsg.h"
#include "Protocol/City/SkinMsg.h"
#include "Protocol/Lord/ItemMsg.h"

void LogicSkin::init()
{
    receive(
        &LogicSkin::onAttributes, &LogicSkin::onChanged, &LogicSkin::onOwned, &LogicSkin::onUsed,
        &LogicSkin::onSignature, &LogicSkin::onSignatureUpdate);
    listen(CCityPlusManager::singleton().bonusesChanged, [this](int) { reloadCurHaveSkin(); });
}

// An unknown skin leaves type untouched, so callers set it to 0 beforehand.
static const City_skinXml::Cell* findSkin(int skin, int* type = nullptr)
{
    for (const auto* head : City_skinXml::singleton().getDataArr())
        if (const auto* row = head->getCellByKey(skin)) {
            if (type) *type = head->Type;
            return row;
        }
    return nullptr;
}

bool LogicSkin::requestUseSkin(int skin) const
{
    const auto* row = findSkin(skin);
    return row && send(CMSG_ITEM_USE{.itemId = row->ItemID, .count = 1});
}

bool LogicSkin::requestChangeSkin(int skin) const
{
    return send(CMSG_CHANGE_SKIN_REQUEST{.skinId = skin});
}

int LogicSkin::getCurUsedSkinType() const
{
    int type = 0;
    // Official skins are their own type and are answered without the table: 10001 gives 10001.
    if (m_state.worn >= kFirstOfficial) return m_state.worn;
    findSkin(m_state.worn, &type);
    return type;
}

bool LogicSkin::isHaveSkinByID(int skin) const
{
    int type = 0;
    const auto* asked = findSkin(skin, &type);
    const int* usable = asked ? lookUp(m_state.usable, type) : nullptr;
    if (!usable || *usable == skin) return usable;
    // Another skin of this type fills the slot. A timed skin still counts as his if the one in the
    // slot has no time limit. The second lookup finds its row because the map is filled from the
    // same table.
    return asked->Times && !findSkin(*usable)->Times; // what is his for ever is more than lent
}

void LogicSkin::reloadCurHaveSkin()
{
    m_state.usable.clear();
    for (const auto* head : City_skinXml::singleton().getDataArr())
        for (const auto* row : head->getDataArr()) {
            // The first owned skin wins and ends the search in its type, even over a lent one
            // found earlier. Among lent skins alone, the last in the table stays.
            if (m_state.owned.contains(row->ID)) {
                m_state.usable[head->Type] = row->ID;
                break;
            }
            const auto* lent = CCityPlusManager::singleton().getDataByBuffId(row->BuffID);
            if (lent && lent->secondsLeft()) m_state.usable[head->Type] = row->ID;
        }
    ownedChanged();
}

void LogicSkin::onAttributes(const CMSG_ATTRIBUTE_INFO& m)
{
    m_state.worn = m.citySkinId;
}

void LogicSkin::onChanged(const CMSG_CHANGE_SKIN_RETURN& m)
{
    // Any result but 0 is a refusal, and the old skin stays on.
    if (m.result) return;
    m_state.worn = m.skinId;
    skinChanged();
}

void LogicSkin::onOwned(const CMSG_SYNC_SKIN_INFO& m)
{
    m_state.owned = m.skinIds;
    reloadCurHaveSkin();
}

void LogicSkin::onUsed(const CMSG_USE_SKIN_SUCESS& m)
{
    m_state.worn = m.skinId;
    // The item both gives the skin and puts it on. It must be in owned before the reload, or the
    // usable map would lack it when listeners are told.
    m_state.owned.insert(m.skinId);
    reloadCurHaveSkin();
    skinChanged();
}

int LogicSkin::getOfficialSkin()
{
    constexpr int kRuler = 1, kThrone = 4, kGreatDominion = 3; // a post, and levels of dominions
    const auto* self = LeagueDataManager::singleton().getSelf();
    const auto* dominion = self && self->officialPlaceType
        ? CDominionConfig::singleton().getConfig(int(self->officialPlaceType))
        : nullptr;
    if (!dominion || self->officialPlaceId != kRuler) return 0;
    // The ruler of a dominion of level 4 gets 10001, of level 3 10002; other levels and posts give
    // 0.
    return dominion->Lv == kThrone ? kFirstOfficial : dominion->Lv == kGreatDominion ? kFirstOfficial + 1 : 0;
}

void LogicSkin::requestOfficialSkin() const
{
    if (LeagueDataManager::singleton().getLeagueId())
        send(CMSG_LEAGUE_MEMBER_INFO_REQUEST{.playerId = uint64_t(GetMainPlayer()->getQoxID())});
}

// Signatures

static const City_signatureXml::Cell* signatureRules()
{
    const auto& rows = City_signatureXml::singleton().getDataArr();
    // Only the first row is used. With an empty table the callers fall back to their own defaults,
    // such as 20 for the length.
    return rows.empty() ? nullptr : rows[0];
}

static bool isWritten(uint64_t playerId, const std::string& text) // by himself, and below his own castle
{
    constexpr int kOwn = 0; // a type
    const PlayerUser& player = *GetMainPlayer();
    // Only the player's own text is known here, so for another castle this is false and the
    // request goes out even if the text is the same.
    return player.isSelf(playerId) && player.getSignatureType() == kOwn && text == player.getSignatureText();
}

bool LogicSkin::requestChangeSignature(uint64_t playerId, const std::string& text) const
{
    if (!checkCanChangeLord(playerId)) return false; // he may have left while the player thought about it
    if (isWritten(playerId, text)) return showTip({.textId = "city_signature_same"}), false;
    return send(CMSG_CHANGE_SIGNATURE_REQUEST{.playerId = playerId, .signature = text});
}

int LogicSkin::getChangeSingatureGold(bool own)
{
    const auto* rules = signatureRules();
    return !rules ? 0 : own ? rules->CostSelf : rules->CostOther;
}

int LogicSkin::getSingatureMaxLength()
{
    const auto* rules = signatureRules();
    return rules ? rules->Limit : 20;
}

int LogicSkin::getSingatureVipLevel()
{
    const auto* rules = signatureRules();
    return rules ? rules->VIPLv : 0;
}

bool LogicSkin::isCatchLord(uint64_t playerId)
{
    return LogicLordPrison::singleton().getPrisionerInfo(int64_t(playerId));
}

bool LogicSkin::checkCanChangeLord(uint64_t playerId)
{
    const bool isOwn = GetMainPlayer()->isSelf(playerId);
    // His own lord must be at home: captured, punished and returning all refuse. Another lord must
    // sit in the player's prison.
    const bool may = isOwn
        ? LogicLordPrison::singleton().getLordCatchBaseInfo().state == LogicLordPrison::kAtHome
        : isCatchLord(playerId);
    if (!may) showTip({.textId = isOwn ? "city_signature_6" : "city_signature_5"});
    return may;
}

std::string LogicSkin::getCatchFullName(const std::string& text)
{
    const size_t comma = text.find(',');
    if (comma == text.npos) return {};
    // "ABC,Lord" becomes "(ABC)Lord", ",Lord" becomes "Lord", and anything after a second comma is
    // dropped. Without a second comma the length is huge, and substr() stops at the end of the
    // text.
    const std::string league = text.substr(0, comma),
                      name = text.substr(comma + 1, text.find(',', comma + 1) - comma - 1);
    return league.empty() ? name : "(" + league + ")" + name;
}

std::string LogicSkin::getCatchDefSingature(const std::string& text)
{
    return tr("city_signature_city_other2", getCatchFullName(text));
}

std::string LogicSkin::getSignature(int type, const std::string& text)
{
    constexpr int kCaptured = 1;
    // A captor's text holds only names, so the sentence is built on reading, in the reader's
    // language.
    return type == kCaptured ? getCatchDefSingature(text) : text;
}

void LogicSkin::onSignature(const CMSG_CHANGE_SIGNATURE_RETURN& m)
{
    static constexpr const char* kTips[] = {
        "serverlist_cname_money_2", "city_signature_2", "city_signature_1", "city_signature_3",
        "city_signature_4",         "city_signature_5", "city_signature_6"};
    // The result is the index of its tip, 0 being success, so the order of the list is part of the
    // protocol. Results outside it show nothing.
    if (m.result >= 0 && size_t(m.result) < std::size(kTips)) showTip({.textId = kTips[m.result]});
    if (!m.result && GetMainPlayer()->isSelf(m.playerId)) GetMainPlayer()->setSignature(0, m.signature);
    // Failures are passed on too, so that whoever waits for the answer can stop waiting.
    signatureAnswered(m.playerId, m.signature, !m.result);
}

void LogicSkin::onSignatureUpdate(const CMSG_SIGNATURE_UPDATE& m)
{
    // This always concerns the player's own castle, and the type comes along because the text may
    // now be a captor's.
    GetMainPlayer()->setSignature(m.signatureType, m.signature);
    signatureAnswered(GetMainPlayer()->getQoxID(), m.signature, true);
}

MADE_HERE(LogicSkin);
