#include "Logic/Lord/LogicSkin.h"

#include "Config/Xml/CitySkin.h"
#include "Logic/City/CCityPlusManager.h"
#include "Protocol/AttributeMsg.h"
#include "Protocol/ItemMsg.h"
#include "Protocol/SkinMsg.h"

void LogicSkin::init()
{
    receive(&LogicSkin::onAttributes, &LogicSkin::onChanged, &LogicSkin::onOwned, &LogicSkin::onUsed);
    listen(CCityPlusManager::singleton().bonusesChanged, [this](int) { reloadCurHaveSkin(); });
}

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
    if (m_state.worn >= kFirstOfficial) return m_state.worn;
    findSkin(m_state.worn, &type);
    return type;
}

bool LogicSkin::isHaveSkinByID(int skin) const
{
    return std::ranges::any_of(m_state.usable, [skin](const auto& each) { return each.second == skin; });
}

void LogicSkin::reloadCurHaveSkin()
{
    m_state.usable.clear();
    for (const auto* head : City_skinXml::singleton().getDataArr())
        for (const auto* row : head->getDataArr()) {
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
    if (m.citySkinId) m_state.worn = m.citySkinId;
}

void LogicSkin::onChanged(const CMSG_CHANGE_SKIN_RETURN& m)
{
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
    m_state.owned.insert(m.skinId);
    reloadCurHaveSkin();
    skinChanged();
}
