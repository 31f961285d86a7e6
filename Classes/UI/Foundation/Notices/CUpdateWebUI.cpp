#include "UI/Foundation/Notices/CUpdateWebUI.h"

#include "App/OpenUrl.h"
#include "Config/Version.h"
#include "Logic/CGlobalControl.h"
#include "UI/Foundation/Notices/CWebUI.h"
#include "UI/Foundation/ScreenOpeners.h"
#include "UI/Foundation/Texts/FilledText.h"

static constexpr char kCancel[] = "m_pBtnCancel", kUpdate[] = "m_pBtnUpdate", kSocial[] = "m_pBtnFacebook";
static constexpr Name<> kBottom{"m_pPanelBottom"};

void CUpdateWebUI::bindController()
{
    ui.localise("m_pBtnClose", kCancel, kUpdate, kSocial);
    if (const Node* panel = ui.find(kBottom)) m_bottom = panel->getPosition();
    ui.click("m_pBtnClose", [this] { onButtonClose(); });
    ui.click(kCancel, [this] { onButtonContinue(); });
    ui.click(kUpdate, [this] { openPage(kUpdate, CUrlConfig::singleton().getUpdateVersonUrl()); });
    ui.click(kSocial, [this] { openPage(kSocial, CUrlConfig::singleton().getFaceBookUrl()); });
}

void CUpdateWebUI::initUI(const SLoginNotice& notice)
{
    m_notice = notice;
    showButtons();
    const bool isMaintenance = notice.kind == SLoginNotice::Maintenance;
    ui.text("m_pTextsystem_maintenance", isMaintenance ? "sys_maintain_title" : "sys_update_title");
    if (Text* label = ui.find(Name<Text>("m_pTextContent"))) {
        TextInfo info = FilledText(label->getLayoutText()).get();
        info.text = breakLines(notice.text);
        showWrapped(*label, info);
    }
    m_content.fit();
    ui.hide("m_pTextSys_maintain_time");
    lowerButtons(0);
    if (isMaintenance) showEnd();
}

void CUpdateWebUI::showButtons()
{
    const auto kind = m_notice.kind;
    const bool isUpdate = kind == SLoginNotice::UpdateOffered || kind == SLoginNotice::UpdateRequired;
    ui.show("m_pBtnClose", kind != SLoginNotice::FilesMissing);
    ui.show(kCancel, kind == SLoginNotice::UpdateOffered);
    ui.show(kUpdate, isUpdate);
    ui.show(kSocial, !isUpdate);
    std::vector<Button*> shown; // side by side
    for (const char* name : {kCancel, kUpdate, kSocial})
        if (Button* button = ui.find(Name<Button>(name)); button && button->isVisible())
            shown.push_back(button);
    for (size_t i = 0; i < shown.size(); ++i) {
        const float width = shown[i]->getParent()->getContentSize().w / float(shown.size());
        shown[i]->setPosition({width * (float(i) + 0.5f), shown[i]->getPosition().y});
    }
}

void CUpdateWebUI::lowerButtons(float by)
{
    if (Node* panel = ui.find(kBottom)) panel->setPosition(m_bottom - Vec2{0, by});
}

// The end of the maintenance

void CUpdateWebUI::showEnd()
{
    const int64_t endSec = CGlobalControl::singleton().getMaintainEndTimeInt();
    if (!endSec) return;
    const int64_t leftSec = endSec - m_notice.value;
    if (leftSec <= 0) return scheduleOnce("over", [this](float) { onSkripUpdate(); });
    lowerButtons(12); // room for the time
    ui.show("m_pTextSys_maintain_time");
    ui.countdown("m_pTextSys_maintain_time", own, leftSec, [this] { timeoverReload(); });
}

void CUpdateWebUI::timeoverReload()
{
    closeUI();
    CGameLogic::singleton().reloadGame();
}

void CUpdateWebUI::onSkripUpdate()
{
    const auto& control = CGlobalControl::singleton();
    CGameLogic& game = CGameLogic::singleton();
    closeUI();
    if (control.getBulletinShowFlag()) game.bulletinDue(game.getNoticeContent());
    if (control.getEventShowFlag()) game.eventPageDue();
    game.checkUpdate();
}

// Buttons

void CUpdateWebUI::onButtonClose()
{
    if (m_notice.kind == SLoginNotice::UpdateOffered)
        onButtonContinue();
    else
        CGameLogic::singleton().exitGame();
}

void CUpdateWebUI::onButtonContinue()
{
    const auto goOn = std::exchange(m_notice.goOn, nullptr);
    if (!goOn) return onSkripUpdate();
    closeUI();
    DelayCaller::callOnce(goOn, 1); // it may open this page again
}

void CUpdateWebUI::openPage(const char* button, const std::string& address)
{
    constexpr float kRestSec = 3; // the browser takes a moment to appear
    ui.enable(button, false);
    scheduleOnce(
        button, [this, button](float) { ui.enable(button, true); }, kRestSec);
    if (!address.empty()) OpenUrl::open_url(address);
}

static const Opener s_notices([](ScreenOpeners& open) {
    open.listen(CGameLogic::singleton().noticeDue, [](const SLoginNotice& notice) {
        showUniqueDialog<CUpdateWebUI>(notice);
    });
});
