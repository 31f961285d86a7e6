#pragma once

// What costs nothing, but changes something: a reward that he takes, a league that he joins. Nobody would see that it got
// lost with the line, so he is told. Else it is a question, and asked again.
bool isFreeOrder(unsigned request, const char* frame);
