#pragma once

// The requests that cost gold, items, resources or a free try, or that ask for one more of something: none is sent again
// before the server has answered.
bool costsSomething(unsigned request, const char* frame);
