#include "UI/Store/CVipUI.h"

#include "Base/Format.h"
#include "Config/Buff.h"
#include "Config/Global.h"
#include "Config/Item.h"
#include "Config/Shop.h"
#include "Config/VipLevels.h"
#include "Engine/Text/TextStyle.h"
#include "Logic/PlayerUser.h"
#include "Logic/Store/CGiftPackManager.h"
#include "Logic/Store/CItemShopManager.h"
#include "Logic/Store/COnlineRewardsVipManager.h"
#include "Logic/Task/TaskDataManager.h"
#include "UI/Foundation/Events/ActivityMarkBoxPreviewUI.h"
#include "UI/Foundation/Follow.h"
#include "UI/Foundation/IEffect.h"
#include "UI/Foundation/Items/BatchUse.h"
#include "UI/Foundation/Layouts/BarBelow.h"
#include "UI/Foundation/Layouts/PlayerNodes.h"
#include "UI/Foundation/Notices/News.h"
#include "UI/Foundation/ScreenOpeners.h"
#include "UI/League/LeagueTexts.h"
#include "UI/Login/CPopWindowManager.h"
#include "UI/Store/CGiftPackDetailPage.h"
#include "UI/Store/CGiftPackUIPage.h"
#include "UI/Store/CIndependentShopListUI.h"

static int vipLevel()
{
    return int(GetMainPlayer()->getValue(kAttrVipLevel));
}

static int highestLevel()
{
    return CVipCfg::singleton().getCfgSize();
}

void showVipLevel(Controls& ui, int64_t more)
{
    const auto [level, points, needed] = vipLevelWith(more);
    const bool isHighest = level >= highestLevel();
    ui.text("m_pBMLevel", "hero_plain_value", level);
    ui.show("m_pImgVip_Max", isHighest);
    ui.show("m_pTextNum", !isHighest);
    ui.text("m_pTextNum", "vip_points", getFormatCount(points), getFormatCount(needed));
    ui.percent("m_pLoadingBar", points, needed);
    ui.show("m_pBtnVipBuy", !isHighest);
}

// What a level grants

static bool isSameKind(const Buff_Effect_Data& one, const Buff_Effect_Data& other)
{
    return std::tuple(one.Type, one.Target, one.Range) == std::tuple(other.Type, other.Target, other.Range) &&
        one.Limit == other.Limit;
}

enum class Gain { None, More, New };
static Gain compare(const Buff_Effect_Data& buff, int level)
{
    if (!CVipCfg::singleton().getVipCfgInfo(level)) return Gain::More;
    for (const int id : VipLevels::getShownBuffs(level)) {
        const auto* own = CBuffEffect::singleton().getBuffEffectData(id);
        if (own && isSameKind(*own, buff)) return own->ValueShow < buff.ValueShow ? Gain::More : Gain::None;
    }
    return Gain::New;
}

static std::string valueOf(const Buff_Effect_Data& buff)
{
    if (buff.Type != kEffectFreeBuildingTime) return buff.getExactValueString();
    const int everybodys = CGlobalConfig::singleton().getBuildingFreeTimeWithoutEffect(); // it comes on top
    return tr("buff_value_minute", (everybodys + buff.ValueShow) / 60);
}

void CVipBuff::show(int id, int row)
{
    const auto* buff = CBuffEffect::singleton().getBuffEffectData(id);
    if (!buff) return;
    const Gain gain = compare(*buff, vipLevel());
    ui.show("m_pImageBg", row % 2 == 0);
    ui.text(
        "m_pTextOne", gain == Gain::New ? "vip_status_info_new" : "vip_status_info", tr(buff->getNameTid()));
    ui.showLong("m_pTextOne");
    ui.show("TextNum_One", buff->ValueShow > 0);
    ui.plain("TextNum_One", valueOf(*buff));
    ui.localise("Text_New");
    ui.show("m_pImageNew", gain == Gain::New);
    const bool isMore = gain != Gain::None && buff->ValueShow > 0;
    ui.show("m_pImgUp_One", isMore);
    if (Node* sign = isMore ? ui.find(Name<>("m_pImgUp_One")) : nullptr) {
        constexpr int kGain = 8105;
        if (auto* effect = IEffect::createFromID(kGain, sign)) {
            constexpr float kInItsRow = 0.55f;
            effect->setScale(kInItsRow);
            effect->setPosition({sign->getContentSize().w / 2, sign->getContentSize().h / 2});
        }
    }
    ui.image("m_pImgProps_One", buff->Icon);
}

namespace {
class VipPage final : public IBaseUIComponent { // of one level
public:
    VipPage() : IBaseUIComponent("ui/vip_page.csb") {}
    void show(int level)
    {
        if (!m_buffs.size()) m_buffs.fill<CVipBuff>(VipLevels::getShownBuffs(level));
    }

private:
    List m_buffs{ui, "m_pListView"};
};
} // namespace

// The daily box

void CVipCellBox::bindController()
{
    ui.click("m_pButtonReceive", [] { vip().requestReceiveDailyBox(); });
    ui.click("Panel_Click", [this] { onClickBox(); });
    follow(*this, [this] { refresh(); });
}

void CVipCellBox::refresh()
{
    static constexpr Name<> kBox{"m_pNodeBox"};
    enum { kReady = 1, kTaken = 3 };
    const bool canTake = COnlineRewardsVipManager::isDailyBoxCanReceive();
    setRewardBoxEff(ui.find(kBox), 0, canTake ? kReady : kTaken);
    ui.text("m_pTextTitle", "vip_daily_gift_1", vipLevel());
    ui.show("m_pButtonReceive", canTake);
    ui.localise("m_pButtonReceive");
    ui.show("m_pTextButton", !canTake);
    if (!canTake)
        ui.countdown(
            "m_pTextButton", "vip_daily_package_cd", TaskDataManager::singleton().getDailyLeft(), {});
}

void CVipCellBox::onClickBox() const
{
    if (!CVipCfg::singleton().getVipCfgInfo(vipLevel())) return; // it brings nothing
    const bool canTake = COnlineRewardsVipManager::isDailyBoxCanReceive();
    ActivityMarkBoxPreviewUI::open(SMarkBox{
        .step =
            {.state = canTake ? RewardStep::Ready : RewardStep::Taken,
             .mark = vipLevel(),
             .rewards = VipLevels::getDailyRewards(vipLevel())},
        .reached = vipLevel(),
        .take = [] { vip().requestReceiveDailyBox(); },
        .name = {"vip_daily_gift_1", vipLevel()}});
}

// The pack of a level

static std::vector<int> vipPacks() // by their levels
{
    constexpr int kVipPage = 16;
    std::vector<unsigned> ids;
    CGiftPackConfig::singleton().getPackagesIDByPageID(kVipPage, ids);
    return {ids.begin(), ids.end()};
}

static int packOf(int level) // of two the later one counts
{
    int found = 0;
    for (const int pack : vipPacks())
        if (CGiftPackConfig::singleton().getInfo(unsigned(pack))->Vip_lv == level) found = pack;
    return found;
}

static std::string pictureOf(const GiftPackConfigInfo& pack) // of what it brings first
{
    const auto* gift = giftOf(pack.Type);
    const auto* good = gift ? CItemShopConfig::singleton().getItemShopCfgInfoByID(gift->shopId) : nullptr;
    const auto* item = good ? ItemConfig::singleton().getItemInofByID(good->valueType) : nullptr;
    return item ? item->IconFile : pack.Icon;
}

void CVipCellPackage::bindController()
{
    ui.localise("Text_Bought");
    listen(CGiftPackManager::singleton().changed, [this] { refresh(m_level); });
}

void CVipCellPackage::refresh(int level)
{
    m_level = level;
    const int pack = packOf(level);
    const auto* row = CGiftPackConfig::singleton().getInfo(unsigned(pack));
    ui.text("m_pTextTitle", "vip_package_title", level);
    ui.show("m_pTextNone", !row);
    ui.show("m_pImageItem", row);
    if (row) ui.image("m_pImageItem", pictureOf(*row));
    const auto& packs = CGiftPackManager::singleton();
    const bool isForSale = packs.isOnSale(pack);
    ui.show("m_pPanelBought", row && !isForSale);
    ui.show("m_pButtonCost", isForSale);
    showPackPrice(ui, pack);
    ui.allow("m_pButtonCost", true); // it only shows the pack
    ui.gray("m_pButtonCost", isForSale && !packs.isUnlock(pack));
    const auto showPacks = [pack] {
        if (pack) CGiftPackPopPageViewUI::open({.packIds = vipPacks(), .first = pack, .showAll = true});
    };
    ui.click("m_pButtonCost", showPacks);
    ui.click("Panel_Click", showPacks);
}

// The screen

void CVipUI::bindController()
{
    ui.localise("m_pTextTitle", "m_pTextVipBuy");
    ui.click("m_pBtnVipBuy", [] { CIndependentShopListUI::open({kShopVip}); });
    ui.click("m_pButtonLeft", [this] { turn(-1); });
    ui.click("m_pButtonRight", [this] { turn(1); });
    join(CUserManager::singleton(), this);
    listen(CItemShopManager::singleton().goodsChanged, [this] { showDays(); });
}

void CVipUI::showDays()
{
    const auto& login = CItemShopManager::singleton().getVipEveryDayLoginInfo();
    ui.text("m_pTextVip_Explanation", own, login.days);
    ui.text("m_pTextVip", own, getFormatCount(login.nextPoints));
    ui.show("m_pTextVip", login.nextPoints);
}

void CVipUI::initControls()
{
    showHead(ui, "m_pPlayers", int(GetMainPlayer()->getValue(kAttrPortrait)));
    showDays();
    const bool hasGifts = COnlineRewardsVipManager::isShowVipGiftPack();
    static constexpr Name<> kBox{"m_pPanelBox"}, kPack{"m_pPanelPackage"};
    Node *box = ui.find(kBox), *pack = ui.find(kPack);
    if (hasGifts && box)
        if (auto cell = makeCell<CVipCellBox>()) box->addChild(cell);
    if (hasGifts && pack && (m_pack = makeCell<CVipCellPackage>())) pack->addChild(m_pack);
    if (PageView* view = pages()) view->setPageFunction([this](PageView&) { onPageChanged(); });
    showBarBelow(ui, "m_pPageView", "m_pPanelGift", hasGifts);
    onMainPlayerAttrChange(kAttrVipLevel);
}

void CVipUI::onMainPlayerAttrChange(int attribute)
{
    if (attribute != kAttrVipLevel && attribute != kAttrVipPoints && attribute != kAttrAll) return;
    showVipLevel(ui);
    const int before = std::exchange(m_level, vipLevel());
    if (before == m_level) return;
    playLevelEffect(before < 0 ? Level::Known : Level::New);
    PageView* view = pages();
    if (!view) return;
    view->removeAllPages(); // their lines compare with his own level
    for (int i = 0; i < highestLevel(); ++i)
        if (auto page = makeCell<VipPage>()) view->addPage(page);
    const int next = std::min(vipLevel() + 1, highestLevel());
    view->jumpToPage(next - 1);
    onPageChanged();
}

void CVipUI::playLevelEffect(Level level)
{
    constexpr int kOfLevel = 8008;
    Node* holder = ui.find(Name<>("m_pNodeEffect"));
    if (!holder) return;
    holder->removeAllChildren();
    if (level == Level::New)
        IEffect::createFromID(kOfLevel, holder, "VIP0", [this] { playLevelEffect(Level::Known); });
    else
        IEffect::adorn(kOfLevel, holder);
}

int CVipUI::shownLevel()
{
    const int page = pages() ? pages()->getCurrentPage() : 0;
    return page + 1;
}

void CVipUI::turn(int by)
{
    if (PageView* view = pages()) view->scrollToPage(view->getCurrentPage() + by);
}

void CVipUI::onPageChanged()
{
    PageView* view = pages();
    if (!view || view->getPages().empty()) return;
    const int level = shownLevel(), page = view->getCurrentPage();
    if (auto* shown = dynamic_cast<VipPage*>(view->getPage(size_t(page)))) shown->show(level);
    ui.text("m_pTextLevel", level == vipLevel() ? "vip_level_now" : "vip_level_brings", level);
    ui.show("m_pButtonLeft", page > 0);
    ui.show("m_pButtonRight", page + 1 < highestLevel());
    if (m_pack) m_pack->refresh(level);
}

// A new level

// What the first level from `to` on brings that has more than `from`; null: none has.
static const Buff_Effect_Data* nextGain(int from, int to, int& level)
{
    const auto before = VipLevels::getBuffs(from);
    for (level = to; level <= highestLevel(); ++level) {
        const auto buffs = VipLevels::getBuffs(level);
        if (buffs.size() <= before.size()) continue;
        const Buff_Effect_Data* last = nullptr;
        for (const int id : buffs) {
            const auto* buff = CBuffEffect::singleton().getBuffEffectData(id);
            if (!buff) continue;
            last = buff;
            const auto isKnown = [&](int own) {
                const auto* known = CBuffEffect::singleton().getBuffEffectData(own);
                return known && isSameKind(*known, *buff);
            };
            if (std::ranges::none_of(before, isKnown)) return buff;
        }
        return last;
    }
    return nullptr;
}

void VipLevelUpUI::bindController()
{
    ui.localise("m_pTextContent", "m_pTextTip", "m_pTextConfirm");
    ui.click("m_pBtnConfirm", [this] { closeUI(); });
}

void VipLevelUpUI::initData(const SVipLevels& levels)
{
    const int to = levels.to ? levels.to : vipLevel(), from = levels.from ? levels.from : to - 1;
    int level = 0;
    const auto* gain = nextGain(from, to, level);
    ui.text("m_pTxtVipFrom", "vip_level_up_level_num_orginal", from);
    ui.text("m_pTxtVipTo", "vip_level_up_level_num", to);
    ui.text("m_pBMLevel", "hero_plain_value", to);
    ui.show("Panel_NewBuff", gain);
    ui.show("m_pTextDes", gain);
    if (!gain) return;
    ui.text("m_pTextDes", level == to ? "vip_level_up_subtitle1" : "vip_level_up_subtitle2", level);
    ui.text("m_pTextBuff", "vip_level_up_buff", tr(gain->getNameTid()), valueOf(*gain));
    ui.image("m_pImgProps_One", gain->Icon);
}

void VipLevelUpUI::onClose()
{
    CPopWindowManager::singleton().onCloseWindow(); // it may have greeted the player
}

void VipLoginUI::bindController()
{
    const auto& login = CItemShopManager::singleton().getVipEveryDayLoginInfo();
    ui.localise("m_pTextTitle", "m_pTextCount", "m_pTextCount_Next", "m_pTextDay", "m_pTextConfirm");
    ui.text("m_pBMLevel", "hero_plain_value", vipLevel());
    ui.text("m_pTextDay_value", own, login.days);
    ui.text("m_pTextCount_value", own, getFormatCount(login.points));
    ui.text("m_pTextCount_Next_value", own, getFormatCount(login.nextPoints));
    ui.click("m_pBtnConfirm", [this] { closeUI(); });
}

void VipLoginUI::onClose()
{
    CPopWindowManager::singleton().onCloseWindow();
}

static const Opener s_vip([](ScreenOpeners& open) {
    auto& shop = CItemShopManager::singleton();
    open.listen(CUserManager::singleton().vipLevelChanged, [](int from, int to) {
        if (to <= from) return;
        const auto tell = [=] { return showUniqueDialog<VipLevelUpUI>({from, to}); };
        if (CGameLogic::singleton().isGameState()) return tellNews(News::VipLevel, tell);
        CPopWindowManager::singleton().regObserver(kPopVipLevelUp, tell); // the day's points brought it
    });
    open.listen(shop.vipPointsCame, [&shop] {
        if (vipLevel() >= highestLevel()) return;
        auto& windows = CPopWindowManager::singleton();
        constexpr int kWholeLogin = 0;
        const bool isPlaying = CGameLogic::singleton().isGameState(); // the day began meanwhile
        const auto greet = [] { return showUniqueDialog<VipLoginUI>(); };
        if (isPlaying || CGameLogic::singleton().getLoginType() == kWholeLogin)
            windows.regObserver(kPopVipLogin, greet);
        if (isPlaying) return; // a new level has been told
        const bool isNewLevel =
            GetMainPlayer()->getValue(kAttrVipPoints) < shop.getVipEveryDayLoginInfo().points;
        if (isNewLevel && !windows.isQueued(kPopVipLevelUp)) // which knows the level before
            windows.regObserver(kPopVipLevelUp, [] { VipLevelUpUI::open({}); });
    });
});
