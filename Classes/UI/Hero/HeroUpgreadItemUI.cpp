#include "UI/Hero/HeroUpgreadItemUI.h"

#include "App/AudioManager.h"
#include "Base/Format.h"
#include "Config/Item.h"
#include "Logic/Bag/ItemManager.h"
#include "Logic/Hero/HeroDataManager.h"
#include "Net/Proven.h"
#include "Net/Taps.h"
#include "UI/Foundation/ProgressActions.h"
#include "UI/Foundation/Tips/CSystemTip.h"
#include "UI/Foundation/Tips/TextSysTips.h"
#include "UI/Hero/HeroDetailUI.h"
#include "UI/Hero/HeroStorageUI.h"
#include "UI/Lord/RoleFacts.h"

static int valueOf(int book)
{
    const auto* row = ItemConfig::singleton().getItemInofByID(book);
    return row ? row->Value : 0;
}

static int expOf(const ClientHeroInfo& hero, int level)
{
    return HeroConfig::singleton().getLvGrowExp(level, hero.config.growType);
}

// Books

void HeroUpgreadItemCell::show(int item)
{
    const auto* row = ItemConfig::singleton().getItemInofByID(item);
    if (!row) return;
    ui.image("m_pImgItem", row->IconFile);
    ui.image("m_pImageEffect", row->qualityBg);
    ui.text("m_pTextItem_Num", own, getFormatCount(ItemManager::singleton().getItemCount(item)));
    ui.text("m_pEffectText", own, row->Value);
}

void HeroUpgreadItemUI::bindController()
{
    ui.localise("m_pTextTitle", "m_pTextHerokills", "m_pTextEat", "m_pTextOk");
    ui.click("m_pBtnOk", [this] { onSureButtonClicked(); });
    listen(m_books.chosen, [this](const int* book) { chooseBook(book ? *book : 0, 1); });
    listen(heroes().heroesChanged, [this](const std::vector<int>& changed) {
        if (hero() && std::ranges::count(changed, data)) onHeroChanged(*hero());
    });
    listen(ItemManager::singleton().itemsChanged, [this](const auto&, const std::vector<int>&) {
        updateBooks();
    });
}

const ClientHeroInfo* HeroUpgreadItemUI::hero() const
{
    return heroes().getHeroInfoByID(data);
}

void HeroUpgreadItemUI::initData(const int&)
{
    if (!hero()) return;
    m_power = hero()->power, m_soldiers = hero()->getSoldierNumEx();
    updateHero();
    updateBooks();
}

void HeroUpgreadItemUI::updateBooks()
{
    std::vector<int> books;
    if (const auto* bag = ItemManager::singleton().getItemListByStorage(0))
        for (const auto& [id, item] : *bag)
            if (item.config->Type == kItemHeroExp && item.count > 0) books.push_back(id);
    std::ranges::stable_sort(books, std::greater(), valueOf);
    ui.show("m_pTextHerokills", books.empty());
    ui.show("m_pLayerItemuselist", !books.empty());
    const int first = books.empty() ? 0 : books[0]; // it gives most
    const int before = m_book;
    m_books.fill(std::move(books), [](int id) { return id; });
    chooseBook(m_book, m_book == before ? m_count.amount() : 1);
    if (!m_books.chosenItem()) m_books.choose(first);
}

void HeroUpgreadItemUI::chooseBook(int book, int64_t count)
{
    m_book = book;
    const int owned = ItemManager::singleton().getItemCount(book);
    ui.text("m_pTextItemcount", own, getFormatCount(owned));
    if (!hero()) return;
    const int each = std::max(1, valueOf(book));
    m_usable = std::min<int64_t>(owned, (hero()->expToHighest() + each - 1) / each);
    count = std::min(count, m_usable);
    m_isChoosing = true;
    m_count.setRange(std::min<int64_t>(1, count), owned);
    m_count.set(count);
    m_isChoosing = false;
    chooseCount(m_count.amount());
}

void HeroUpgreadItemUI::onCount(int64_t count)
{
    if (m_isChoosing) return;
    m_hasChosen = true;
    if (hero() && count > m_usable) { // he can't read them all: why not?
        const bool isLast = hero()->withExp(hero()->expToHighest()).level >= hero()->config.maxLevel;
        CSystemTip::showTid(isLast ? "heroui_cue_herolvmax" : "heroui_lvbag_case_fullcue");
        m_count.set(count = m_usable);
    }
    chooseCount(count);
}

void HeroUpgreadItemUI::chooseCount(int64_t count)
{
    if (!hero()) return;
    showPreview(hero()->withExp(count * valueOf(m_book)));
    ui.allow("m_pBtnOk", count > 0);
}

// The hero

void HeroUpgreadItemUI::updateHero()
{
    const ClientHeroInfo& now = *hero();
    m_level = now.level, m_exp = now.exp;
    m_shown = {now.level, now.exp};
    ui.show("m_pLoadingBar"); // a preview of higher levels hides it
    ui.image("m_pImgIcon", now.config.IconSmall);
    ui.image("m_pImgIconBg", now.quality().image);
    setHeroNameWithQuality(ui, "m_pTextName", "hero_detail_name", data, -1);
    ui.percent("m_pLoadingBar", now.isMaxLevel() ? 100 : now.getExpPercent());
    if (auto* bar = ui.find(Name<LoadingBar>("m_pLoadingBar_1"))) bar->stopAllActions();
    ui.percent("m_pLoadingBar_1", now.isMaxLevel() ? 100 : now.getExpPercent());
    ui.text("m_pTextLv_Now", own, now.level);
    showPreview(m_shown);
}

void HeroUpgreadItemUI::showPreview(ClientHeroInfo::Growth next)
{
    const ClientHeroInfo& now = *hero();
    const bool isHighest = next.level >= now.config.maxLevel;
    const auto& rows = HeroConfig::singleton();
    const auto powerAt = [&](int level) {
        return rows.getLvGrowPower(level, now.config.Strong, now.config.growType);
    };
    ui.text("m_pTextLv_Next", own, next.level);
    ui.show("m_pTextLv_Next", next.level > now.level);
    ui.show("m_pImgArrow", next.level > now.level);
    ui.show("m_pImgExpMax1", isHighest);
    if (isHighest)
        ui.text("m_pTextExperience", "heroui_lvcase_exp_only");
    else if (next.exp >= expOf(now, next.level) && !now.canUpgreadLevel(next.level))
        ui.text("m_pTextExperience", "hero_detail_exp_waits");
    else
        ui.text("m_pTextExperience", own, getFormatCount(next.exp), getFormatCount(expOf(now, next.level)));
    ui.text(
        "m_pTextExpNum", own, signedCount(powerAt(next.level) - powerAt(now.level)),
        signedCount(now.moreTroopsAt(next.level)));
    ui.show("m_pTextExpNum", next.level > now.level);
    runBar(m_shown, next);
    m_shown = next;
}

// Through every level between the two.
void HeroUpgreadItemUI::runBar(ClientHeroInfo::Growth from, ClientHeroInfo::Growth to)
{
    constexpr float kStepSec = 0.1f;
    constexpr int kMostSteps = 10;
    LoadingBar* bar = ui.find(Name<LoadingBar>("m_pLoadingBar_1"));
    if (!bar || (from.level == to.level && from.exp == to.exp)) return;
    const auto percentOf = [this](ClientHeroInfo::Growth at) {
        const int whole = expOf(*hero(), at.level);
        return whole > 0 ? std::min(100.f, 100.f * float(at.exp) / float(whole)) : 100.f;
    };
    const bool grows = to.level >= from.level;
    float start = percentOf(from);
    std::vector<act::Interval> steps;
    for (int step = std::min(kMostSteps, std::abs(to.level - from.level)); step > 0; --step) {
        steps.push_back(CLoadingBarProgressAction::create(start, grows ? 100 : 0, kStepSec));
        start = grows ? 0 : 100;
    }
    steps.push_back(CLoadingBarProgressAction::create(start, percentOf(to), kStepSec));
    ui.show("m_pLoadingBar", to.level == m_level); // what he has already
    bar->stopAllActions();
    bar->runAction(act::sequence(std::move(steps)));
}

void HeroUpgreadItemUI::onHeroChanged(const ClientHeroInfo& now)
{
    if (now.level == m_level && now.exp == m_exp) return;
    ui.effect("m_pNodeEffect", 1093);
    if (now.power > m_power) TextSysTips::singleton().show({"hero_upgread_power_add", now.power - m_power});
    if (now.getSoldierNumEx() > m_soldiers) // as his own page counts them
        TextSysTips::singleton().show({"hero_upgread_soldier_add", now.getSoldierNumEx() - m_soldiers});
    m_power = now.power, m_soldiers = now.getSoldierNumEx();
    updateHero();
    chooseBook(m_book, m_hasChosen ? m_count.amount() : 1);
}

void HeroUpgreadItemUI::onSureButtonClicked()
{
    constexpr int kPages = 55; // a sound
    if (!hero()) return;
    if (hero()->isMaxLevel()) return CSystemTip::showTid("hero_max");
    if (!hero()->canUpgreadLevel()) return CSystemTip::showTid("heroui_lvbag_case_fullcue");
    const auto read = [this] { heroes().reqUseExpBalls(data, {{m_book, int(m_count.amount())}}); };
    if (!m_book || m_count.amount() < 1 || !Taps::singleton().during(read)) return;
    m_hasChosen = false;
    const auto learned = [id = data] {
        const auto* reader = heroes().getHeroInfoByID(id);
        return std::pair(reader->level, reader->exp);
    };
    HeroDetailUI::tellGrowth(data, risen(learned), "hero_stories_heard");
    AudioManager::singleton().PlayEffect(kPages);
}

// Whom to read to

void HeroAddExpCell::show(int id)
{
    const auto* hero = heroes().getHeroInfoByID(id);
    if (!hero) return;
    setHeroNameWithQuality(ui, "m_pTextHeroName", "hero_card_name", id, hero->qualityLv());
    ui.image("m_pImageHero", hero->config.IconSmall);
    ui.image("m_pImgHero_photo", hero->quality().image);
    ui.text("m_pTextLevel", own, hero->level);
    ui.percent("m_pLoadingBar_1", hero->isMaxLevel() ? 100 : hero->getExpPercent());
    ui.show("m_pPanelShadow", hero->isMaxLevel() || !hero->canUpgreadLevel());
}

void HeroAddExpUI::bindController()
{
    ui.localise("m_pTextTitle", "m_pTextExplanation", "m_pTextInfo");
    listen(m_heroes.chosen, [this](const int* hero) {
        if (!hero) return;
        const int tapped = *hero;
        m_heroes.choose(0); // he may read another one
        read(tapped);
    });
    listen(heroes().heroesChanged, [this](const std::vector<int>&) { update(); });
}

void HeroAddExpUI::initData(const int&)
{
    update();
}

void HeroAddExpUI::update()
{
    const auto& own = heroes().getHeroIDSortByLevel();
    ui.show("m_pTextInfo", own.empty());
    m_heroes.fill(own, [](int id) { return id; });
}

void HeroAddExpUI::read(int id)
{
    const auto* hero = heroes().getHeroInfoByID(id);
    m_heroes.choose(0);
    if (!hero) return;
    if (hero->isMaxLevel()) return CSystemTip::showTid("heroui_cue_herolvmax");
    if (!hero->canUpgreadLevel()) return CSystemTip::showTid("heroui_lvbag_case_fullcue");
    HeroUpgreadItemUI::open(id);
}
