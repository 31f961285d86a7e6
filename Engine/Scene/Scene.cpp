#include "Engine/Scene/Scene.h"

#include "Engine/App/View.h"

Layer::Layer()
{
    setIgnoreAnchorForPosition(true);
    setAnchorPoint({0.5f, 0.5f});
    setContentSize(View::singleton().getDesignSize());
}
