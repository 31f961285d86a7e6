// Packs that the game offers by itself. They wait until the player has nothing open in his city.
#include "Config/Shop.h"
#include "Logic/CGameLoad.h"
#include "Logic/CGameLogic.h"
#include "Logic/Store/CGiftPackManager.h"
#include "Logic/Store/CProductManager.h"
#include "UI/Foundation/Notices/News.h"
#include "UI/Foundation/ScreenOpeners.h"
#include "UI/Foundation/UIManager.h"
#include "UI/Login/CPopWindowManager.h"
#include "UI/Store/CGiftPackPopUI.h"
#include "UI/Store/CPackageTriggerTip.h"

namespace {
class PackOffers final : public Single<PackOffers>, public IGameReloaded, ISSTimerListener {
public:
    PackOffers()
    {
        GameReloadManager::singleton().Register(this);
        SSTimer::singleton().RegListener(this, 1000, SSTimer::Rhythm);
    }
    ~PackOffers() override { SSTimer::singleton().UnRegListener(this); }
    void OnGameReloaded() override { m_offer = 0, m_asksForCastle = m_greets = false; }
    void wait(int packType) { m_offer = packType; }
    void askForCastle() { m_asksForCastle = true; }
    void greet() // its turn has come among the windows of a login
    {
        m_greets = true;
        if (!canGreet() || !showGreeting()) CPopWindowManager::singleton().onCloseWindow(); // the next one
    }

private:
    int onTimeUp(uint64_t) override
    {
        if (CGameLogic::singleton().isInTutorial())
            m_asksForCastle = m_greets = false;
        else if ((m_offer || m_asksForCastle || canGreet()) && isFree())
            showNext();
        return 0;
    }
    static bool isFree()
    {
        const auto screens = UIManager::singleton().getOpenScreens();
        return CGameLogic::singleton().isGameState() && !isNewsWaiting() &&
            UIManager::singleton().findScreen("NewCityMapUI") &&
            std::ranges::none_of(
                   screens, [](const IUniqueDialog* screen) { return screen->isAutoClosable(); });
    }
    bool canGreet() const { return m_greets && CProductManager::singleton().isPriceInfoSuc(); }
    bool showGreeting() // false: there is none
    {
        m_greets = false;
        const int pack = CGiftPackManager::singleton().getFirstPopPackage();
        if (pack) CGiftPackPopUI::open({pack});
        return pack > 0;
    }
    void showNext()
    {
        if (canGreet() && showGreeting()) return;
        auto& packs = CGiftPackManager::singleton();
        if (const int pack = std::exchange(m_offer, 0)) {
            const auto* row = CGiftPackConfig::singleton().getInfo(unsigned(pack));
            if (row && row->Android && packs.isTriggerPackageValid(pack) && packs.getFirstGiftPack(pack))
                CPackageTriggerTip::open({row->Icon, tr(row->Tid)});
            return;
        }
        const int castle = std::exchange(m_asksForCastle, false) ? packs.getNewCastlePackage() : 0;
        if (!castle) return;
        packs.addCastleGiftPackBoughtInfo(castle);
        CGiftPackPopUI::open({castle}); // it says which level it needs
    }
    int m_offer = 0;
    bool m_asksForCastle = false;
    bool m_greets = false; // as soon as the store has told its prices
};
} // namespace

static const Opener s_offers([](ScreenOpeners& open) {
    open.listen(CGameLoad::singleton().cityDue, [] {
        if (CGameLogic::singleton().getServerSwitch("giftpackFlag"))
            CPopWindowManager::singleton().regObserver(kPopGiftPack, [] { PackOffers::singleton().greet(); });
    });
    auto& packs = CGiftPackManager::singleton();
    open.listen(packs.offerCame, [](int type) { PackOffers::singleton().wait(type); });
    open.listen(packs.changed, [] { PackOffers::singleton().askForCastle(); });
});
