#include "UI/Wife/WifeQuestUI.h"

#include "Base/DateTime.h"
#include "Base/SSTimer.h"
#include "Config/Xml/Wife.h"
#include "Logic/Wife/WifeDataManager.h"
#include "Net/Taps.h"
#include "Protocol/Family/WifeMsg.h"
#include "UI/Foundation/Sight.h"
#include "UI/Foundation/SlowAnswer.h"
#include "UI/Wife/WifeChatUI.h"

#include <random>

void WifeQuestUI::bindController()
{
    listen(wives().wifeChanged, [this](int) { // she has heard it
        const auto* known = wives().getWifeInfoByID(data);
        if (known && std::ranges::count(known->answeredDialogIds, m_question)) closeUI();
    });
    listen(wives().reconnected, [this] { markAnswer(nullptr); }); // else it is to be given again
}

void WifeQuestUI::initData(const int& wife)
{
    m_question = wives().getDailyDialogID(wife);
    const auto* question = Wife_dialogueXml::singleton().getCellByKey(wife, m_question);
    const auto* row = WifeXml::singleton().getHeadByKey(wife);
    if (!question || !row) return;
    ui.image("m_pImageIcon", row->Head_Icon);
    ui.text("m_pTextName", "family_plain", tr(row->Name));
    ui.text("m_pTextQuest", question->Dialogue);
    std::vector<std::pair<std::string, int>> answers = {
        {question->Choice1, 1}, {question->Choice2, 2}, {question->Choice3, 3}};
    std::mt19937 order(unsigned(SSTimer::getServerTime() / kDaySec + wife + m_question)); // the same all day
    std::ranges::shuffle(answers, order);
    m_answers.clear();
    for (const auto& [text, number] : answers)
        if (auto* cell = m_answers.add<ChatChoiceCell>(text))
            cell->setClickFunction([this, number = number](Widget& chosen) {
                const bool isGiven = Taps::singleton().isAsked(CMSG_WIFE_ANSWER_REQUEST{}.id);
                if (isGiven || !Sight::singleton().isRead()) return; // the first one counts
                tapped(chosen, [=, this] { wives().requestAnswer(data, m_question, number); });
                markAnswer(&chosen);
            });
}

void WifeQuestUI::markAnswer(const Widget* chosen)
{
    if (!m_answers.view()) return;
    for (Widget* answer : m_answers.view()->getItems())
        static_cast<ChatChoiceCell*>(answer)->setChosen(answer == chosen);
}
