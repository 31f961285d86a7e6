#include "Engine/App/Application.h"

static Application* s_current = nullptr;

Application::Application()
{
    s_current = this;
}

Application* Application::current()
{
    return s_current;
}

Device& device()
{
    static Device device;
    return device;
}
