#pragma once

// The requests that cost gold, items or a free try, and what answers them. None is sent again before that.
struct PaidRequest {
    unsigned request = 0, answer = 0; // answer 0: it has none of its own, the server tells what has changed
};
const PaidRequest* findPaid(unsigned request); // null: it costs nothing
