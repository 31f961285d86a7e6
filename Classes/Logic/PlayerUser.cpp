/*
 * Holds what the client knows of the player: account, attributes, effects, and what things would
 * cost him in gold. Costs of a request under way are held as promises, which getResValue subtracts
 * until a new value arrives or the patience runs out, and the gold prices build on that reduced
 * stock. Login goes through setAccount to changePlayer, which empties the state of the former
 * player before the game reloads. Effects and extra attributes are merged in as they come, and
 * listeners are told after the storing.
 */
#include "Logic/PlayerUser.h"

#include "App/AuthManager.h"
#include "App/CSystemEnvironment.h"
#include "App/GameFacts.h"
#include "Base/LookUp.h"
#include "Base/SSTimer.h"
#include "Config/Global.h"
#include "Config/Item.h"
#include "Config/Monster.h"
#include "Config/Xml/EventHub.h"
#include "Engine/Core/KeyValueStore.h"
#include "Engine/Core/MadeHere.h"
#include "Logic/Bag/ItemManager.h"
#include "Logic/GameReloadManager.h"
#include "Protocol/Codec.h"

static constexpr int kAccountIsBound = 8; // of the account flags

int64_t Player::find(const Values& values, int number)
{
    return lookUp(values, number, 0);
}

bool Player::Promise::isAwaited() const
{
    return SSTimer::getAwakeMS() - sinceMs < SSTimer::kPatienceMs;
}

void Player::setValue(int attribute, int64_t value)
{
    m_attributes[attribute] = value;
    // A new value settles the oldest promise for this attribute, as promises are appended in
    // order. With 1000 held and promises of 100 and 50, 850 is shown; when 900 arrives, the 100
    // goes and 900 - 50 is still 850.
    const auto kept =
        std::ranges::find(m_promises, attribute, [](const Promise& one) { return one.cost.id; });
    if (kept != m_promises.end()) m_promises.erase(kept);
}

int64_t Player::getResValue(int attribute) const
{
    int64_t left = getValue(attribute);
    for (const Promise& one : m_promises)
        if (one.cost.id == attribute && one.isAwaited()) left -= one.cost.value;
    return std::max<int64_t>(0, left);
}

void Player::hold(const std::vector<NumberValue>& costs)
{
    // Promises that ran out no longer count in getResValue; they are removed here so that the list
    // doesn't grow.
    std::erase_if(m_promises, [](const Promise& one) { return !one.isAwaited(); });
    for (const NumberValue& cost : costs)
        m_promises.push_back({cost, SSTimer::getAwakeMS()});
}

static void callAt(int64_t awakeMs, const std::function<void()>& function) // the time away doesn't count
{
    // If the timer fires before the awake clock has got there, it is set again for the rest.
    const int64_t leftMs = awakeMs - SSTimer::getAwakeMS();
    if (leftMs <= 0) return function();
    DelayCaller::callOnce([=] { callAt(awakeMs, function); }, leftMs);
}

void PlayerUser::promise(const std::vector<NumberValue>& costs)
{
    // Takes a copy of the costs, because it runs once more long after this call has returned.
    const auto tell = [costs] {
        for (const NumberValue& cost : costs)
            GetMainPlayer()->spendableChanged(cost.id);
    };
    hold(costs);
    tell();
    // When the patience is over, getResValue rises again without any setValue, so the listeners
    // must be told a second time. The clock is read after hold, which makes sure that the promises
    // have run out by then.
    callAt(SSTimer::getAwakeMS() + SSTimer::kPatienceMs, tell);
}

void PlayerUser::init()
{
    auto& environment = CSystemEnvironment::singleton();
    const auto& stored = environment.getGameSettings();
    m_serverId = stored.serverId.value_or(0);
    m_loginId = stored.loginId.value_or(0);
    setInputID(stored.guestId.value_or(0));
    listen(environment.saving, [this](SStoredGameSettings& settings) {
        settings.serverId = m_serverId;
        settings.loginId = m_loginId;
        settings.guestId = m_inputId;
    });

    auto& facts = GameFacts::singleton();
    facts.accountId = [] { return GetMainPlayer()->getQoxID(); };
    facts.serverId = [] { return GetMainPlayer()->getServerId(); };
    facts.extraAttribute = [](int number) { return GetMainPlayer()->getExtraAttr(number); };
}

uint64_t PlayerUser::getQoxID() const
{
    return uint64_t(getLoginID(IsPCGuest()));
}

std::string PlayerUser::getKey(const std::string& name) const
{
    return std::to_string(getQoxID()) + '-' + name;
}

void PlayerUser::changePlayer(int64_t loginId)
{
    // The same player logging in again keeps everything.
    if (loginId == getLoginID(IsPCGuest())) return;
    setLoginID(loginId, IsPCGuest());
    // Resets only the Player part. What PlayerUser itself keeps for a player must be cleared by
    // hand below, before the reload begins.
    static_cast<Player&>(*this) = {}; // the server need not name all that the one before had
    m_extraAttributes.clear();
    m_reConnectToken.clear();
    clearEffectInfo();
    GameReloadManager::singleton().changePlayer();
}

void PlayerUser::setAccount(const SAccountLogin& login)
{
    // Comes first, so that the former player's state is gone before the new account's data is
    // filled in. setBind comes last, as its listeners may read the other fields.
    changePlayer(login.loginId);
    m_accessKey = login.accessKey;
    m_accessTime = wallClockMs() / 1000;
    m_account = login.accountName;
    m_loginType = login.loginType;
    setBind(login.isBound);
}

void PlayerUser::setBind(bool isBound)
{
    m_isBound = isBound;
    bindChanged();
}

void PlayerUser::setExtraAttr(int number, int64_t value)
{
    // Compares with the old value and so must precede the storing. Only a step of exactly one
    // counts: from 7 to 8 stores 9, if there is such a level, while a jump from 0 to 8 leaves the
    // stored choice alone.
    if (number == kExtraMonsterLevel && getExtraAttr(number) + 1 == value) {
        const int next = int(value + 1); // the search offers it the next time
        if (next <= CMonsterConfig::singleton().maxMonsterLv)
            KeyValueStore::singleton().setInt(getKey("UDEF_MonsterLv"), next);
    }
    m_extraAttributes[number] = value;
    if (number == kExtraCodecKey) CMsgCodec::setServerKey(unsigned(value));
    // The flag can only set the bond: a value without it leaves m_isBound as it is.
    if (number == kExtraAccountFlags && (value & kAccountIsBound)) setBind(true);
    extraAttrStored(number, value);
}

int32_t PlayerUser::getEffectValue(int effect) const
{
    return lookUp(m_effects, effect, 0);
}

void PlayerUser::setEffectInfo(const Effects& fromServer)
{
    // Effects that are not named keep their values; clearEffectInfo is what removes them.
    for (const auto& [effect, value] : fromServer)
        m_serverEffects[effect] = m_effects[effect] = value;
    effectsReceived(fromServer);
}

void PlayerUser::clearEffectInfo()
{
    m_serverEffects.clear();
    m_effects.clear();
}

unsigned PlayerUser::getTimeSpeed(const std::vector<int>& effects, unsigned seconds) const
{
    constexpr int64_t kUsual = 10'000;
    int64_t speed = kUsual;
    for (int effect : effects)
        speed += getEffectValue(effect);
    // In whole numbers as the server counts: in a float 240 seconds would take 199 at +20%, not 200.
    return unsigned(seconds * kUsual / std::max(kUsual, speed));
}

static int64_t goldFor(int kind, int64_t amount)
{
    return CValueCountConfig::singleton().costImpl(unsigned(kind), amount);
}

int64_t PlayerUser::getSingleTimeCost(int kind, int64_t amount) const
{
    // Kinds above this bound are not looked up among the attributes, so their full amount is paid
    // for.
    const int64_t held = kind > kAttrChatBubble ? 0 : getResValue(kind);
    return goldFor(kind, std::max<int64_t>(0, amount - held));
}

// Serves both widths of cost entries. Where the price subtracts what is held, each kind should
// stand in the list once, since every entry is set against the whole stock.
template <class Costs, class Price>
static int64_t sum(const Costs& costs, Price price)
{
    int64_t gold = 0;
    for (const auto& [kind, amount] : costs)
        gold += price(kind, amount);
    return gold;
}

int64_t PlayerUser::getResourceAndTimeCost(const std::vector<NumberValue>& costs) const
{
    return sum(costs, [this](int kind, int64_t amount) { return getSingleTimeCost(kind, amount); });
}

int64_t PlayerUser::getResourceAndTimeCost(const std::vector<NumberValue64>& costs) const
{
    return sum(costs, [this](int kind, int64_t amount) { return getSingleTimeCost(kind, amount); });
}

// The price of the full amounts, whatever the player holds.
int64_t PlayerUser::getResourceAndTimeCost2(const std::vector<NumberValue>& costs) const
{
    return sum(costs, goldFor);
}

int64_t PlayerUser::getItemCost(const std::vector<NumberValue>& items) const
{
    int64_t gold = 0;
    for (const auto& item : items) {
        const auto* row = ItemConfig::singleton().getItemInofByID(item.id);
        // Widened before the subtraction, so that a surplus comes out negative and adds nothing.
        const int64_t missing = int64_t(item.value) - ItemManager::singleton().getItemCount(item.id);
        if (row && missing > 0) gold += missing * row->Price;
    }
    return gold;
}

int PlayerUser::getBuildingFreeTime() const
{
    return CGlobalConfig::singleton().getBuildingFreeTimeWithoutEffect() +
        getEffectValue(kEffectFreeBuildingTime);
}

int PlayerUser::getMaxMarchCount() const
{
    return CGlobalConfig::singleton().getQueueCount() + getEffectValue(kEffectMoreMarches);
}

int PlayerUser::getHeroInQueueCount() const
{
    const auto& rules = CGlobalConfig::singleton();
    return std::min(rules.getHeroCountInQueue(), rules.getMaxHeroCountInQueue());
}

int PlayerUser::getAlienBuyAtkTimesCost(bool& isOver) const
{
    constexpr int kAttacksOnInvaders = 2;
    const int64_t bought = getExtraAttr(kExtraInvaderPurchases);
    int price = 0;
    isOver = false;
    // Relies on rows with rising limits. With limits 2 and 5 at prices 10 and 20, the first two
    // purchases cost 10, the next three 20; after five, isOver is set and 20 is still returned. A
    // price of -1 ends the list early.
    for (const auto* row : ConsumptionXml::singleton().getDataArr()) {
        if (row->type != kAttacksOnInvaders) continue;
        if (row->Price == -1) break;
        price = row->Price;
        if (row->Limit > bought) return price;
    }
    isOver = true;
    return price;
}

int64_t PlayerUser::getLeagueCoolDown() const
{
    // An end that has passed gives 0, not a negative time.
    return std::max<int64_t>(0, getExtraAttr(kExtraLeagueCoolDownEnd) - SSTimer::getServerTime());
}

MADE_HERE(PlayerUser);
