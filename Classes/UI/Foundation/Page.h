#pragma once
#include "UI/Foundation/IBaseUIComponent.h"

// A page with a layout of its own, as large as the panel that it fills. Null: there is no such panel.
template <class Page>
Page* addPage(Controls& ui, const char* panel)
{
    Node* holder = ui.find(Name<>(panel));
    auto page = holder ? makeCell<Page>() : Ref<Page>();
    if (!page) return nullptr;
    page->setContentSize(holder->getContentSize());
    holder->addChild(page);
    return page.get();
}
