/*
 * Sets a gem from the bag into a socket, and in a second dialog takes one out. The first lists
 * gems by quality and effect, compares the chosen one with what the socket holds, and sends the
 * request unless another socket has a gem of that type. The second lists the tools that are good
 * enough for the gem and removes it with one of them or with none. Both read the socket's content
 * anew through gemIn, as the piece may change while they are open.
 */
#include "UI/Lord/Equipment/LordEquipmentGemChangeUI.h"

#include "Base/Format.h"
#include "Config/Item.h"
#include "Config/Xml/Lord.h"
#include "Logic/Bag/ItemManager.h"
#include "Logic/PlayerUser.h"
#include "Logic/Store/CItemShopManager.h"
#include "UI/Foundation/Follow.h"
#include "UI/Foundation/MessageBox/CMessageBoxMgr.h"
#include "UI/Foundation/Tips/CSystemTip.h"
#include "UI/Lord/Equipment/LordMaterialForgeUI.h"
#include "UI/Store/CBuyResourceTypeCell.h"
#include "UI/Store/CGiftPackNewUI.h"

static const Lord_gemXml::Cell* gemRow(int item)
{
    return Lord_gemXml::singleton().getCellByKey(item);
}

static int gemIn(const SSocket& at) // 0: none
{
    // A piece that is gone counts as an empty socket. The socket number must be valid for the
    // piece, as it is not checked here.
    const auto* piece = equipment().FindEquipment(at.piece);
    return piece ? piece->gems[size_t(at.socket)] : 0;
}

void LordEquipmentGemChangeUI::bindController()
{
    ui.localise("m_pTextInfo", "m_pPutOn", "m_pUpgrade", "m_pText_1");
    ui.click("m_pPutOn", [this] { onPutOn(); });
    ui.click("m_pUpgrade", [this] {
        const SLordThing* gem = m_gems.chosenItem();
        // The next gem is 0 when there is no higher one, and then the click does nothing.
        const int next = gem ? LogicLordEquipment::GetNextForgeGemID(gem->id) : 0;
        if (next && !needsSmithy()) LordMaterialForgeUI::open({.thing = {SLordThing::Gem, next}});
    });
    listen(m_gems.chosen, [this](const SLordThing*) { updateInfo(); });
    listen(ItemManager::singleton().itemsChanged, [this](const auto&, const std::vector<int>&) {
        createCellList();
    });
}

void LordEquipmentGemChangeUI::initData(const SSocket&)
{
    // Each opening starts without filters or a choice. The filter gets m_condition itself to
    // follow, so it must be reset before that, and the list is built last, from the cleared
    // values.
    m_quality = m_condition = 0;
    m_qualities.mark(0);
    m_filter.follow(ConditionFilter::OfGems, m_condition);
    m_gems.choose(0);
    createCellList();
}

void LordEquipmentGemChangeUI::createCellList()
{
    std::vector<NumberValue> items;
    ItemManager::singleton().getItemsByType(kItemGem, items);
    std::vector<SLordThing> gems;
    for (const auto& item : items) {
        const auto* config = ItemConfig::singleton().getItemInofByID(item.id);
        const auto* gem = gemRow(item.id);
        // The quality buttons are numbered one above the qualities, as 0 stands for no filter:
        // button 3 lets only quality 2 through. Gems without an item row or a gem row are left
        // out, and onPutOn relies on that.
        const bool fits = config && gem && (!m_quality || config->Quality == m_quality - 1);
        if (fits && LogicLordEquipment::containEffect(gem->effects, m_condition))
            gems.push_back({SLordThing::Gem, item.id});
    }
    // Higher ids come first, and the first one becomes the choice if the fill left none.
    std::ranges::sort(gems, std::greater(), &SLordThing::id);
    const int first = gems.empty() ? 0 : gems.front().id;
    ui.show("m_pTxtEmpty", !first);
    // Tells an empty bag from a filter that lets nothing through.
    ui.text("m_pTxtEmpty", m_quality || m_condition ? "lord_store_none_fits" : "lord_store_no_gems");
    m_gems.fill(std::move(gems), [](const SLordThing& gem) { return gem.id; });
    if (!m_gems.chosenItem()) m_gems.choose(first);
    updateInfo();
}

void LordEquipmentGemChangeUI::updateInfo()
{
    const SLordThing* gem = m_gems.chosenItem();
    const auto* config = gem ? ItemConfig::singleton().getItemInofByID(gem->id) : nullptr;
    ui.show("m_pPanelInfo", config);
    if (!config) return;
    showName(ui, "m_pName", tr(config->NameID), config->Quality);
    // The effects are shown as a change against the gem that now sits in the socket; gemIn gives 0
    // if there is none.
    showEffects(m_effects, effectsOfGem(gem->id).compare(effectsOfGem(gemIn(data))));
    ui.show("m_pUpgrade", LogicLordEquipment::GetNextForgeGemID(gem->id));
}

void LordEquipmentGemChangeUI::onPutOn()
{
    const SLordThing* gem = m_gems.chosenItem();
    const auto* piece = equipment().FindEquipment(data.piece);
    if (!gem || !piece) return;
    for (int socket = 0; socket < LogicLordEquipment::kSockets; ++socket) {
        // The socket being filled is skipped, because its gem is replaced: a gem of type 2 may
        // follow another of type 2 there, but not if a different socket holds that type. A socket
        // without a known gem cannot clash.
        const auto* other = socket == data.socket ? nullptr : gemRow(piece->gems[size_t(socket)]);
        // The chosen gem has a row, since createCellList lists no others.
        if (other && other->type == gemRow(gem->id)->type)
            return CSystemTip::showTid("lord_equip_build_tiaojian_shuxing7");
    }
    equipment().requestSetGem(data.piece, data.socket, gem->id);
    closeUI();
}

// Taking it out

void CLordRemoveGemItemUI::bindController()
{
    ui.localise("m_pTextInfo", "m_pTextTip", "m_pRemove", "m_pTextNoneItem");
    ui.click("m_pBtnGiftShop", [] { CGiftPackNewUI::open({}); });
    ui.click("m_pRemove", [] {
        // Removal without a tool is confirmed first. The question is tied to this dialog by
        // whileOpen, and its answer looks the dialog up again instead of holding a pointer to it.
        CMessageBoxMgr::singleton().showConfirm(
            {.text = "lord_equip_check4",
             .stands = whileOpen<CLordRemoveGemItemUI>(),
             .buttonText = "lord_equip_build_btn27"},
            [] { _getDialog()->remove(0); });
    });
}

void CLordRemoveGemItemUI::initData(const SSocket&)
{
    follow(*this, [this] { createCellList(); });
}

void CLordRemoveGemItemUI::createCellList()
{
    // Without a gem in the socket this is null, so no tool passes the test below and the text for
    // an empty list shows.
    const auto* gem = ItemConfig::singleton().getItemInofByID(gemIn(data));
    std::vector<SShopUse> tools;
    for (const auto& good : CItemShopManager::singleton().getItemShopInfoToUse(kShopGemRemoval)) {
        const auto* tool = ItemConfig::singleton().getItemInofByID(good.valueType);
        // For a gem of quality 2, a tool of quality 1 is dropped, one of quality 2 is listed, and
        // one of quality 3 only if the player already has it.
        if (!gem || !tool || tool->Quality < gem->Quality) continue;
        const bool isOwned = ItemManager::singleton().getItemCount(tool->Id) > 0;
        if (tool->Quality == gem->Quality || isOwned) // a better one than needed is not offered for gold
            tools.push_back({good, [](int item) {
                                 if (auto* screen = _getDialog()) screen->remove(item);
                             }});
    }
    refill<CBuyResourceTypeCell>(m_tools, tools);
    ui.show("m_pTextNoneItem", !m_tools.size());
    ui.text("m_pTextGoldnum", own, getFormatCount(GetMainPlayer()->getValue(kAttrGold)));
}

void CLordRemoveGemItemUI::remove(int tool)
{
    // The gem may have gone since the list was drawn, so the socket is read once more. Gem 0 in
    // the request empties the socket, and the tool says by what means.
    if (gemIn(data)) equipment().requestSetGem(data.piece, data.socket, 0, tool);
    closeUI();
}
