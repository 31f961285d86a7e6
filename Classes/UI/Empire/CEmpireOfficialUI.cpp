#include "UI/Empire/CEmpireOfficialUI.h"

#include "Base/DateTime.h"
#include "Logic/CUserManager.h"
#include "Logic/Dominion/CDominionMemberManager.h"
#include "Logic/EffectSum.h"
#include "Logic/Empire/CEmpireBattleManager.h"
#include "Logic/League/LeagueDataManager.h"
#include "Logic/PlayerUser.h"
#include "UI/Dominion/CDominionLeagueMemberUI.h"
#include "UI/Empire/EmpireRewardUI.h"
#include "UI/Foundation/Follow.h"
#include "UI/Foundation/Growth/EffectLineCell.h"
#include "UI/Foundation/MessageBox/CMessageBoxMgr.h"
#include "UI/Foundation/ScreenOpeners.h"
#include "UI/Foundation/Tips/CSystemTip.h"
#include "UI/Foundation/WhileThere.h"
#include "UI/League/LeagueTexts.h"
#include "UI/Map/Servers/CServerMapBanner.h"

using Posts = CDominionMemberManager;

static std::vector<DominionPlace> postsOfKind(int kind)
{
    std::vector<DominionPlace> posts;
    if (const auto* places = CDominionPlaceConfig::singleton().getPlaceInfoMap(Posts::kingsCity()))
        for (const auto& [id, place] : *places)
            if (place.PlaceType == kind) posts.push_back(place);
    return posts;
}

static int64_t secondsToWait(const DominionPlace& place)
{
    return posts().getCoolTimeByPlace(Posts::kingsCity(), place) - SSTimer::getServerTime();
}

// In rows of four
template <class Row, class Last>
static void addRows(List& list, const std::vector<DominionPlace>& posts, Last last)
{
    constexpr size_t kPerRow = 4;
    for (size_t i = 0; i < posts.size(); i += kPerRow)
        list.add<Row>(
            std::vector(
                posts.begin() + ptrdiff_t(i), posts.begin() + ptrdiff_t(std::min(posts.size(), i + kPerRow))),
            last);
}

// Posts

namespace {
struct PostControls { // an office has its own, and so has a post of shame
    const char *held, *free, *name, *holder, *head, *heldIcon, *freeIcon;
};
struct PostTexts {
    const char *holder, *nobody;
    const char* free = nullptr; // when the post will be
};
} // namespace
static constexpr PostControls kOffice = {"m_pPanelOfficeYes", "m_pPanelOfficeNo", "m_pTextOfficeName",
                                         "m_pTextPlayerName", "m_pImageHeroicon", "m_pImgOfficeType2",
                                         "m_pImgOfficeType"};
static constexpr PostControls kShame = {"m_pPanelSlaveYes",  "m_pPanelSlaveNo", "m_pTextSlaveName",
                                        "m_pTextSlaveOwner", "m_pImgSlaveHead", "m_pImgSlaveType2",
                                        "m_pImgSlaveType"};

static constexpr char kFree[] = "official_time_format";

static void showPost(Controls& ui, const DominionPlace& place, PostTexts office, PostTexts shame)
{
    const bool isShame = place.PlaceType == Posts::Slave;
    const PostControls& names = isShame ? kShame : kOffice;
    const PostTexts& texts = isShame ? shame : office;
    const auto holder = posts().getHolder(Posts::kingsCity(), place);
    const bool isHeld = holder.playerId;
    ui.show("m_pPanelOffice", !isShame);
    ui.show("m_pPanelSlave", isShame);
    ui.show(names.held, isHeld);
    ui.show(names.free, !isHeld);
    ui.text(names.name, own, tr(place.TID));
    ui.image(isHeld ? names.heldIcon : names.freeIcon, place.Icon);
    if (isHeld) showHead(ui, names.head, holder.headId);
    const int64_t wait = isHeld || !texts.free ? 0 : secondsToWait(place);
    if (wait > 0)
        ui.countdown(names.holder, texts.free, wait, [&ui, name = names.holder, texts] {
            ui.text(name, texts.nobody);
        });
    else
        ui.text(names.holder, isHeld ? texts.holder : texts.nobody, holder.name);
}

template <class Cell, class... Last>
static void fillSlots(Controls& ui, const std::vector<DominionPlace>& places, Last... last)
{
    for (size_t i = 0; i < places.size(); ++i) {
        Node* slot = ui.find(Name<>(numbered("m_pLayer%d", int(i) + 1)));
        auto cell = slot ? makeCell<Cell>() : Ref<Cell>();
        if (!cell) continue;
        cell->show(places[i], last...);
        slot->addChild(cell);
    }
}

void CEmpireOfficialPlaceCell::show(const DominionPlace& place)
{
    showPost(
        ui, place, {"ui_empire_official_playername_2", "ui_empire_official_no_2", kFree},
        {"ui_empire_slave_playername_2", "ui_empire_slave_no_2", kFree});
    ui.click("m_pPanelClick", [id = place.PlaceID] { showUniqueDialog<EmpireOfficialSet>({id, 0}); });
}

void CEmpireOfficialPlaceCellList::show(const std::vector<DominionPlace>& places, PlaceType type)
{
    fillSlots<CEmpireOfficialPlaceCell>(ui, places);
    const Node *first = ui.find(Name<>("m_pLayer1")), *second = ui.find(Name<>("m_pLayer2"));
    if (type != Three || places.size() < Three || !first || !second)
        return; // fewer begin where the others do
    const Vec2 half{(second->getPosition().x - first->getPosition().x) / 2, 0};
    for (int i = 1; i <= Three; ++i)
        if (Node* slot = ui.find(Name<>(numbered("m_pLayer%d", i))))
            slot->setPosition(slot->getPosition() + half);
}

void EmpireSlaveCell::show(const DominionPlace& place, uint64_t player)
{
    showPost(ui, place, {}, {"ui_empire_slave_playername", "ui_empire_slave_no", kFree});
    ui.click("m_pPanelClick", [id = place.PlaceID, player] {
        showUniqueDialog<EmpireOfficialSet>({id, player});
    });
}

void EmpireSlaveCellList::show(const std::vector<DominionPlace>& places, uint64_t player)
{
    fillSlots<EmpireSlaveCell>(ui, places, player);
}

// The court

static void tellWait(int64_t seconds, const char* screen)
{
    if (seconds > 0) return CSystemTip::showTid("serverlist_cname_money_3", (seconds + 59) / 60);
    ScreenClasses::openOrTell(screen);
}

void CEmpireOfficialUI::bindController()
{
    ui.localise(
        "m_pTextTitle", "m_pTextKing", "m_pTextKingNo", "m_pPanelReward", "m_pEditKingName",
        "m_pEditKingFlag");
    ui.click("m_pPanelReward", [] { showUniqueDialog<EmpireRewardUI>(); });
    ui.click("m_pEditKingName", [] {
        tellWait(CUserManager::singleton().getCanSetNameTime(), "CServerMapChangeCountryName");
    });
    ui.click("m_pEditKingFlag", [] {
        const int64_t wait = CUserManager::singleton().getCanSetBannerTime();
        if (wait > 0) return tellWait(wait, "");
        showUniqueDialog<CServerMapBanner>(GetMainPlayer()->getServerId());
    });
    listen(posts().placesChanged, [this](int dominion) {
        if (dominion == Posts::kingsCity()) showInfo();
    });
}

void CEmpireOfficialUI::showInfo()
{
    using Row = CEmpireOfficialPlaceCellList;
    m_rows.clear();
    ui.text("m_pTextKingPos", own, GetMainPlayer()->getServerId()); // also while he looks at another one
    auto officials = postsOfKind(Posts::Official);
    if (officials.empty()) return;
    updateKingInfo(officials.front());
    officials.erase(officials.begin());
    const auto highest = officials.begin() + std::min<ptrdiff_t>(Row::Three, ptrdiff_t(officials.size()));
    m_rows.add<CEmpireOfficialPlaceCellLine>("ui_empire_official_tip1");
    m_rows.add<Row>(std::vector(officials.begin(), highest), Row::Three);
    addRows<Row>(m_rows, {highest, officials.end()}, Row::Four);
    m_rows.add<CEmpireOfficialPlaceCellLine>("ui_empire_official_slave_title");
    addRows<Row>(m_rows, postsOfKind(Posts::Slave), Row::Four);
}

void CEmpireOfficialUI::updateKingInfo(const DominionPlace& place)
{
    const auto king = posts().getHolder(Posts::kingsCity(), place);
    const bool isSelf = GetMainPlayer()->isSelf(king.playerId);
    ui.show("m_pPanelKingYes", king.playerId);
    ui.show("m_pPanelKingNo", !king.playerId);
    ui.show("m_pEditKingName", isSelf);
    ui.show("m_pEditKingFlag", isSelf);
    ui.text("m_pTextKingName", own, king.name);
    if (king.playerId) showHead(ui, "m_pImgKing", king.headId);
    ui.click("m_pPanelKingClick", [id = place.PlaceID] { showUniqueDialog<EmpireOfficialSet>({id, 0}); });
}

// Slaves

void CEmpireSlaveUI::bindController()
{
    ui.localise("m_pTextTitle", "m_pTextSlaveSetTip1");
    listen(posts().placesChanged, [this](int dominion) {
        if (dominion == Posts::kingsCity()) showInfo();
    });
}

void CEmpireSlaveUI::initData(const uint64_t&)
{
    showInfo();
}

void CEmpireSlaveUI::showInfo()
{
    m_rows.clear();
    addRows<EmpireSlaveCellList>(m_rows, postsOfKind(Posts::Slave), data);
}

// One post

void EmpireOfficialSetCell::show(const EffectSum::Line& line, int row)
{
    ui.show("m_pImage_bg", row % 2);
    ui.text("m_pTextTip", own, line.name);
    ui.text("m_pTextValue", own, line.value);
}

void EmpireOfficialSet::bindController()
{
    ui.localise("m_pTextSlaveSetTip1");
    ui.click("m_pBtnOk", [this] { onOkButtonClicked(); });
    listen("POST_GIVEN", [this] { closeUI(); });
}

void EmpireOfficialSet::initData(const SEmpirePost&)
{
    follow(*this, [this] { refresh(); });
}

void EmpireOfficialSet::refresh()
{
    const int throne = Posts::kingsCity();
    const auto* place = CDominionPlaceConfig::singleton().getPlaceInfo(throne, data.place);
    if (!place) return closeUI();
    const auto holder = posts().getHolder(throne, *place);
    const bool isSlave = place->PlaceType == Posts::Slave,
               isHeld = holder.playerId && (isSlave || leagues().isOwnedDominion(throne)),
               may = posts().mayGivePosts(throne), fights = CEmpireBattleManager::singleton().isFighting();
    ui.text("m_pTextEmpireAuthorityTitle", own, tr(place->TID));
    showPost(
        ui, *place, {"ui_empire_official_playername", "ui_empire_official_no"},
        {"ui_empire_slave_playername", "ui_empire_slave_no"});
    EffectSum effects;
    effects.addAll(place->EffectID);
    refill<EmpireOfficialSetCell>(m_effects, effects.lines());
    const bool needsPlayer = isSlave && !data.slave; // he is chosen on the map or in the chat
    ui.show("m_pTextSlaveSetTip1", needsPlayer);
    ui.show("m_pBtnOk", !needsPlayer);
    m_action = !may || fights ? Action::None : isHeld ? Action::Dismiss : Action::Appoint;
    if (Button* button = ui.find(Name<Button>("m_pBtnOk")))
        button->setPictures(
            m_action == Action::Dismiss ? "theme/button_red" : "theme/button_green", {},
            "theme/button_disabled");
    ui.allow("m_pBtnOk", m_action != Action::None);
    ui.text(
        "m_pBtnOk",
        isHeld    ? may ? fights ? "ui_empire_authority_btn_title6" : "ui_empire_authority_btn_title4"
                        : "ui_empire_authority_btn_title5"
            : may ? fights ? "ui_empire_authority_btn_title3" : "ui_empire_authority_btn_title1"
                  : "ui_empire_authority_btn_title2");
}

void EmpireOfficialSet::onOkButtonClicked()
{
    const int throne = Posts::kingsCity();
    const auto* place = CDominionPlaceConfig::singleton().getPlaceInfo(throne, data.place);
    if (!place || m_action == Action::None) return;
    const bool isSlave = place->PlaceType == Posts::Slave;
    const auto holder = posts().getHolder(throne, *place);
    if (m_action == Action::Appoint) {
        if (const int64_t wait = secondsToWait(*place); wait > 0) {
            CMessageBoxMgr::singleton().showTip({"ui_empire_office_time_tip", FormatTimeString(wait, 3)});
            return;
        }
        if (!isSlave) return void(showUniqueDialog<CDominionLeagueMemberUI>({throne, data.place}));
        posts().setSlave(data.place, data.slave);
        return closeUI();
    }
    if (isSlave) {
        posts().setSlave(data.place, 0);
        return closeUI();
    }
    CMessageBoxMgr::singleton().showConfirm(
        {.text = {"msg_placeget_clean", holder.name, tr(place->TID)},
         .stands = unchanged([throne, place = *place] { return posts().getHolder(throne, place).playerId; }),
         .buttonText = "ui_msg_btn_confirm"},
        [throne, player = holder.playerId] {
            posts().dismissPlayer(throne, player);
            if (auto* screen = _getDialog()) screen->closeUI();
        });
}

static const Opener s_court([](ScreenOpeners& open) {
    const auto show = [](uint64_t slave) {
        if (slave)
            showUniqueDialog<CEmpireSlaveUI>(slave);
        else
            showUniqueDialog<CEmpireOfficialUI>();
    };
    open.listen(posts().kingsCityCame, whileThere(show));
    open.listen(posts().slaveRefused, [] { CMessageBoxMgr::singleton().showTip("slave_can_not_set_tip"); });
});
