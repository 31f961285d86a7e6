#include "Engine/Widgets/PictureWidget.h"

PictureWidget::PictureWidget()
{
    m_slices->setAnchorPoint({});
    m_slices->setSlicing(false);
}

bool PictureWidget::showPicture(const std::string& name)
{
    const bool found = m_slices->setPicture(name);
    if (!m_hasOwnSize) Widget::setContentSize(m_slices->getPictureSize());
    m_slices->setContentSize(getContentSize());
    return found;
}

void PictureWidget::setInsets(NineSlice::Insets insets)
{
    m_slices->setInsets(insets);
    m_slices->setSlicing(true);
}

void PictureWidget::setContentSize(Size size)
{
    m_hasOwnSize = true;
    m_slices->setContentSize(size);
    Widget::setContentSize(size);
}

void PictureWidget::draw(Renderer& renderer, const Mat4& nodeToWorld)
{
    m_slices->drawAsPart(renderer, nodeToWorld, getDisplayedColor());
}

void PictureWidget::copyProperties(const Node& model)
{
    const auto& from = static_cast<const PictureWidget&>(model);
    m_slices = static_cast<NineSlice*>(from.m_slices->clone().get());
    Widget::copyProperties(model);
    m_hasOwnSize = from.m_hasOwnSize;
}
