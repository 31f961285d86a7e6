#include "UI/Science/ScienceTreeSkill.h"

#include "Base/DateTime.h"
#include "Config/Research.h"
#include "Config/XmlFile.h"
#include "Logic/City/BuildingBuyResManager.h"
#include "Logic/City/CBuildingDataManager.h"
#include "Logic/Lord/LogicLordSkill.h"
#include "Logic/Science/CScienceManager.h"
#include "UI/Building/BuildingRequirements.h"
#include "UI/Building/SpeedUpQueue.h"
#include "UI/City/COpeatorBuilding.h"
#include "UI/Foundation/Follow.h"
#include "UI/Foundation/Growth/JobView.h"
#include "UI/Foundation/Growth/ResourceNeeds.h"
#include "UI/Foundation/MessageBox/CMessageBoxMgr.h"
#include "UI/Foundation/Tips/CSystemTip.h"
#include "UI/Science/CScienceInfoUI.h"
#include "UI/Science/CScienceMainUI.h"

void openResearch(int id)
{
    const bool runs = sciences().getAllScienceInfo()->runningId == id && sciences().isResearchScienceNow();
    runs ? ScienceTreeSkill_First::open(id) : ScienceTreeSkill_Second::open(id);
}

std::string describeResearch(const Science_Info& science)
{
    return science.LordSkil > 0 ? LogicLordSkill::getSkillDesc(science.LordSkil, 0) : tr(science.Info);
}

static std::string bonusText(const Science_Info& science, int level)
{
    return science.levels.count(level) ? sciences().getLordSkillAddValue(science.Type - 1, science.ID, level)
                                       : "–";
}

void showResearch(Controls& ui, int id, const Tid& levelText)
{
    const auto* row = ScienceConfig::singleton().getScienceInfoByScienceId(id);
    if (!row) return;
    const Science_Info& science = *row;
    const int level = sciences().getScienceLvBySkillByID(id);
    const auto *now = lookUp(science.levels, level), *next = lookUp(science.levels, level + 1);
    ui.text("m_pTextTitle", own, tr(science.Tid));
    ui.text("m_pTextScience_info", own, describeResearch(science));
    ui.image("m_pImgPic", science.icon);
    ui.text("m_pTextLvNum", levelText, level, int(science.levels.size()));
    ui.text("m_pTextScience_lv", own, level);
    ui.text("m_pTextScience_nextlv", own, level + 1);
    ui.text("m_pTextScience_lv_num", own, bonusText(science, level));
    ui.text("m_pTextScience_nextlv_num", own, bonusText(science, level + 1));
    ui.text("m_pTextPower", own, next ? next->Power - (now ? now->Power : 0) : now ? now->Power : 0);
    ui.show("m_pPanelNextTip", next);
    ui.show("m_pImageMax", !next);
}

// The one that runs

void ScienceTreeSkill_First::bindController()
{
    ui.localise("m_pTextSpeed_up", "m_pTextScience_useglod", "m_pTextCancel");
    ui.click("m_pBtnScience", [this] { finishWithGold(); });
    for (const char* target : {"m_pBtnInfo", "m_pImgPic"})
        ui.click(target, [this] { ScienceUpgradTipUI::open({m_science}); });
    ui.click("m_pBtnScience_1", [this] { cancel(); });
    ui.click("m_pBtnSpeed_up", [] {
        const int position = CBuildingDataManager::singleton().getHighestLvlBuidingIndex(kAcademy);
        ScreenClasses::openOrTell("CItemSpeedUpUI", SpeedUpTarget{position, SpeedUpTarget::Research});
    });
    listen(sciences().changed, [this] {
        if (!sciences().isResearchScienceNow()) closeUI();
    });
}

void ScienceTreeSkill_First::initData(const int& science)
{
    m_science = science ? science : sciences().getAllScienceInfo()->runningId;
    if (!m_science) return closeDirectly();
    showResearch(ui, m_science);
    m_job.follow([] { return sciences().job(); }, {});
}

void ScienceTreeSkill_First::finishWithGold()
{
    const int64_t gold = sciences().job().goldToFinish();
    if (!gold) return void(sciences().sendGoldSpeedUp());
    CMessageBoxMgr::singleton().showConfirm(
        {.text = {"mesbox_use_gold_research_check", gold},
         .stands = whileRuns([] { return sciences().job(); }, GetMainPlayer()->getBuildingFreeTime()),
         .cost = gold,
         .checkGold = true},
        [] { sciences().sendGoldSpeedUp(); });
}

void ScienceTreeSkill_First::cancel()
{
    const auto* science = ScienceConfig::singleton().getScienceInfoByScienceId(m_science);
    const int back = science ? science->Return : 0;
    CMessageBoxMgr::singleton().showConfirm(
        {.text = {"mesbox_queue_research_check", back}, .stands = whileRuns([] { return sciences().job(); })},
        [] { sciences().sendMsgToCancelScienceResearch(); });
}

// One that does not

void ScienceTreeSkill_Second::bindController()
{
    ui.localise(
        "m_pTextScience_mainneed", "m_pTextScience_research", "m_pTextScience_useglod", "m_pTextTime");
    ui.click("m_pBtnScience_check", [this] { study(); });
    for (const char* target : {"m_pBtnInfo", "m_pImgPic"})
        ui.click(target, [this] { ScienceUpgradTipUI::open({m_science}); });
    ui.click("m_pBtnScience_now", [this] { studyWithGold(); });
}

void ScienceTreeSkill_Second::initData(const int& science)
{
    constexpr int kFirst = 101;
    m_science = science ? science : kFirst;
    follow(*this, [this] { update(); });
}

static void helpScholars() // with what they are busy with
{
    if (!sciences().isResearchScienceNow()) return;
    const auto& queue = *findSpeedUpQueue(SpeedUpTarget::Research);
    const int academy = CBuildingDataManager::singleton().getHighestLvlBuidingIndex(kAcademy);
    if (!queue.secondsToPay(academy)) return queue.finishFree(academy);
    if (!hasSpeedUpItem(SpeedUpTarget::Research)) return queue.askToPay(academy);
    ScreenClasses::openOrTell("CItemSpeedUpUI", SpeedUpTarget{academy, SpeedUpTarget::Research});
}

static std::optional<SNeed> needOfScholars()
{
    const int running = sciences().getAllScienceInfo()->runningId;
    const auto* science = ScienceConfig::singleton().getScienceInfoByScienceId(running);
    if (!science) return {};
    return SNeed{
        .picture = science->icon,
        .name = tr("science_first", tr(science->Tid), sciences().getScienceLvBySkillByID(running) + 1),
        .needed = 1,
        .go = helpScholars,
        .leftSec = sciences().job().secondsLeft(),
        .isFree = !findSpeedUpQueue(SpeedUpTarget::Research)->secondsToPay(0)};
}

std::vector<SNeed> ScienceTreeSkill_Second::needs()
{
    const auto* next = sciences().nextLevel(m_science);
    if (!next) return {};
    std::vector<SNeed> all = {needOfBuilding(kAcademy, next->BuildingLv)};
    if (const auto scholars = needOfScholars()) all.insert(all.begin(), *scholars);
    for (const auto& [id, level] : next->Previous) {
        const auto* science = ScienceConfig::singleton().getScienceInfoByScienceId(id);
        if (!science) continue;
        const auto show = [this, id = id] {
            closeDirectly();
            CScienceInfoUI::open(id);
        };
        all.push_back({science->icon, tr(science->Tid), level, sciences().getScienceLvBySkillByID(id), show});
    }
    std::ranges::move(needsOfResources(table::pairs(next->Resource)), std::back_inserter(all));
    return all;
}

void ScienceTreeSkill_Second::update()
{
    const auto* next = sciences().nextLevel(m_science);
    const auto study = sciences().checkIsCanUpSkill(m_science);
    const bool isLacking = next && study != CScienceManager::Study::Possible;
    showResearch(ui, m_science, isLacking ? Tid("science_level_red") : own);
    auto all = needs();
    std::ranges::stable_partition(all, [](const SNeed& need) { return !need.isMet(); });
    refill<ScienceResourceList>(m_needs, all);
    ui.show("m_pPanelButtons", next);
    ui.show("m_pTextScience_mainneed", next);
    ui.gray("m_pBtnScience_check", study == CScienceManager::Study::Impossible);
    ui.gray("m_pBtnScience_now", study == CScienceManager::Study::Impossible);
    ui.show("m_pTextScience_total_time", next);
    if (!next) return;
    ui.text("m_pTextScience_total_time", own, FormateDateTime(unsigned(next->Time)));
    ui.text("m_pTextScience_time", own, FormateDateTime(unsigned(sciences().secondsToStudy(m_science))));
    showGold(ui, "m_pTextGold_num", sciences().goldToStudy(m_science));
}

void ScienceTreeSkill_Second::study()
{
    switch (sciences().checkIsCanUpSkill(m_science)) {
    case CScienceManager::Study::Possible: sciences().sendStudy(m_science); return closeUI();
    case CScienceManager::Study::LacksResources: {
        auto& helper = BuildingBuyResManager::singleton();
        return helper.showBuyDialog(
            BuildingBuyResManager::Research, table::pairs(sciences().nextLevel(m_science)->Resource),
            [this, &helper] {
                if (_getDialog() != this) return;
                sciences().sendPaidStudy(m_science, helper.trySetMsgToUseItemData());
                closeUI();
            });
    }
    case CScienceManager::Study::Impossible:
        CSystemTip::showTid(sciences().isResearchScienceNow() ? "science_busy" : "science_not_yet");
    }
}

void ScienceTreeSkill_Second::studyWithGold()
{
    if (sciences().checkIsCanUpSkill(m_science) == CScienceManager::Study::Impossible) return study();
    const auto price = [science = m_science] { return sciences().goldToStudy(science); };
    const int64_t gold = price();
    const auto buy = [science = m_science] {
        sciences().sendGoldStudy(science);
        if (auto* screen = _getDialog()) screen->closeUI();
    };
    if (!gold) return buy();
    CMessageBoxMgr::singleton().showConfirm(
        {.text = {"mesbox_use_gold_research_check", gold},
         .stands = whileNoDearer(
             unchanged([science = m_science] {
                 return std::pair(
                     sciences().getScienceLvBySkillByID(science), sciences().isResearchScienceNow());
             }),
             price),
         .cost = gold,
         .checkGold = true},
        buy);
}
