/*
 * Runs a small state machine driven by a one-second timer. In the city, Waits counts idle seconds
 * until setTalk starts either a spoken line or a question; a line ends by its own countdown, a
 * question through getNpcReward. setTalk picks the text and the speaker but stores just the table
 * keys, from which getLine and getQuestion look the rows up again.
 */
#include "Logic/City/NpcDialogManager.h"

#include "Config/Client.h"
#include "Config/Global.h"
#include "Config/Xml/Npc.h"
#include "Engine/Core/MadeHere.h"
#include "Engine/Core/Random.h"
#include "Logic/City/CBuildingDataManager.h"

static const auto& rules()
{
    return CClientGlobalConfig::singleton().NpcDialog;
}

void NpcDialogManager::init()
{
    SSTimer::singleton().RegListener(this, 1000, SSTimer::FromEachCall);
}

void NpcDialogManager::enterMainCityUI()
{
    m_state.isInCity = true;
    if (m_state.talk == Talk::Outside) m_state.talk = Talk::Waits;
    changed();
}

void NpcDialogManager::leaveMainCityUI()
{
    m_state.isInCity = false;
    // Just the waiting stops here; a line or question already begun goes on and moves to Outside
    // when it ends. idleSec is kept, so the wait resumes where it stopped.
    if (m_state.talk == Talk::Waits) m_state.talk = Talk::Outside;
}

int NpcDialogManager::getNpcQuestionType()
{
    const int castle = CBuildingDataManager::singleton().getHighestLvl(kCastle);
    // Levels 16 to 25 give 2 and 26 to 30 give 3; the rest, above 30 included, gives 1.
    return castle >= 16 && castle <= 25 ? 2 : castle >= 26 && castle <= 30 ? 3 : 1;
}

std::string NpcDialogManager::getLine() const
{
    if (m_state.talk == Talk::Asks) return getQuestion().text;
    const auto* row = Npc_diaXml::singleton().getCellByKey(m_state.line);
    return row ? row->TipsTID : std::string();
}

static NpcDialogManager::Question toQuestion(const Npc_askXml::Cell* row)
{
    if (!row) return {};
    return {row->question, {row->choice1, row->choice2}, row->tof};
}

NpcDialogManager::Question NpcDialogManager::getQuestion() const
{
    // Uses the type stored when the question was asked, so a castle that has risen since does not
    // swap the question.
    return toQuestion(Npc_askXml::singleton().getCellByKey(m_state.questionType, m_state.line));
}

NpcDialogManager::Question NpcDialogManager::drawQuestion()
{
    const auto* tier = Npc_askXml::singleton().getHeadByKey(getNpcQuestionType());
    const int count = tier ? int(tier->getDataArr().size()) : 0;
    return toQuestion(count ? tier->getCellByIndex(unsigned(randomInt(0, count - 1))) : nullptr);
}

// The question goes at once: one that waited for the server could be answered again when the line has broken.
void NpcDialogManager::getNpcReward(bool isRight)
{
    // The id is 0 for a right answer and 1 for a wrong one.
    send(CMSG_NPC_REWARD_REQUEST{.npcRewardId = !isRight});
    setTalk(m_state.isInCity ? Talk::Waits : Talk::Outside);
}

bool NpcDialogManager::mayAsk() const
{
    constexpr int kExtraNpcRewards = 18; // that he got today
    const auto& chance = rules().trigger_probability;
    // A draw at or above the first number passes: with 3000 that is 7001 of 10,000 draws. The last
    // test only makes sure that a question with text can be drawn for the castle's level; setTalk
    // draws its own.
    return GetMainPlayer()->getExtraAttr(kExtraNpcRewards) < CGlobalConfig::singleton().NPC_Reward.Count &&
        chance.size() == 2 && randomInt(1, 10'000) >= chance.front() && !drawQuestion().text.empty();
}

void NpcDialogManager::chooseNpc(const std::vector<std::string>& names) // whose building stands
{
    std::vector<std::string> present;
    for (const auto& name : names) {
        const int* building = lookUp(CClientGlobalConfig::singleton().npcBuildings, name);
        if (!building || CBuildingDataManager::singleton().getBuildingByType(*building))
            present.push_back(name);
    }
    // With nobody present the former speaker stays. A name without an entry in npcBuildings counts
    // as present.
    if (!present.empty()) m_state.npc = present[size_t(randomInt(0, int(present.size()) - 1))];
}

void NpcDialogManager::setTalk(Talk talk)
{
    m_state.talk = talk;
    m_state.idleSec = 0;
    if (talk == Talk::Speaks) {
        const auto lines = Npc_diaXml::singleton().getDataArr();
        m_state.leftSec = rules().dialog_show_time;
        m_state.line = lines.empty() ? 0 : lines[size_t(randomInt(0, int(lines.size()) - 1))]->ID;
        chooseNpc(rules().dialog_npc);
    } else if (talk == Talk::Asks) {
        m_state.questionType = getNpcQuestionType();
        const auto* tier = Npc_askXml::singleton().getHeadByKey(m_state.questionType);
        const int count = tier ? int(tier->getDataArr().size()) : 0;
        m_state.line = count ? tier->getCellByIndex(unsigned(randomInt(0, count - 1)))->ID : 0;
        chooseNpc(rules().answer_npc);
    }
    changed();
}

int NpcDialogManager::onTimeUp(uint64_t)
{
    // Below this castle level neither counter moves. Above it, a trigger_time of 30 lets the
    // thirtieth tick in Waits start the talk.
    if (CBuildingDataManager::singleton().getHighestLvl(kCastle) < rules().open_lv) return 0;
    if (m_state.talk == Talk::Waits && ++m_state.idleSec >= rules().trigger_time)
        setTalk(mayAsk() ? Talk::Asks : Talk::Speaks);
    else if (m_state.talk == Talk::Speaks && --m_state.leftSec < 1)
        setTalk(m_state.isInCity ? Talk::Waits : Talk::Outside);
    return 0;
}

MADE_HERE(NpcDialogManager);
