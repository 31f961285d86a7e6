#include "UI/Hero/SoulScreens.h"

#include "Base/Format.h"
#include "Config/Item.h"
#include "Config/Text.h"
#include "Logic/Hero/HeroDataManager.h"
#include "UI/Foundation/Growth/EffectLineCell.h"
#include "UI/Foundation/Items/ItemSelectedUI.h"
#include "UI/Foundation/MessageBox/CMessageBoxMgr.h"
#include "UI/Foundation/Tips/CSystemTip.h"
#include "UI/Lord/RoleFacts.h"

static CSoulManager& souls()
{
    return CSoulManager::singleton();
}

static const SoulXml::Head* kindOf(const ClientHeroSoulInfo* soul)
{
    return soul ? SoulXml::singleton().getHeadByKey(soul->soulId) : nullptr;
}

static EffectSum effectsOf(int uid)
{
    EffectSum sum;
    const auto* soul = souls().getHeroSoulInfo(uid);
    if (const auto* cell = soul ? soul->cell() : nullptr) sum.addAll(cell->BuffId);
    return sum;
}

static int powerOf(int uid)
{
    const auto* soul = souls().getHeroSoulInfo(uid);
    const auto* cell = soul ? soul->cell() : nullptr;
    return cell ? cell->Power : 0;
}

static void showSoul(Controls& ui, Name<ImageView> frame, Name<ImageView> picture, int uid)
{
    const auto* soul = souls().getHeroSoulInfo(uid);
    const auto* item = soul ? ItemConfig::singleton().getItemInofByID(soul->soulId) : nullptr;
    if (!item) return;
    ui.image(frame, item->qualityBg);
    ui.image(picture, item->IconFile);
}

void SoulCell::show(int uid)
{
    showSoul(ui, "m_pImageEffect", "m_pImgItem", uid);
    ui.localise("m_pTextSoulUseTip");
    ui.show("img_soul_used", souls().getHadUsedSoul(uid));
    if (const auto* soul = souls().getHeroSoulInfo(uid))
        ui.text("m_pTextItem_Num", "hero_level_short", soul->level);
}

// The choice

SoulChoice::SoulChoice(Controls& ui) : m_ui(ui), m_souls(ui, "m_pLayerBaglist", 5)
{
    m_souls.showDetail([this](const int& uid) {
        auto detail = ItemSelectedUI::createSelectedUI(
            m_place.worn ? ItemPanelType::SoulChange : ItemPanelType::SoulUse);
        if (detail) {
            detail->setPanelType([this] { use(); });
            detail->setItemID(uid, m_souls.column());
        }
        return Ref<Widget>(detail);
    });
}

void SoulChoice::open(const SSoulPlace& place)
{
    m_place = place;
    m_souls.fill({}, {});
    update();
}

void SoulChoice::update()
{
    const auto* hero = HeroDataManager::singleton().getHeroInfoByID(m_place.hero);
    const auto others = souls().getUseSoul(m_place.worn, hero ? hero->getArmyType() : -1);
    m_ui.show("Text_Tips", others.empty());
    std::vector<int> uids;
    if (souls().getHeroSoulInfo(m_place.worn)) uids.push_back(m_place.worn);
    for (const auto* soul : others)
        uids.push_back(soul->soulUid);
    m_souls.fill(std::move(uids), [](int uid) { return uid; });
}

bool SoulChoice::hasSameKind(const ClientHeroSoulInfo& soul) const
{
    const auto* hero = HeroDataManager::singleton().getHeroInfoByID(m_place.hero);
    const auto* kind = kindOf(&soul);
    if (!hero || !kind) return false;
    for (int slot = 0; slot < int(hero->souls.size()); ++slot) {
        const auto* other = kindOf(souls().getHeroSoulInfo(hero->souls[size_t(slot)]));
        if (slot != m_place.slot && other && other->Type == kind->Type) return true;
    }
    return false;
}

bool SoulChoice::isDone(const CMSG_HERO_SOUL_EMBED_RESULT& news)
{
    if (news.heroId != m_place.hero || news.slot != m_place.slot) return false; // late, about another place
    m_place.worn = news.soulUid;
    const int* uid = m_souls.chosenItem();
    return !uid || *uid == m_place.worn; // else he thinks of yet another one
}

void SoulChoice::use()
{
    const int* uid = m_souls.chosenItem();
    const auto* soul = uid ? souls().getHeroSoulInfo(*uid) : nullptr;
    if (!soul || *uid == m_place.worn) return m_souls.choose(0);
    if (hasSameKind(*soul)) return CSystemTip::showTid("soul_inlay_note_text_3");
    SSoulExchange exchange;
    static_cast<SSoulPlace&>(exchange) = m_place;
    exchange.chosen = *uid;
    SetHeroSoulCheckUI::open(exchange);
}

void SoulUse::bindController()
{
    ui.localise("m_pTextTitle", "m_pTextinfo", "Text_Tips");
    listen(souls().soulsChanged, [this] { m_choice.update(); });
    listen(souls().embedded, [this](const auto& news) {
        m_choice.isDone(news) ? closeUI() : m_choice.update();
    });
}

void SoulChange::bindController()
{
    ui.localise("m_pTextTitle", "m_pTextinfo", "Text_Tips", "m_pTextBtnUpgrade");
    ui.click("m_pBtnUpgrade", [this] { SoulUpgrade::open(data.worn); });
    listen(souls().soulsChanged, [this] { update(); });
    listen(souls().embedded, [this](const auto& news) {
        if (m_choice.isDone(news)) return closeUI();
        data = m_choice.place();
        update();
    });
}

void SoulChange::initData(const SSoulPlace& place)
{
    m_choice.open(place);
    update();
}

void SoulChange::update()
{
    const auto* worn = souls().getHeroSoulInfo(data.worn);
    const auto* kind = kindOf(worn);
    m_choice.update();
    if (!kind) return;
    showSoul(ui, "m_pImgQuality", "m_pImgSoul", data.worn);
    ui.text("m_pTextName", own, tr(kind->NameId), worn->level);
    m_effects.fill<EffectLineCell>(effectsOf(data.worn).lines());
    fitToWidth(m_effects);
    ui.allow("m_pBtnUpgrade", worn->level < int(kind->getDataArr().size()));
}

// What comes of it

void SetHeroSoulCheckUI::bindController()
{
    ui.localise("m_pTextTitle", "m_pText_1", "m_pText_2", "m_pTextCancel");
    ui.click("m_pBtnSoul_mosaic", [this] { changeSoul(); });
    ui.click("m_pBtnSoul_change", [this] {
        const auto* kind = kindOf(souls().getHeroSoulInfo(data.chosen));
        CMessageBoxMgr::singleton().showConfirm(
            {.text = {"soul_inlay_note_new_2", kind ? tr(kind->NameId) : ""},
             .stands = whileOpen<SetHeroSoulCheckUI>(),
             .buttonText = "item_pop_btn_01"},
            [] { _getDialog()->changeSoul(); });
    });
    ui.click("m_pBtnSoul_cancel", [this] { closeUI(); });
    listen(souls().embedded, [this](const auto& news) {
        if (souls().getHadUsedSoul(data.chosen)) return closeUI(); // he has asked twice
        if (news.heroId != data.hero || news.slot != data.slot) return;
        data.worn = news.soulUid;
        initData(data);
    });
}

void SetHeroSoulCheckUI::changeSoul()
{
    souls().reqEmbed(data.hero, data.slot, data.chosen);
    closeUI();
}

void SetHeroSoulCheckUI::initData(const SSoulExchange& exchange)
{
    const bool isExchange = souls().getHeroSoulInfo(exchange.worn);
    const auto* kind = kindOf(souls().getHeroSoulInfo(exchange.chosen));
    ui.text(
        "m_pTextInfo", isExchange ? "soul_inlay_note_new_2" : "soul_inlay_note_new_1",
        kind ? tr(kind->NameId) : "");
    auto lines = effectsOf(exchange.chosen).difference(effectsOf(exchange.worn));
    if (std::ranges::any_of(lines, &EffectSum::Line::change))
        std::erase_if(lines, [](const EffectSum::Line& line) { return !line.change; });
    const int power = powerOf(exchange.chosen) - powerOf(exchange.worn);
    if (power) lines.push_back({tr("hero_power_num"), signedCount(power), power});
    m_lines.fill<EffectLineCell>(lines);
    fitToWidth(m_lines);
    ui.show("m_pBtnSoul_mosaic", !isExchange);
    ui.show("m_pBtnSoul_change", isExchange);
}

// One grows by others

static int64_t feedOf(int uid) // what it gives
{
    const auto* soul = souls().getHeroSoulInfo(uid);
    const auto* cell = soul ? soul->cell() : nullptr;
    return cell ? int64_t(cell->Feed_EXP) * cell->EXP_Percent / 10000 : 0;
}

void SoulSelectItem::show(int uid)
{
    showSoul(ui, "m_pImageEffect", "m_pImgItem", uid);
    const auto* screen = SoulUpgrade::_getDialog();
    ui.show("panel_check", screen && screen->isChosen(uid));
    if (const auto* soul = souls().getHeroSoulInfo(uid)) ui.text("m_pTextItem_Num", own, soul->level);
}

void SoulUpgrade::bindController()
{
    ui.localise(
        "m_pTextTitle", "Text_Tips", "m_pTextBtnUpgrade", "m_pText_1", "m_pText_2", "m_pText_3", "m_pText_4");
    for (int grade = 1; grade <= 4; ++grade)
        ui.click(numbered("m_pBtn_%d", grade), [this, grade] { selectBelow(grade == 1 ? 0 : grade); });
    ui.click("m_pBtnUpgrade", [this] { upgrade(); });
    listen(m_souls.chosen, [this](const int* uid) {
        if (!uid) return;
        const int tapped = *uid;
        m_souls.choose(0);
        toggle(tapped);
    });
    listen(souls().soulsChanged, [this] { setHoldSoulInfo(); });
    listen(souls().strengthened, [this](bool) { setHoldSoulInfo(); }); // what he has chosen meanwhile stays
}

void SoulUpgrade::initData(const int&)
{
    m_chosen.clear();
    setHoldSoulInfo();
}

void SoulUpgrade::setHoldSoulInfo()
{
    const auto* soul = souls().getHeroSoulInfo(data);
    if (!soul) return closeUI(); // another one fed on it
    std::erase_if(m_chosen, [](int uid) { return !souls().bagSouls().contains(uid); });
    showSoul(ui, "m_pImgQuality", "m_pImgSoul", data);
    updatePreview();
}

bool SoulUpgrade::isFull() const // whatever else it ate would be lost
{
    const auto* kind = kindOf(souls().getHeroSoulInfo(data));
    return kind && growthBy(chosenExp()).level >= int(kind->getDataArr().size());
}

void SoulUpgrade::toggle(int uid)
{
    if (!m_chosen.erase(uid) && !isFull()) m_chosen.insert(uid);
    updatePreview();
}

void SoulUpgrade::selectBelow(int grade)
{
    m_chosen.clear();
    const auto all = souls().getUseSoul(data, -1); // the best first, which are eaten last
    for (auto soul = all.rbegin(); soul != all.rend() && !isFull(); ++soul)
        if ((*soul)->soulId % 10 < grade) m_chosen.insert((*soul)->soulUid);
    updatePreview();
}

int64_t SoulUpgrade::chosenExp() const
{
    int64_t sum = 0;
    for (const int uid : m_chosen)
        sum += feedOf(uid);
    return sum;
}

SoulUpgrade::Growth SoulUpgrade::growthBy(int64_t exp) const
{
    const auto* soul = souls().getHeroSoulInfo(data);
    const auto* kind = kindOf(soul);
    if (!kind) return {};
    Growth growth{soul->level, soul->extraValue + exp};
    while (growth.level < int(kind->getDataArr().size())) {
        const auto* row = kind->getCellByKey(growth.level);
        if (!row || growth.exp < row->EXP) break;
        growth.exp -= row->EXP, ++growth.level;
    }
    return growth;
}

void SoulUpgrade::updatePreview()
{
    const auto* soul = souls().getHeroSoulInfo(data);
    const auto* kind = kindOf(soul);
    if (!kind) return;
    std::vector<int> uids;
    for (const auto* each : souls().getUseSoul(data, -1))
        uids.push_back(each->soulUid);
    ui.show("Text_Tips", uids.empty());
    m_souls.fill(std::move(uids), [](int uid) { return uid; });

    const Growth next = growthBy(chosenExp());
    const bool isHighest = next.level >= int(kind->getDataArr().size());
    ui.text("m_pTextName", own, tr(kind->NameId), soul->level);
    ui.text("m_pTexNextLv", own, next.level);
    ui.show("panel_next_lv", next.level > soul->level);
    ui.show("m_pImgMaxLv", isHighest);
    const auto* row = kind->getCellByKey(next.level);
    ui.percent(
        "m_pLoadingBar_1", isHighest || !row ? 100 : int(next.exp), isHighest || !row ? 100 : row->EXP);
    if (isHighest || !row)
        ui.text("m_pTextExperience", "hero_detail_exp_num_max");
    else if (chosenExp() && next.level == soul->level)
        ui.text(
            "m_pTextExperience", "soul_exp_gained", getFormatCount(soul->extraValue),
            getFormatCount(chosenExp()), getFormatCount(row->EXP));
    else
        ui.text("m_pTextExperience", own, getFormatCount(next.exp), getFormatCount(row->EXP));
    EffectSum after;
    if (row) after.addAll(row->BuffId);
    m_effects.fill<EffectLineCell>(after.compare(effectsOf(data)));
    fitToWidth(m_effects);
    ui.allow("m_pBtnUpgrade", !m_chosen.empty());
}

void SoulUpgrade::upgrade()
{
    if (m_chosen.empty()) return;
    CMessageBoxMgr::singleton().showConfirm(
        {.text = {"soul_upgrade_tip", getFormatCount(chosenExp())},
         .stands =
             [soul = data] {
                 return _getDialog() && _getDialog()->data == soul && !_getDialog()->m_chosen.empty();
             },
         .buttonText = "item_pop_btn_01"},
        [this] {
            souls().reqStrengthen(data, {m_chosen.begin(), m_chosen.end()});
        });
}
