#include "UI/Friends/RankEnterUI.h"

#include "UI/Friends/RankUI.h"

void RankEnterUI::bindController()
{
    static constexpr struct {
        const char *panel, *label;
        int type;
    } kLists[] = {
        {"m_pPanelPower", "m_pTextPower", kRankPower},
        {"m_pPanelKill", "m_pTextKill", kRankKill},
        {"m_pPanelCitylv", "m_pTextCitylv", kRankCastle},
        {"m_pPanelScience", "m_pTextScience", kRankScience},
        {"m_pPanelLeaguepower", "m_pTextLeaguepower", kRankLeague},
        {"m_pPanelLeaguekill", "m_pTextLeaguekill", kRankLeagueKill},
        {"m_pPanelWorldpower", "m_pTextWorldpower", kRankWorldPower},
        {"m_pPanelWorldleaguepower", "m_pTextWorldleaguepower", kRankWorldLeague},
    };
    ui.localise("m_pTextTitle", "m_pTextType1", "m_pTextType2", "m_pTextType3");
    for (const auto& list : kLists) {
        ui.localise(list.label);
        ui.click(list.panel, [this, list] {
            const Text* title = ui.find(Name<Text>(list.label));
            showUniqueDialog<RankUI>({list.type, title ? title->getText() : ""});
        });
    }
}
