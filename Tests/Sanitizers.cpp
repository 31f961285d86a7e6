// What the sanitizers pass over: libraries of the system that keep memory until the end, or whose locks the thread
// check does not see.

extern "C" const char* __lsan_default_suppressions()
{
    return "leak:libSDL2\nleak:libEGL\nleak:libGL\nleak:_dri.so\nleak:libgallium\nleak:libLLVM\n";
}

extern "C" const char* __tsan_default_suppressions()
{
    return "race:libSDL2\nrace:_dri.so\nrace:libgallium\nrace:libLLVM\n";
}
