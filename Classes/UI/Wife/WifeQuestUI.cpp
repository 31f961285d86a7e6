#include "UI/Wife/WifeQuestUI.h"

#include "Config/Xml/Wife.h"
#include "Engine/Core/Random.h"
#include "Logic/Wife/WifeDataManager.h"
#include "UI/Wife/WifeChatUI.h"

void WifeQuestUI::initData(const int& wife)
{
    const int id = WifeDataManager::singleton().getDailyDialogID(wife);
    const auto* question = Wife_dialogueXml::singleton().getCellByKey(wife, id);
    const auto* row = WifeXml::singleton().getHeadByKey(wife);
    if (!question || !row) return;
    ui.image("m_pImageIcon", row->Head_Icon);
    ui.text("m_pTextName", "family_plain", tr(row->Name));
    ui.text("m_pTextQuest", question->Dialogue);
    std::vector<std::pair<std::string, int>> answers = {
        {question->Choice1, 1}, {question->Choice2, 2}, {question->Choice3, 3}};
    for (size_t i = answers.size() - 1; i > 0; --i)
        std::swap(answers[i], answers[size_t(randomInt(0, int(i)))]);
    m_answers.clear();
    for (const auto& [text, number] : answers)
        if (auto* cell = m_answers.add<ChatChoiceCell>(text))
            cell->setClickFunction([this, wife, id, number = number](Widget&) {
                WifeDataManager::singleton().requestAnswer(wife, id, number);
                closeUI();
            });
}
