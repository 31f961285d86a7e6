#include "UI/Lord/Prison/LordOfferSettingUI.h"

#include "Base/DateTime.h"
#include "Base/Format.h"
#include "Config/Global.h"
#include "Logic/Chat/ChatManager.h"
#include "Logic/League/LeagueDataManager.h"
#include "Logic/PlayerDisplay.h"
#include "Logic/PlayerUser.h"
#include "UI/Foundation/Follow.h"
#include "UI/Foundation/Tips/CSystemTip.h"
#include "UI/League/LeagueTexts.h"
#include "UI/Lord/Prison/PrisonDialogs.h"

// The amounts

LordOfferAmounts::LordOfferAmounts(Controls& ui, const std::function<void()>& changed)
    : m_ui(ui),
      m_rows{makeRow(0, changed), makeRow(1, changed), makeRow(2, changed)}
{
}

AmountChooser LordOfferAmounts::makeRow(int place, const std::function<void()>& changed)
{
    return {
        m_ui,
        {numbered("m_pBtnLess_%d", place), numbered("m_pBtnAdd_%d", place), numbered("m_pSlider_%d", place),
         numbered("m_pTextField_%d", place), LeftEmpty::Zero},
        [this, changed](int64_t) {
            if (!m_isOpening) changed();
        }};
}

void LordOfferAmounts::open(const Amounts& most, const Amounts& now)
{
    m_isOpening = true; // its owner is told once
    for (size_t i = 0; i < most.size(); ++i) {
        const int place = placeOfResource(i);
        constexpr int64_t kAtOnce = 1000;
        m_rows[size_t(place)].setRange(0, most[i]);
        m_rows[size_t(place)].setButtonStep(kAtOnce);
        m_ui.text(numbered("m_pText_nummax_%d", place), "capture_res_max_num1", getFormatCount(most[i]));
    }
    for (size_t i = 0; i < now.size(); ++i)
        m_rows[size_t(placeOfResource(i))].set(now[i]);
    m_isOpening = false;
}

LordOfferAmounts::Amounts LordOfferAmounts::get() const
{
    Amounts amounts{};
    for (size_t i = 0; i < amounts.size(); ++i)
        amounts[i] = m_rows[size_t(placeOfResource(i))].amount();
    return amounts;
}

// A ransom

void LordRasomSettingUI::bindController()
{
    ui.localise("m_pBtnOk");
    ui.text("m_pTextHandTitle", "capture_text_title3");
    ui.click("m_pBtnOk", [this] { onConfirm(); });
    listen(prison().prisonersChanged, [this] {
        if (!prison().getPrisionerInfo(data)) closeUI();
    });
}

void LordRasomSettingUI::initData(const int64_t& playerId)
{
    const auto* prisoner = prison().getPrisionerInfo(playerId);
    if (!prisoner) return closeUI();
    showHead(ui, "m_pImgLord", prisoner->headId);
    ui.text("m_pTxtLevel", "capture_build_text11", prisoner->level);
    ui.text("m_pTxtName", own, nameInOffer(prisoner->leagueShortName, prisoner->name));
    LordOfferAmounts::Amounts most{};
    for (size_t i = 0; i < most.size(); ++i)
        most[i] = CGlobalConfig::singleton().getRansomUpValue(LogicLordPrison::kResources[i]);
    m_amounts.open(most, {prisoner->ransomFood, prisoner->ransomWood, prisoner->ransomIron});
    ui.allow("m_pBtnOk", m_amounts.weight() > 0);
}

void LordRasomSettingUI::onConfirm()
{
    if (m_amounts.weight() < 1) return;
    prison().requestRansom(data, m_amounts.get());
    closeUI();
}

// A reward

static bool canTellAll() // it costs gold
{
    return GetMainPlayer()->getValue(kAttrGold) >= CGlobalConfig::singleton().prison.Rewardgoldcoins;
}

static LordOfferAmounts::Amounts mostToOffer() // what he has, and what is offered already
{
    LordOfferAmounts::Amounts most = prison().getReward();
    for (size_t i = 0; i < most.size(); ++i) {
        const int resource = LogicLordPrison::kResources[i];
        most[i] = std::min<int64_t>(
            GetMainPlayer()->getValue(resource) + most[i],
            CGlobalConfig::singleton().getRewardUpValue(resource));
    }
    return most;
}

void LordRewardSettingUI::bindController()
{
    ui.localise("m_pTxtGlobal", "m_pTxtLeague");
    ui.text("m_pTextHandTitle", "capture_text_title4");
    ui.text("m_pTxtCost", own, FormateNumber(CGlobalConfig::singleton().prison.Rewardgoldcoins));
    ui.click("m_pBtnOk", [this] { onConfirm(); });
    ui.click("m_pBtnGlobal", [this] { toggleGlobalSelect(); });
    ui.click("m_pBtnLeague", [this] { toggleLeagueSelect(); });
    s_choices->tellLeague =
        s_choices->tellLeague.value_or(true) && LeagueDataManager::singleton().isSelfInLeague();
    s_choices->tellAll = s_choices->tellAll && canTellAll(); // he may have spent it since
    listen(prison().ownLordChanged, [this] {
        if (!prison().isHeld()) closeUI();
    });
}

void LordRewardSettingUI::initData(const NoData&)
{
    const auto& captor = prison().getLordCatcherInfo();
    showHead(ui, "m_pImgLord", captor.headId);
    ui.text("m_pTxtLevel", "capture_build_text11", captor.level);
    ui.text("m_pTxtName", own, nameInOffer(captor.leagueShortName, captor.name));
    m_amounts.open(mostToOffer(), prison().getReward());
    follow(*this, [this] {
        m_amounts.open(mostToOffer(), m_amounts.get());
        updateOffer();
    });
}

void LordRewardSettingUI::updateOffer()
{
    const int64_t weight = m_amounts.weight(), least = prison().leastReward(),
                  wait = prison().getIssueRewardCD();
    ui.text("m_pTxtTip", "capture_text_tips7", FormateNumber(weight), FormateNumber(least));
    ui.allow("m_pBtnOk", weight >= least && !wait);
    wait ? ui.text("m_pBtnOk", "capture_text_tips_btn", FormatTimeString(wait, 3))
         : ui.text("m_pBtnOk", "capture_button_button11");
    ui.show("m_pImgGlobal", s_choices->tellAll);
    ui.show("m_pImgLeague", s_choices->tellLeague.value_or(false));
}

void LordRewardSettingUI::toggleGlobalSelect()
{
    if (!s_choices->tellAll && !canTellAll()) return CSystemTip::showTid("no_gold_tips");
    s_choices->tellAll = !s_choices->tellAll;
    updateOffer();
}

void LordRewardSettingUI::toggleLeagueSelect()
{
    if (!LeagueDataManager::singleton().isSelfInLeague())
        return CSystemTip::showTid("daily_tasks_limit_no_guild");
    s_choices->tellLeague = !s_choices->tellLeague.value_or(false);
    updateOffer();
}

void LordRewardSettingUI::onConfirm()
{
    const bool toLeague = s_choices->tellLeague.value_or(false);
    if (s_choices->tellAll && !ChatManager::singleton().isCanSpeek()) return; // he would pay for nothing
    if (!prison().requestReward(m_amounts.get(), s_choices->tellAll, toLeague)) return;
    closeUI();
}
