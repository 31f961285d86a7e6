#include "LocalServer/Bag.h"
#include "Protocol/ChildMsg.h"
#include "Protocol/WifeMsg.h"

namespace {
WifeInfo known(int id, int favour, int points, std::map<uint8_t, uint8_t> places)
{
    WifeInfo wife{.wifeId = id, .impressionLevel = favour, .impressionValue = points, .dateCountFree = 3};
    wife.dailyDialogs = {{1, 1}, {2, 0}};
    wife.curSchedule = wife.nextSchedule = std::move(places);
    wife.appearanceId = 1;
    wife.unlockedAppearances = {1};
    return wife;
}
struct Family {
    std::map<int32_t, WifeInfo> wives = {
        {1, known(1, 3, 120, {{1, 4}, {2, 2}, {3, 3}, {4, 5}})},
        {2, known(2, 2, 60, {{1, 2}, {2, 4}, {3, 5}, {4, 1}})},
        {3, known(3, 1, 30, {{1, 3}, {2, 5}, {3, 4}, {4, 2}})}};
    int64_t seed = 1, nextSwitch = 0;
    int8_t timeZone = 127;
};
} // namespace

static Responder wife([](LocalServer& server) {
    auto& own = server.data<Family>("Wife");
    const auto please = [&](auto reply, int id, int points) { // 100 points for each level of favour
        auto& wife = own.wives[id];
        wife.impressionValue += points;
        for (; wife.impressionLevel < 5 && wife.impressionValue >= 100 * wife.impressionLevel;
             ++wife.impressionLevel)
            wife.impressionValue -= 100 * wife.impressionLevel;
        reply.wifeId = id;
        reply.impressionGain = points;
        reply.impressionValue = wife.impressionValue;
        reply.impressionLevel = wife.impressionLevel;
        return reply;
    };
    const auto give = [&](auto& rewards, int item, int count) {
        addItems(server, item, count);
        rewards.push_back({item, count});
    };
    server.onEnter([&] {
        CMSG_SYNC_WIFE_INFO all{
            .seedId = own.seed, .nextScheduleTime = own.nextSwitch, .timeZone = own.timeZone};
        for (const auto& [id, wife] : own.wives)
            all.wives.push_back(wife);
        server.push(all);
    });
    server.on<CMSG_WIFE_CLIENT_OFFSET_TIME_REQUEST>([&](auto& request) {
        const bool isChange = own.timeZone != 127; // costs them the rest of the day
        own.timeZone = request.timeZone;
        own.nextSwitch = server.now() + 86400;
        server.push(CMSG_WIFE_CLIENT_OFFSET_TIME_RETURN{
            .timeZone = own.timeZone, .nextScheduleTime = own.nextSwitch, .playGameLock = isChange});
    });
    server.on<CMSG_WIFE_TOUCH_REQUEST>([&, please](auto& request) {
        ++own.wives[request.wifeId].todayTouchCount;
        server.push(please(CMSG_WIFE_TOUCH_RETURN{}, request.wifeId, 5));
    });
    server.on<CMSG_WIFE_SEND_GIFT_REQUEST>([&, please](auto& request) {
        addItems(server, request.itemId, -request.count);
        server.push(please(CMSG_WIFE_SEND_GIFT_RETURN{}, request.wifeId, 20 * request.count));
    });
    server.on<CMSG_WIFE_ANSWER_REQUEST>([&, please, give](auto& request) {
        own.wives[request.wifeId].answeredDialogIds.push_back(request.dialogId);
        auto reply = please(CMSG_WIFE_ANSWER_RETURN{.dialogId = request.dialogId}, request.wifeId, 15);
        give(reply.rewards, 10501, 1);
        server.push(reply);
    });
    // An answer leads to line 101 or 201 of the date, and the fifth line from there is the end.
    server.on<CMSG_WIFE_DATE_ANSWER_REQUEST>([&, give](auto& request) {
        auto& wife = own.wives[request.wifeId];
        const int date = request.appointmentId / 1000, line = request.appointmentId % 1000;
        CMSG_WIFE_DATE_ANSWER_RETURN reply{
            .wifeId = request.wifeId, .nextAppointmentId = request.appointmentId + 1};
        if (line == 1) wife.dateCountFree = std::max(0, wife.dateCountFree - 1);
        if (request.choice) reply.nextAppointmentId = date * 1000 + request.choice * 100 + 1;
        if (line % 100 == 4 && line > 100) {
            reply.resultId = date * 10 + line / 100;
            wife.completeDates.push_back({reply.resultId, server.now()});
            give(reply.rewards, 10501, line / 100 == 1 ? 2 : 1);
        }
        server.push(reply);
    });
    server.on<CMSG_WIFE_START_GAME_REQUEST>([&](auto& request) {
        ++own.wives[request.wifeId].playCounts[1];
        server.push(
            CMSG_WIFE_START_GAME_RETURN{.wifeId = request.wifeId, .scheduleType = request.scheduleType});
    });
    server.on<CMSG_WIFE_GOLD_ADD_COUNT_NEW_REQUEST>([&](auto& request) {
        ++own.wives[request.wifeId].playCounts[1];
        server.push(CMSG_WIFE_GOLD_ADD_COUNT_NEW_RETURN{
            .wifeId = request.wifeId, .scheduleType = request.scheduleType});
    });
    server.on<CMSG_WIFE_PRICK_BUBBLE_NUM_REQUEST>([&, please, give](auto& request) {
        ++own.seed;
        auto reply = please(CMSG_WIFE_PRICK_BUBBLE_NUM_RETURN{}, request.wifeId, 10 + request.count / 2);
        give(reply.rewards, 10501, 1);
        if (request.count >= 10) give(reply.rewards, 10001, 2);
        server.push(reply);
    });
});
