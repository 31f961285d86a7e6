#pragma once
#include "UI/Foundation/Controls.h"

// The label that says "New" on a tab or a page. It sparkles.
void showNewMark(Controls& ui, Name<> mark, bool isNew);
