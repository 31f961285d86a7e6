#include "UI/MainUI/HudCalls.h"

#include "UI/MainUI/CMainUI.h"

template <class Call>
static void call(Call call)
{
    if (CMainUI* hud = CMainUI::_getDialog()) call(*hud);
}

namespace {
struct LastChoices final : IGameReloaded { // when it was closed
    LastChoices() { GameReloadManager::singleton().Register(this); }
    void OnGameReloaded() override { choices = {}; }
    CMainUI::Choices choices;
};
} // namespace
static CMainUI::Choices& choices()
{
    static LastChoices last;
    return last.choices;
}

void HudCalls::open()
{
    if (CMainUI* hud = showUniqueDialog<CMainUI>()) hud->setChoices(choices());
}

void HudCalls::close()
{
    call([](CMainUI& hud) {
        choices() = hud.getChoices();
        hud.closeDirectly();
    });
}

void HudCalls::setVisible(bool visible)
{
    call([=](CMainUI& hud) { // not the screen itself: each tip that comes shows it again
        if (Node* root = hud.ui.reader.FindRoot()) root->setVisible(visible);
    });
}

void HudCalls::showWayToCity()
{
    call([](CMainUI& hud) { hud.showWayTo(CMainUI::Place::City); });
}

void HudCalls::showWayToKingdom()
{
    call([](CMainUI& hud) { hud.showWayTo(CMainUI::Place::Kingdom); });
}

void HudCalls::cityScrolled(const OffsetScrollView& ground)
{
    call([&](CMainUI& hud) { hud.onMoveScrollView(ground); });
}

void HudCalls::makeRoomForRing(bool isOpen)
{
    call([=](CMainUI& hud) { hud.makeRoomForRing(isOpen); });
}

void HudCalls::closeQueues()
{
    call([](CMainUI& hud) { hud.closeQueues(); });
}

void HudCalls::flyItemGain(Node* from, int item)
{
    call([=](CMainUI& hud) { hud.flyItemGain(from, item); });
}

void HudCalls::flyResource(const Node& from, int attribute)
{
    call([&](CMainUI& hud) { hud.flyResource(&from, attribute); });
}

void HudCalls::flyNewPack(const std::string& picture, const Node& from)
{
    call([&](CMainUI& hud) {
        hud.flyTo("m_pLayerBtn_Newbie", picture, from, [&hud] { hud.ui.effect("m_pNodeNewbieEff", 8316); });
    });
}

void HudCalls::setChatChannel(ChatChannel channel)
{
    call([=](CMainUI& hud) { hud.setChatChannel(channel); });
}
