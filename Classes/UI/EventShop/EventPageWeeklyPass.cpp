/*
 * Runs the page of a weekly pass, the dialog that previews an unlock, and the dialog that lists
 * where the items come from. The page turns its page number into a pass id and reads level, gears
 * and rewards from the shared LogicWeeklyPass, so a change there is shown by drawing again.
 * Donated items raise the level, and a gear is opened through the preview, by gold or by a pack.
 * Requests go out from here, and the manager's changed and donated signals bring the display up to
 * date. Two static entries let one class serve both pages.
 */
#include "UI/EventShop/EventPageWeeklyPass.h"

#include "Base/Format.h"
#include "Config/Item.h"
#include "Engine/Scene/Actions.h"
#include "Logic/Activity/CActivityManager.h"
#include "Logic/Activity/EventOperationsManager.h"
#include "Logic/Activity/Gifts/LogicBeginnerSignkill.h"
#include "Logic/Bag/ItemManager.h"
#include "Logic/PlayerUser.h"
#include "Logic/Store/CGiftPackManager.h"
#include "Logic/Store/CProductManager.h"
#include "UI/EventOperations/EventOperationsUI.h"
#include "UI/EventOperations/EventPages.h"
#include "UI/Foundation/CBaseUIHelper.h"
#include "UI/Foundation/Events/EventClock.h"
#include "UI/Foundation/Follow.h"
#include "UI/Foundation/Help/CHelpUI.h"
#include "UI/Foundation/IEffect.h"
#include "UI/Foundation/Inputs/HeldClicks.h"
#include "UI/Foundation/Items/BatchUse.h"
#include "UI/Foundation/Layouts/BarBelow.h"
#include "UI/Foundation/MessageBox/CMessageBoxMgr.h"
#include "UI/Foundation/Rewards/RewardItems.h"
#include "UI/Foundation/Tips/CSystemTip.h"
#include "UI/Store/CGiftPackDetailPage.h"
#include "UI/Task/TaskRoute.h"

static LogicWeeklyPass& passes()
{
    return LogicWeeklyPass::singleton();
}

static const Weekly_passXml::Cell* rowOf(int pass)
{
    return Weekly_passXml::singleton().getCellByKey(pass);
}

static std::string itemName(const Weekly_passXml::Cell& row)
{
    const auto* item = ItemConfig::singleton().getItemInofByID(row.Item);
    return item ? tr(item->NameID) : "";
}

static void showGold(Controls& ui, const Weekly_passXml::Cell& row) // what an unlocked gear costs
{
    // Exactly enough gold is not short: at a price of 500, 499 counts as short and 500 does not.
    const bool isShort = GetMainPlayer()->getValue(kAttrGold) < row.Gold;
    ui.text("m_pTxtGold1", costText("event_cost", getFormatCount(row.Gold), isShort));
}

static const GiftPackConfig* packOf(const Weekly_passXml::Cell& row, int way) // null: it isn't sold
{
    // A way that stands for a pack is also its index in Package. In a row with one pack, way 0
    // finds it and way 1 gives null.
    if (way < 0 || size_t(way) >= row.Package.size()) return nullptr;
    const auto& [pack, smallGift] = row.Package[size_t(way)];
    return packs().getSmallGiftConfig(pack, smallGift);
}

static constexpr int kWays[] = {LogicWeeklyPass::kGold, 0, 1}; // to open a gear, each with its button
// Ways count from zero and the buttons from one, so way 0 has m_pBtnMoneyUnlock1 and way 1 has
// m_pBtnMoneyUnlock2.
static const char* buttonOf(int way)
{
    return way == LogicWeeklyPass::kGold ? "m_pBtnGoldUnlock1" : numbered("m_pBtnMoneyUnlock%d", way + 1);
}

static constexpr Name<Widget> kGive{"m_pBtnUse"};

// Only the page number is fixed. The pass id is asked of the manager at each call, so no old copy
// of it can linger here.
int EventPageWeeklyPass::pass() const
{
    return passes().getActivityID(m_page);
}

void EventPageWeeklyPass::bindController()
{
    ui.localise("m_pTextUnLock1", "Text_2", "m_pTxtExpMax");
    // The take button of a single level sends that level's number in this place; this button sends
    // 0 instead.
    ui.click("m_pBtnTakeAll", [this] { passes().requestReward(pass(), 0); });
    ui.click("m_pBtnSource", [this] {
        if (passes().checkActivityEnable(pass())) EventPageWeeklyPassSourceUI::open(pass());
    });
    ui.click("m_pBtnHelp", [this] {
        const auto* row = rowOf(pass());
        const std::string given = row ? itemName(*row) : "";
        if (row) CHelpUI::open({"weekly_pass_help", given, given});
    });
    for (const int way : kWays)
        ui.click(buttonOf(way), [this, way] { offerUnlock(way); });
    if (const auto* row = rowOf(pass())) {
        // A Frequency of 5 gives 1 / 5 = 0.2 for both timings of the held button. The max keeps
        // the division from zero; a row with 0 gets a plain click below instead of a repeated one.
        const float each = 1.f / float(std::max(1, row->Frequency)); // while the button is held
        if (row->Frequency)
            AddRepeatClickEventTo(
                ui.find(kGive), [this](float) { donate(); }, each, each);
        else
            ui.click("m_pBtnUse", [this] { donate(); });
    }
    // Both pass pages listen to the same manager, so a signal about the other pass must be left
    // out here.
    listen(passes().changed, [this](int changed) {
        if (changed == pass()) refreshUI();
    });
    listen(passes().donated, [this](auto& what) { onDonateItem(what); });
    listen(ItemManager::singleton().itemsChanged, [this](auto&, auto&) { refreshUI(); });
    // The listeners are set before the request, so that a signal that follows from it finds them.
    // Until then refreshUI draws what the manager already knows.
    passes().requestActivityInfo(pass());
    refreshUI();
    follow(*this, [this] { showUnlocks(); }); // the player may buy gold meanwhile
}

// Serves the page's own buttons as well as the gears in the level rows. Only the way that is next
// in turn opens the preview; another one gets a tip that names the second gear.
void EventPageWeeklyPass::offerUnlock(int way) const
{
    const auto* row = rowOf(pass());
    if (!row || way == LogicWeeklyPass::kNothing || !passes().checkActivityEnable(pass())) return;
    if (way == passes().getNextUnlock(pass())) return EventPageWeeklyPassRewardPreviewUI::open({pass(), way});
    CSystemTip::showTid("weekly_pass_text_unlock_tips", tr(row->GearTid2));
}

static void showGearPrice(Controls& ui, int number, const GiftPackConfig* gift)
{
    // While a purchase of the pack is under way, priceOf gets null in its place and the other
    // label says so. That label is visible only when the price text is empty.
    const bool isInBuying = gift && packs().isSmallGiftInBuying(*gift);
    const auto [price, boundGold] = priceOf(isInBuying ? nullptr : gift);
    const char* instead = numbered("m_pTextNoprice%d", number);
    ui.plain(numbered("m_pTxtMoney%d", number), price);
    ui.text(instead, isInBuying ? Tid("package_in_buying") : own);
    ui.show(instead, price.empty());
    ui.show(numbered("m_pLayoutBindGold%d", number), boundGold);
}

// Arranges the buttons by gear and not by way, since which way opens the second gear depends on
// the pass. That button takes the x of the gold button, the others that of the second money
// button. Only x is taken over, so each keeps its own height. A way that isn't offered is hidden
// and neither moved nor filled.
void EventPageWeeklyPass::showUnlocks()
{
    const auto* row = rowOf(pass());
    if (!row) return;
    showGold(ui, *row);
    for (const int way : kWays) {
        const bool isSecond = passes().getUnlock(pass(), 1) == way; // else the third gear, on the right
        Node* button = ui.find(Name<>(buttonOf(way)));
        const Node* place = ui.find(Name<>(isSecond ? "m_pBtnGoldUnlock1" : "m_pBtnMoneyUnlock2"));
        if (!button || !place) continue;
        button->setVisible(passes().isOffered(pass(), way));
        if (!button->isVisible()) continue;
        button->setPosition({place->getPosition().x, button->getPosition().y});
        // The gold price was written before the loop, so only packs go on from here.
        if (way == LogicWeeklyPass::kGold) continue;
        showGearPrice(ui, way + 1, packOf(*row, way));
        // The numbers differ by one from those of the price: way 0 fills m_pTxtMoney1 but
        // m_pTextUnLock2, because m_pTextUnLock1 is localised once in bindController.
        ui.text(
            numbered("m_pTextUnLock%d", way + 2), "pass_open", tr(isSecond ? row->GearTid2 : row->GearTid3));
    }
}

// Gives an index into the list's rows, not a level number. It passes over levels that are reached
// and have nothing ready, and so stops at the first with something to take, or else at the first
// still ahead. Say the levels are 1, 2, 3 and so on, and 3 is reached: if level 2 is ready the
// result is 1, and once it is taken the result is 3, the row of level 4. When no row is left it is
// 0.
size_t EventPageWeeklyPass::findFirstToTake() const
{
    const auto levels = LogicWeeklyPass::getLevels(pass());
    const int reached = passes().getUserInfo(pass()).level;
    const auto isDone = [&](const auto* level) {
        return level->Level <= reached && !describe(*level).isReady();
    };
    const auto first = std::ranges::find_if_not(levels, isDone);
    return first == levels.end() ? 0 : size_t(first - levels.begin());
}

void EventPageWeeklyPass::goToFirstToTake()
{
    ListView* list = m_levels.view();
    // With fewer than two rows there is nothing to scroll, and the division below would be by
    // zero.
    if (!list || list->getItems().size() < 2 || !m_toTake) return;
    // Rows that were just filled in need their places before a percentage of the list's height
    // means anything.
    list->forceLayout();
    // The percentage runs over the gaps between rows: for row 3 of 13 it is 3 * 100 / 12 = 25, and
    // the last row gives 100.
    list->scrollToPercentY(float(*m_toTake) * 100 / float(list->getItems().size() - 1));
}

void EventPageWeeklyPass::refreshUI()
{
    const auto* row = rowOf(pass());
    if (!row) return;
    // Within this method the name means the player's state in the pass and hides the own that
    // showGearPrice hands to ui.text.
    const auto own = passes().getUserInfo(pass());
    showClock(ui, "m_pTxtTime", passes().getRound(pass()), [this] {
        passes().requestActivityInfo(pass()); // the levels were those of the last time
        refreshUI();
    });
    ui.image("m_pImgActivityBg", row->Image);
    ui.text("Text_1", row->BtnTid);
    ui.text("m_pTxtHead1", row->GearTid1);
    ui.text("m_pTxtHead2", row->GearTid2);
    ui.text("m_pTxtHead3", row->GearTid3);
    ui.text("m_pTxtLv", "pass_level", own.level);
    const bool isTop = own.level >= row->LevelCap;
    ui.text("m_pTxtExp", "event_progress", own.exp, own.levelExp);
    // The progress and the text for the top level exclude each other. The latter was localised in
    // bindController and needs only to be shown.
    ui.show("m_pTxtExp", !isTop);
    ui.show("m_pTxtExpMax", isTop);
    ui.percent("m_pLoadingBarExp", own.exp, isTop ? 0 : own.levelExp);
    const int items = ItemManager::singleton().getItemCount(row->Item);
    ui.text("m_pTxtItemCount", items ? "event_times" : "event_times_none", getFormatCount(items));
    ui.image("m_pImgActivityItem", row->ItemIcon);
    // Who taps it all the same is told why nothing happens.
    if (Widget* give = ui.find(kGive))
        give->setBright(items && !isTop && passes().getRound(pass()).isRunning());

    showUnlocks();
    ui.show("m_pBtnTakeAll", passes().isAllOpen(pass())); // the answer counts for all of a level
    ui.allow("m_pBtnTakeAll", passes().countReady(pass()));
    refreshLevels();
}

// Joins a level's three reward lists with two sets of bits: the open gears belong to the whole
// pass, the taken ones to this level. The order of the lists must match that of kGears, as the
// same index picks the rewards and the bit. The callbacks hold this, so a cell that keeps them
// must not outlive the page.
SPassLevel EventPageWeeklyPass::describe(const Weekly_pass_rewardXml::Cell& level) const
{
    const int reached = passes().getUserInfo(pass()).level, open = passes().getOpenGears(pass());
    const int taken = passes().getTakenGears(pass(), level.Level);
    SPassLevel shown{
        .level = level.Level, .isReached = level.Level <= reached, .isCurrent = level.Level == reached};
    const std::vector<ItemCount>* lists[] = {&level.Gear1, &level.Gear2, &level.Gear3};
    for (size_t gear = 0; gear < std::size(lists); ++gear) {
        const int bit = LogicWeeklyPass::kGears[gear];
        shown.rows.push_back({toRewards(*lists[gear]), bool(open & bit), bool(taken & bit)});
    }
    shown.take = [this, number = level.Level] { passes().requestReward(pass(), number); };
    shown.unlock = [this](size_t gear) { offerUnlock(passes().getUnlock(pass(), gear)); };
    return shown;
}

void EventPageWeeklyPass::refreshLevels()
{
    const int reached = passes().getUserInfo(pass()).level;
    std::vector<SPassLevel> shown;
    const Weekly_pass_rewardXml::Cell* next = nullptr; // a milestone; behind the last one, any level
    for (const auto* level : LogicWeeklyPass::getLevels(pass())) {
        shown.push_back(describe(*level));
        // Say level 4 is reached and only 10 and 20 have Preview. Level 5 is picked first, 10
        // replaces it, and 20 does not replace 10. With 21 reached, 22 is picked and stays, since
        // no milestone follows.
        if (level->Level > reached && (!next || (level->Preview && !next->Preview))) next = level;
    }
    m_levels.fill<EventPageWeeklyPassRewardCell>(shown);
    showNext(next);

    const size_t first = findFirstToTake();
    // The list moves only when its target row changes, so a redraw after a donation or a change in
    // the bag leaves it where the player scrolled. An empty m_toTake equals no index, so the first
    // pass always goes on.
    if (m_toTake == first) return;
    constexpr float kSeenSec = 1;                   // what was taken
    const float delaySec = m_toTake ? kSeenSec : 0; // at first only until the page has its size
    // The timer's callback reads m_toTake when it fires, not now, so it goes to the newest target
    // even if another refresh came in between.
    m_toTake = first;
    scheduleOnce(
        "toTake", [this](float) { goToFirstToTake(); }, delaySec);
}

void EventPageWeeklyPass::showNext(const Weekly_pass_rewardXml::Cell* level)
{
    static constexpr Name<> kPreview{"m_pLayoutPreview"};
    showBarBelow(ui, "m_pListView", "m_pLayoutPreview", level);
    Node* holder = ui.find(kPreview);
    if (!holder) return;
    // Clearing comes before the test for a level, so that the old preview goes away once no level
    // is left ahead.
    holder->removeAllChildren();
    const auto cell =
        level ? makeCell<EventPageWeeklyPassRewardCell>() : Ref<EventPageWeeklyPassRewardCell>();
    if (!cell) return;
    SPassLevel shown = describe(*level);
    shown.isAhead = true;
    cell->show(shown);
    holder->addChild(cell);
}

// The checks go from the pass to the player: the event must be on, the level below the cap, and
// the bag not empty. Only then does the amount decide between a single item and the batch dialog.
void EventPageWeeklyPass::donate()
{
    const auto* row = rowOf(pass());
    if (!row) return;
    if (!passes().checkActivityEnable(pass())) return;
    if (passes().getUserInfo(pass()).level >= row->LevelCap)
        return CSystemTip::showTid("weekly_pass_lv_max_tips");
    const int items = ItemManager::singleton().getItemCount(row->Item);
    if (!items) return pointAtSource();
    // With a BulkDonation of 50, 49 items are given one by one, and from 50 on the dialog asks how
    // many.
    if (items >= row->BulkDonation) {
        // Limits the count to what still raises the pass: with 30 missing and 80 in the bag it is
        // 30, with 200 missing it is 80. If nothing is missing it is still 1. Pass and item are
        // kept by value, because the dialog uses this after donate has returned.
        const auto useful = [pass = pass(), item = row->Item] { // 1 each
            const int64_t missing = std::max<int64_t>(1, passes().getMissingExp(pass));
            return int(std::min<int64_t>(missing, ItemManager::singleton().getItemCount(item)));
        };
        ScreenClasses::open(
            "UsedItemInBatches",
            UseParams{
                .itemId = row->Item,
                .use =
                    [pass = pass()](int, int count) {
                        passes().requestDonate(pass, count, LogicWeeklyPass::Give::Chosen);
                    },
                .count = useful(),
                .most = useful,
                .text = {"weekly_pass_exp_donate", itemName(*row)},
                .buttonText = row->BtnTid});
        return;
    }
    passes().requestDonate(pass(), 1); // a held button asks again after each answer
}

void EventPageWeeklyPass::pointAtSource()
{
    constexpr int kHint = 9201;
    constexpr float kHintSec = 2;
    Node* source = ui.find(Name<>("m_pBtnSource"));
    // A held button can come here many times in a row, so a hint that still hangs on the button is
    // left alone. The reference keeps the node alive after it has removed itself; it then has no
    // parent, and the next call may make a new one.
    if (!source || (m_hint && m_hint->getParent())) return;
    m_hint = IEffect::createFromID(kHint, source);
    if (!m_hint) return;
    m_hint->setPosition({source->getContentSize().w / 2, source->getContentSize().h / 2});
    m_hint->runAction(act::sequence(act::delay(kHintSec), act::removeSelf()));
}

void EventPageWeeklyPass::onDonateItem(const LogicWeeklyPass::Donated& what)
{
    static constexpr Name<> kGain{"m_pActionNode"};
    Node* gain = ui.find(kGain);
    if (what.pass != pass() || !gain) return;
    ui.text("m_pTextGain", what.isLevelUp ? "weekly_pass_exp_lvup" : "weekly_pass_exp_add", what.gained);
    ui.show("m_pLayoutCrit", what.luck > 1);
    ui.text("m_pBMCrit", "weekly_pass_exp_drit_num", what.luck);
    constexpr float kRise = 60;
    // The place is remembered before the first rise and restored before each one. Otherwise the
    // start would creep up with every donation, by 60 after a full rise and by less after one that
    // was cut short.
    m_gainPlace = m_gainPlace.value_or(gain->getPosition());
    gain->stopAllActions();
    gain->setPosition(*m_gainPlace);
    gain->runAction(act::sequence(act::show(), act::moveBy(1.2f, {0, kRise}), act::hide()));
}

// The function takes no arguments, so the page number is built in as a template argument, and each
// page has its own copy.
template <int page>
static Ref<IBaseUIComponent> makePass()
{
    return makeCell<EventPageWeeklyPass>(page);
}
static const EventPage s_first(36, makePass<36>), s_second(37, makePass<37>);

// What an unlocked gear brings

void EventPageWeeklyPassRewardPreviewUI::bindController()
{
    ui.localise("m_pTextTitle", "m_pTextAll", "m_pTextNow", "m_pTextNoprice");
    ui.click("m_pBtnGoldUnlock1", [this] { onGoldUnlock(); });
    // The signal's argument can be ignored, because the test asks about this dialog's own pass.
    // Once another way is next in turn, there is nothing left to buy here.
    const auto closeWhenDone = [this](int) {
        if (passes().getNextUnlock(data.pass) != data.way) closeUI();
    };
    follow(*this, [this] { showPrice(); });
    listen(packs().changed, [this] {
        const auto* row = rowOf(data.pass);
        const auto* gift = row ? packOf(*row, data.way) : nullptr;
        if (gift && packs().isSmallGiftInBuying(*gift)) closeUI();
    });
    listen(passes().changed, closeWhenDone);                                // it is open
    listen(EventOperationsManager::singleton().pageChanged, closeWhenDone); // its time is over
}

void EventPageWeeklyPassRewardPreviewUI::showPrice()
{
    const auto* row = rowOf(data.pass);
    if (!row) return;
    showGold(ui, *row);
    if (data.way < 0 || size_t(data.way) >= row->Package.size()) return;
    const auto& [pack, smallGift] = row->Package[size_t(data.way)];
    showPackPrice(ui, pack, smallGift);
}

// Adds up one gear over all levels up to and including the highest. If levels 1 and 2 each bring 5
// of the same id, a highest of 2 gives one entry of 10, and a highest of 1 gives 5.
Rewards EventPageWeeklyPassRewardPreviewUI::rewardsUpTo(int highest) const
{
    const bool isSecond = passes().getUnlock(data.pass, 1) == data.way; // else the third gear
    Rewards all; // of each thing one sum: a heap for each level would hide how much it is
    for (const auto* level : LogicWeeklyPass::getLevels(data.pass)) {
        if (level->Level > highest) continue;
        for (const auto& reward : toRewards(isSecond ? level->Gear2 : level->Gear3)) {
            const auto same = std::ranges::find(all, reward.id, &RewardInfo::id);
            same == all.end() ? all.push_back(reward) : void(same->count += reward.count);
        }
    }
    return all;
}

void EventPageWeeklyPassRewardPreviewUI::initData(const SPassUnlock& unlock)
{
    const auto* row = rowOf(unlock.pass);
    if (!row || unlock.way == LogicWeeklyPass::kNothing) return closeUI();
    static constexpr Name<> kAll{"m_pPanelAll"}, kNow{"m_pPanelNow"};
    const int reached = passes().getUserInfo(unlock.pass).level;
    showRewards(ui.find(kAll), rewardsUpTo(row->LevelCap), {.side = 100, .centred = true});
    const auto* gift = packOf(*row, unlock.way);
    // The pack's own goods come first and then the gear's rewards for levels already reached. The
    // two are not summed: 5 of an item from the pack and 10 from the levels stay two entries.
    Rewards now = gift ? rewardsOf(*gift) : Rewards();
    for (const RewardInfo& good : rewardsUpTo(reached))
        now.push_back(good);
    ui.show("m_pTextNow", !now.empty());
    showRewards(ui.find(kNow), now, {.side = 100, .centred = true});
    const bool isGold = unlock.way == LogicWeeklyPass::kGold;
    ui.show("m_pBtnGoldUnlock1", isGold);
    ui.show("m_pButtonCost", !isGold);
    showPrice();
}

// With 300 gold and a price of 500, 200 are missing; the player is offered to buy that much and no
// unlock is requested. With enough gold the request goes out and the dialog stays until
// closeWhenDone finds the way opened.
void EventPageWeeklyPassRewardPreviewUI::onGoldUnlock()
{
    const auto* row = rowOf(data.pass);
    const int64_t missing = row ? row->Gold - GetMainPlayer()->getValue(kAttrGold) : 0;
    if (missing > 0) return CMessageBoxMgr::singleton().buyResource(kAttrGold, missing);
    passes().requestGoldUnlock(data.pass);
}

// Where the items come from

static bool hasSomething(const Weekly_pass_getXml::Cell& source) // to give now
{
    enum { kScreen = 1, kEvent = 8, kBeginnerSign = 19 };
    if (source.SkipType == kEvent)
        return CActivityManager::singleton().getActionInfoByActionID(unsigned(source.SkipValue));
    // Only one screen can be ruled out, the beginner sign while it has no reward. SkipValue is
    // compared together with SkipType because the same number may mean something else for another
    // type.
    return source.SkipType != kScreen || source.SkipValue != kBeginnerSign ||
        LogicBeginnerSignkill::singleton().isCanReward();
}

void EventPageWeeklyPassSourceUI::initData(const int& pass)
{
    const auto* row = rowOf(pass);
    if (!row) return closeUI();
    ui.text("m_pText_1", "weekly_pass_source", itemName(*row));
    // Without this, a second call would add its rows below those of the first.
    m_sources.clear();
    for (const int id : row->ItemGet)
        if (const auto* source = Weekly_pass_getXml::singleton().getCellByKey(id);
            source && hasSomething(*source))
            m_sources.add<EventPageWeeklyPassSourceCell>(source);
}

void EventPageWeeklyPassSourceCell::show(const Weekly_pass_getXml::Cell* source)
{
    ui.localise("m_pTextJump");
    ui.image("m_pImageIcon", source->Icon);
    ui.text("m_pTextTitle_1", source->Name);
    ui.text("m_pTextDetail_1", source->Desc);
    ui.show("m_pBtnJump", source->SkipType > 0);
    ui.click("m_pBtnJump", [source] {
        auto* hub = EventOperationsUI::_getDialog();
        // The page is noted before the jump, since the jump may turn the hub itself to another
        // page. If the hub still shows the same page afterwards, it would only cover the target
        // and is closed. If the jump fails, both dialogs stay open.
        const int page = hub ? hub->getPage() : 0;
        if (!TaskRoute::go(targetOf(*source), source->GuideID)) return;
        // Closing the dialog may take this cell with it, so from here on only local variables are
        // used.
        if (auto* sources = EventPageWeeklyPassSourceUI::_getDialog()) sources->closeUI();
        if (hub && hub->getPage() == page) hub->closeUI(); // else it leads there
    });
}
