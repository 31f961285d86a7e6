#include "UI/Building/SpeedUpPackages.h"

#include "Config/Global.h"
#include "Config/Shop.h"
#include "Engine/Widgets/PageView.h"
#include "Logic/Store/CGiftPackManager.h"
#include "UI/City/COpeatorBuilding.h"
#include "UI/Foundation/Events/EventClock.h"
#include "UI/Foundation/IUniqueDialog.h"
#include "UI/Store/CGiftPackPopUI.h"

void CItemSpeedUpPackageCell::show(int pack, const std::function<void()>& ended)
{
    const auto* row = CGiftPackConfig::singleton().getInfo(unsigned(pack));
    const auto* gift = packs().getFirstGiftPack(pack);
    if (!row || !gift) return;
    const auto offer = [pack] { CGiftPackPopUI::open({pack}); };
    ui.click("m_pPanelClick", offer);
    ui.text("m_pTxtName", row->Tid);
    ui.image("m_pImgBg", row->QuickImg);
    ui.text("m_pTxtDesc", row->QuickTid, row->QuickNum.get(gift->smallGiftId));
    if (Text* about = ui.find(Name<Text>{"m_pTxtDesc"})) about->setTextArea(about->getContentSize());
    const auto round = packs().getRound(pack);
    ui.show("m_pPanelTime", round.changesAt);
    showClock(ui, "m_pTxtTime", round, ended);
    showPackPrice(ui, pack);
    ui.click("m_pButtonCost", offer);
}

SpeedUpPackages::SpeedUpPackages(Controls& ui) : m_ui(ui)
{
    ui.whenBound([this] {
        if (PageView* pages = m_ui.find(Name<PageView>{"m_pPageGift"}))
            pages->setPageFunction([this](PageView&) { updatePoints(); });
    });
}

std::vector<int> SpeedUpPackages::getSpeedUpPackage(int kind)
{
    const auto& lists = CGlobalConfig::singleton().SpeedPackage;
    std::vector<int> offered;
    switch (kind) {
    case SpeedUpTarget::Building: offered = lists.build; break;
    case SpeedUpTarget::Research: offered = lists.technology; break;
    case SpeedUpTarget::Training: offered = lists.conscription; break;
    case SpeedUpTarget::Healing: offered = lists.treatment; break;
    }
    std::erase_if(offered, [](int pack) {
        return !packs().getInfo(pack) || !packs().getFirstGiftPack(pack) ||
            !packs().getRound(pack).isRunning();
    });
    return offered;
}

void SpeedUpPackages::initPackageTable(int kind)
{
    auto offered = getSpeedUpPackage(kind);
    m_ui.show("m_pPanelPackage", !offered.empty());
    PageView* pages = m_ui.find(Name<PageView>{"m_pPageGift"});
    if (!pages) return;
    const auto ended = [this, kind] { initPackageTable(kind); };
    if (offered == m_packs) { // another gift may come first now
        for (size_t i = 0; i < pages->getPages().size(); ++i)
            static_cast<CItemSpeedUpPackageCell&>(*pages->getPages()[i]).show(m_packs[i], ended);
        return updatePoints();
    }
    m_packs = std::move(offered);
    pages->removeAllPages();
    for (const int pack : m_packs) {
        const auto cell = makeCell<CItemSpeedUpPackageCell>();
        if (!cell) return;
        cell->show(pack, ended);
        pages->addPage(cell);
    }
    pages->setLooping(m_packs.size() > 1);
    pages->jumpToPage(0);
    updatePoints();
}

// A red dot for a pack that is new, or that the server recommends
void SpeedUpPackages::updatePoints()
{
    const PageView* pages = m_ui.find(Name<PageView>{"m_pPageGift"});
    Node* row = m_ui.find(Name<>{"m_pPanelPoints"});
    if (!pages || !row) return;
    row->removeAllChildren();
    if (m_packs.size() < 2) return;
    constexpr float kStep = 32, kSide = 24;
    const Size room = row->getContentSize();
    for (int i = 0; i < int(m_packs.size()); ++i) {
        const int pack = m_packs[size_t(i)];
        const bool isShown = i == pages->getCurrentPage();
        const bool isRed = packs().isPackageNew(pack) || packs().isPromoted(pack);
        auto point = make<ImageView>(
            isRed         ? "theme/badge.png"
                : isShown ? "theme/dot_on.png"
                          : "theme/dot_off.png");
        const float side = isRed && !isShown ? kSide / 2 : kSide;
        point->setContentSize({side, side});
        point->setPosition({room.w / 2 + (float(i) - float(m_packs.size() - 1) / 2) * kStep, room.h / 2});
        row->addChild(Ref<Node>(point));
    }
}
