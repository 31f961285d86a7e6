#include "UI/Wife/WifeDateEndUI.h"

#include "Logic/EffectSum.h"
#include "Logic/Wife/WifeDataManager.h"
#include "UI/Foundation/Growth/EffectLineCell.h"

void WifeDateEndCell::show(const Wife_resultXml::Cell& ending, bool isReached)
{
    ui.show("m_pImageHeart_bright", isReached);
    ui.text("m_pTextTitle", ending.Result_name);
    if (!isReached)
        ui.text("m_pTextDes", "wife_date_end_no_get");
    else if (!ending.Result_Desc.empty())
        ui.text("m_pTextDes", ending.Result_Desc[0]);
    else
        ui.plain("m_pTextDes", "");
}

void WifeDateEndUI::initData(const SDateEndings& of)
{
    const auto& wives = WifeDataManager::singleton();
    m_endings.clear();
    for (const auto* ending : Wife_resultXml::singleton().getDataArr())
        if (wives.dateOfEnding(ending->Result) == of.date)
            m_endings.add<WifeDateEndCell>(*ending, wives.isGetDateEndByID(of.wife, ending->Result));
}

void WifeDateGoodEndNewUI::bindController()
{
    ui.localise("m_pTextTitle", "m_pTextInfo", "m_pBtnGet");
    ui.click("m_pBtnGet", [this] { closeUI(); });
}

void WifeDateGoodEndNewUI::initData(const SGoodEnding& ending)
{
    EffectSum sum;
    sum.addAll(ending.buffs);
    m_buffs.fill<EffectLineCell>(sum.lines());
    fitToWidth(m_buffs);
}

void WifeDateGoodEndNewUI::onClose()
{
    if (data.closed) data.closed();
}
