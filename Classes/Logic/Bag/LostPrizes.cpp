#include "Logic/Bag/LostPrizes.h"

#include "Engine/Core/MadeHere.h"
#include "Logic/Bag/Gains.h"
#include "Logic/City/CBuildingDataManager.h"
#include "Logic/Science/CScienceManager.h"
#include "Logic/Tip.h"
#include "Logic/ToldAgain.h"
#include "Net/PaidOnce.h"
#include "Net/SentRequests.h"
#include "Protocol/Account/SystemMsg.h"
#include "Protocol/City/BuildingMsg.h"
#include "Protocol/City/BuildingOperation.h"
#include "Protocol/City/ScienceMsg.h"
#include "Protocol/Events/LuckyBoxMsg.h"
#include "Protocol/Events/LuckyWheelMsg.h"
#include "Protocol/Events/SecretBossMsg.h"
#include "Protocol/Events/SolomonMsg.h"
#include "Protocol/Family/WifeMsg.h"
#include "Protocol/League/LeagueTechMsg.h"
#include "Protocol/Map/BuildupMsg.h"
#include "Protocol/Map/MarchMsg.h"
#include "Protocol/Social/ChatMsg.h"

void LostPrizes::init()
{
    using Self = LostPrizes;
    receive(
        &Self::onAnswer<CMSG_WHEEL_TURN_RETURN>, &Self::onAnswer<CMSG_LUCKY_TURNTABLE_TURN_RETURN>,
        &Self::onAnswer<CMSG_LUCKY_TURNTABLE_TURN_NEW_SERVER_RETURN>,
        &Self::onAnswer<CMSG_SOLOMON_ROLL_DICE_RETURN>, &Self::onAnswer<CMSG_ATTACK_SECRET_BOSS_RETURN>,
        &Self::onAnswer<CMSG_ATTACK_SECRET_BOSS_TEN_RETURN>, &Self::onAnswer<CMSG_WIFE_ANSWER_RETURN>,
        &Self::onAnswer<CMSG_WIFE_PRICK_BUBBLE_NUM_RETURN>, &Self::onAnswer<CMSG_WIFE_WATERING_RETURN>,
        &Self::onAnswer<CMSG_WIFE_DINING_ROOM_NUM_RETURN>, &Self::onAnswer<CMSG_WIFE_BEDROOM_NUM_RETURN>,
        &Self::onAnswer<CMSG_WIFE_CARD_FINISH_RETURN>, &Self::onAnswer<CMSG_WIFE_HUNTING_RESULT_RETURN>,
        &Self::onAnswer<CMSG_WIFE_QUICK_FINISH_DATE_RETURN>, &Self::onAnswer<CMSG_SYSTEM_MESSAGE>);
    listen(SentRequests::singleton().sent, [this](unsigned id) {
        if (id != CMSG_KEEPLIVE{}.id && id != CMSG_KEEP_LIVE_TEST{}.id) m_askedMs = SSTimer::getTimeCountMS();
    });
    listen(game().loginLeft, [this] { tell(); });
    listen(game().userInfoComplete, [this] { tell(); });
}

void LostPrizes::expect()
{
    if (isToldAgain()) return; // the bag is empty until then, and all of it would be a prize
    auto& had = m_had->emplace(SSTimer::getAwakeMS());
    for (const ClientItem* item : ItemManager::singleton().getHaveCountItem())
        had.items[item->id] = item->count;
}

void LostPrizes::lineBroke()
{
    if (SSTimer::getTimeCountMS() - m_askedMs >= SSTimer::kPatienceMs || *m_had) return;
    expect();
    if (*m_had) (*m_had)->inDialog = false; // a reward, a letter's gift, a purchase: most of them are small
}

// Its answer went with the line, but he sees that it was heard.
static bool isUnderWay(const CMsg& request)
{
    CMSG_SCIENCE_NORMAL_STUDY_REQUEST study;
    if (request.id() == study.id && getData(study, request.GetBuf()))
        return CScienceManager::singleton().getAllScienceInfo()->runningId == study.scienceId;
    CMSG_BUILDING_OPERAT_REQUEST work;
    if (request.id() != work.id || !getData(work, request.GetBuf())) return false;
    using enum BuildingOperation;
    const auto operation = BuildingOperation(work.operation);
    const CMainCityBuilding* building = CBuildingDataManager::singleton().getBuilding(work.position);
    return operation == Collect // it is brought in by itself
        || ((operation == Build || operation == Upgrade) && building && building->isBusy());
}

// An order may have gone with the line: its window has closed, and nothing has changed.
static bool isOrder(const std::string& frame)
{
    static const unsigned kToldOtherwise[] = {
        CMSG_START_MARCH{}.id, CMSG_START_BUILDUP{}.id, CMSG_LEAGUE_SCIENCE_DONATE_NEW_REQUEST{}.id,
        CMSG_DO_LEAGUE_DONATE_CRIT_NEW_REQUEST{}.id, CMSG_CHAT_SEND{}.id};
    CMsg request;
    if (!request.Create(frame.data(), uint16_t(frame.size()))) return false;
    return !isUnderWay(request) && !std::ranges::count(kToldOtherwise, request.id());
}

void LostPrizes::tell()
{
    if (game().getGameState() == E_Game_State::Entering) return; // once the city can be seen
    constexpr int64_t kLongestMs = 120'000; // that a login takes; else the server has refused without a word
    const auto had = std::exchange(*m_had, {});
    bool isAskedAgain = false;
    told(isAskedAgain);
    if (isAskedAgain) return void(PaidOnce::singleton().takeLost());
    GainList came;
    if (had && SSTimer::getAwakeMS() - had->sinceMs <= kLongestMs)
        for (const ClientItem* item : ItemManager::singleton().getHaveCountItem())
            if (const int more = item->count - lookUp(had->items, item->id, 0); more > 0)
                came.push_back({item->id, more});
    if (!came.empty()) {
        PaidOnce::singleton().takeLost();
        return tellGains(came, {}, had->inDialog);
    }
    constexpr int kAgainMs = 1000; // a second tap may give the order anew, now that there is a line
    m_lost = DelayCaller::create([] {
        if (std::ranges::any_of(PaidOnce::singleton().takeLost(), isOrder))
            showTip({.textId = "order_no_answer"});
    });
    m_lost->start(kAgainMs);
}

MADE_HERE(LostPrizes);
