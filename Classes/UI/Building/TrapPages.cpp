#include "UI/Building/TrapPages.h"

#include "Config/Building.h"
#include "Logic/Soldier/CTrapManager.h"
#include "UI/Bag/UsedItemInBatches.h"
#include "UI/Foundation/IEffect.h"

void PageNewTrapCell::show(const TrapConfig& trap)
{
    const IEffect* moving = IEffect::adorn(trap.trap_effect, ui.find(Name<>("m_pNodeEffect")));
    ui.show("m_pImageIcon", !moving);
    if (!moving) ui.image("m_pImageIcon", trap.pitfall_icon);
}

TrapPages::TrapPages(Controls& ui, std::function<void()> turned) : m_ui(ui)
{
    ui.whenBound([this, turned = std::move(turned)] {
        if (PageView* pages = view()) pages->setPageFunction([turned](PageView&) { turned(); });
    });
}

void TrapPages::fill(int first)
{
    m_traps.clear();
    for (const auto& [sortId, trap] : CTrapConfigManager::singleton().getAll())
        m_traps.push_back(&trap);
    PageView* pages = view();
    if (!pages) return;
    pages->removeAllPages();
    int page = 0;
    for (size_t i = 0; i < m_traps.size(); ++i) {
        auto holder = make<Layout>();
        holder->setContentSize(pages->getContentSize());
        holder->setTouchEnabled(true);
        if (const auto cell = makeCell<PageNewTrapCell>()) {
            cell->show(*m_traps[i]);
            cell->setAnchorPoint({});
            const Size size = cell->getContentSize(), room = pages->getContentSize();
            cell->setPosition({(room.w - size.w) / 2, (room.h - size.h) / 2});
            holder->addChild(Ref<Node>(cell));
        }
        pages->addPage(holder);
        if (m_traps[i]->id == first) page = int(i);
    }
    pages->jumpToPage(page);
}

const TrapConfig* TrapPages::chosen() const
{
    const PageView* pages = view();
    const size_t page = pages ? size_t(std::max(0, pages->getCurrentPage())) : 0;
    return page < m_traps.size() ? m_traps[page] : nullptr;
}

void destroyTraps(const TrapConfig& trap)
{
    UsedItemInBatches::open(
        {.use = [id = trap.id](int, int count) { CTrapManager::singleton().destoryTrap(id, count); },
         .most = [id = trap.id] { return CTrapManager::singleton().getTrapNum(id); },
         .text = {"build_ui_pitfall_move_name", tr(trap.pitfall_name)},
         .buttonText = "build_ui_pitfall_move_btn",
         .gives = {trap.cost.begin(), trap.cost.end()},
         .givesOneOf = 2,
         .picture = trap.pitfall_icon});
}
