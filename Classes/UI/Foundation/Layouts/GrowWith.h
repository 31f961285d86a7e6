#pragma once
#include "UI/Foundation/Lists/List.h"

// Makes the cell as high as all items of its list need. The list is nailed to the cell's upper and lower edge, and leaves
// drags to the list around the cell.
void growWith(IBaseUIComponent& cell, const List& list);
// The same for a wrapped text; what stands above it keeps its distance to the top.
void growWithText(IBaseUIComponent& cell, Name<Text> name, const TextInfo& info);
