#include "UI/Friends/PraiseScreens.h"

#include "App/OpenUrl.h"
#include "App/PlatformImpl.h"
#include "Config/Global.h"
#include "Config/Version.h"
#include "Config/Xml/Friends.h"
#include "Engine/Widgets/CheckBox.h"
#include "Logic/City/CBuildingDataManager.h"
#include "Logic/Friends/CFacebookManager.h"
#include "Logic/Friends/CSocialityManager.h"
#include "Logic/Task/TaskDataManager.h"
#include "UI/Foundation/Notices/News.h"
#include "UI/Foundation/ScreenOpeners.h"

static constexpr Name<CheckBox> kNeverAgain{"m_pCheckBoxCheck"};

static const Fans_rewardXml::Cell* shareRow()
{
    return Fans_rewardXml::singleton().getCellByKey(3);
}

void CFacebookShareReward::bindController()
{
    ui.localise("m_pTextTitle", "m_pBtnShare");
    ui.click("m_pBtnShare", [this] { onShareClicked(); });
}

void CFacebookShareReward::initControls()
{
    ui.text("m_pTextLevelReward", own, CGlobalConfig::singleton().FB.Reward);
    ui.text("m_pTextFBShareReward", own, shareRow() ? shareRow()->Reward.count : 0);
}

void CFacebookShareReward::onShareClicked()
{
    if (const auto* row = shareRow())
        CFacebookManager::singleton().RequestAppShare(
            CUrlConfig::singleton().getTaskUrl(row->type.c_str()), [kind = row->ID](bool succeeded) {
                if (succeeded) CSocialityManager::singleton().takeFanReward(kind);
            });
    closeUI();
}

// Both prompts

static bool showPraise(Controls& ui, int questId, int kind) // false: there is no such quest
{
    constexpr int kGold = 1;
    const auto* quest =
        QuestConfig::singleton().getQuestConfigInfo(questId); // one that pays nothing isn't kept
    if (!quest || quest->Type != kind || quest->levels.empty()) return false;
    const auto& rewards = quest->levels.front().RewardNature;
    const auto gold = std::ranges::find(rewards, kGold, &NumberValue::id);
    ui.show("m_pPanelGold", gold != rewards.end() && gold->value);
    ui.text("m_pTextGold", own, gold != rewards.end() ? gold->value : 0);
    return true;
}

// Nobody else can tell whether he did it; a quest that wants no more is rewarded at once.
static void finishPraise(const QuestCofigInfo& quest)
{
    auto& server = MessageSubject::singleton();
    server.send(CMSG_UPDATE_QUEST_REQUEST{.questType = quest.Type, .progress = 1});
    const auto* step = QuestConfig::singleton().getQuestLvInfo(quest.ID, 1);
    if (step && step->Progress == step->Param) server.send(CMSG_GAIN_REWARD_REQUEST{.questId = quest.ID});
}

void FacebookZanUI::bindController()
{
    ui.localise("m_pTextTitle", "m_pTextNote", "m_pTextFb");
    ui.click("m_pButtonGoogle", [this] {
        const auto* quest = QuestConfig::singleton().getQuestConfigInfo(data);
        if (!quest) return;
        OpenUrl::open_url(CUrlConfig::singleton().getTaskUrl(quest->SkipWebA.c_str()));
        finishPraise(*quest);
        closeUI();
    });
}

void FacebookZanUI::initData(const int& quest)
{
    if (!showPraise(ui, quest, TaskDataManager::kLikeQuest)) closeDirectly();
}

void Google5StarUI::bindController()
{
    ui.localise("m_pTextTitle", "m_pTextNote", "m_pTextGoogle", "m_pTextAfter", "m_pTextShow");
    ui.click("m_pButtonAfter", [this] { closeUI(); });
    ui.click("m_pButtonGoogle", [this] {
        const auto* quest = QuestConfig::singleton().getQuestConfigInfo(data);
        if (!quest) return;
        PlatformImpl::singleton().GotoAppStore();
        finishPraise(*quest);
        closeUI();
    });
    if (CheckBox* box = ui.find(kNeverAgain))
        box->setSelectFunction(
            [](auto&, bool selected) { TaskDataManager::singleton().setGoogleStarShow(!selected); });
}

void Google5StarUI::initData(const int& quest)
{
    if (CheckBox* box = ui.find(kNeverAgain))
        box->setSelected(!TaskDataManager::singleton().isGoogleStarShow());
    if (!showPraise(ui, quest, TaskDataManager::kRatingQuest)) closeDirectly();
}

static const Opener s_praise([](ScreenOpeners& openers) {
    auto& city = CBuildingDataManager::singleton();
    openers.listen(city.workFinished, [&city](int position) {
        const auto* building = city.getBuilding(position);
        if (building && building->getBuildTpye() == kCastle &&
            building->getLevel() == CGlobalConfig::singleton().FB.CityLv)
            tellNews(News::Invitation, [] { return showUniqueDialog<CFacebookShareReward>(); });
    });
    openers.listen(TaskDataManager::singleton().praiseAsked, [](const ClientQuestInfo& quest) {
        const bool isLike = quest.config->Type == TaskDataManager::kLikeQuest;
        const bool isListed = !quest.step->RewardNature.empty();
        tellNews(News::Invitation, [isLike, isListed, id = quest.questId]() -> IUniqueDialog* {
            const auto* now = TaskDataManager::singleton().getClientQuestInfo(id);
            const bool isDone = !now || now->state != ClientQuestInfo::kInProgress;
            if (isListed && isDone) return nullptr; // among his tasks, before this could open
            if (isLike) return showUniqueDialog<FacebookZanUI>(id);
            return showUniqueDialog<Google5StarUI>(id);
        });
    });
});
