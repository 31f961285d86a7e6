#include "UI/Foundation/Growth/NeedRow.h"

#include "Config/Client.h"
#include "Logic/PlayerUser.h"
#include "UI/Foundation/MessageBox/CMessageBoxMgr.h"

SNeed needOfResource(int resource, int64_t amount)
{
    const int64_t has = GetMainPlayer()->getResValue(resource);
    const auto* icon = CClientGlobalConfig::singleton().getUICommonIcon(resource);
    return {
        .picture = icon ? icon->Icon : "",
        .name = icon ? tr(icon->tid) : "",
        .needed = amount,
        .has = has,
        .go = [=] { CMessageBoxMgr::singleton().buyResource(resource, amount - has); },
        .canBuy = true};
}

void NeedRow::show(const SNeed& need)
{
    ui.image(m_names.picture, need.picture);
    ui.show("m_pImgFull", need.isMet());
    ui.show("m_pImgLess", !need.isMet());
    ui.show(m_names.button, !need.isMet() && need.go);
    if (need.go) ui.click(m_names.button, need.go);
    ui.show("m_pImgFree", need.isFree);
    ui.show("Image_2", !need.isFree);
    ui.plain(m_names.need, need.name);
    if (need.leftSec) return ui.countdown(m_names.have, "check_main_have_value_time", need.leftSec, {});
    const char* style = need.isMet() ? "check_main_have_value" : "check_main_have_value_red";
    ui.text(m_names.have, style, need.write(need.has), need.write(need.needed));
}
