/*
 * Shows one picture through a nine-slice part and swaps it as the widget is pressed, released or
 * disabled. showPicture() decides about slicing and size, while onPressChanged() exchanges just
 * the picture and its colour, so the size stays the same in every state. Until a size is set from
 * outside, the widget takes that of the picture.
 */
#include "Engine/Widgets/PictureWidget.h"

#include "Engine/Layout/PictureIndex.h"
#include "Engine/Render/ProgramState.h"

PictureWidget::PictureWidget()
{
    m_slices->setAnchorPoint({});
    m_slices->setSlicing(false);
}

bool stretchAsFrame(NineSlice& slices, const std::string& picture)
{
    const auto* insets = PictureIndex::singleton().getInsets(picture);
    // For a picture without an entry the old insets stay as they are.
    if (insets) slices.setInsets({insets->left, insets->top, insets->right, insets->bottom});
    return insets;
}

bool PictureWidget::showPicture(const std::string& name)
{
    const bool found = m_slices->setPicture(name);
    const bool wasFrame = std::exchange(m_isFrame, stretchAsFrame(*m_slices, name));
    // Slicing is left alone between two plain pictures, so what setSlicing() or setInsets() chose
    // survives. Leaving a frame switches it off.
    if (m_isFrame || wasFrame) m_slices->setSlicing(m_isFrame);
    // The override would set m_hasOwnSize, and later pictures could no longer change the size.
    if (!m_hasOwnSize) Widget::setContentSize(m_slices->getPictureSize());
    fitPicture();
    return found;
}

void PictureWidget::setStates(States states)
{
    m_states = std::move(states);
    showPicture(m_states.normal); // sets the size
    PictureWidget::onPressChanged();
}

Color PictureWidget::getStateColor() const
{
    const bool hasOwnLook = m_slices->getProgramState() != &ProgramCache::singleton().getStandard();
    // The grey applies to a disabled widget that has neither a disabled picture nor a program
    // other than the standard one.
    return isBright() || !m_states.disabled.empty() || hasOwnLook ? Color() : Color{130, 130, 130, 255};
}

void PictureWidget::onPressChanged()
{
    if (m_states.normal.empty()) return;
    const std::string& own = !isBright() ? m_states.disabled
        : isHighlighted()                ? m_states.pressed
                                         : m_states.normal;
    const std::string& picture = own.empty() ? m_states.normal : own;
    if (m_slices->getPicture() != picture) m_slices->setPicture(picture);
    m_slices->setColor(getStateColor());
}

void PictureWidget::setInsets(NineSlice::Insets insets)
{
    m_slices->setInsets(insets);
    m_slices->setSlicing(true);
}

void PictureWidget::setContentSize(Size size)
{
    m_hasOwnSize = true;
    Widget::setContentSize(size);
    fitPicture();
}

void PictureWidget::draw(Renderer& renderer, const Mat4& nodeToWorld)
{
    if (!isBright()) m_slices->setColor(getStateColor()); // its program may have changed since
    m_slices->drawAsPart(renderer, nodeToWorld, getDisplayedColor());
}

void PictureWidget::copyProperties(const Node& model)
{
    const auto& from = static_cast<const PictureWidget&>(model);
    m_states = from.m_states;
    m_slices = static_cast<NineSlice*>(from.m_slices->clone().get());
    Widget::copyProperties(model);
    // Taken after the base call, as a size set there through the override would turn the flag on.
    m_hasOwnSize = from.m_hasOwnSize;
    m_isFrame = from.m_isFrame;
    PictureWidget::onPressChanged(); // the model may be pressed
}
