/*
 * Takes what the master server answered: notes the login server's address, and works out from the
 * type word which kind of server it is and where the update info lies.
 */
#include "app/update_info_define.h"

#include "platform/device/culture.h"

void UpdateInfoDefine::SetServerInfo(const std::string& ip, const std::string& type) {
    static const std::map<std::string, ServerType> types = {{"dev", ServerType::DEV1},
                                                            {"dev2", ServerType::DEV2},
                                                            {"rc", ServerType::RC},
                                                            {"live", ServerType::LIVE},
                                                            {"ios", ServerType::IOS}};
    IP = ip;
    // The keys are lower case, so the word is lowered first: "Live" and "LIVE" both find LIVE.
    auto found = types.find(Culture::ToLower(type));
    IsTypeNamed = found != types.end();
    if (!IsTypeNamed) return;
    TYPE = found->second;
    UpdataInfoURL = TYPE == ServerType::LIVE ? "https://" LIVE_CONTENT_ADDRESS "/updateinfo.txt"
                                             : fmt::format("http://{}/updateinfo.txt", ip);
}
