#include "UI/City/CityFolk.h"

#include "Config/Client.h"
#include "Config/MarkupText.h"
#include "Engine/Scene/Actions.h"
#include "Logic/City/CBuildingDataManager.h"
#include "Logic/City/NpcDialogManager.h"
#include "Logic/Soldier/LogicNewSoldier.h"
#include "UI/Foundation/IEffect.h"
#include "UI/Foundation/Layouts/GrowWith.h"
#include "UI/Foundation/Texts/FilledText.h"
#include "UI/Tutorial/NpcQuestionAndAnswerUI.h"

static NpcDialogManager& talks()
{
    return NpcDialogManager::singleton();
}

CityFolk::~CityFolk()
{
    if (m_isHere) talks().leaveMainCityUI();
}

void CityFolk::init()
{
    const auto& folk = CClientGlobalConfig::singleton().MoveNpcAction1;
    const auto& places = folk.main_city_parent_name;
    if (places.size() == folk.csb_name_list.size() && places.size() == folk.build_limit.size())
        for (size_t i = 0; i < places.size(); ++i) {
            Node* place = m_ui.find(Name<>(places[i].c_str()));
            const auto figure = make<IEffect>();
            if (!place || !figure->load(folk.csb_path + folk.csb_name_list[i])) continue;
            figure->PlayAnimation(folk.action, {}, 0.5f);
            figure->restBetweenTouches();
            place->addChild(figure);
            const Ref<Node> bubble(figure->ui.find(Name<>("m_pNodeBubble")));
            m_bubbles[places[i]] = bubble.get();
            if (bubble) lift(*bubble);
        }
    listen(CBuildingDataManager::singleton().cityChanged, [this] { showNpcAc1(); });
    listen(CBuildingDataManager::singleton().workFinished, [this](int) { showNpcAc1(); });
    listen(talks().changed, [this] { showTalk(); });
    listen(LogicNewSoldier::singleton().canClaim, [this](int) { showDrills(); });
    showDrills();
    m_isHere = true;
    showNpcAc1();
    talks().enterMainCityUI();
}

void CityFolk::lift(Node& bubble)
{
    bubble.setPosition(m_overlay.toNodeSpace(bubble.toWorldSpace({})));
    bubble.removeFromParent();
    m_overlay.addChild(&bubble, 1);
}

void CityFolk::showNpcAc1()
{
    for (const auto& [place, bubble] : m_bubbles) {
        const int* building = lookUp(CClientGlobalConfig::singleton().npcBuildings, place);
        m_ui.show(
            Name<>(place.c_str()),
            !building || CBuildingDataManager::singleton().getBuildingByType(*building));
    }
}

void CityFolk::showDrills()
{
    static constexpr int kEffects[] = {20009, 20011, 20010, 20012}; // foot soldiers, riders, archers, siege
    for (int i = 0; i < int(std::size(kEffects)); ++i) {
        Node* place = m_ui.find(Name<>(numbered("m_pSoldierGetEffNode_%d", i + 1)));
        if (!place) continue;
        place->removeAllChildren();
        const auto& soldiers = LogicNewSoldier::singleton();
        const int type = LogicNewSoldier::getSoldierTypeByBuildingType(kBarracks + i);
        if (soldiers.getSpecTrainRemainTime(type) <= 0) continue;
        IEffect::adorn(kEffects[i], place);
    }
}

void CityFolk::showTalk()
{
    for (const auto& [place, bubble] : m_bubbles)
        if (bubble) bubble->removeAllChildren();
    const auto who = m_bubbles.find(talks().getNpc());
    const bool asks = talks().getTalk() == NpcDialogManager::Talk::Asks;
    if (who == m_bubbles.end() || !who->second ||
        (!asks && talks().getTalk() != NpcDialogManager::Talk::Speaks))
        return;
    const auto bubble = makeCell<IBaseUIComponent>(asks ? "ui/npc_bubble.csb" : "ui/npc_dialog.csb");
    if (!bubble) return;
    if (asks)
        bubble->ui.click("m_pBtnBubble", ask);
    else
        growWithText(*bubble, "m_pText", fillMarkup("npc_dialog_text", {tr(talks().getLine())}));
    bubble->setAnchorPoint({0.5f, 0});
    who->second->addChild(bubble);
}

void CityFolk::ask()
{
    if (talks().getQuestion().text.empty()) return;
    showUniqueDialog<NpcQuestionAndAnswerUI>(
        {talks().getQuestion(), [](bool isRight) { talks().getNpcReward(isRight); }});
}

// Somebody talks over a building, line after line, and goes.
void CityFolk::playTalk(const char* place, const char* scene, const std::string& lines, int count)
{
    constexpr float kLineSec = 2;
    const Ref<Node> holder(m_ui.find(Name<>(place)));
    const auto stage = holder ? makeCell<IBaseUIComponent>(scene) : Ref<IBaseUIComponent>();
    if (!stage) return;
    holder->removeAllChildren();
    holder->addChild(stage);
    const auto speak = [this, stage = stage.get(), lines](int line) {
        const Node* head = stage->ui.reader.FindController(numbered("text_%d", line));
        const auto bubble = head ? makeCell<IBaseUIComponent>("ui/npc_dialog.csb") : Ref<IBaseUIComponent>();
        if (!bubble) return;
        growWithText(*bubble, "m_pText", fillMarkup("npc_dialog_text", {tr(lines + std::to_string(line))}));
        bubble->setAnchorPoint({0.5f, 0});
        bubble->setPosition(m_overlay.toNodeSpace(head->toWorldSpace({})));
        bubble->runAction(act::sequence(act::delay(kLineSec), act::removeSelf()));
        m_overlay.addChild(bubble, 2); // above the signs of the buildings
    };
    std::vector<act::Interval> talk;
    for (int line = 1; line <= count; ++line) {
        talk.push_back(act::call([speak, line] { speak(line); }));
        talk.push_back(act::delay(kLineSec));
    }
    talk.push_back(act::removeSelf());
    stage->runAction(act::sequence(talk));
}
