#include "UI/Chat/ChatCell_Marry.h"

#include "Logic/Child/ChildDataManager.h"
#include "Logic/PlayerUser.h"
#include "UI/Foundation/Follow.h"
#include "UI/Foundation/IUniqueDialog.h"
#include "UI/Foundation/Texts/TextStyles.h"

static constexpr auto kMoreOfIt = "ChildMarriageObjectInfoUI";

Ref<ChatCell_Global> makeChatCell(const std::string& layout)
{
    if (layout == "ui/chat_talk_9.csb" || layout == "ui/chat_talk_10.csb")
        return make<ChatCell_MarryRequest>();
    if (layout == "ui/chat_talk_11.csb" || layout == "ui/chat_talk_12.csb")
        return make<ChatCell_MarryBless>();
    return make<ChatCell_Global>();
}

static void showChild(
    Controls& ui, const MarryingChild& child, const char* icon, Name<TextHolder> name, Name<TextHolder> rank)
{
    ClientChildInfo looks;
    looks.headId = child.head;
    looks.officeLevel = child.officeLevel;
    looks.identityStatus = ChildDataManager::kSingle;
    ui.image(icon, looks.icon());
    ui.text(name, own, childCalled(child.name));
    ui.text(rank, own, looks.title() ? tr(looks.title()->Name) : "");
    if (TextHolder* label = ui.find(rank)) setTxtWhiteBackgroundQuality(*label, child.officeLevel);
}

void ChatCell_MarryRequest::show(const ChatHistory& line)
{
    ChatCell_Global::show(line);
    const MarryingChild child = readMarryingChild(parseChatFunction(line.strExtend));
    showChild(ui, child, "m_pImgChildIcon", "m_pTxtChildName", "m_pTxtChildLevel");
    ui.click("m_pPanelInfo", [child, player = line.strName, league = line.strLeagueName] {
        ScreenClasses::open(
            kMoreOfIt,
            MarryRequestInfo{
                .playerId = child.playerId,
                .childId = child.childId,
                .headId = child.head,
                .leagueName = league,
                .playerName = player,
                .childName = child.name,
                .officeLevel = child.officeLevel});
    });
    if (Widget* panel = ui.find(Name<Widget>("m_pPanelInfo")))
        panel->setTouchEnabled(!GetMainPlayer()->isSelf(child.playerId));
}

void ChatCell_MarryBless::show(const ChatHistory& line)
{
    ChatCell_Global::show(line);
    const Json::Value wedding = parseChatFunction(line.strExtend);
    const MarryingChild child = readMarryingChild(wedding);
    showChild(ui, child, "m_pImgLeftChildIcon", "m_pTxtLeftChildName", "m_pTxtLeftChildLevel");
    showChild(
        ui, readMarryingChild(wedding, true), "m_pImgRightChildIcon", "m_pTxtRightChildName",
        "m_pTxtRightChildLevel");
    ui.localise("m_pBtnBless");
    ::follow(*this, [this, id = child.childId] {
        ui.allow("m_pBtnBless", !ChildDataManager::singleton().checkClickedBless(id));
    });
    ui.click("m_pBtnBless", [child] {
        ChildDataManager::singleton().requestBlessMarry(child.playerId, child.childId);
    });
}
