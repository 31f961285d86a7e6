/*
 * The family's screen: three tabs of children, a row of heads, and for the chosen child its figure
 * and a page of details. Every change of child runs through switchToChildByChildID(), showTab()
 * and showChild(), in that order; m_last remembers the child last seen on each tab, and m_child is
 * the one that buttons act on. When the manager reports a change, the same path runs again and
 * follows the child to another tab if it has moved. Ending a marriage or an engagement goes
 * through a box that holds only while the child's stage is unchanged.
 */
#include "UI/Child/ChildrenMainUI.h"

#include "Base/DateTime.h"
#include "Config/Buff.h"
#include "Config/Xml/Wife.h"
#include "Engine/Core/Random.h"
#include "Logic/Bag/ItemManager.h"
#include "Logic/Store/CGiftPackManager.h"
#include "Logic/Wife/WifeDataManager.h"
#include "UI/Child/ChangeChildNameUI.h"
#include "UI/Child/ChildBringUpUI.h"
#include "UI/Child/ChildMarriageParts.h"
#include "UI/Child/ChildMarriageProposeUI.h"
#include "UI/Child/ChildMarriageRequestUI.h"
#include "UI/Child/ChildMarriageTaskUI.h"
#include "UI/Child/ChildSpecialTrainUI.h"
#include "UI/Foundation/Figures.h"
#include "UI/Foundation/Follow.h"
#include "UI/Foundation/Lists/ShowWhole.h"
#include "UI/Foundation/MessageBox/CMessageBoxMgr.h"
#include "UI/Foundation/Texts/TextStyles.h"
#include "UI/Foundation/Tips/CSystemTip.h"
#include "UI/Store/CBuyPackageTypeCell.h"

void PageCellChild::show(uint64_t id, bool isShown)
{
    const auto* child = children().getChild(id);
    if (!child) return;
    ui.image("m_pimgCreate_Icon", child->icon());
    ui.text("m_pTextLv", own, child->level);
    ui.show("m_pTextLv", child->isGrowing());
    const SBetrothed partner = partnerOf(*child);
    // A partner whose looks are not known is left out, and the head then looks like that of a
    // child alone.
    const bool isCouple = child->partnerPlayerId && partner.looks();
    ui.show("m_pPanelWife", isCouple);
    if (isCouple) ui.image("m_pImgWife", partner.looks()->AdultIcon);
    ui.show("m_pPanelShadow", isShown);
    const auto task = children().getMarriageTaskStatus(id);
    // The mark calls for something to be done now: a free lesson, or a wedding to sign. A task
    // that is still running has a sign of its own.
    ui.show("m_pImgTip", children().hasFreeStudy(id) || task == ChildDataManager::Task::Done);
    ui.show("m_pImgMarriageTask", task == ChildDataManager::Task::Running);
    ui.show("m_pImgDivorce", child->identityStatus == ChildDataManager::kParting);
}

// The page

static void showTitle(Controls& ui, Name<TextHolder> label, const std::string& title, int officeLevel)
{
    ui.text(label, own, title);
    if (TextHolder* text = ui.find(label)) setTxtWhiteBackgroundQuality(*text, officeLevel);
}

void CChildInfoPage::bindController()
{
    ui.localise(
        "m_pBtnUp", "m_pTextPostMarriage", "m_pTextSpecialTrain", "m_pTextStuntDes1", "m_pTextStuntDes2",
        "m_pTextMotherTitle", "m_pTextPowerDes", "m_pTextJazzDes", "m_pTextCPDes");
    // The handlers are bound once and read m_child when tapped, so the one page serves whichever
    // child refreshUI() was last given.
    ui.click("m_pBtnUp", [this] { showUniqueDialog<ChildBringUpUI>(m_child); });
    ui.click("m_pBtnChangeName", [this] { showUniqueDialog<ChangeChildNameUI>(m_child); });
    ui.click("m_pBtnSpecialTrain", [this] { showUniqueDialog<ChildSpecialTrainUI>(m_child); });
    // With no proposals left the window does not open; a tip names the limit instead.
    ui.click("m_pBtnPostMarriage", [this] {
        if (!children().getProposalsLeft())
            return CSystemTip::showTid("posterity_adult_propose_count", ChildDataManager::rules().RequestMAX);
        showUniqueDialog<ChildMarriageRequestUI>(m_child);
    });
    // One button for two stages: a running task opens the tasks, any other status the page to
    // sign. showMarriage() hides it when there is no task.
    ui.click("m_pBtnMarriageTask", [this] {
        if (children().getMarriageTaskStatus(m_child) == ChildDataManager::Task::Running)
            showUniqueDialog<ChildMarriageTaskUI>(m_child);
        else
            showUniqueDialog<ChildMarriageSucCheckUI>(m_child);
    });
    listen(
        ItemManager::singleton().itemsChanged, [this](auto&, auto&) { refreshUI(m_child); }); // for training
}

// Draws the whole page from the manager's record and may be called at any time. The id is kept
// before the lookup, so the buttons follow it at once.
void CChildInfoPage::refreshUI(uint64_t id)
{
    m_child = id;
    const auto* child = children().getChild(id);
    if (!child) return;
    const bool grows = child->isGrowing();
    ui.text("m_pTextName", own, child->calledName());
    if (const auto* title = child->title()) showTitle(ui, "m_pTextJazz", tr(title->Name), child->officeLevel);
    ui.text("m_pTextLevel", own, child->level, child->maxLevel());
    const int exp = child->expOfLevel();
    ui.text("m_pTextProgressExp", own, int(child->experience), exp);
    ui.percent("m_pLoadingBarExp", child->experience, exp);
    ui.show("m_pPanelChildLv", grows);
    ui.show("m_pBtnUp", grows);
    ui.show("m_pImgFreeTip", children().hasFreeStudy(id));
    ui.show("m_pBtnPostMarriage", child->identityStatus == ChildDataManager::kSingle);
    ui.show("m_pBtnSpecialTrain", !grows);
    // Fills a talent's name and value; a code that is not in the table gets the "later" text.
    const auto talent = [&](int code, const char* name, const char* value) {
        const auto* buff = CBuffEffect::singleton().getBuffEffectData(code);
        ui.text(name, buff ? "family_plain" : "posterity_talent_later", buff ? tr(buff->getNameTid()) : "");
        ui.text(value, "family_gives", buff ? buff->getExactValueString() : "");
    };
    talent(int(child->firstTalent), "m_pTextStuntEffName1", "m_pTextStuntEffNum1");
    // A growing child has no say over a second talent yet: code 0 is passed instead of what the
    // record holds, and the power below leaves it out. With 300 for the first and 200 for the
    // second the page shows 300 while it grows and 500 afterwards.
    talent(grows ? 0 : int(child->secondTalent), "m_pTextStuntEffName2", "m_pTextStuntEffNum2");
    const int power = children().getTalentPower(id, int(child->firstTalent)) +
        (grows ? 0 : children().getSecondTalentPower(int(child->secondTalent)));
    ui.text("m_pTextPowerNum", own, getFormatCount(power));
    ui.show("m_pImgTrainRedTip", ItemManager::singleton().isHaveItem(children().trainingPrice(1).item));
    if (const auto* mother = WifeXml::singleton().getHeadByKey(int(child->motherId))) {
        ui.text("m_pTextMotherName", "family_plain", tr(mother->Name));
        ui.image("m_pImgIcon", mother->Head_Icon);
        ui.text("m_pTextFavorValue", own, WifeDataManager::singleton().getWifeImpressionID(mother->ID));
    }
    showMarriage(*child);
}

// Draws what depends on the partner. The mother's panel and the partner's take turns:
// partnerPlayerId decides which one is seen, and without a partner the method ends before anything
// of his is read.
void CChildInfoPage::showMarriage(const ClientChildInfo& child)
{
    const auto task = children().getMarriageTaskStatus(child.childId);
    const bool isDone = task == ChildDataManager::Task::Done;
    ui.show("m_pBtnMarriageTask", task != ChildDataManager::Task::None);
    ui.text("m_pTextMarriageTask", isDone ? "posterity_wedding_go" : "posterity_task_go");
    // Also shown while the other side is still busy, since the player's own part is enough.
    ui.show("m_pTaskProgress", isDone || children().isOwnTaskDone(child.childId));
    ui.show("m_pImgTaskBothSucRedTip", isDone);
    const std::string bonus = children().getMarriageBonus(child.childId);
    ui.text("m_pTextStuntEffNumPlus1", "family_marriage_bonus", bonus);
    ui.show("m_pTextStuntEffNumPlus1", !bonus.empty());
    ui.show("m_pPanelMother", !child.partnerPlayerId);
    ui.show("m_pPanelCPInfo", child.partnerPlayerId);
    if (!child.partnerPlayerId) return;
    // Sent whenever the page is drawn with a partner; what follows shows the name already at hand
    // without waiting for the answer.
    children().requestGetChildName(child.childId);
    const SBetrothed partner = partnerOf(child);
    if (partner.looks()) ui.image("m_pImgCPIcon", partner.looks()->AdultIcon);
    ui.text("m_pTextCPName", "family_plain", partner.name);
    ui.showLong("m_pTextCPName");
    showTitle(ui, "m_pTextCPJazzDes", partner.title(), partner.officeLevel);
    ui.text("m_pTextCPParent", "posterity_child_of", partner.parent);
    ui.showLong("m_pTextCPParent");
}

// The screen

void ChildrenMainUI::bindController()
{
    ui.localise("m_pTextTitle", "m_pTextNoChild", "m_pTextShowMarryReq");
    ui.hide("m_pNodeDialog", "m_pPanelNoChildTip");
    ui.click("m_pBtnShowMarryReq", [] { showUniqueDialog<ChildMarriageProposeUI>(); });
    ui.click("m_pBtnDivorce", [this] { onDivorceClick(); });
    ui.click("m_pPanelTouchDialog", [this] { speak(); });
    // The id that changed is ignored. Any change may alter the lists, the heads or the marks, so
    // the screen is drawn again around the child being shown.
    listen(children().childChanged, [this](uint64_t) { switchToChildByChildID(m_child); });
    // The screen turns to the engaged child only if hasSaidYes() holds for it; otherwise the
    // player stays where he is.
    listen(children().engaged, [this](uint64_t child) {
        if (children().hasSaidYes(child)) switchToChildByChildID(child);
    });
}

// If the panel is not found this is false, and the title stays.
bool ChildrenMainUI::isLow() // on a tablet they stand where the title would be
{
    constexpr float kLow = 300;
    const Node* room = ui.find(Name<>("m_pPanelTouchDialog"));
    return room && room->getContentSize().h < kLow;
}

void ChildrenMainUI::initControls()
{
    ui.show("m_pPanelTitle", !isLow());
    int tab = ChildDataManager::kBabies;
    // The last tab that is not empty wins, so babies come before youths and youths before couples.
    // If all three are empty it stays with the babies.
    for (const int other : {ChildDataManager::kCouples, ChildDataManager::kYouths, ChildDataManager::kBabies})
        if (!children().getChildCatalogueTabData(ChildDataManager::Tab(other)).empty()) tab = other;
    m_tabs.choose(tab);
    follow(*this, [this] {
        updateTips();
        updateGiftPack();
        updateDivorce(); // its waits may be over
    });
}

// Looks for the child on all three tabs and remembers it on the one where it is. If child 7 has
// moved from the youths to the couples, m_last of the couples becomes 7 and that tab opens. An id
// found nowhere leaves the tab as it is, and showTab() picks somebody.
void ChildrenMainUI::switchToChildByChildID(uint64_t id)
{
    int shown = m_tabs.current(); // with nobody to follow, whoever has come there
    // The numbers serve both as Tab values and as places in m_last, so the two must stay in step.
    for (const int tab : {0, 1, 2})
        if (std::ranges::count(children().getChildCatalogueTabData(ChildDataManager::Tab(tab)), id))
            m_last[tab] = id, shown = tab;
    // The open tab is drawn directly, because its contents may have changed though the tab has
    // not.
    if (m_tabs.current() == shown)
        showTab(shown);
    else
        m_tabs.choose(shown);
    updateTips();
}

// These marks speak for all the children, not just the one shown.
void ChildrenMainUI::updateTips()
{
    ui.show("m_pImageRed_1", children().getFreeStudyNumAllChild() > 0);
    ui.show("m_pImageRed_2", children().hasMarryRequestUnRead());
    ui.show("m_pImgMarryReqRedTip", children().hasMarryRequestUnRead());
    ui.show("m_pImageRed_3", children().getChildMarriageTaskBothCompleteNum() > 0);
}

void ChildrenMainUI::showTab(int tab)
{
    const auto ids = children().getChildCatalogueTabData(ChildDataManager::Tab(tab));
    ui.show("m_pPanelAllWidget", !ids.empty());
    ui.show("m_pPanelContentBottom", !ids.empty());
    ui.show("m_pPanelNoChildTip", ids.empty());
    ui.show("m_pImgBg1", tab == ChildDataManager::kBabies);
    ui.show("m_pImgBg2", tab != ChildDataManager::kBabies);
    ui.show("m_pNodeGiftPack", tab != ChildDataManager::kCouples);
    updateGiftPack();
    m_heads.clear();
    // On an empty tab nobody is chosen, so parting and speaking find no child. showChild() sets
    // the id again.
    m_child = 0;
    if (ids.empty()) return;
    // The child last seen here may have moved away or gone; then the first one is shown.
    const uint64_t shown = std::ranges::count(ids, m_last[tab]) ? m_last[tab] : ids[0];
    for (const uint64_t id : ids)
        if (auto* cell = m_heads.add<PageCellChild>(id, id == shown))
            cell->setClickFunction([this, id](Widget&) { switchToChildByChildID(id); });
    const size_t place = size_t(std::ranges::find(ids, shown) - ids.begin());
    // The place is counted among the ids, while a head that could not be made has no row, hence
    // the test before the row is fetched.
    if (ListView* heads = m_heads.view(); place < m_heads.size()) showWhole(*heads, *heads->getItem(place));
    m_last[tab] = shown;
    showChild(shown);
}

// Ends without touching m_child if the child or the panel is missing.
void ChildrenMainUI::showChild(uint64_t id)
{
    const auto* child = children().getChild(id);
    Node* holder = ui.find(Name<>("m_pPanelContentBottom"));
    if (!child || !holder) return;
    m_child = id;
    // The page is made the first time a child is shown and then filled anew for each one.
    if (!m_page && (m_page = makeCell<CChildInfoPage>())) holder->addChild(m_page);
    if (m_page) m_page->refreshUI(id);
    const SBetrothed partner = partnerOf(*child);
    const bool isCouple = child->partnerPlayerId && partner.looks();
    // A couple uses two controls and a single child a third. The loop below shows the ones that
    // fit and hides the others.
    ui.image(isCouple ? "m_pImgChildImgTwo_1" : "m_pImgChildImgOne", child->picture());
    if (isCouple) ui.image("m_pImgChildImgTwo_2", partner.looks()->AdultImage);
    ui.show("m_pBtnShowMarryReq", child->identityStatus == ChildDataManager::kSingle);
    updateDivorce();
    ui.hide("m_pNodeDialog");
    const Node* room = ui.find(Name<>("m_pPanelTouchDialog"));
    constexpr float kTitle = 90;
    // Where the title is hidden its 90 are added to the room: 250 becomes 340.
    const float height = !room ? 0 : room->getContentSize().h + (isLow() ? kTitle : 0);
    for (const char* name : {"m_pImgChildImgOne", "m_pImgChildImgTwo_1", "m_pImgChildImgTwo_2"}) {
        Node* figure = ui.find(Name<>(name));
        if (!figure) continue;
        // True for the single figure when there is no couple, and for both figures of the pair
        // when there is one.
        figure->setVisible(isCouple == (name != std::string("m_pImgChildImgOne")));
        // The old movement is stopped before the size is set and a new one begun, or each redraw
        // would add another to those still running.
        figure->stopAllActions();
        // Figures are made smaller but never larger: one 400 high in a room of 340 gets 0.85, one
        // 300 high stays at 1.
        figure->setScale(std::min(1.f, height / figure->getContentSize().h));
        breathe(*figure);
    }
}

void ChildrenMainUI::updateGiftPack() // what helps them to learn
{
    constexpr int kPage = 18;
    Node* holder = ui.find(Name<>("m_pNodeGiftPack"));
    if (!holder) return;
    const auto packs = CGiftPackManager::singleton().getPackagesOfPage(kPage);
    // The icon carries its pack's number as tag. This method is called again and again, and so an
    // icon that still fits is left alone; a different first pack, or none, clears the holder.
    if (!packs.empty() && holder->getChildByTag(packs[0])) return;
    holder->removeAllChildren();
    const auto icon = packs.empty() ? Ref<CGiftPackIcon>() : makeCell<CGiftPackIcon>();
    if (!icon) return;
    icon->show(packs[0]);
    icon->setTag(packs[0]);
    icon->setAnchorPoint({0.5f, 0.5f});
    holder->addChild(icon);
}

static constexpr int kOurs = 1; // who has begun a parting

// Parting takes days, and who wants it may change his mind, but not at once.
static int64_t secondsToTakeBack(const ClientChildInfo& child)
{
    // Counts only for a parting the player began. If it can be taken back at 1000 and the server's
    // clock says 940, 60 seconds are left; from 1000 on, and for a parting begun by the other
    // side, it is 0.
    const bool isOurs = child.identityStatus == ChildDataManager::kParting && child.divorceInitiator == kOurs;
    return isOurs ? std::max<int64_t>(0, int64_t(child.divorceCancelTime) - SSTimer::getServerTime()) : 0;
}

// The button serves three cases: a marriage to end, a parting under way, and a finished task whose
// time has run out. During a parting its label is the time left until the deadline.
void ChildrenMainUI::updateDivorce()
{
    const auto* child = children().getChild(m_child);
    const bool isParting = child && child->identityStatus == ChildDataManager::kParting;
    const bool isMarried = child && child->identityStatus == ChildDataManager::kMarried;
    ui.show("m_pBtnDivorce", isParting || isMarried || children().isTaskCompleteAndTimeOut(m_child));
    if (isParting)
        ui.countdown(
            "m_pTextDivorce", "posterity_parting_left",
            std::max<int64_t>(0, int64_t(child->deadline) - SSTimer::getServerTime()), {});
    else
        ui.text("m_pTextDivorce", "posterity_parting");
    // Gray is a sign here, not a lock: onDivorceClick() has an answer for this wait and names the
    // time that is left.
    ui.gray("m_pBtnDivorce", child && secondsToTakeBack(*child) > 0);
}

// Of a marriage: what is asked of one would end another.
static std::tuple<int, ChildDataManager::Task, bool> stageOf(uint64_t id)
{
    // The three values are compared together, so a change in any of them makes the stage a
    // different one. A child that has gone has -1 as its status.
    const auto* child = children().getChild(id);
    return {
        child ? int(child->identityStatus) : -1, children().getMarriageTaskStatus(id),
        children().isTaskCompleteAndTimeOut(id)};
}

// What a tap means depends on the stage, and the order of the tests matters: a finished task whose
// time has run out comes first, whatever the identity status, then a marriage, and last a parting.
void ChildrenMainUI::onDivorceClick()
{
    const auto* child = children().getChild(m_child);
    if (!child) return;
    // The id is copied because the player may turn to another child while the box is open. The
    // request is given as a member function, so one helper serves all the questions, and each
    // falls away once stageOf() gives something new.
    const auto ask = [id = m_child](FilledText text, void (ChildDataManager::*request)(uint64_t) const) {
        CMessageBoxMgr::singleton().showConfirm(
            {.text = std::move(text), .stands = unchanged([id] { return stageOf(id); })},
            [=] { (children().*request)(id); });
    };
    const std::string& partner = child->partnerPlayerName;
    if (children().isTaskCompleteAndTimeOut(m_child)) // it ends at once
        return ask(
            {"posterity_adult_btn_interrupt_tips", partner}, &ChildDataManager::requestForceCancelMarryTask);
    // The rule is kept in seconds and the text speaks of days: 259200 reads as 3.
    if (child->identityStatus == ChildDataManager::kMarried)
        return ask(
            {"posterity_adult_btn_divorce_tips", partner, ChildDataManager::rules().DivorceTime / kDaySec},
            &ChildDataManager::requestDivorceMarry);
    const int64_t now = SSTimer::getServerTime(), wait = secondsToTakeBack(*child);
    // After the deadline nothing can be taken back, so a late tap does nothing.
    if (child->identityStatus != ChildDataManager::kParting || now >= int64_t(child->deadline)) return;
    // A parting begun by the other side cannot be taken back here; the player is only told of it.
    if (child->divorceInitiator != kOurs) {
        CMessageBoxMgr::singleton().showTip({"posterity_adult_btn_divorce_tips3", partner});
        return;
    }
    // His own parting can be withdrawn only after the wait; until then the box just gives the
    // time.
    if (wait > 0) {
        CMessageBoxMgr::singleton().showTip({"posterity_adult_btn_divorce_tips4", FormatTimeString(wait, 3)});
        return;
    }
    ask({"posterity_adult_btn_divorce_tips2", partner}, &ChildDataManager::requestCancelDivorceMarry);
}

// Picks one of the lines for the child's gender and age at random. Babies say nothing, nor do
// children whose status is past kSingle.
void ChildrenMainUI::speak()
{
    const auto* child = children().getChild(m_child);
    const auto* lines = child ? Posterity_dialogueXml::singleton().getHeadByKey(child->gender()) : nullptr;
    if (!lines || child->isBaby() || child->identityStatus > ChildDataManager::kSingle) return;
    std::vector<std::string> mine;
    // The table marks lines for growing children with 1 and for grown-up ones with 2.
    for (const auto* line : lines->getDataArr())
        if (line->Adult == (child->isGrowing() ? 1 : 2)) mine.push_back(line->Dialogue);
    // With four lines the place runs from 0 to 3. Without any the range would end at -1, so an
    // empty list is kept out.
    if (!mine.empty()) say(ui, mine[size_t(randomInt(0, int(mine.size()) - 1))]);
}
