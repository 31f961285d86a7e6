#include "UI/Map/Favorite/CFavoriteUI.h"

#include "Base/WordFilters.h"
#include "Logic/Chat/ChatFunction.h"
#include "Net/Proven.h"
#include "UI/Foundation/Layouts/Placeholder.h"
#include "UI/Foundation/MessageBox/CMessageBoxMgr.h"
#include "UI/Foundation/ScreenOpeners.h"
#include "UI/Foundation/Tips/CSystemTip.h"
#include "UI/Foundation/WhileThere.h"
#include "UI/Map/MapWays.h"
#include "UI/Map/SharePlace.h"

static CFavoriteManager& favorites()
{
    return CFavoriteManager::singleton();
}

template <class Screen> // which closes
static void shareInstead(const std::string& line)
{
    if (auto* screen = Screen::_getDialog()) screen->closeUI();
    sharePlace(line);
}

// The list

void CFavoriteCellUI::show(const FavoriteData& f)
{
    const char* icons[] = {"m_pimglist_1", "m_pimglist_3", "m_pimglist_2"}; // sign, friend, enemy
    for (uint32_t type = 0; type < std::size(icons); ++type)
        ui.show(icons[type], f.type == type);
    ui.plain("m_pTextFavorite_list_1", f.name.empty() ? tr("favorite_nameless") : f.name);
    ui.text("m_pTextFavorite_list_2", own, int(f.serverId));
    ui.text("m_pTextFavorite_list_3", own, int(f.x), int(f.y));
    ui.click("Panel_2", [f] { goToPlace({int(f.serverId), f.x, f.y}, Arrival::Taps); });
    ui.click("m_pimgFavorite_1", [f] {
        shareInstead<CFavoriteUI>(createFavoriteShare(f.x, f.y, int(f.serverId)));
    });
    ui.click("m_pimgFavorite_2", [f] {
        CMessageBoxMgr::singleton().showConfirm(
            {.text = "msg_favorite_delete", .stands = Stands::Lasts, .buttonText = "item_pop_btn_01"},
            [f] { favorites().sendMsgToDelFavoriteInfo(f.serverId, f.x, f.y); });
    });
}

void CFavoriteUI::bindController()
{
    ui.localise(
        "m_pTextFavoritetitle", "m_pTextTip", "Text_BtnFavorite_1", "Text_BtnFavorite_2",
        "Text_BtnFavorite_3", "Text_BtnFavorite_4");
    listen(favorites().changed, [this] { refresh(); });
}

void CFavoriteUI::initControls()
{
    const eFavoriteType type = favorites().getFavoriteType();
    m_tabs.choose(type == kFavoriteAll ? 0 : type + 1);
}

void CFavoriteUI::refresh()
{
    const int tab = m_tabs.current();
    const auto type = tab > 0 ? eFavoriteType(tab - 1) : kFavoriteAll;
    const auto places = favorites().getFavoriteInfo(type);
    if (type != kFavoriteAll || !places.empty()) favorites().setFavoriteType(type);
    m_places.fill<CFavoriteCellUI>(places);
    ui.show("m_pTextTip", places.empty());
}

// One place

static constexpr const char* kTypes[] = {
    "m_pBtnFavorite_addtype_1", "m_pBtnFavorite_addtype_2", "m_pBtnFavorite_addtype_3"};

void CFavoriteRefreshUI::bindController()
{
    ui.localise(
        "m_pTextFavorite_postitle", "m_pTextFavorite_addtype_1", "m_pTextFavorite_addtype_2",
        "m_pTextFavorite_addtype_3", "m_pBtnFavorite_pos");
    for (const auto type : {kFavoriteSign, kFavoriteFriend, kFavoriteEnemy})
        ui.click(kTypes[type], [this, type] { choose(type); });
    ui.click("m_pBtnFavorite_pos", [this] { onClickSure(); });
    ui.localise("m_pBtnFavorite_share");
    ui.click("m_pBtnFavorite_share", [this] {
        const std::string place = createFavoriteShare(data.x, data.y, data.serverId);
        shareInstead<CFavoriteRefreshUI>(std::string(data.share.empty() ? place : data.share));
    });
    if (TextField* field = ui.input("m_pTextFavorite_rename"))
        field->setEventFunction([this](TextField&, TextField::Event) { showRoom(); });
}

void CFavoriteRefreshUI::initData(const FavoriteEditParam& place)
{
    favorites().learn(); // it may be noted already
    ui.text("m_pTextFavorite_pos_2", own, place.x, place.y);
    ui.plain("m_pTextFavorite_rename", place.name);
    choose(kFavoriteSign);
    showRoom();
}

std::string CFavoriteRefreshUI::typed()
{
    return CKeyWords::singleton().filtrateKeywords(ui.typed("m_pTextFavorite_rename"));
}

void CFavoriteRefreshUI::choose(eFavoriteType type)
{
    m_type = type;
    const Node* button = ui.find(Name<>(kTypes[type]));
    Node* mark = ui.find(Name<>("m_pImageChoose"));
    if (button && mark) mark->setPosition(button->getPosition());
    for (const auto each : {kFavoriteSign, kFavoriteFriend, kFavoriteEnemy}) {
        Text* label = ui.find(Name<Text>(numbered("m_pTextFavorite_addtype_%d", int(each) + 1)));
        if (!label) continue;
        TextStyle style = label->getTextStyle();
        if (!m_usualColor) m_usualColor = style.color;
        const auto* chosen = TextConfigManager::singleton().getConfig("favorite_add_type_choose");
        style.color = each == type ? chosen->color : *m_usualColor;
        label->setTextStyle(style);
    }
}

void CFavoriteRefreshUI::showRoom()
{
    const int left = int(CFavoriteManager::kNameBytes) - int(typed().size());
    ui.text("m_pTextInputNum", own, std::max(0, left));
    ui.gray("m_pBtnFavorite_pos", left < 0);
}

void CFavoriteRefreshUI::onClickSure()
{
    if (typed().size() > CFavoriteManager::kNameBytes) return CSystemTip::showTid("msg_favorite_txtfull");
    if (data.isKnown) return send();
    if (favorites().find(uint32_t(data.serverId), data.x, data.y)) {
        CMessageBoxMgr::singleton().showConfirm(
            {.text = "msg_favorite_repeat",
             .stands = whileOpen<CFavoriteRefreshUI>(),
             .buttonText = "item_pop_btn_01"},
            [] { _getDialog()->send(); });
        return;
    }
    if (favorites().getFavoriteInfo().size() < CFavoriteManager::kMost) return send();
    CSystemTip::showTid("msg_favorite_full");
    closeUI();
}

void CFavoriteRefreshUI::send()
{
    const FavoriteData place{
        .serverId = uint32_t(data.serverId),
        .x = uint16_t(data.x),
        .y = uint16_t(data.y),
        .type = uint32_t(m_type),
        .name = typed()};
    favorites().setFavoriteType(m_type);
    favorites().sendMsgToRequestUpdateFavoriteInfo(place);
    const auto isNoted = [place] {
        const auto* noted = favorites().find(place.serverId, place.x, place.y);
        return noted && noted->type == place.type && noted->name == place.name;
    };
    whenProven(isNoted, [place, written = data] {
        CSystemTip::showTid("msg_favorite_ok");
        auto* screen = _getDialog(); // he may write of another place by now, or another name
        const bool isSame = screen && screen->data.serverId == written.serverId &&
            screen->data.x == written.x && screen->data.y == written.y && screen->typed() == place.name;
        if (isSame) screen->closeUI();
    });
}

static const Opener s_favorites([](ScreenOpeners& open) {
    const auto show = [] { showUniqueDialog<CFavoriteUI>(); };
    open.listen(favorites().listCame, whileThere(show));
});
