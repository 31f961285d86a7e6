// What the use button does, by the kind of the item. Refusals are told to the player, and nothing is sent.
#include "Config/Buff.h"
#include "Config/Item.h"
#include "Config/Xml/Chat.h"
#include "Config/Xml/Item.h"
#include "Logic/Bag/ItemManager.h"
#include "Logic/PlayerUser.h"
#include "Logic/Tip.h"
#include "Protocol/City/CityBuffMsg.h"
#include "UI/Foundation/Items/BatchUse.h"
#include "UI/Foundation/Items/ItemAnswers.h"
#include "UI/Foundation/Items/ItemSelectedUI.h"
#include "UI/Foundation/MessageBox/CMessageBoxMgr.h"
#include "UI/Foundation/UIManager.h"

static constexpr int kMostSouls = 400;
static constexpr int kSoulReward = 9; // a reward kind
static constexpr int kSoulBox = 15;   // a sub-type of boxes

static void sendUse(int itemId, int count)
{
    MessageSubject::singleton().send(CMSG_ITEM_USE{.itemId = itemId, .count = count});
}

static void sayTip(const std::string& textId, std::vector<std::string> values = {})
{
    showTip({.textId = textId, .values = std::move(values)});
}

static bool isSoulStoreFull() // and says so
{
    if (ItemAnswers::singleton().soulCount() < kMostSouls) return false;
    sayTip("soul_max_tip", {std::to_string(kMostSouls)});
    return true;
}

static bool mayHoldSoul(const ItemCfgInfo& box)
{
    const auto* drops =
        box.SubType == kSoulBox ? CClientDropConfig::singleton().getDropBoxInfo(box.Id) : nullptr;
    return drops && !drops->items.empty() && drops->items[0].Type == kSoulReward;
}

static std::optional<int> findBubble(int itemId)
{
    for (const auto* kind : Chat_bubbleXml::singleton().getDataArr())
        for (const auto* bubble : kind->getDataArr())
            if (bubble->ItemID == itemId) return bubble->ID;
    return {};
}

std::function<void(eMessageBoxEvent)> ItemSelectedUI::whenConfirmed(const ClientItem& item, Use use)
{
    return [self = Ref<ItemSelectedUI>(this), id = item.id, use](eMessageBoxEvent event) {
        const ClientItem* now = ItemManager::singleton().getItemByID(id);
        if (event == kBoxConfirmed && now) (self.get()->*use)(*now);
    };
}

void ItemSelectedUI::onUseButtonClicked()
{
    if (m_panel != ItemPanelType::Bag) {
        const bool isThere = isSoulPanel(m_panel) || ItemManager::singleton().getItemByID(m_itemId);
        if (const auto use = m_use; use && isThere) use();
        return;
    }
    const ClientItem* item = ItemManager::singleton().getItemByID(m_itemId);
    if (!item || !item->config->Use) return;
    const ItemCfgInfo& row = *item->config;
    const ItemAnswers& answers = ItemAnswers::singleton();
    switch (row.Type) {
    case kItemBox:
        if (mayHoldSoul(row) && isSoulStoreFull()) return;
        break;
    case kItemSoul:
        if (isSoulStoreFull()) return;
        break;
    case kItemCityBuff: return _useBuffItem(*item);
    case kItemFunction: return onUseFunctionItem(*item);
    case kItemHeroExp: ScreenClasses::open("HeroAddExpUI", row.Id); return;
    case kItemHero:
        if (const auto hero = answers.findHero(row.Value); hero && hero->isOwned)
            return sayTip("msg_item_heroitem_no", {hero->name});
        break;
    case kItemPieces: return usePieces(*item);
    case kItemChoice: ScreenClasses::open("ChooseItemInBatches", row.Id); return;
    case kItemSoldierChoice: ScreenClasses::open("ChooseSoldierInBatches", row.Id); return;
    case kItemLeagueBuff:
        return answers.isInLeague() ? _useBuffItem(*item) : sayTip("daily_tasks_limit_no_guild");
    case kItemChatBubble: {
        const auto bubble = findBubble(row.Id);
        if (!bubble) return;
        if (answers.isBubbleUnlocked(*bubble)) return sayTip("chat_bubble_pops_1");
        break;
    }
    case kItemCitySkin:
        if (answers.isSkinForEver(row.Id)) return sayTip("city_skin_main_btn_tips_5");
        break;
    }
    _defaultTypeUseItem(*item);
}

void ItemSelectedUI::usePieces(const ClientItem& item)
{
    enum { kOrdinary, kChip, kSoul };
    const ItemCfgInfo& row = *item.config;
    if (row.SubType == kChip) return _defaultTypeUseItem(item);
    if (row.SubType != kOrdinary && row.SubType != kSoul) return;
    const auto* recipe = Item_refiningXml::singleton().getCellByKey(row.Id);
    const auto* made = recipe ? ItemConfig::singleton().getItemInofByID(recipe->ItemID.id) : nullptr;
    if (!made) return;
    if (item.count >= recipe->Num) {
        ScreenClasses::open(row.SubType == kSoul ? "SoulPieceComposeUI" : "NormalPieceComposeUI", row.Id);
        return;
    }
    CMessageBoxMgr::singleton().showConfirm(
        {.text =
             {"heroui_soul_compose_tip3", recipe->Num, tr(row.NameID), recipe->ItemID.count,
              tr(made->NameID)},
         .stands = Stands::IsRead,
         .buttonText = "item_pop_btn_01"});
}

// The plain use: at once, or as many as the player wants.

static bool hasRoomForContent(const ItemCfgInfo& item)
{
    enum { kAttribute = 1, kEquipment = 6 }; // reward kinds
    const auto* box = BoxConfig::singleton().getBoxInfoByID(item.Id);
    if (!box || box->Fixed.empty()) return true;
    const BoxFixedItem& first = box->Fixed[0];
    const ItemAnswers& answers = ItemAnswers::singleton();
    if (first.type == kAttribute) return !answers.isAttributeLocked(first.id);
    if (first.type != kEquipment || !answers.isEquipmentStoreFull()) return true;
    sayTip("lord_equip_build_text33");
    return false;
}

static void presentHero(const ItemAnswers::SHero& hero)
{
    constexpr int kShownMs = 5000;
    static constexpr char kScreen[] = "HeroShowUI";
    ScreenClasses::open(kScreen, hero.id);
    DelayCaller::callOnce(
        [] {
            if (IUniqueDialog* screen = UIManager::singleton().findScreen(kScreen)) screen->closeUI();
        },
        kShownMs);
}

void ItemSelectedUI::_defaultTypeUseItem(const ClientItem& item)
{
    enum { kAtOnce = 1, kInBatches };
    const ItemCfgInfo& row = *item.config;
    if (!hasRoomForContent(row)) return;
    if (row.Use == kInBatches) return askHowManyToUse(item.id);
    if (row.Use != kAtOnce) return;
    sendUse(row.Id, 1);
    if (row.Type == kItemHero)
        if (const auto hero = ItemAnswers::singleton().findHero(row.Value)) presentHero(*hero);
    if (row.Type == kItemTask) selectionEnded();
}

// Buffs

static const Buff_Effect_Data* findFirstEffect(const BuffData* buff)
{
    const bool hasEffects = buff && !buff->EffectID.empty();
    return hasEffects ? CBuffEffect::singleton().getBuffEffectData(buff->EffectID[0]) : nullptr;
}

static Stands whileHeld(int item)
{
    return [item] { return ItemManager::singleton().getItemCount(item) > 0; };
}

void ItemSelectedUI::_useBuffItem(const ClientItem& item)
{
    const BuffData* buff = CBuffConfig::singleton().getBuff(item.config->Value);
    if (item.count <= 0 || !findFirstEffect(buff)) return;
    if (!ItemAnswers::singleton().isCityBuffRunning(buff->ID)) return useBuff(item);
    CMessageBoxMgr::singleton().showConfirm(
        {.text = buff->TimeRule ? "msg_item_add" : "msg_item_replace",
         .stands = whileHeld(item.id),
         .buttonText = "item_pop_btn_01"},
        whenConfirmed(item, &ItemSelectedUI::useBuff));
}

void ItemSelectedUI::useBuff(const ClientItem& item)
{
    constexpr int kPeaceShield = 6, kShieldBonus = 2; // an effect type, a row of the bonus table
    const auto* effect = findFirstEffect(CBuffConfig::singleton().getBuff(item.config->Value));
    if (!effect || effect->Type != kPeaceShield) return _defaultTypeUseItem(item);
    const ItemAnswers& answers = ItemAnswers::singleton();
    const auto use = [id = item.id] { ItemAnswers::singleton().useOnCity(kShieldBonus, id, 1); };
    if (!answers.isShieldRefused() && !answers.asksBeforeShield(use)) use();
}

// Functions

void ItemSelectedUI::onUseFunctionItem(const ClientItem& item)
{
    enum { kRename, kPortrait, kMoveCity, kWish = 5, kRecall = 8, kRedEnvelope = 10 };
    constexpr int kWishingWell = 24, kMostEnvelopes = 9;
    const ItemAnswers& answers = ItemAnswers::singleton();
    switch (item.config->Value) {
    case kRename: ScreenClasses::open("ChangeRoleNameUI"); return;
    case kPortrait: ScreenClasses::open("CRoleHeadSelect"); return;
    case kMoveCity: return moveCity(item);
    case kWish:
        if (answers.buildingLevel(kWishingWell) < 1) return sayTip("item_use_wishing_note");
        break;
    case kRecall:
        if (!answers.isHeroAway()) return sayTip("msg_item_recall");
        break;
    case kRedEnvelope:
        if (answers.isLeagueClosed()) return sayTip("msg_not_guilds_champion_war");
        if (answers.redEnvelopes() > kMostEnvelopes) return sayTip("msg_item_red_envelopes_max");
        ScreenClasses::open("RedEnvelopesUseUI");
        return;
    }
    _defaultTypeUseItem(item);
}

void ItemSelectedUI::moveCity(const ClientItem& item)
{
    const ItemAnswers& answers = ItemAnswers::singleton();
    if (answers.isExpeditionOut()) return sayTip("map_move_city_limit_note");
    if (!answers.isCityAttacked()) return _defaultTypeUseItem(item);
    CMessageBoxMgr::singleton().showConfirm(
        TwoButtonParam{
            .text = "map_move_city_limit_note_3",
            .stands = whileHeld(item.id),
            .yesText = "mesbox_use_gold_check_btn",
            .noText = "buygold_btn_no"},
        whenConfirmed(item, &ItemSelectedUI::_defaultTypeUseItem));
}
