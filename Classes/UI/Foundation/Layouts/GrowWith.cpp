#include "UI/Foundation/Layouts/GrowWith.h"

#include "UI/Foundation/Texts/WrappedText.h"

void growWith(IBaseUIComponent& cell, const List& list)
{
    ListView* view = list.view();
    if (!view) return;
    float needed = 0;
    for (const Widget* item : view->getItems())
        needed += item->getContentSize().h + (item == view->getItems().front() ? 0 : view->getItemMargin());
    const Size size = cell.getContentSize();
    cell.setContentSize({size.w, size.h + needed - view->getContentSize().h});
    view->setTouchEnabled(false);
    view->forceLayout();
}

void growWithText(IBaseUIComponent& cell, Name<Text> name, const TextInfo& info)
{
    Text* text = cell.ui.find(name);
    if (!text) return;
    const Size room = text->getContentSize();
    const float more = std::max(0.f, showWrapped(*text, info) - room.h);
    text->setContentSize({room.w, room.h + more}); // a short one keeps its place in the room
    cell.setContentSize({cell.getContentSize().w, cell.getContentSize().h + more});
}
