/*
 * Two dialogs through which the player's own server gets another banner or another name, at a
 * price in gold. Tapping a banner cell hands its id to the open banner screen, which updates the
 * price, the button and the boxes in all rows; the name screen does the like for each event of its
 * text field. Both then ask for confirmation and send a request. Success is judged by the server's
 * entry in CUserManager showing the new value, and only then do the tip and the closing follow.
 */
#include "UI/Map/Servers/CServerMapBanner.h"

#include "Base/WordFilters.h"
#include "Config/Client.h"
#include "Config/Dominion.h"
#include "Logic/CUserManager.h"
#include "Logic/Empire/KingdomChanges.h"
#include "Logic/Map/KingdomMap.h"
#include "Net/Proven.h"
#include "UI/Foundation/Follow.h"
#include "UI/Foundation/Growth/JobView.h"
#include "UI/Foundation/Layouts/CentreRow.h"
#include "UI/Foundation/Layouts/Placeholder.h"
#include "UI/Foundation/MessageBox/CMessageBoxMgr.h"
#include "UI/Foundation/Tips/CSystemTip.h"

static const std::vector<Stu_Banner_Info_Cfg>& banners()
{
    return BannerInfoConfig::singleton().getBannerInfo();
}

static const SServerInfo* ownServer()
{
    return CUserManager::singleton().getServerInfo(GetMainPlayer()->getServerId());
}

// Also false while there is no entry for the own server, so an unknown state does not count as
// already having the banner.
static bool isPresentBanner(int banner)
{
    const SServerInfo* server = ownServer();
    return server && server->bannerId == banner;
}

static bool isPresentName(const std::string& name)
{
    const SServerInfo* server = ownServer();
    return server && server->serverName == name;
}

// Banners

void CServerMapBannerCell::show(int row)
{
    // Row and slot make one running index: row 1, slot 2 is banner 7. With seven banners, row 1
    // fills slots 0 and 1 and hides the other three; the bounds check must come before the list is
    // read.
    for (int slot = 0; slot < kBanners; ++slot) {
        const auto index = size_t(row * kBanners + slot);
        const char* name = numbered("m_pImgbanner_%d", slot + 1);
        ui.show(name, index < banners().size());
        ui.show(numbered("m_pImgBox_%d", slot + 1), index < banners().size());
        if (index >= banners().size()) continue;
        ui.image(name, banners()[index].Icon);
        // The id is captured instead of the config row, and the screen is looked up at the time of
        // the tap.
        ui.click(name, [id = banners()[index].Id] {
            if (auto* screen = CServerMapBanner::_getDialog()) screen->setBannerID(id);
        });
    }
    constexpr float kBetween = 22, kBetweenBoxes = 2;
    centreRow(
        ui, {"m_pImgbanner_1", "m_pImgbanner_2", "m_pImgbanner_3", "m_pImgbanner_4", "m_pImgbanner_5"},
        kBetween);
    centreRow(ui, {"m_pImgBox_1", "m_pImgBox_2", "m_pImgBox_3", "m_pImgBox_4", "m_pImgBox_5"}, kBetweenBoxes);
    // The tag keeps the row for choose(), so it has to be set before that is called. The boxes of
    // filled slots are still visible while the rows are centred above; choose() then hides those
    // that don't match.
    setTag(row);
    choose(0);
}

void CServerMapBannerCell::choose(int banner)
{
    for (int slot = 0; slot < kBanners; ++slot) {
        const auto index = size_t(getTag() * kBanners + slot);
        ui.show(
            numbered("m_pImgBox_%d", slot + 1), index < banners().size() && banners()[index].Id == banner);
    }
}

void CServerMapBanner::bindController()
{
    ui.localise("m_pTextInfo");
    ui.click("m_pBtnGold", [this] { onClickChangeBanner(); });
}

void CServerMapBanner::initControls()
{
    // Rounds up, so that a partly filled row counts: 11 banners give (11 + 4) / 5 = 3 rows, 10
    // give 14 / 5 = 2.
    const size_t rows =
        (banners().size() + CServerMapBannerCell::kBanners - 1) / CServerMapBannerCell::kBanners;
    m_rows.clear();
    for (size_t row = 0; row < rows; ++row)
        m_rows.add<CServerMapBannerCell>(int(row));
    setBannerID(0); // he chooses
    // Must follow setBannerID(), which sets the button by whether the banner is the present one
    // and would undo this. The button stays gray until a cell is tapped.
    ui.gray("m_pBtnGold", true);
}

void CServerMapBanner::setBannerID(int banner)
{
    m_banner = banner;
    constexpr int kFirst = 1;
    const auto* row = BannerInfoConfig::singleton().getBannerInfoCfg(banner);
    // An id without a row, such as the 0 at the start, shows the price of the first banner. Only
    // the price falls back; m_banner keeps the id as given.
    if (!row) row = BannerInfoConfig::singleton().getBannerInfoCfg(kFirst);
    follow(*this, [this, row] { showGold(ui, "m_pTextGold", row ? row->CostBanner : 0); });
    ui.gray("m_pBtnGold", isPresentBanner(banner));
    if (m_rows.view())
        for (Widget* item : m_rows.view()->getItems())
            if (auto* cell = dynamic_cast<CServerMapBannerCell*>(item)) cell->choose(banner);
}

void CServerMapBanner::onClickChangeBanner()
{
    const auto* row = BannerInfoConfig::singleton().getBannerInfoCfg(m_banner);
    // There is no fallback to the first banner here: with nothing chosen, the click ends without a
    // purchase.
    if (!row || isPresentBanner(m_banner)) return;
    CMessageBoxMgr::singleton().showConfirm(
        {.text = "serverlist_banner_money_1",
         .stands = whileOpen<CServerMapBanner>(),
         .buttonText = "item_pop_btn_01",
         .cost = row->CostBanner,
         .checkGold = true},
        [banner = m_banner] {
            // Uses the copy of the id taken when the question was asked, since m_banner may change
            // before the answer comes.
            if (requestKingdomBanner(banner))
                whenProven(
                    [banner] { return isPresentBanner(banner); },
                    [banner] {
                        CSystemTip::showTid("serverlist_banner_money_2");
                        auto* screen = _getDialog(); // he may choose another one by now
                        if (screen && screen->m_banner == banner) screen->closeUI();
                    });
        });
}

// The name

static constexpr Name<TextField> kName{"m_pTextField"};

void CServerMapChangeCountryName::bindController()
{
    ui.localise("m_pTextInfo");
    ui.click("m_pBtnGold", [this] { onClickSure(); });
    if (TextField* field = ui.input(kName))
        field->setEventFunction([this](TextField&, TextField::Event) { eventWriteWord(); });
}

void CServerMapChangeCountryName::initControls()
{
    follow(*this, [this] {
        showGold(ui, "m_pTextGold", BannerInfoConfig::singleton().getChangeCountryNameCost());
    });
    if (const SServerInfo* server = ownServer()) ui.plain("m_pTextField", server->serverName);
    // Called once by hand, so that the counter and the button are right before the first event of
    // the field.
    eventWriteWord();
}

void CServerMapChangeCountryName::eventWriteWord()
{
    const TextField* field = ui.find(kName);
    const std::string text = field ? field->getText() : "";
    const std::string filtered = CNameFilterWords::singleton().filtrateKeywords(text);
    // Written back only if the filter changed something, so ordinary typing doesn't reset the
    // field.
    if (filtered != text) ui.plain(kName, filtered);
    // Counts bytes of the filtered text, not letters. With a maximum of 20, a text of 23 bytes
    // leaves -3: the counter shows 0 and the button turns gray.
    const int left = CClientGlobalConfig::singleton().ChangeName.max - int(filtered.size());
    ui.text("m_pTextWord_Count", own, std::max(0, left));
    ui.gray("m_pBtnGold", left < 0 || isPresentName(cleanName(filtered)));
}

// Makes its own checks and does not rely on the button being gray. The minimum length is tested
// only here; both limits are themselves allowed. Each refusal shows its own tip and ends before
// the question about the gold.
void CServerMapChangeCountryName::onClickSure()
{
    const std::string name = ui.typed(kName);
    if (!CNameFilterWords::singleton().allows(name))
        return CSystemTip::showTid("setting_kingdom_name_illicit");
    const auto& limits = CClientGlobalConfig::singleton().ChangeName;
    if (int(name.size()) < limits.min || int(name.size()) > limits.max)
        return CSystemTip::showTid("guild_info_guildname_des2");
    if (isPresentName(name)) return CSystemTip::showTid("setting_name_msg_repeat");
    CMessageBoxMgr::singleton().showConfirm(
        {.text = "serverlist_cname_money_1",
         .stands = whileOpen<CServerMapChangeCountryName>(),
         .buttonText = "item_pop_btn_01",
         .cost = BannerInfoConfig::singleton().getChangeCountryNameCost(),
         .checkGold = true},
        [name] {
            if (requestKingdomName(name))
                whenProven(
                    [name] { return isPresentName(name); },
                    [name] {
                        CSystemTip::showTid("serverlist_cname_money_2");
                        auto* screen = _getDialog(); // he may write another one by now
                        if (screen && screen->ui.typed(kName) == name) screen->closeUI();
                    });
        });
}
