/*
 * Queues stencil state changes as custom commands of the renderer.
 */
#include "Render/StencilNodes.h"

#include "Engine/Render/Gl.h"
#include "Engine/Render/Renderer.h"

void StenciExclusiveNode::draw(Renderer& renderer, const Mat4&)
{
    renderer.addCustom([] {
        glEnable(GL_STENCIL_TEST);
        glStencilMask(0xff);
        // Passes where 1 > stored: a 0 passes and becomes 1, after which 1 > 1 fails.
        glStencilFunc(GL_GREATER, 1, 0xff);
        glStencilOp(GL_KEEP, GL_KEEP, GL_REPLACE);
    });
}

void StenciCloseNode::draw(Renderer& renderer, const Mat4&)
{
    renderer.addCustom([] { glDisable(GL_STENCIL_TEST); });
}

void StencilClearNode::draw(Renderer& renderer, const Mat4&)
{
    renderer.addCustom([] {});
}
