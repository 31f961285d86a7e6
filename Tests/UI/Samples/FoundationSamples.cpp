#include "Tests/UI/Samples/Samples.h"
#include "UI/Foundation/CLoadingUI.h"
#include "UI/Foundation/Inputs/InputBoxUI.h"
#include "UI/Foundation/Menus/CFlyMenu.h"
#include "UI/Foundation/Menus/FilterUI.h"
#include "UI/Foundation/Menus/ModelPopMenu.h"
#include "UI/Foundation/MessageBox/CMessageBoxChoice.h"
#include "UI/Foundation/MessageBox/CMessageBoxChoiceEx.h"
#include "UI/Foundation/MessageBox/CMessageBoxMgr.h"
#include "UI/Foundation/MessageBox/SimpleMessageBox.h"
#include "UI/Foundation/SceneChangeUI.h"
#include "UI/Foundation/Tips/CSystemTip.h"
#include "UI/Foundation/Tips/CTipUI.h"
#include "UI/Foundation/Tips/TextSysTips.h"

namespace {

CMessageBoxChoice* askTwoButtons(const TwoButtonParam& param)
{
    auto* box = showUniqueDialog<CMessageBoxChoice>();
    box->setParam(param, {});
    return box;
}

CMessageBoxChoiceEx* askAnswers(size_t answers)
{
    auto* box = showUniqueDialog<CMessageBoxChoiceEx>();
    box->setParam(
        {.text = "ui_msg_quit", .answers = std::vector<FilledText>(answers, "ui_msg_quit_btn")}, {});
    return box;
}

Sample boxSample(const char* name, const ConfirmParam& param)
{
    return {
        name, [=] { return CMessageBoxMgr::singleton().showConfirm(param)->ui.reader.FindRoot(); },
        [] { CMessageBoxMgr::singleton().closeAll(); }};
}

const std::string kLongText =
    "The kitchen is being cleaned. It will take a while, because the soup has been there "
    "since the old king, and nobody dares to move it. Please come back later, and bring a "
    "spoon, some patience and, if you have one, a cousin who likes old soup.";

} // namespace

static const Samples s_foundation({
    boxSample("confirm", {.text = "ui_msg_quit", .stands = Stands::IsRead}),
    boxSample(
        "confirm long",
        {.text = FilledText::plain(kLongText), .stands = Stands::IsRead, .noRemindBox = true}),
    boxSample(
        "confirm price",
        {.text = "mesbox_buy_resource", .stands = Stands::IsRead, .cost = 1500, .goldPrompt = true}),
    boxSample(
        "confirm countdown",
        {.text = "ui_msg_restart", .stands = Stands::IsRead, .secondsLeft = [] { return 90; }}),
    boxSample(
        "confirm item",
        {.text = "mesbox_buy_resource", .stands = Stands::IsRead, .shopItem = 1, .itemCount = 20}),
    boxSample(
        "confirm rich",
        {.text = FilledText::plain(
             "Ask [color #a93a48][player Auntie Marrow 1002][color #503820] for [size 36]soup"),
         .stands = Stands::IsRead,
         .richText = true}),
    {"item box",
     [] {
         CMessageBoxMgr::singleton().showItem(
             {.text = "mesbox_buy_resource", .stands = Stands::IsRead, .start = 4, .maximum = 20}, {});
         return CUIDialogManager::getUIByName("messagebox")->ui.reader.FindRoot();
     },
     [] { CMessageBoxMgr::singleton().closeAll(); }},
    widgetSample(
        "ring of buttons",
        [](Node& holder) {
            ModelPopMenu::create(
                holder, ModelPopMenu::MenuType::City,
                {{.title = "item_ui_btn_use", .icon = "icons/info"},
                 {.title = "buygold_btn_no",
                  .cost = {"check_main_lv_new_num", 150},
                  .icon = "icons/hammer",
                  .costIcon = "icons/gold"},
                 {.title = "item_ui_btn_use", .icon = "icons/speed_up", .redPoint = true, .pointCount = 3},
                 {.title = "item_ui_btn_use", .icon = "icons/gift"},
                 {.title = "item_ui_btn_use", .icon = "icons/wheat"}});
        }),
    widgetSample(
        "filter menu",
        [](Node& holder) {
            holder.setContentSize({300, 64});
            FilterUI::toggle(holder, {{0, "All"}, {1, "Attack"}, {2, "Defence"}, {3, "Soup"}}, 1, {});
        }),
    widgetSample(
        "gains",
        [](Node&) {
            CTipUIManager::singleton().showTip({{"icons/wheat", {"check_main_lv_new_num", 500}}});
            CTipUIManager::singleton().showTip(
                {{"icons/wood", {"check_main_lv_new_num", 500}},
                 {"icons/gem", {"check_main_lv_new_num", 2}}});
        }),
    widgetSample(
        "floating texts",
        [](Node&) {
            TextSysTips::singleton().show({"hero_upgread_power_add", 250});
            TextSysTips::singleton().show({"hero_upgread_soldier_add", 80});
        }),
    {"box two buttons",
     [] {
         return askTwoButtons({.text = "ui_msg_quit", .stands = Stands::IsRead, .noText = "buygold_btn_no"});
     }},
    {"box price and heroes",
     [] {
         return askTwoButtons(
             {.text = "ui_msg_quit",
              .stands = Stands::IsRead,
              .noText = "buygold_btn_no",
              .cost = 1500,
              .heroes = {{1, 3, 12}, {2, 4, 15}, {3, 2, 9}}});
     }},
    {"box two answers", [] { return askAnswers(2); }},
    {"box three answers", [] { return askAnswers(3); }},
    {"box four answers", [] { return askAnswers(4); }},
    {"box with title",
     [] {
         auto* box = showUniqueDialog<SimpleMessageBox>();
         box->setParam(
             {.title = "sys_maintain_title",
              .text = FilledText::plain(kLongText),
              .cancelText = "buygold_btn_no",
              .backKeyCloses = true},
             {});
         return box;
     }},
    {"box one button",
     [] {
         return showUniqueDialog<MessageBoxOnce>(
             {.text = "ui_msg_restart", .buttonText = "ui_msg_btn_confirm"});
     }},
    {"banner", [] { return showUniqueDialog<CSystemTip>({.text = "ui_msg_restart"}); }},
    {"banner with title",
     [] {
         return showUniqueDialog<CSystemTip>(
             {.text = "ui_msg_restart", .title = "sys_maintain_title", .icon = "icons/hammer"});
     }},
    {"fly menu",
     [] {
         return showUniqueDialog<CFlyMenu>(
             {.title = "Auntie Marrow",
              .items = {
                  {"item_ui_btn_use", "icons/eye"},
                  {"buygold_btn_no", "icons/chat"},
                  {"ui_msg_btn_confirm", "icons/gift"}}});
     }},
    {"input box", [] { return showUniqueDialog<InputBoxUI>({.text = "Larkstead"}); }},
    {"loading", [] { return showUniqueDialog<CLoadingUI>(); }},
    {"scene change", [] { return showUniqueDialog<SceneChangeUI>(); }},
    {"scene change battle", [] { return showUniqueDialog<SceneChangeUI>({.map = EMapType::Battle}); }},
});
