/*
 * Sorts a mixed list of addresses into main and patch servers, then gives Server one choice of
 * each kind and both full lists.
 */
#include "app/asset_servers.h"

#include "app/server.h"
#include "platform/device/chance.h"
#include "platform/device/text.h"
#include "platform/scene/log.h"

bool TakeAssetServers(const std::vector<std::string>& addresses) {
    constexpr std::string_view PATCH = "update::";
    std::vector<std::string> main, patch;
    for (const std::string& address : addresses) {
        if (address.empty()) continue;
        // "update::host" goes to the patch list as "host"; an address without the mark is a main
        // one.
        if (address.find(PATCH) != address.npos)
            patch.push_back(Text::Replace(address, PATCH, ""));
        else
            main.push_back(address);
    }
    // Checked before Server is touched, so a list with patch servers alone changes nothing either.
    if (main.empty()) {
        Log::Warning("The log-in server names no content server");
        return false;
    }
    // The last one is the others' reserve.
    auto choose = [](const std::vector<std::string>& servers) {
        return servers.empty() ? "" : servers[size_t(Chance::Cosmetic().Int(0, int(servers.size()) - 1))];
    };
    Server::Inst()->SetAssetURL(choose(main), choose(patch));
    Server::Inst()->SetAssetURL(main, patch);
    return true;
}
