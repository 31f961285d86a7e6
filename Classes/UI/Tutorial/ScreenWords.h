#pragma once
#include "Logic/Tutorial/ScriptWords.h"

class IUniqueDialog;
class Widget;

// For the words of features: a screen by the name that scripts give it, and what can be tapped there now.
IUniqueDialog* findOpenDialog(const std::string& name); // null: it is not open
Widget* findTutorialControl(const std::string& ui, const std::string& node);
// until it is tapped; null: the player is elsewhere
StepState pointAt(const ScriptStep& step, Widget* control);
