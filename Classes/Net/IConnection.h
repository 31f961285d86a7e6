#pragma once
#include "Net/CMsg.h"

// Where frames go and come from: the socket, or the local server in the same process.
class IConnection {
public:
    virtual ~IConnection() = default;
    virtual bool sendMsg(const unsigned char* frame, int length) = 0; // false: it will never arrive
    virtual std::unique_ptr<CMsg> PickMsg() = 0;                      // the oldest received frame, or null
    virtual void disConnectAndClearData() {}
};
