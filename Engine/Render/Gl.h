#pragma once
#include <GLES2/gl2.h>

// The graphics context as it is now. The names of GL objects die with their context: whoever keeps one keeps the
// context's number beside it.
struct GlContext {
    unsigned number = 0;       // from 1 on; 0: there is none
    bool anySize = false;      // textures of any size may repeat and have smaller levels
    bool skipsBranches = true; // of shaders; a software renderer goes through all of them
};
GlContext& glContext();
