#pragma once
#include "Engine/Widgets/ImageView.h"

#include <algorithm>

// Shows a picture in its own shape, as large as the place that the layout gives it allows and in the middle of that.
inline void keepShape(ImageView* image)
{
    if (!image) return;
    const Size place = image->getContentSize(), picture = image->getPictureSize();
    if (picture.w <= 0 || picture.h <= 0) return;
    const float scale = std::min(place.w / picture.w, place.h / picture.h);
    const Size size{picture.w * scale, picture.h * scale};
    const Vec2 anchor = image->getAnchorPoint();
    image->setContentSize(size);
    image->setPosition(
        image->getPosition() +
        Vec2{(0.5f - anchor.x) * (place.w - size.w), (0.5f - anchor.y) * (place.h - size.h)});
}

// Lets a picture that stands on the ground of a screen reach its top, however long the phone is.
inline void reachTop(ImageView* image, float screenHeight)
{
    if (image)
        image->setScale(std::max(1.f, (screenHeight - image->getPosition().y) / image->getContentSize().h));
}
