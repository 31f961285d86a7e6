/*
 * Lets the player pick a kind of building from a carousel and order its first level, in the normal
 * way or for gold. initData sorts the kinds, makes a page for each and hands follow the step that
 * refreshes or closes the dialog. A page turn leads to showKind, which gets the kind from chosen()
 * and lists its needs. Meanwhile a timer sizes and fades the pictures by their distance from the
 * middle.
 */
#include "UI/Building/CCreatePageNewBuildingUI.h"

#include "Logic/City/CBuildingDataManager.h"
#include "Logic/City/COpenAreaManager.h"
#include "UI/Building/CNewBuildingDetail.h"
#include "UI/Foundation/Follow.h"

static const LevelUpInfo* firstLevel(int kind)
{
    return CBuildingLevelUpConfig::singleton().getBuildInfo(kind, 1);
}

void PageNewBuildingCell::show(int kind)
{
    if (const auto* look = CClientBuildingConfigManager::singleton().getInfo(kind, 1))
        ui.image("m_pimgCreate_building", look->small_icon);
}

void PageNewBuildingCell::setDistance(float pages)
{
    const float distance = std::min(std::abs(pages), 2.f);
    // The timer calls this for every page, so an unchanged distance ends it here; the exchange
    // stores the new value and returns the old one. Distances from 2 pages on count as 2, which
    // keeps the scale from falling below 0.4. One page away, the scale is 0.7 and the opacity 153.
    if (distance == std::exchange(m_distance, distance)) return;
    if (Node* picture = ui.find(Name<>{"m_pimgCreate_building"})) {
        picture->setScale(1 - 0.3f * distance);
        picture->setOpacity(uint8_t(255 * (1 - 0.4f * distance)));
    }
    ui.gray("m_pimgCreate_building", distance > 0.5f);
}

void CCreatePageNewBuildingUI::bindController()
{
    ui.localise("m_pTextCreatetitle", "m_pTextCreate_need");
    // Looks the dialog up when it is called instead of holding on to this one, which may be gone
    // by the time an order has been placed.
    const auto close = [] {
        if (auto* screen = _getDialog()) screen->closeUI();
    };
    ui.click("m_pBtnBuildonce", [this, close] {
        // Kind 0 means that nothing is chosen. Other kinds come from m_kinds, where sortBuildList
        // has left only those with a first level, so there is an entry to point to.
        if (const BuildingPlot plot = chosen(); plot.kind) orderLevel(plot, *firstLevel(plot.kind), close);
    });
    ui.click("m_pBtnBuildnow", [this, close] {
        if (const BuildingPlot plot = chosen(); plot.kind) orderForGold(plot, *firstLevel(plot.kind), close);
    });
    if (PageView* view = pages()) {
        view->setPageFunction([this](PageView&) { showKind(); });
        // Pages also move between two turns, while they are dragged or glide, so the sizes are
        // kept up by a timer and not by the page function.
        view->schedule(
            "carousel", [this](float) { updateCellSizeAndOrder(); }, 0.03f);
    }
}

std::vector<int> CCreatePageNewBuildingUI::sortBuildList(std::vector<int> kinds)
{
    struct Order {
        bool isLocked;
        int level, kind;
        // Compares the fields in the order of their declaration: unlocked before locked, then the
        // lower level, then the lower kind. Moving a field changes the order of the carousel.
        auto operator<=>(const Order&) const = default;
    };
    // Stands for no requirement and must stay above any real level. An unlocked kind that needs
    // nothing keeps this value and so comes after the unlocked ones that need something.
    constexpr int kNone = 10000;
    std::vector<Order> orders;
    for (const int kind : kinds) {
        const LevelUpInfo* level = firstLevel(kind);
        if (!level) continue;
        int least = kNone, leastMissing = kNone;
        for (const auto& [needed, from] : level->requirement_build_level) {
            least = std::min(least, from);
            if (buildings().getHighestLvl(needed) < from) leastMissing = std::min(leastMissing, from);
        }
        const bool isLocked = leastMissing < kNone;
        // A locked kind is ranked by the lowest level still missing: if it needs 4, 6 and 8 and
        // only the 4 is met, it gets 6. An unlocked kind with needs of 3 and 5 gets 3.
        orders.push_back({isLocked, isLocked ? leastMissing : least, kind});
    }
    std::ranges::sort(orders);
    kinds.clear();
    for (const Order& order : orders)
        kinds.push_back(order.kind);
    return kinds;
}

void CCreatePageNewBuildingUI::initData(const BuildingPlot& plot)
{
    m_kinds = sortBuildList(buildings().getBuildable(plot.position));
    if (PageView* view = pages()) {
        view->removeAllPages();
        for (const int kind : m_kinds) {
            // The page fills the view and the picture is centred in it, so scaling the picture
            // leaves the page's width alone. The page is added even if its cell can't be made,
            // which keeps page numbers in step with m_kinds.
            auto page = make<Layout>();
            page->setContentSize(view->getContentSize());
            page->setTouchEnabled(true);
            if (const auto cell = makeCell<PageNewBuildingCell>()) {
                cell->show(kind);
                const Size size = cell->getContentSize(), room = view->getContentSize();
                cell->setPosition({(room.w - size.w) / 2, (room.h - size.h) / 2});
                page->addChild(cell);
            }
            view->addPage(page);
        }
        const auto first = std::ranges::find(m_kinds, plot.kind);
        // A kind that isn't among the pages, such as 0, opens the first one.
        view->jumpToPage(first == m_kinds.end() ? 0 : int(first - m_kinds.begin()));
    }
    follow(*this, [this] { buildings().getBuilding(data.position) ? closeUI() : showKind(); });
}

BuildingPlot CCreatePageNewBuildingUI::chosen()
{
    const PageView* view = pages();
    const size_t page = view ? size_t(std::max(0, view->getCurrentPage())) : 0;
    return {data.position, page < m_kinds.size() ? m_kinds[page] : 0};
}

void CCreatePageNewBuildingUI::showKind()
{
    const int kind = chosen().kind;
    const LevelUpInfo* level = kind ? firstLevel(kind) : nullptr;
    const auto* look = CClientBuildingConfigManager::singleton().getInfo(kind, 1);
    // Comes before the early return, so that the arrows are also updated when there is no kind to
    // show.
    m_arrows.update();
    if (!level || !look) return m_needs.clear();
    ui.text("m_pTextCreate_name", "build_creat_build_name", tr(look->name_tid));
    ui.text(
        "m_pTextCreate_num", "build_create_ui_num", buildings().getBuildingNums(kind),
        COpenAreaManager::singleton().getBuildMaxNum(kind));
    ui.text("m_pTextCreate_text", "build_create_ui_text", tr(look->descrip_tid));
    refill<BuildingCellWiget>(m_needs, showOrder(ui, kind, *level));
}

void CCreatePageNewBuildingUI::updateCellSizeAndOrder()
{
    const PageView* view = pages();
    // The width is the divisor below, so a view that has no size yet is left alone.
    if (!view || view->getContentSize().w <= 0) return;
    for (Widget* page : view->getPages())
        for (const auto& child : page->getChildren())
            if (auto* cell = dynamic_cast<PageNewBuildingCell*>(child.get()))
                cell->setDistance(page->getPosition().x / view->getContentSize().w);
}
