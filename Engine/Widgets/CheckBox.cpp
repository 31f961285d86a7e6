#include "Engine/Widgets/CheckBox.h"

#include <utility>

CheckBox::CheckBox()
{
    m_mark->setAnchorPoint({});
    m_mark->setSlicing(false);
    setTouchEnabled(true);
}

void CheckBox::setPictures(const std::string& box, const std::string& mark)
{
    setStates({.normal = box});
    m_mark->setPicture(mark);
    m_mark->setContentSize(getContentSize());
}

void CheckBox::setSelected(bool selected)
{
    if (std::exchange(m_isSelected, selected) != selected) changed();
}

void CheckBox::showSelected(bool selected)
{
    setTouchEnabled(false);
    setSelected(selected);
}

void CheckBox::click()
{
    const Ref<CheckBox> alive(this);
    setSelected(!m_isSelected);
    if (const auto function = m_onSelect) function(*this, m_isSelected);
    PictureWidget::click();
}

void CheckBox::onSizeChanged()
{
    m_mark->setContentSize(getContentSize());
}

void CheckBox::draw(Renderer& renderer, const Mat4& nodeToWorld)
{
    PictureWidget::draw(renderer, nodeToWorld);
    if (!m_isSelected) return;
    m_mark->setColor(getStateColor());
    m_mark->drawAsPart(renderer, nodeToWorld, getDisplayedColor());
}

Ref<Node> CheckBox::createCloneInstance() const
{
    return cloneInstance(*this);
}

void CheckBox::copyProperties(const Node& model)
{
    const auto& from = static_cast<const CheckBox&>(model);
    m_mark = static_cast<NineSlice*>(from.m_mark->clone().get());
    m_onSelect = from.m_onSelect;
    m_isSelected = from.m_isSelected;
    PictureWidget::copyProperties(model);
}
