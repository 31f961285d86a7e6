#pragma once
#include "Engine/Render/Sprite.h"
#include "Engine/Widgets/Text.h"
#include "UI/Foundation/Controls.h"

class IUniqueDialog;
struct EmojiConfigInfo;

// What many screens put on their controls: badges, grades and effects of players and rewards. Each does nothing for a null
// node.
void setRankEff(Node* node, int rank); // 1 to 3; any other takes it away
// A treasure box, 0 to 7, that stands there (0), may be opened (1), opens (2), is open (3, 4) or locked (5).
void setRewardBoxEff(Node* node, int box, int state, std::function<void()> onEnd = {});
Node* setEmojiEff(Node* node, int emoji, float scale);          // its holder
void showEmoji(ImageView* image, const EmojiConfigInfo& emoji); // its picture, or what moves in its place
void setVipNodeEff(Node* node, int vipLevel);
Node* createLineNode(Node* parent);  // an ornament from bottom to top
void setSoulSubScript(Widget* icon); // marks an item as a hero's soul
void setSoldierLevelImage(Sprite* sprite, int level);
void setLordSpine(Node* node, int portrait, float scale);
// A badge: the text with the count, or only a dot. The text's parent shows it, and hides for a count of 0.
void setBubbleUIStatus(Text* text, const std::string& textId, int count, bool onlyDot);
void showBadge(Controls& ui, Name<Text> count, int number); // the usual one
void showDot(Controls& ui, Name<Text> count, bool isDue);
// A short text beside a control of the screen, until the next touch. Below and Above lie next to the control's anchor.
enum class TipSide { Below, Above, FarBelow, Left, Right };
void addWidgetTipDlg(
    IUniqueDialog* screen, const char* control, const std::string& text, TipSide side, float gap);
