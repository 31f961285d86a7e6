/*
 * Shows the terms and opens the documents they link to. bindController wires both sets of buttons,
 * one for a lone document and one for the pair; initData then fills in the texts and picks the
 * panel by whether both documents have a link. Agreeing tells the platform first, then lets
 * CGameLogic go on with the login, then closes the dialog.
 */
#include "UI/Login/LoginServiceUI1.h"

#include "App/PlatformImpl.h"
#include "Base/LookUp.h"
#include "Logic/CGameLogic.h"
#include "UI/Foundation/Notices/CWebUI.h"
#include "UI/Foundation/Texts/FilledText.h"

namespace {
struct Document {
    const char* key;
    Name<Widget> buttonOfOne, buttonOfTwo;
    Name<TextHolder> titleOfOne, titleOfTwo;
};
const Document kDocuments[] = {
    {"1", "m_pBtnTermsService1", "m_pBtnTermsService2", "m_pTextTermsService1", "m_pTextTermsService2"},
    {"2", "m_pBtnPrivacyPolicy1", "m_pBtnPrivacyPolicy2", "m_pTextPrivacyPolicy1", "m_pTextPrivacyPolicy2"},
};
} // namespace

static const std::string* findPart(const std::string& key, size_t part) // of its link: key, address, title
{
    const auto* link = lookUp(CGameLogic::singleton().getAgreementLinks(), key);
    return link ? &(*link)[part] : nullptr;
}

const std::string* findDocumentTitle(const std::string& key)
{
    return findPart(key, 2);
}

void openDocument(const std::string& key)
{
    if (const std::string* address = findPart(key, 1)) showUniqueDialog<CWebUI>({.address = *address});
}

void LoginServiceUI1::bindController()
{
    ui.localise("m_pTextTitle", "m_pTextContent");
    for (const Document& document : kDocuments) {
        ui.text(document.titleOfOne, own);
        ui.text(document.titleOfTwo, own);
        for (const auto& button : {document.buttonOfOne, document.buttonOfTwo})
            ui.click(button, [key = document.key] { openDocument(key); });
    }
    for (const char* button : {"m_pBtnAgree1", "m_pBtnAgree2"}) {
        ui.localise(button);
        ui.click(button, [this] { onClickBtnAgree(); });
    }
}

void LoginServiceUI1::initData(const std::vector<std::string>& texts)
{
    // Fewer than three texts count as none: the label's own layout text is then taken as the id to
    // translate.
    if (texts.size() >= 3) {
        ui.plain("m_pTextTitle", texts[0]);
        showText(texts[1]);
        ui.plain("m_pBtnAgree1", texts[2]);
        ui.plain("m_pBtnAgree2", texts[2]);
    } else if (const Text* label = ui.find(Name<Text>("m_pTextContent"))) {
        showText(tr(label->getLayoutText()));
    }
    bool hasAll = true;
    for (const Document& document : kDocuments) {
        const std::string* title = findDocumentTitle(document.key);
        hasAll &= title != nullptr;
        // With only document "1" linked, panel one shows its terms button alone; with both linked,
        // hasAll stays true and panel two is shown. The titles are filled in for both panels
        // either way.
        ui.show(document.buttonOfOne, title);
        if (!title) continue;
        ui.plain(document.titleOfOne, *title);
        ui.plain(document.titleOfTwo, *title);
    }
    ui.show("m_pPanelOne", !hasAll);
    ui.show("m_pPanelTwo", hasAll);
}

void LoginServiceUI1::showText(const std::string& text)
{
    Text* label = ui.find(Name<Text>("m_pTextContent"));
    if (!label) return;
    // The label's layout text doubles as the name of the style. The panel is fitted afterwards,
    // because its size depends on the wrapped text.
    showWrapped(*label, FilledText::plain(text).getIn(label->getLayoutText().c_str()));
    m_content.fit();
}

void LoginServiceUI1::onClickBtnAgree()
{
    // Keeps the dialog alive until closeUI, should the login's progress release it before.
    const Ref<Node> alive(this);
    PlatformImpl::singleton().agreeAgreement();
    CGameLogic::singleton().finishQoxidToLogin();
    closeUI();
}
