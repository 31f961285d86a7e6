#pragma once
#include "Engine/Core/Single.h"

// For the one file that makes the instance of a class: MADE_HERE(CUserManager);
template <class Self>
Self& Single<Self>::begin() requires(Self::kMadeInOwnFile)
{
    return makeInstance();
}
#define MADE_HERE(Self) template Self& Single<Self>::begin()
