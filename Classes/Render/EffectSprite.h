#pragma once
#include "Engine/Render/Sprite.h"

// A sprite drawn with one of the game's own shaders, whose values are its own.
class EffectSprite : public Sprite {
public:
    void initShader(const std::string& program); // an unknown one leaves it without any
};
