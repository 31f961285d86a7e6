#include "UI/Lord/Equipment/LordEquipForgeUI.h"

#include "Config/Text.h"
#include "Engine/Scene/Actions.h"
#include "Logic/Bag/ItemManager.h"
#include "Logic/CGameLogic.h"
#include "UI/Foundation/Layouts/LayoutParts.h"
#include "UI/Foundation/MessageBox/CMessageBoxMgr.h"
#include "UI/Foundation/Texts/TextStyles.h"
#include "UI/Foundation/Tips/CSystemTip.h"
#include "UI/Lord/Equipment/LordEquipForgeUI_WakeUp.h"
#include "UI/Lord/Equipment/LordEquipmentChangeUI.h"

void LordEquipForgeUI::bindController()
{
    ui.text("m_pTextInfo", "armory_forge_title_2");
    ui.click("m_pBtnClose", [this] { onKeyBackImplement(); });
    join(CUserManager::singleton(), this);
    listen(equipment().forgeChanged, [this] {
        if (equipment().IsForging()) choose(equipment().GetLordEquipForgeInfo().configId);
        update();
    });
    listen(equipment().pieceTaken, [this](int piece) {
        constexpr float kLookSec = 2; // at what comes of it
        m_pieces.clear();
        if (m_config != equipment().GetLordEquipForgeInfo().configId) return; // he looks at another by now
        if (const Node* anvil = ui.find(Name<>("m_pItem2"))) m_bench.playFinishForgeEffect(*this, *anvil);
        runAction(act::sequence(act::delay(kLookSec), act::call([this, piece, step = m_config] {
                                    if (m_config == step && !isCovered(*this))
                                        goOn(piece); // else he knows better
                                })));
    });
    listen(ItemManager::singleton().itemsChanged, [this](const auto&, const std::vector<int>&) { update(); });
}

void LordEquipForgeUI::initData(const SForge& forge)
{
    const auto& running = equipment().GetLordEquipForgeInfo();
    const bool isForging = equipment().IsForging();
    int piece = isForging ? running.equipId : forge.piece,
        config = isForging ? running.configId : forge.config;
    const auto* row = LogicLordEquipment::rowOf(config);
    const bool isAwakened = row && row->equip_lv > LogicLordEquipment::kLastStep;
    if (isAwakened && !piece && !isForging) piece = equipment().getRecipe(config).piece;
    if (equipment().isEquipEnableWakeUp(piece)) {
        closeDirectly();
        return LordEquipForgeUI_WakeUp::open(piece);
    }
    if (isAwakened) { // he has none to awaken yet
        config = row->consume_equip;
        const auto* before = LogicLordEquipment::rowOf(config);
        if (before && !isForging) CSystemTip::showTid("lord_forge_first", tr(before->Tid), tr(row->Tid));
    }
    if (piece) m_pieces[config] = piece;
    choose(LogicLordEquipment::rowOf(config) ? config : LogicLordEquipment::GetFirstEquipByPart(1));
}

void LordEquipForgeUI::onClose()
{
    if (CGameLogic::singleton().IsDoReloading()) return;
    const bool isAtWork = equipment().IsForging() && !LogicLordEquipment::isPlayed();
    auto* choice = isAtWork ? LordEquipmentChangeUI::_getDialog() : nullptr;
    if (choice) choice->closeUI(); // it led here
}

void LordEquipForgeUI::onKeyBackImplement()
{
    const char* then = data.then;
    closeUI();
    if (then) ScreenClasses::openOrTell(then);
}

void LordEquipForgeUI::choose(int config)
{
    if (!LogicLordEquipment::rowOf(config)) return;
    const auto chain = LogicLordEquipment::GetEquipAdvanceSheet(config);
    if (!m_steps.size() || !std::ranges::count(chain, m_config)) {
        m_steps.clear();
        for (const int step : chain)
            if (auto* cell = m_steps.add<ForgeStepCell>(SLordThing{SLordThing::Piece, step})) {
                cell->ui.text("m_pTextClassLev", own, LogicLordEquipment::GetEquipClassLev(step));
                cell->setClickFunction([this, step](Widget&) {
                    if (!LordEquipForgeBase::tellAtWork()) choose(step);
                });
            }
    }
    m_config = config;
    ListView* list = m_steps.view();
    const auto& cells = list ? list->getItems() : std::vector<Widget*>();
    for (size_t i = 0; i < cells.size(); ++i)
        if (auto* cell = dynamic_cast<ForgeStepCell*>(cells[i])) {
            cell->setSelected(cell->id() == config);
            if (cell->id() != config) continue;
            m_steps.scrollBy(-float(cells.size()));
            m_steps.scrollBy(float(i) - 1); // with its neighbour
        }
    update();
}

void LordEquipForgeUI::update()
{
    const auto* row = LogicLordEquipment::rowOf(m_config);
    if (!row) return;
    ui.text("m_pTxtForgeName", "armory_forge_name", tr(row->Tid));
    if (TextHolder* name = ui.find(Name<TextHolder>("m_pTxtForgeName"))) setTxtQuality(*name, row->quality);
    ui.text("m_pTxtEquipLv", "armory_forge_lv", row->lv);
    showKind(ui.find(Name<>("m_pItem1")), row->consume_equip);
    showKind(ui.find(Name<>("m_pItem2")), m_config);
    ui.show("m_pImgMergeArrow", LogicLordEquipment::rowOf(row->consume_equip));
    showEffects(m_effects, effectsOfKind(m_config).compare(effectsOfKind(row->consume_equip)));
    const int* piece = lookUp(m_pieces, m_config);
    m_bench.show(equipment().getRecipe(m_config, piece ? *piece : 0));
}

void LordEquipForgeUI::usePiece(int piece)
{
    m_pieces[m_config] = piece;
    update();
}

void LordEquipForgeUI::replacePiece()
{
    const int* piece = lookUp(m_pieces, m_config);
    LordEquipForgeReplaceUI::open(equipment().getRecipe(m_config, piece ? *piece : 0).piece);
}

void LordEquipForgeUI::makePiece()
{
    if (const auto* row = LogicLordEquipment::rowOf(m_config)) choose(row->consume_equip);
}

void LordEquipForgeUI::goOn(int made) // to the next step; after the last one it can be awakened
{
    if (equipment().IsForging()) return;
    if (const int next = LogicLordEquipment::GetNextForgeEquipID(m_config)) return choose(next);
    if (!equipment().isEquipEnableWakeUp(made)) return update();
    closeDirectly();
    LordEquipForgeUI_WakeUp::open(made);
}

// Which piece

void LordEquipForgeReplaceUI::bindController()
{
    ui.localise("m_pTextInfo", "m_pBtnChoose");
    ui.click("m_pBtnChoose", [this] { onReplace(); });
    listen(m_pieces.chosen, [this](const SLordThing* thing) {
        if (thing) equipment().SetEquipmentOld(thing->id);
        updateInfo();
    });
}

void LordEquipForgeReplaceUI::initData(const int& piece)
{
    const auto* found = equipment().FindEquipment(piece);
    if (!found) return closeUI();
    std::vector<SLordThing> things;
    for (const auto& each : equipment().GetEquipmentCountByID(found->configId))
        things.push_back({SLordThing::Piece, each.equipId});
    m_pieces.choose(0);
    m_pieces.fill(std::move(things), [](const SLordThing& thing) { return thing.id; });
    m_pieces.choose(piece);
}

void LordEquipForgeReplaceUI::updateInfo()
{
    const SLordThing* thing = m_pieces.chosenItem();
    const auto* found = thing ? equipment().FindEquipment(thing->id) : nullptr;
    const auto* row = found ? LogicLordEquipment::rowOf(found->configId) : nullptr;
    ui.show("m_pPanelInfo", row);
    if (!row) return;
    showName(ui, "m_pTxtEquipName", tr(row->Tid), row->quality);
    ui.text("m_pTxtEquipLv", "armory_forge_lv", row->lv);
    showEffects(m_effects, equipment().effectsOf(thing->id).values());
}

void LordEquipForgeReplaceUI::onReplace()
{
    const SLordThing* thing = m_pieces.chosenItem();
    if (!thing) return;
    if (!equipment().FindUseEquipment(thing->id)) return closeUI();
    CMessageBoxMgr::singleton().showConfirm(
        {.text = "armory_forge_tips_5",
         .stands = whileOpen<LordEquipForgeReplaceUI>(),
         .buttonText = "item_pop_btn_01"},
        [] { _getDialog()->closeUI(); });
}

void LordEquipForgeReplaceUI::onClose()
{
    const SLordThing* thing = m_pieces.chosenItem();
    auto* forge = thing ? LordEquipForgeUI::_getDialog() : nullptr;
    if (forge) forge->usePiece(thing->id);
}
