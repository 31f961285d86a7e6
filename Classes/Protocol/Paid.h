#pragma once

// The requests that cost gold, items, resources or a free try, or that ask for one more of something, and what answers
// them. None is sent again before that.
struct PaidRequest {
    unsigned request = 0, answer = 0; // answer 0: it has none of its own, the server tells what he has left
};
const PaidRequest* findPaid(unsigned request);    // null: it costs nothing
bool isFree(unsigned request, const char* frame); // one of a paid kind that costs nothing
bool tellsWhatIsLeft(unsigned message);           // of gold, resources or items
bool tellsWhyNot(unsigned message);               // a refusal, whatever was asked
