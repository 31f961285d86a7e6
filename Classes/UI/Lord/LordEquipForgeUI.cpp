#include "UI/Lord/LordEquipForgeUI.h"

#include "Base/DateTime.h"
#include "Base/Format.h"
#include "Config/Item.h"
#include "Config/Text.h"
#include "Logic/Bag/ItemManager.h"
#include "Logic/City/CBuildingDataManager.h"
#include "Logic/Lord/LogicLordEquipment.h"
#include "UI/City/COpeatorBuilding.h"
#include "UI/Foundation/Growth/EffectLineCell.h"
#include "UI/Foundation/Items/CItemViewUI.h"
#include "UI/Foundation/Items/EquipmentCellUI.h"
#include "UI/Foundation/MessageBox/CMessageBoxMgr.h"
#include "UI/Foundation/Tips/CSystemTip.h"
#include "UI/Science/ScienceTreeSkill.h"

static LogicLordEquipment& equipment()
{
    return LogicLordEquipment::singleton();
}

static void showKind(Node* holder, int config)
{
    if (!holder) return;
    holder->removeAllChildren();
    const auto cell = config ? EquipmentCellUI::createItemCell() : Ref<EquipmentCellUI>();
    if (!cell) return;
    cell->setEquipmentType(config);
    cell->setAnchorPoint({});
    cell->setTouchEnabled(false);
    cell->setScale(holder->getContentSize().w / std::max(1.f, cell->getContentSize().w));
    holder->addChild(cell);
}

static EffectSum effectsOf(int config)
{
    EffectSum sum;
    if (const auto* row = LogicLordEquipment::rowOf(config)) sum.addAll(row->effects);
    return sum;
}

void ForgeStepCell::show(int config)
{
    m_config = config;
    showKind(ui.find(Name<>("m_pItemRootNd")), config);
}

// The smithy

void LordEquipForgeUI::bindController()
{
    constexpr int kParts = 6;
    ui.localise(
        "m_pTextTitle", "m_pTextInfo", "m_pText_1", "m_pText_2", "m_pText_3", "m_pText_4", "m_pText_5");
    ui.click("m_pBtnForge", [this] { forge(); });
    ui.click("m_pBtnForgeQuick0", [this] { forgeWithGold(); });
    ui.click("m_pBtnForgeQuick1", [this] { finishWithGold(); });
    ui.click("m_pBtnSpeedUp", [] {
        const int position = CBuildingDataManager::singleton().getHighestLvlBuidingIndex(kSmithy);
        ScreenClasses::openOrTell("CItemSpeedUpUI", SpeedUpTarget{position, SpeedUpTarget::Forge});
    });
    ui.click("m_pBtnTake", [this] {
        if (m_request.begin() && !equipment().tryGetEquip()) m_request.end();
    });
    for (int part = 1; part <= kParts; ++part)
        ui.click(numbered("m_pBtn_%d", part), [this, part] {
            choose(LogicLordEquipment::GetFirstEquipByPart(part));
        });
    listen(equipment().forgeChanged, [this] { m_request.end(), update(); });
    listen(ItemManager::singleton().itemsChanged, [this](const auto&, const std::vector<int>&) { update(); });
}

void LordEquipForgeUI::initData(const int& config)
{
    const auto& running = equipment().GetLordEquipForgeInfo();
    m_request.end();
    choose(
        equipment().IsForging() ? running.configId
            : config            ? config
                                : LogicLordEquipment::GetFirstEquipByPart(1));
}

void LordEquipForgeUI::choose(int config)
{
    if (!LogicLordEquipment::rowOf(config)) return;
    const auto chain = LogicLordEquipment::GetEquipAdvanceSheet(config);
    const bool isSameChain = std::ranges::count(chain, m_config);
    m_config = config;
    if (!isSameChain || m_steps.size() != chain.size()) {
        m_steps.clear();
        for (const int step : chain)
            if (auto* cell = m_steps.add<ForgeStepCell>(step))
                cell->setClickFunction([this, step](Widget&) { choose(step); });
    }
    if (const ListView* list = m_steps.view())
        for (Widget* item : list->getItems())
            if (auto* cell = dynamic_cast<ForgeStepCell*>(item)) cell->setSelected(cell->config() == config);
    update();
}

std::vector<SNeed> LordEquipForgeUI::needs() const
{
    const auto* row = LogicLordEquipment::rowOf(m_config);
    std::vector<SNeed> all;
    if (const auto* used = LogicLordEquipment::rowOf(row->consume_equip))
        all.push_back({used->icon, tr(used->Tid), 1, equipment().pieceToUse(m_config) ? 1 : 0});
    for (const auto& material : row->forging)
        if (const auto* item = ItemConfig::singleton().getItemInofByID(int(material.id)))
            all.push_back(
                {item->IconFile, tr(item->NameID), int64_t(material.count),
                 ItemManager::singleton().getItemCount(item->Id),
                 [id = item->Id] { CItemViewUI::showItemViewUIByItemID(id); }});
    if (row->steel) all.push_back(needOfResource(kAttrSteel, row->steel));
    return all;
}

void LordEquipForgeUI::update()
{
    const auto* row = LogicLordEquipment::rowOf(m_config);
    if (!row) return;
    ui.text("m_pTxtEquipName", own, tr(row->Tid));
    ui.text("m_pTxtEquipLv", own, row->lv);
    showKind(ui.find(Name<>("m_pItem1")), row->consume_equip);
    showKind(ui.find(Name<>("m_pItem2")), m_config);
    m_effects.fill<EffectLineCell>(effectsOf(m_config).compare(effectsOf(row->consume_equip)));
    m_needs.fill<ScienceResourceList>(needs());
    const bool isRunning = equipment().IsForging(), isDone = equipment().isFinished();
    ui.show("m_pPanelBeforeForge", !isRunning);
    ui.show("m_pPanelOnForge", isRunning && !isDone);
    ui.show("m_pPanelTake", isDone);
    ui.text("m_pTxtTime", own, FormateDateTime(unsigned(LogicLordEquipment::GetReduceForgeTime(row->time))));
    showGold(ui, "m_pTxtCost0", equipment().goldToForge(m_config));
    ui.gray("m_pBtnForge", !equipment().canForge(m_config));
    ui.gray("m_pBtnForgeQuick0", !equipment().canForge(m_config));
    if (isRunning && !isDone) m_job.follow([] { return equipment().job(); }, [this] { update(); });
}

void LordEquipForgeUI::forge()
{
    if (!equipment().canForge(m_config)) return CSystemTip::showTid("lord_forge_not_yet");
    if (m_request.begin()) equipment().requestForge(m_config);
}

void LordEquipForgeUI::forgeWithGold()
{
    if (!equipment().canForge(m_config)) return CSystemTip::showTid("lord_forge_not_yet");
    const int64_t gold = equipment().goldToForge(m_config);
    CMessageBoxMgr::singleton().showConfirm(
        {.text = {"build_once_finish", gold},
         .buttonText = "item_pop_btn_01",
         .cost = gold,
         .checkGold = true},
        [config = m_config](eMessageBoxEvent event) {
            if (event == kBoxConfirmed) equipment().requestGoldForge(config);
        });
}

void LordEquipForgeUI::finishWithGold()
{
    const int64_t gold = equipment().job().goldToFinish();
    CMessageBoxMgr::singleton().showConfirm(
        {.text = {"build_gold_up_text", gold},
         .buttonText = "build_gold_up_btn",
         .cost = gold,
         .checkGold = true,
         .remainingSec = int(equipment().job().secondsLeft())},
        [](eMessageBoxEvent event) {
            if (event == kBoxConfirmed) equipment().requestFinish();
        });
}

// The store

void LordEquipWarehouseUI::bindController()
{
    constexpr int kParts = 6;
    ui.localise("m_pTextTitle", "m_pTextInfo", "m_pTxtEmpty", "m_pText_1", "m_pText_2");
    for (int part = 0; part <= kParts; ++part)
        ui.click(numbered("m_pBtn_%d", part), [this, part] {
            m_part = part;
            m_pieces.choose(0);
            refreshUI();
        });
    ui.click("m_pBtnUpgrade", [this] {
        const int* piece = m_pieces.chosenItem();
        const auto* found = piece ? equipment().FindEquipment(*piece) : nullptr;
        const int next = found ? LogicLordEquipment::GetNextForgeEquipID(found->configId) : 0;
        if (!next) return CSystemTip::showTid("lord_forge_last");
        LordEquipForgeUI::open(next);
    });
    ui.click("m_pBtnForge", [] { LordEquipForgeUI::open(0); });
    listen(m_pieces.chosen, [this](const int* piece) {
        if (piece) equipment().SetEquipmentOld(*piece);
        updateInfo();
    });
    listen(equipment().piecesChanged, [this] { refreshUI(); });
}

void LordEquipWarehouseUI::refreshUI()
{
    auto pieces =
        m_part ? equipment().GetEquipmentCountByType(m_part, false) : equipment().GetAllEquipments();
    std::ranges::stable_sort(pieces, std::greater(), [](const LordEquipBase& piece) {
        return std::pair(equipment().FindUseEquipment(piece.equipId) != nullptr, piece.configId);
    });
    std::vector<int> ids;
    for (const auto& piece : pieces)
        ids.push_back(piece.equipId);
    ui.show("m_pTxtEmpty", ids.empty());
    ui.text("m_pTxtEquipCount", own, int(equipment().GetAllEquipments().size()), LogicLordEquipment::kMost);
    const int first = ids.empty() ? 0 : ids.front();
    m_pieces.fill(std::move(ids), [](int id) { return id; });
    if (!m_pieces.chosenItem()) m_pieces.choose(first);
    updateInfo();
}

void LordEquipWarehouseUI::updateInfo()
{
    const int* piece = m_pieces.chosenItem();
    const auto* found = piece ? equipment().FindEquipment(*piece) : nullptr;
    const auto* row = found ? LogicLordEquipment::rowOf(found->configId) : nullptr;
    ui.show("m_pPanelInfo", row);
    if (!row) return;
    showPiece(ui.find(Name<>("m_pItem1")), *piece);
    ui.text("m_pTxtEquipName", own, tr(row->Tid));
    ui.text("m_pTxtEquipLv", own, row->lv);
    m_effects.fill<EffectLineCell>(equipment().effectsOf(*piece).lines());
}
