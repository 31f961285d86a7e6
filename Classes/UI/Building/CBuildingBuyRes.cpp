#include "UI/Building/CBuildingBuyRes.h"

#include "Config/Client.h"
#include "Engine/Widgets/FittingList.h"
#include "Logic/PlayerDisplay.h"
#include "Logic/PlayerUser.h"
#include "UI/Foundation/Figures.h"
#include "UI/Foundation/Follow.h"
#include "UI/Foundation/Items/ItemCellUI.h"
#include "UI/Foundation/MessageBox/CMessageBoxMgr.h"
#include "UI/Foundation/ScreenOpeners.h"

static BuildingBuyResManager& plan()
{
    return BuildingBuyResManager::singleton();
}

static const Opener s_resources([](ScreenOpeners& open) {
    open.listen(plan().itemsOffered, [](int purpose, const auto& paid) {
        showUniqueDialog<CBuildingUseRes>({purpose, paid});
    });
    open.listen(plan().goldAsked, [](int purpose, const auto& paid) {
        showUniqueDialog<CBuildingBuyRes>({purpose, paid});
    });
});

// Their words, by purpose
static constexpr struct {
    const char *tip, *title;
} kWords[] = {
    {"building_buy_res_tip2", "building_buy_res_build_title"},
    {"building_buy_res_tip", "building_buy_res_up_title"},
    {"building_buy_res_tip3", "building_buy_res_up_title3"},
    {"building_buy_res_tip4", "building_buy_res_up_title4"},
    {"building_buy_res_tip5", "building_buy_res_up_title5"},
    {"building_buy_res_tip6", "building_buy_res_up_title6"},
    {"building_buy_res_tip7", "building_buy_res_up_title7"},
    {"building_buy_res_tip8", "building_buy_res_up_title8"},
    {"building_buy_res_tip9", "building_buy_res_up_title8"},
};

// CBuildingBuyRes

void CBuildingBuyRes::bindController()
{
    ui.localise("m_pTextResTip");
    if (Node* place = ui.find(Name<>("node_spine")))
        place->addChild(makeFigure("people/townswoman_full_1.png", 170));
    ui.click("m_pBtnBuy", [this] { onClickBtnBuy(); });
}

void CBuildingBuyRes::initData(const SMissingWork&)
{
    follow(*this, [this] { update(); }); // the player may get gold or resources meanwhile
}

void CBuildingBuyRes::update()
{
    plan().lookAgain();
    int slot = 0;
    for (const auto& resource : plan().getResources()) {
        if (resource.missing <= 0) continue;
        ui.show(numbered("m_pPane%d", slot));
        if (const auto* icon = CClientGlobalConfig::singleton().getUICommonIcon(resource.attribute))
            ui.image(numbered("m_pImage%d", slot), icon->Icon);
        ui.text(numbered("m_pText%d", slot), own, getFormatValue(resource.attribute, resource.missing));
        ++slot;
    }
    for (; slot < 4; ++slot)
        ui.hide(numbered("m_pPane%d", slot));
    const int64_t pay = plan().getPay();
    const bool isEnough = GetMainPlayer()->getValue(kAttrGold) >= pay;
    ui.text(
        "m_pTextBuildgoldnum", isEnough ? "building_buy_res_goldnum" : "building_buy_res_goldnum_red",
        getFormatPrice(pay));
    const bool hasWords = data.purpose >= 0 && data.purpose < int(std::size(kWords));
    const bool isAllThere = plan().isAllThere();
    ui.show("m_pTextResTip", !isAllThere);
    ui.text(
        "m_pTextInfo",
        isAllThere     ? "building_buy_res_all_there"
            : hasWords ? kWords[data.purpose].tip
                       : "");
    ui.text("m_pTextBuildnow", hasWords ? kWords[data.purpose].title : "");
}

void CBuildingBuyRes::onClickBtnBuy()
{
    const auto begin = [] {
        const auto paid = _getDialog()->data.paid;
        _getDialog()->closeUI();
        if (paid) paid();
        if (auto* items = CBuildingUseRes::_getDialog()) items->closeUI();
    };
    if (plan().isAllThere()) return begin();
    auto& boxes = CMessageBoxMgr::singleton();
    if (GetMainPlayer()->getValue(kAttrGold) < plan().getPay()) {
        boxes.showConfirm(
            {.text = "msg_nogold_txt", .stands = Stands::Leads, .buttonText = "mesbox_use_gold_check_btn"},
            [] { CMessageBoxMgr::singleton().buyGold(); });
        return;
    }
    boxes.showConfirm(
        {.text = "msg_make_sure_buy_txt",
         .stands = whileOpen<CBuildingBuyRes>(),
         .buttonText = "mesbox_use_gold_check_btn",
         .cost = plan().getPay()},
        begin);
}

// CBuildingUseRes

static constexpr Name<> kMissing{"m_pPanelBuy"};

void BuildingUseResCell1::show(const std::vector<NumberValue>& items)
{
    for (size_t i = 0; i < 6; ++i) {
        const char* slot = numbered("m_pPanel_%d", int(i) + 1);
        ui.show(slot, i < items.size());
        auto* cell = i < items.size() ? ItemCellUI::createItemCell(ui.find(Name<>{slot})) : nullptr;
        if (!cell) continue;
        cell->setItemID(items[i].id);
        cell->setItemCount(items[i].value);
        cell->setClickEnabled(false);
    }
}

void BuildingUseResCell2::show(int resource, int64_t amount, bool isMissing)
{
    if (const auto* icon = CClientGlobalConfig::singleton().getUICommonIcon(resource))
        ui.image("m_pImage", icon->Icon);
    ui.text("m_pText", isMissing ? "qiock_use_res_num_red" : "qiock_use_res_num", FormateNumber(amount));
}

void CBuildingUseRes::bindController()
{
    if (const Node* panel = ui.find(kMissing)) m_missingHeight = panel->getContentSize().h;
    ui.localise("m_pTextItemUseTip", "m_pTextItemUseNum", "m_pTextNeedNum", "m_pTextCancel");
    ui.click("m_pBtnUse", [this] { onClickBtnUse(); });
    ui.click("m_pBtnCancel", [this] { closeUI(); });
}

void CBuildingUseRes::initData(const SMissingWork&)
{
    update();
    follow(*this, [this] { // an item that he has just used may be answered late
        if (!plan().lookAgain()) return;
        update();
        if (m_isEnough || !plan().getItems().empty()) return;
        onClickBtnUse(); // it was the last one: the rest costs gold
        closeUI();
    });
}

void CBuildingUseRes::update()
{
    m_isEnough = std::ranges::all_of(
        plan().getResources(), [](const auto& resource) { return resource.missing <= 0; });
    const bool isAllThere = plan().isAllThere();
    if (!isAllThere) showItems(), showAmounts();
    for (const char* list : {"m_pListItem", "m_pTextItemUseNum", "m_pListViewUseNum"})
        ui.show(list, !isAllThere);
    ui.text(
        "m_pTextTitle",
        isAllThere       ? "building_buy_res_all_there"
            : m_isEnough ? "qiock_use_text_enough"
                         : "qiock_use_text_enough_red");
    ui.text("m_pTextUse", isAllThere ? Tid("qiock_use_go_on") : own);
    ui.show(kMissing, !m_isEnough);
    if (Node* panel = ui.find(kMissing))
        growInWindow(*panel, (m_isEnough ? 0 : m_missingHeight) - panel->getContentSize().h);
}

void CBuildingUseRes::showItems()
{
    constexpr std::ptrdiff_t kInRow = 6;
    Refill rows(m_items);
    const auto& items = plan().getItems();
    for (auto first = items.begin(); first != items.end();) {
        const auto last = first + std::min(kInRow, items.end() - first);
        rows.add<BuildingUseResCell1>(std::vector(first, last));
        first = last;
    }
}

void CBuildingUseRes::showAmounts()
{
    Refill covered(m_covered), missing(m_missing);
    for (const auto& resource : plan().getResources()) {
        if (resource.covered > 0)
            covered.add<BuildingUseResCell2>(resource.attribute, resource.covered, false);
        if (resource.missing > 0)
            missing.add<BuildingUseResCell2>(resource.attribute, resource.missing, true);
    }
}

void CBuildingUseRes::onClickBtnUse()
{
    if (!m_isEnough) {
        showUniqueDialog<CBuildingBuyRes>(data);
        return;
    }
    const auto paid = data.paid;
    closeUI();
    if (paid) paid();
}
