#pragma once
#include "platform/scene/enums.h"

// Where the master server sends this build.
class UpdateInfoDefine {
public:
#define BUILDTYPE_LIST(X) X(DEV1, 0) X(DEV2, 1) X(RC, 2) X(LIVE, 3) X(IOS, 4)
    ENUM_IN_CLASS(ServerType, BUILDTYPE_LIST)
#undef BUILDTYPE_LIST

    static inline ServerType TYPE = ServerType::DEV1;
    static inline bool IsTypeNamed = false;  // by the master server, and not only left as it was
    static inline std::string IP;            // of the login server
    static inline std::string UpdataInfoURL;

    // A type that this build doesn't know leaves all but the address as it was.
    static void SetServerInfo(const std::string& ip, const std::string& type);
};
