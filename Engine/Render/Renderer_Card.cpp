/*
 * Carries out the steps of the queues with OpenGL. One array buffer takes all vertices of a pass,
 * followed by one float a vertex that tells its texture slot; a second buffer takes the indices.
 * Steps then run in order, and program and scissor change only where a step differs from the one
 * before. After direct GL the common state is bound again and the program counts as unknown.
 */
#include "Engine/Render/Renderer_Card.h"

#include "Engine/App/View.h"

#include <cmath>
#include <cstddef>

void Renderer::Card::contextCreated()
{
    // Buffer names belong to their context, so a new one needs new buffers.
    glGenBuffers(1, &m_vertices);
    glGenBuffers(1, &m_indices);
    // Rows of pixels are uploaded without padding. At GL's default of 4, a row of 3 bytes would be
    // read as 4.
    glPixelStorei(GL_UNPACK_ALIGNMENT, 1);
}

void Renderer::Card::clear(GLbitfield what) const
{
    const Size frame = View::singleton().getFrameSize();
    glViewport(0, 0, int(frame.w), int(frame.h));
    // Scissor and depth mask limit `glClear` too. Left over from a custom draw, they would keep
    // old pixels or depths.
    glDisable(GL_SCISSOR_TEST);
    glDepthMask(GL_TRUE);
    glClearColor(0, 0, 0, 1);
    glClear(what);
}

// The state that all batches share. Direct GL may have changed any of it.
void Renderer::Card::bind() const
{
    glBindBuffer(GL_ARRAY_BUFFER, m_vertices);
    glBindBuffer(GL_ELEMENT_ARRAY_BUFFER, m_indices);
    // The first four are the vertex's position, colour, texture place and slot. The others are
    // switched off, as an enabled array without a valid buffer can spoil a draw call.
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
    // No texture means a white pixel, which leaves the vertex colour as it is.
    const unsigned name = (texture ? texture : m_white.get())->getGlName(); // which may use unit 0
    glActiveTexture(GL_TEXTURE0 + unit);
    glBindTexture(GL_TEXTURE_2D, name);
    glActiveTexture(GL_TEXTURE0);
}

void Renderer::Card::draw(
    const Queues& q, const Queues::Step& step, Ref<ProgramState>& bound, const Mat4& viewProjection)
{
    const Material& material = step.material;
    ProgramCache& programs = ProgramCache::singleton();
    ProgramState* const standard = &programs.getStandard();
    Ref<ProgramState> program(material.program ? material.program : standard);
    ProgramState* const many =
        step.textureCount > 1 && glContext().skipsBranches ? program->getForMany() : nullptr;
    // If the variant can't be built, the plain program stays and the step is drawn in runs of one
    // texture.
    const bool hasMany = many && many->getProgram()->use();
    const bool isOneCall = step.textureCount == 1 || hasMany; // else one for each texture in turn
    if (hasMany) program = many;
    Program* const plain = program->getProgram();
    // A program that reads no separate alpha gives way to its twin, if it has one.
    if (material.alphaTexture && plain && !plain->hasAlphaTexture())
        if (Program* twin = programs.getAlphaTwin(*plain)) program = ProgramState::shared(*twin);
    if (program != bound) {
        // Noted before `apply`, so that a program that fails isn't tried again for the next step:
        // the standard one stays in place for both. The reference also keeps a twin's shared state
        // alive between steps.
        bound = program;
        if (!program->apply(viewProjection)) standard->apply(viewProjection);
    }
    // Unit 1 is free for this, because a step with an alpha texture has just one picture.
    if (material.alphaTexture) bind(material.alphaTexture, 1);
    // Unit 0 comes last, since fetching the name of another texture may bind something there.
    for (size_t i = step.textureCount; i-- > 0;)
        bind(step.textures[i], unsigned(i));
    // The alpha of the frame itself stays 1: some windows are see-through.
    const auto [source, destination] = material.blend;
    // For a source alpha of 0.5 over a frame alpha of 1, the factor one gives 0.5 + 0.5 = 1; the
    // usual factor would give 0.25 + 0.5 = 0.75.
    glBlendFuncSeparate(source, destination, source == GL_SRC_ALPHA ? GL_ONE : source, destination);
    const auto inBuffer = [](size_t offset) { return reinterpret_cast<const void*>(offset); };
    // The arrays start at the step's first vertex, so its 16-bit indices can count from 0 wherever
    // it lies in the buffer.
    const auto at = [&](size_t offset) { return inBuffer(step.vertex * sizeof(Vertex) + offset); };
    glVertexAttribPointer(0, 3, GL_FLOAT, GL_FALSE, sizeof(Vertex), at(offsetof(Vertex, x)));
    glVertexAttribPointer(1, 4, GL_UNSIGNED_BYTE, GL_TRUE, sizeof(Vertex), at(offsetof(Vertex, color)));
    glVertexAttribPointer(2, 2, GL_FLOAT, GL_FALSE, sizeof(Vertex), at(offsetof(Vertex, u)));
    glVertexAttribPointer(
        3, 1, GL_FLOAT, GL_FALSE, sizeof(float),
        inBuffer(q.used * sizeof(Vertex) + step.vertex * sizeof(float)));

    const size_t end = step.index + step.indices;
    const auto textureAt = [&](size_t index) { return q.textures[step.vertex + q.indices[index]]; };
    // In one call, the first round covers everything. Otherwise a round takes the indices up to
    // the next change of texture: three quads in slots 0, 0 and 1 give runs of 12 and 6 indices.
    for (size_t first = step.index, next = end; first < end; first = next) {
        if (!isOneCall) {
            for (next = first + 1; next < end && textureAt(next) == textureAt(first);)
                ++next;
            bind(step.textures[size_t(textureAt(first))], 0);
        }
        glDrawElements(
            GL_TRIANGLES, int(next - first), GL_UNSIGNED_SHORT, inBuffer(first * sizeof(uint16_t)));
        // A software renderer keeps some 40 KB for each change of texture until it has drawn.
        if (!glContext().skipsBranches && ++m_waiting % 128 == 0) glFinish();
    }
}

void Renderer::Card::draw(const Queues& q, const Mat4& viewProjection)
{
    const Rect shown = View::singleton().getViewport();
    glViewport(
        int(std::lround(shown.x)), int(std::lround(shown.y)), int(std::lround(shown.w)),
        int(std::lround(shown.h)));
    std::vector<Texture*> shownTextures;
    for (const Queues::Step& step : q.steps)
        if (step.custom < 0)
            shownTextures.insert(
                shownTextures.end(), step.textures.begin(), step.textures.begin() + long(step.textureCount));
    Texture::makePixels(std::move(shownTextures));
    // The buffers must be bound before the uploads below, which go to whatever is bound.
    bind();
    const auto corners = GLsizeiptr(q.used * sizeof(Vertex)), textures = GLsizeiptr(q.used * sizeof(float));
    // Asking for new storage lets the driver keep the old one for draws still under way, rather
    // than wait for them.
    glBufferData(GL_ARRAY_BUFFER, corners + textures, nullptr, GL_STREAM_DRAW);
    glBufferSubData(GL_ARRAY_BUFFER, 0, corners, q.vertices.data());
    glBufferSubData(GL_ARRAY_BUFFER, corners, textures, q.textures.data());
    glBufferData(
        GL_ELEMENT_ARRAY_BUFFER, GLsizeiptr(q.indices.size() * sizeof(uint16_t)), q.indices.data(),
        GL_STREAM_DRAW);
    Ref<ProgramState> bound;
    uint32_t clipped = 0;
    for (const Queues::Step& step : q.steps) {
        // Starts from 0, which matches the scissor test that `clear` switched off. For clips 0, 2,
        // 2, 0 it is enabled once and disabled once.
        if (step.clip != std::exchange(clipped, step.clip)) {
            const Queues::Clip& clip = q.clips[step.clip];
            (step.clip ? glEnable : glDisable)(GL_SCISSOR_TEST);
            glScissor(clip.x, clip.y, clip.width, clip.height);
        }
        if (step.custom < 0) {
            draw(q, step, bound, viewProjection);
            continue;
        }
        q.customs[size_t(step.custom)]();
        bind();
        // The function may have used another program, so the next step has to apply its own again.
        bound = nullptr;
    }
    glDisable(GL_SCISSOR_TEST);
}
