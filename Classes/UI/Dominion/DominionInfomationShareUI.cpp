#include "UI/Dominion/DominionInfomationShareUI.h"

#include "Config/Dominion.h"
#include "Logic/Chat/ChatManager.h"
#include "Logic/Chat/GroupChatManager.h"
#include "Logic/Dominion/DominionInfomationManager.h"
#include "Logic/League/LeagueDataManager.h"
#include "Logic/Map/KingdomMap.h"
#include "Logic/PlayerUser.h"
#include "UI/Chat/Group/GroupChatShareUI.h"
#include "UI/Dominion/DominionInfomationUI.h"
#include "UI/Foundation/Tips/CSystemTip.h"

// All that this player can reach from the map that he is on.
static std::vector<SShareTarget> findTargets()
{
    std::vector<SShareTarget> targets;
    if (const ContactInfo* contact = ChatManager::singleton().getLastPersonInfo())
        targets.push_back(
            {MyEnumShareType::Person, eCC_Personal, contact->un64PlayerId, contact->nServerId, 0,
             contact->strPlayerName});
    const int map = KingdomMap::singleton().getSelfMapType();
    const bool isInLeague = LeagueDataManager::singleton().isSelfInLeague();
    if (map != 2 && isInLeague) targets.push_back({MyEnumShareType::League, eCC_League});
    if (map == 0) targets.push_back({MyEnumShareType::World, eCC_World});
    if (map == 0 && !GroupChatManager::singleton().getGroups().empty())
        targets.push_back({MyEnumShareType::Group, eCC_Group});
    if (map == 1) targets.push_back({MyEnumShareType::World_Map1, eCC_World_Map1});
    if (map == 2) targets.push_back({MyEnumShareType::World_Map2, eCC_World_Map2});
    if (map == 2 && isInLeague) targets.push_back({MyEnumShareType::League_Map2, eCC_League_Map2});
    return targets;
}

void DominionShareCellUI::bindController()
{
    ui.localise("m_pBtnShare_Players");
    ui.click("m_pBtnShare_Players", [this] {
        if (auto* screen = DominionInfomationShareUI::_getDialog()) screen->share(SShareTarget(m_target));
    });
}

void DominionShareCellUI::show(const SShareTarget& target)
{
    m_target = target;
    if (const auto* row = DominionInfomationConfig::singleton().getDominionShareConfig(int(target.type)))
        ui.text("m_pTextPlayers", row->Tid, target.name);
}

void DominionInfomationShareUI::bindController()
{
    ui.localise("m_pTextInfo");
    listen(LeagueDataManager::singleton().left, [this] { initData(data); });
}

void DominionInfomationShareUI::initData(const Stu_DominionInfomationShareUI_Info&)
{
    m_targets.clear();
    for (const SShareTarget& target : findTargets())
        if (!data.hiddenKinds.contains(target.type) &&
            DominionInfomationConfig::singleton().getDominionShareConfig(int(target.type)))
            m_targets.add<DominionShareCellUI>(target);
}

void DominionInfomationShareUI::share(const SShareTarget& target)
{
    if (!data.share) return closeUI();
    if (target.type == MyEnumShareType::Group && !target.groupId) {
        showUniqueDialog<GroupChatShareUI>([target](int64_t group) {
            SShareTarget chosen = target;
            chosen.groupId = uint64_t(group);
            chosen.serverId = GetMainPlayer()->getServerId();
            if (auto* screen = _getDialog()) screen->share(chosen);
        });
        return;
    }
    auto& chat = ChatManager::singleton();
    auto& shares = DominionInfomationManager::singleton();
    bool isShared = true;
    if (data.mailMode) {
        if (const int left = chat.getSendMessageCoolDownTime())
            return CSystemTip::showTid("speak_interva_tips", left);
        chat.setCoolDownTime();
        data.share(target);
    } else if (const uint64_t receiver = target.groupId ? target.groupId : target.playerId) {
        if (!chat.sendChatMessage(
                ChatChannel(target.channel), "", receiver, uint16_t(target.serverId), data.share(target)))
            return;
    } else if (!shares.share(target.channel, data.share(target))) { // and he was told why
        if (!shares.getTalkLeftTime(target.channel)) return;
        isShared = false;
    }
    const std::string tip = data.tipKind == 1 ? "tid_chat_share_mail" : "tid_chat_share_place";
    if (isShared && target.playerId)
        CSystemTip::showTid(tip + "_player", target.name);
    else if (isShared)
        CSystemTip::showTid(tip + "_ok");
    if (data.mailMode) return; // he may send it to others, too
    if (auto* news = DominionInfomationUI::_getDialog()) news->closeUI();
    closeUI();
}
