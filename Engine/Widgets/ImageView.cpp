/*
 * Lets an image view be cloned as its own type.
 */
#include "Engine/Widgets/ImageView.h"

Ref<Node> ImageView::createCloneInstance() const
{
    return cloneInstance(*this);
}
