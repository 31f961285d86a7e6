/*
 * Records what nodes want drawn and turns it into a frame. While the scene is visited, the add
 * calls append vertices and commands to the group on top of the stack, under the clip on top of
 * its own stack. `draw` makes one pass for each shown camera and one for the standard view; a pass
 * empties the queues, visits the scene, builds steps from the commands and gives them to the card.
 * Without a context a pass stops after counting.
 */
#include "Engine/Render/Renderer.h"

#include "Engine/App/Director.h"
#include "Engine/App/View.h"
#include "Engine/Events/EventDispatcher.h"
#include "Engine/Render/Camera.h"
#include "Engine/Render/ProgramState.h"
#include "Engine/Render/Renderer_Card.h"
#include "Engine/Scene/Scene.h"

#include <SDL2/SDL_image.h>

#include <algorithm>
#include <cstring>
#include <filesystem>

const Blend Blend::kAlpha{}, Blend::kAdditive{GL_SRC_ALPHA, GL_ONE},
    Blend::kPremultiplied{GL_ONE, GL_ONE_MINUS_SRC_ALPHA};

// What nodes call

std::span<Vertex> Renderer::addQuads(const Material& material, size_t quads, float globalZ)
{
    Queues& q = *m_queues;
    // Read before `grow`, which moves the end of the used vertices.
    const size_t first = q.used, count = quads * 4;
    Vertex* vertices = q.grow(count);
    auto& commands = q.groups[size_t(q.groupStack.back())].commands;
    if (!commands.empty()) {
        Queues::Command& last = commands.back();
        // Joining needs vertices that follow on directly. If a group added some in between, the
        // ranges have a gap: a command over 0 to 3 can take a quad at 4, but not one at 8.
        if (last.kind == Queues::Command::Quads && last.vertex + last.vertices == first &&
            last.material == material && last.globalZ == globalZ && last.clip == q.clipStack.back()) {
            last.vertices += uint32_t(count);
            return {vertices, count};
        }
    }
    commands.push_back(
        {Queues::Command::Quads, material, globalZ, q.clipStack.back(), uint32_t(first), uint32_t(count)});
    return {vertices, count};
}

void Renderer::addTriangles(
    const Material& material, std::span<const Vertex> vertices, std::span<const uint16_t> indices,
    float globalZ)
{
    // Indices have 16 bits, and a mesh can't be split over several steps as quads are, so one that
    // is too large is dropped whole.
    if (vertices.empty() || vertices.size() > Queues::kMaxVertices) return;
    Queues& q = *m_queues;
    const uint32_t vertex = uint32_t(q.used), index = uint32_t(q.triangles.size());
    std::copy(vertices.begin(), vertices.end(), q.grow(vertices.size()));
    // The indices still count from the mesh's own first vertex; they are shifted when the steps
    // are built.
    q.triangles.insert(q.triangles.end(), indices.begin(), indices.end());
    q.add(
        {Queues::Command::Triangles, material, globalZ, q.clipStack.back(), vertex, uint32_t(vertices.size()),
         index, uint32_t(indices.size())});
}

void Renderer::addCustom(std::function<void()> draw, float globalZ)
{
    Queues& q = *m_queues;
    // The index is the place that the function is about to take, so the command has to be made
    // before the push below.
    q.add(
        {.kind = Queues::Command::Custom,
         .globalZ = globalZ,
         .clip = q.clipStack.back(),
         .index = uint32_t(q.customs.size())});
    q.customs.push_back(std::move(draw));
}

// Works in whole pixels of the frame, because the card's scissor does, and then leads the rounded
// edges back to world space. Cutting vertices and scissoring thus end at the same edge. With a
// scale of 2 and an origin of 10, x = 5.2 becomes pixel 20 and goes back as 5.
void Renderer::pushClip(const Rect& world)
{
    Queues& q = *m_queues;
    const View& view = View::singleton();
    const Size frame = view.getFrameSize();
    const Rect shown = view.getViewport();
    const auto pixel = [&](float at, float origin, float size) {
        return int(std::lround(std::clamp(at * view.getScale() + origin, 0.f, size)));
    };
    int left = pixel(world.x, shown.x, frame.w), right = pixel(world.right(), shown.x, frame.w);
    int bottom = pixel(world.y, shown.y, frame.h), top = pixel(world.top(), shown.y, frame.h);
    // Index 0 stands for no clip. Others are narrowed by the one around them, which was itself
    // narrowed when it was pushed.
    if (const uint32_t around = q.clipStack.back()) {
        const Queues::Clip& outer = q.clips[around];
        left = std::max(left, outer.x), right = std::min(right, outer.x + outer.width);
        bottom = std::max(bottom, outer.y), top = std::min(top, outer.y + outer.height);
    }
    // Rectangles that don't meet give a negative difference, such as 100 - 150; it becomes 0, and
    // what is added under it is left out when the steps are built.
    const int width = std::max(0, right - left), height = std::max(0, top - bottom);
    const float unit = 1 / view.getScale();
    const Queues::Clip clip{
        left,
        bottom,
        width,
        height,
        {(float(left) - shown.x) * unit, (float(bottom) - shown.y) * unit, float(width) * unit,
         float(height) * unit}};
    // Equal clips in a row share an index, since steps are joined by index. Entry 0 is not reused,
    // even by an equal rectangle, because it means no clip.
    if (q.clips.size() == 1 || q.clips.back() != clip) q.clips.push_back(clip);
    q.clipStack.push_back(uint32_t(q.clips.size() - 1));
}

void Renderer::popClip()
{
    // The lowest entry stays, so that `back` is valid after one pop too many.
    if (m_queues->clipStack.size() > 1) m_queues->clipStack.pop_back();
}

int Renderer::createGroup()
{
    // Groups go by number because the vector may move them when it grows. Number 0 is the root
    // that `drawOnce` builds.
    m_queues->groups.emplace_back();
    return int(m_queues->groups.size()) - 1;
}

void Renderer::pushGroup(int group)
{
    m_queues->groupStack.push_back(group);
}

void Renderer::popGroup()
{
    if (m_queues->groupStack.size() > 1) m_queues->groupStack.pop_back();
}

void Renderer::addGroup(int group, float globalZ)
{
    // This puts the whole group at one place in the current queue. `globalZ` sorts it among its
    // neighbours there, while its own commands are sorted among themselves.
    m_queues->add(
        {.kind = Queues::Command::Group,
         .globalZ = globalZ,
         .clip = m_queues->clipStack.back(),
         .index = uint32_t(group)});
}

Renderer::Renderer() : m_queues(std::make_unique<Queues>()), m_card(std::make_unique<Card>()) {}

Renderer::~Renderer()
{
    if (hasContext()) contextLost();
}

bool Renderer::hasContext() const
{
    return glContext().number;
}

void Renderer::contextCreated()
{
    static unsigned s_created = 0;
    // A number not used before tells this context from earlier ones. It has to be set first,
    // because the test of the program below needs a context.
    glContext().number = ++s_created;
    const auto* extensions = reinterpret_cast<const char*>(glGetString(GL_EXTENSIONS));
    glContext().anySize = extensions && std::strstr(extensions, "GL_OES_texture_npot");
    const auto* card = reinterpret_cast<const char*>(glGetString(GL_RENDERER));
    // Building the program for many textures is part of the test: if that fails, or the card is a
    // software renderer, steps with several textures are drawn one texture at a time.
    glContext().skipsBranches = (!card || !std::strstr(card, "llvmpipe")) &&
        ProgramCache::singleton().getStandard().getForMany()->getProgram()->use();
    m_card->contextCreated();
    Director::singleton().redraw();
    // The first context ends here; the events are for listeners that have to restore something
    // after a loss.
    if (!std::exchange(m_hadContext, true)) return;
    EventDispatcher::singleton().dispatch("event_renderer_recreated");
    EventDispatcher::singleton().dispatch("event_come_to_foreground");
}

void Renderer::contextLost()
{
    // No GL call is made here. A number of 0 is what makes `hasContext` false and
    // `ProgramState::apply` refuse.
    glContext().number = 0;
}

// Drawing

void Renderer::addCamera(Camera& camera)
{
    m_cameras.push_back(&camera);
}

void Renderer::removeCamera(Camera& camera)
{
    std::erase(m_cameras, &camera);
}

static void callWithoutChange(const std::function<void()>& callback)
{
    if (!callback) return;
    const auto call = callback; // it may be replaced meanwhile
    // Changes made by the callback are dropped, as they would otherwise ask for another frame
    // after every frame. One that was pending before is put back.
    const bool hadChanged = Node::takeChanged();
    call();
    Node::takeChanged();
    if (hadChanged) Node::sceneChanged();
}

void Renderer::draw(Node& scene)
{
    m_statistics = {};
    if (hasContext()) m_card->clear(GL_COLOR_BUFFER_BIT);
    // References in a list of their own: a callback may remove a camera or let go of it while the
    // loop runs.
    std::vector<Ref<Camera>> cameras(m_cameras.begin(), m_cameras.end());
    std::stable_sort(cameras.begin(), cameras.end(), [](const auto& a, const auto& b) {
        return a->getOrder() < b->getOrder();
    });
    // Cameras with a negative order are drawn before the standard view, the others after it. With
    // orders -1, 0 and 2, the first is behind the scene's own pass. Equal orders keep the order in
    // which they were added.
    const auto firstAfter = std::find_if(
        cameras.begin(), cameras.end(), [](const auto& camera) { return camera->getOrder() >= 0; });
    const auto drawFor = [&](const Ref<Camera>& camera) {
        if (!camera->isShown()) return;
        callWithoutChange(camera->getBeforeDraw());
        drawOnce(scene, camera->getMask(), camera->getViewProjection());
        callWithoutChange(camera->getAfterDraw());
    };
    // Flat means that world space differs from the screen by scale and origin alone, as `pushClip`
    // assumes. Then clips may be cut into the vertices.
    m_queues->isFlat = false;
    std::for_each(cameras.begin(), firstAfter, drawFor);
    m_queues->isFlat = true;
    drawOnce(scene, 1, Camera::standardViewProjection(View::singleton().getDesignSize()));
    m_queues->isFlat = false;
    std::for_each(firstAfter, cameras.end(), drawFor);
}

void Renderer::drawOnce(Node& scene, unsigned cameraMask, const Mat4& viewProjection)
{
    // Set before the visit, since nodes may ask for the mask and the matrix while they hand over
    // their quads.
    m_cameraMask = cameraMask;
    m_viewProjection = viewProjection;
    Queues& q = *m_queues;
    q.clear();
    scene.visit(*this, {}, false);
    q.build(q.groups[0]);
    // Custom steps don't count here; their code can report itself through `countDrawing`. The sums
    // grow over all passes of the frame.
    for (const Queues::Step& step : q.steps)
        m_statistics.drawCalls += step.custom < 0;
    m_statistics.vertices += q.used;
    if (!hasContext()) return;
    // Depth and stencil start anew for each pass, but the colour was cleared once in `draw`, so
    // later cameras draw over earlier ones.
    m_card->clear(GL_DEPTH_BUFFER_BIT | GL_STENCIL_BUFFER_BIT);
    m_card->draw(q, viewProjection);
}

Image Renderer::readPicture()
{
    Scene* scene = Director::singleton().getScene();
    if (!scene || !hasContext()) return {};
    draw(*scene); // what a window has shown need not be readable any more
    const Size frame = View::singleton().getFrameSize();
    Image image{int(frame.w), int(frame.h)};
    const size_t row = size_t(image.width) * 4;
    std::vector<uint8_t> upsideDown(row * size_t(image.height));
    glReadPixels(0, 0, image.width, image.height, GL_RGBA, GL_UNSIGNED_BYTE, upsideDown.data());
    // GL delivers the bottom row first. With three rows, 2, 1 and 0 are appended in turn; the test
    // comes before the decrement, so the unsigned count ends at 0.
    for (size_t y = size_t(image.height); y-- > 0;)
        image.pixels.insert(image.pixels.end(), &upsideDown[y * row], &upsideDown[y * row] + row);
    return image;
}

bool Renderer::savePicture(const std::string& file)
{
    Image image = readPicture();
    if (!image) return false;
    std::error_code refused; // then the picture can't be saved, either
    std::filesystem::create_directories(std::filesystem::path(file).parent_path(), refused);
    // The surface borrows the pixels, so `image` has to outlive it. Freeing it leaves them alone,
    // and a null surface is accepted there.
    SDL_Surface* surface = SDL_CreateRGBSurfaceWithFormatFrom(
        image.pixels.data(), image.width, image.height, 32, image.width * 4, SDL_PIXELFORMAT_RGBA32);
    const bool saved = surface && IMG_SavePNG(surface, file.c_str()) == 0;
    SDL_FreeSurface(surface);
    return saved;
}
