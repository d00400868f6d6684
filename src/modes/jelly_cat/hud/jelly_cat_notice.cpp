/*
 * Turns a notice into the two strings that the event hub carries, and back. The second joins the
 * fields with '|', such as TEAM_A|0.5|1.2 for a gauge. When read, an unknown kind or team becomes
 * NONE, and a missing number stays 0.
 */
#include "modes/jelly_cat/hud/jelly_cat_notice.h"

#include "events/event_hub.h"
#include "platform/device/text.h"
#include "room/room_types.h"

JellyCatNotice JellyCatNotice::Read(const std::string& param, const std::string& param1) {
    JellyCatNotice notice{EnumFromName<JELLY_PARAM>(param).value_or(JELLY_PARAM::NONE)};
    std::vector<std::string> parts = Text::Split(param1, '|');
    if (!parts.empty()) notice.team = EnumFromName<TEAM>(parts[0]).value_or(TEAM::NONE);
    if (parts.size() > 1) notice.value = std::strtof(parts[1].c_str(), nullptr);
    if (parts.size() > 2) notice.seconds = std::strtof(parts[2].c_str(), nullptr);
    return notice;
}

void JellyCatNotice::Raise() const {
    // Stands for kinds that carry no values.
    std::string values = "NULL";
    if (kind == JELLY_PARAM::WARNING) values = fmt::format("{}|{}", EnumName(team), value);
    if (kind == JELLY_PARAM::BULLET) values = fmt::format("{}|{}|{}", EnumName(team), value, seconds);
    EventHub::RecvJellyCatParam(EnumName(kind), values);
}
