#pragma once
#include "Engine/Core/Object.h"

// The values of uniforms and attributes over one program: shared by everything drawn alike, or a node's own.
class ProgramState : public Object {};
