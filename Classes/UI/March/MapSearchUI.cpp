#include "UI/March/MapSearchUI.h"

#include "Config/Monster.h"
#include "Config/Xml/Invasion.h"
#include "Engine/Core/KeyValueStore.h"
#include "Logic/Activity/CActivityManager.h"
#include "Logic/Map/KingdomMap.h"
#include "Logic/Map/LogicAnubis.h"
#include "Logic/PlayerUser.h"
#include "Logic/Tutorial/CTutorialManager.h"
#include "UI/Foundation/IEffect.h"
#include "UI/Foundation/Layouts/Placeholder.h"
#include "UI/Foundation/Tips/CSystemTip.h"
#include "UI/Foundation/WhileThere.h"
#include "UI/Map/KingdomMapView.h"

#include <algorithm>

namespace {

enum Kind { kWood = 1, kFood, kIron, kGold, kMonsters, kInvaders, kTraining };
struct SearchTab {
    int kind, resource;    // 0: monsters
    const char *key, *aim; // key: where its level is remembered
};
constexpr SearchTab kTabs[] = {
    {kMonsters, 0, "UDEF_MonsterLv", "map_search_aims_text_1"},
    {kFood, 3, "UDEF_FoodLv", "map_search_aims_text_4"},
    {kWood, 4, "UDEF_WoodLv", "map_search_aims_text_3"},
    {kIron, 5, "UDEF_IronLv", "map_search_aims_text_5"},
    {kTraining, 6, "UDEF_TrainLv", "map_search_aims_text_6"},
    {kInvaders, 0, "UDEF_AlienLv", "map_search_aims_text_2"},
    {kGold, 1, nullptr, ""}, // only tasks lead to it
};
constexpr int kShownTabs = 6;
constexpr const char* kLastKind = "MapSearchCacheType";

const SearchTab& tabOf(int kind)
{
    const auto* found = std::ranges::find(kTabs, kind, &SearchTab::kind);
    return found == std::end(kTabs) ? kTabs[0] : *found;
}

KingdomMap::SearchKind aimOf(const SearchTab& tab)
{
    using enum KingdomMap::SearchKind;
    return tab.resource ? Resource : tab.kind == kInvaders ? Alien : Monster;
}

int highestInvader()
{
    int highest = 1;
    // Of this week; -1: what is left of the last.
    const int type = CActivityManager::GetCurrentActiveAlienType();
    for (const auto* row : InvasionXml::singleton().getDataArr())
        if (!LogicAnubis::isAnubisType(unsigned(row->ID)) && (type < 0 || row->type == type))
            highest = std::max(highest, row->lv);
    return highest;
}

int highestLevel(const SearchTab& tab)
{
    if (tab.kind == kInvaders) return highestInvader();
    if (tab.resource) return std::max(1, CResourceConfig::singleton().getResourceMaxLevel(tab.resource));
    const auto beaten = int(GetMainPlayer()->getExtraAttr(kExtraMonsterLevel));
    return std::max(1, std::min(beaten + 1, std::max(beaten, CMonsterConfig::singleton().maxMonsterLv)));
}

std::string keyOf(const char* name)
{
    return GetMainPlayer()->getKey(name);
}

} // namespace

void MapSearchUI::bindController()
{
    ui.localise("Text_2", "m_pSearchBtn");
    ui.click("m_pSearchBtn", [this] { search(); });
    for (int i = 0; i < kShownTabs; ++i) {
        ui.localise(numbered("m_pNameLab%d_norm", i + 1), numbered("m_pNameLab%d_select", i + 1));
        ui.click(numbered("m_pItemIcon%d", i + 1), [this, i] { onClickItem(kTabs[i].kind); });
    }
    if (const Node* level = ui.find(Name<>("Text_4"))) m_levelStart = level->getPosition().x;
    const auto show = [this](const CMSG_RESPONSE_MONSTER_POS& answer) {
        const SearchTab& tab = tabOf(m_kind);
        if (answer.searchKind != uint16_t(aimOf(tab)) || answer.searchSubKind != tab.resource)
            return; // he has chosen something else by now
        if (!answer.found) return CSystemTip::showTid("map_search_lv_tips");
        KingdomMapView::singleton().focusFound({float(answer.tileX), float(answer.tileY)});
        closeUI();
    };
    listen(KingdomMap::singleton().searchAnswered, whileThere(show));
}

void MapSearchUI::initControls()
{
    static constexpr const char* kInvaderPictures[] = {"manzu", "menggu", "luoma", "weijing", "xiangqi"};
    const int type = CActivityManager::GetCurrentActiveAlienType();
    if (type >= 1 && type <= int(std::size(kInvaderPictures)))
        ui.image(
            "m_pImgIcon", std::string("pmrt_new/image/yizu/b_yizu_") + kInvaderPictures[type - 1] + ".png");
    const bool isLesson = CTutorialManager::singleton().isInTutorial();
    onClickItem(isLesson ? kMonsters : KeyValueStore::singleton().getInt(keyOf(kLastKind), kMonsters));
}

void MapSearchUI::onClose()
{
    if (tabOf(m_kind).key) KeyValueStore::singleton().setInt(keyOf(kLastKind), m_kind);
}

void MapSearchUI::showHandEffect()
{
    Widget* button = ui.find(Name<Widget>("m_pSearchBtn"));
    if (!button || m_finger) return;
    m_finger = IEffect::createFromID(kEffectFinger, button);
    if (m_finger) m_finger->setPosition({button->getContentSize().w / 2, button->getContentSize().h / 2});
}

void MapSearchUI::onClickItem(int kind, int level)
{
    const SearchTab& tab = tabOf(kind);
    m_kind = tab.kind;
    const int highest = highestLevel(tab);
    const bool remembers = tab.key && !CTutorialManager::singleton().isInTutorial();
    const int remembered = remembers ? KeyValueStore::singleton().getInt(keyOf(tab.key), 1) : 1;
    for (int i = 0; i < kShownTabs; ++i) {
        const bool isChosen = kTabs[i].kind == m_kind;
        ui.show(numbered("m_pItemSeclec%dFgImg", i + 1), isChosen);
        ui.show(numbered("m_pNameLab%d_select", i + 1), isChosen);
        ui.show(numbered("m_pNameLab%d_norm", i + 1), !isChosen);
    }
    ui.text("Text_7", tab.aim);
    ui.text("m_pMaxLvLab", own, highest);
    ui.text("m_pTipLab", own, highest);
    ui.show("m_pTipLab", m_kind == kMonsters);
    m_level.setRange(1, highest);
    // Who is led to one that is still too strong begins with the strongest that he may fight: others bring him no nearer.
    m_level.set(std::clamp(level > 0 ? level : remembered, 1, highest));
    showLevel(m_level.amount());
}

void MapSearchUI::showLevel(int64_t level)
{
    ui.text("Text_4", own, level);
    Node* label = ui.find(Name<>("Text_4"));
    const Slider* slider = ui.find(Name<Slider>("m_pLvSlider"));
    if (label && slider)
        label->setPosition({m_levelStart + slider->getThumbPosition().x, label->getPosition().y});
}

void MapSearchUI::search()
{
    if (const auto finger = std::exchange(m_finger, {})) finger->removeFromParent();
    const SearchTab& tab = tabOf(m_kind);
    const int level = int(m_level.amount());
    if (tab.key) KeyValueStore::singleton().setInt(keyOf(tab.key), level);
    KingdomMap& map = KingdomMap::singleton();
    if (const MapObject* near = map.FindMapObject(aimOf(tab), level, tab.resource)) {
        KingdomMapView::singleton().focusFound(near->tiles.centre());
        return closeUI();
    }
    map.requestObjectPos(aimOf(tab), level, tab.resource);
}
