/*
 * Shows the lord's experience with the items that raise it, and announces new levels in a dialog
 * of its own. The item page redraws the experience on attribute changes and offers shop goods
 * together with the points still missing. LevelWatch listens to the player's attributes as well
 * and turns a rise in level into news, merging rises that come close together into one
 * LordLevelUpUI.
 */
#include "UI/Lord/CLordExpItemUI.h"

#include "App/AudioManager.h"
#include "Base/Format.h"
#include "Config/Xml/Lord.h"
#include "Logic/Bag/ItemManager.h"
#include "Logic/CGameLogic.h"
#include "Logic/PlayerUser.h"
#include "Logic/Store/CItemShopManager.h"
#include "UI/Foundation/Figures.h"
#include "UI/Foundation/Follow.h"
#include "UI/Foundation/Items/BatchUse.h"
#include "UI/Foundation/Layouts/PlayerNodes.h"
#include "UI/Foundation/Notices/News.h"
#include "UI/Foundation/ScreenOpeners.h"
#include "UI/Lord/RoleFacts.h"
#include "UI/Store/CBuyResourceTypeCell.h"
#include "UI/Store/CGiftPackNewUI.h"

void CLordExpItemUI::bindController()
{
    ui.localise("m_pTextInfo", "m_pTextNoneItem");
    ui.click("m_pBtnGiftShop", [] { CGiftPackNewUI::open({}); });
    join(CUserManager::singleton(), this);
    follow(*this, [this] { createCellList(); });
}

void CLordExpItemUI::onMainPlayerAttrChange(int attribute)
{
    constexpr int kGlow = 1093;
    if (attribute != kAttrLordLevel && attribute != kAttrLordExp && attribute != kAttrAll) return;
    // kAttrAll is a general refresh and no gain by itself, so it redraws without the glow.
    if (attribute != kAttrAll) ui.effect("m_pEffectNode", kGlow);
    updateExpLevelData();
}

void CLordExpItemUI::updateExpLevelData(int64_t more)
{
    // The extra points are counted on top of the player's own, so the display can run ahead of
    // what he has.
    const SLevelAhead ahead = lordLevelWith(more);
    showLordExp(ui, ahead.level, ahead.points);
}

void CLordExpItemUI::createCellList()
{
    const SLevelAhead now = lordLevelWith(0);
    std::vector<SShopUse> offers;
    // With 500 needed and 320 there, 180 are missing; the floor of 0 covers points beyond the
    // need.
    for (const auto& good : CItemShopManager::singleton().getItemShopInfoToUse(kShopLordExp))
        offers.push_back({.good = good, .missing = std::max<int64_t>(0, now.needed - now.points)});
    refill<CBuyResourceTypeCell>(m_items, offers);
    ui.show("m_pTextNoneItem", !m_items.size());
}

// A new level

void LordLevelUpUI::bindController()
{
    constexpr int kFanfare = 523;
    ui.localise("m_pTextTitle", "m_pTxtTip0", "m_pTxtTip1", "m_pTxtTip2", "m_pBtnOK");
    ui.click("m_pBtnOK", [this] { closeUI(); });
    AudioManager::singleton().PlayEffect(kFanfare);
    Node* holder = ui.find(Name<>("m_pNodeLordHead"));
    if (!holder) return;
    const int figure = int(GetMainPlayer()->getValue(kAttrFigure));
    setLordSpine(holder, figure, 0.71f);
    // showLord is the fallback when the holder is still empty after setLordSpine.
    if (holder->getChildren().empty()) showLord(holder, figure, 260);
}

void LordLevelUpUI::initData(const SLordLevels& levels)
{
    // Another rise may come while the dialog is open. Keeping the lowest start makes 5 to 6,
    // followed by 6 to 8, read as 5 to 8.
    m_from = std::min(m_from, levels.from);
    const auto& rows = Lord_level_growXml::singleton();
    const auto powerAt = [&](int level) -> int64_t {
        const auto* row = rows.getCellByKey(level);
        return row ? row->Power : 0;
    };
    const auto* first = rows.getCellByIndex(0);
    ui.text("m_pTxtOldLv", "lord_level_up_msg_lord_level_original", m_from);
    ui.text("m_pTxtNewLv", "lord_level_up_msg_lord_level", levels.to);
    // The first row's Point counts for each level gained: 2 points and three levels give 6.
    ui.text(
        "m_pTxtSkill", "lord_level_up_msg_skill_point", (first ? first->Point : 0) * (levels.to - m_from));
    ui.text("m_pTxtPower", "lord_level_up_msg_power", getFormatCount(powerAt(levels.to) - powerAt(m_from)));
    ui.plain("m_pBMLevel", std::to_string(levels.to));
}

namespace {
class LevelWatch final : public Single<LevelWatch>, IUserListener, Listening {
    friend Single<LevelWatch>;
    void init() { join(CUserManager::singleton(), this); }
    using IUserListener::onMainPlayerAttrChange;
    void onMainPlayerAttrChange(int attribute, int64_t before, int64_t now, int) override
    {
        // A change from 0 is the first value arriving, not a rise.
        const bool isNew = attribute == kAttrLordLevel && before > 0 && now > before;
        if (!isNew || CGameLogic::singleton().isInTutorial()) return;
        if (LordLevelUpUI::_getDialog()) return LordLevelUpUI::open({int(before), int(now)});
        // News not told yet is still held by its lambda, so the lock succeeds and only the end is
        // moved: 5 to 6, then 6 to 7, is told once as 5 to 7. Once the lambda is gone the weak
        // pointer is empty, and the next rise makes news of its own.
        if (const auto waiting = m_waiting.lock()) return void(waiting->to = int(now));
        const auto levels = std::make_shared<SLordLevels>(SLordLevels{int(before), int(now)});
        m_waiting = levels;
        tellNews(News::LordLevel, [levels] { return showUniqueDialog<LordLevelUpUI>(*levels); });
    }
    std::weak_ptr<SLordLevels> m_waiting; // those that he will be told
};
} // namespace

static const Opener s_levels([](ScreenOpeners&) { LevelWatch::singleton(); });
