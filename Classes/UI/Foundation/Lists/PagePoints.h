#pragma once
#include "UI/Foundation/IBaseUIComponent.h"

// A point in "m_pPanelPoints" for each of the pages, copied from "m_pCellPoint", that of the open one larger.
void showPagePoints(Controls& ui, int open, int pages);
