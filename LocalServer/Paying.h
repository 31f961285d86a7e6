#pragma once

// The present request has cost gold or items. `Protocol/Paid.cpp` has to know it then, or it could be paid for twice.
inline bool s_hasPaid = false;
