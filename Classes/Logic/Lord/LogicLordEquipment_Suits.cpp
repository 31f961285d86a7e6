/*
 * Keeps sets of pieces to be worn together, each a list of piece ids by place with 0 for an empty
 * place. Changes go into a copy, m_state.edited; requestSaveSuit sends it and onSuitSet puts the
 * answer into the list. A suit's index is used as its position in m_state.suits, so the two must
 * agree. Putting a suit on moves pieces between m_state.worn and the bag.
 */
#include "Config/Xml/Lord.h"
#include "Logic/Lord/LogicLordEquipment.h"

// Suits: what is worn together, by place.

int64_t LogicLordEquipment::costOfSuit(size_t number)
{
    const auto* row = Lord_DressupXml::singleton().getCellByKey(int(number));
    // -1 tells a number without a row from a suit that costs 0.
    return row ? row->gold : -1;
}

bool LogicLordEquipment::requestAddSuit(const std::string& name) const
{
    return send(CMSG_LORD_PACKAGE_ADD{.index = uint8_t(m_state.suits.size()), .name = name});
}

bool LogicLordEquipment::requestUseSuit(int index) const
{
    // A negative index becomes a huge size_t and fails the same check as one past the end.
    return size_t(index) < m_state.suits.size() && send(CMSG_LORD_PACKAGE_USE{.index = uint8_t(index)});
}

void LogicLordEquipment::requestEditSuit(int index)
{
    if (size_t(index) >= m_state.suits.size()) return;
    m_state.edited = m_state.suits[size_t(index)];
    // Later comparing and saving find the suit by this index, so it is set to the position the
    // copy was taken from.
    m_state.edited->index = uint8_t(index);
    editedSuitChanged();
}

static bool isAlike(const LordEquipPackageInfo& a, const LordEquipPackageInfo& b)
{
    return a.index == b.index && a.name == b.name && a.equipIds == b.equipIds;
}

bool LogicLordEquipment::IsEditSuitInfoHasChange() const
{
    return m_state.edited && m_state.edited->index < m_state.suits.size() &&
        !isAlike(m_state.suits[m_state.edited->index], *m_state.edited);
}

void LogicLordEquipment::endEditSuit()
{
    m_state.edited.reset();
}

void LogicLordEquipment::requestEditSuitName(const std::string& name)
{
    if (!m_state.edited) return;
    m_state.edited->name = name;
    editedSuitChanged();
}

void LogicLordEquipment::requestSetSuitSlot(int piece, int slot)
{
    // Piece 0 empties the place. Moving piece 5 to slot 2 in 5, 7, 0 gives 0, 7, 5.
    if (!m_state.edited || slot < 0 || slot >= kPlaces) return;
    auto& places = m_state.edited->equipIds;
    if (piece) std::ranges::replace(places, piece, 0); // it can be worn in one place only
    places[size_t(slot)] = piece;
    editedSuitChanged();
}

int LogicLordEquipment::GetEditSuitSlot(int piece) const
{
    // Without the test for 0, the first empty place would be found as if it held a piece.
    if (!m_state.edited || !piece) return -1;
    const auto& places = m_state.edited->equipIds;
    const auto found = std::ranges::find(places, piece);
    return found == places.end() ? -1 : int(found - places.begin());
}

bool LogicLordEquipment::requestSaveSuit()
{
    if (!m_state.edited) return false;
    // What was sent is kept apart, so changes made while the answer is awaited can be told from
    // it.
    m_state.sent = *m_state.edited;
    m_state.saving.begin();
    return send(CMSG_LORD_PACKAGE_SET{.suit = m_state.sent});
}

bool LogicLordEquipment::isSavingSuit() const
{
    return m_state.saving.isRunning() && m_state.edited && isAlike(*m_state.edited, m_state.sent);
}

void LogicLordEquipment::onSuitAdded(const CMSG_LORD_PACKAGE_ADD_RETURN& m)
{
    m_state.suits.push_back({.index = m.index, .name = m.name});
    suitsChanged();
}

void LogicLordEquipment::onSuitSet(const CMSG_LORD_PACKAGE_SET_RETURN& m)
{
    m_state.saving.end();
    if (m.suit.index < m_state.suits.size())
        m_state.suits[m.suit.index] = m.suit;
    else
        m_state.suits.push_back(m.suit);
    // As it was taken, unless he has gone on changing it.
    if (m_state.edited && isAlike(*m_state.edited, m_state.sent)) m_state.edited = m.suit;
    suitsChanged();
}

void LogicLordEquipment::onSuitUsed(const CMSG_LORD_PACKAGE_USE_RETURN& m)
{
    if (m.index >= m_state.suits.size()) return; // an unknown one must not undress him
    auto& bag = m_state.bag;
    // All that is worn goes into the bag first. So pieces that stay on are found there again, and
    // those not in the suit are taken off.
    bag.insert(bag.end(), m_state.worn.begin(), m_state.worn.end());
    m_state.worn.clear();
    const auto& places = m_state.suits[m.index].equipIds;
    for (size_t slot = 0; slot < places.size(); ++slot) {
        const auto piece = std::ranges::find(bag, places[slot], &LordEquipBase::equipId);
        // Empty places, pieces no longer owned and the one on the anvil are passed over, and their
        // places stay bare.
        if (!places[slot] || piece == bag.end() || IsForging(places[slot])) continue;
        if (const Row* row = rowOf(piece->configId); row && !isWearable(*row)) continue;
        // The piece is copied before it is erased, because erasing ends the life of the iterator.
        m_state.worn.push_back({*piece, uint8_t(slot)});
        bag.erase(piece);
    }
    told();
    suitPutOn();
}
