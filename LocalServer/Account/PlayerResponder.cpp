#include "Base/DateTime.h"
#include "Base/WordFilters.h"
#include "Config/City.h"
#include "Config/Global.h"
#include "Config/Shop.h"
#include "Config/Xml/Castle.h"
#include "Config/Xml/Chat.h"
#include "Config/Xml/Lord.h"
#include "LocalServer/Account/Praise.h"
#include "LocalServer/Account/Signatures.h"
#include "LocalServer/City/City.h"
#include "LocalServer/County.h"
#include "LocalServer/Effects.h"
#include "LocalServer/Events/Counts.h"
#include "LocalServer/Events/EventCalendar.h"
#include "LocalServer/League/Empire.h"
#include "LocalServer/League/KnownLeagues.h"
#include "LocalServer/League/Leagues.h"
#include "LocalServer/League/Membership.h"
#include "LocalServer/League/Residents.h"
#include "LocalServer/Lord/Bag.h"
#include "LocalServer/Lord/Pieces.h"
#include "LocalServer/Lord/Prison.h"
#include "LocalServer/Lord/WarRecord.h"
#include "LocalServer/Map/MapLand.h"
#include "LocalServer/Paying.h"
#include "LocalServer/Wars/Battlefield.h"
#include "Protocol/Account/AFAppEventMsg.h"
#include "Protocol/Account/AttributeMsg.h"
#include "Protocol/Account/ExtraAttributeMsg.h"
#include "Protocol/Account/PushMsg.h"
#include "Protocol/Account/SystemMsg.h"
#include "Protocol/City/CityBuffMsg.h"
#include "Protocol/League/LeagueElements.h"
#include "Protocol/Social/ChatMsg.h"

namespace {
struct Player {
    std::string name = "Merrit of Larkstead", signature;
    uint32_t portrait = 1;
    int32_t chatBox = 0, chatBubble = 0, vigour = 80;
    std::map<int32_t, int64_t> extra = {{12, 100}, {15, 2000200}, {23, 1}, {24, 3},
                                        {38, 501}, {75, 3},       {80, 1}, {81, 10}};
    std::set<int32_t> closedPushes;
    // Power, 12, is that of all that he has.
    std::map<int32_t, int64_t> wealth = {
        {1, 5000}, {2, 800},   {3, 120'000}, {4, 120'000}, {5, 60'000}, {6, 30'000},       {8, 600},
        {9, 2500}, {10, 650},  {12, 28'575}, {19, 3},      {22, 500},   {23, 0},           {26, 330},
        {29, 12},  {30, 1500}, {32, 0},      {38, 130},    {41, 260},   {kAttrKills, 4240}};
    uint32_t figure = 1;
    std::map<int64_t, std::string> signatures; // that he wrote for others
    std::map<int32_t, int64_t> bubbles;        // owned for a time: until then

    static Player ofNewPlayer()
    {
        Player player;
        player.vigour = 100;
        player.extra = {{15, 2000200}, {81, 10}};
        for (auto& [attribute, amount] : player.wealth)
            amount = 0;
        player.wealth[1] = 300;
        player.wealth[3] = player.wealth[4] = 12'000;
        player.wealth[kAttrPower] = 745;
        player.wealth[19] = player.wealth[29] = 1; // the first levels of VIP and lord
        return player;
    }
};
constexpr int kAccountFlags = 23; // an extra attribute
enum { kHasName = 1, kWelcome = 2, kWelcomed = 4, kGreatWelcome = 16, kGreatlyWelcomed = 32 };
constexpr int kFirstDays = 661; // an event of new players: it begins with the account
} // namespace

std::string playerName(LocalServer& server)
{
    return server.data<Player>("Player").name;
}

int32_t playerHead(LocalServer& server)
{
    return int32_t(server.data<Player>("Player").portrait);
}

int32_t playerFigure(LocalServer& server)
{
    return int32_t(server.data<Player>("Player").figure);
}

std::pair<int32_t, int32_t> playerChatLook(LocalServer& server)
{
    const auto& own = server.data<Player>("Player");
    return {own.chatBox, own.chatBubble};
}

static CMSG_ATTRIBUTE_INFO attributes(LocalServer& server, const Player& own)
{
    const auto wealth = [&](int attribute) { // a save from before may lack it
        const auto found = own.wealth.find(attribute);
        return found == own.wealth.end() ? Player().wealth.at(attribute) : found->second;
    };
    return {
        .name = own.name,
        .lordLevel = uint8_t(wealth(29)),
        .lordExp = int32_t(wealth(30)),
        .headId = own.portrait,
        .battlePower = wealth(12),
        .energy = own.vigour,
        .gold = wealth(1),
        .boundGold = wealth(2),
        .wood = wealth(4),
        .food = wealth(3),
        .ironMine = wealth(5),
        .silverMine = wealth(6),
        .attribute13 = wealth(kAttrKills),
        .leagueHonor = int32_t(own.wealth.contains(9) ? own.wealth.at(9) : 2500),
        .vipLevel = uint8_t(wealth(kAttrVipLevel)),
        .vipPoints = int32_t(wealth(kAttrVipPoints)),
        .serverTime = server.now(),
        .attribute8 = wealth(8),
        .forgeMaterial = wealth(22),
        .overlordTimes = wealth(32),
        .battleMapType = uint8_t(wealth(23)),
        .signature = own.signature,
        .battleMapEndTime = server.now() + 86'400,
        .lordModelId = uint8_t(own.figure),
        .registerTime = periodOf(server, kFirstDays).begin,
        .chatBoxId = own.chatBox,
        .championshipValue = wealth(26),
        .huntEndTime = (server.now() / kWeekSec + 1) * kWeekSec,
        .pveMedals = wealth(38),
        .mallPoints = wealth(41),
        .chatBubbleId = own.chatBubble,
    };
}

void useBubbleItem(LocalServer& server, int32_t item)
{
    for (const auto* type : Chat_bubbleXml::singleton().getDataArr())
        for (const auto* bubble : type->getDataArr()) {
            if (bubble->ItemID != item) continue;
            int64_t& end = server.data<Player>("Player").bubbles[bubble->ID];
            end = std::max(end, server.now()) + bubble->Times * kDaySec;
            return server.push(CMSG_CHAT_ADD_BUBBLE_RETURN{.bubble = {bubble->ID, end}});
        }
}

static constexpr int kVigourEnd = 22; // an extra attribute: when the next point is back

// Point by point, while the player is away, too.
static void recover(LocalServer& server, Player& own)
{
    constexpr int kFaster = 115;
    const auto& rules = CGlobalConfig::singleton();
    const int64_t step = std::max<int64_t>(1, shortened(server, rules.VigourTime, kFaster));
    int64_t& end = own.extra[kVigourEnd];
    if (!end) end = server.now() + step;
    for (; end <= server.now() && own.vigour < rules.getMaxVigour(); end += step)
        ++own.vigour;
    if (own.vigour >= rules.getMaxVigour()) end = 0;
}

static std::vector<ExtraAttributeEntry> piecesOf(const County::Resident& who) // as good as his castle
{
    std::vector<ExtraAttributeEntry> pieces;
    for (int part = 1; part <= 6; ++part) {
        if ((who.id + part) % 3 == 0) continue; // nobody has them all
        uint32_t best = 0;
        for (const auto* row : Lord_equipXml::singleton().getDataArr())
            if (row->parts == part && row->lv <= who.castle) best = uint32_t(row->id);
        if (best) pieces.push_back({uint32_t(part), best, 0, 0, 0, 0, uint8_t(part - 1)});
    }
    return pieces;
}

static ExtraAttributeData details(
    LocalServer& server, const County::Resident& who, std::pair<uint32_t, uint32_t> post,
    const Signature& signature)
{
    const uint32_t castle = who.castle;
    return {
        .playerId = uint64_t(who.id),
        .name = who.name,
        .leagueId = who.league.id,
        .infoText1 = who.league.name,
        .serverId = kingdomOf(server, who.id),
        .lordSkin = uint8_t(figureOf(who)),
        .infoValue1 = castle + 3,
        .infoValue2 = castle * 90,
        .infoCount1 = int64_t(powerOf(server, uint64_t(who.id))),
        .infoCount2 = beatenBy(server, uint64_t(who.id)),
        .infoValues =
            {castle * 3, castle, 14, 3, 75, castle * 210, 12, castle * 35, post.first, post.second,
             uint32_t(who.league.flag)},
        .infoFlag = uint8_t(languageOf(who)),
        .entries = piecesOf(who),
        .signatureType = signature.kind,
        .signature = signature.text,
        .infoValue4 = castle,
        .infoValue5 = uint32_t(who.head),
        .infoText2 = who.league.shortName,
        .infoValue6 = uint16_t(std::min<uint32_t>(3, castle / 6))};
}

static ExtraAttributeData selfAsOther(LocalServer& server, const Player& own)
{
    const WarRecord& war = warRecordOf(server);
    const uint32_t share = 100 * war.won / std::max(1u, war.won + war.lost);
    const auto post = postOf(server, server.playerId);
    std::vector<ExtraAttributeEntry> pieces;
    for (const LordEquipInfo& piece : piecesWorn(server)) {
        const auto& [first, second, third, fourth] = piece.gems;
        pieces.push_back(
            {uint32_t(piece.equipId), uint32_t(piece.configId), uint32_t(first), uint32_t(second),
             uint32_t(third), uint32_t(fourth), piece.slot});
    }
    return {
        .playerId = uint64_t(server.playerId),
        .name = own.name,
        .leagueId = uint32_t(ownLeague(server).id),
        .infoText1 = ownLeague(server).name,
        .serverId = homeServer(server),
        .lordSkin = uint8_t(own.figure),
        .infoValue1 = uint8_t(own.wealth.at(kAttrLordLevel)),
        .infoValue2 = uint32_t(own.wealth.at(kAttrLordExp)),
        .infoCount1 = own.wealth.at(12),
        .infoCount2 = server.has(kAttrKills),
        .infoValues =
            {war.won, war.lost, war.heldOff, war.wallsLost, share, war.fallen, war.scouted, war.healed,
             post.first, post.second, ownLeague(server).flag},
        .infoFlag = 1,
        .entries = pieces,
        .signature = own.signature,
        .infoValue4 = uint32_t(castleOf(server)),
        .infoValue5 = own.portrait,
        .infoText2 = ownLeague(server).shortName,
        .infoValue6 = uint16_t(titleOf(server))};
}

Signature signatureOf(LocalServer& server, int64_t player)
{
    const auto& own = server.data<Player>("Player");
    const std::string captor = captorOf(server, player);
    if (player == server.playerId && captor.empty()) return {.text = own.signature};
    const std::string written = lookUp(own.signatures, player, std::string());
    if (!written.empty()) return {Signature::OfCaptor, written};
    if (!captor.empty()) return {Signature::Captured, captor};
    return {.text = player == County::kPike.id ? "Soup on Fridays" : ""};
}

void praiseWork(LocalServer& server, int64_t power, int64_t lordExp)
{
    int64_t& own = server.data<Player>("Player").wealth[kAttrPower];
    server.push(CMSG_SYN_ATTRIBUTE_CHANGE{.attributeNumber = kAttrPower, .value = own += power});
    server.earn(kAttrLordExp, lordExp);
}

static void tellMembers(LocalServer& server) // how he is called and looks: not all lists of them ask again
{
    const auto player = uint64_t(server.playerId);
    if (const uint32_t rank = lookUp(ownLeague(server).ranks, player, 0u)) setRank(server, player, rank);
}

static bool mayWearFrame(LocalServer& server, int frame)
{
    enum { kOfKing = 2, kOfEmperor, kOfSkin = 5 };
    const auto* row = Chat_boxXml::singleton().getCellByKey(frame);
    switch (row ? row->ConditionType : 0) {
    case kOfKing: return isKing(server);
    case kOfEmperor: return isEmperor(server);
    case kOfSkin: return hasSkin(server, row->ConditionValue);
    default: return true; // what he has become, he stays
    }
}

static void rewardLord(LocalServer& server, int64_t level)
{
    constexpr uint8_t kLord = 1;
    const auto* reward = CUpRewardConfig::singleton().getLordReward(int(level));
    if (!reward) return;
    addAll(server, *reward);
    server.push(CMSG_SYN_UPGRADE_REWARD{.rewardFlag = kLord, .cityLevel = int16_t(level)});
}

static void welcomeBack(LocalServer& server, int64_t& flags) // who has been away for long
{
    constexpr int64_t kLong = 14 * kDaySec;
    const int64_t last = std::exchange(server.data<int64_t>("LastVisit"), server.now());
    const int64_t away = last ? server.now() - last : 0;
    if (away < kLong) return;
    flags = (flags | kWelcome) & ~kWelcomed;
    if (away >= 2 * kLong) flags = (flags | kGreatWelcome) & ~kGreatlyWelcomed;
}

static Responder player([](LocalServer& server) {
    auto& own = server.data<Player>("Player");
    const auto change = [&](int32_t attribute, int64_t value) {
        constexpr int kShown = 1; // beside the number, if it is the power
        server.push(
            CMSG_SYN_ATTRIBUTE_CHANGE{.attributeNumber = attribute, .value = value, .changeType = kShown});
    };
    const auto climb = [&, change](int attribute, int64_t& gathered, auto neededAt) { // whole levels
        int64_t& level = own.wealth.try_emplace(attribute, Player().wealth.at(attribute)).first->second;
        const int64_t before = level;
        for (int64_t needed = neededAt(int(level)); needed && gathered >= needed;
             needed = neededAt(int(level)))
            gathered -= needed, ++level;
        if (level == before) return;
        for (int64_t reached = before; attribute == kAttrLordLevel && reached < level;)
            rewardLord(server, ++reached); // seen before the new level itself
        change(attribute, level);
        const auto& levels = Lord_level_growXml::singleton();
        const auto *from = levels.getCellByKey(int(before)), *to = levels.getCellByKey(int(level));
        if (attribute == kAttrLordLevel && from && to) server.earn(kAttrPower, to->Power - from->Power);
    };
    server.earn = [&, change, climb](int attribute, int64_t amount) {
        if (attribute == kAttrVigour) {
            own.vigour = int32_t(std::max<int64_t>(0, own.vigour + amount));
            recover(server, own);
            server.setExtra(kVigourEnd, own.extra[kVigourEnd]);
        }
        int64_t& owned = own.wealth[attribute];
        const int64_t before = owned;
        owned = attribute == kAttrVigour ? own.vigour : std::max<int64_t>(0, owned + amount);
        if (attribute == kAttrGold && owned < before) {
            s_hasPaid = true;
            countSpentGold(server, before - owned);
        }
        if (attribute == kAttrLordExp)
            climb(kAttrLordLevel, owned, [](int level) {
                const auto& levels = Lord_level_growXml::singleton();
                return levels.getCellByKey(level + 1) ? levels.getCellByKey(level)->Exp : 0;
            });
        if (attribute == kAttrVipPoints)
            climb(kAttrVipLevel, owned, [](int level) {
                const auto* row = CVipCfg::singleton().getVipCfgInfo(level);
                return row ? row->VipPoint : 0;
            });
        change(attribute, owned);
    };
    server.has = [&](int attribute) { return own.wealth[attribute]; };
    server.setExtra = [&](int number, int64_t value) {
        own.extra[number] = value;
        server.push(CMSG_SYN_EXTRA_ATTRIBUTE_CHANGE{.extraAttributeNumber = number, .value = value});
    };
    server.onNewDay([&] {
        for (const int marks : {18, 61, 62, 71, 72, 80, 87})
            server.setExtra(marks, 0); // he may be in the game
    });
    server.onEnterFirst([&] {
        welcomeBack(server, own.extra[kAccountFlags]);
        recover(server, own);
        server.push(attributes(server, own));
    });
    server.onEnter([&] {
        server.push(CMSG_EXTRA_ATTRIBUTE_INFO{.extraAttributes = own.extra});
        CMSG_CHAT_SYNC_BOX_BUBBLE bubbles;
        for (const auto& [bubble, end] : own.bubbles)
            bubbles.bubbles.push_back({bubble, end});
        server.push(bubbles);
        server.push(CMSG_SYN_CLOSE_PUSH{.closedTypes = {own.closedPushes.begin(), own.closedPushes.end()}});
    });
    server.onChanged([&, change] {
        constexpr int kFrame = 27;
        if (!own.chatBox || mayWearFrame(server, own.chatBox)) return;
        change(kFrame, own.chatBox = 0);
    });
    server.on<CMSG_NPC_REWARD_REQUEST>([&](auto& request) {    // 0: his answer was right
        constexpr int32_t kAnswers = 18, kSackOfGrain = 10001; // an extra attribute, an item
        if (own.extra[kAnswers] >= CGlobalConfig::singleton().NPC_Reward.Count)
            return server.setExtra(kAnswers, own.extra[kAnswers]);
        server.setExtra(kAnswers, own.extra[kAnswers] + 1);
        if (request.npcRewardId) return;
        addItems(server, kSackOfGrain, 1);
        server.push(CMSG_REWARD_BOX{.rewards = {{kSackOfGrain, 1}}});
    });
    server.on<CMSG_CHANGE_NAME_REQUEST>([&](auto& request) {
        enum { kNotAllowed = 1, kTaken = 3 };
        const auto refuse = [&](int8_t why) {
            server.push(CMSG_CHANGE_NAME_RETURN{.name = own.name, .result = why});
        };
        const auto isHis = [&](const auto* one) { return one->name == request.newName; };
        if (!CNameFilterWords::singleton().allows(request.newName)) return refuse(kNotAllowed);
        if (std::ranges::any_of(County::kAll, isHis)) return refuse(kTaken);
        const int64_t flags = own.extra[kAccountFlags];
        const bool isFirst = !(flags & kHasName); // that one costs no gold
        const bool isPaid = request.itemId
            ? spendItems(server, request.itemId, 1)
            : isFirst || spend(server, {kAttrGold, CGlobalConfig::singleton().ChangeName.Gold});
        if (!isPaid) return refuse(kNotAllowed);
        own.name = request.newName;
        if (isFirst) server.setExtra(kAccountFlags, flags | kHasName);
        server.push(CMSG_CHANGE_NAME_RETURN{.name = own.name});
        tellServers(server); // he may be the king
        tellCastles(server);
        tellMembers(server);
    });
    server.on<CMSG_CHANGE_SIGNATURE_REQUEST>([&](auto& request) {
        const bool isOwn = int64_t(request.playerId) == server.playerId;
        (isOwn ? own.signature : own.signatures[int64_t(request.playerId)]) = request.signature;
        const auto& rules = City_signatureXml::singleton().getDataArr();
        if (!rules.empty()) server.earn(kAttrGold, -(isOwn ? rules[0]->CostSelf : rules[0]->CostOther));
        server.push(
            CMSG_CHANGE_SIGNATURE_RETURN{.playerId = request.playerId, .signature = request.signature});
        tellCastles(server); // it stands below one of them
    });
    server.on<CMSG_CHANGE_AVATAR_REQUEST>([&, change](auto& request) {
        const auto& global = CGlobalConfig::singleton();
        request.avatarParam2 ? addItems(server, int32_t(request.avatarParam2), -1)
                             : server.earn(global.getHeadChangeCostType(), -global.getHeadChangeCost());
        own.figure = request.avatarParam1;
        change(28, own.figure);
    });
    server.on<CMSG_CHANGE_LORD_HEAD>([&, change](auto& request) {
        own.portrait = uint32_t(request.headId);
        change(31, request.headId);
        tellMembers(server);
    });
    server.on<CMSG_CHANGE_CHAT_BOX>([&, change](auto& request) {
        own.chatBox = request.chatBoxId;
        change(27, request.chatBoxId);
    });
    server.on<CMSG_CHANGE_CHAT_BUBBLE>([&, change](auto& request) {
        own.chatBubble = request.bubbleId;
        change(43, request.bubbleId);
    });
    server.on<CMSG_USE_ITEM_AND_CHANGE_CHAT_BUBBLE>([&, change](auto& request) {
        for (const auto* type : Chat_bubbleXml::singleton().getDataArr())
            if (const auto* bubble = type->getCellByKey(request.bubbleId); bubble && bubble->ItemID) {
                addItems(server, bubble->ItemID, -1);
                useBubbleItem(server, bubble->ItemID);
            }
        own.chatBubble = request.bubbleId;
        change(43, request.bubbleId);
    });
    server.on<CMSG_ENERGY_CD_END>([&, change](auto&) {
        if (server.hasEnded(own.extra[kVigourEnd])) recover(server, own);
        change(kAttrVigour, own.vigour);
        server.setExtra(kVigourEnd, own.extra[kVigourEnd]);
    });
    server.on<CMSG_GET_OTHER_EXTRA_ATTRIBUTE>([&](auto& request) {
        if (int64_t(request.playerId) == server.playerId)
            return server.push(CMSG_SYN_OTHER_EXTRA_ATTRIBUTE{.data = selfAsOther(server, own)});
        auto post = postOf(server, int64_t(request.playerId));
        if (const int32_t chained = slavePostOf(server, int64_t(request.playerId)); chained && !post.first)
            post = {kThrone, chained};
        asResident(server, request.playerId, [&](const County::Resident& who) {
            server.push(CMSG_SYN_OTHER_EXTRA_ATTRIBUTE{
                .data = details(server, who, post, signatureOf(server, who.id))});
        });
    });
    const auto take = [&](int reward) { // false: he has it
        const int64_t flags = own.extra[kAccountFlags];
        server.setExtra(kAccountFlags, flags | reward);
        return !(flags & reward);
    };
    server.on<CMSG_RECEIVE_FIRST_BIND_REWARD>([&, take](auto&) {
        if (take(8)) server.earn(kAttrGold, CGlobalConfig::singleton().FirstBind.Gold);
    });
    server.on<CMSG_RECEIVE_OLD_PLAYER_REWARD>([&, take](auto& request) {
        const auto& rewards = CGlobalConfig::singleton().PlayerReturnreward;
        if (take(request.rewardIndex ? kGreatlyWelcomed : kWelcomed))
            addAll(server, request.rewardIndex ? rewards.Reward2 : rewards.Reward);
    });
    server.on<CMSG_NPC_HELP_REQUEST>([&](auto& request) {
        const auto& price = CGlobalConfig::singleton().NpcHelp.Cost;
        server.earn(price.id, -price.value);
        server.push(CMSG_NPC_HELP_RETURN{.helpType = request.helpType});
    });
    server.on<CMSG_CHANGE_PUSH_REQUEST>([&](auto& request) {
        request.closed ? (void) own.closedPushes.insert(int32_t(request.typeId))
                       : (void) own.closedPushes.erase(int32_t(request.typeId));
    });
});

// The milestones that the game has told of: each is told once, on whatever device.
static Responder milestones([](LocalServer& server) {
    auto& told = server.data<std::map<int32_t, int32_t>>("Milestones");
    server.onEnter([&] {
        CMSG_AF_INFO all;
        for (const auto& [event, value] : told)
            all.events.push_back({event, value});
        server.push(all);
    });
    server.on<CMSG_ADD_AF_OPERATE>([&](auto& request) { told[request.eventId] = request.value; });
});
