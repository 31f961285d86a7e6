#include "Config/Quest.h"
#include "Config/Xml/Achievement.h"
#include "Config/Xml/Quest.h"
#include "Config/XmlFile.h"
#include "LocalServer/Account/Praise.h"
#include "LocalServer/City/City.h"
#include "LocalServer/Effects.h"
#include "LocalServer/Events/Lessons.h"
#include "LocalServer/Events/Progress.h"
#include "LocalServer/Lord/Bag.h"
#include "LocalServer/Social/Letters.h"
#include "Protocol/Account/ExtraAttributeMsg.h"
#include "Protocol/Tasks/DailyTaskMsg.h"
#include "Protocol/Tasks/PlotTaskMsg.h"
#include "Protocol/Tasks/QuestMsg.h"

namespace {
enum { kBegun = 1, kDone, kRewarded }; // states of quests
struct Quest {
    int32_t state = kBegun, progress = 0;
};
constexpr int kHelpLeague = 28;  // a kind of task
constexpr int kBeatMonster = 57; // of a level, or a stronger one
struct Tasks {
    uint8_t chapter = 8;
    std::set<uint8_t> rewarded; // tasks of the chapter
    std::map<int32_t, Quest> quests = {
        {101, {1, 8}}, {102, {1, 2}}, {103, {1, 5}}, {104, {1, 0}}, {105, {2, 1}}};
    int32_t boxes = 0, score = 0;
    std::map<uint32_t, int32_t> today = {{1, 0}, {2, 0}, {3, 0}, {4, 0}}; // what was done for each
    std::set<int32_t> tutorials; // that are done, and tasks of the story
    bool isKnown = false;
    int32_t flags = 0; // what he has done for the story

    static Tasks ofNewPlayer()
    {
        return {.chapter = 1, .quests = {{101, {1, 1}}, {102, {1, 2}}, {103, {}}, {104, {}}, {105, {}}}};
    }
};
struct Deeds {
    int32_t score = 0;
    uint16_t title = 1;
    std::map<int32_t, int32_t> claimed; // levels by achievement
};
struct Chapter { // of growing stronger
    int32_t id = 0, state = 0;
    std::set<int32_t> claimed;
};
struct Chapters {
    std::vector<Chapter> all;
};
} // namespace

static void giveAll(LocalServer& server, const auto& items, const auto& resources)
{
    addAll(server, items);
    for (const auto& [resource, amount] : resources)
        server.earn(resource, amount);
}

static int32_t timesDone(uint32_t daily, int32_t done) // a task wants several deeds each time
{
    const auto* task = CDailyTaskConfig::singleton().getConfigInfo(int(daily));
    return task ? std::min(task->Count, done / std::max(1, task->Progress)) : 0;
}

bool isForLesson(LocalServer& server, int64_t monster)
{
    const auto& done = server.data<Tasks>("Task").tutorials;
    const table::XmlFile script("xml/tutorial.xml");
    for (const auto* tutorial : table::children(script.root(), "Tutorial"))
        for (const auto* step : table::children(tutorial, "Step"))
            if (table::text(step, "func") == "FocusMonsterByID" && table::number(step, "id") == monster &&
                !done.contains(table::number(tutorial, "id")))
                return true;
    return false;
}

static Responder story([](LocalServer& server) {
    auto& own = server.data<Tasks>("Task");
    server.onEnter([&] {
        if (!std::exchange(own.isKnown, true) && !server.isNewPlayer) { // the usual player has seen them all
            own.tutorials = {85}; // a task of the story: he is in a league
            const table::XmlFile script("xml/tutorial.xml");
            for (const auto* tutorial : table::children(script.root(), "Tutorial"))
                own.tutorials.insert(table::number(tutorial, "id"));
        }
        server.push(CMSG_SYN_ALL_COMPLETE_GUIDE{.guideIds = {own.tutorials.begin(), own.tutorials.end()}});
        server.push(CMSG_SYNC_PLOT_QUEST_INFO_NEW{
            .chapterId = own.chapter, .questFlags = own.flags, .completedQuests = own.rewarded});
        CMSG_SYN_ALL_QUEST all;
        for (const auto& [id, quest] : own.quests)
            all.quests.push_back({id, 1, quest.state, quest.progress});
        const auto& deeds = server.data<Deeds>("Deeds");
        all.achievementScore = deeds.score;
        all.lordTitleLevel = deeds.title;
        for (const auto& [id, level] : deeds.claimed)
            all.achievements.push_back({id, level});
        server.push(all);
        CMSG_SYN_DAILY_TASKS day{
            .receivedBoxMask = own.boxes,
            .activityScore = own.score,
            .refreshTime = (server.now() / 86400 + 1) * 86400};
        for (const auto& [id, done] : own.today)
            day.tasks.push_back({id, timesDone(id, done)});
        server.push(day);
    });
    server.onCommand(
        "tutorial ROW", "one of tutorial.xml is told again, from the next login on",
        [&](std::istream& words) {
            int32_t tutorial = 0;
            words >> tutorial;
            own.tutorials.erase(tutorial);
        });
    server.on<CMSG_COMPLETE_GUIDE_REQUEST>(
        [&](auto& request) { own.tutorials.insert(int32_t(request.guideId)); });

    // The story
    const auto hasHelped = [&] { // one of the league, or the neighbour who asks while nobody else does
        constexpr int32_t kHelped = 1;
        own.flags |= kHelped;
        server.push(CMSG_PLOT_QUEST_CHANGE_FLAG_NEW{.questFlags = kHelped});
    };
    server.on<CMSG_PLOT_QUEST_LEGUE_HELP>([hasHelped](auto&) { hasHelped(); });
    server.on<CMSG_PLOT_QUEST_COMPLETED_NEW>([&](auto& request) {
        const auto* task = Plot_quest_newXml::singleton().getCellByKey(own.chapter, request.questIndex);
        if (task && own.rewarded.insert(request.questIndex).second)
            addItems(server, task->RewardItem.id, task->RewardItem.count);
        server.push(CMSG_PLOT_QUEST_COMPLETED_NEW{.questIndex = request.questIndex});
    });
    server.on<CMSG_PLOT_QUEST_RECEIVE_AWARD_NEW>([&](auto& request) {
        if (request.chapterId != own.chapter) return;
        if (const auto* chapter = Plot_quest_newXml::singleton().getHeadByKey(own.chapter)) {
            giveAll(server, chapter->RewardItem, chapter->RewardNature);
            for (const auto* task : chapter->getDataArr()) // what he has not taken yet
                if (!own.rewarded.contains(uint8_t(task->TasksID)))
                    addItems(server, task->RewardItem.id, task->RewardItem.count);
        }
        ++own.chapter;
        own.rewarded.clear();
        server.push(CMSG_PLOT_QUEST_RECEIVE_AWARD_NEW{.chapterId = request.chapterId});
    });

    // Quests
    const auto tell = [&server](int32_t id, Quest& quest, int64_t progress) {
        const auto* step = QuestConfig::singleton().getQuestLvInfo(id, 1);
        quest = {step && progress >= step->Progress ? kDone : kBegun, int32_t(progress)};
        server.push(CMSG_UPDATE_QUEST{.quest = {id, 1, quest.state, quest.progress}});
    };
    server.on<CMSG_GAIN_REWARD_REQUEST>([&, tell](auto& request) {
        Quest* quest = lookUp(own.quests, request.questId);
        const auto* step = QuestConfig::singleton().getQuestLvInfo(request.questId, 1);
        if (!quest || quest->state != kDone || !step) return;
        quest->state = kRewarded;
        giveAll(server, step->RewardItem, step->RewardNature);
        server.push(CMSG_GAIN_REWARD_RSP{.questId = request.questId, .level = 1, .success = 1});
        server.push(CMSG_UPDATE_QUEST{.quest = {request.questId, 1, quest->state, quest->progress}});
        for (const auto& [id, next] : QuestConfig::singleton().rows) // those that wait for it
            if (next.PreposedID == request.questId && !own.quests.contains(id))
                tell(id, own.quests[id], progressOf(server, next.Type, next.SubType));
    });
    server.on<CMSG_UPDATE_QUEST_REQUEST>(
        [&](auto& request) { server.reached(request.questType, request.questParam, request.progress); });
    server.reached = [&, hasHelped, tell, next = server.reached](int type, int what, int value) {
        next(type, what, value);
        if (type == kHelpLeague) hasHelped();
        for (auto& [id, quest] : own.quests) {
            const auto* config = QuestConfig::singleton().getQuestConfigInfo(id);
            if (!config || quest.state != kBegun || config->Type != type) continue;
            if (type == kBeatMonster ? what < config->SubType : what != config->SubType) continue;
            tell(id, quest, value);
        }
    };

    // The day
    server.onNewDay([&] { // he may be in the game
        for (const auto& [id, quest] : own.quests)
            if (quest.state == kRewarded) server.push(CMSG_DELETE_QUEST{.questId = id});
        std::erase_if(own.quests, [](const auto& quest) { return quest.second.state == kRewarded; });
    });
    server.onNewDay([&] {
        std::vector<MailAccessory> left;
        for (const auto& [box, row] : CDailyTaskRewardConfig::singleton().rows)
            if (!(own.boxes >> (box - 1) & 1) && own.score >= row.Point)
                append(left, row.RewardItem, row.RewardNature);
        sendThings(server, left);
        for (auto& [id, done] : own.today)
            done = 0;
        own.score = own.boxes = 0;
    });
    server.didToday = [&](int type, int times) {
        for (auto& [id, done] : own.today) {
            const auto* task = CDailyTaskConfig::singleton().getConfigInfo(int(id));
            if (!task || task->Type != type) continue;
            const int32_t before = timesDone(id, done), now = timesDone(id, done += times);
            if (now == before) continue;
            own.score += task->Point * (now - before);
            server.push(
                CMSG_UPDATE_ONE_DAILY_TASKS{.taskId = id, .progress = now, .activityScore = own.score});
        }
    };
    server.on<CMSG_DAILY_TASKS_FACEBOOK_SHARE>([](auto&) {});
    server.on<CMSG_DAILY_TASKS_REWARD_REQUEST>([&](auto& request) {
        const int box = std::bit_width(unsigned(request.boxMask));
        const auto* row = CDailyTaskRewardConfig::singleton().getConfigInfo(box);
        if (!row || own.boxes & request.boxMask || own.score < row->Point) return;
        own.boxes |= request.boxMask;
        giveAll(server, row->RewardItem, row->RewardNature);
        server.push(CMSG_DAILY_TASKS_REWARD_RETURN{.boxMask = request.boxMask, .result = 0});
    });
});

int32_t titleOf(LocalServer& server)
{
    return server.data<Deeds>("Deeds").title;
}

static const EffectSource s_titleEffects(
    [](LocalServer& server) {
        const auto* title = Achievement_titleXml::singleton().getCellByKey(titleOf(server));
        return title ? std::vector<int>(title->EffectId.begin(), title->EffectId.end()) : std::vector<int>();
    },
    false);

static Responder deeds([](LocalServer& server) {
    auto& own = server.data<Deeds>("Deeds");
    server.on<CMSG_ACHIEVEMENT_RECEIVE_REWARD_REQUEST>([&](auto& request) {
        const int level = own.claimed[request.achievementId] + 1;
        const auto* cell = AchievementXml::singleton().getCellByKey(request.achievementId, level);
        if (!cell) return;
        own.claimed[request.achievementId] = level;
        own.score += cell->Score;
        addAll(server, cell->ItemReward);
        server.push(CMSG_ACHIEVEMENT_RECEIVE_REWARD_RETURN{
            .achievementId = request.achievementId, .level = level, .achievementScore = own.score});
    });
    server.on<CMSG_UPTITLE_LORD_REQUEST>([&](auto&) {
        const auto& titles = Achievement_titleXml::singleton();
        const auto *now = titles.getCellByKey(own.title), *next = titles.getCellByKey(own.title + 1);
        if (now && next && own.score >= now->Score) ++own.title;
        server.push(CMSG_UPTITLE_LORD_RETURN{.lordTitleLevel = own.title});
    });
});

// The usual player has taken what his city shows already.
static bool isBehind(LocalServer& server, const Power_tasksXml::Head& chapter)
{
    constexpr int kRaiseBuilding = 9;
    return !server.isNewPlayer && chapter.Type == kRaiseBuilding &&
        std::ranges::all_of(chapter.getDataArr(), [&](const auto* task) {
            return levelOf(cityOf(server), task->SubType) >= task->Progress;
        });
}

static Responder growth([](LocalServer& server) {
    auto& own = server.data<Chapters>("Growth");
    const auto chapterOf = [](int id) { return Power_tasksXml::singleton().getHeadByKey(id); };
    server.onEnter([&own, &server, chapterOf] {
        std::set<int> kinds;
        if (own.all.empty())
            for (const auto* chapter : Power_tasksXml::singleton().getDataArr())
                if (!isBehind(server, *chapter) && kinds.insert(chapter->Type).second)
                    own.all.push_back({chapter->ID});
        for (Chapter& chapter : own.all)
            if (chapter.state && chapterOf(chapter.id + 1)) chapter = {chapter.id + 1}; // a new one
        CMSG_POWER_TASKS_RETURN all;
        for (const auto& [id, state, claimed] : own.all) {
            PowerTasksClassData chapter{.powerTaskId = id, .state = state};
            if (const auto* row = chapterOf(id))
                for (const auto* task : row->getDataArr())
                    chapter.subTasks.push_back({task->TasksID, state || claimed.contains(task->TasksID)});
            all.powerTasks.push_back(chapter);
        }
        server.push(all);
    });
    server.on<CMSG_POWER_TASK_REWARD_REQUEST>([&own, &server, chapterOf](auto& request) {
        const auto chapter = std::ranges::find(own.all, request.powerTaskId, &Chapter::id);
        const auto* row = chapterOf(request.powerTaskId);
        if (chapter == own.all.end() || !row || chapter->state) return;
        CMSG_POWER_TASK_REWARD_RETURN answer{.powerTaskId = row->ID};
        for (const int id : request.subTaskIds)
            if (const auto* task = row->getCellByKey(id); task && chapter->claimed.insert(id).second) {
                server.earn(kAttrGold, task->Golds);
                answer.subTaskIds.push_back(id);
            }
        answer.stageCompleted = request.claimAll && chapter->claimed.size() == std::size(row->getDataArr());
        if (answer.stageCompleted) {
            addAll(server, row->RewardItem);
            *chapter = chapterOf(row->ID + 1) ? Chapter{row->ID + 1} : Chapter{row->ID, 1};
        }
        server.push(answer);
    });
});
