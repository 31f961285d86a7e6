#include "UI/Foundation/LayoutParts.h"

#include "Engine/Render/Sprite.h"
#include "UI/Foundation/SimpleCSReader.h"

void repeatBackground(const SimpleCSReader& reader)
{
    auto* sprite = dynamic_cast<Sprite*>(reader.FindController("full_repeat_image"));
    if (!sprite || !sprite->getTexture() || !sprite->getParent()) return;
    const Size size = sprite->getParent()->getContentSize();
    sprite->getTexture()->setFilter(true);
    sprite->getTexture()->setRepeat(true, true);
    sprite->setTextureRect({0, 0, size.w, size.h});
}
