#pragma once
#include "Base/SSTimer.h"

// Tells the server that a time has ended, so that it gives what that brings. Again until the handle is dropped: the server's
// clock may still be a moment behind, or the report gets lost. A slow server hears it twice, so it must not be an order that
// means something else by then.
DelayCallerPtr reportEnd(int64_t seconds, std::function<void()> report);

// The same for a time that the server tells, by its clock: until it tells another one, whatever else its answers say.
class ReportedEnd {
public:
    void await(int64_t endSec, std::function<void()> report); // 0: there is none

private:
    int64_t m_endSec = 0;
    DelayCallerPtr m_report;
};
