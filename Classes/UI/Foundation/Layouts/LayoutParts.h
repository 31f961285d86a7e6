#pragma once
#include <functional>
#include <string>

class Controls;
class Node;
class SimpleCSReader;

// Controls that every layout may have and that work by their names alone, and what screens and boxes have in common.

// "full_repeat_image": its picture is repeated over the whole of its parent.
void repeatBackground(const SimpleCSReader& reader);

// "m_pBtnHelp": its title in the layout is the id of the help text that it opens, not to be seen.
void showHelpOnTap(Controls& ui);

// The topmost node that takes the back key uses the press up.
void closeByBackKey(Node& root, std::function<bool()> takesIt, std::function<void()> close);

// The number of what the back key would close now, so of what the player has opened last: a window, a box, a menu, a
// fight. 0: nothing, he sees the city or the map.
int getForemost();

// Something above the control's screen takes the taps.
bool isCovered(const Node& control, const Node* exceptBy = nullptr);

std::string nameOfLayout(const std::string& file); // "ui/march.csb": march

// Where a screen or box lies: what a window opens lies above that window, whatever their levels are.
struct ScreenInfo;
int levelAboveOthers(const ScreenInfo& info, const Node* self = nullptr);
