#include "UI/Lord/CRoleUI.h"

#include "Base/Format.h"
#include "Config/Global.h"
#include "Config/Text.h"
#include "Logic/Lord/LogicLordEquipment.h"
#include "Logic/Lord/LogicLordSkill.h"
#include "Logic/PlayerUser.h"
#include "UI/Foundation/Figures.h"
#include "UI/Foundation/Help/CHelpUI.h"
#include "UI/Foundation/Items/ItemAnswers.h"
#include "UI/Foundation/PlayerNodes.h"
#include "UI/Foundation/ScreenOpeners.h"
#include "UI/Foundation/Tips/CSystemTip.h"
#include "UI/Lord/LordEquipmentChangeUI.h"

static LogicLordEquipment& equipment()
{
    return LogicLordEquipment::singleton();
}

void CRoleUI::bindController()
{
    ui.localise(
        "m_pTextRank", "m_pAchieveTxt", "m_pLordSkillTxt", "m_pSet", "m_pTextLoard", "m_pTextSignatureTitle",
        "m_pText_1");
    static constexpr std::pair<const char*, const char*> kWays[] = {
        {"m_pRank", "RankEnterUI"},           {"m_pAchieve", "AchievementUI"},
        {"m_pLordSkill", "CLordSkillUI"},     {"m_pBtnSet", "CSetingUI"},
        {"m_pBtnAddExp", "CLordExpItemUI"},   {"m_pLayerRenamed", "ChangeRoleNameUI"},
        {"m_pButtonDetail", "CRoleDetailUI"}, {"m_pButtonSignature", "ChangeCitySignature"},
        {"m_pEquimentSuit", "LordEquipmentSuitListUI"},
    };
    for (const auto& [button, screen] : kWays)
        ui.click(button, [screen = screen] { ScreenClasses::openOrTell(screen); });
    ui.click("m_pBtnHelpExp", [] { CHelpUI::open("lord_exp_tips"); });
    for (int slot = 0; slot < LogicLordEquipment::kPlaces; ++slot)
        ui.click(numbered("Slot_%d", slot + 1), [this, slot] { onSlot(slot); });
    join(CUserManager::singleton(), this);
    listen(equipment().piecesChanged, [this] { showEquipment(); });
    listen(LogicLordSkill::singleton().skillsChanged, [this] { updateUI(); });
}

void CRoleUI::initControls()
{
    updateUI();
    showEquipment();
}

void CRoleUI::updateUI()
{
    const auto& player = *GetMainPlayer();
    const int64_t vigour = player.getValue(kAttrVigour), most = CGlobalConfig::singleton().getMaxVigour();
    ui.plain("m_pTextInfo", player.getName());
    ui.text("m_pTextPhy_num", own, vigour, most);
    ui.percent("m_pLoadingBarPhy", vigour, most);
    ui.text("m_pTextPower", own, getFormatCount(player.getValue(kAttrPower)));
    ui.text("m_pTextKill", own, getFormatCount(player.getValue(kAttrKills)));
    const std::string& words = player.getSignatureText();
    ui.text("m_pTextSignature", own, words.empty() ? tr("city_signature_role_2") : words);
    const int points = LogicLordSkill::singleton().getLeftSkillNum();
    ui.show("m_pImgLSNum", points > 0);
    ui.text("m_pTextLSNum", own, points);
    updateExp();
    updateHead();
}

void CRoleUI::updateExp()
{
    const int64_t level = GetMainPlayer()->getValue(kAttrLordLevel), exp = GetMainPlayer()->getValue(kAttrLordExp);
    const auto* row = Lord_level_growXml::singleton().getCellByKey(int(level));
    const bool isHighest = level >= int64_t(Lord_level_growXml::singleton().getDataArr().size());
    ui.text("m_pTextLordLv", own, level);
    ui.show("m_pBtnAddExp", !isHighest);
    ui.show("m_pImgMax", isHighest);
    ui.show("m_pTextExpNum", !isHighest);
    ui.percent("m_pLoadingBarExp", isHighest || !row ? 1 : exp, isHighest || !row ? 1 : row->Exp);
    if (row) ui.text("m_pTextExpNum", own, getFormatCount(exp), getFormatCount(row->Exp));
}

void CRoleUI::updateHead()
{
    const int figure = int(GetMainPlayer()->getValue(kAttrFigure));
    Node* holder = ui.find(Name<>("m_pImgHero"));
    if (!holder || std::exchange(m_figure, figure) == figure) return;
    setLordSpine(holder, figure, 1);
    if (!holder->getChildren().empty()) return;
    holder->addChild(makeFigure(figure % 2 ? "people/lord_full_woman.png" : "people/lord_full_man.png", 400));
}

void CRoleUI::showEquipment()
{
    for (int slot = 0; slot < LogicLordEquipment::kPlaces; ++slot) {
        const int piece = equipment().GetSlotEquipID(slot);
        const bool isOpen = LogicLordEquipment::IsSlotUnLock(slot);
        const bool canWear =
            isOpen && !piece && !equipment().GetEquipmentCountByType(LogicLordEquipment::partOf(slot), true).empty();
        ui.show(numbered("m_pLayerAdd_%d", slot + 1), canWear);
        ui.show(numbered("m_pLayerLock_%d", slot + 1), !isOpen);
        ui.show(numbered("Slot_%d_DeftIcon", slot + 1), !piece);
        showPiece(ui.find(Name<>(numbered("m_pLayerEf_%d", slot + 1))), piece);
    }
}

void CRoleUI::onSlot(int slot)
{
    if (!LogicLordEquipment::IsSlotUnLock(slot))
        return CSystemTip::showTid("lord_equip_build_text32", LogicLordEquipment::unlockLevel(slot));
    LordEquipmentChangeUI::open({.slot = slot, .worn = equipment().GetSlotEquipID(slot)});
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
        return row ? std::max(1, row->quality) : 0;
    };
    answers.isEquipmentStoreFull = [] { return equipment().GetEquipFreeCount() <= 0; };
});
