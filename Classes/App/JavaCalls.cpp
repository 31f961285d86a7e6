#include "App/JavaCalls.h"

#include <algorithm>

static const std::string kOwnPackage = "com/pennywold/game/"; // when Java doesn't say

std::string getAndroidPackageName()
{
    std::string path = java().get<std::string>("com/InvokeHelper", "getAndroidPackageName", "");
    if (path.empty()) return kOwnPackage;
    std::replace(path.begin(), path.end(), '.', '/');
    if (path.back() != '/') path += '/';
    return path;
}
