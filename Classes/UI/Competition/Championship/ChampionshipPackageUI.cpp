/*
 * Shows the season's packs with what they contain and whether they can be bought. The dialog makes
 * a cell for each place it has; a cell fills its title and contents once, while updateBought()
 * keeps price and button up to date.
 */
#include "UI/Competition/Championship/ChampionshipPackageUI.h"

#include "Config/Client.h"
#include "Config/Shop.h"
#include "Logic/Activity/ChampionshipManager.h"
#include "Logic/Store/CGiftPackManager.h"
#include "UI/Foundation/Follow.h"
#include "UI/Store/CGiftPackDetailPage.h"

void ChampionshipPackageCell::bindController()
{
    ui.localise("Text_Bought", "m_pTextNoprice");
    const int packType = int(CPackageShopConfig::singleton().getPackageTypeIDBySmallID(unsigned(m_package)));
    if (const auto* pack = CGiftPackConfig::singleton().getInfo(unsigned(packType)))
        ui.text("m_pTextTitle", pack->Tid);
    const auto* row = Championship_packageXml::singleton().getCellByKey(m_package);
    // Without a row the cell keeps only its title: no contents, and no following of later changes.
    if (!row) return;
    constexpr int kWeeklyBox = 2; // a right
    const auto add = [this](const SPackLine& line) {
        m_contents.add<CGiftPackDetailCell>(line, int(m_contents.size()));
    };
    if (const auto* right = row->CheckIn ? PrivilegeXml::singleton().getCellByKey(kWeeklyBox) : nullptr)
        add(describeRight(*right));
    if (const auto frame = findFrame(*row)) add(*frame);
    // The line's name is the row's own text if it has one, else that of the icon.
    if (const auto* icon = CClientGlobalConfig::singleton().getUICommonIcon(row->Value.first))
        add(
            {icon->Icon, tr(row->ValueText.empty() ? icon->tid : row->ValueText),
             getFormatCount(row->Value.second)});
    follow(*this, [this] { updateBought(); });
}

void ChampionshipPackageCell::updateBought()
{
    const bool isBought = season().isBought(m_package);
    const int packType = CGiftPackManager::singleton().getPackageTypeIDBySmallID(m_package);
    showPackPrice(ui, packType, m_package);
    ui.show("m_pPanelBought", isBought);
    ui.show("m_pButtonCost", !isBought);
    // Any pack that has opened the further rewards bars the others too, not only the one bought.
    if (!season().isActive() || season().isAdvanceRewardEnable())
        ui.allow("m_pButtonCost", false); // one is enough
}

void ChampionshipPackageUI::bindController()
{
    ui.localise("Text_Info");
    const auto packs = Championship_packageXml::singleton().getDataArr();
    const char* const places[] = {"m_pPanelBottom", "m_pPanelTop"};
    // The first pack goes to the bottom and the second to the top; a third would find no place.
    for (size_t i = 0; i < std::min(packs.size(), std::size(places)); ++i)
        if (Node* place = ui.find(Name<>(places[i])))
            if (auto cell = makeCell<ChampionshipPackageCell>(packs[i]->ID)) place->addChild(cell);
}
