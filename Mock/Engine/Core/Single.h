#pragma once
#include "Base/Single.h"
