#pragma once
#include "UI/Foundation/IBaseUIComponent.h"
#include "UI/Foundation/Texts/FilledText.h"

#include <array>

// Short texts that float above all screens and fade: what a new level has brought, say. They pile up from the middle of
// the screen, or from its lower quarter, the newest lowest; of each pile the last three stay.
class TextSysTips final : public Single<TextSysTips> {
public:
    enum Pile { Middle, Bottom };
    void show(const FilledText& text, Pile pile = Middle); // it may have markup
    void setPosOffset(Pile pile, Vec2 way);                // moves those that are shown

private:
    void layout(Pile pile);
    std::array<std::vector<Ref<Node>>, 2> m_shown; // the oldest first
};
