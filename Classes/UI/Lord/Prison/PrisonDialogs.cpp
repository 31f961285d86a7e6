#include "UI/Lord/Prison/PrisonDialogs.h"

#include "Config/Buff.h"
#include "Config/Global.h"
#include "Config/Item.h"
#include "Logic/Bag/ItemManager.h"
#include "Logic/Chat/ChatFunction.h"
#include "Logic/Chat/ChatManager.h"
#include "Logic/League/LeagueDataManager.h"
#include "Logic/Lord/LogicLordPrison.h"
#include "Logic/PlayerDisplay.h"
#include "Logic/PlayerUser.h"
#include "UI/Chat/ChatTwoPersonUI.h"
#include "UI/Foundation/AskServer.h"
#include "UI/Foundation/Follow.h"
#include "UI/Foundation/MessageBox/BoxMessage.h"
#include "UI/Foundation/ScreenOpeners.h"
#include "UI/Foundation/Tips/CSystemTip.h"
#include "UI/League/LeagueTexts.h"
#include "UI/Lord/Prison/LordOfferSettingUI.h"
#include "UI/Map/MapWays.h"

std::string prisonerName(
    const std::string& league, const std::string& name, const char* alone, const char* inLeague)
{
    const int server = GetMainPlayer()->getServerId();
    return league.empty() ? tr(alone, server, name) : tr(inLeague, server, league, name);
}

std::string nameInOffer(const std::string& league, const std::string& name)
{
    return prisonerName(league, name, "capture_build_text12_2", "capture_build_text13_2");
}

static void showAmounts(Controls& ui, const LogicLordPrison::Amounts& amounts)
{
    for (size_t i = 0; i < amounts.size(); ++i)
        ui.text(numbered("m_pTxtRes%d", placeOfResource(i)), own, FormateNumber(amounts[i]));
}

// The captor

void LordCheckOfferUI::bindController()
{
    constexpr float kAskAgainSec = 5; // he moves, and so does his castle
    ui.localise("m_pTextTitle");
    ui.click("m_pBtnRevise", [] { showUniqueDialog<LordRewardSettingUI>(); });
    ui.click("m_pTextkingdom_map", [] {
        const auto& captor = prison().getLordCatcherInfo();
        goToPlace({0, captor.tileX, captor.tileY});
    });
    ui.click("m_pBtnSendMsg", [] {
        const auto& captor = prison().getLordCatcherInfo();
        const auto id = uint64_t(prison().getLordCatchBaseInfo().captorId);
        if (!id) return;
        talkTo(
            {.un64PlayerId = id,
             .nServerId = GetMainPlayer()->getServerId(),
             .strPlayerName = captor.name,
             .strPlayerLeagueName = captor.leagueShortName,
             .nHead = captor.headId});
    });
    listen(prison().ownLordChanged, [this] { prison().isHeld() ? update() : closeUI(); });
    schedule(
        "captor", [](float) { prison().requestCatcherInfo(); }, kAskAgainSec);
}

void LordCheckOfferUI::initData(const NoData&)
{
    prison().requestCatcherInfo();
    update();
}

void LordCheckOfferUI::update()
{
    const auto& captor = prison().getLordCatcherInfo();
    const auto reward = prison().getReward();
    ui.text(
        "m_pTxtWantName", own,
        prisonerName(captor.leagueShortName, captor.name, "lord_prison_modify_award_name_1"));
    showHead(ui, "m_pImgLord", captor.headId);
    ui.text("m_pTextkingdom_map", own, GetMainPlayer()->getServerId(), captor.tileX, captor.tileY);
    showAmounts(ui, reward);
    ui.text(
        "m_pBtnRevise",
        reward == LogicLordPrison::Amounts() ? "capture_button_button19" : "capture_button_button20");
}

static const Opener s_reward([](ScreenOpeners& open) {
    open.listen(prison().rewardOffered, LordCheckOfferUI::issueReward);
});

void LordCheckOfferUI::issueReward(bool toAll, bool toLeague)
{
    const auto& captor = prison().getLordCatcherInfo();
    const PlayerUser& self = *GetMainPlayer();
    const std::string message = createRewardMessage(
        captor.tileX, captor.tileY, self.getServerId(),
        {LeagueDataManager::singleton().getShortName(), self.getName()},
        {captor.leagueShortName, captor.name});
    for (const auto& [channel, isChosen] : {std::pair(eCC_World, toAll), std::pair(eCC_League, toLeague)})
        if (isChosen) ChatManager::singleton().sendChatMessage(channel, "", 0, 0, message);
}

// Offers

void LordOfferCellUI::show(const LordBeRewardInfo& offer)
{
    ui.text("m_pTxtName", own, nameInOffer(offer.leagueShortName, offer.name));
    showAmounts(ui, {offer.food, offer.wood, offer.iron});
}

void LordOffersUI::bindController()
{
    ui.localise("m_pTextHandTitle", "m_pTextEmpty");
    MessageSubject::singleton().registerListener<CMSG_LORD_BEREWARD_INFO_RETURN>(
        this, [this](const CMSG_LORD_BEREWARD_INFO_RETURN& m) {
            m_offers.fill<LordOfferCellUI>(m.offers);
            ui.show("m_pTextEmpty", m.offers.empty());
        });
}

void LordOffersUI::initData(const int64_t& playerId)
{
    ui.hide("m_pTextEmpty");
    askServer(*this, [this, playerId] {
        MessageSubject::singleton().send(CMSG_LORD_BEREWARD_INFO_REQUEST{.targetId = playerId});
        ui.await<CMSG_LORD_BEREWARD_INFO_RETURN>("m_pLstOffer");
    });
}

void LordOffersUI::onClose()
{
    MessageSubject::singleton().unregisterListener(this);
}

// A decision

void LordHandConfirmUI::bindController()
{
    ui.localise("m_pBtnCancel", "m_pBtnOk");
    ui.click("m_pBtnCancel", [this] { closeUI(); });
    ui.click("m_pBtnOk", [this] { onConfirm(); });
    listen(prison().prisonersChanged, [this] {
        if (!prison().getPrisionerInfo(data.playerId)) closeUI();
    });
}

void LordHandConfirmUI::initData(const SPrisonerDecision&)
{
    const auto* prisoner = prison().getPrisionerInfo(data.playerId);
    if (!prisoner) return closeUI();
    const bool isRelease = data.what == SPrisonerDecision::Release;
    ui.text("m_pTextHandTitle", isRelease ? "capture_text_title1" : "capture_text_title2");
    ui.text("m_pTextTip", isRelease ? "capture_text_tips2" : "capture_text_tips1");
    ui.text("m_pTxtName", own, prisonerName(prisoner->leagueShortName, prisoner->name));
    ui.text("m_pTxtLevel", "capture_build_text11", prisoner->level);
    showHead(ui, "m_pImgLord", prisoner->headId);
}

void LordHandConfirmUI::onConfirm()
{
    data.what == SPrisonerDecision::Release ? prison().requestRelease(data.playerId)
                                            : prison().requestExecute(data.playerId);
    closeUI();
}

// Lists of effects

void DebuffCell::show(int id, int row)
{
    const auto* effect = CBuffEffect::singleton().getBuffEffectData(id);
    if (!effect) return;
    ui.show("m_pImgBk1", row % 2 == 0);
    ui.text("m_pTxtName", own, tr(effect->getNameTid()));
    Buff_Effect_Data less = *effect;
    less.ValueShow = std::abs(less.ValueShow);
    ui.text("m_pTxtValue", own, less.getValueString());
}

void LordPrisonedDebuffUI::bindController()
{
    ui.localise("m_pTxtTitle");
}

void LordPrisonedDebuffUI::initData(const NoData&)
{
    std::vector<int> known;
    for (const int id : CGlobalConfig::singleton().prison.Catchbuff)
        if (CBuffEffect::singleton().getBuffEffectData(id)) known.push_back(id);
    m_effects.fill<DebuffCell>(known);
}

void LordAtkBonusCellUI::show(const PrisonAtkBouns& bonus, int row)
{
    ui.show("m_pImgBk1", row % 2 == 0);
    ui.show("m_pImgBk2", row % 2 == 1);
    ui.text("m_pTxtLordLvl", own, bonus.minLevel, bonus.maxLevel);
    ui.text("m_pTxtLoadVal", own, float(bonus.att) / 100);
}

void LordAtkBonusUI::bindController()
{
    ui.localise("m_pTextHandTitle", "m_pTxtLordLvl", "m_pTxtLoadVal");
    ui.text("m_pTextTip", own, CGlobalConfig::singleton().prison.buildbufflevel);
}

void LordAtkBonusUI::initData(const NoData&)
{
    m_levels.fill<LordAtkBonusCellUI>(CGlobalConfig::singleton().getPrisonAtkBounds());
}

// The key

void PrisionUseKeyUI::bindController()
{
    ui.localise("m_pBtnClose");
    ui.click("m_pButtonConfirm", [this] { onConfirm(); });
}

void PrisionUseKeyUI::initData(const SItemQuestion&)
{
    closeWhenOver(ui, data.stands, [this] { closeUI(); });
    ui.text("m_pTxtContent", data.textId, 1);
    if (const auto* item = ItemConfig::singleton().getItemInofByID(data.item))
        ui.image("m_pImgIcon", item->IconFile);
    follow(*this, [this] {
        const bool hasOne = ItemManager::singleton().isHaveItem(data.item);
        ui.text(
            "m_pTxtNum", hasOne ? "build_create_ui_btn_once_white" : "build_create_ui_btn_once_red", hasOne);
    });
}

void PrisionUseKeyUI::onConfirm()
{
    const Ref<PrisionUseKeyUI> alive(this);
    if (isOver(data.stands)) return closeUI();
    if (ItemManager::singleton().getItemCount(data.item) < 1)
        CSystemTip::showTid("heroui_armylable_hint_proopless");
    else if (data.use)
        data.use();
    closeUI();
}
