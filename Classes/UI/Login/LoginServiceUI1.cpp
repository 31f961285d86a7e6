#include "UI/Login/LoginServiceUI1.h"

#include "App/OpenUrl.h"
#include "App/PlatformImpl.h"
#include "Base/LookUp.h"
#include "Logic/CGameLogic.h"

namespace {
struct Document {
    const char* key; // of its link: key, address, title
    Name<Widget> buttonOfOne, buttonOfTwo;
    Name<TextHolder> titleOfOne, titleOfTwo;
};
const Document kDocuments[] = {
    {"1", "m_pBtnTermsService1", "m_pBtnTermsService2", "m_pTextTermsService1", "m_pTextTermsService2"},
    {"2", "m_pBtnPrivacyPolicy1", "m_pBtnPrivacyPolicy2", "m_pTextPrivacyPolicy1", "m_pTextPrivacyPolicy2"},
};
} // namespace

static const std::vector<std::string>* findLink(const Document& document)
{
    return lookUp(CGameLogic::singleton().getAgreementLinks(), document.key);
}

static void openDocument(const Document& document)
{
    if (const auto* link = findLink(document)) OpenUrl::open_url((*link)[1]);
}

void LoginServiceUI1::bindController()
{
    ui.localise("m_pTextTitle");
    ui.rich("m_pTextContent");
    ui.localise("m_pTextContent");
    for (const Document& document : kDocuments) {
        ui.text(document.titleOfOne, own);
        ui.text(document.titleOfTwo, own);
        for (const auto& button : {document.buttonOfOne, document.buttonOfTwo})
            ui.click(button, [&document] { openDocument(document); });
    }
    for (const char* button : {"m_pBtnAgree1", "m_pBtnAgree2"}) {
        ui.localise(button);
        ui.click(button, [this] { onClickBtnAgree(); });
    }
}

void LoginServiceUI1::initData(const std::vector<std::string>& texts)
{
    if (texts.size() >= 3) {
        ui.plain("m_pTextTitle", texts[0]);
        ui.plain("m_pTextContent", texts[1]);
        ui.plain("m_pBtnAgree1", texts[2]);
        ui.plain("m_pBtnAgree2", texts[2]);
    }
    bool hasAll = true;
    for (const Document& document : kDocuments) {
        const auto* link = findLink(document);
        hasAll &= link != nullptr;
        ui.show(document.buttonOfOne, link);
        if (!link) continue;
        ui.plain(document.titleOfOne, (*link)[2]);
        ui.plain(document.titleOfTwo, (*link)[2]);
    }
    ui.show("m_pPanelOne", !hasAll);
    ui.show("m_pPanelTwo", hasAll);
}

void LoginServiceUI1::onClickBtnAgree()
{
    const Ref<Node> alive(this);
    PlatformImpl::singleton().agreeAgreement();
    CGameLogic::singleton().finishQoxidToLogin();
    closeUI();
}
