#include "UI/Tutorial/GuideScreens.h"

#include "App/AudioManager.h"
#include "Base/Format.h"
#include "Config/Building.h"
#include "Config/Client.h"
#include "Config/Text.h"
#include "Config/Xml/Quest.h"
#include "Config/Xml/Soldier.h"
#include "Engine/Scene/Actions.h"
#include "Logic/Bag/ItemManager.h"
#include "Logic/CSpineModel.h"
#include "Logic/CUserManager.h"
#include "Logic/Tutorial/CTutorialManager.h"
#include "UI/Foundation/Figures.h"
#include "UI/Foundation/Layouts/LayoutParts.h"
#include "UI/Foundation/ScreenOpeners.h"
#include "UI/Foundation/Sight.h"
#include "UI/Foundation/Tips/GuildTrapTroopTipbox.h"
#include "UI/Foundation/UIManager.h"
#include "UI/Hero/HeroIntroductionUI.h"
#include "UI/Lord/CRoleHeadSelect.h"
#include "UI/Task/PlotTaskUI.h"
#include "UI/Tutorial/StoryScreens.h"

// What he decides

void CGuideChoiceUI::bindController()
{
    ui.text("m_pTextNpcName", own, tr(data.npc));
    ui.text("m_pTextContent", own, tr(data.info));
    ui.text("m_pButtonNo", own, tr(data.left));
    ui.text("m_pButtonYes", own, tr(data.right));
    if (Node* place = ui.find(Name<>("m_pPanelNpc")); place && !data.picture.empty()) {
        const Ref<Node> skeleton = makeSkeletonOf(data.picture, data.scale),
                        figure = skeleton ? skeleton : makeFigure(data.picture, place->getContentSize().h);
        if (!skeleton) figure->setScale(data.flipX ? -data.scale : data.scale, data.scale);
        figure->setPosition(data.place + Vec2{place->getContentSize().w / 2, 0});
        place->addChild(figure);
    }
    ui.click("m_pButtonNo", [this] { choose(false); });
    ui.click("m_pButtonYes", [this] { choose(true); });
}

void CGuideChoiceUI::initControls()
{
    closeByBackKey(
        *this, [this] { return isOpen(); }, [this] { onKeyBackImplement(); });
}

void CGuideChoiceUI::choose(bool isRight)
{
    if (!Sight::singleton().isRead()) return;
    const auto chosen = std::exchange(data.chosen, {}); // once
    closeUI();
    if (chosen) chosen(isRight);
}

static void becomeLady(const std::string& nameId) // with a painter's visit
{
    constexpr int kFunctionItem = 3, kPainter = 1, kChosen = 77777;
    const auto* item = ItemManager::singleton().getItemByTypeAndFun(kFunctionItem, kPainter);
    if (!item) return;
    CUserManager::singleton().requestChgHead(CClientGlobalConfig::singleton().LordHead.female, item->id);
    CTutorialManager::singleton().requestCompleteTutorial(
        kChosen, CTutorialManager::Completion::Played, nameId.empty() ? nameId : tr(nameId));
}

static void askToChoose(const ScriptStep& s)
{
    for (const char* needed : {"npc", "info", "leftButton", "rightButton"})
        if (s.lacks(needed)) return;
    enum Type { kBattle, kFigure, kTrade, kPeople };
    const auto chosen = [type = s.number("type"), name = s.text("FBDes")](bool isRight) {
        auto& tutorials = CTutorialManager::singleton();
        if (type == kBattle) tutorials.choose("JoinBattle", isRight);
        if (type == kFigure && !isRight) becomeLady(name);
        if (type == kTrade) tutorials.choose("DefendTrade", !isRight);
        if (type == kPeople) tutorials.choose("ProtectPeople", isRight);
    };
    GuideChoiceParam choice{
        s.text("npc"),     s.text("info"),         s.text("leftButton"), s.text("rightButton"),
        s.text("npcFile"), s.number("flipX") != 0, s.real("scale", 1),   {s.real("x"), s.real("y")}};
    if (s.has("file")) choice.layout = s.text("file");
    choice.chosen = chosen;
    showUniqueDialog<CGuideChoiceUI>(choice);
}

// Soldiers

void GuideSoldierInfoUI::bindController()
{
    ui.localise("Text_title", "Text_Attribute_1", "Text_Attribute_2", "Text_Attribute_3");
    const auto* kind = SoldiersXml::singleton().getHeadByKey(1);
    if (!kind) return;
    const auto* building = CClientBuildingConfigManager::singleton().getInfo(kind->BuildID, 1);
    for (int row = 1; row <= 5; ++row) {
        const auto* soldier = kind->getCellByIndex(unsigned(row * 2 - 1));
        ui.show(numbered("m_pPanel_%d", row), soldier);
        if (!soldier) continue;
        ui.text(numbered("m_pTextName_%d", row), own, tr(soldier->Name));
        ui.text(
            numbered("m_pTextBuilding_%d", row), own, building ? tr(building->name_tid) : "",
            std::max(soldier->Upgrade_Build, 1));
    }
}

// Chapters

void ChapterOpenningUI::bindController()
{
    const auto* chapter = Plot_quest_newXml::singleton().getHeadByKey(data);
    if (!chapter) return closeDirectly();
    ui.text("m_pTextChapterTitle", own, tr(chapter->Chapter));
    ui.text("m_pTextChapterName", own, tr(chapter->PowerName));
    ui.image("m_pImageIcon", tr(chapter->PicturePath));
    ui.localise("m_pBtnSkip");
    ui.click("m_pBtnSkip", [this] { closeUI(); });
}

void ChapterOpenningUI::onClose()
{
    AudioManager::singleton().StopAllEffectAudio(); // its voice
}

void ChapterOpenningUI::initControls()
{
    constexpr float kSeconds = 3.5f;
    ui.reader.PlayAnimation("autoplay");
    runAction(act::sequence({act::delay(kSeconds), act::call([this] { closeUI(); })}));
}

static const ScriptGoal s_heroSeen("ExitHeroShowUI", [](auto& s) {
    // He comes when the server says so.
    return HeroShowUI::_getDialog() || s.mayBeAnswered() ? "ToClick" : nullptr;
});

static const ScriptAction s_guideActions[] = {
    {"ShowGuideChoice", askToChoose, [](auto&) { return waitForEnd(CGuideChoiceUI::_getDialog()); }},
    {"ShowChapterOpenningUI",
     [](auto& s) {
         if (PlotTaskUI::lastRead() >= s.number("id")) return; // he is in the middle of it
         if (const int sound = s.number("audioId")) {
             AudioManager::singleton().StopAllEffectAudio(); // one voice at a time
             AudioManager::singleton().PlayEffect(sound);
         }
         showUniqueDialog<ChapterOpenningUI>(s.number("id"));
     },
     [](auto&) { return waitForEnd(ChapterOpenningUI::_getDialog()); }},
    {"ShowRoleHeadSelectUI", [](auto&) { showUniqueDialog<CRoleHeadSelect>(LordImage::Create); }},
    {"HeroShowUI", [](auto& s) { showUniqueDialog<HeroShowUI>(s.number("id")); }},
    {"ShowBattleResult",
     [](auto& s) {
         constexpr int kWon = 74, kLost = 75;
         const bool isWon = !s.number("result");
         Node* layer = UIManager::singleton().getMainLayer();
         AudioManager::singleton().PlayEffect(isWon ? kWon : kLost);
         const auto tip = layer ? GuildTrapTroopTipbox::create(
                                      isWon ? GuildTrapTroopTipbox::Won : GuildTrapTroopTipbox::Lost, *layer)
                                : nullptr;
         if (tip) tip->play();
     }},
    {"CloseChapterOpenningUI",
     [](auto&) {
         if (auto* screen = ChapterOpenningUI::_getDialog()) screen->closeUI();
     }},
};

static const Opener s_guideEnds([](ScreenOpeners& open) {
    open.listen(CTutorialManager::singleton().ended, [] {
        closeWithStory(CGuideChoiceUI::_getDialog());
        closeWithStory(ChapterOpenningUI::_getDialog());
    });
    open.listen(CTutorialManager::singleton().skipped, [](bool) {
        if (auto* screen = CGuideChoiceUI::_getDialog()) screen->closeDirectly();
        if (auto* screen = ChapterOpenningUI::_getDialog()) screen->closeDirectly();
    });
});
