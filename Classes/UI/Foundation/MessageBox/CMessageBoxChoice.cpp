#include "UI/Foundation/MessageBox/CMessageBoxChoice.h"

#include "Config/Client.h"
#include "Config/Hero.h"
#include "Logic/CGameLogic.h"
#include "Logic/PlayerDisplay.h"
#include "Logic/PlayerUser.h"
#include "UI/Foundation/IBaseUIComponent.h"
#include "UI/Foundation/MessageBox/CMessageBoxMgr.h"

namespace {
class HeroHeadIcon final : public IBaseUIComponent {
public:
    HeroHeadIcon() : IBaseUIComponent("ui/hero_haed_cell.csb") {}
    void show(const TwoButtonParam::Hero& hero)
    {
        if (const auto* row = HeroConfig::singleton().getHeroCfgInfoByID(hero.id))
            ui.image("m_pImgHeroIcon", row->IconSmall);
        ui.image("m_pImgHeroBg", CClientGlobalConfig::singleton().getQualityInfo(hero.quality)->image);
        ui.text("m_pTextHero_lv", own, hero.level);
        ui.hide("m_pArmyTypeIcon");
    }
};
} // namespace

void setMustBeAnswered(IUniqueDialog& box, bool must)
{
    std::function<void()> outside = [&box] { box.closeUI(); }, button = outside;
    if (must) outside = {}, button = [] { CGameLogic::singleton().exitGame(); };
    box.info.autoClosable = !must;
    if (box.ui.reader.FindWidget("touchclose")) box.ui.click("touchclose", outside);
    box.ui.click("m_pBtnClose", button);
}

void CMessageBoxChoice::setParam(const TwoButtonParam& param, BoxFunction answered)
{
    m_answered = std::move(answered);
    m_decides = nullptr;
    onParam(param);
}

void CMessageBoxChoice::setDecidingParam(
    const TwoButtonParam& param, std::function<bool(eMessageBoxEvent)> answered)
{
    m_answered = nullptr;
    m_decides = std::move(answered);
    onParam(param);
}

void CMessageBoxChoice::bindController()
{
    ui.click("m_pButtonYes", [this] { onClick(kBoxConfirmed); });
    ui.click("m_pButtonNo", [this] { onClick(kBoxSecond); });
}

void CMessageBoxChoice::onParam(const TwoButtonParam& param)
{
    m_param = param;
    const bool hasPrice = param.cost > 0, hasHeroes = !param.heroes.empty();
    ui.text("m_pButtonYes", hasPrice ? TextInfo() : param.yesText.get());
    ui.text("m_pTextBtn", param.yesText.get());
    ui.text("m_pButtonNo", param.noText.get());
    ui.show("m_pTextBtn", hasPrice);
    ui.show("m_pText_icon", hasPrice);
    ui.show(kPriceIcon, hasPrice);
    if (hasPrice) writePrice(ui, param.cost, GetMainPlayer()->getValue(kAttrGold) < param.cost);

    ui.show("m_pTextshuoming", !hasHeroes);
    ui.show("TipPanel", hasHeroes);
    (hasHeroes ? m_heroMessage : m_message).show(param.text, param.richText);
    showHeroes();
    setMustBeAnswered(*this, !param.backKeyCloses);
    closeWhenOver(ui, param.stands, [this] { closeDirectly(); });
}

void CMessageBoxChoice::showHeroes()
{
    Layout* row = ui.find(Name<Layout>("ItemListPanel"));
    if (!row) return;
    row->removeAllChildren();
    constexpr int kRoom = 5;
    const int count = int(m_param.heroes.size());
    const float width = row->getContentSize().w / kRoom, height = row->getContentSize().h;
    const float first = count < kRoom ? (kRoom - count) * width / 2 : 0;
    for (int i = 0; const auto& hero : m_param.heroes) {
        const auto head = makeCell<HeroHeadIcon>();
        if (!head) return;
        head->show(hero);
        const Size size = head->getContentSize();
        head->setScale(std::min(width / size.w, height / size.h));
        head->setAnchorPoint({0.5f, 0.5f});
        head->setPosition({first + (i++ + 0.5f) * width, height / 2});
        row->addChild(head);
    }
}

void CMessageBoxChoice::onClick(eMessageBoxEvent event)
{
    if (!isOpen()) return;
    if (event == kBoxConfirmed && isOver(m_param.stands, m_param.cost > 0)) return closeDirectly();
    const bool isShort = m_param.cost > 0 && GetMainPlayer()->getValue(kAttrGold) < m_param.cost;
    if (event == kBoxConfirmed && m_param.checkGold && isShort) {
        closeUI();
        return CMessageBoxMgr::singleton().buyGold();
    }
    if (const auto answered = m_answered) answered(event);
    if (const auto decides = m_decides; decides && !decides(event)) return;
    if (m_param.backKeyCloses) closeUI();
}

void CMessageBoxChoice::onClose()
{
    if (const auto answered = std::exchange(m_answered, nullptr)) answered(kBoxClosed);
}
