#pragma once
#include "Config/Text.h"
#include "Engine/Widgets/Button.h"
#include "Engine/Widgets/Layout.h"
#include "Engine/Widgets/TableView.h"
#include "Engine/Widgets/Text.h"

// What screens do to nodes beyond the vocabulary of `ui`. A null node is left alone.

// Without colours
enum class Reach { Self, Subtree };
void setGray(Node* node, bool gray, Reach reach = Reach::Self);
inline void SetSpriteGray(Node* picture, bool gray)
{
    setGray(picture, gray);
}
inline void SetNodeGray(Node* node, bool gray)
{
    setGray(node, gray, Reach::Subtree);
}
void SetButtonGray(Button* button, bool gray); // and it looks disabled
inline void SetButtonGrayWithoutBright(Button* button, bool gray)
{
    setGray(button, gray);
}
void CUIWalkForGray(Node* node); // the sprites that are visible below it
void CUIWalkCancelGray(Node* node);
// grey: in the colour for what is not to be had
void setTextColorWithGray(TextHolder* label, TextInfo& info, bool gray);

// In the colours of the client's own table, unless that leaves them out.
TextInfo costText(const char* textId, const TextValue& cost, bool isShort); // short: he can't pay it
TextInfo lockedText(TextInfo text, bool isLocked = true);                   // of a task

// A whole subtree
void CUIWalkForNodes(Node* node, const std::function<void(Node&)>& function); // without what is hidden
inline constexpr int kKeepsOpacity = int(0xBAADFADE); // a tag: this subtree does not fade with the rest
void applyFadeOutTraverse(Node* node, float seconds);

// Texts
float setTextAutoMultiline(Text* label, Size most); // wraps it; by how much it is too high then
// smaller until it fits; wraps: one twice as wide
void adaptTextSizeToParentNodeSize(Text* label, bool wraps);
inline void adaptTextSizeToParentNodeSize(Text* label)
{
    adaptTextSizeToParentNodeSize(label, false);
}

// Places
void reloadTableViewAndKeepPos(TableView* table); // the rows in view stay where they are
// A panel beside something in a middle at x that is so wide: left of it, or with `mirrors` right of it in languages that
// are written from the right.
void setNodeToCenterPositon(Layout* panel, float x, float width, bool mirrors, Node* background = nullptr);
void MakeTwoNodeInTheMiddle(Node* left, Node* right, float halfGap);
