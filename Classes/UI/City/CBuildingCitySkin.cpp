#include "UI/City/CBuildingCitySkin.h"

#include "Config/Buff.h"
#include "Config/Item.h"
#include "Config/Xml/CitySkin.h"
#include "Logic/Bag/ItemManager.h"
#include "Logic/City/CBuildingDataManager.h"
#include "Logic/City/CCityPlusManager.h"
#include "Logic/Dominion/CDominionMemberManager.h"
#include "Logic/League/LeagueDataManager.h"
#include "Logic/Lord/LogicSkin.h"
#include "Protocol/Map/MapMsg.h"
#include "UI/Building/CHonorBuildingDetail.h"
#include "UI/Foundation/AskServer.h"
#include "UI/Foundation/Help/CHelpUI.h"
#include "UI/Foundation/Items/ItemAnswers.h"
#include "UI/Foundation/MessageBox/CMessageBoxMgr.h"
#include "UI/Foundation/ScreenOpeners.h"
#include "UI/Map/Models/MapCastleModel.h"

static const City_skinXml::Head* headOf(int type)
{
    return City_skinXml::singleton().getHeadByKey(type);
}

static const City_skinXml::Cell* ownSkinOf(const City_skinXml::Head& head) // lent or his; null: none
{
    const int* id = lookUp(skins().getCurHaveSkin(), head.Type);
    return id ? head.getCellByKey(*id) : nullptr;
}

static const Opener s_skinItems([](ScreenOpeners&) {
    ItemAnswers::singleton().isSkinForEver = [](int item) {
        return std::ranges::any_of(City_skinXml::singleton().getDataArr(), [item](const auto* head) {
            const auto* own = ownSkinOf(*head);
            return own && !own->Times && std::ranges::any_of(head->getDataArr(), [item](const auto* skin) {
                       return skin->ItemID == item;
                   });
        });
    };
});

static FilledText timeOf(const City_skinXml::Cell& skin)
{
    if (!skin.NameText.empty()) return {skin.NameText.c_str(), skin.Times};
    return {skin.Times ? "city_skin_main_times" : "city_skin_main_times_everlasting", skin.Times};
}

void CBuildingCitySkinArrtibCell::show(int effect, bool isPermanent)
{
    const auto* row = CBuffEffect::singleton().getBuffEffectData(effect);
    ui.localise("m_pTextNonAttrib");
    ui.show("m_pTextNonAttrib", !row);
    ui.show("m_pTextName", row);
    ui.show("m_pTextValue", row);
    if (!row) return;
    ui.text(
        "m_pTextName", isPermanent ? Tid("city_skin_main_attributes_text_2") : own, tr(row->getNameTid()));
    ui.text(
        "m_pTextValue", isPermanent ? Tid("city_skin_main_attributes_num_2") : own,
        row->getExactValueString());
}

void CCitySkinSourceCell::show(int source)
{
    const auto* row = City_skin_sourceXml::singleton().getCellByKey(source);
    if (!row) return;
    ui.image("m_pImageIcon", row->SourceImage);
    ui.text("m_pTextTitle", row->Source);
    ui.text("m_pTextDetail", row->SourceText);
}

void CBuildingCitySkin::bindController()
{
    ui.localise("m_pTextTitle", "m_pTextUsed", "m_pTextHint");
    ui.localise("m_pButtonChangeSkin", "m_pButtonUseItem", "m_pButtonSource");
    ui.click("m_pButtonLeft", [this] { turn(-1); });
    ui.click("m_pButtonRight", [this] { turn(1); });
    if (PageView* pages = view()) {
        pages->setClipping(false); // the neighbours stand beside it
        pages->setPageFunction([this](PageView& sender) { onSelectSkin(size_t(sender.getCurrentPage())); });
        pages->schedule("depth", [this](float) { updateCellSizeAndOrder(); });
    }
    ui.click("m_pButtonOther", [this] { showOptions(); });
    ui.click("m_pPanelSelectTime", [this] { ui.hide("m_pPanelSelectTime"); });
    ui.click("m_pButtonUseItem", [this] { onButtonUseItem(); });
    ui.click("m_pButtonChangeSkin", [this] { skins().requestChangeSkin(getSelectSkinId()); });
    ui.click("m_pButtonSource", [this] {
        if (const auto* head = headOf(getSelectSkinType())) showUniqueDialog<CCitySkinSource>(head->Source);
    });
    listen(skins().skinChanged, [this] { refresh(); });
    listen(skins().ownedChanged, [this] { refresh(); });
    listen(ItemManager::singleton().itemsChanged, [this](const auto&, const auto&) {
        if (m_tab == kAll) updateItem();
    });
    listen(CDominionMemberManager::singleton().postAnswered, [] { skins().requestOfficialSkin(); });
    listen(LeagueDataManager::singleton().membersChanged, [this] {
        if (m_tab == kOwn) refresh();
    });
}

void CBuildingCitySkin::fitScreen() // a low one has no room for the large castle
{
    constexpr float kLow = 1224;
    const Node* stage = ui.find(Name<>("m_pImageTopCity"));
    Layout* content = ui.find(Name<Layout>("m_pPanelContent"));
    if (!stage || !content || getContentSize().h >= kLow) return;
    ui.hide("m_pImageTopCity");
    Placement place = content->getPlacement();
    place.top = stage->getParent()->getPlacement().top;
    content->setPlacement(place);
    layOutChildren();
}

void CBuildingCitySkin::initData(const NoData&)
{
    fitScreen();
    m_tabs.choose(m_tab);
    askServer(*this, [] { skins().requestOfficialSkin(); });
}

std::vector<int> CBuildingCitySkin::types() const
{
    std::vector<int> all;
    if (m_tab == kAll) {
        for (const auto* head : City_skinXml::singleton().getDataArr())
            all.push_back(head->Type);
    } else {
        const int official = LogicSkin::getOfficialSkin();
        all.push_back(0);
        if (official) all.push_back(official);
        for (const auto& [type, skin] : skins().getCurHaveSkin())
            if (type != official) all.push_back(type);
    }
    return all;
}

int CBuildingCitySkin::getSelectSkinType() const
{
    const auto all = types();
    return m_page[m_tab] < all.size() ? all[m_page[m_tab]] : 0;
}

// For the time that he has chosen, if it can be had so.
static const City_skinXml::Cell* offeredFor(int type, size_t option)
{
    const auto* head = headOf(type);
    const auto* skin = head ? head->getCellByIndex(unsigned(option)) : nullptr;
    return skin || !head ? skin : head->getCellByIndex(0);
}

int CBuildingCitySkin::getSelectSkinId() const
{
    const int type = getSelectSkinType();
    if (m_tab == kOwn) {
        const int* skin = lookUp(skins().getCurHaveSkin(), type);
        return skin ? *skin : type; // the skin of a post is known by its type
    }
    const auto* skin = offeredFor(type, m_option);
    return skin ? skin->ID : 0;
}

void CBuildingCitySkin::onChooseTable(Tab tab)
{
    m_tab = tab;
    refresh();
}

void CBuildingCitySkinSelect::show(int type)
{
    const int castle = CBuildingDataManager::singleton().getHighestLvl(kCastle);
    if (const std::string icon = MapCastleModel::getCityIcon(castle, type); !icon.empty())
        ui.image("m_pCityIcon", icon);
}

void CBuildingCitySkinSelect::setPageScale(float scale)
{
    if (Node* picture = ui.find(Name<>("m_pPaneBg"))) picture->setScale(std::max(scale, 0.75f));
}

void CBuildingCitySkin::fillPages()
{
    PageView* pages = view();
    if (!pages) return;
    const int page = int(m_page[m_tab]);
    if (const auto all = types(); std::exchange(m_shown, all) == all) {
        if (pages->getCurrentPage() != page) pages->jumpToPage(page); // of the other tab
        return;
    }
    pages->removeAllPages();
    for (const int type : m_shown) {
        auto holder = make<Layout>();
        holder->setTouchEnabled(true);
        if (const auto cell = makeCell<CBuildingCitySkinSelect>()) {
            cell->show(type);
            holder->addChild(cell);
        }
        pages->addPage(holder);
    }
    pages->jumpToPage(page);
    updateCellSizeAndOrder();
}

void CBuildingCitySkin::showCastle()
{
    Node* place = ui.find(Name<>("m_pNodeMainCity"));
    if (!place) return;
    SCastleSynInfoBase castle;
    castle.objectId = int64_t(GetMainPlayer()->getQoxID());
    castle.castleLevel = uint8_t(CBuildingDataManager::singleton().getHighestLvl(kCastle));
    castle.playerName = GetMainPlayer()->getName();
    castle.decorationList = std::to_string(getSelectSkinType()) + ",0";
    if (const auto* self = LeagueDataManager::singleton().getSelf()) {
        castle.dominionId = uint16_t(self->officialPlaceType);
        castle.dominionPlaceId = uint8_t(self->officialPlaceId);
    }
    Node* former = place->getChildren().empty() ? nullptr : place->getChildren().front().get();
    CHonorBuildingDetail::createSelfCityModel(castle, place, former);
}

void CBuildingCitySkin::turn(int by)
{
    if (PageView* pages = view()) pages->scrollToPage(pages->getCurrentPage() + by);
}

void CBuildingCitySkin::updateCellSizeAndOrder()
{
    constexpr float kShrink = 0.2f;
    const PageView* pages = view();
    for (const Widget* page : pages->getPages())
        for (const auto& child : page->getChildren())
            if (auto* cell = dynamic_cast<CBuildingCitySkinSelect*>(child.get()))
                cell->setPageScale(1 - std::abs(page->getPosition().x) / pages->getContentSize().w * kShrink);
}

void CBuildingCitySkin::onSelectSkin(size_t page)
{
    if (page >= types().size()) return;
    m_page[m_tab] = page;
    refresh();
}

void CBuildingCitySkin::refresh()
{
    const auto all = types();
    const size_t pages = all.size();
    const auto worn = std::ranges::find(all, skins().getCurUsedSkinType());
    if (m_tab == kOwn && all != m_shown && worn != all.end()) m_page[m_tab] = size_t(worn - all.begin());
    m_page[m_tab] = std::min(m_page[m_tab], pages ? pages - 1 : 0); // a lent one may be gone
    fillPages();
    const auto* head = headOf(getSelectSkinType());
    ui.text("m_pTextName", head ? head->Name : std::string("city_skin_main_plain"));
    ui.show("m_pButtonLeft", m_page[m_tab] > 0);
    ui.show("m_pButtonRight", m_page[m_tab] + 1 < pages);
    ui.hide("m_pPanelSelectTime");
    showCastle();
    updateAttrib();
    m_tab == kAll ? updateItem() : updateWorn();
}

static void addEffects(List& list, const City_skinXml::Cell& skin, bool isPermanent)
{
    if (const auto* buff = CBuffConfig::singleton().getBuff(skin.BuffID))
        for (const int effect : buff->EffectID)
            list.add<CBuildingCitySkinArrtibCell>(effect, isPermanent);
}

void CBuildingCitySkin::updateAttrib()
{
    m_attributes.clear();
    m_attributes.add<CBuildingCitySkinTitleCell>(
        m_tab == kAll ? "city_skin_main_attributes_2" : "city_skin_main_attributes");
    const auto* head = headOf(getSelectSkinType());
    const auto* skin = head ? head->getCellByKey(getSelectSkinId()) : nullptr;
    if (head && !skin) skin = head->getCellByIndex(0);
    if (skin) addEffects(m_attributes, *skin, false);
    const City_skinXml::Cell* forEver = nullptr; // what it would grant besides
    if (m_tab == kAll && skin && skin->Times)
        for (const auto* each : head->getDataArr())
            if (!each->Times) forEver = each;
    if (forEver) {
        m_attributes.add<CBuildingCitySkinTitleCell>("city_skin_main_attributes_permanent");
        addEffects(m_attributes, *forEver, true);
    }
    if (m_attributes.size() < 2) m_attributes.add<CBuildingCitySkinArrtibCell>(0, false);
}

void CBuildingCitySkin::updateItem()
{
    const auto* skin = offeredFor(getSelectSkinType(), m_option);
    const int count = skin ? ItemManager::singleton().getItemCount(skin->ItemID) : 0;
    ui.allow("m_pButtonUseItem", count > 0);
    if (!skin) return;
    ui.text("m_pTextSkinUseTime", timeOf(*skin).get());
    const auto* item = ItemConfig::singleton().getItemInofByID(skin->ItemID);
    ui.show("m_pTextSkinName", item); // none gives a post
    ui.show("m_pTextItemNum", item);
    if (item) ui.text("m_pTextSkinName", own, tr(item->NameID));
    ui.text("m_pTextItemNum", count ? "city_skin_main_item_num" : "city_skin_main_item_num_no", count);
}

void CBuildingCitySkin::updateWorn()
{
    const bool isWorn = skins().getCurUsedSkinType() == getSelectSkinType();
    ui.show("m_pButtonChangeSkin", !isWorn);
    ui.show("m_pImageUsed", isWorn);
    const auto* head = headOf(getSelectSkinType());
    const auto* skin = head ? head->getCellByKey(getSelectSkinId()) : nullptr;
    const auto* lent =
        skin && skin->Times ? CCityPlusManager::singleton().getDataByBuffId(skin->BuffID) : nullptr;
    const int64_t leftSec = lent ? lent->secondsLeft() : 0;
    ui.show("m_pTextRemainTime", leftSec > 0);
    if (leftSec) ui.countdown("m_pTextRemainTime", own, leftSec, [this] { refresh(); });
}

void CBuildingCitySkin::showOptions()
{
    const auto* head = headOf(getSelectSkinType());
    if (!head) return;
    m_options.clear();
    for (size_t option = 0; const auto* skin : head->getDataArr()) {
        if (auto* cell = m_options.add<CBuildingCitySkinAttribCell>(timeOf(*skin)))
            cell->setClickFunction([this, option](Widget&) {
                m_option = option;
                refresh();
            });
        ++option;
    }
    ui.show("m_pPanelSelectTime");
}

void CBuildingCitySkin::onButtonUseItem()
{
    const int id = getSelectSkinId(), type = getSelectSkinType();
    const auto* head = headOf(type);
    const auto* skin = head ? head->getCellByKey(id) : nullptr;
    if (!skin || !ItemManager::singleton().getItemCount(skin->ItemID)) return;
    const auto* ownSkin = ownSkinOf(*head);
    if (ownSkin && !ownSkin->Times) {
        CMessageBoxMgr::singleton().showTip("city_skin_main_btn_tips_5");
        return;
    }
    const auto* worn = headOf(skins().getCurUsedSkinType());
    std::string question = tr("city_skin_main_btn_tips_1", tr(head->Name));
    if (worn && worn != head) question += tr("city_skin_main_btn_tips_2", tr(worn->Name));
    const auto* lent = ownSkin ? CCityPlusManager::singleton().getDataByBuffId(ownSkin->BuffID) : nullptr;
    if (lent && lent->secondsLeft()) // it is added to that one
        question +=
            skin->Times ? tr("city_skin_main_btn_tips_3", skin->Times) : tr("city_skin_main_btn_tips_6");
    const TwoButtonParam param{
        .text = FilledText::plain(question),
        .stands = [item = skin->ItemID] { return ItemManager::singleton().getItemCount(item) > 0; },
        .yesText = "mesbox_use_gold_check_btn",
        .noText = "buygold_btn_no"};
    CMessageBoxMgr::singleton().showConfirm(param, [id] { skins().requestUseSkin(id); });
}
