#pragma once
#include "platform/scene/enums.h"

#define SERVERTYPE_LIST(X) X(Normal, 0) X(Novice, 1) X(Quiz, 101)
ENUM(ServerType, SERVERTYPE_LIST)

namespace CustomFunction {
ServerType GetServerType(uint32_t uid);
}  // namespace CustomFunction

// A game server, as the login server lists it.
struct ServerInfo {
    uint32_t UID = 0;
    std::string ServerName;
    std::string IP;
    uint16_t Port = 0;
    int UserCount = 0;
    ServerType Type = ServerType::Normal;
};
