#include "Engine/Render/Renderer.h"

#include "Engine/App/Director.h"
#include "Engine/App/View.h"
#include "Engine/Events/EventDispatcher.h"
#include "Engine/Render/Camera.h"
#include "Engine/Render/Gl.h"
#include "Engine/Render/ProgramState.h"
#include "Engine/Scene/Scene.h"

#include <SDL2/SDL_image.h>

#include <algorithm>
#include <array>
#include <cstddef>
#include <cstring>

const Blend Blend::kAlpha{}, Blend::kAdditive{GL_SRC_ALPHA, GL_ONE},
    Blend::kPremultiplied{GL_ONE, GL_ONE_MINUS_SRC_ALPHA};

namespace {

constexpr size_t kMaxVertices = 65536; // in one draw call: indices have 16 bits

struct Clip { // in pixels of the frame
    int x = 0, y = 0, width = 0, height = 0;
    bool operator==(const Clip&) const = default;
};

struct Command {
    enum Kind : uint8_t { Quads, Triangles, Custom, Group };
    Kind kind = Quads;
    Material material;
    float globalZ = 0;
    uint32_t clip = 0;
    uint32_t vertex = 0, vertices = 0; // the first one and how many
    uint32_t index = 0, indices = 0;   // of triangles; `index` is also the number of a function or a group
};

struct Queue {
    std::vector<Command> commands;
    bool isDrawn = false;
};

struct Step { // one draw call, or a function
    Material material;
    uint32_t clip = 0;
    uint32_t vertex = 0; // what index 0 means
    uint32_t index = 0, indices = 0;
    int custom = -1;
    size_t textureCount = 1;
    std::array<Texture*, ProgramCache::kMostTextures> textures{material.texture};

    // Which of its textures is that of the material. Most programs take several; -1: this needs another step.
    int findTexture(const Material& wanted)
    {
        Material alike = wanted;
        alike.texture = material.texture;
        if (alike != material) return -1;
        const auto end = textures.begin() + textureCount;
        const auto found = std::find(textures.begin(), end, wanted.texture);
        if (found == end) {
            if (material.alphaTexture || textureCount == textures.size()) return -1;
            if (material.program && !material.program->getForMany()) return -1;
            textures[textureCount++] = wanted.texture;
        }
        return int(found - textures.begin());
    }
};

} // namespace

// What nodes handed over for the picture of one camera, and the draw calls that it comes to.
struct Renderer::Queues {
    std::vector<Vertex> vertices; // grows only; `used` of them count
    std::vector<float> textures;  // for each vertex, which of its step's
    size_t used = 0;
    std::vector<uint16_t> triangles;
    std::vector<std::function<void()>> customs;
    std::vector<Clip> clips{{}}; // the first one means none
    std::vector<uint32_t> clipStack{0};
    std::vector<Queue> groups{1}; // the first one is the scene's own
    std::vector<int> groupStack{0};

    std::vector<uint16_t> indices;
    std::vector<Step> steps;

    void add(const Command& command) { groups[size_t(groupStack.back())].commands.push_back(command); }
    Vertex* grow(size_t count)
    {
        if (vertices.size() < used + count) {
            vertices.resize(std::max(used + count, vertices.size() * 2));
            textures.resize(vertices.size());
        }
        used += count;
        return &vertices[used - count];
    }
    void clear()
    {
        used = 0;
        triangles.clear(), customs.clear(), indices.clear(), steps.clear();
        clips.resize(1), clipStack.resize(1), groupStack.resize(1);
        for (auto& group : groups)
            group.commands.clear(), group.isDrawn = false;
    }

    void build(Queue& queue);
    void build(const Command& command);
    Step& stepFor(const Command& command, size_t first, size_t count);
};

void Renderer::Queues::build(Queue& queue)
{
    if (std::exchange(queue.isDrawn, true)) return; // a group in two places, or within itself
    const auto before = [](const Command& a, const Command& b) { return a.globalZ < b.globalZ; };
    if (!std::is_sorted(queue.commands.begin(), queue.commands.end(), before))
        std::stable_sort(queue.commands.begin(), queue.commands.end(), before);
    for (const Command& command : queue.commands)
        build(command);
}

// The step that draws these vertices: the last one when it draws alike and reaches them.
Step& Renderer::Queues::stepFor(const Command& command, size_t first, size_t count)
{
    Material material = command.material;
    if (material.program == &ProgramCache::singleton().getStandard()) material.program = nullptr; // the same
    int texture = -1;
    if (!steps.empty()) {
        Step& last = steps.back();
        if (last.custom < 0 && last.clip == command.clip && first >= last.vertex &&
            first + count <= last.vertex + kMaxVertices)
            texture = last.findTexture(material);
    }
    if (texture < 0) {
        steps.push_back({material, command.clip, uint32_t(first), uint32_t(indices.size())});
        texture = 0;
    }
    std::fill_n(&textures[first], count, float(texture));
    return steps.back();
}

void Renderer::Queues::build(const Command& command)
{
    const Clip& clip = clips[command.clip];
    if (command.clip && (clip.width == 0 || clip.height == 0)) return;
    switch (command.kind) {
    case Command::Group: build(groups[command.index]); break;
    case Command::Custom: steps.push_back({.clip = command.clip, .custom = int(command.index)}); break;
    case Command::Triangles: {
        Step& step = stepFor(command, command.vertex, command.vertices);
        for (size_t i = 0; i < command.indices; ++i)
            indices.push_back(uint16_t(command.vertex - step.vertex + triangles[command.index + i]));
        step.indices += command.indices;
        break;
    }
    case Command::Quads:
        for (size_t done = 0; done < command.vertices;) {
            const size_t first = command.vertex + done,
                         count = std::min(command.vertices - done, kMaxVertices);
            Step& step = stepFor(command, first, count);
            const size_t at = indices.size(), added = count / 4 * 6;
            indices.resize(at + added);
            uint16_t* out = &indices[at];
            for (size_t corner = first - step.vertex; out != indices.data() + at + added; corner += 4)
                for (const int i : {0, 1, 2, 2, 1, 3})
                    *out++ = uint16_t(corner + size_t(i));
            step.indices += uint32_t(added);
            done += count;
        }
        break;
    }
}

// What nodes call

std::span<Vertex> Renderer::addQuads(const Material& material, size_t quads, float globalZ)
{
    Queues& q = *m_queues;
    const size_t first = q.used, count = quads * 4;
    Vertex* vertices = q.grow(count);
    auto& commands = q.groups[size_t(q.groupStack.back())].commands;
    if (!commands.empty()) {
        Command& last = commands.back();
        if (last.kind == Command::Quads && last.vertex + last.vertices == first &&
            last.material == material && last.globalZ == globalZ && last.clip == q.clipStack.back()) {
            last.vertices += uint32_t(count);
            return {vertices, count};
        }
    }
    commands.push_back(
        {Command::Quads, material, globalZ, q.clipStack.back(), uint32_t(first), uint32_t(count)});
    return {vertices, count};
}

void Renderer::addTriangles(
    const Material& material, std::span<const Vertex> vertices, std::span<const uint16_t> indices,
    float globalZ)
{
    if (vertices.empty() || vertices.size() > kMaxVertices) return;
    Queues& q = *m_queues;
    const uint32_t vertex = uint32_t(q.used), index = uint32_t(q.triangles.size());
    std::copy(vertices.begin(), vertices.end(), q.grow(vertices.size()));
    q.triangles.insert(q.triangles.end(), indices.begin(), indices.end());
    q.add(
        {Command::Triangles, material, globalZ, q.clipStack.back(), vertex, uint32_t(vertices.size()), index,
         uint32_t(indices.size())});
}

void Renderer::addCustom(std::function<void()> draw, float globalZ)
{
    Queues& q = *m_queues;
    q.add(
        {.kind = Command::Custom,
         .globalZ = globalZ,
         .clip = q.clipStack.back(),
         .index = uint32_t(q.customs.size())});
    q.customs.push_back(std::move(draw));
}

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
    if (const uint32_t around = q.clipStack.back()) {
        const Clip& outer = q.clips[around];
        left = std::max(left, outer.x), right = std::min(right, outer.x + outer.width);
        bottom = std::max(bottom, outer.y), top = std::min(top, outer.y + outer.height);
    }
    const Clip clip{left, bottom, std::max(0, right - left), std::max(0, top - bottom)};
    if (q.clips.size() == 1 || q.clips.back() != clip) q.clips.push_back(clip);
    q.clipStack.push_back(uint32_t(q.clips.size() - 1));
}

void Renderer::popClip()
{
    if (m_queues->clipStack.size() > 1) m_queues->clipStack.pop_back();
}

int Renderer::createGroup()
{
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
    m_queues->add(
        {.kind = Command::Group,
         .globalZ = globalZ,
         .clip = m_queues->clipStack.back(),
         .index = uint32_t(group)});
}

// The graphics card

struct Renderer::Card {
    unsigned vertices = 0, indices = 0; // buffers
    Ref<Texture> white = make<Texture>(Image{1, 1, {255, 255, 255, 255}});

    void clear(GLbitfield what) const;
    void bind() const;
    void draw(const Queues& queues, const Mat4& viewProjection);
    void draw(const Queues& queues, const Step& step, Ref<ProgramState>& bound, const Mat4& viewProjection);
    void bind(Texture* texture, unsigned unit) const;
};

void Renderer::Card::clear(GLbitfield what) const
{
    const Size frame = View::singleton().getFrameSize();
    glViewport(0, 0, int(frame.w), int(frame.h));
    glDisable(GL_SCISSOR_TEST);
    glDepthMask(GL_TRUE);
    glClearColor(0, 0, 0, 1);
    glClear(what);
}

// The state that all batches share. Direct GL may have changed any of it.
void Renderer::Card::bind() const
{
    glBindBuffer(GL_ARRAY_BUFFER, vertices);
    glBindBuffer(GL_ELEMENT_ARRAY_BUFFER, indices);
    for (unsigned i = 0; i < 8; ++i)
        (i < 4 ? glEnableVertexAttribArray : glDisableVertexAttribArray)(i);
    glActiveTexture(GL_TEXTURE0);
    glEnable(GL_BLEND);
    glDisable(GL_CULL_FACE);
    glDepthMask(GL_TRUE);
    (singleton().m_depthTest ? glEnable : glDisable)(GL_DEPTH_TEST);
}

void Renderer::Card::bind(Texture* texture, unsigned unit) const
{
    const unsigned name = (texture ? texture : white.get())->getGlName(); // which may use unit 0
    glActiveTexture(GL_TEXTURE0 + unit);
    glBindTexture(GL_TEXTURE_2D, name);
    glActiveTexture(GL_TEXTURE0);
}

void Renderer::Card::draw(
    const Queues& q, const Step& step, Ref<ProgramState>& bound, const Mat4& viewProjection)
{
    const Material& material = step.material;
    ProgramCache& programs = ProgramCache::singleton();
    ProgramState* const standard = &programs.getStandard();
    Ref<ProgramState> program(material.program ? material.program : standard);
    ProgramState* const many =
        step.textureCount > 1 && glContext().skipsBranches ? program->getForMany() : nullptr;
    const bool hasMany = many && many->getProgram()->use();
    const bool isOneCall = step.textureCount == 1 || hasMany; // else one for each texture in turn
    if (hasMany) program = many;
    Program* const plain = program->getProgram();
    if (material.alphaTexture && plain && !plain->hasAlphaTexture())
        if (Program* twin = programs.getAlphaTwin(*plain)) program = ProgramState::shared(*twin);
    if (program != bound) {
        bound = program;
        if (!program->apply(viewProjection)) standard->apply(viewProjection);
    }
    if (material.alphaTexture) bind(material.alphaTexture, 1);
    for (size_t i = step.textureCount; i-- > 0;)
        bind(step.textures[i], unsigned(i));
    // The alpha of the frame itself stays 1: some windows are see-through.
    const auto [source, destination] = material.blend;
    glBlendFuncSeparate(source, destination, source == GL_SRC_ALPHA ? GL_ONE : source, destination);
    const auto inBuffer = [](size_t offset) { return reinterpret_cast<const void*>(offset); };
    const auto at = [&](size_t offset) { return inBuffer(step.vertex * sizeof(Vertex) + offset); };
    glVertexAttribPointer(0, 3, GL_FLOAT, GL_FALSE, sizeof(Vertex), at(offsetof(Vertex, x)));
    glVertexAttribPointer(1, 4, GL_UNSIGNED_BYTE, GL_TRUE, sizeof(Vertex), at(offsetof(Vertex, color)));
    glVertexAttribPointer(2, 2, GL_FLOAT, GL_FALSE, sizeof(Vertex), at(offsetof(Vertex, u)));
    glVertexAttribPointer(
        3, 1, GL_FLOAT, GL_FALSE, sizeof(float),
        inBuffer(q.used * sizeof(Vertex) + step.vertex * sizeof(float)));

    const size_t end = step.index + step.indices;
    const auto textureAt = [&](size_t index) { return q.textures[step.vertex + q.indices[index]]; };
    for (size_t first = step.index, next = end; first < end; first = next) {
        if (!isOneCall) {
            for (next = first + 1; next < end && textureAt(next) == textureAt(first);)
                ++next;
            bind(step.textures[size_t(textureAt(first))], 0);
        }
        glDrawElements(
            GL_TRIANGLES, int(next - first), GL_UNSIGNED_SHORT, inBuffer(first * sizeof(uint16_t)));
    }
}

void Renderer::Card::draw(const Queues& q, const Mat4& viewProjection)
{
    const Rect shown = View::singleton().getViewport();
    glViewport(
        int(std::lround(shown.x)), int(std::lround(shown.y)), int(std::lround(shown.w)),
        int(std::lround(shown.h)));
    bind();
    const auto corners = GLsizeiptr(q.used * sizeof(Vertex)), textures = GLsizeiptr(q.used * sizeof(float));
    glBufferData(GL_ARRAY_BUFFER, corners + textures, nullptr, GL_STREAM_DRAW);
    glBufferSubData(GL_ARRAY_BUFFER, 0, corners, q.vertices.data());
    glBufferSubData(GL_ARRAY_BUFFER, corners, textures, q.textures.data());
    glBufferData(
        GL_ELEMENT_ARRAY_BUFFER, GLsizeiptr(q.indices.size() * sizeof(uint16_t)), q.indices.data(),
        GL_STREAM_DRAW);
    Ref<ProgramState> bound;
    uint32_t clipped = 0;
    for (const Step& step : q.steps) {
        if (step.clip != std::exchange(clipped, step.clip)) {
            const Clip& clip = q.clips[step.clip];
            (step.clip ? glEnable : glDisable)(GL_SCISSOR_TEST);
            glScissor(clip.x, clip.y, clip.width, clip.height);
        }
        if (step.custom < 0) {
            draw(q, step, bound, viewProjection);
            continue;
        }
        q.customs[size_t(step.custom)]();
        bind();
        bound = nullptr;
    }
    glDisable(GL_SCISSOR_TEST);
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
    glContext().number = ++s_created;
    const auto* extensions = reinterpret_cast<const char*>(glGetString(GL_EXTENSIONS));
    glContext().anySize = extensions && std::strstr(extensions, "GL_OES_texture_npot");
    const auto* card = reinterpret_cast<const char*>(glGetString(GL_RENDERER));
    glContext().skipsBranches = (!card || !std::strstr(card, "llvmpipe")) &&
        ProgramCache::singleton().getStandard().getForMany()->getProgram()->use();
    glGenBuffers(1, &m_card->vertices);
    glGenBuffers(1, &m_card->indices);
    glPixelStorei(GL_UNPACK_ALIGNMENT, 1);
    Director::singleton().redraw();
    if (!std::exchange(m_hadContext, true)) return;
    EventDispatcher::singleton().dispatch("event_renderer_recreated");
    EventDispatcher::singleton().dispatch("event_come_to_foreground");
}

void Renderer::contextLost()
{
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
    const bool hadChanged = Node::takeChanged();
    call();
    Node::takeChanged();
    if (hadChanged) Node::changed();
}

void Renderer::draw(Node& scene)
{
    m_statistics = {};
    if (hasContext()) m_card->clear(GL_COLOR_BUFFER_BIT);
    std::vector<Ref<Camera>> cameras(m_cameras.begin(), m_cameras.end());
    std::stable_sort(cameras.begin(), cameras.end(), [](const auto& a, const auto& b) {
        return a->getOrder() < b->getOrder();
    });
    const auto firstAfter = std::find_if(
        cameras.begin(), cameras.end(), [](const auto& camera) { return camera->getOrder() >= 0; });
    const auto drawFor = [&](const Ref<Camera>& camera) {
        if (!camera->isShown()) return;
        callWithoutChange(camera->getBeforeDraw());
        drawOnce(scene, camera->getMask(), camera->getViewProjection());
        callWithoutChange(camera->getAfterDraw());
    };
    std::for_each(cameras.begin(), firstAfter, drawFor);
    drawOnce(scene, 1, Camera::standardViewProjection(View::singleton().getDesignSize()));
    std::for_each(firstAfter, cameras.end(), drawFor);
}

void Renderer::drawOnce(Node& scene, unsigned cameraMask, const Mat4& viewProjection)
{
    m_cameraMask = cameraMask;
    m_viewProjection = viewProjection;
    Queues& q = *m_queues;
    q.clear();
    scene.visit(*this, {}, false);
    q.build(q.groups[0]);
    for (const Step& step : q.steps)
        m_statistics.drawCalls += step.custom < 0;
    m_statistics.vertices += q.used;
    if (!hasContext()) return;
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
    for (size_t y = size_t(image.height); y-- > 0;)
        image.pixels.insert(image.pixels.end(), &upsideDown[y * row], &upsideDown[y * row] + row);
    return image;
}

bool Renderer::savePicture(const std::string& file)
{
    Image image = readPicture();
    if (!image) return false;
    SDL_Surface* surface = SDL_CreateRGBSurfaceWithFormatFrom(
        image.pixels.data(), image.width, image.height, 32, image.width * 4, SDL_PIXELFORMAT_RGBA32);
    const bool saved = surface && IMG_SavePNG(surface, file.c_str()) == 0;
    SDL_FreeSurface(surface);
    return saved;
}
