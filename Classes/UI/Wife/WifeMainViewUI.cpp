#include "UI/Wife/WifeMainViewUI.h"

#include "App/AudioManager.h"
#include "App/CSystemEnvironment.h"
#include "Base/DateTime.h"
#include "Config/Xml/Wife.h"
#include "Engine/Core/KeyValueStore.h"
#include "Engine/Core/Random.h"
#include "Engine/Scene/Actions.h"
#include "Engine/Widgets/PageView.h"
#include "Logic/CSpineModel.h"
#include "Logic/Child/ChildDataManager.h"
#include "Logic/Map/NoviceMap.h"
#include "Logic/PlayerUser.h"
#include "Logic/Tutorial/ScriptWords.h"
#include "UI/Foundation/Follow.h"
#include "UI/Foundation/Layouts/KeepShape.h"
#include "UI/Foundation/MessageBox/CMessageBoxMgr.h"
#include "UI/Foundation/Texts/TextStyles.h"
#include "UI/Foundation/Tips/CSystemTip.h"
#include "UI/Map/KingdomMapView.h"
#include "UI/Wife/WifeBathroomUI.h"
#include "UI/Wife/WifeBedroomUI.h"
#include "UI/Wife/WifeClothUI.h"
#include "UI/Wife/WifeDateMainUI.h"
#include "UI/Wife/WifeFavorRewardUI.h"
#include "UI/Wife/WifeFlipCardUI.h"
#include "UI/Wife/WifeGameDinner.h"
#include "UI/Wife/WifeGardenUI.h"
#include "UI/Wife/WifeMemoryMainUI.h"
#include "UI/Wife/WifeQuestUI.h"
#include "UI/Wife/WifeScheduleUI.h"
#include "UI/Wife/WifeSendGiftUI.h"

static constexpr int kMusicHome = 454, kMusicCity = 1, kAside = 300;
static constexpr float kFootHeight = 100; // the room stands on the row of faces
static constexpr Name<PageView> kRow{"PageView_1"};

static bool isArabic()
{
    constexpr int kArabic = 14;
    return CSystemEnvironment::singleton().getCurLanguage() == kArabic;
}

void PageNewWifeCell::show(int wife, bool isShown)
{
    const auto* row = WifeXml::singleton().getHeadByKey(wife);
    const bool isHere = wives().getWifeInfoByID(wife);
    if (!row) return;
    ui.image("m_pimgCreate_Icon", isHere ? row->Head_Icon : row->Head_Icon_Dark);
    ui.gray("m_pimgCreate_Icon", !isHere);
    ui.show("m_pimgCreate_IconLock", !isHere);
    ui.show("m_pPanelShadow", isShown);
    ui.show(
        "m_pImgTip",
        wives().getDailyDialogID(wife) || wives().isShowDateTip(wife) || wives().isGameFree(wife));
}

// Opening and closing

void WifeMainViewUI::bindController()
{
    ui.localise(
        "m_pTextCloth", "m_pTextGift", "m_pTextDate", "m_pTextMemory", "Text_guide2", "Text_guide3",
        "m_pTextChild");
    ui.click("m_pBtnMemory", [] { showUniqueDialog<WifeMemoryMainUI>(); });
    ui.click("m_pBtnLike", [this] { showUniqueDialog<WifeFavorRewardUI>(m_wife); });
    ui.click("m_pBtnSchedule", [this] { showUniqueDialog<WifeScheduleUI>(m_wife); });
    ui.click("m_pBtnCloth", [this] { showUniqueDialog<WifeClothUI>(m_wife); });
    ui.click("m_pBtnGift", [this] { showGuide(false), showUniqueDialog<WifeSendGiftUI>(m_wife); });
    ui.click("m_pBtnDate", [this] { showGuide(false), showUniqueDialog<WifeDateMainUI>(m_wife); });
    ui.click("m_pBtnDialog", [this] { showUniqueDialog<WifeQuestUI>(m_wife); });
    ui.click("m_pBtnChild", [] { ScreenClasses::openOrTell("ChildrenMainUI"); });
    ui.click("m_pBtnPlay", [this] { onClickPlay(); });
    ui.click("m_pPanelFirst", [this] { showGuide(false); });
    listen("FIRST_ENTER_HAREM", [this] { showGuide(true); });
    ui.hide("m_pNodeDialog", "m_pPanelTip", "m_pBtnDialog", "m_pPanelTouchFalse");
    if (Node* question = ui.find(Name<>("m_pBtnDialog"))) // it wants to be seen
        question->runAction(act::repeatForever(act::sequence(
            act::rotateTo(0.1f, -20), act::rotateTo(0.2f, 20), act::rotateTo(0.1f, 0), act::delay(1))));
    listen(wives().favourGained, [this](int wife, int points) {
        if (wife == m_wife && !m_game) showImpressionAdd(ui, points);
    });
    listen(wives().wifeChanged, [this](int wife) {
        if (wife == m_wife) m_restsUntilMs = 0; // she has answered
    });
}

void WifeMainViewUI::initControls()
{
    for (const auto* row : WifeXml::singleton().getDataArr())
        m_wives.push_back(row->ID);
    std::stable_partition(m_wives.begin(), m_wives.end(), [](int id) { return wives().getWifeInfoByID(id); });
    if (PageView* row = ui.find(kRow)) {
        row->setClipping(false); // the others stand beside the one who is shown
        row->setLooping(true);
        for (const int id : m_wives) {
            auto cell = makeCell<PageNewWifeCell>();
            if (!cell) break;
            cell->setClickFunction([this, id](Widget&) { showWife(id); });
            m_cells.push_back(cell.get());
            row->addPage(cell);
        }
        row->setPageFunction([this](PageView& pages) { showWife(m_wives[size_t(pages.getCurrentPage())]); });
    }
    fitToHeight();
    AudioManager::singleton().PlayBackground(kMusicHome);
    if (!m_wives.empty()) showWife(m_wives[0]);
    follow(*this, [this] { refresh(); });
    if (!CGameLogic::singleton().isInTutorial()) raise("EnterHarem");
}

void WifeMainViewUI::fitToHeight()
{
    const float height = getContentSize().h;
    for (const char* name : {"m_pImgBg1", "image_bg"})
        reachTop(ui.find(Name<ImageView>(name)), height + kFootHeight);
    constexpr float kTallest = 600, kAround = 620; // what stands above and below her
    const Node* she = ui.find(Name<>("m_pNodeWife"));
    const float scale = std::clamp((height - kAround) / kTallest, 0.5f, 1.f); // smaller on a tablet
    if (!she || scale == 1) return;
    const Vec2 feet = she->getPosition();
    for (const char* name : {"m_pNodeWife", "m_pNodeTouch"})
        if (Node* node = ui.find(Name<>(name))) node->setScale(scale);
    for (const char* name :
         {"m_pNodeTouch", "m_pNodeDialog", "m_pBtnDialog", "m_pNodeAddImpress", "m_pNodeAddEffect"})
        if (Node* node = ui.find(Name<>(name)))
            node->setPosition(feet + (node->getPosition() - feet) * scale);
}

static const ScriptAction s_bubble("WifeBubble", [](auto& s) {
    if (auto* screen = WifeMainViewUI::_getDialog()) screen->resetTextTouchDialog(s.text("text"));
});

// The player may turn his card before a step tells him to: then it has nothing to point at.
static const ScriptCondition s_turned("CardTurned", [](auto&) {
    const auto* screen = WifeMainViewUI::_getDialog();
    const auto* cards = screen ? dynamic_cast<const WifeFlipCardByGuideUI*>(screen->getGame()) : nullptr;
    return cards && cards->isHersNext();
});

void WifeMainViewUI::resetTextTouchDialog(const std::string& textId)
{
    if (auto* cards = dynamic_cast<WifeFlipCardByGuideUI*>(m_game.get())) return cards->setTextTip(textId);
    say(ui, textId);
}

// A card of the demonstration, or a wife by her number.
void WifeMainViewUI::getWidgetAsync(const std::string& name, const std::function<void(Widget*)>& found)
{
    if (name == "emptyCard") {
        auto* cards = dynamic_cast<WifeFlipCardByGuideUI*>(m_game.get());
        return found(cards ? cards->getEmptyCard() : nullptr);
    }
    const auto wife = std::ranges::find(m_wives, std::atoi(name.c_str()));
    if (wife == m_wives.end()) return UniqueDialog::getWidgetAsync(name, found);
    const size_t page = size_t(wife - m_wives.begin());
    if (PageView* row = ui.find(kRow)) row->scrollToPage(int(page));
    found(page < m_cells.size() ? m_cells[page] : nullptr);
}

void WifeMainViewUI::onClose()
{
    const bool isOnMap = KingdomMapView::singleton().isOpen(); // a task can lead here from there, too
    AudioManager::singleton().PlayBackground(isOnMap ? NoviceMap::getMusic() : kMusicCity);
}

void WifeMainViewUI::onKeyBackImplement()
{
    if (m_game) return m_game->leave();
    closeUI();
}

// Who is shown, and where

void WifeMainViewUI::showWife(int wife)
{
    if (wife == m_wife || m_game) return;
    m_wife = wife;
    showGuide(false);
    ui.hide("m_pNodeDialog");
    refresh();
    playWifeAudio();
    if (PageView* row = ui.find(kRow))
        row->scrollToPage(int(std::ranges::find(m_wives, wife) - m_wives.begin()));
}

void WifeMainViewUI::playWifeAudio() // once she has looked up
{
    unschedule("voice");
    const auto* row = WifeXml::singleton().getHeadByKey(m_wife);
    const int sound = !row ? 0 : isArabic() ? row->Music_other : row->Music_common;
    if (sound && wives().getWifeInfoByID(m_wife))
        scheduleOnce(
            "voice", [sound](float) { AudioManager::singleton().PlayEffect(sound); }, 1);
}

void WifeMainViewUI::showGuide(bool visible)
{
    ui.show("m_pPanelFirst", visible);
    m_isGuided = visible;
    showDots();
    for (const char* other : {"m_pBtnMemory", "m_pBtnLike", "m_pBtnSchedule", "m_pBtnCloth", "m_pBtnChild"})
        ui.gray(other, visible);
}

void WifeMainViewUI::refresh()
{
    for (size_t i = 0; i < m_cells.size(); ++i)
        m_cells[i]->show(m_wives[i], m_wives[i] == m_wife);
    const auto* row = WifeXml::singleton().getHeadByKey(m_wife);
    if (!row) return;
    const auto* known = wives().getWifeInfoByID(m_wife);
    const int exp = wives().getExpOfLevel(m_wife), points = known ? known->impressionValue : 0;
    ui.text("m_pTextName", "family_name", tr(row->Name));
    ui.text("m_pTextLv", "wife_favor_lv_1", wives().getWifeImpressionID(m_wife));
    ui.percent("m_pLoadingBar", points, exp);
    const int loveLevel = wives().getLoveLevel(m_wife);
    ui.text("m_pTextTip", own, loveLevel);
    ui.show("m_pTextTip", known && !m_game && loveLevel > wives().getWifeImpressionID(m_wife));
    if (exp)
        ui.text("m_pTextNum", "family_points", points, exp);
    else
        ui.text("m_pTextNum", "family_points_all");
    ui.show("m_pPanelTip", !known);
    ui.text("m_pTextNotGetTip", row->Get_Des, row->get);
    for (const char* name : {"m_pPanelBtn", "m_pPanelBtnLeft"})
        ui.show(name, known);
    for (const char* name : {"m_pBtnPlay", "m_pPanelBuffBg", "m_pImgNameBg"})
        ui.show(name, known && !m_game);
    const int children = ChildDataManager::singleton().getChildNumByMontherId(m_wife);
    ui.show("m_pBtnChild", children > 0);
    const int mostChildren = ChildDataManager::singleton().getChildNumLimitedByMontherId(m_wife);
    ui.text("m_pTextChildNum", own, std::to_string(children) + '/' + std::to_string(mostChildren));
    ui.show("m_pImgDateRed", wives().isShowDateTip(m_wife));
    showDots();
    ui.show("m_pBtnDialog", known && !m_game && wives().getDailyDialogID(m_wife));
    ui.show("m_pImgGameRed", wives().isGameFree(m_wife));
    updateFigure(known);
    if (!m_game) updateRoom(); // they play where they have begun
}

void WifeMainViewUI::showDots() // of the buttons that a guide makes grey
{
    ui.show("m_pImgChildTip", !m_isGuided && ChildDataManager::singleton().getChildrenAllTipCount() > 0);
    ui.show("m_pImgFavorRed", !m_isGuided && wives().hasDailyAward(m_wife));
    ui.show("m_pImgAchieveTip", !m_isGuided && wives().getWifeAchieveState());
}

static bool isLesson() // in cards
{
    constexpr int kCardScene = 5;
    return CGameLogic::singleton().isInTutorial() && wives().getWifeDemoScene() == kCardScene;
}

static int placeOf(int wife) // for a lesson she comes to where the cards are
{
    return isLesson() ? WifeDataManager::kLibrary : wives().getPlaceNow(wife);
}

void WifeMainViewUI::updateRoom()
{
    const int time = wives().getTimeOfDay(), place = placeOf(m_wife);
    ui.image("m_pImgBg1", numbered("family/sky_%d", time));
    const auto* game = Wife_gameXml::singleton().getHeadByKey(place);
    if (!game) return;
    ui.image("image_bg", game->Background);
    if (Node* room = ui.find(Name<>("image_bg"))) // the light of the hour
        room->setColor(
            time == WifeDataManager::kEvening       ? Color{190, 176, 224, 255}
                : time == WifeDataManager::kMorning ? Color{255, 240, 232, 255}
                                                    : Color{255, 255, 255, 255});
    ui.image("m_pImgPlay", game->Game_icon);
    ui.text("m_pTextPlay", "family_play", tr(game->Game_Name));
    const auto* hour = Wife_scheduleXml::singleton().getCellByKey(m_wife, time);
    if (!hour) return;
    ui.image("m_pImgTime", hour->Time_icon);
    ui.text("m_pTextWifeTitle", "family_where", tr(game->Background_Name), tr(hour->Time_Name));
}

void WifeMainViewUI::updateFigure(bool isHere)
{
    Node* holder = ui.find(Name<>("m_pNodeWife"));
    const std::pair shown{m_wife, isHere ? wives().getSuitIDByWifeID(m_wife) : 0};
    if (!holder || std::exchange(m_figure, shown) == shown) return;
    updateTouchPart(isHere);
    holder->removeAllChildren();
    const auto* row = WifeXml::singleton().getHeadByKey(m_wife);
    if (!row->Spine.empty() && !row->Spine_atlas.empty()) // she has one for all her dresses
        if (auto model = CSpineModel::createModel(row->Spine[0], row->Spine_atlas[0]))
            return holder->addChild(model);
    const auto figure = makeFigure(pictureInSuit(row->Wife_Body, shown.second), 600);
    if (!isHere) figure->setColor({40, 26, 50, 255}); // a shadow behind the curtain
    holder->addChild(figure);
}

// Greeting

void WifeMainViewUI::updateTouchPart(bool isHere)
{
    Node* holder = ui.find(Name<>("m_pNodeTouch"));
    if (!holder) return;
    holder->removeAllChildren();
    const auto* row = WifeXml::singleton().getHeadByKey(m_wife);
    Node* zones = isHere && !row->Touch_place.empty() ? m_zones.Read(row->Touch_place) : nullptr;
    if (!zones) return;
    static constexpr const char* kPlaces[] = {"m_pBtnHead",  "m_pBtnHand",    "m_pBtnHand_0",
                                              "m_pBtnChest", "m_pBtnLegLeft", "m_pBtnLegRight"};
    for (int i = 0; i < int(std::size(kPlaces)); ++i)
        if (Widget* zone = m_zones.FindWidget(kPlaces[i]))
            zone->setTouchFunction([this, i](Widget&, TouchKind touch) {
                if (touch == TouchKind::Began) showTouchDialog(WifeDataManager::Touch(i + 1));
            });
    holder->addChild(zones);
}

void WifeMainViewUI::showTouchDialog(WifeDataManager::Touch place)
{
    constexpr int64_t kRestMs = 1000;
    const int64_t now = SSTimer::getTimeCountMS();
    const auto* row = Wife_touchXml::singleton().getCellByKey(m_wife, place);
    if (now < m_restsUntilMs || !row || row->Dialogue_ID.empty()) return;
    const int id = row->Dialogue_ID[size_t(randomInt(0, int(row->Dialogue_ID.size()) - 1))];
    const auto* line = Wife_touch_dialogueXml::singleton().getCellByKey(id);
    if (!line) return;
    m_restsUntilMs = now + kRestMs;
    const auto& voices = isArabic() ? line->Sound_Arabic : line->Sound;
    if (!voices.empty())
        AudioManager::singleton().PlayEffect(voices[size_t(randomInt(0, int(voices.size()) - 1))]);
    resetTextTouchDialog(line->Dialogue);
    if (Node* holder = ui.find(Name<>("m_pNodeWife")); holder && !holder->getChildren().empty()) {
        Node& figure = *holder->getChildren()[0];
        figure.stopActionByTag(place);
        auto nod = place == WifeDataManager::kHead
            ? act::sequence(act::rotateTo(0.12f, -4), act::rotateTo(0.2f, 4), act::rotateTo(0.12f, 0))
            : act::jumpTo(0.35f, {0, 0}, 26, 1);
        nod->setTag(place);
        figure.runAction(nod);
    }
    if (wives().canEarnByTouch(m_wife)) wives().requestTouch(m_wife, place);
}

// Playing

void WifeMainViewUI::onClickPlay()
{
    showGuide(false);
    if (isLesson()) return playGame(); // it costs nobody a game
    if (wives().getPlayGameLock()) {
        CMessageBoxMgr::singleton().showTip(
            {"wife_time_error", FormatTimeString(wives().getNextRefreshTime(), 4)});
        return;
    }
    const auto* game = Wife_gameXml::singleton().getHeadByKey(wives().getPlaceNow(m_wife));
    if (!game) return payToPlay();
    if (!wives().isGameOpen(m_wife)) {
        CMessageBoxMgr::singleton().showTip(
            {"family_love_later", tr(game->Game_Name), wives().getLoveLevel(m_wife)});
        return;
    }
    tell(numbered("wifeRules%d", game->Id), game->Game_rule, "wife_game_start", &WifeMainViewUI::payToPlay);
}

void WifeMainViewUI::payToPlay()
{
    const int gold = wives().getPlayGameGoldNum(m_wife);
    if (!gold) return requestPlay();
    const auto* game = Wife_gameXml::singleton().getHeadByKey(wives().getPlaceNow(m_wife));
    if (!game) return;
    CMessageBoxMgr::singleton().showConfirm(
        {.text = {game->Times_Tip.c_str(), gold},
         .stands = [wife = m_wife, price = unchanged([wife = m_wife] {
                                       return std::pair(
                                           wives().getPlayGameGoldNum(wife), wives().getPlaceNow(wife));
                                   })] { return _getDialog() && _getDialog()->m_wife == wife && price(); },
         .buttonText = "build_gold_up_btn",
         .cost = gold,
         .checkGold = true},
        [] { _getDialog()->requestPlay(); });
}

void WifeMainViewUI::tell(
    const char* what, FilledText text, const char* button, void (WifeMainViewUI::*next)())
{
    const std::string key = std::string(what) + '-' + std::to_string(GetMainPlayer()->getQoxID());
    const auto goOn = [next] { (_getDialog()->*next)(); };
    if (!KeyValueStore::singleton().getBool(key, true)) return goOn();
    CMessageBoxMgr::singleton().showConfirm(
        {.text = std::move(text),
         .stands = whileOpen<WifeMainViewUI>(),
         .buttonText = button,
         .noRemindBox = true},
        [key, goOn](eMessageBoxEvent event) {
            if (event == kBoxConfirmedForGood) KeyValueStore::singleton().setBool(key, false);
            if (event == kBoxConfirmed || event == kBoxConfirmedForGood) goOn();
        });
}

void WifeMainViewUI::requestPlay()
{
    const auto& children = ChildDataManager::singleton();
    const int limit = children.getChildNumLimitedByMontherId(m_wife);
    const auto* row = WifeXml::singleton().getHeadByKey(m_wife);
    if (!row || !limit || children.getChildNumByMontherId(m_wife) < limit) return askToPlay();
    tell(
        "wifeChildTip", {"posterity_harem_tips", tr(row->Name)}, "ui_msg_quit_btn",
        &WifeMainViewUI::askToPlay);
}

void WifeMainViewUI::askToPlay()
{
    if (!m_game) wives().requestPlay(m_wife);
}

static Ref<SmallGame> gameAt(int place)
{
    switch (place) {
    case WifeDataManager::kParlour: return makeCell<WifeBedroomUI>();
    case WifeDataManager::kDiningRoom: return makeCell<WifeGameDinner>();
    case WifeDataManager::kGarden: return makeCell<WifeGardenUI>();
    case WifeDataManager::kLibrary:
        if (isLesson()) return makeCell<WifeFlipCardByGuideUI>();
        return makeCell<WifeFlipCardUI>();
    default: return makeCell<WifeBathroomUI>();
    }
}

bool WifeMainViewUI::play(int wife)
{
    if (m_game) return false;
    showWife(wife); // the player may have turned to another one meanwhile
    playGame();
    return m_game.get();
}

void WifeMainViewUI::playGame()
{
    Node* holder = m_game ? nullptr : ui.find(Name<>("m_pPlanePlayGame"));
    const Ref<SmallGame> game = gameAt(placeOf(m_wife));
    if (!holder || !game) return;
    game->setContentSize(holder->getContentSize());
    holder->addChild(game);
    m_game = game;
    listen(game->closed, [this] {
        const Ref<SmallGame> played = m_game;
        if (!played) return;
        played->removeFromParent();
        if (const int favour = played->getReward().favour; favour > 0) showImpressionAdd(ui, favour);
        showGameGifts(*played);
        callAfterReward(*this, *played, [this] {
            m_game = {};
            setVisibleButton(true);
            refresh();
        });
    });
    setVisibleButton(false);
    game->start(m_wife);
}

void WifeMainViewUI::setVisibleButton(bool visible)
{
    constexpr float kSlideSec = 0.2f;
    const auto slide = [&](const char* name, Vec2 way) {
        if (Node* panel = ui.find(Name<>(name)))
            panel->runAction(act::moveBy(kSlideSec, way * (visible ? -1.f : 1.f)));
    };
    ui.show("m_pPanelTouchFalse", true); // nobody aims at what moves
    scheduleOnce(
        "slide", [this](float) { ui.hide("m_pPanelTouchFalse"); }, kSlideSec);
    slide("m_pPanelBtn", {kAside, 0});
    slide("m_pPanelBtnLeft", {-kAside, 0});
    slide("m_pPanelWifeIcon", {0, -kAside});
    for (const char* name : {"m_pImgBg1", "image_bg", "m_pImgShadow", "m_pNodeWife"})
        slide(name, {0, -kFootHeight}); // into its place
    for (const char* name :
         {"m_pBtnClose", "m_pNodeTouch", "m_pBtnPlay", "m_pTextName", "m_pImgNameBg", "m_pPanelBuffBg"})
        ui.show(name, visible);
    ui.show("m_pBtnDialog", visible && wives().getDailyDialogID(m_wife));
}
