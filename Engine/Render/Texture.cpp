/*
 * Holds a picture and brings it to OpenGL when its name is first asked for. getGlName uploads if
 * the current context has no copy, and upload has the source make the pixels if there are none.
 * Setters only note a change or forget the name, and the next getGlName does the work. Pixels that
 * a source can make again are dropped after the upload; others are kept for a new context. A
 * drawing shown too large is made anew through drawAgain and comes back through replace.
 */
#include "Engine/Render/Texture.h"

#include "Engine/App/View.h"
#include "Engine/Core/Log.h"
#include "Engine/Render/Gl.h"
#include "Engine/Scene/Node.h"

#include <algorithm>
#include <atomic>
#include <bit>
#include <cstring>
#include <future>
#include <limits>
#include <thread>

// A drawing may appear a little larger than it was made for: a pressed button does.
static constexpr float kTolerance = 1.3f;
// No scale exceeds it, so such a texture is never too coarse.
static constexpr float kAnyScale = std::numeric_limits<float>::infinity();

// The limit is a squared scale, 1.3 * 1.3 = 1.69, to compare with squares. The initialisers read
// the members, as the parameters have been moved from.
Texture::Texture(Image image, std::string name, Source source)
    : m_image(std::move(image)),
      m_name(std::move(name)),
      m_source(std::move(source)),
      m_size(m_image.size),
      m_sharpUpTo(m_image.isDrawing && m_source ? kTolerance * kTolerance : kAnyScale)
{
    if (m_size == Size{}) m_size = {float(m_image.width), float(m_image.height)};
}

Texture::~Texture()
{
    forgetGlName();
}

void Texture::forgetGlName()
{
    // A name from an earlier context is only forgotten: in the current one the same number may
    // belong to another texture.
    if (isUploaded()) glDeleteTextures(1, &m_glName);
    m_glName = 0;
}

void Texture::setFilter(bool smooth)
{
    m_smooth = smooth;
    m_isSetUp = false;
    Node::sceneChanged();
}

void Texture::setRepeat(bool x, bool y)
{
    // Without support for any size, a repeating texture needs sides that are powers of two, so it
    // is uploaded again in that form. Switching repetition off needs no upload.
    if (!glContext().anySize && (x || y) && !m_repeatX && !m_repeatY) forgetGlName();
    m_repeatX = x, m_repeatY = y;
    m_isSetUp = false;
    Node::sceneChanged();
}

void Texture::setLevels(bool on)
{
    // While nothing was set, this differs from both true and false, and hasLevels goes by whether
    // it is a drawing.
    if (m_hasLevels == on) return;
    m_hasLevels = on;
    forgetGlName();
}

void Texture::update(const Rect& px, const uint8_t* pixels)
{
    const Rect part = px.intersection({0, 0, float(m_image.width), float(m_image.height)});
    // A part that sticks out is refused, not cut. Nothing happens either once the pixels were
    // dropped after an upload.
    if (part != px || m_image.pixels.empty()) return;
    const size_t x = size_t(px.x), y = size_t(px.y), row = size_t(px.w) * 4;
    for (size_t i = 0; i < size_t(px.h); ++i)
        std::memcpy(&m_image.pixels[((y + i) * size_t(m_image.width) + x) * 4], pixels + i * row, row);
    if (isUploaded()) {
        glBindTexture(GL_TEXTURE_2D, m_glName);
        glTexSubImage2D(
            GL_TEXTURE_2D, 0, int(x), int(y), int(px.w), int(px.h), GL_RGBA, GL_UNSIGNED_BYTE, pixels);
    }
    Node::sceneChanged();
}

// Drawings

void Texture::drawAgain(float zoom)
{
    // The zoom only grows, so a smaller request doesn't make the drawing coarser again.
    m_zoom = std::max(m_zoom, zoom);
    if (!m_glName && m_image.pixels.empty()) { // the upload will draw it
        m_sharpUpTo = m_zoom * m_zoom * kTolerance * kTolerance;
        return;
    }
    m_sharpUpTo = kAnyScale; // until it is done
    if (glContext().number) TextureCache::singleton().drawAgain(*this, View::singleton().getScale() * m_zoom);
}

void Texture::replace(Image image)
{
    // An empty image leaves the old one in place, and the limit as drawAgain set it, so it isn't
    // asked for again and again.
    if (!image) return;
    // It can't be drawn any larger, so no further request would help. The size in m_size stays,
    // and with it the layout of what shows the texture.
    const bool isLargest = std::max(image.width, image.height) >= Image::kMaxSidePx;
    m_sharpUpTo = isLargest ? kAnyScale : m_zoom * m_zoom * kTolerance * kTolerance;
    m_image = std::move(image);
    forgetGlName();
    Node::sceneChanged();
}

// Upload

// The average of the four pixels around a point, each weighing as much as it covers: what can't be seen has no
// colour.
static void average(const Image& from, int x, int y, uint8_t* out)
{
    // One opaque red pixel among three clear ones gives 255 * 255 / 255 = 255 for red and 255 / 4
    // = 63 for alpha: fainter, but not darker.
    unsigned sum[4] = {};
    for (int i = 0; i < 4; ++i) {
        // At the right and lower edges the last column or row counts twice.
        const int column = std::min(x + i % 2, from.width - 1), row = std::min(y + i / 2, from.height - 1);
        const uint8_t* in = &from.pixels[(size_t(row) * size_t(from.width) + size_t(column)) * 4];
        for (int c = 0; c < 3; ++c)
            sum[c] += in[c] * in[3];
        sum[3] += in[3];
    }
    for (int c = 0; c < 3; ++c)
        out[c] = uint8_t(sum[3] ? sum[c] / sum[3] : 0);
    out[3] = uint8_t(sum[3] / 4);
}

static Image resized(const Image& from, int width, int height)
{
    Image to{width, height};
    to.pixels.resize(size_t(width) * size_t(height) * 4);
    uint8_t* out = to.pixels.data();
    for (int y = 0; y < height; ++y)
        for (int x = 0; x < width; ++x, out += 4)
            average(from, x * from.width / width, y * from.height / height, out);
    return to;
}

static void uploadLevel(int level, const Image& image)
{
    glTexImage2D(
        GL_TEXTURE_2D, level, GL_RGBA, image.width, image.height, 0, GL_RGBA, GL_UNSIGNED_BYTE,
        image.pixels.data());
}

bool Texture::isUploaded() const
{
    return m_glName && m_context == glContext().number;
}

void Texture::makePixels()
{
    m_image = m_source(View::singleton().getScale() * m_zoom);
}

void Texture::makePixels(std::vector<Texture*> textures)
{
    // A texture that is listed twice must not be made by two threads at once.
    std::sort(textures.begin(), textures.end());
    textures.erase(std::unique(textures.begin(), textures.end()), textures.end());
    std::erase_if(textures, [](const Texture* texture) {
        return !texture || texture->isUploaded() || !texture->m_source || !texture->m_image.pixels.empty();
    });
    if (textures.size() < 2) return; // the upload does it
    std::atomic<size_t> next = 0;
    const auto work = [&] {
        // The shared counter gives each index to one thread, and whoever is done early takes the
        // next.
        for (size_t i = next++; i < textures.size(); i = next++)
            textures[i]->makePixels();
    };
    // hardware_concurrency may be 0 if it is unknown. The calling thread does its share, hence one
    // less below.
    const size_t cores = std::clamp<size_t>(std::thread::hardware_concurrency(), 1, textures.size());
    std::vector<std::future<void>> others(cores - 1);
    for (auto& other : others)
        other = std::async(std::launch::async, work);
    // On return the futures of std::async wait in their destructors, so all pixels are there when
    // this function ends.
    work();
}

bool Texture::hasLevels() const
{
    return m_hasLevels.value_or(m_image.isDrawing) && glContext().anySize;
}

void Texture::upload()
{
    // Flag, context and name are set before getGlName is called below: it would otherwise start
    // another upload, or skip binding the texture that uploadLevel writes to.
    m_isSetUp = false;
    m_context = glContext().number;
    glGenTextures(1, &m_glName);
    if (m_image.pixels.empty() && m_source) makePixels();
    if (!m_image) {
        logLine("the picture is gone: %s", m_name.c_str());
        // One clear pixel, so that drawing can go on.
        m_image = {1, 1, {0, 0, 0, 0}};
    }
    getGlName(); // sets it up: the driver takes memory for smaller copies only when they are wanted
    if ((m_repeatX || m_repeatY) && !glContext().anySize) {
        // A side of 100 becomes 128, one of 64 stays.
        const auto power = [](int side) { return int(std::bit_ceil(unsigned(side))); };
        uploadLevel(0, resized(m_image, power(m_image.width), power(m_image.height)));
    } else {
        uploadLevel(0, m_image);
    }
    if (hasLevels()) {
        Image smaller;
        const Image* last = &m_image;
        // Down to a single pixel, as OpenGL wants the whole chain: 5 by 2, 2 by 1, 1 by 1. `last`
        // may point to `smaller`, which is replaced only after the new image is complete.
        for (int level = 1; last->width > 1 || last->height > 1; ++level) {
            smaller = resized(*last, std::max(1, last->width / 2), std::max(1, last->height / 2));
            uploadLevel(level, smaller);
            last = &smaller;
        }
    }
    if (m_source) m_image.pixels = std::vector<uint8_t>(); // {} would keep the memory
}

unsigned Texture::getGlName()
{
    if (!glContext().number) return 0;
    if (!isUploaded()) upload();
    // Binds only when there is something to set up, so callers have to bind the name themselves.
    if (std::exchange(m_isSetUp, true)) return m_glName;
    const int filter = m_smooth ? GL_LINEAR : GL_NEAREST;
    glBindTexture(GL_TEXTURE_2D, m_glName);
    // The filter across levels is chosen only if they exist, since a texture that lacks them would
    // count as incomplete.
    glTexParameteri(
        GL_TEXTURE_2D, GL_TEXTURE_MIN_FILTER, hasLevels() && m_smooth ? GL_LINEAR_MIPMAP_LINEAR : filter);
    glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_MAG_FILTER, filter);
    glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_WRAP_S, m_repeatX ? GL_REPEAT : GL_CLAMP_TO_EDGE);
    glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_WRAP_T, m_repeatY ? GL_REPEAT : GL_CLAMP_TO_EDGE);
    return m_glName;
}
