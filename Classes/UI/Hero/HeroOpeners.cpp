#include "Config/Client.h"
#include "Config/Text.h"
#include "Logic/City/CBuildingDataManager.h"
#include "Logic/Hero/CSoulManager.h"
#include "Logic/Hero/HeroDataManager.h"
#include "Logic/Hero/HeroQueueDataManager.h"
#include "Logic/PlayerUser.h"
#include "Logic/Science/CScienceManager.h"
#include "UI/Foundation/IUniqueDialog.h"
#include "UI/Foundation/Items/ItemAnswers.h"
#include "UI/Foundation/MessageBox/CMessageBoxMgr.h"
#include "UI/Foundation/Notices/News.h"
#include "UI/Foundation/ScreenOpeners.h"
#include "UI/Foundation/Tips/CSystemTip.h"
#include "UI/Foundation/Tips/TextSysTips.h"
#include "UI/Hero/HeroIntroductionUI.h"
#include "UI/Science/CScienceInfoUI.h"
#include "UI/Store/CVipUI.h"

static std::optional<ItemAnswers::SSoul> findSoul(int uid)
{
    const auto& souls = CSoulManager::singleton();
    const auto* soul = souls.getHeroSoulInfo(uid);
    if (!soul) return {};
    return ItemAnswers::SSoul{
        .itemId = soul->soulId,
        .level = soul->level,
        .exp = soul->extraValue,
        .isUsed = !souls.bagSouls().count(uid)};
}

static std::optional<ItemAnswers::SHero> findHero(int id)
{
    const auto* hero = HeroDataManager::singleton().getHeroInfoByID(id);
    if (!hero) return {};
    return ItemAnswers::SHero{
        .id = id, .power = hero->config.Strong, .isOwned = hero->recruited, .name = tr(hero->config.Name)};
}

static int countSouls(int kind)
{
    return int(std::ranges::count_if(
        CSoulManager::singleton().bagSouls(), [kind](auto& entry) { return entry.second.soulId == kind; }));
}

// What items ask about heroes
static const Opener s_items([](ScreenOpeners&) {
    ItemAnswers& answers = ItemAnswers::singleton();
    answers.findSoul = findSoul;
    answers.findHero = findHero;
    answers.soulCount = [] { return int(CSoulManager::singleton().bagSouls().size()); };
    answers.soulCountOf = countSouls;
    answers.isExpeditionOut = [] { return HeroQueueDataManager::singleton().haveExpedition(); };
    answers.isHeroAway = [] { return !HeroQueueDataManager::singleton().isAllHeroAtHome(); };
});

static void goToMarchResearch() // the first that he doesn't know
{
    if (!CBuildingDataManager::singleton().getHighestLvl(kAcademy))
        return CSystemTip::showTid("attackui_shortbattlenum_noscience");
    const auto& ids = CClientGlobalConfig::singleton().JumpToSpecifyScience.ScienceID;
    const auto isNew = [](int id) { return !CScienceManager::singleton().getScienceLvBySkillByID(id); };
    const auto next = std::ranges::find_if(ids, isNew);
    showUniqueDialog<CScienceInfoUI>(next == ids.end() ? 0 : *next);
    constexpr int kMilitary = 3;
    if (auto* academy = CScienceInfoUI::_getDialog(); academy && next == ids.end())
        academy->onClickScienceType(kMilitary);
}

static void tellNoMarchLeft(bool canGetMore)
{
    if (!canGetMore) {
        CMessageBoxMgr::singleton().showConfirm(
            {.text = "attackui_fullbattlenum_info",
             .stands = Stands::IsRead,
             .buttonText = "attackui_fullbattlenum_button_ok"});
        return;
    }
    CMessageBoxMgr::singleton().showConfirm(
        TwoButtonParam{
            .text = {"attackui_shortbattlenum_info", GetMainPlayer()->getMaxMarchCount()},
            .stands = Stands::Leads,
            .yesText = "attackui_shortarmycue_button_govip",
            .noText = "attackui_shortarmycue_button_goscience"},
        [](eMessageBoxEvent event) {
            if (event == kBoxConfirmed) CVipUI::open({});
            if (event == kBoxSecond) goToMarchResearch();
        });
}

// His window says that he has joined: a tip beside it would only tell it twice.
static const Opener s_heroes([](ScreenOpeners& openers) {
    openers.listen(HeroDataManager::singleton().heroJoined, [](int hero) {
        const auto* who = HeroDataManager::singleton().getHeroInfoByID(hero);
        tellAnswer(
            [hero] { return showUniqueDialog<HeroShowUI>(hero); },
            {"msg_item_heroitem_ok", who ? who->getNameText() : ""});
    });
    openers.listen(HeroDataManager::singleton().heroAwarded, [](int id, int number) {
        tellNews(News::Hero, [id, number]() -> IUniqueDialog* {
            const auto* hero = HeroDataManager::singleton().getHeroInfoByID(id);
            if (!hero) return nullptr;
            TextSysTips::singleton().show(
                {"monster_text_6", number, hero->getNameText()}, TextSysTips::Bottom);
            return showUniqueDialog<HeroShowUI>(id);
        });
    });
    openers.listen(HeroQueueDataManager::singleton().noMarchLeft, tellNoMarchLeft);
});
