/*
 * Moves a URL on to the next content server where the system's level allows it, and otherwise
 * returns it unchanged.
 */
#include "assets/anti_cache.h"

#include "app/server.h"
#include "platform/device/culture.h"
#include "platform/device/device.h"

// From "Android OS 13 / API-33 (TP1A)"; none on other systems.
static std::optional<int> AndroidLevel() {
    std::string system = Device::SystemDescription();
    size_t dash = system.find('-');
    if (dash == system.npos) return std::nullopt;
    // From "API-33 (TP1A)" this cuts "33"; without a space after the dash, the rest of the text is
    // parsed.
    return Culture::ParseInt(std::string_view(system).substr(dash + 1, system.find(' ', dash) - dash - 1));
}

std::string AntiCache::URLAntiCacheRandomizer(const std::string& url) {
    Ref<Server> server = Server::Inst();
    // An empty level compares as less than 21, so systems without one keep their URL.
    return server && AndroidLevel() >= 21 ? server->ConverNextUrl(url) : url;
}
