#pragma once
#include "UI/Foundation/IBaseUIComponent.h"

// What somebody on the map says: a head with words, or a face.
class CastleBubbleUI final : public IBaseUIComponent {
public:
    using IBaseUIComponent::IBaseUIComponent;
    static Ref<CastleBubbleUI> CreateBubble(int head, int emoji, const std::string& text); // emoji 0: words

private:
    void say(int head, const std::string& text);
};
