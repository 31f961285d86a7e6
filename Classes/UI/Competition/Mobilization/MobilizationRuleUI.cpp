/*
 * Writes the rules once, while the page is bound, from the season's config and the manager's
 * reward counts.
 */
#include "UI/Competition/Mobilization/MobilizationRuleUI.h"

#include "Config/Xml/Mobilization.h"
#include "Logic/Activity/Wars/CMobilizationManager.h"
#include "UI/Foundation/Texts/FilledText.h"
#include "UI/Foundation/Texts/WrappedText.h"

void MobilizationRuleUI::bindController()
{
    ui.localise("m_pTextTitle", "m_pTextTitle1", "m_pTextTitle2");
    const auto* season = League_eventXml::singleton().getHeadByIndex(0);
    // Without a season both descriptions keep the layout's text.
    if (!season) return;
    // The text takes these values by position, so their order must fit it: all grade names, three
    // numbers of the season, then name, tasks and rewards for each grade. Three grades make 3 + 3
    // + 9 = 15 values.
    std::vector<TextValue> values;
    for (const auto* grade : season->getDataArr())
        values.push_back(tr(grade->LeagueName));
    for (const int number : {season->NeedScore, season->UpLevel, season->DownLevel})
        values.push_back(number);
    for (const auto* grade : season->getDataArr()) {
        values.push_back(tr(grade->LeagueName));
        values.push_back(grade->QuestNum);
        values.push_back(CMobilizationManager::singleton().getRewardsMaxCount(grade->Rank));
    }
    const auto write = [this](Name<Text> label, const FilledText& text) {
        if (Text* found = ui.find(label)) showWrapped(*found, text.get());
    };
    write("m_pTextDesc1", {"event_league_rule_content_1", season->NeedMemberNum});
    write("m_pTextDesc2", {"event_league_rule_content_2", values});
}
