/*
 * Gives a sprite a program state made from the named program.
 */
#include "Render/EffectSprite.h"

#include "Render/ShaderMgr.h"

void EffectSprite::initShader(const std::string& program)
{
    setProgramState(ShaderMgr::createProgramState(program));
}
