#include "UI/Lord/CRoleUI.h"

#include "Base/Format.h"
#include "Config/Global.h"
#include "Config/Text.h"
#include "Logic/CUserManager.h"
#include "Logic/Lord/LogicLordEquipment.h"
#include "Logic/Lord/LogicLordPrison.h"
#include "Logic/Lord/LogicLordSkill.h"
#include "Logic/Lord/LogicSkin.h"
#include "Logic/PlayerDisplay.h"
#include "Logic/Task/LogicAchievement.h"
#include "Logic/Task/PlotTaskManager.h"
#include "UI/Foundation/AskServer.h"
#include "UI/Foundation/Figures.h"
#include "UI/Foundation/Follow.h"
#include "UI/Foundation/Help/CHelpUI.h"
#include "UI/Foundation/Items/ItemAnswers.h"
#include "UI/Foundation/MessageBox/CMessageBoxMgr.h"
#include "UI/Foundation/ScreenOpeners.h"
#include "UI/Lord/Equipment/LordEquipForgeUI.h"
#include "UI/Lord/Equipment/LordEquipForgeUI_WakeUp.h"
#include "UI/Lord/Equipment/LordEquipmentChangeUI.h"
#include "UI/Lord/RoleHeadChangeUI.h"
#include "UI/Store/CIndependentShopListUI.h"
#include "UI/Store/CVipUI.h"

void CRoleUI::bindController()
{
    fitStage(ui);
    ui.localise(
        "m_pTextRank", "m_pAchieveTxt", "m_pLordSkillTxt", "m_pSet", "m_pTextLoard", "m_pTextSignatureTitle",
        "m_pText_1", "Text_Change_1", "Text_Change_2", "Text_Change_3", "Text_Change_4", "Text_Change_5");
    static constexpr std::pair<const char*, const char*> kWays[] = {
        {"m_pRank", "RankEnterUI"},
        {"m_pAchieve", "AchievementUI"},
        {"m_pLordSkill", "CLordSkillUI"},
        {"m_pBtnSet", "CSetingUI"},
        {"m_pBtnAddExp", "CLordExpItemUI"},
        {"m_pButtonDetail", "CRoleDetailUI"},
        {"m_pEquimentSuit", "LordEquipmentSuitListUI"},
    };
    for (const auto& [button, screen] : kWays)
        ui.click(button, [screen = screen] { ScreenClasses::openOrTell(screen); });
    ui.click("m_pBtnAdd", [] { CIndependentShopListUI::open({kShopVigour}); });
    ui.click("m_pBtnHelpExp", [] { CHelpUI::open("lord_exp_tips"); });
    ui.click("m_pBtnHelp", [this] { onHelpClicked(); });
    ui.hide("m_pPanelEdit");
    ui.click("m_pButtonEdit", [this] { ui.show("m_pPanelEdit"); });
    ui.click("m_pPanelEdit", [this] { ui.hide("m_pPanelEdit"); });
    ui.click("m_pPanelChangeImage", [this] { edit("CRoleHeadSelect"); });
    ui.click("m_pPanelChangeHead", [this] { edit("RoleHeadChangeUI", HeadPanel::Heads); });
    ui.click("m_pPanelChangeFrame", [this] { edit("RoleHeadChangeUI", HeadPanel::Frames); });
    ui.click("m_pLayerRenamed", [this] { edit("ChangeRoleNameUI"); });
    ui.click("m_pPanelChangeName", [this] { edit("ChangeRoleNameUI"); });
    ui.click("m_pPanelChangeSignature", [this] { onChangeSignature(); });
    ui.click("m_pButtonSignature", [this] { onChangeSignature(); });
    for (int slot = 0; slot < LogicLordEquipment::kPlaces; ++slot)
        ui.click(numbered("Slot_%d", slot + 1), [this, slot] { onSlot(slot); });
}

void CRoleUI::initControls()
{
    constexpr int kSkills = 4;
    follow(*this, [this] {
        m_buttons.show(PlotTaskManager::singleton().isMainUIFunctionUnlock(kSkills));
        updateUI();
        showPlaces(ui, wornPieces());
        m_prison.update();
    });
    askServer(*this, [] {
        MessageSubject::singleton().send(CMSG_GET_MYSELF_EXTRA_ATTRIBUTE{}); // his kills
    });
}

void CRoleUI::updateUI()
{
    const auto& player = *GetMainPlayer();
    const int64_t vigour = player.getValue(kAttrVigour), most = CGlobalConfig::singleton().getMaxVigour();
    ui.plain("m_pTextInfo", player.getName());
    ui.showLong("m_pTextInfo");
    ui.text("m_pTextPhy_num", own, vigour, most);
    ui.percent("m_pLoadingBarPhy", vigour, most);
    ui.text("m_pTextPower", own, getFormatCount(player.getValue(kAttrPower)));
    const auto& details = CUserManager::singleton().getMyAttrData();
    ui.show("m_pTextKill", details.length); // 0: they aren't told yet
    ui.text("m_pTextKill", own, getFormatCount(details.detailValue5));
    const std::string words = LogicSkin::getSignature(player.getSignatureType(), player.getSignatureText());
    ui.text("m_pTextSignature", own, words.empty() ? tr("city_signature_role_2") : words);
    const int points =
        LogicLordSkill::singleton().getTipNum(); // a red number says that he can learn something
    ui.show("m_pImgLSNum", points > 0);
    ui.text("m_pTextLSNum", own, points);
    const auto& achievements = LogicAchievement::singleton();
    ui.show("m_pImgANum", achievements.getAlreadyNum() > 0);
    ui.text("m_pTextANum", own, achievements.getAlreadyNum());
    const bool isHome = LogicLordPrison::singleton().getLordCatchBaseInfo().state == LogicLordPrison::kAtHome;
    showTitle(ui, isHome ? achievements.getAchievementLordTitleLv() : 0);
    ui.show("m_pImageGift", !player.isBind());
    const int64_t level = player.getValue(kAttrLordLevel);
    showLordExp(ui, level, player.getValue(kAttrLordExp));
    ui.show("m_pBtnAddExp", level < int64_t(Lord_level_growXml::singleton().getDataArr().size()));
    showLord(ui.find(Name<>("m_pImgHero")), int(player.getValue(kAttrFigure)), 400);
}

void CRoleUI::onHelpClicked()
{
    constexpr int kFasterVigour = 115;
    const auto& global = CGlobalConfig::singleton();
    const unsigned seconds = GetMainPlayer()->getTimeSpeed(kFasterVigour, unsigned(global.VigourTime));
    CHelpUI::open({"build_jlhelp_text", seconds, global.VigourValue});
}

void CRoleUI::edit(const char* screen, const std::any& with)
{
    ui.hide("m_pPanelEdit");
    ScreenClasses::openOrTell(screen, with);
}

void CRoleUI::onChangeSignature()
{
    const int vip = LogicSkin::getSingatureVipLevel();
    if (!LogicSkin::checkCanChangeLord(GetMainPlayer()->getQoxID())) return;
    if (GetMainPlayer()->getValue(kAttrVipLevel) >= vip) return edit("ChangeCitySignature");
    CMessageBoxMgr::singleton().showConfirm(
        {.text = {"vip_lv_insufficient_go", vip},
         .stands = Stands::Leads,
         .buttonText = "task_reward_vip_go_btn"},
        [] { CVipUI::open({}); });
}

void CRoleUI::onSlot(int slot)
{
    if (isPlaceLocked(slot)) return;
    const int piece = equipment().GetSlotEquipID(slot), part = LogicLordEquipment::partOf(slot);
    if (equipment().IsForging(piece) && equipment().isEquipEnableWakeUp(piece))
        return LordEquipForgeUI_WakeUp::open(piece);
    if (piece || !equipment().GetEquipmentCountByType(part, true).empty())
        return LordEquipmentChangeUI::open({.slot = slot, .worn = piece});
    if (!needsSmithy()) // he has nothing for it
        LordEquipForgeUI::open({.config = LogicLordEquipment::GetFirstEquipByPart(part)});
}

static const Opener s_lord([](ScreenOpeners& openers) {
    openers.listen(CUserManager::singleton().ownDetailsAsked, [] { CRoleUI::open({}); });
    ItemAnswers& answers = ItemAnswers::singleton();
    answers.findPiece = [](int id) -> std::optional<ItemAnswers::SPiece> {
        const auto* piece = equipment().FindEquipment(id);
        if (!piece) return {};
        return ItemAnswers::SPiece{piece->configId, piece->gems, equipment().FindUseEquipment(id) != nullptr};
    };
    answers.pieceClass = [](int kind) {
        const auto* row = LogicLordEquipment::rowOf(kind);
        return row ? LogicLordEquipment::GetEquipClassLev(kind) : 0;
    };
    answers.isInEditedSuit = [](int piece) { return equipment().GetEditSuitSlot(piece) >= 0; };
    answers.gemText = [](int gem) {
        std::string text;
        for (const auto& line : effectsOfGem(gem).lines())
            text += (text.empty() ? "" : "\n") + line.name + " " + line.value;
        return text;
    };
    answers.isEquipmentStoreFull = [] { return equipment().GetEquipFreeCount() <= 0; };
});
