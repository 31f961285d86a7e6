/*
 * Shows one chapter of the campaign at a time as a map of stage points, with arrows to the
 * neighbouring chapters and a bar for medals and the daily reward. The chosen chapter is the state
 * that the drawing starts from: opening the screen or turning a page sets it, and refresh rebuilds
 * title, picture, arrows and points from it. Stars and unlocked stages are asked from PVEManager
 * on each redraw, and its change signal triggers another. A click on a point opens the attack
 * dialog for that stage.
 */
#include "UI/Battle/PVEMainUI.h"

#include "Config/Xml/Pve.h"
#include "Engine/Widgets/ScrollView.h"
#include "Logic/Battle/PVEManager.h"
#include "Logic/PlayerDisplay.h"
#include "Logic/PlayerUser.h"
#include "Logic/Store/PveShopManager.h"
#include "Logic/Tutorial/CTutorialManager.h"
#include "UI/Battle/PVEAttackInfoUI.h"
#include "UI/Foundation/Follow.h"
#include "UI/Foundation/IEffect.h"
#include "UI/Foundation/Layouts/FitPlate.h"
#include "UI/Foundation/Layouts/PlayerNodes.h"
#include "UI/Foundation/Tips/CSystemTip.h"
#include "UI/Store/CIndependentShopListUI.h"

static constexpr int kSections = 7;

static PVEManager& stages()
{
    return PVEManager::singleton();
}
static int countChapters()
{
    return int(Pve_chapterXml::singleton().getDataArr().size());
}

void DungeonLevelPoint::bindController()
{
    ui.click("m_pPanelClick", [this] { showUniqueDialog<PVEAttackInfoUI>(m_stage); });
}

void DungeonLevelPoint::show(const SPveStage& stage)
{
    m_stage = stage;
    if (const auto* row = Pve_chapterXml::singleton().getCellByKey(stage.chapter, stage.section))
        ui.text("m_pTextLevel", row->Name);
    fitPlate(ui, "m_pImgLevelBg", "m_pTextLevel");
    const int stars = stages().getStarNumByChapter(stage.chapter, stage.section);
    // Star images are numbered from 1, so two stars light the first two and hide the third.
    for (int i = 1; i <= 3; ++i)
        ui.show(("m_pStarBright_" + std::to_string(i)).c_str(), stars >= i);
}

// The chapters

void PVEMainUI::bindController()
{
    ui.localise("m_pTextMedalShop");
    ui.click("m_pBtnLeft", [this] { turn(-1); });
    ui.click("m_pBtnRight", [this] { turn(1); });
    ui.click("m_pBtnLock", [this] {
        // The lock stands for the unfinished last stage of this chapter, so the tip names that
        // stage. Nothing is said if it has been won in the meantime.
        if (!stages().getStarNumByChapter(m_chapter, kSections))
            CSystemTip::showTid("pve_stage_text_5", m_chapter, kSections);
    });
    ui.click("m_pBtnMedal", [] {
        CIndependentShopListUI::open({.shopType = kShopMedals, .attribute = kAttrPveMedals});
    });
    ui.click("m_pBtnMedalShop", [] { ScreenClasses::openOrTell("PveShopUI"); });
    ui.click("m_pBtnBox", [] { ScreenClasses::openOrTell("PVEDailyReward"); });
    listen(stages().changed, [this] { refresh(); });
    follow(*this, [this] { refreshBar(); });
}

void PVEMainUI::initData(const SPveStage& stage)
{
    const int open = std::max(1, stages().getCurUnLockSection().chapter);
    // Chapter 0 means the player's own chapter, and a number out of range is pulled to the nearest
    // one. The inner maximum keeps the upper bound at 1 even with an empty table, because clamp
    // needs its bounds in order.
    m_chapter = std::clamp(stage.chapter ? stage.chapter : open, 1, std::max(1, countChapters()));
    refresh();
    showNextChapter(stage);
}

// Who comes back from the last stage of a chapter is shown the way on.
void PVEMainUI::showNextChapter(const SPveStage& won)
{
    static constexpr Name<> kHolder{"m_pPanelArrow"};
    Node* holder = ui.find(kHolder);
    if (!holder) return;
    // The old finger goes first, so a call that finds nothing new also serves to clear it.
    holder->removeAllChildren();
    // All must hold: the stage was the last of its chapter, another chapter follows, the stage has
    // stars, and the first stage of the next chapter has none. Coming back from stage 7 of chapter
    // 2 thus points onward only until stage 1 of chapter 3 is won.
    const bool isNew = won.section == kSections && won.chapter < countChapters() &&
        stages().getStarNumByChapter(won.chapter, kSections) &&
        !stages().getStarNumByChapter(won.chapter + 1, 1);
    if (isNew) IEffect::createFromID(kEffectFinger, holder);
}

void PVEMainUI::turn(int chapters)
{
    const int chapter = m_chapter + chapters;
    if (chapter < 1 || chapter > countChapters()) return;
    m_chapter = chapter;
    // An empty stage has section 0, which never equals the last section, so this only removes the
    // finger.
    showNextChapter({});
    refresh();
}

void PVEMainUI::refresh()
{
    const auto* chapter = Pve_chapterXml::singleton().getHeadByKey(m_chapter);
    if (!chapter) return;
    ui.text("m_pTextPveTitle", chapter->ChapterName);
    ui.image("Image_1", chapter->ChapterMap);
    refreshArrow();
    refreshLayerLevelPoint();
}

// On a long phone the country is as high as its page.
float PVEMainUI::fitMap()
{
    auto* view = ui.find(Name<ScrollView>("m_pListview"));
    Node* picture = ui.find(Name<>("Image_1"));
    if (!view || !picture) return 0;
    const Size size = picture->getContentSize();
    // The picture grows in both directions by the same factor and so keeps its shape. A picture of
    // 640 by 1000 on a page 1250 high gets the factor 1.25 and becomes 800 by 1250; one higher
    // than the page keeps its size.
    const float height = std::max(view->getContentSize().h, size.h), grown = height / size.h;
    picture->setAnchorPoint({0.5f, 0.5f});
    picture->setPosition({view->getContentSize().w / 2, height / 2});
    picture->setContentSize({size.w * grown, height});
    view->setInnerSize({view->getContentSize().w, height}); // on a tablet one scrolls
    return height;
}

void PVEMainUI::refreshArrow()
{
    const bool isLast = m_chapter >= countChapters();
    const bool isWon = stages().getStarNumByChapter(m_chapter, kSections) > 0;
    ui.show("m_pLeftBtnBg", m_chapter > 1);
    ui.show("m_pRightBtnBg", !isLast);
    // The right side holds either the arrow or the lock, depending on stars in the last stage; on
    // the last chapter it holds neither.
    ui.show("m_pBtnRight", isWon && !isLast);
    ui.show("m_pBtnLock", !isWon && !isLast);
}

void PVEMainUI::refreshLayerLevelPoint()
{
    // These are plain pointers to cells owned by the node tree. They must be dropped before the
    // old map is removed, and they stay empty if a later step returns early.
    m_points.clear();
    Node* holder = ui.find(Name<>("m_pNodeLine"));
    const auto* chapter = Pve_chapterXml::singleton().getHeadByKey(m_chapter);
    if (!holder || !chapter) return;
    holder->removeAllChildren();
    auto map = make<IBaseUIComponent>();
    if (!map->load(chapter->ChapterCSB)) return;
    holder->addChild(map);
    // fitMap also sets the inner height of the scroll view, so it has to run before scrollTo is
    // called in the loop. The children are laid out only after the map has its final height.
    map->setContentSize({map->getContentSize().w, std::max(map->getContentSize().h, fitMap())});
    map->layOutChildren();
    auto open = stages().getCurUnLockSection();
    // A player with no unlocked stage yet is treated as standing at the very first one.
    if (!open.chapter) open = {1, 1};
    for (int section = 1; section <= kSections; ++section) {
        const std::string number = std::to_string(section);
        const bool isOpen = PVEManager::Section{m_chapter, section} <= open;
        Node* place = map->ui.reader.FindController("m_pNodeLevel_" + number);
        auto point = place ? makeCell<DungeonLevelPoint>() : Ref<DungeonLevelPoint>();
        // A map without a node for this number ends the loop, so the points kept have no gaps and
        // index 0 is section 1.
        if (!point) break;
        point->show({m_chapter, section});
        const Size size = point->getContentSize();
        point->setPosition({-size.w / 2, -size.h / 2});
        place->addChild(point);
        m_points.push_back(point.get());
        map->ui.gray(("m_pNodeLevel_" + number).c_str(), !isOpen);
        // Section 1 is scrolled to as a fallback; if the open stage is in this chapter, its later
        // turn in the loop overrides that.
        if (open == PVEManager::Section{m_chapter, section} || section == 1) scrollTo(*place);
        const bool isNext = open == PVEManager::Section{m_chapter, section} &&
            !stages().getStarNumByChapter(m_chapter, section) &&
            stages().getIsUnLockLvBySectionID(m_chapter, section);
        if (isNext && !CTutorialManager::singleton().isInTutorial())
            if (IEffect* finger = IEffect::createFromID(kEffectFinger, place))
                finger->setPosition(finger->getPosition() + Vec2{24, 44}); // its name can be read
        if (Node* light = map->ui.reader.FindController("m_pPanelPointLight_" + number))
            light->setVisible(PVEManager::Section{m_chapter, section} < open);
    }
}

void PVEMainUI::scrollTo(const Node& stage) // as far to the middle as the map allows
{
    auto* view = ui.find(Name<ScrollView>("m_pListview"));
    if (!view) return;
    const float height = view->getContentSize().h, room = view->getInner().getContentSize().h - height;
    if (room <= 0) return;
    // Positions count from the bottom, the percentage from the top. With a page of 1000, a map of
    // 1600 and a stage at 800, room is 600 and below is 300, which gives 50 percent. A stage at
    // 100 is clamped to 0 and gives 100, the bottom.
    const float below = std::clamp(stage.getPosition().y - height / 2, 0.f, room);
    view->scrollToPercentY(100 - below * 100 / room);
}

void PVEMainUI::refreshBar()
{
    ui.text("m_pTextMedalNum", own, FormateNumber(stages().getMedalNum()));
    showBadge(ui, "m_pTextMedalTip", PveShopManager::singleton().getTipNum());
    const auto& rewards = Pve_daily_rewardXml::singleton();
    const int stage = stages().getDailyRewardStage();
    const auto* next = rewards.getCellByKey(stage + 1);
    // The goal shown is that of the next reward stage; at the top stage, where none follows, it
    // stays that of the stage reached.
    if (const auto* row = next ? next : rewards.getCellByKey(stage))
        ui.text("m_pTextBox", own, stages().getStarTotal(), row->MinStar);
    ui.show("m_pImgBoxTip", stages().getDailyRewardState() == PVEManager::Reward::Ready);
}

void PVEMainUI::getWidgetAsync(const std::string& name, const std::function<void(Widget*)>& found)
{
    // A name without the prefix gets an index just past the end, so it takes the same way to the
    // base class as a number too large.
    const size_t index = name.starts_with("Lev_") ? size_t(std::atoi(name.c_str() + 4)) : m_points.size();
    if (index >= m_points.size()) return UniqueDialog::getWidgetAsync(name, found);
    found(m_points[index]->ui.find(Name<Widget>("m_pPanelClick")));
}
