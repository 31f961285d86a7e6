#include "UI/Store/PackCarousel.h"

#include "Engine/Text/TextStyle.h"
#include "Logic/Store/CGiftPackManager.h"
#include "UI/Foundation/Lists/PagePoints.h"

#include <cmath>

PackCarousel::PackCarousel(Controls& ui, PackLook look) : m_ui(ui), m_look(look)
{
    ui.whenBound([this] { bind(); });
}

void PackCarousel::bind()
{
    m_ui.click("m_pButtonLeft", [this] { turn(-1); });
    m_ui.click("m_pButtonRight", [this] { turn(1); });
    PageView* pages = view();
    if (!pages) return;
    pages->setClipping(false); // the neighbours stand beside the pack
    pages->setLooping(true);
    pages->setTurnThreshold(pages->getContentSize().w / 4);
    pages->setPageFunction([this](PageView&) {
        updatePageView();
        updatePoints();
        if (current()) CGiftPackManager::singleton().readPackage(current());
    });
    pages->schedule("depth", [this](float) { updateCellSizeAndOrder(); });
    updatePoints();
}

int PackCarousel::current() const
{
    const PageView* pages = view();
    const size_t page = pages ? size_t(pages->getCurrentPage()) : 0;
    return page < m_packs.size() ? m_packs[page] : 0;
}

void PackCarousel::turn(int by)
{
    if (PageView* pages = view()) pages->scrollToPage(pages->getCurrentPage() + by);
}

void PackCarousel::show(std::vector<int> packs, int first)
{
    PageView* pages = view();
    if (!pages) return;
    const bool isEmpty = m_packs.empty();
    const int before = pages->getCurrentPage(), shown = current(), wanted = first ? first : shown;
    std::ranges::stable_sort(packs, {}, [this](int pack) { // those that are there keep their places
        return std::ranges::find(m_packs, pack) - m_packs.begin();
    });
    if (packs == m_packs && wanted == current()) return; // its pages look after themselves
    m_packs = std::move(packs);
    const int count = int(m_packs.size());
    m_pages.resize(m_packs.size());
    while (pages->getPages().size() > m_packs.size())
        pages->removePageAt(m_packs.size());
    while (pages->getPages().size() < m_packs.size())
        pages->addPage(make<Layout>());
    const auto at = std::ranges::find(m_packs, wanted);
    const int stays = isEmpty ? 0 : std::min(before, count - 1);
    pages->setVisible(count > 0);
    if (count) pages->jumpToPage(at == m_packs.end() ? stays : int(at - m_packs.begin()));
    updatePageView();
    updatePoints();
    pages->scheduleOnce("read", [this](float) { // another one may be wanted first
        if (current()) CGiftPackManager::singleton().readPackage(current());
    });
}

void PackCarousel::updatePageView()
{
    PageView* pages = view();
    const int count = int(m_packs.size()), middle = pages ? pages->getCurrentPage() : 0;
    for (int i = 0; i < count; ++i) {
        auto& page = m_pages[size_t(i)];
        const int distance = std::abs(i - middle);
        if (std::min(distance, count - distance) > 1) {
            if (page) page->removeFromParent();
            page = {};
            continue;
        }
        if (!page) {
            page = makeCell<CGiftPackDetailPage>(m_look);
            if (!page) return;
            page->keepBought(); // who has one here knows which packs leave
            page->setAnchorPoint({0.5f, 0.5f});
            pages->getPage(size_t(i))->addChild(page);
        }
        if (page->getPack() != m_packs[size_t(i)]) page->initData(m_packs[size_t(i)]);
    }
    updateCellSizeAndOrder();
}

void PackCarousel::updateCellSizeAndOrder()
{
    const PageView* pages = view();
    const Size size = pages ? pages->getContentSize() : Size();
    for (size_t i = 0; pages && i < m_pages.size(); ++i) {
        if (!m_pages[i]) continue;
        if (m_pages[i]->getContentSize() != size) { // the shop fits its page in after it is made
            m_pages[i]->setContentSize(size);
            m_pages[i]->setPosition({size.w / 2, size.h / 2});
        }
        if (m_look == PackLook::Offer) continue;
        constexpr float kShrink = 0.15f;
        const float away = std::abs(pages->getPage(i)->getPosition().x) / size.w;
        m_pages[i]->setScale(1 - kShrink * away);
        m_pages[i]->setPageDark(away);
    }
}

void PackCarousel::updatePoints()
{
    const int count = int(m_packs.size());
    for (const char* button : {"m_pButtonLeft", "m_pButtonRight"})
        m_ui.show(button, count > 1);
    const auto place = std::ranges::find(m_packs, current());
    showPagePoints(m_ui, int(place - m_packs.begin()), count);
}
