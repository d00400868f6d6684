#pragma once
#include "data/tables/ordered_map.h"

// What was refused of several things asked for together, and why: in one message, because each takes the last one's
// place.
class Refusals {
public:
    void Add(const std::string& what, const std::string& why) { m_byReason[why].push_back(what); }
    void Tell() const;  // nothing when all went well

private:
    OrderedMap<std::string, std::vector<std::string>> m_byReason;
};
