// The server is slow, and the player doesn't wait for it: what he has asked for disturbs nothing that he does meanwhile.
#include "Base/LeftOut.h"
#include "Engine/App/View.h"
#include "Engine/Widgets/TextField.h"
#include "LocalServer/Lord/Bag.h"
#include "Logic/Bag/Gains.h"
#include "Logic/CUserManager.h"
#include "Logic/Dominion/CDominionMemberManager.h"
#include "Logic/League/LeagueDataManager.h"
#include "Net/MessageSubject.h"
#include "Net/Taps.h"
#include "Protocol/Account/ExtraAttributeMsg.h"
#include "Protocol/Events/CycleActionMsg.h"
#include "Tests/UI/Gallery.h"
#include "Tests/UI/Probe.h"
#include "Tests/UI/Samples/LeagueSamples.h"
#include "Tests/UI/Samples/Samples.h"
#include "UI/Chat/ChatBubbleSelectUI.h"
#include "UI/Chat/ChatMainUI.h"
#include "UI/Child/ChildBringUpUI.h"
#include "UI/Foundation/Help/CHelpUI.h"
#include "UI/Foundation/Layouts/LayoutParts.h"
#include "UI/Foundation/MessageBox/CMessageBoxConfirm.h"
#include "UI/Foundation/Rewards/NewRewardEffect.h"
#include "UI/Foundation/Rewards/RewardEffect.h"
#include "UI/Foundation/ScreenOpeners.h"
#include "UI/Foundation/UIManager.h"
#include "UI/Hero/HeroDetailUI.h"
#include "UI/Hero/HeroUpgreadItemUI.h"
#include "UI/League/CLeagueDonateUI.h"
#include "UI/League/CLeagueGiftUI.h"
#include "UI/League/CLeagueTechUI.h"
#include "UI/League/LeagueMemberUI.h"
#include "UI/Lord/CRoleOther.h"
#include "UI/Map/KingdomMapView.h"
#include "UI/Map/MapWays.h"
#include "UI/Task/AchievementUI.h"
#include "UI/Task/TaskUI.h"
#include "UI/Wife/WifeMainViewUI.h"
#include "UI/Wife/WifeSendGiftUI.h"

namespace {
void touch()
{
    UIManager::singleton().touched();
}

const struct {
    const char* name;
    void (*act)();
    bool opens;
} kMeanwhile[] = {
    {"he waits", [] {}, true},
    {"he taps again", touch, true},
    {"something opens by itself", [] { showUniqueDialog<CHelpUI>(); }, true},
    {"he has closed what opened by itself",
     [] {
         auto* news = showUniqueDialog<CHelpUI>();
         touch();
         news->closeDirectly();
     },
     true},
    {"he opens the chat",
     [] {
         touch();
         showUniqueDialog<ChatMainUI>();
     },
     false},
    {"he goes home",
     [] {
         touch();
         leaveMap();
     },
     false},
};

class SlowServer : public ScreenTest {
protected:
    SlowServer()
    {
        enterSample();
        ScreenOpeners::singleton();
        map.show();
        run(1);
    }
    ~SlowServer() override { map.close(); }
    KingdomMapView& map = KingdomMapView::singleton();
};

class LateAnswer : public ScreenTest, public testing::WithParamInterface<Sample> {
protected:
    static void addButtons(Node& node, std::vector<Ref<Widget>>& buttons)
    {
        if (!node.isVisible()) return;
        auto* widget = dynamic_cast<Widget*>(&node);
        const bool isButton = widget && widget->getClickFunction() && widget->isEnabled() &&
            widget->isTouchEnabled() && !dynamic_cast<TextField*>(widget);
        if (isButton) buttons.emplace_back(widget);
        for (const auto& child : node.getChildren())
            addButtons(*child, buttons);
    }
    static void closeAll()
    {
        for (IUniqueDialog* screen : UIManager::singleton().getOpenScreens())
            screen->closeDirectly();
        if (auto* box = question()) box->closeDirectly();
    }
    static CMessageBoxConfirm* question()
    {
        auto* box = dynamic_cast<CMessageBoxConfirm*>(CUIDialogManager::getUIByName("messagebox_ok"));
        return box && box->isOpen() ? box : nullptr;
    }
    // False: there are no more buttons.
    bool tap(size_t number, std::string& name)
    {
        const Ref<Node> screen(GetParam().open());
        if (!screen) return false;
        run(1);
        std::vector<Ref<Widget>> buttons;
        addButtons(*screen, buttons);
        if (number >= buttons.size()) return false;
        name = buttons[number]->getName();
        server.sent();
        server.delayMs = 3000;
        buttons[number]->click();
        if (auto* box = question()) Probe(box).click("m_pButtonConfirm");
        return true;
    }
    void write()
    {
        closeAll();
        touch();
        m_chat = showUniqueDialog<ChatMainUI>();
        run(1);
        m_field = m_chat->ui.find(Name<TextField>("m_pTextField_3"));
        m_field->openKeyboard();
        ASSERT_TRUE(m_field->hasKeyboard());
    }
    ChatMainUI* m_chat = nullptr;
    TextField* m_field = nullptr;
};
} // namespace

TEST_F(SlowServer, ShowsAPlayerOnlyToWhoIsWhereHeAsked)
{
    for (const auto& meanwhile : kMeanwhile) {
        enterMap();
        run(1);
        server.delayMs = 3000;
        for (const uint64_t player : {1004, 1005}) // the second answer disturbs no more than the first
            Taps::singleton().during([=] { CUserManager::singleton().requestPlayerInfo(player, 0); });
        run(1);
        meanwhile.act();
        run(4);
        EXPECT_EQ(bool(CRoleOther::_getDialog()), meanwhile.opens) << meanwhile.name;
        UIManager::singleton().closeAllAutoCloseDialog();
    }
}

TEST_F(SlowServer, AnswersAButtonOfARingThatFoldsUp)
{
    tModelPopMenuInfo player;
    player.click = [] { CUserManager::singleton().requestPlayerInfo(1004, 0); };
    map.openMenu({.buttons = {player}, .tile = map.getCenterPos()});
    run(1);
    server.delayMs = 3000;
    const Widget* button = map.findForGuide("menu_0");
    ASSERT_TRUE(button);
    dynamic_cast<Widget&>(*button->findByName("button")).click();
    run(4);
    EXPECT_TRUE(CRoleOther::_getDialog());
}

TEST_F(SlowServer, MovesNoMapBelowHisFinger)
{
    server.delayMs = 9000;
    Taps::singleton().during([] { CDominionMemberManager::singleton().requestHolyPlacePos(); });
    const Vec2 before = map.getCenterPos();
    touch();
    CDominionMemberManager::singleton().holyPlaceFound({before.x + 20, before.y});
    EXPECT_LT(map.getCenterPos().distance(before), 1);
}

void tapThatAsks()
{
    touch();
    Taps::singleton().during(
        [] { MessageSubject::singleton().send(CMSG_QUERY_CYCLE_ACTION{.activityId = 601}); });
}

TEST_F(SlowServer, WhatHeGetsWaitsInAWindowOnlyForWhoWaits)
{
    const struct {
        const char* name;
        std::function<void()> act;
        bool isWindow;
    } cases[] = {
        {"he waits", [] {}, true},
        {"he asks for more", tapThatAsks, true},
        {"he touches what he sees", touch, true},
        {"he opens a screen that asks, too",
         [] {
             tapThatAsks();
             showUniqueDialog<CHelpUI>();
         },
         false},
        {"he turns to a page that asks, too",
         [] {
             tapThatAsks();
             Probe(TaskUI::_getDialog()).click("m_pButton_2");
         },
         false},
        {"he has put the phone down", [this] { touch(), run(9); }, true},
    };
    const Ref<TaskUI> tasks(showUniqueDialog<TaskUI>(TaskUI::kQuests));
    for (const auto& meanwhile : cases) {
        SCOPED_TRACE(meanwhile.name);
        int flown = 0;
        const auto flight =
            RewardEffect::singleton().shown.connect([&](const RewardInfo&, Node&) { ++flown; });
        tapThatAsks();
        meanwhile.act();
        tellGains(GainList{{10001, 1}});
        run(1);
        auto* window = NewRewardEffect::_getDialog();
        EXPECT_EQ(window != nullptr, meanwhile.isWindow);
        EXPECT_EQ(flown, !meanwhile.isWindow);
        if (window) window->closeDirectly();
        if (auto* help = CHelpUI::_getDialog()) help->closeDirectly();
        run(3);
    }
}

TEST_F(SlowServer, WhoTapsTwiceGivesTheLeagueOneOfEach)
{
    liveInLeague();
    auto* screen = showUniqueDialog<CLeagueDonateUI>();
    server.delayMs = 3000;
    server.sent();
    for (const char* button : {"m_pButtonNomal_One", "m_pButtonNomal_One", "m_pButtonNomal_Two"})
        Probe(screen).click(button);
    const std::string sent = server.sent();
    for (const std::string gift : {"0", "1"}) {
        const size_t first = sent.find("DONATE_CRIT_NEW_REQUEST " + gift);
        EXPECT_NE(first, sent.npos) << sent;
        EXPECT_EQ(first, sent.rfind("DONATE_CRIT_NEW_REQUEST " + gift)) << sent;
    }
}

TEST_F(SlowServer, ADaysBoxOpensNoWindowOverWhatHeDoesSince)
{
    showUniqueDialog<CLeagueTechUI>();
    server.on<CMSG_LEAGUE_DONATE_REWARD_REQUEST>(
        [this](auto&) { server.push(CMSG_LEAGUE_DONATE_REWARD_RETURN{.rewardMask = 1, .result = 0}); });
    server.delayMs = 1000;
    for (const bool goesOn : {false, true}) {
        touch();
        Taps::singleton().during([] { techs().requestDailyTaskRewardByID(1); });
        run(0.1);
        if (goesOn) touch(), showUniqueDialog<CLeagueDonateUI>(), tapThatAsks();
        run(1);
        auto* window = NewRewardEffect::_getDialog();
        EXPECT_EQ(window != nullptr, !goesOn);
        if (window) window->closeDirectly();
    }
}

TEST_F(SlowServer, LunchOpensNoWindowOverThePageThatHeHasTurnedTo)
{
    const Ref<TaskUI> tasks(showUniqueDialog<TaskUI>(TaskUI::kQuests));
    server.on<CMSG_FIXED_TIME_REQUEST>(
        [this](auto&) { server.push(CMSG_FIXED_TIME_RETURN{.fixedTimeId = 1, .result = 1}); });
    server.delayMs = 1000;
    for (const bool turns : {false, true}) {
        touch();
        Taps::singleton().during(
            [] { MessageSubject::singleton().send(CMSG_FIXED_TIME_REQUEST{.fixedTimeId = 1}); });
        run(0.1);
        if (turns) touch(), Probe(tasks.get()).click("m_pButton_2");
        tapThatAsks();
        run(1);
        auto* window = NewRewardEffect::_getDialog();
        EXPECT_EQ(window != nullptr, !turns);
        if (window) window->closeDirectly();
    }
}

namespace {
template <class Screen>
IUniqueDialog* openScreen()
{
    return showUniqueDialog<Screen>();
}

template <class Cell>
std::map<std::string, float> placesOf(IUniqueDialog* screen, const char* list, const char* name)
{
    std::map<std::string, float> places;
    for (Cell* cell : Probe(screen).cells<Cell>(list))
        if (cell->isShown() && cell->ui.find(Name<>(name)))
            places[Probe(cell).text(name)] = cell->toWorldSpace({}).y;
    return places;
}

template <class Cell>
void clickFirst(IUniqueDialog* screen, const char* list, const char* button)
{
    Probe(Probe(screen).cells<Cell>(list).at(0)).click(button);
}

void letIn()
{
    for (const auto& [id, member] : leagues().getMembers())
        if (member.memberRank == LeagueDataManager::kApplicant) return leagues().handleApplication(id, true);
}

constexpr char kQuests[] = "m_pListViewAll", kDeeds[] = "m_pPanelAchieve", kGifts[] = "m_pPanelList",
               kMembers[] = "m_pListView", kBubbles[] = "m_pListView";
const struct {
    const char* name;
    IUniqueDialog* (*open)();
    void (*act)(IUniqueDialog*);
    std::map<std::string, float> (*places)(IUniqueDialog*);
    bool closesUp; // when he has rested
} kAnswered[] = {
    {"a task", openScreen<TaskUI>,
     [](auto* screen) { clickFirst<TaskCell>(screen, kQuests, "m_pButtonAchieved"); },
     [](auto* screen) { return placesOf<TaskCell>(screen, kQuests, "m_pTextLvtext"); }, true},
    {"a deed", openScreen<AchievementUI>,
     [](auto* screen) { clickFirst<AchieveCell>(screen, kDeeds, "m_pBtnClaim"); },
     [](auto* screen) { return placesOf<AchieveCell>(screen, kDeeds, "m_pIconName"); }, false},
    {"a gift of the league", openScreen<CLeagueGiftUI>,
     [](auto* screen) { clickFirst<CLeagueGiftUICell>(screen, kGifts, "Button_Receive"); },
     [](auto* screen) { return placesOf<CLeagueGiftUICell>(screen, kGifts, "m_pTextTip"); }, true},
    {"an applicant", openScreen<LeagueMemberUI>, [](auto*) { letIn(); },
     [](auto* screen) { return placesOf<LeagueMemberListCell>(screen, kMembers, "m_pTextName"); }, true},
    {"a bubble", openScreen<ChatBubbleSelectUI>,
     [](auto* screen) {
         dynamic_cast<ChatBubbleSelectUI&>(*screen).select(3);
         Probe(screen).click("m_pBtnUse");
     },
     [](auto* screen) { return placesOf<ChatBubbleCell>(screen, kBubbles, "m_pTextTempBubbleName"); }, false},
};
} // namespace

TEST_F(ScreenTest, AnAnswerMovesNoRowBelowHisFinger)
{
    enterSample();
    run(1);
    for (const auto& row : kAnswered) {
        SCOPED_TRACE(row.name);
        auto* screen = row.open();
        run(1);
        const auto before = row.places(screen);
        ASSERT_GT(before.size(), 1u);
        row.act(screen);
        const auto countMoved = [&] {
            const auto now = row.places(screen);
            return std::ranges::count_if(before, [&](const auto& place) {
                const float* y = lookUp(now, place.first);
                return y && std::abs(*y - place.second) > 1;
            });
        };
        for (int i = 0; i < 8; ++i) { // he is at work
            Touch finger(0, {1, 1});
            EventDispatcher::singleton().touchBegan(finger);
            EventDispatcher::singleton().touchEnded(finger);
            run(0.5);
            EXPECT_EQ(countMoved(), 0);
        }
        run(7);
        EXPECT_EQ(countMoved() > 0, row.closesUp);
        screen->closeDirectly();
        run(1);
    }
}

TEST_F(SlowServer, WhatHeHasDoneIsToldOnceWhereverHeIs)
{
    static constexpr int kHero = 3, kPieces = 10403, kBook = 10420, kCake = 10501, kNotes = 10008;
    for (const int item : {kPieces, kBook, kCake, kNotes})
        addItems(server, item, 99);
    run(1);
    const struct {
        const char* name;
        std::function<void()> act;
    } cases[] = {
        {"a gift",
         [] {
             showUniqueDialog<WifeMainViewUI>()->showWife(1);
             Probe(showUniqueDialog<WifeSendGiftUI>(1)).click("m_pBtnItemcheck");
         }},
        {"a star",
         [] {
             auto* page = showUniqueDialog<HeroDetailUI>(kHero);
             page->onLabelChanged(HeroDetailUI::kSkills);
             Probe(page).click("m_pBtnUp");
         }},
        {"a book", [] { Probe(showUniqueDialog<HeroUpgreadItemUI>(kHero)).click("m_pBtnOk"); }},
        {"a lesson",
         [] {
             const uint64_t child = children().getChildCatalogueTabData(ChildDataManager::kBabies).at(0);
             Probe(showUniqueDialog<ChildBringUpUI>(child)).click("m_pButtonTurn1");
         }},
        {"lessons that bring a level",
         [] {
             const uint64_t child = children().getChildCatalogueTabData(ChildDataManager::kBabies).at(0);
             Probe(showUniqueDialog<ChildBringUpUI>(child)).click("m_pButtonTurn10");
         }},
    };
    server.delayMs = 3000;
    const auto& told = UIManager::singleton().getEffectLayer()->getChildren();
    for (const auto& done : cases)
        for (const bool leaves : {true, false}) {
            SCOPED_TRACE(std::string(done.name) + (leaves ? ", he leaves" : ", he stays"));
            done.act();
            if (leaves) UIManager::singleton().closeAllAutoCloseDialog();
            run(3.3);
            EXPECT_EQ(told.size(), leaves);
            UIManager::singleton().closeAllAutoCloseDialog();
            run(4);
        }
}

// He taps a button and writes to his friends.
TEST_P(LateAnswer, DisturbsNobodyWhoWrites)
{
    enterSample();
    server.obey("/event 603 now"); // so that he can't begin the third exam: its clock would run, chat or not
    onValueLeftOut = nullptr;      // what the screens say is the gallery's matter
    showMissingText = showIdAndValues;
    ScreenOpeners::singleton();
    run(1);
    std::string name;
    for (size_t button = 0; tap(button, name); ++button) {
        if (!server.sent().empty()) {
            write();
            const int chat = getForemost();
            run(4);
            EXPECT_EQ(ChatMainUI::_getDialog(), m_chat) << name << " closes the chat";
            EXPECT_TRUE(View::singleton().getTextInput()) << name << " takes the keyboard away";
            EXPECT_EQ(getForemost(), chat)
                << name << " opens " << UIManager::singleton().getOpenScreens().back()->getScreenName();
        }
        closeAll();
        server.delayMs = 0;
        run(1);
        closeAll();
    }
}
INSTANTIATE_TEST_SUITE_P(All, LateAnswer, testing::ValuesIn(Samples::all()), [](const auto& info) {
    std::string name = info.param.name;
    std::ranges::replace(name, ' ', '_');
    return name;
});
