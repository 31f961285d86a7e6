/*
 * Runs the settings hub, whose buttons are numbered widgets: the number in a button's name is also
 * the entry that openEntry acts on. bindController binds the buttons found in the layout, decides
 * which are shown and then packs the visible ones together. initControls fills in the account
 * number and version and keeps the clock and the gift mark current.
 */
#include "UI/Setting/CSetingUI.h"

#include "App/AudioManager.h"
#include "App/CSystemEnvironment.h"
#include "App/OpenUrl.h"
#include "App/PlatformImpl.h"
#include "Base/DateTime.h"
#include "Config/Version.h"
#include "Logic/CGameLogic.h"
#include "Logic/CGlobalControl.h"
#include "Logic/PlayerUser.h"
#include "UI/Foundation/Follow.h"
#include "UI/Login/LoginServiceUI1.h"
#include "UI/Setting/CAccountUI.h"
#include "UI/Setting/CLanguageUI.h"
#include "UI/Setting/ExchangeUI.h"
#include "UI/Setting/GameSettingUI.h"
#include "UI/Setting/NotifySettingUI.h"

static constexpr int kEntries = 18, kCustomerServicePage = 3;
static constexpr char kButton[] = "m_pBtnSystem_info_%d", kLabel[] = "m_pTextSystem_info_%d";

static void openEntry(int entry)
{
    // Numbers without a case do nothing when tapped, so a new button in the layout needs a case
    // here too.
    switch (entry) {
    case 1:
        // The account screen is the one entry held back without a connection; the player gets the
        // network error instead.
        if (!PlatformImpl::singleton().isNetworkConnected()) return CGameLogic::singleton().onNetworkError();
        showUniqueDialog<CAccountUI>();
        break;
    case 2: showUniqueDialog<CLanguageUI>(); break;
    case 3: showUniqueDialog<NotifySettingUI>(); break;
    case 5: ScreenClasses::open("ChatBLockUI"); break;
    case 7: openDocument("1"); break;
    case 8: openDocument("2"); break;
    case 9:
    case 11: OpenUrl::open_urlByType(kCustomerServicePage); break;
    case 12:
        if (const auto& page = CUrlConfig::singleton().getFaceBookUrl(); !page.empty())
            OpenUrl::open_url(page);
        break;
    case 14: ScreenClasses::open("CFanActivityUI"); break;
    case 15: showUniqueDialog<ExchangeUI>(); break;
    case 16: ScreenClasses::open("FriendUI"); break;
    case 17: showUniqueDialog<GameSettingUI>(); break;
    }
}

void CSetingUI::bindController()
{
    ui.localise("m_pTextSystem_title", "m_pTextSystem_infotxt_2", "m_pTextSystem_infotxt_3");
    // The layout may leave numbers out, so labels and buttons are each looked up before use.
    for (int i = 0; i < kEntries; ++i) {
        if (ui.reader.FindController(numbered(kLabel, i))) ui.localise(numbered(kLabel, i));
        if (ui.reader.FindController(numbered(kButton, i)))
            ui.click(numbered(kButton, i), [i] { openEntry(i); });
    }
    updateAgreement();
    const auto& server = CGlobalControl::singleton();
    if (!server.getCDKeySwitch()) ui.hide(numbered(kButton, 15));
    ui.show(numbered(kButton, 11), CSystemEnvironment::singleton().isEnglishVerson());
    ui.show(numbered(kButton, 14), server.getFunSwitch());
    // Has to stay last: packing goes by visibility, which the lines above settle.
    packEntries();
}

void CSetingUI::updateAgreement()
{
    // The pairs must match openEntry, where entry 7 opens document "1" and entry 8 document "2".
    const struct {
        int entry;
        const char* key;
    } documents[] = {{7, "1"}, {8, "2"}};
    for (const auto& document : documents) {
        const std::string* title = findDocumentTitle(document.key);
        // A document without a title has its button hidden, and its place goes to the next entry.
        ui.show(numbered(kButton, document.entry), title);
        if (!title) continue;
        ui.plain(numbered(kLabel, document.entry), *title);
        ui.showLong(numbered(kLabel, document.entry));
    }
}

// For example, tag 302 marks slot 3 and is second in the order. With tags 101, 202 and 303 and the
// second button hidden, the third moves to slot 2.
void CSetingUI::packEntries()
{
    std::map<int, Node*> entries; // by their order
    std::map<int, Vec2> slots;
    // Positions are all gathered before any button moves, since the loop below overwrites them.
    // Orders must be unique, or a later button replaces an earlier one in the map.
    for (int i = 0; i < kEntries; ++i) {
        Node* button = ui.reader.FindController(numbered(kButton, i));
        if (!button) continue;
        entries[button->getTag() % 100] = button;
        slots[button->getTag() / 100] = button->getPosition();
    }
    int slot = 1;
    for (const auto& [order, button] : entries) {
        // Buttons with an order outside 1 to 16 stay where the layout puts them.
        if (order < 1 || order > 16) continue;
        button->setPosition(slots[slot]);
        // A hidden button is moved as well but doesn't use up the slot, so the next one lands on
        // the same spot.
        slot += button->isVisible();
    }
}

void CSetingUI::initControls()
{
    ui.text("m_pTextSystem_qoxid", own, GetMainPlayer()->getQoxID());
    ui.text("m_pTextSystem_infotxt_1", own, CUrlConfig::singleton().getGameInfo()->version);
    // These two marks are shown when sound or particles are off.
    ui.show("m_pimgSound", !AudioManager::singleton().IsSoundPlay());
    ui.show("m_pimgHD", !CSystemEnvironment::singleton().isOpenParticleSyetem());
    follow(*this, [this] {
        ui.text("m_pTextSystem_time", own, FormateGmDate(SSTimer::getServerTime()));
        ui.show("m_pImageGift", !GetMainPlayer()->isBind());
    });
}
