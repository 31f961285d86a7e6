#pragma once
#include "Engine/Render/Gl.h"
#include "Engine/Render/Renderer_Queues.h"

// Draws with OpenGL what the queues have come to.
struct Renderer::Card {
    void contextCreated();
    void clear(GLbitfield what) const;
    void draw(const Queues& queues, const Mat4& viewProjection);

private:
    void bind() const;
    void bind(Texture* texture, unsigned unit) const;
    void draw(
        const Queues& queues, const Queues::Step& step, Ref<ProgramState>& bound, const Mat4& viewProjection);

    unsigned m_vertices = 0, m_indices = 0; // buffers
    unsigned m_waiting = 0;                 // calls that may not have been carried out
    Ref<Texture> m_white = make<Texture>(Image{1, 1, {255, 255, 255, 255}});
};
