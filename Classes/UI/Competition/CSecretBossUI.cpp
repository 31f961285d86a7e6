/*
 * Runs the ruins screen, drawing what RuinsManager knows and passing the player's throws back to
 * it. A tap goes through onTouchAttack() to throwNow(), which begins the throw in the manager,
 * lets the scene play it and reports the landing at the end. The manager's events bring bosses,
 * flights, gains and the jackpot, and refresh() redraws the rest. m_inScene and m_isFleeing let
 * the picture lag behind the manager's state, so that one boss can fall or flee before the next is
 * shown. A static look at the end puts a sign on the castle.
 */
#include "UI/Competition/CSecretBossUI.h"

#include "App/AudioManager.h"
#include "Base/Format.h"
#include "Config/Client.h"
#include "Config/Xml/Item.h"
#include "Engine/Core/Random.h"
#include "Engine/Scene/Actions.h"
#include "Logic/Activity/Games/RuinsManager.h"
#include "Logic/Store/CGiftPackManager.h"
#include "Logic/Task/PlotTaskManager.h"
#include "UI/City/BuildingLook.h"
#include "UI/Foundation/CBaseUIHelper.h"
#include "UI/Foundation/Follow.h"
#include "UI/Foundation/IEffect.h"
#include "UI/Foundation/MessageBox/CMessageBoxMgr.h"
#include "UI/Foundation/Rewards/HeldRewards.h"
#include "UI/Foundation/Rewards/NewRewardEffect.h"
#include "UI/Foundation/Rewards/RewardEffect.h"
#include "UI/Foundation/Rewards/RewardItems.h"
#include "UI/Foundation/Texts/TextActions.h"
#include "UI/Foundation/Tips/CSystemTip.h"
#include "UI/Store/CGiftPackNewUI.h"
#include "UI/Store/CIndependentShopListUI.h"

#include <climits>

static constexpr int kStakeGold = 8, kPacks = 30; // an attribute, a pack
enum { kCityMusic = 1, kRuinsMusic = 76 };
// The last digit of the boss's id is added: boss 3 arrives with effect 14108 and flees with 14112,
// and so does boss 13.
enum { kArrivals = 14105, kFlights = 14109 }; // effects, before those of the bosses

static RuinsManager& ruins()
{
    return RuinsManager::singleton();
}

static SecretBossScene::Shot shotOf(int mode)
{
    return mode == RuinsManager::kFullEffort ? SecretBossScene::Shot::Fire : SecretBossScene::Shot::Stone;
}

void CSecretBossUI::bindController()
{
    ui.localise(
        "m_pTextTitle", "m_pTextInfo", "m_pHelpTitle", "m_pRewardDesc", "m_pRewardDesc2", "m_pFreeAttack",
        "m_pTxtAttack");
    for (const char* target : {"m_pAttack", "m_pTouchAttack"})
        ui.click(target, [this] { onTouchAttack(); });
    ui.click(
        "m_pBuyResource", [] { CIndependentShopListUI::open({.shopType = 23, .attribute = kStakeGold}); });
    ui.click("m_pBtnGift", [] { CGiftPackNewUI::open({.pack = kPacks}); });
    ui.click("m_pJackpotNode", [this] { showHelp(true); });
    for (const char* target : {"m_pHelpClose", "m_pShader"})
        ui.click(target, [this] { showHelp(false); });
    listen(ruins().bossCame, [this] { showBoss(); });
    listen(ruins().fled, [this](int boss) { showFlight(boss); });
    listen(ruins().hitBrought, [this](auto& gains) { showGains(gains); });
    listen(ruins().jackpotWon, [this](int64_t gold) {
        constexpr int kFeast = 14115;
        ui.effect("m_pTopEffectNode", kFeast);
        RewardEffect::singleton().showNewReward({{RewardInfo::Attribute, kStakeGold, gold}});
    });
}

void CSecretBossUI::initControls()
{
    AudioManager::singleton().PlayBackground(kRuinsMusic);
    m_scene.begin();
    schedule(
        "jackpot", [this](float) { growJackpot(); }, 1);
    // The mode is read only after enter(). changeMode() returns at once for the mode that is
    // already current, so choosing the tab can't load the scene; that is done here.
    ruins().enter();
    m_tabs.choose(ruins().getMode());
    m_scene.load(shotOf(ruins().getMode()));
    follow(*this, [this] { refresh(); });
}

// Undoes what initControls() began: the manager is left and the city's music returns.
void CSecretBossUI::onClose()
{
    ruins().leave();
    AudioManager::singleton().PlayBackground(kCityMusic);
}

// The back key closes the help first, if it is open, and the screen only at the next press.
void CSecretBossUI::onKeyBackImplement()
{
    const Node* help = ui.find(Name<>("m_pHelpLayout"));
    help && help->isVisible() ? showHelp(false) : closeUI();
}

void CSecretBossUI::refresh()
{
    using Throw = RuinsManager::Throw;
    const auto mode = ruins().getMode();
    const int stake = RuinsManager::getStake(mode);
    const bool isFree = ruins().isFree(mode);
    ui.text("m_pStakeGold", own, getFormatCount(ruins().getStakeGold()));
    ui.show("m_pFreeAttack", isFree);
    ui.show("m_pCostStakeGold", !isFree);
    ui.text("m_pCostStakeGold", costText("event_cost", stake, ruins().getThrow() == Throw::TooDear));
    ui.show("m_pImageTip_1", ruins().isFree(RuinsManager::kOrdinary));
    ui.show("m_pImageTip_2", ruins().isFree(RuinsManager::kFullEffort) && RuinsManager::isEliteOpen());
    ui.show("m_pBtnGift", CGiftPackManager::singleton().isOnSale(kPacks));
    // A throw that is too dear leaves the button enabled, so that a tap can tell what is lacking.
    ui.enable("m_pAttack", ruins().getThrow() != Throw::None);
    const auto* boss = ruins().getBoss();
    ui.show("m_pPanelBoss", boss);
    // The boss in the scene goes before the manager's, which may already be the next one: then the
    // panel keeps the old name with 0 health. During a flight the panel stays as it was.
    if (const auto* shown = m_inScene ? m_inScene : boss; shown && !m_isFleeing) {
        const int64_t hp = shown == boss ? ruins().getHp() : 0; // else he falls, and the next one waits
        ui.text("m_pMonsterName", shown->Name);
        ui.image("m_pMonsterIcon", shown->Head);
        ui.percent("m_pMonsterHp", hp, shown->Hp);
        ui.text("m_pMonsterHpText", "event_progress", getFormatCount(hp), getFormatCount(shown->Hp));
    }
    showJackpot();
    showWinners();
    awaitUnknown();
}

// Names the messages that the screen still waits for: the boss's, unless one is just fleeing, and
// the jackpot's, which fills both the total and the winners.
void CSecretBossUI::awaitUnknown()
{
    if (!ruins().getBoss() && !m_isFleeing) ui.await<CMSG_SECRET_BOSS_RETURN>("m_pTouchAttack");
    if (ruins().isJackpotKnown()) return;
    for (const char* place : {"m_pTotalGoldTxt", "m_pPanelRanks"})
        ui.await<CMSG_SECRET_REWARD_INFO_RETURN>(place);
}

void CSecretBossUI::changeMode(int mode)
{
    if (mode == ruins().getMode()) return;
    if (mode == RuinsManager::kFullEffort && !RuinsManager::isEliteOpen())
        CSystemTip::showTid("relic_tips_11", RuinsManager::getEliteLevel());
    // A refused change puts the tab back to the manager's mode. Should that call this method
    // again, the first check ends it.
    if (!ruins().canChangeTo(RuinsManager::Mode(mode))) return m_tabs.choose(ruins().getMode());
    constexpr int kFlash = 14117;
    ui.effect("m_pTopEffectNode", kFlash);
    // All that belongs to the old mode is dropped before the manager changes, so that whatever the
    // change sets off finds a clean state. With m_hasMet false the next boss comes unannounced,
    // and with m_jackpot at 0 the new total is set at once instead of being counted up.
    m_scene.removeBoss();
    m_inScene = nullptr;
    m_isFleeing = m_hasMet = false;
    m_scene.load(shotOf(mode));
    m_jackpot = 0;
    ruins().changeMode(RuinsManager::Mode(mode));
}

// The boss

void CSecretBossUI::showBoss()
{
    const auto* boss = ruins().getBoss();
    // A boss who comes during a flight is not lost: the end of the flight's effect calls this
    // method again.
    if (!boss || m_isFleeing) return;
    // m_inScene changes only when the scene calls back, so until then refresh() goes on describing
    // the boss before.
    m_scene.showBoss(boss->act, [this, boss] {
        m_inScene = boss;
        ui.countdown("m_pMonsterLeftTime", own, ruins().getFleeTime(), {});
        refresh();
        if (std::exchange(m_hasMet, true)) tellArrival(); // the first one has long been there
    });
}

// Announces a new boss, but waits while a reward dialog is open. The callback holds a reference,
// so this object outlives the wait, and isRunning() keeps a screen that has left the stage from
// playing anything.
void CSecretBossUI::tellArrival()
{
    // What the player has won would hide him.
    if (NewRewardEffect::_getDialog())
        return RewardEffect::singleton().setCloseCallback([self = Ref<CSecretBossUI>(this)] {
            if (self->isRunning()) self->tellArrival();
        });
    // Asked for anew, as the boss may have changed or gone during the wait.
    const auto* boss = ruins().getBoss();
    IEffect* arrival = boss ? playOverAll(kArrivals, *boss, "relic_text_mon_appear") : nullptr;
    if (!arrival) return;
    constexpr int kBeforeWorth = 3; // the texts' numbers
    for (const char* part : {"Text_2", "img_bg"})
        arrival->ui.show(part, boss->reward_top1 > 0);
    // Boss 2 takes the text relic_text_mon_5, and so does boss 12. The rewards are divided by 100:
    // 2500 is shown as 25.
    arrival->ui.text(
        "Text_2", "relic_text_mon_" + std::to_string(boss->id % 10 + kBeforeWorth), boss->reward_top3 / 100,
        boss->reward_top1 / 100);
}

void CSecretBossUI::showFlight(int id)
{
    m_scene.removeBoss();
    // The flag is set only if an effect really plays. Without one nothing would ever clear it, and
    // showBoss() would hold back each later boss.
    if (const auto* boss = Secret_bossXml::singleton().getCellByKey(id))
        m_isFleeing = playOverAll(kFlights, *boss, "relic_ui_mon_flee");
}

// Each boss has an effect of his own. Null: its art is missing.
IEffect* CSecretBossUI::playOverAll(int effects, const Secret_bossXml::Cell& boss, const char* text)
{
    constexpr Vec2 kBelowFeet{0, -115};
    Node *layer = ui.find(Name<>("m_pEffectLayout")), *place = ui.find(Name<>("m_pBossNode"));
    if (!layer || !place) return nullptr;
    // One effect at a time: a new one replaces what still plays in the layer.
    layer->removeAllChildren();
    // Runs at the end of arrivals and flights alike. Only after a flight is the flag set, and then
    // the waiting boss is shown; the exchange clears it first, since showBoss() does nothing while
    // it is set.
    IEffect* effect = IEffect::createFromID(effects + boss.id % 10, layer, nullptr, [this] {
        ui.hide("m_pEffectLayout");
        if (std::exchange(m_isFleeing, false)) showBoss(), refresh();
    });
    layer->setVisible(effect);
    if (!effect) return nullptr;
    // The layer and the boss's node may have different parents, so the point 115 below the boss's
    // origin goes through world coordinates into those of the layer.
    effect->setPosition(layer->toNodeSpace(place->toWorldSpace(kBelowFeet)));
    effect->ui.text("Text_1", text, tr(boss.Name));
    return effect;
}

// Throws

void CSecretBossUI::onTouchAttack()
{
    using Throw = RuinsManager::Throw;
    const auto* gold = CClientGlobalConfig::singleton().getUICommonIcon(kStakeGold);
    const std::string name = gold ? tr(gold->tid) : "";
    // Without a boss in the scene the kind is None, whatever the manager says; throwNow() then
    // checks again and does nothing.
    const Throw kind = m_scene.hasBoss() ? ruins().getThrow() : Throw::None;
    if (kind == Throw::TooDear) return CSystemTip::showTid("relic_tips_8", name);
    // Only a paid throw is asked about, and only until the player has once agreed; m_asks belongs
    // to this screen object, so a newly opened screen asks again.
    if (kind != Throw::Paid || !m_asks) return throwNow();
    CMessageBoxMgr::singleton().showConfirm(
        {.text = {"relic_tips_7", RuinsManager::getStake(ruins().getMode()), name},
         .stands =
             [] {
                 // The screen may close, the boss may go or the throw may become free while the
                 // question is open, so all three are checked afresh and the screen is looked up
                 // instead of captured.
                 const auto* screen = CSecretBossUI::_getDialog();
                 return screen && screen->m_scene.hasBoss() && ruins().getThrow() == Throw::Paid;
             },
         .buttonText = "item_pop_btn_01"},
        [] {
            auto* screen = CSecretBossUI::_getDialog();
            screen->m_asks = false;
            screen->throwNow();
        });
}

// Checks all conditions itself, as it is also reached from the confirmation, some time after the
// tap. The manager hears of the throw before the animation and of the landing after it; that last
// callback needs no screen.
void CSecretBossUI::throwNow()
{
    using Throw = RuinsManager::Throw;
    const Throw kind = ruins().getThrow();
    if (!m_scene.hasBoss() || (kind != Throw::Free && kind != Throw::Paid)) return;
    ruins().beginThrow();
    m_scene.throwAt(shotOf(ruins().getMode()), [] { ruins().land(); });
}

void CSecretBossUI::showGains(const std::vector<NumberValue>& gains)
{
    constexpr size_t kShown = 4;
    Node *air = ui.find(Name<>("m_pEffectNode")), *list = ui.find(Name<>("m_pLastRewardList")),
         *boss = ui.find(Name<>("m_pBossNode"));
    if (!air || !list || !boss) return;
    needNoTip(toRewards(gains));
    const Vec2 from = air->toNodeSpace(boss->toWorldSpace({})), to = air->toNodeSpace(list->toWorldSpace({}));
    // Each item starts 0.1 s after the one before. It takes 0.25 s to hop, 0.4 s to rest and 0.3 s
    // to fly, so the third lands after 0.2 + 0.95 = 1.15 s.
    float late = 0;
    for (const NumberValue& gain : gains) {
        const auto item = makeRewardItem({RewardInfo::Item, gain.id, gain.value});
        if (!item) continue;
        item->setPosition(from);
        air->addChild(item);
        item->runAction(act::sequence(
            act::delay(late), act::jumpBy(0.25f, {0, 0}, 60, 1), act::delay(0.4f), act::moveTo(0.3f, to),
            act::call([this, gain] {
                // The list takes a gain only when its item lands; a fifth one pushes out the
                // oldest.
                m_gains.insert(m_gains.begin(), gain);
                if (m_gains.size() > kShown) m_gains.pop_back();
                showRewards(
                    ui.find(Name<>("m_pLastRewardList")), toRewards(m_gains), {.side = 76, .perLine = 1});
            }),
            act::removeSelf()));
        late += 0.1f;
    }
}

// The jackpot

void CSecretBossUI::showJackpot()
{
    if (!ruins().isJackpotKnown()) return ui.plain("m_pTotalGoldTxt", "");
    const int64_t now = ruins().getJackpot();
    // With 5000 shown and 9000 known, growJackpot() closes the gap. Only a fall, say to 1000, is
    // shown at once.
    if (m_jackpot && now >= m_jackpot) return; // it grows by and by
    m_jackpot = now;                           // known for the first time, or somebody won it
    // A count that still runs would write its old numbers over the new total.
    if (Text* text = ui.find(Name<Text>("m_pTotalGoldTxt"))) text->stopAllActions();
    ui.plain("m_pTotalGoldTxt", getFormatCount(now));
}

void CSecretBossUI::growJackpot() // each second, as if others threw all the time
{
    constexpr int64_t kLeast = 95;
    const int64_t missing = ruins().getJackpot() - m_jackpot;
    Text* text = ui.find(Name<Text>("m_pTotalGoldTxt"));
    if (!text || !m_jackpot || missing <= 0) return;
    const int64_t before = m_jackpot;
    // Never passes the real total: with 40 missing both bounds are 40, with 1000 missing the step
    // lies between 95 and 1000. The upper bound is cut to INT_MAX because randomInt() gets ints
    // here.
    m_jackpot += randomInt(int(std::min(missing, kLeast)), int(std::min<int64_t>(missing, INT_MAX)));
    text->stopAllActions();
    text->runAction(CountStringTo::create(1, before, m_jackpot));
    ui.text("m_pTotalGodl2", own, getFormatCount(m_jackpot));
}

void CSecretBossUI::showWinners()
{
    const auto& winners = ruins().getWinners();
    for (int place = 1; place <= 3; ++place) {
        // All three places are filled even with fewer winners: a missing one becomes an empty
        // record, whose empty name selects the text for nobody.
        const auto winner = size_t(place) <= winners.size() ? winners[size_t(place) - 1] : StakeRankInfo{};
        const bool isKnown = !winner.playerName.empty();
        ui.show(numbered("m_pTextName_%d", place), ruins().isJackpotKnown());
        ui.show(numbered("m_pTextGold_%d", place), isKnown);
        ui.text(numbered("m_pTextGold_%d", place), "event_cost", getFormatCount(winner.gold));
        if (isKnown)
            ui.text(
                numbered("m_pTextName_%d", place), "relic_text_reward_name", winner.playerName,
                winner.displayNumber);
        else
            ui.text(numbered("m_pTextName_%d", place), "relic_text_reward_name_no");
    }
}

void CSecretBossUI::showHelp(bool on)
{
    ui.show("m_pShader", on);
    ui.show("m_pHelpLayout", on);
    // The texts are filled at each opening, since bosses and drops depend on the mode.
    if (!on) return;
    ui.text("m_pTotalGodl2", own, getFormatCount(m_jackpot));
    const bool isElite = ruins().getMode() == RuinsManager::kFullEffort;
    constexpr int kFirstBoss = 2, kElite = 10, kDrops = 100'000;
    // The ordinary mode describes bosses 2 to 4, the full one 12 to 14. The drops come from rows
    // 100000 and 100001, or 100010 and 100011; an item id of 0 is an empty slot.
    for (int i = 0; i < 3; ++i)
        if (const auto* boss =
                Secret_bossXml::singleton().getCellByKey(kFirstBoss + i + (isElite ? kElite : 0)))
            ui.text(
                numbered("m_pHelpBossDesc%d", i + 1), boss->Dis, boss->reward_top3 / 100,
                boss->reward_top1 / 100, tr(boss->Name));
    Rewards drops;
    for (int row = 0; row < 2; ++row)
        if (const auto* items = Drop_showXml::singleton().getCellByKey(kDrops + row + (isElite ? kElite : 0)))
            for (const int item : {items->itemid1, items->itemid2, items->itemid3, items->itemid4})
                if (item) drops.push_back({RewardInfo::Item, item, 0});
    showRewards(
        ui.find(Name<>("m_pRewardLayout")), drops, {.side = 100, .gap = 24, .perLine = 4, .centred = true});
}

// The building from which expeditions go leads there; the castle shows when a throw is free.
static const KindLook s_throws(
    kCastle,
    [](auto&, BuildingLook& look) {
        // The sign needs both a tip from the manager and the unlocked function, and the castle
        // follows the manager's changes.
        constexpr int kRuins = 7; // a function of the game
        constexpr int kSignThrow = 8304;
        if (ruins().getTipNum() && PlotTaskManager::singleton().isMainUIFunctionUnlock(kRuins))
            look.idle(kSignThrow);
    },
    [](LookChanges& changes) { changes.follow(kCastle, ruins().changed); });
