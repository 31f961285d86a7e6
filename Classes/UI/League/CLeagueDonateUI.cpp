#include "UI/League/CLeagueDonateUI.h"

#include "Base/DateTime.h"
#include "Config/Buff.h"
#include "Config/Client.h"
#include "Logic/Bag/Gains.h"
#include "Logic/League/LeagueDataManager.h"
#include "Logic/PlayerDisplay.h"
#include "Logic/Tip.h"
#include "UI/Foundation/Follow.h"
#include "UI/Foundation/IEffect.h"
#include "UI/Foundation/MessageBox/CMessageBoxMgr.h"
#include "UI/Foundation/ScreenOpeners.h"
#include "UI/Foundation/Tips/CTipUI.h"
#include "UI/Foundation/WhileThere.h"
#include "UI/League/CLeagueTechUI.h"
#include "UI/League/LeagueTexts.h"
#include "UI/Science/CScienceMainUI.h"

static std::string textOf(const NumberValue& reward)
{
    return reward.id == CLeagueTechManager::kStudyTime
        ? tr("guild_donate_time", FormateDateTime(unsigned(reward.value)))
        : tr("guild_donate_amount", getFormatCount(reward.value));
}
static std::string iconOf(int kind)
{
    if (kind == CLeagueTechManager::kStudyTime) return "icons/hourglass";
    const auto* icon = CClientGlobalConfig::singleton().getUICommonIcon(kind);
    return icon ? icon->Icon : "";
}
static int64_t owned(const NumberValue& price)
{
    return GetMainPlayer()->getValue(price.id);
}

static const Opener s_thanks([](ScreenOpeners& open) {
    const auto thank = [](const std::vector<NumberValue>& rewards) {
        std::vector<TipInfoEx> gains;
        for (const auto& [kind, value] : rewards)
            if (kind == CLeagueTechManager::kStudyTime)
                gains.push_back({iconOf(kind), {"item_ui_06", FormateDateTime(unsigned(value))}});
            else
                gains.push_back({iconOf(kind), {"item_ui_05", getFormatCount(value)}});
        CTipUIManager::singleton().showTip(gains);
    };
    open.listen(techs().donated, [=](std::vector<NumberValue> rewards) {
        if (isStillThere()) return thank(rewards);
        std::erase_if(rewards, [](const auto& gain) { return gain.id == CLeagueTechManager::kStudyTime; });
        flyGains({}, rewards); // past who looks at something else by then
    });
});

void showTech(Controls& ui, const TechInfo& tech)
{
    const auto buffOf = [](const TechInfo* level) {
        return level ? CBuffEffect::singleton().getBuffEffectData(level->EffectID) : nullptr;
    };
    const auto *now = buffOf(&tech), *next = buffOf(tech.next), *known = now ? now : next;
    const auto effect = [isPercent = known && known->Vtype](const Buff_Effect_Data* buff) {
        const int value = buff ? buff->ValueShow : 0; // before the first level
        return isPercent ? tr("guild_donate_percent", float(value) / 100) : std::to_string(value);
    };
    ui.image("Image_3", tech.Icon);
    ui.text("m_pTextTechname", own, tr(tech.Tid), tech.Lv);
    ui.text("m_pTextDes", own, tr(tech.Info));
    ui.text("m_pTextNowlv", "guild_donate_lv");
    ui.text("m_pTextNowlvnum", "guild_donate_lvnum", effect(now));
    for (const char* name : {"m_pTextNextlv", "m_pTextNextnum"})
        ui.show(name, tech.next);
    ui.text("m_pTextNextlv", "guild_donate_nextlv");
    ui.text("m_pTextNextnum", "guild_donate_nextlvnum", effect(next));
}

void DonateTimes::show()
{
    m_ui.text("m_pTextTimes", own, techs().getFreeTimes(), techs().getMaxFreeTimes());
    const int64_t next = techs().getNextFreeTime() - SSTimer::getServerTime();
    const bool isNew = techs().isInCoolDown();
    m_ui.show(m_coolDown.value, isNew || next > 0);
    if (isNew)
        m_ui.text(
            m_coolDown, "guild_donate_tip_prohibit", CLeagueTechConfig::singleton().getLeagueCD() / kHourSec);
    else if (next > 0)
        m_ui.countdown(m_coolDown, "guild_donate_cd_timer", next, [this] { show(); });
}

// Several at once

CLeagueDonateInBatches::CLeagueDonateInBatches()
    : UniqueDialog({.layout = "ui/itemuselist3.csb", .directClose = true}),
      m_count(ui, {"m_pBtnLessen", "m_pBtnAdd", "Slider_1", "TextField_1"}, [this](int64_t count) {
          show(count);
      })
{
}

void CLeagueDonateInBatches::bindController()
{
    ui.localise("m_pTextItemcheck", "m_pTextTitle");
    ui.click("m_pBtnItemcheck", [this] {
        const auto callback = data.callback;
        const int count = int(m_count.amount());
        closeUI();
        if (callback) callback(count);
    });
    listen(leagues().left, [this] { closeUI(); });
}

void CLeagueDonateInBatches::initData(const SDonateParams& params)
{
    const int64_t limit = CClientGlobalConfig::singleton().UseItem.max;
    m_count.setRange(1, std::max<int64_t>(1, std::min(params.largestCount, limit)));
    m_count.set(1);
    ui.text("m_pTextItemcount", own, m_count.most());
    show(1);
}

void CLeagueDonateInBatches::show(int64_t count)
{
    ui.text("m_pTextItemname", data.title, count);
    ui.text("m_pTextItemnum", own, getFormatCount(count * data.unitPrice));
    for (size_t i = 0; i < 2 && i < data.rewards.size(); ++i) {
        const NumberValue all{data.rewards[i].id, int(data.rewards[i].value * count)};
        ui.image(numbered("m_pImageGet_%d", int(i) + 1), iconOf(all.id));
        ui.text(numbered("m_pTextNumGet_%d", int(i) + 1), "guild_donate_batch_item_num", textOf(all));
    }
}

// For a technology

void CLeagueTechDonate::bindController()
{
    constexpr int kHelped = 1098; // an effect
    ui.localise("m_pTextinfo", "m_pTextSuper", "m_pTextOrdinary");
    ui.click("m_pButtonNomal", [this] { onBtnNormal(); });
    ui.click("Button_1", [this] { onBtnCrit(); });
    ui.click("m_pBtnInfo", [this] { ScienceUpgradTipUI::open({data, true}); });
    listen(techs().donated, [this](const std::vector<NumberValue>&) {
        IEffect::createFromID(kHelped, ui.find(Name<>("m_pNodeEff")), "animation0");
    });
    listen(techs().techsChanged, [this] {
        if (techs().getStudyTechTime(data) <= 0) closeUI(); // it is finished
    });
}

void CLeagueTechDonate::initData(const int&)
{
    follow(*this, [this] { update(); });
}

void CLeagueTechDonate::update()
{
    const auto* tech = techs().getTech(data);
    if (!tech) return;
    showTech(ui, *tech);
    showJob(ui, "LoadingBar_1", "m_pTextDonatetime", own, techs().job());
    m_times.show();
    const auto normal = techs().getTechDonateReward(techs().kNormal),
               critical = techs().getTechDonateReward(techs().kCritical);
    ui.text("m_pTextNum1", own, textOf(normal[0]));
    ui.text("m_pTextNum2", own, textOf(normal[1]));
    ui.text("m_pTextNum4", own, textOf(critical[0]));
    ui.text("m_pTextNum3", own, textOf(critical[1]));
    ui.image("Image_16", iconOf(tech->DonateResource.id));
    showPrice(ui, "Text", tech->DonateResource);
    showPrice(ui, "Text_7", CLeagueTechConfig::singleton().getCritResource());
    ui.allow("m_pButtonNomal", !techs().isInCoolDown() && techs().getFreeTimes() > 0);
    ui.allow("Button_1", !techs().isInCoolDown());
}

void CLeagueTechDonate::onBtnNormal()
{
    const auto* tech = techs().getTech(data);
    if (!tech || techs().isInCoolDown()) return;
    const NumberValue& price = tech->DonateResource;
    if (owned(price) < price.value)
        return CMessageBoxMgr::singleton().buyResource(price.id, price.value - owned(price));
    techs().requestDonateNew(techs().kNormal, data, 1);
}

void CLeagueTechDonate::onBtnCrit()
{
    if (techs().isInCoolDown()) return;
    const NumberValue& price = CLeagueTechConfig::singleton().getCritResource();
    const int saved = techs().getAccelerateTime(techs().kCritical);
    const int64_t left = techs().getStudyTechTime(data);
    if (owned(price) < price.value || price.value <= 0)
        return CMessageBoxMgr::singleton().buyResource(price.id, price.value - owned(price));
    if (saved <= 0 || left <= 0) return;
    showUniqueDialog<CLeagueDonateInBatches>(
        {.title = "guild_donate_batch_title_2",
         .largestCount = std::min(owned(price) / price.value, (left + saved - 1) / saved),
         .unitPrice = price.value,
         .rewards = techs().getTechDonateReward(techs().kCritical),
         .callback = [tech = data, price, saved](int count) {
             const int64_t left = techs().getStudyTechTime(tech); // others give, too
             count = int(std::min<int64_t>(count, (left + saved - 1) / saved));
             if (count < 1) return showTip({.textId = "question_is_over"});
             const int64_t surplus = int64_t(saved) * count - left;
             const FilledText question = surplus > 0
                 ? FilledText("guild_donate_tech_over_tip", FormateDateTime(unsigned(surplus)))
                 : FilledText("guild_donate_batch_confirm");
             const auto isUseful = [=] {
                 return int64_t(saved) * (count - 1) < techs().getStudyTechTime(tech);
             };
             askToPay(question, {price.id, price.value * count}, isUseful, [tech, count] {
                 techs().requestDonateNew(techs().kCritical, tech, count);
             });
         }});
}

// For the league

static constexpr const char* kButtons[] = {
    "m_pButtonNomal_One", "m_pButtonNomal_Two", "m_pButtonNomal_Three"};

void CLeagueDonateUI::bindController()
{
    ui.localise("m_pTextInfo", "Text_GoldTimes");
    for (int type = 0; type < 3; ++type)
        ui.click(kButtons[type], [this, type] { onBtnDonate(type); });
    follow(*this, [this] { update(); });
    listen(techs().bonusCame, [this](int factor) { showBonus(factor); });
    listen(leagues().left, [this] { closeUI(); });
}

void CLeagueDonateUI::showBonus(int factor)
{
    constexpr int kBonus = 8230;
    Node* place = ui.find(Name<>("m_pPanelBonus"));
    if (!place) return;
    place->removeAllChildren(); // that of the gift before
    IEffect* bonus = factor > 1 ? IEffect::createFromID(kBonus, place) : nullptr;
    if (!bonus) return;
    bonus->ui.plain("BitmapFontLabel_1_0", std::to_string(factor));
    bonus->ui.image("bonus_txt", tr("__resource_league_bonus_text"));
}

void CLeagueDonateUI::update()
{
    const auto& config = CLeagueTechConfig::singleton();
    const auto& info = *config.getLeagueDonateInfo();
    ui.image("m_pImgIcon", info.Icon);
    ui.text("m_pTextName", own, tr(info.Tid));
    ui.text("m_pTextDescription", own, tr(info.Info));
    ui.text(
        "m_pTextMoney", own, getFormatCount(int64_t(LeagueDataManager::singleton().getLeague().leagueMoney)));
    ui.plain("m_pTextHonor", getFormatCount(GetMainPlayer()->getValue(kAttrHonour)));
    m_times.show();
    for (int type = 0; type < 3; ++type) {
        const auto* row = config.getLeagueDonateData(type);
        ui.image(numbered("m_pImgResource%d", type), iconOf(row->Resource.id));
        showPrice(ui, numbered("m_pTextResource%d", type), row->Resource);
        const auto gains = techs().getLeagueDonateReward(CLeagueTechManager::ELeagueDonateType(type));
        ui.text(numbered("m_pTextGet%d", type), own, gains[0].value, gains[1].value);
        const bool hasTimes = type == techs().kLeagueGold || techs().getFreeTimes() > 0;
        ui.allow(kButtons[type], hasTimes && !techs().isInCoolDown());
    }
}

void CLeagueDonateUI::onBtnDonate(int type)
{
    const auto* row = CLeagueTechConfig::singleton().getLeagueDonateData(type);
    if (!row || techs().isInCoolDown()) return;
    const NumberValue& price = row->Resource;
    if (owned(price) < price.value || price.value <= 0)
        return CMessageBoxMgr::singleton().buyResource(price.id, price.value - owned(price));
    if (type != techs().kLeagueGold)
        return techs().requestLeagueDonateNew(CLeagueTechManager::ELeagueDonateType(type), 1);
    showUniqueDialog<CLeagueDonateInBatches>(
        {.title = "guild_donate_batch_title_1",
         .largestCount = owned(price) / price.value,
         .unitPrice = price.value,
         .rewards = techs().getLeagueDonateReward(techs().kLeagueGold),
         .callback = [price](int count) {
             askToPay(
                 "guild_donate_batch_confirm", {price.id, price.value * count}, whileInLeague(),
                 [count] { techs().requestLeagueDonateNew(techs().kLeagueGold, count); });
         }});
}
