#include "Config/Quest.h"
#include "Config/Xml/Quest.h"
#include "LocalServer/Bag.h"
#include "LocalServer/LocalServer.h"
#include "Protocol/DailyTaskMsg.h"
#include "Protocol/ExtraAttributeMsg.h"
#include "Protocol/PlotTaskMsg.h"
#include "Protocol/QuestMsg.h"

namespace {
struct Quest {
    int32_t state = 1, progress = 0;
};
struct Tasks {
    uint8_t chapter = 1;
    std::set<uint8_t> rewarded; // tasks of the chapter
    std::map<int32_t, Quest> quests = {
        {101, {1, 8}}, {102, {1, 2}}, {103, {1, 1}}, {104, {1, 0}}, {105, {2, 1}}};
    int32_t boxes = 0, score = 0;
    std::map<uint32_t, int32_t> today = {{1, 0}, {2, 0}, {3, 0}, {4, 0}}; // how often each was done
    std::set<int32_t> tutorials; // that are done, and tasks of the story
    bool isKnown = false;
};
} // namespace

static void give(LocalServer& server, const auto& items, const auto& resources)
{
    addAll(server, items);
    for (const auto& [resource, amount] : resources)
        server.earn(resource, amount);
}

static Responder story([](LocalServer& server) {
    auto& own = server.data<Tasks>("Task");
    server.onEnter([&] {
        if (!std::exchange(own.isKnown, true) && !server.isNewPlayer) own.tutorials = {15, 1001, 1101};
        server.push(CMSG_SYN_ALL_COMPLETE_GUIDE{.guideIds = {own.tutorials.begin(), own.tutorials.end()}});
        server.push(CMSG_SYNC_PLOT_QUEST_INFO_NEW{.chapterId = own.chapter, .completedQuests = own.rewarded});
        CMSG_SYN_ALL_QUEST all;
        for (const auto& [id, quest] : own.quests)
            all.quests.push_back({id, 1, quest.state, quest.progress});
        server.push(all);
        CMSG_SYN_DAILY_TASKS day{
            .receivedBoxMask = own.boxes,
            .activityScore = own.score,
            .refreshTime = (server.now() / 86400 + 1) * 86400};
        for (const auto& [id, count] : own.today)
            day.tasks.push_back({id, count});
        server.push(day);
    });
    server.on<CMSG_COMPLETE_GUIDE_REQUEST>(
        [&](auto& request) { own.tutorials.insert(int32_t(request.guideId)); });

    // The story
    server.on<CMSG_PLOT_QUEST_COMPLETED_NEW>([&](auto& request) {
        const auto* task = Plot_quest_newXml::singleton().getCellByKey(own.chapter, request.questIndex);
        if (task && own.rewarded.insert(request.questIndex).second)
            addItems(server, task->RewardItem.id, task->RewardItem.count);
        server.push(CMSG_PLOT_QUEST_COMPLETED_NEW{.questIndex = request.questIndex});
    });
    server.on<CMSG_PLOT_QUEST_RECEIVE_AWARD_NEW>([&](auto& request) {
        if (request.chapterId != own.chapter) return;
        if (const auto* chapter = Plot_quest_newXml::singleton().getHeadByKey(own.chapter)) {
            give(server, chapter->RewardItem, chapter->RewardNature);
            for (const auto* task : chapter->getDataArr()) // what he has not taken yet
                if (!own.rewarded.contains(uint8_t(task->TasksID)))
                    addItems(server, task->RewardItem.id, task->RewardItem.count);
        }
        ++own.chapter;
        own.rewarded.clear();
        server.push(CMSG_PLOT_QUEST_RECEIVE_AWARD_NEW{.chapterId = request.chapterId});
    });

    // Quests
    server.on<CMSG_GAIN_REWARD_REQUEST>([&](auto& request) {
        Quest& quest = own.quests[request.questId];
        const auto* step = QuestConfig::singleton().getQuestLvInfo(request.questId, 1);
        if (quest.state != 2 || !step) return;
        quest.state = 3;
        give(server, step->RewardItem, step->RewardNature);
        server.push(CMSG_GAIN_REWARD_RSP{.questId = request.questId, .level = 1, .success = 1});
        server.push(CMSG_UPDATE_QUEST{.quest = {request.questId, 1, quest.state, quest.progress}});
    });
    server.reached = [&](int type, int what, int value) {
        for (auto& [id, quest] : own.quests) {
            const auto* config = QuestConfig::singleton().getQuestConfigInfo(id);
            const auto* step = QuestConfig::singleton().getQuestLvInfo(id, 1);
            if (!step || quest.state != 1 || config->Type != type || config->SubType != what) continue;
            quest = {value >= step->Progress ? 2 : 1, value};
            server.push(CMSG_UPDATE_QUEST{.quest = {id, 1, quest.state, quest.progress}});
        }
    };

    // The day
    server.didToday = [&](int type) {
        for (auto& [id, count] : own.today) {
            const auto* task = CDailyTaskConfig::singleton().getConfigInfo(int(id));
            if (!task || task->Type != type || count >= task->Count) continue;
            ++count;
            own.score += task->Point;
            server.push(
                CMSG_UPDATE_ONE_DAILY_TASKS{.taskId = id, .progress = count, .activityScore = own.score});
        }
    };
    server.on<CMSG_DAILY_TASKS_REWARD_REQUEST>([&](auto& request) {
        const int box = std::bit_width(unsigned(request.boxMask));
        const auto* row = CDailyTaskRewardConfig::singleton().getConfigInfo(box);
        if (!row || own.boxes & request.boxMask || own.score < row->Point) return;
        own.boxes |= request.boxMask;
        give(server, row->RewardItem, row->RewardNature);
        server.push(CMSG_DAILY_TASKS_REWARD_RETURN{.boxMask = request.boxMask, .result = 0});
    });
});
