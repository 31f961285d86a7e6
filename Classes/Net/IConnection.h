#pragma once
#include "Engine/Core/Signal.h"
#include "Net/CMsg.h"

#include <string>

enum class coState {
    Idle,
    ConnectLogin, // asked for
    ConnectGame,
    ReconnectGame,
    ConnectQuick,
    LoginServer, // connected
    GameServer,
    QuickLogin,
    ConnectFailed,
    SocketFailed,
    Closed,
};

// Where frames go and come from: the socket, or the local server in the same process.
class IConnection {
public:
    Signal<coState, bool> connectResult; // what was asked for, and whether it succeeded
    Signal<> connectionFailed;           // it was connected, and nobody closed it here

    virtual ~IConnection() = default;
    // Ends the connection before. False: it can't be tried, and no result follows.
    virtual bool connectServer(const std::string& /*host*/, uint16_t /*port*/, coState /*request*/)
    {
        return false;
    }
    virtual coState getConnectState() const { return coState::Idle; }
    virtual bool sendMsg(const unsigned char* frame, int length) = 0; // false: it will never arrive
    virtual std::unique_ptr<CMsg> PickMsg() = 0;                      // the oldest received frame, or null
    virtual void disConnectAndClearData() {}
};
