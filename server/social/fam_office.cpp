/*
 * Looks up fams and their members for the other families, and answers clients who ask about them.
 * Membership is kept on the account, as the fam's uid in its Badges, while the master and the
 * applicants are kept on the Fam. Members therefore searches the accounts, and Join and Leave
 * change only the account's side. News for a whole fam goes through Announce, which builds on
 * Members. Earn adds up points and raises the fam's level.
 */
#include "server/social/fam_office.h"

#include "platform/device/date_time.h"
#include "server/items/belongings.h"
#include "server/rooms/badges.h"
#include "server/rooms/computer_players.h"
#include "server/social/pen_pals.h"

namespace Local {

FAMILY(FamOffice)

namespace {

// The numbers are of two sorts: MEMBERSHIP, RECORD and APPLICANTS are requests that come under
// 389, the others open the news sent under 390.
constexpr uint8_t MEMBERSHIP = 3, CAME = 4, WENT = 5, RECORD = 6, MEMBERS = 7, APPLICANTS = 10, LEVEL = 20;

// The field may be a member pointer or a function, as std::ranges::find applies it to each fam
// before comparing. AppliedTo uses that to look for the first fam for which its test gives true.
template <class Value, class Field>
Fam* FindBy(GameWorld& world, const Value& value, Field field) {
    std::vector<Fam>& fams = world.Shared<Fams>().all;
    auto found = std::ranges::find(fams, value, field);
    return found == fams.end() ? nullptr : &*found;
}

}  // namespace

FamOffice::FamOffice(GameWorld& world) : Family(world) {
    On(389, MEMBERSHIP, Call(&FamOffice::TellMembership));
    On(389, RECORD, Call(&FamOffice::Describe));
    On(389, APPLICANTS, Call(&FamOffice::ListApplicants));
}

// ---- Who belongs where

Fam* FamOffice::Find(uint32_t uid) {
    return FindBy(world, uid, &Fam::uid);
}

Fam* FamOffice::FindByName(const std::string& name) {
    return FindBy(world, name, &Fam::name);
}

Fam* FamOffice::FamOf(GameAccount& account) {
    // Leave sets the uid to 0, so this gives null for those without a fam as long as no fam has
    // the uid 0.
    return Find(world.Of<Badges>(account).famUid);
}

Fam* FamOffice::AppliedTo(const GameAccount& account) {
    return FindBy(world, true, [&](const Fam& fam) { return std::ranges::count(fam.applicants, account.uid) > 0; });
}

// The fam says who its master is, and that is asked before the member's own submaster mark.
// Somebody without a fam counts as NORMAL, so RunsFam is false for them too.
uint8_t FamOffice::GradeOf(GameAccount& member) {
    const Fam* fam = FamOf(member);
    if (fam && fam->masterUid == member.uid) return MASTER;
    return fam && world.Of<FamMember>(member).isSubmaster ? SUBMASTER : NORMAL;
}

bool FamOffice::RunsFam(GameAccount& account) {
    return GradeOf(account) != NORMAL;
}

// Goes through all accounts, online or not, computer players included.
std::vector<GameAccount*> FamOffice::Members(const Fam& fam) {
    std::vector<GameAccount*> members;
    for (const auto& account : world.Accounts)
        if (world.Of<Badges>(*account).famUid == fam.uid) members.push_back(account.get());
    return members;
}

// In the order of the fam's own list. Uids that no longer lead to an account are passed over.
std::vector<GameAccount*> FamOffice::Applicants(const Fam& fam) {
    std::vector<GameAccount*> applicants;
    for (uint32_t uid : fam.applicants)
        if (GameAccount* applicant = world.FindByUid(uid)) applicants.push_back(applicant);
    return applicants;
}

GameAccount* FamOffice::AnyComputer(const Fam& fam) {
    std::vector<GameAccount*> members = Members(fam);
    std::erase_if(members, [](const GameAccount* member) { return !IsComputer(*member); });
    // The empty case is settled here, so that AnyOf has at least one to choose from.
    return members.empty() ? nullptr : AnyOf(world, members);
}

void FamOffice::Announce(const Fam& fam, uint16_t type, const BodyWriter& news, const GameAccount* except) {
    for (const GameAccount* member : Members(fam))
        if (member != except) world.Tell(*member, type, news);
}

void FamOffice::Join(GameAccount& account, const Fam& fam) {
    Badges& badges = world.Of<Badges>(account);
    // The badges hold a copy of the name. Changing the fam's name doesn't change it there.
    std::tie(badges.famUid, badges.famName) = std::tie(fam.uid, fam.name);
    // A blank record, so that points, contribution and a submaster's rank from an earlier fam
    // don't come along.
    world.Of<FamMember>(account) = {};
}

void FamOffice::Leave(GameAccount& account) {
    Badges& badges = world.Of<Badges>(account);
    badges.famUid = 0;
    badges.famName.clear();
    world.Of<FamMember>(account) = {};
}

// While the bell's time lasts, 30 points count as 60, and that doubled number goes to the fam, to
// the member and, during an event, to the member's contribution as well.
void FamOffice::Earn(GameAccount& account, uint32_t points) {
    Fam* fam = FamOf(account);
    if (!fam) return;
    if (world.Now() < fam->bellUntil) points *= 2;
    FamMember& member = world.Of<FamMember>(account);
    fam->points += points;
    member.points += points;
    if (fam->event.IsRunning(world.Now())) member.contribution += points;
    // EXP is compared with all the points ever earned, which aren't used up by a new level. One
    // call raises the level by one at most, and without a row for the next level it stays.
    const Row* next = world.Tables.Find("famleveltable", "LEVEL", fam->level + 1);
    if (next && fam->points >= next->Number("EXP")) Announce(*fam, 390, BodyWriter().U8(LEVEL).U32(++fam->level));
}

void FamOffice::OnLeave(GameAccount& account) {
    world.Of<FamMember>(account).lastSeen = world.Now();
    TellPresence(account, false);
}

void FamOffice::TellPresence(GameAccount& account, bool isOnline) {
    const Fam* fam = FamOf(account);
    if (fam) Announce(*fam, 390, BodyWriter().U8(isOnline ? CAME : WENT).U8(0).Text(account.name, 60), &account);
}

// ---- What clients ask

// Whoever has applied to a fam is told its name too.
void FamOffice::TellMembership(Request& request) {
    const Fam* own = FamOf(request.account);
    // One's own fam goes before one applied to. An applicant gets the fam's uid and name, but
    // false for membership and 0 for the level.
    const Fam* fam = own ? own : AppliedTo(request.account);
    if (!fam) return request.Done(BodyWriter().Bool(false).U32(0).Text("", 60).U32(0));
    request.Done(BodyWriter().Bool(own).U32(fam->uid).Text(fam->name, 60).U32(own ? fam->level : 0));
}

// The members follow in a message of their own.
void FamOffice::Describe(Request& request) {
    // Searched by name, so the asker can look at fams other than their own.
    const Fam* fam = FindByName(request.Text(60));
    if (!fam) return request.Refuse();
    const GameAccount* master = world.FindByUid(fam->masterUid);
    BodyWriter body;
    body.U32(fam->uid).Text(fam->name, 60).U32(fam->level).U32(fam->points);
    // If the master's account is gone, a gender and an empty name still fill their places, because
    // the client reads the fields by position.
    body.U32(fam->masterUid).U8(master ? master->gender : GameAccount::MALE).Text(master ? master->name : "", 60);
    body.Text(DateText(fam->founded ? fam->founded : world.Now()), 60).Text(fam->introduction, 1000);
    body.Text(fam->notice, 1000);
    body.U32(Fam::MOST_MEMBERS).U32(uint32_t(Members(*fam).size()));
    body.Text(fam->bellUntil ? DateText(fam->bellUntil) : "", 60).U32(fam->cash).U32(fam->beat);
    request.Done(body.U32(fam->skin).U32(fam->background));
    ListMembers(request.account, *fam);
}

void FamOffice::ListMembers(const GameAccount& asker, const Fam& fam) {
    std::vector<GameAccount*> members = Members(fam);
    BodyWriter list;
    list.U8(MEMBERS).U8(DONE).U8(uint8_t(members.size()));
    for (GameAccount* member : members) {
        const FamMember& place = world.Of<FamMember>(*member);
        // Computer players count as online without a session, and whoever is online was last seen
        // now. The stored time is used for the rest alone.
        bool isOnline = IsComputer(*member) || world.SessionOf(*member);
        DateTime seen = DateTime::FromTicks(isOnline ? world.Now() : place.lastSeen);
        list.U32(member->uid).U8(member->gender).Text(member->name, 60).Bool(isOnline);
        list.U8(GradeOf(*member)).U32(place.points);
        list.U16(uint16_t(seen.Year())).U8(uint8_t(seen.Month())).U8(uint8_t(seen.Day()));
        list.U8(uint8_t(seen.Hour())).U8(uint8_t(seen.Minute())).U8(uint8_t(seen.Second())).U32(place.contribution);
    }
    world.Tell(asker, 390, list);
}

void FamOffice::ListApplicants(Request& request) {
    constexpr uint8_t NOT_ALLOWED = 10;
    if (!RunsFam(request.account)) return request.Refuse(NOT_ALLOWED);
    constexpr size_t MOST = 200;  // at a time: a message holds no more
    // FamOf can't be null here, since RunsFam has just been true. The limit of 200 also keeps the
    // count within its one byte.
    std::vector<GameAccount*> applicants = Applicants(*FamOf(request.account));
    applicants.resize(std::min(applicants.size(), MOST));
    BodyWriter list;
    list.U8(uint8_t(applicants.size()));
    for (const GameAccount* one : applicants) list.U32(one->uid).U8(one->gender).Text(one->name, 60);
    request.Done(list);
}

}  // namespace Local
