#include "UI/Wall/SoldierUpUI.h"

#include "Logic/Hero/CHideSoldierManager.h"
#include "Logic/Hero/HeroQueueDataManager.h"
#include "Logic/Soldier/LogicNewSoldier.h"
#include "UI/Foundation/Notices/News.h"
#include "UI/Foundation/ScreenOpeners.h"
#include "UI/Soldier/SoldierCells.h"

static const Opener s_levelUp([](ScreenOpeners& open) {
    open.listen(LogicNewSoldier::singleton().levelUpDue, [] {
        tellNews(News::Soldiers, []() -> SoldierUpUI* {
            const auto change = LogicNewSoldier::singleton().takeLevelUp();
            return change ? showUniqueDialog<SoldierUpUI>(*change) : nullptr;
        });
    });
});

void SoldierUpUI::bindController()
{
    ui.localise(
        "Text_Attack", "Text_Defend", "Text_Health", "Text_SoldierNum", "Text_SoldierInjured", "Text_upgrade",
        "Text_Confirm");
    ui.click("m_pBtnConfirm", [this] { closeUI(); });
}

void SoldierUpUI::initData(const CMSG_SOLDIER_CHANGE_LEVEL&)
{
    const auto* type = SoldiersXml::singleton().getHeadByKey(data.soldierType);
    const auto *before = LogicNewSoldier::getSoldierConfigById(
                   LogicNewSoldier::getSoldierId(data.soldierType, data.level - 1)),
               *now = LogicNewSoldier::getSoldierConfigById(
                   LogicNewSoldier::getSoldierId(data.soldierType, data.level));
    if (!type || !before || !now) return;
    ui.image("m_pImageTitle", tr(type->IconUpgrade));
    showSoldierFigure(ui, "m_pSpriteIcon1", *before);
    showSoldierFigure(ui, "m_pSpriteIcon2", *now);
    ui.image("m_pImageSoldierL", before->IconSmall);
    ui.image("m_pImageSoldierR", now->IconSmall);
    ui.text("m_pTextInfo", own, data.level - 1, tr(type->BriefName), data.level, tr(type->BriefName));
    setAttribute(0, before->ATK, now->ATK, type->ATKMax);
    setAttribute(1, before->DEF, now->DEF, type->DEFMax);
    setAttribute(2, before->HP, now->HP, type->HPMax);
    const int64_t away = HeroQueueDataManager::singleton().getExpeditionSoldierNumByType(data.soldierType) +
        CHideSoldierManager::singleton().getHideSoldierNumByType(
            data.soldierType); // the message counts the others
    ui.text("m_pTextChangeL0", own, getFormatCount(data.countBefore + away));
    ui.text("m_pTextChangeR0", own, getFormatCount(data.countAfter + away));
    ui.text("m_pTextChangeL1", own, getFormatCount(data.injuredBefore));
    ui.text("m_pTextChangeR1", own, getFormatCount(data.injuredAfter));
}

void SoldierUpUI::setAttribute(int row, int before, int now, int most)
{
    if (most <= 0) return;
    ui.percent(numbered("m_pLoadingBarL%d", row), before, most);
    ui.percent(numbered("m_pLoadingBarR%d", row), now, most);
    ui.text(numbered("m_pTextL%d", row), own, before);
    ui.text(numbered("m_pTextR%d", row), own, now);
}
