#include "UI/Wife/WifeClothUI.h"

#include "App/CSystemEnvironment.h"
#include "Config/Xml/Wife.h"
#include "Engine/Core/Files.h"
#include "Engine/Widgets/PageView.h"
#include "Logic/CSpineModel.h"
#include "Logic/Wife/WifeDataManager.h"
#include "UI/Foundation/Figures.h"

static constexpr Name<PageView> kPages{"PageView_1"};

std::string pictureInSuit(const std::string& body, int suit)
{
    const size_t ending = body.rfind('.');
    if (suit <= 1 || ending == body.npos) return body;
    const std::string dressed = body.substr(0, ending) + '_' + std::to_string(suit) + body.substr(ending);
    return Files::singleton().exists(dressed) ? dressed : body;
}

// She moves, where there is a model of her. Arab players may see another dress.
static Ref<CSpineModel> makeDressed(const Wife_wardrobeXml::Cell& suit)
{
    constexpr int kArabic = 14;
    constexpr float kScale = 0.7f;
    const bool isArabic = CSystemEnvironment::singleton().getCurLanguage() == kArabic;
    auto model = isArabic ? CSpineModel::createModel(suit.Spine_Arab, suit.Spine_atlas_Arab, kScale)
                          : CSpineModel::createModel(suit.Spine, suit.Spine_atlas, kScale);
    const int skin = isArabic ? suit.Suit_Arab : suit.Suit_Common;
    return model && model->setSkin(std::to_string(skin)) ? model : Ref<CSpineModel>();
}

void WifeClothUI::bindController()
{
    ui.localise("m_pTextTitle");
    ui.click("m_pBtnLeft", [this] { turn(-1); });
    ui.click("m_pBtnRight", [this] { turn(1); });
    ui.click("m_pBtnUse", [this] {
        m_asked = getSuit();
        wives().requestChangeAppearance(data, m_asked);
    });
    if (PageView* pages = ui.find(kPages)) pages->setPageFunction([this](PageView&) { onPageScroll(); });
    listen(wives().wifeChanged, [this](int) {
        const int asked = wives().getSuitIDByWifeID(data) == m_asked ? std::exchange(m_asked, 0) : 0;
        if (asked && asked == getSuit()) return closeUI(); // she comes out in it; else he looks at others
        onPageScroll();
    });
}

void WifeClothUI::initData(const int&)
{
    if (!data && !wives().getWives().empty()) data = wives().getWives().begin()->first; // by its name
    PageView* pages = ui.find(kPages);
    const auto* row = WifeXml::singleton().getHeadByKey(data);
    const auto* wardrobe = Wife_wardrobeXml::singleton().getHeadByKey(data);
    m_suits.clear();
    if (pages) pages->removeAllPages();
    if (!pages || !row || !wardrobe) return;
    const Size size = pages->getContentSize();
    for (const auto* suit : wardrobe->getDataArr()) {
        auto page = make<Layout>();
        page->setContentSize(size);
        Ref<Node> figure;
        if (const auto model = makeDressed(*suit)) figure = model;
        if (!figure)
            figure = makeFigure(pictureInSuit(row->Wife_Body, suit->Suit), std::min(size.h * 0.9f, size.w));
        figure->setPosition({size.w / 2, 20});
        page->addChild(figure);
        pages->addPage(page);
        m_suits.push_back(suit->Suit);
    }
    const auto worn = std::ranges::find(m_suits, wives().getSuitIDByWifeID(data));
    if (worn != m_suits.end()) pages->jumpToPage(int(worn - m_suits.begin()));
    onPageScroll();
}

int WifeClothUI::getSuit()
{
    const PageView* pages = ui.find(kPages);
    const size_t page = pages ? size_t(pages->getCurrentPage()) : 0;
    return page < m_suits.size() ? m_suits[page] : 0;
}

void WifeClothUI::turn(int pages)
{
    if (PageView* view = ui.find(kPages)) view->scrollToPage(view->getCurrentPage() + pages);
}

void WifeClothUI::onPageScroll()
{
    const PageView* pages = ui.find(kPages);
    const auto* suit = Wife_wardrobeXml::singleton().getCellByKey(data, getSuit());
    if (!pages || !suit) return;
    const int page = pages->getCurrentPage();
    ui.show("m_pBtnLeft", page > 0);
    ui.show("m_pBtnRight", page + 1 < int(m_suits.size()));
    ui.text("m_pTextNum", "family_page", page + 1, m_suits.size());
    const bool isWorn = wives().getSuitIDByWifeID(data) == suit->Suit;
    const bool isOpen = wives().getLockBySuitID(data, suit->Suit);
    ui.allow("m_pBtnUse", isOpen && !isWorn);
    if (isWorn)
        ui.text("m_pTextUse", "wife_puton_bottom_already");
    else if (isOpen)
        ui.text("m_pTextUse", "wife_puton_bottom");
    else if (suit->Unlock.kind == 1)
        ui.text("m_pTextUse", "wife_cloth_unlock2", suit->Unlock.threshold);
    else if (suit->Unlock.kind == 2)
        ui.text("m_pTextUse", "wife_cloth_unlock1", suit->Unlock.threshold);
    else
        ui.plain("m_pTextUse", "");
}
