#pragma once
#include "Engine/Widgets/Widget.h"

// The work of a tap. If it asks the server for something and shows nothing else, a spinner turns on what he has tapped until
// all of it is answered, in the middle of the screen if that has closed; who taps for more sees it there.
void tapped(Widget& button, const std::function<void()>& work);
