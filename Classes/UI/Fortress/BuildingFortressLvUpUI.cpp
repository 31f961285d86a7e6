#include "UI/Fortress/BuildingFortressLvUpUI.h"

#include "Config/Client.h"
#include "Config/Grants.h"
#include "Config/Item.h"
#include "Logic/Bag/ItemManager.h"
#include "Logic/City/CBuildingDataManager.h"
#include "Logic/City/CBuildingFortressManager.h"
#include "Logic/City/CWorkerManger.h"
#include "Logic/PlayerDisplay.h"
#include "UI/Building/BuildingFacts.h"
#include "UI/Building/BuildingGains.h"
#include "UI/Building/CBuildingDetailInfo.h"
#include "UI/Building/CBuildingDetailListUI.h"
#include "UI/City/COpeatorBuilding.h"
#include "UI/Fortress/HoldCells.h"
#include "UI/Foundation/Follow.h"

static const BuildingAction s_actions[] = {
    {110, [](auto& hold) { showUniqueDialog<BuildingFortressLvUpUI>({hold.getIndex()}); }},
    {111,
     [](auto& hold) {
         showUniqueDialog<BuildingFortressLvUpUI>({hold.getIndex(), true});
     }},
};

void BuildingFortressLvUpUI::bindController()
{
    ui.localise(
        "m_pTextTitle", "m_pTextTip2", "m_pTextFortressNeedTitle", "m_pTextBuildDetail", "m_pTextBuildMore");
    ui.localise("Text_Buff");
    ui.hide("panel_up"); // a work is shortened in the queue panel and at the hold
    ui.click("m_pBtnBuildMore", [this] {
        if (hold()) showUniqueDialog<CBuildingDetailListUI>({hold()->getBuildTpye(), hold()->getLevel()});
    });
    ui.click("m_pBtnBuildonce", [this] { onClickConfirm(); });
    ui.click("m_pBtnBuildnow", [this] { onClickByGem(); });
}

void BuildingFortressLvUpUI::initData(const HoldPage&)
{
    follow(*this, [this] { refresh(); });
}

const CMainCityBuilding* BuildingFortressLvUpUI::hold() const
{
    return buildings().getBuilding(data.position);
}

const LevelUpInfo* BuildingFortressLvUpUI::getNext() const
{
    return data.isInfo || hold()->isBusy() ? nullptr : hold()->getLevelUpInfo();
}

void BuildingFortressLvUpUI::refresh()
{
    const ClientBuildingInfo* look = hold() ? hold()->getClientInfo() : nullptr;
    if (!look) return closeUI();
    const LevelUpInfo* next = getNext();
    m_picture.show(*look);
    showFace(ui, hold()->getCpartHappyState());
    ui.text("m_pTextBuildlevel", own, tr(look->name_tid), hold()->getLevel());
    ui.show("m_pTextNextLv", next);
    ui.text("m_pTextNextLv", own, hold()->getLevel() + 1);
    showDaily();
    ui.show("panel_to_up", next);
    ui.show("panel_info", !next);
    ui.text("m_pTextBuildDes", own, tr(look->detail_tid));
    next ? showNext(*next) : showEffects();
}

void BuildingFortressLvUpUI::showDaily()
{
    Refill rewards(m_rewards);
    for (const auto& [id, aDay] :
         CBuildingFortressManager::getDaily(data.position, hold()->getLevel(), hold()->getCpartHappyState()))
        rewards.add<BuildingFortressItemCell>(id, aDay);
}

static int64_t resourcesOf(const CMainCityBuilding& hold, int level) // in a day, without items
{
    int64_t sum = 0;
    for (const auto& [id, aDay] :
         CBuildingFortressManager::getDaily(hold.getIndex(), level, hold.getCpartHappyState()))
        if (!ItemConfig::singleton().getItemInofByID(id)) sum += aDay;
    return sum;
}

void BuildingFortressLvUpUI::showNext(const LevelUpInfo& next)
{
    refill<BuildingCellWiget>(m_needs, showOrder(ui, hold()->getBuildTpye(), next));
    auto gains = gainsOf(hold()->getBuildTpye(), hold()->getLevel());
    const auto daily = [this](int level) {
        return FilledText::plain(getFormatCount(resourcesOf(*hold(), level)));
    };
    const BuildingGain more{
        "icons/cart.png", "building_fortress_a_day", daily(next.level - 1), daily(next.level)};
    gains.insert(gains.begin() + !gains.empty(), more); // below its power
    refill<CBuildingDescriptionCell>(m_gains, gains);
}

void BuildingFortressLvUpUI::showEffects()
{
    std::vector<BuildingDetail> effects;
    if (const auto* buffs = buffsOf(hold()->getBuildTpye(), hold()->getLevel()))
        for (const int buff : *buffs)
            if (const SBuffText text = getBuffEffectAttribPair(buff); !text.name.empty())
                effects.push_back(
                    {"", FilledText::plain(text.name), {}, {"build_ui_info_num_2", text.value}});
    refill<CBuildingInfoList>(m_effects, effects);
    ui.show("Panel_Buf_Title", !effects.empty());
}

static void closeOpenScreen()
{
    if (auto* screen = BuildingFortressLvUpUI::_getDialog()) screen->closeUI();
}

void BuildingFortressLvUpUI::onClickConfirm()
{
    const LevelUpInfo* next = hold() ? getNext() : nullptr;
    if (next) orderLevel({data.position, hold()->getBuildTpye()}, *next, closeOpenScreen);
}

void BuildingFortressLvUpUI::onClickByGem()
{
    const LevelUpInfo* next = hold() ? getNext() : nullptr;
    if (!next) return;
    orderForGold({data.position, hold()->getBuildTpye()}, *next, [level = next->level] {
        if (level <= 1 || level >= kHonourLevel) closeOpenScreen(); // nothing follows
    });
}
