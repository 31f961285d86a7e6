/*
 * Lists the announcement and the rules of the coming merge and counts down the time left.
 * initControls looks up the player's merge, fills the list if the config has a row for it, and
 * fixes the end in server time; a timer then calls updateTimes each second, which closes the
 * dialog once the end has passed. Closing gives the turn back to CPopWindowManager.
 */
#include "UI/Login/MergeServerUI.h"

#include "Base/DateTime.h"
#include "Config/Xml/Server.h"
#include "Engine/Widgets/RichText.h"
#include "Logic/CMergeServerManager.h"
#include "Logic/PlayerUser.h"
#include "UI/Foundation/Texts/TextStyles.h"
#include "UI/Login/CPopWindowManager.h"

void MergeServerCell::show(const std::string& textId, const std::string& text)
{
    RichText* tip = ui.find(Name<RichText>("m_pTextTip"));
    if (!tip) return;
    // Both sizes are read before the text is set. A cell 100 high whose text grows from 60 to 90
    // becomes 130 high; shorter text leaves it as it is.
    const Size size = tip->getContentSize(), cell = getContentSize();
    applyText(*tip, *TextConfigManager::singleton().getConfig(textId), text);
    const float more = tip->getRenderedSize().h - size.h;
    if (more > 0) setContentSize({cell.w, cell.h + more});
}

void MergeServerUI::bindController()
{
    ui.localise("m_pTextTimeTip", "m_pTextOK");
    if (ListView* list = m_notices.view()) list->setArrowHint(true, {0, -33});
}

static std::string joined(const std::set<int32_t>& servers)
{
    std::string text;
    for (const int server : servers)
        text += (text.empty() ? "" : ",") + std::to_string(server);
    return text;
}

void MergeServerUI::initControls()
{
    const auto& merges = CMergeServerManager::singleton();
    const auto present = merges.isServerInMerge(GetMainPlayer()->getServerId());
    const auto* row = present ? Server_merge_timeXml::singleton().getCellByKey(present->id) : nullptr;
    if (row) {
        const auto& merge = *merges.getMergeServerInfo(present->id);
        // The text gets this twice: cut at the first space, and whole.
        const std::string first = FormateGmDate(merge.firstNoticeTime);
        m_notices.clear();
        m_notices.add<MergeServerCell>(
            row->Operation,
            tr(row->Operation, first.substr(0, first.find(' ')), joined(merge.serverIds), first,
               FormateGmDate(merge.secondNoticeTime), merge.noticeNumber));
        m_notices.add<MergeServerCell>(row->Rule, tr(row->Rule));
    }
    // Without a merge the end is now, so the dialog closes at the first tick after the server's
    // clock has moved on.
    m_endSec = SSTimer::getServerTime() + (present ? present->secondsLeft : 0);
    updateTimes();
    schedule(
        "countdown", [this](float) { updateTimes(); }, 1);
}

void MergeServerUI::updateTimes()
{
    const int64_t leftSec = m_endSec - SSTimer::getServerTime();
    if (leftSec < 0) return closeUI();
    ui.text("m_pBmfTime", "move_server_note_text_7", FormateDateTime(unsigned(leftSec)));
}

void MergeServerUI::onClose()
{
    CPopWindowManager::singleton().onCloseWindow();
}
