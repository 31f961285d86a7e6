#include "UI/Foundation/MessageBox/LockedFunction.h"

#include "Config/Text.h"
#include "Config/Xml/Unlock.h"
#include "Logic/Task/PlotTaskManager.h"
#include "UI/Foundation/MessageBox/CMessageBoxMgr.h"

void tellWhenItOpens(int function)
{
    const auto* row = Unlock_lvXml::singleton().getCellByKey(function);
    if (row && row->Chapter) return PlotTaskManager::singleton().tellHowToUnlock(function);
    if (row)
        CMessageBoxMgr::singleton().showConfirm(
            {.text = {"build_lock_tips", tr(row->PowerName), row->BuildLv},
             .stands = Stands::IsRead,
             .buttonText = "item_pop_btn_01"});
}
