#include "UI/Child/ChildrenMainUI.h"

#include "Config/Buff.h"
#include "Config/Xml/Wife.h"
#include "Engine/Core/Random.h"
#include "UI/Child/ChildBringUpUI.h"
#include "UI/Foundation/Figures.h"

static ChildDataManager& children()
{
    return ChildDataManager::singleton();
}

void PageCellChild::show(uint64_t id, bool isShown)
{
    const auto* child = children().getChild(id);
    if (!child) return;
    ui.image("m_pimgCreate_Icon", child->icon());
    ui.text("m_pTextLv", own, child->level);
    ui.show("m_pPanelShadow", isShown);
    ui.show("m_pImgTip", children().hasFreeStudy(id));
}

// The page

void CChildInfoPage::bindController()
{
    ui.localise(
        "m_pBtnUp", "m_pTextPostMarriage", "m_pTextSpecialTrain", "m_pTextStuntDes1", "m_pTextStuntDes2",
        "m_pTextMotherTitle", "m_pTextPowerDes", "m_pTextJazzDes");
    ui.click("m_pBtnUp", [this] { showUniqueDialog<ChildBringUpUI>(m_child); });
    static constexpr std::pair<const char*, const char*> kScreens[] = {
        {"m_pBtnChangeName", "ChangeChildNameUI"},
        {"m_pBtnPostMarriage", "ChildMarriageRequestUI"},
        {"m_pBtnSpecialTrain", "ChildSpecialTrainUI"}};
    for (const auto& [button, screen] : kScreens)
        ui.click(button, [this, screen = screen] { ScreenClasses::openOrTell(screen, m_child); });
}

void CChildInfoPage::refreshUI(uint64_t id)
{
    m_child = id;
    const auto* child = children().getChild(id);
    if (!child) return;
    const bool grows = child->isGrowing();
    ui.text("m_pTextName", own, child->name);
    if (const auto* title = child->title()) ui.text("m_pTextJazz", own, tr(title->Name));
    ui.text("m_pTextLevel", own, child->level, child->maxLevel());
    const int exp = child->expOfLevel();
    ui.text("m_pTextProgressExp", own, int(child->experience), exp);
    ui.percent("m_pLoadingBarExp", child->experience, exp);
    ui.show("m_pPanelChildLv", grows);
    ui.show("m_pBtnUp", grows);
    ui.show("m_pImgFreeTip", children().hasFreeStudy(id));
    ui.show("m_pBtnPostMarriage", child->identityStatus == ChildDataManager::kSingle);
    ui.show("m_pBtnSpecialTrain", !grows);
    const auto talent = [&](int code, const char* name, const char* value) {
        const auto* buff = CBuffEffect::singleton().getBuffEffectData(code);
        ui.text(name, buff ? "family_plain" : "posterity_talent_later", buff ? tr(buff->getNameTid()) : "");
        ui.text(value, "family_gives", buff ? buff->getValueString() : "");
    };
    talent(int(child->firstTalent), "m_pTextStuntEffName1", "m_pTextStuntEffNum1");
    talent(int(child->secondTalent), "m_pTextStuntEffName2", "m_pTextStuntEffNum2");
    ui.text("m_pTextPowerNum", own, getFormatCount(children().getTalentPower(int(child->firstTalent))));
    if (const auto* mother = WifeXml::singleton().getHeadByKey(int(child->motherId))) {
        ui.text("m_pTextMotherName", "family_plain", tr(mother->Name));
        ui.image("m_pImgIcon", mother->Head_Icon);
    }
}

// The screen

void ChildrenMainUI::bindController()
{
    ui.localise("m_pTextTitle", "m_pTextNoChild");
    ui.hide("m_pNodeDialog", "m_pPanelNoChildTip");
    ui.click("m_pPanelTouchDialog", [this] { speak(); });
    listen(children().childChanged, [this](uint64_t) { switchToChildByChildID(m_child); });
}

void ChildrenMainUI::initControls()
{
    int tab = ChildDataManager::kBabies;
    for (const int other : {ChildDataManager::kCouples, ChildDataManager::kYouths, ChildDataManager::kBabies})
        if (!children().getChildCatalogueTabData(ChildDataManager::Tab(other)).empty()) tab = other;
    m_tabs.choose(tab);
    updateTips();
}

void ChildrenMainUI::switchToChildByChildID(uint64_t id)
{
    for (const int tab : {0, 1, 2}) {
        if (!std::ranges::count(children().getChildCatalogueTabData(ChildDataManager::Tab(tab)), id))
            continue;
        m_last[tab] = id;
        if (m_tabs.current() == tab)
            showTab(tab);
        else
            m_tabs.choose(tab);
    }
    updateTips();
}

void ChildrenMainUI::updateTips()
{
    ui.show("m_pImageRed_1", children().getFreeStudyNumAllChild() > 0);
}

void ChildrenMainUI::showTab(int tab)
{
    const auto ids = children().getChildCatalogueTabData(ChildDataManager::Tab(tab));
    ui.show("m_pPanelAllWidget", !ids.empty());
    ui.show("m_pPanelContentBottom", !ids.empty());
    ui.show("m_pPanelNoChildTip", ids.empty());
    m_heads.clear();
    m_child = 0;
    if (ids.empty()) return;
    const uint64_t shown = std::ranges::count(ids, m_last[tab]) ? m_last[tab] : ids[0];
    for (const uint64_t id : ids)
        if (auto* cell = m_heads.add<PageCellChild>(id, id == shown))
            cell->setClickFunction([this, id](Widget&) { switchToChildByChildID(id); });
    m_last[tab] = shown;
    showChild(shown);
}

void ChildrenMainUI::showChild(uint64_t id)
{
    const auto* child = children().getChild(id);
    Node* holder = ui.find(Name<>("m_pPanelContentBottom"));
    if (!child || !holder) return;
    m_child = id;
    if (!m_page && (m_page = makeCell<CChildInfoPage>())) holder->addChild(m_page);
    if (m_page) m_page->refreshUI(id);
    ui.image("m_pImgChildImgOne", child->picture());
    ui.hide("m_pNodeDialog");
    Node* figure = ui.find(Name<>("m_pImgChildImgOne"));
    const Node* room = ui.find(Name<>("m_pPanelTouchDialog"));
    if (!figure || !room) return;
    const float scale = std::min(1.f, room->getContentSize().h / figure->getContentSize().h); // on a tablet
    figure->stopAllActions();
    figure->setScale(scale);
    breathe(*figure);
}

void ChildrenMainUI::speak()
{
    const auto* child = children().getChild(m_child);
    const auto* lines = child ? Posterity_dialogueXml::singleton().getHeadByKey(child->gender()) : nullptr;
    if (!lines || child->isBaby()) return;
    std::vector<std::string> mine;
    for (const auto* line : lines->getDataArr())
        if (line->Adult == (child->isGrowing() ? 1 : 2)) mine.push_back(line->Dialogue);
    if (!mine.empty()) say(ui, mine[size_t(randomInt(0, int(mine.size()) - 1))]);
}
