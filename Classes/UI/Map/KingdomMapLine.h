#pragma once
#include "Logic/Map/KingdomMap.h"
#include "Render/TexRepeateSprite.h"

// The way that a march has still to go: arrows that run along the ground, in the colour of its relation to the player.
class KingdomMapLine final : public Node {
public:
    void show(const ModelMarchInfo& march);
    void setFlash(bool on); // while its menu is open
    bool covers(Vec2 screen) const;
    void update(float seconds) override;

private:
    ModelMarchInfo m_march;
    Vec2 m_from, m_to;
    Ref<TexRepeateSprite> m_strip;
};
