#pragma once

// Spreads the clients over the content servers.
struct AntiCache {
    // The same file on the next mirror. Systems before Android's level 21 keep to the address that they were given.
    static std::string URLAntiCacheRandomizer(const std::string& url);
};
