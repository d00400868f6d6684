#include "server/social/fam_office.h"

#include "platform/device/date_time.h"
#include "server/rooms/badges.h"
#include "server/social/pen_pals.h"

namespace Local {

FAMILY(FamOffice)

namespace {

constexpr uint8_t MEMBERSHIP = 3, RECORD = 6, MEMBERS = 7, APPLICANTS = 10;
constexpr uint8_t MASTER = 1, NORMAL = 3;
constexpr uint32_t MOST_MEMBERS = 50;

// Whoever leaves a fam isn't taken in again.
struct FamWelcome {
    static constexpr const char* NAME = "famWelcome";
    bool isPast = false;
    KEPT(isPast)
};

}  // namespace

FamOffice::FamOffice(GameWorld& world) : Family(world) {
    On(389, MEMBERSHIP, Call(&FamOffice::TellMembership));
    On(389, RECORD, Call(&FamOffice::Describe));
    On(389, APPLICANTS, [](Request& request) { request.Done(BodyWriter().U8(0)); });
}

Fam* FamOffice::FamOf(GameAccount& account) {
    std::vector<Fam>& fams = world.Shared<Fams>().all;
    auto found = std::ranges::find(fams, world.Of<Badges>(account).famUid, &Fam::uid);
    return found == fams.end() ? nullptr : &*found;
}

void FamOffice::Join(GameAccount& account, const Fam& fam) {
    Badges& badges = world.Of<Badges>(account);
    std::tie(badges.famUid, badges.famName) = std::tie(fam.uid, fam.name);
}

std::vector<GameAccount*> FamOffice::Members(const Fam& fam) {
    std::vector<GameAccount*> members;
    for (const auto& account : world.Accounts)
        if (world.Of<Badges>(*account).famUid == fam.uid) members.push_back(account.get());
    return members;
}

void FamOffice::TellMembership(Request& request) {
    std::vector<Fam>& fams = world.Shared<Fams>().all;
    Fam* fam = FamOf(request.account);
    if (!fam && m_isOpen && !fams.empty() && !std::exchange(request.Own<FamWelcome>().isPast, true)) {
        fam = &fams.front();
        Join(request.account, *fam);
    }
    if (!fam) return request.Done(BodyWriter().Bool(false).U32(0).Text("", 60).U32(0));
    request.Done(BodyWriter().Bool(true).U32(fam->uid).Text(fam->name, 60).U32(fam->level));
}

// The members follow in a message of their own.
void FamOffice::Describe(Request& request) {
    const std::vector<Fam>& fams = world.Shared<Fams>().all;
    auto fam = std::ranges::find(fams, request.Text(60), &Fam::name);
    if (fam == fams.end()) return request.Refuse();
    const GameAccount* master = world.FindByUid(fam->masterUid);
    BodyWriter body;
    body.U32(fam->uid).Text(fam->name, 60).U32(fam->level).U32(fam->points);
    body.U32(fam->masterUid).U8(master ? master->gender : GameAccount::MALE).Text(master ? master->name : "", 60);
    body.Text("2026/01/01-12:00:00:000", 60).Text("Dance with us!", 1000).Text("", 1000);
    body.U32(MOST_MEMBERS).U32(uint32_t(Members(*fam).size())).Text("", 60).U32(fam->cash).U32(fam->beat);
    request.Done(body.U32(0).U32(0));
    ListMembers(request.account, *fam);
}

void FamOffice::ListMembers(const GameAccount& asker, const Fam& fam) {
    std::vector<GameAccount*> members = Members(fam);
    BodyWriter list;
    list.U8(MEMBERS).U8(DONE).U8(uint8_t(members.size()));
    for (const GameAccount* member : members) {
        bool isOnline = IsComputer(*member) || world.SessionOf(*member);
        DateTime today = DateTime::FromTicks(world.Now());
        list.U32(member->uid).U8(member->gender).Text(member->name, 60).Bool(isOnline);
        list.U8(member->uid == fam.masterUid ? MASTER : NORMAL).U32(0);
        list.U16(uint16_t(today.Year())).U8(uint8_t(today.Month())).U8(uint8_t(today.Day()));
        list.U8(uint8_t(today.Hour())).U8(uint8_t(today.Minute())).U8(uint8_t(today.Second())).U32(0);
    }
    world.Tell(asker, 390, list);
}

}  // namespace Local
