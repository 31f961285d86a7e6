#pragma once
#include "Protocol/Message.h"

// 3000-3001: which kinds of notification the player has switched off

struct CMSG_SYN_CLOSE_PUSH {
    uint16_t length = 0, id = 3000;
    std::vector<int32_t> closedTypes;
    void wire(auto& w) // entries beyond the frame repeat the last one
    {
        w(length, id);
        w.count(closedTypes, 4);
        w.each(closedTypes, [&, last = 0](int32_t& type) mutable {
            if (w.reading()) type = last;
            w(type);
            last = type;
        });
    }
};
struct CMSG_CHANGE_PUSH_REQUEST {
    uint16_t length = 0, id = 3001;
    uint32_t typeId = 0;
    uint8_t closed = 0;
};
