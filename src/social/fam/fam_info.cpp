/*
 * Takes people out of a fam's two lists by UID and turns the server's date texts into dates, each
 * with its own fallback, so an unreadable text replaces the old date too.
 */
#include "social/fam/fam_info.h"

#include "core/time/time_manager.h"

template <class Person>
static void RemoveFirstWithUid(std::vector<Person>& people, uint32_t uid) {
    // Only the first match goes; an unknown UID changes nothing.
    auto found = std::ranges::find(people, uid, &Person::UID);
    if (found != people.end()) people.erase(found);
}

void FamInfo::RemoveMember(uint32_t uid) {
    RemoveFirstWithUid(MemberList, uid);
}

void FamInfo::RemoveWaitingUser(uint32_t uid) {
    RemoveFirstWithUid(WaitingUser, uid);
}

void FamInfo::SetOrganizationDay(const std::string& text) {
    OrganizationDay = DateTime::TryParseServerText(text).value_or(DateTime::MinValue());
}

void FamInfo::SetBoosterDay(const std::string& text) {
    BoosterDay = DateTime::TryParseServerText(text).value_or(TimeManager::GetDateTime());
}
