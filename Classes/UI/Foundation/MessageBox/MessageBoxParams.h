#pragma once
#include "Base/NumberValue.h"
#include "Logic/Stands.h"
#include "UI/Foundation/Texts/FilledText.h"

// What the message boxes are asked to show, and what they answer.

enum eMessageBoxEvent {
    kBoxConfirmed = 1,
    kBoxSecond,          // the other button
    kBoxClosed,          // without an answer
    kBoxConfirmedForGood // and the player wants to be asked no more
};
using BoxFunction = std::function<void(eMessageBoxEvent event)>;

// As long as the screen that asked is open.
template <class Screen>
Stands whileOpen()
{
    return [] { return Screen::_getDialog() != nullptr; };
}

// One button, see CMessageBoxConfirm
struct ConfirmParam {
    FilledText text;
    Stands stands;
    FilledText buttonText = "ui_msg_quit_btn";
    std::vector<NumberValue64> resources = {}; // that are taken, and shown; too little leads to their shop
    int64_t cost = 0;        // shown on the button: gold, or bound gold for a shop item that asks for it
    bool checkGold = false;  // too little gold leads to the gift shop, not to an answer
    bool goldPrompt = false; // which asks first
    std::function<int64_t()> secondsLeft = {}; // a countdown below the message; somebody may shorten it
    int shopItem = 0, itemCount = 0;           // shown above the message
    std::string icon = {};                     // in place of a price
    FilledText iconText = {};
    bool backKeyCloses = true, outsideTapCloses = true; // neither: the close button ends the game
    bool richText = false;                              // the message has markup
    bool noRemindBox = false;                           // offers not to be asked again
};

// Two buttons, see CMessageBoxChoice
struct TwoButtonParam {
    struct Hero {
        int id = 0, quality = 0, level = 0;
    };
    FilledText text;
    Stands stands;
    FilledText yesText = "ui_msg_quit_btn", noText = "ui_msg_quit_btn";
    int64_t cost = 0; // in gold, on the first button
    bool checkGold = false;
    bool backKeyCloses = true; // false: answers don't close it either, and the close button ends the game
    bool richText = false;
    std::vector<Hero> heroes = {}; // their heads stand below the message
};

// Two to four answers, see CMessageBoxChoiceEx
enum eMessageBoxChoiceEvent { kChoiceClosed = 4 }; // else the number of the answer's button
struct ChoiceButonParam {
    FilledText text;
    std::vector<FilledText> answers;
    bool backKeyCloses = true; // and answers close it
    bool richText = false;
};

// How many, see CMessageBoxItem
struct ItemParam {
    FilledText text;
    Stands stands;
    FilledText buttonText = "item_ui_btn_02";
    int start = 0, maximum = 0;
};

// A title and two buttons, see SimpleMessageBox
struct SimpleButtonParam {
    FilledText title, text;
    FilledText cancelText = "ui_msg_quit_btn", confirmText = "ui_msg_quit_btn";
    bool backKeyCloses = false; // and answers close it
    bool richText = false;
};

// One button, see MessageBoxOnce
struct MessageBoxOnceParam {
    FilledText text, buttonText;
    bool outsideTapCloses = false;
    BoxFunction function = {};
};
