#include "Engine/Render/Texture.h"

#include "Engine/Scene/Node.h"

#include <algorithm>
#include <cstring>

Texture::Texture(Image image, std::string name, Source source)
    : m_image(std::move(image)),
      m_name(std::move(name)),
      m_source(std::move(source)),
      m_size(m_image.size),
      m_widthPx(m_image.width),
      m_heightPx(m_image.height)
{
    if (m_size == Size{}) m_size = {float(m_widthPx), float(m_heightPx)};
}

Texture::~Texture() = default;

void Texture::setFilter(bool smooth)
{
    m_smooth = smooth;
    Node::changed();
}

void Texture::setRepeat(bool x, bool y)
{
    m_repeatX = x, m_repeatY = y;
    Node::changed();
}

void Texture::update(const Rect& px, const uint8_t* pixels)
{
    const auto part = px.intersection({0, 0, float(m_widthPx), float(m_heightPx)});
    if (!(part == px) || m_image.pixels.empty()) return;
    const size_t row = size_t(px.w) * 4;
    for (size_t y = 0; y < size_t(px.h); ++y)
        std::memcpy(
            &m_image.pixels[((size_t(px.y) + y) * size_t(m_widthPx) + size_t(px.x)) * 4], pixels + y * row,
            row);
    Node::changed();
}

unsigned Texture::getGlName()
{
    return m_glName;
}
