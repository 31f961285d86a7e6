#include "UI/Battle/BattleScenarioUi.h"

#include "Config/Lord.h"
#include "Config/Xml/GridMap.h"
#include "Engine/Scene/Actions.h"
#include "Logic/Battle/LogicBattle.h"
#include "Logic/PlayerUser.h"

void BattleScenarioUi::bindController()
{
    ui.rich("m_pTalkContText");
    ui.click("m_pPanelTouchNext", [this] { closeUI(); }); // every story has one line
}

void BattleScenarioUi::initData(const int& story)
{
    if (!std::exchange(m_pauses, true)) LogicBattle::singleton().pause();
    const auto* row = NewMapEventStoryXml::singleton().getCellByKey(story);
    if (!row) return (void) runAction(act::call([this] { closeUI(); })); // in the next frame
    const std::string me = GetMainPlayer()->getName();
    const bool isMine = row->EventStoryImage.empty(); // the player himself speaks
    ui.text("m_pTextName", own, isMine ? me : tr(row->EventStoryNameTid));
    ui.show("m_pTextName", isMine || !row->EventStoryNameTid.empty());
    ui.text("m_pTalkContText", row->EventStoryTid, me);
    ui.show("m_pTalkContText", !row->EventStoryTid.empty());
    const auto* head =
        CLordHeadConfig::singleton().getHeadInfo(int(GetMainPlayer()->getValue(kAttrPortrait)));
    ui.image("m_pLeftPortraitSpt", !isMine ? row->EventStoryImage : head ? head->BigIcon : "");
}

void BattleScenarioUi::onClose()
{
    if (std::exchange(m_pauses, false)) LogicBattle::singleton().resume();
}
