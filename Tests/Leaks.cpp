// What the leak check of the sanitizer passes over: libraries of the system that keep their memory until the end.
extern "C" const char* __lsan_default_suppressions()
{
    return "leak:libSDL2\nleak:libEGL\nleak:libGL\nleak:_dri.so\nleak:libgallium\nleak:libLLVM\n";
}
