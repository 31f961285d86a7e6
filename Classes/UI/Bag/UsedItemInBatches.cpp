#include "UI/Bag/UsedItemInBatches.h"

#include "Base/Format.h"
#include "Config/Client.h"
#include "Config/Item.h"
#include "Config/Xml/Item.h"
#include "Engine/Widgets/FittingList.h"
#include "Logic/Bag/ItemManager.h"
#include "Logic/Hero/CSoulManager.h"
#include "Logic/Lord/LogicLordEquipment.h"
#include "Logic/Pending.h"
#include "Logic/PlayerDisplay.h"
#include "Logic/PlayerUser.h"
#include "Logic/Soldier/LogicNewSoldier.h"
#include "UI/Foundation/Follow.h"
#include "UI/Foundation/Help/CNewHelpUI.h"
#include "UI/Foundation/Items/ItemCellUI.h"
#include "UI/Foundation/Layouts/PlayerNodes.h"
#include "UI/Foundation/Rewards/RewardItems.h"
#include "UI/Foundation/Tips/CSystemTip.h"
#include "UI/Lord/CLordExpItemUI.h"
#include "UI/Store/CBuyResourceUI.h"
#include "UI/Store/CIndependentShopListUI.h"

static constexpr int64_t kMostAtOnce = 9999;

static const ItemCfgInfo* rowOf(int item)
{
    return ItemConfig::singleton().getItemInofByID(item);
}
static int ownedOf(int item)
{
    return ItemManager::singleton().getItemCount(item);
}

static int64_t souls() // room for more
{
    return int64_t(CSoulManager::kMost) - int64_t(CSoulManager::singleton().bagSouls().size());
}

static int64_t usableAtOnce(int item) // of those that he has: as many as usual, or as there is room for
{
    constexpr int kEquipment = 6, kSoulReward = 9;
    int64_t most = CClientGlobalConfig::singleton().UseItem.max;
    const auto* row = rowOf(item);
    const auto* drops = CClientDropConfig::singleton().getDropBoxInfo(item);
    const bool givesSoul = (row && row->Type == kItemSoul) ||
        (drops && !drops->items.empty() && drops->items[0].Type == kSoulReward);
    const auto* box = BoxConfig::singleton().getBoxInfoByID(item);
    if (box && !box->Fixed.empty() && box->Fixed[0].type == kEquipment)
        most = LogicLordEquipment::singleton().GetEquipFreeCount();
    if (givesSoul) most = souls();
    return std::clamp<int64_t>(std::min<int64_t>(most, ownedOf(item)), 0, kMostAtOnce);
}

// How many

// The screen that asked shows what the player would have then; 0: what he has.
static void updateTempAttributeValue(int64_t more)
{
    if (auto* screen = CBuyResourceUI::_getDialog()) screen->updateTempAttributeValue(more);
    if (auto* screen = CIndependentShopListUI::_getDialog()) screen->updateTempAttributeValue(more);
    if (auto* screen = CLordExpItemUI::_getDialog()) screen->updateExpLevelData(more);
}

void UsedItemInBatches::onClose()
{
    if (!m_isUsed) return updateTempAttributeValue(0);
    static Pending s_answer([] {
        if (!_getDialog()) updateTempAttributeValue(0); // it has come by now, or never will
    });
    s_answer.end();
    s_answer.begin();
}

void UsedItemInBatches::bindController()
{
    ui.localise("m_pTextItemcheck", "m_pTextItemown", "m_pTextTitle");
    ui.click("m_pBtnItemcheck", [this] {
        const auto use = data.use;
        const int item = data.itemId, count = int(m_count.amount());
        m_isUsed = use && count > 0;
        closeUI();
        if (use && count > 0) use(item, count);
    });
}

int64_t UsedItemInBatches::most() const
{
    if (data.most && !data.itemId) return data.most(); // soldiers and traps
    return data.most ? std::min<int64_t>(data.most(), kMostAtOnce) : usableAtOnce(data.itemId);
}

void UsedItemInBatches::initData(const UseParams& batch)
{
    const auto* item = rowOf(batch.itemId);
    const auto* box = BoxConfig::singleton().getBoxInfoByID(batch.itemId);
    const bool givesResource = box && !box->Fixed.empty() && box->Fixed[0].type == 1;
    m_each = givesResource ? box->Fixed[0].count : 0;
    if (givesResource && data.gives.empty()) data.gives = {{box->Fixed[0].id, int(box->Fixed[0].count)}};
    if (Node* holder = ui.find(Name<>("m_pLayoutItemShow"))) {
        holder->removeAllChildren();
        auto* cell = ItemCellUI::createItemCell(holder);
        if (cell && item) cell->setItemID(batch.itemId);
        if (cell && !item) cell->setIconImg(batch.picture);
        if (cell) cell->hideItemCount();
    }
    const FilledText usual("batch_use_text", item ? tr(item->NameID) : "");
    ui.text("m_pTextItemname", (batch.text ? batch.text : usual).get());
    if (batch.buttonText) ui.text("m_pTextItemcheck", batch.buttonText.get());
    constexpr float kRewardsHeight = 92;
    if (Node* rewards = ui.find(Name<>("m_pPanelRewards")))
        growInWindow(*rewards, (data.gives.empty() ? 0 : kRewardsHeight) - rewards->getContentSize().h);
    updateMost();
    m_count.set(std::max(1, batch.count));
    update(m_count.amount());
    follow(*this, [this] { updateMost(); });
}

void UsedItemInBatches::updateMost() // he may use some of them elsewhere meanwhile
{
    const int64_t upTo = most();
    m_count.setRange(std::min<int64_t>(1, upTo), upTo);
    ui.text("m_pTextItemcount", own, getFormatCount(upTo));
    const bool hasChoice = upTo > 1 || data.preview || data.isPurchase;
    ui.show("m_pLayerItemuselist", hasChoice);
    constexpr float kAmountHeight = 100;
    if (Node* amount = ui.find(Name<>("m_pLayerItemuselist")))
        growInWindow(*amount, (hasChoice ? kAmountHeight : 0) - amount->getContentSize().h);
    ui.allow("m_pBtnItemcheck", upTo > 0);
}

void UsedItemInBatches::update(int64_t count)
{
    Rewards all;
    for (const auto& [id, amount] : data.gives)
        all.push_back({RewardInfo::Attribute, id, amount * count / data.givesOneOf});
    ui.show("m_pPanelRewards", !all.empty());
    showRewards(ui.find(Name<>("m_pPanelRewards")), all, {.side = 84, .centred = true});
    data.preview ? showLevel(count * m_each) : updateTempAttributeValue(count * m_each);
}

void UsedItemInBatches::showLevel(int64_t more)
{
    const bool isVip = data.preview == UseParams::VipPoints;
    const auto [level, points, needed] = isVip ? vipLevelWith(more) : lordLevelWith(more);
    ui.text("m_pTxtLvMark", isVip ? "vip_item_use_level_msg" : "lord_item_use_level_msg", level);
    if (!needed)
        ui.text("m_pTxtLvValue", isVip ? "vip_item_use_max_level_msg" : "lord_item_use_max_level_msg");
    else
        ui.text(
            "m_pTxtLvValue", isVip ? "vip_item_use_exp_msg" : "lord_item_use_exp_msg", getFormatCount(points),
            getFormatCount(needed));
}

// Which

void ChooseItemInBatchesCell::show(const Option& option)
{
    ui.image("m_pImageIcon", option.picture);
    ui.show("m_pImageIcon", !option.isItem);
    if (auto* cell = option.isItem ? ItemCellUI::createItemCell(ui.find(Name<>("m_pLayoutItem"))) : nullptr) {
        cell->setItemID(option.id);
        cell->hideItemCount();
        cell->setClickEnabled(true);
    }
    ui.text("m_pTextItemname", own, option.name);
    ui.text("m_pTextBag", own, getFormatCount(option.count));
}

ItemOptions::ItemOptions(Controls& ui)
    : m_ui(ui),
      m_list(ui, "m_pListView"),
      m_count(ui, {"m_pBtnLessen", "m_pBtnAdd", "Slider_1", "TextField_1"}, [this](int64_t) { update(); })
{
}

void ItemOptions::begin(int item, Options options)
{
    m_item = item;
    m_options = std::move(options);
    const auto* row = rowOf(item);
    if (row) m_ui.text("m_pTextInfo", own, tr(row->NameID));
    updateMost();
    choose(m_options.empty() ? 0 : m_options[0].id);
}

void ItemOptions::updateMost()
{
    const int64_t most = m_options.empty() ? 0 : usableAtOnce(m_item);
    m_count.setRange(std::min<int64_t>(1, most), most);
    m_ui.text("m_pTextItemcount", own, getFormatCount(most));
    m_ui.show("m_pLayerItemuselist", most > 1);
}

void ItemOptions::choose(int option)
{
    m_option = option;
    if (const ListView* list = m_list.view())
        for (size_t i = 0; i < list->getItems().size() && i < m_options.size(); ++i)
            if (auto* cell = dynamic_cast<ChooseItemInBatchesCell*>(list->getItems()[i]))
                cell->setSelected(m_options[i].id == option);
    update();
}

void ItemOptions::update()
{
    for (const char* button : {"m_pBtnItemcheck", "m_pBtnItemcheck2", "m_pBtnUseAndGet"})
        m_ui.allow(button, m_option && m_count.amount() > 0);
    m_ui.show("m_pTextItemname", m_option);
    for (const auto& option : m_options)
        if (option.id == m_option)
            m_ui.text("m_pTextItemname", own, option.name, getFormatCount(option.count * m_count.amount()));
}

void ChooseItemInBatches::bindController()
{
    ui.localise("m_pTextTitle", "m_pTextItemcheck", "m_pTextItemcheck2", "m_pTextUseAndGet");
    ui.click("m_pBtnItemcheck", [this] { use(false); });
    ui.click("m_pBtnItemcheck2", [this] { use(false); });
    ui.click("m_pBtnUseAndGet", [this] { use(true); });
}

void ChooseItemInBatches::initData(const int& box)
{
    const auto* row = rowOf(box);
    const auto* content = BoxConfig::singleton().getBoxInfoByID(box);
    ItemOptions::Options options;
    if (content)
        for (const auto& [drop, chance] : content->Drop)
            if (const auto* drops = CClientDropConfig::singleton().getDropBoxInfo(drop))
                for (const auto& given : drops->items) {
                    const RewardInfo::Type type = given.Type == 1 ? RewardInfo::Attribute : RewardInfo::Item;
                    const SRewardLook look = lookOf({.type = type, .id = given.ID, .count = given.Num});
                    if (!look.name.empty())
                        options.push_back(
                            {given.ID, given.Num, look.name, look.icon, type == RewardInfo::Item});
                }
    ui.show("panel_item_two", row && row->SubType == 1);
    ui.show("panel_item_one", row && row->SubType == 0);
    if (row) ui.text("m_pTextExplanation", own, tr(row->DepictID));
    m_options.open<ChooseItemInBatchesCell>(box, std::move(options));
    follow(*this, [this] { m_options.updateMost(); });
}

void ChooseItemInBatches::use(bool andGet)
{
    if (!m_options.option() || !m_options.count()) return; // nothing to choose from
    MessageSubject::singleton().send(CMSG_ITEM_USE_CHOOSE{
        .itemId = m_options.item(),
        .count = m_options.count(),
        .option = m_options.option(),
        .useAndGet = andGet});
    closeUI();
}

int ChooseSoldierInBatches::getRecruitNumByArmyId(int soldier, int item)
{
    const auto* row = rowOf(item);
    const auto* kind = SoldiersXml::singleton().getHeadByKey(LogicNewSoldier::getSoldierType(soldier));
    if (!row || !kind || !kind->getCellByKey(soldier)) return 0;
    float worth = 1; // how many of this level one of the highest is worth
    const int level = LogicNewSoldier::getSoldierLevelById(soldier), highest = int(kind->getDataArr().size());
    for (int i = level; i < highest; ++i)
        worth *= kind->getCellByIndex(unsigned(i - 1))->ChangeNextLv;
    return worth > 0 ? int(float(row->Value) / worth) : 0;
}

static void explainSoldiers(int item) // how many of each level one item is, the highest first
{
    constexpr int kFirstKind = 1;
    const auto* kind = SoldiersXml::singleton().getHeadByKey(kFirstKind);
    if (!kind || !rowOf(item)) return;
    std::vector<TextValue> soldiers;
    for (const auto* level : kind->getDataArr()) {
        const int each = ChooseSoldierInBatches::getRecruitNumByArmyId(level->ArmID, item);
        soldiers.insert(soldiers.begin(), FormateNumber(each));
    }
    auto* help = showUniqueDialog<CHelpUIForSoldierItemUse>();
    help->setContent(HelpUITextType::First, "recruit_soliders_help1");
    help->setContent(HelpUITextType::Second, {"recruit_soliders_help2", soldiers});
}

void ChooseSoldierInBatches::bindController()
{
    ui.localise("m_pTextTitle", "m_pTextItemcheck", "m_pTextExplanation");
    ui.click("m_btn_help_info", [this] { explainSoldiers(m_options.item()); });
    ui.click("m_pBtnItemcheck", [this] {
        if (!m_options.option() || !m_options.count()) return;
        MessageSubject::singleton().send(CMSG_ITEM_ADD_SOLDIER{
            .itemId = m_options.item(),
            .count = m_options.count(),
            .soldierType = LogicNewSoldier::getSoldierType(m_options.option())});
        closeUI();
    });
}

void ChooseSoldierInBatches::initData(const int& item)
{
    std::vector<int> soldiers;
    LogicNewSoldier::getValidHeighestLvSoldiers(soldiers);
    ItemOptions::Options options;
    for (const int id : soldiers)
        if (const auto* row = LogicNewSoldier::getSoldierConfigById(id))
            options.push_back(
                {id, getRecruitNumByArmyId(id, item), tr("soldier_of_level", tr(row->Name), row->LV),
                 row->IconSmall});
    m_options.open<ChooseSoldierInBatchesCell>(item, std::move(options));
    follow(*this, [this] { m_options.updateMost(); });
}

// Pieces

struct Recipe {
    int perSet = 1, result = 0, resultPerSet = 0;
};
static Recipe recipeOf(int piece)
{
    const auto* row = Item_refiningXml::singleton().getCellByKey(piece);
    return row ? Recipe{std::max(1, row->Num), row->ItemID.id, int(row->ItemID.count)} : Recipe();
}

static void showPieces(Controls& ui, int piece, int result)
{
    const auto *from = rowOf(piece), *to = rowOf(result);
    if (from) ui.image("m_pIconImage1", from->IconFile);
    if (auto* icon = ui.find(Name<Widget>("m_pIconImage1")))
        icon->removeAllChildren(), setSoulSubScript(icon);
    if (to) ui.image("m_pIconImage2", to->IconFile);
}

static void usePieces(int piece, int64_t count)
{
    if (count > 0) MessageSubject::singleton().send(CMSG_ITEM_USE{.itemId = piece, .count = int(count)});
}

void NormalPieceComposeUI::bindController()
{
    ui.localise("m_pTextTitle", "m_pTextBtnCompose");
    ui.click("m_pBtnCompose", [this] {
        usePieces(data, m_used);
        closeUI();
    });
}

void NormalPieceComposeUI::initData(const int& piece)
{
    showPieces(ui, piece, recipeOf(piece).result);
    follow(*this, [this] { update(); });
}

void NormalPieceComposeUI::update()
{
    const Recipe recipe = recipeOf(data);
    const int held = ownedOf(data), sets = held / recipe.perSet;
    m_used = recipe.result ? sets * recipe.perSet : 0;
    ui.text("m_pTextTip2", "heroui_soul_compose_tip2", held, m_used);
    ui.text("m_pTextCount1", own, getFormatCount(m_used));
    ui.text("m_pTextCount2", own, getFormatCount(sets * recipe.resultPerSet));
    ui.allow("m_pBtnCompose", m_used > 0);
}

void SoulPieceComposeUI::bindController()
{
    ui.localise("m_pTextTitle", "m_pTextBtnCompose", "m_pTextCurNumTitle");
    ui.click("m_pBtnCompose", [this] {
        if (souls() < recipeOf(data).resultPerSet) return CSystemTip::showTid("heroui_soul_compose_tip5");
        usePieces(data, m_sets.amount() * recipeOf(data).perSet);
        closeUI();
    });
}

void SoulPieceComposeUI::initData(const int& piece)
{
    showPieces(ui, piece, recipeOf(piece).result);
    updateMost();
    m_sets.set(m_sets.most());
    follow(*this, [this] { updateMost(); });
}

void SoulPieceComposeUI::updateMost()
{
    const Recipe recipe = recipeOf(data);
    const int64_t held = std::min<int64_t>(ownedOf(data), kMostAtOnce);
    const int64_t room = std::max<int64_t>(0, souls()) / std::max(1, recipe.resultPerSet);
    const int64_t most = recipe.result ? std::min(held / recipe.perSet, room) : 0;
    ui.text("m_pTextCount1", own, getFormatCount(held));
    m_sets.setRange(std::min<int64_t>(1, most), most);
    update(m_sets.amount());
}

void SoulPieceComposeUI::update(int64_t sets)
{
    const int64_t made = sets * recipeOf(data).resultPerSet;
    const int64_t total = int64_t(CSoulManager::singleton().bagSouls().size()) + made,
                  most = int64_t(CSoulManager::kMost);
    ui.text(
        "m_pTextCurNum", total < most ? "heroui_soul_compose_tip7" : "heroui_soul_compose_tip8", total, most);
    ui.text("m_pTextCount2", own, getFormatCount(made));
}
