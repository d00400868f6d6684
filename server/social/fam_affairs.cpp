/*
 * Carries out what players ask about fams: founding, dissolving, renaming and handing over a whole
 * fam, and who joins, leaves, rises or is expelled. A handler checks everything first and refuses
 * with a reason, and only then uses up an item, changes the fam, answers the asker and tells the
 * others. TakeIn, TurnDown, Promote and Expel make the change and tell it without checking, so
 * their callers must have done that. Where a computer player is master, applicants are taken in
 * after a delay without anyone answering them.
 */
#include "server/social/fam_affairs.h"

#include "server/items/belongings.h"
#include "server/rooms/badges.h"
#include "server/rooms/computer_players.h"
#include "server/social/fam_office.h"
#include "server/social/fam_treasury.h"
#include "server/social/pen_pals.h"

namespace Local {

FAMILY(FamAffairs)

enum FamAffairs::Kind : uint8_t {
    FOUND = 1,  // of 387, up to NEW_MASTER
    DISSOLVE = 2,
    RENAME = 22,
    // This and NEW_MASTER are only told under 388; no handler is registered for them.
    RENAMED = 23,
    HAND_OVER = 24,
    NEW_MASTER = 25,
    APPLY = 8,  // of 389
    WITHDRAW = 9,
    ACCEPT = 11,
    TURN_DOWN = 12,
    LEAVE = 13,
    EXPEL = 14,
    PROMOTE = 15,
    DEMOTE = 16,
    INTRODUCE = 17,
    NOTICE = 18
};

// The refusal for a rank that doesn't permit something, used under 389. The handlers of 387 name
// their own reasons, as the same number differs from one to the next: 3 is a taken name in Found
// but no membership in Rename.
static constexpr uint8_t NOT_ALLOWED = 10;

// Needs at least two bytes and no space, so "A" and "My Fam" both fail.
static bool IsName(const std::string& name) {
    return name.size() > 1 && name.find(' ') == name.npos;
}

FamAffairs::FamAffairs(GameWorld& world) : Family(world) {
    On(387, FOUND, Call(&FamAffairs::Found));
    On(387, DISSOLVE, Call(&FamAffairs::Dissolve));
    On(387, RENAME, Call(&FamAffairs::Rename));
    On(387, HAND_OVER, Call(&FamAffairs::HandOver));
    On(389, APPLY, Call(&FamAffairs::Apply));
    On(389, WITHDRAW, Call(&FamAffairs::Withdraw));
    On(389, LEAVE, Call(&FamAffairs::Leave));
    // One handler serves several kinds here and below, and tells them apart by the request's kind.
    for (uint8_t kind : {ACCEPT, TURN_DOWN}) On(389, kind, Call(&FamAffairs::AnswerApplicant));
    for (uint8_t kind : {EXPEL, PROMOTE, DEMOTE}) On(389, kind, Call(&FamAffairs::ChangeMember));
    for (uint8_t kind : {INTRODUCE, NOTICE}) On(389, kind, Call(&FamAffairs::ChangeText));
    MayRefuse(387);
}

// ---- A whole fam

void FamAffairs::Found(Request& request) {
    constexpr uint8_t NAME_TAKEN = 3, IS_MEMBER = 4, HAS_APPLIED = 5, NO_CHARTER = 6;
    constexpr uint32_t CHARTER = 1;
    FamOffice& office = world.Get<FamOffice>();
    std::string name = request.Text(60);
    // Looked up early but checked last, so a player who lacks the charter still hears first about
    // a taken name or a fam they already have.
    OwnedThing* charter = request.Own<Belongings>().Find(ThingKind::GENERAL, CHARTER);
    if (!IsName(name)) return request.Refuse();
    if (office.FindByName(name)) return request.Refuse(NAME_TAKEN);
    if (office.FamOf(request.account)) return request.Refuse(IS_MEMBER);
    if (office.AppliedTo(request.account)) return request.Refuse(HAS_APPLIED);
    if (!charter) return request.Refuse(NO_CHARTER);

    request.Own<Belongings>().UseUp(*charter);
    Fams& fams = world.Shared<Fams>();
    // Raises the counter to the highest UID in use, so that no fam shares one. If the counter
    // stands at 0 and a fam has UID 7, the new fam gets 8.
    for (const Fam& fam : fams.all) fams.lastUid = std::max(fams.lastUid, fam.uid);
    Fam& fam = fams.all.emplace_back(
        Fam{.uid = ++fams.lastUid, .name = name, .masterUid = request.account.uid, .founded = world.Now()});
    office.Join(request.account, fam);
    request.Done(BodyWriter().U32(fam.uid).Text(name, 60));
    // Passes the UID rather than the reference; SendApplicants finds the fam again by itself.
    SendApplicants(fam.uid);
}

void FamAffairs::SendApplicants(uint32_t famUid) {
    constexpr size_t HOW_MANY = 3;
    FamOffice& office = world.Get<FamOffice>();
    Fam& fam = *office.Find(famUid);
    // Takes computer players in turn, a man and a woman for each index. If all are free, index 0
    // gives two and index 1 the third.
    for (size_t index = 0; fam.applicants.size() < HOW_MANY; ++index)
        for (uint8_t gender : {GameAccount::MALE, GameAccount::FEMALE}) {
            GameAccount& one = world.Get<ComputerPlayers>().Regular(gender, index);
            // The size is checked again here because one round could add two and go past the
            // limit. AppliedTo also leaves out those who wait for another fam.
            if (!office.FamOf(one) && !office.AppliedTo(one) && fam.applicants.size() < HOW_MANY)
                fam.applicants.push_back(one.uid);
        }
}

void FamAffairs::Dissolve(Request& request) {
    constexpr uint8_t NO_MEMBER = 7, NO_MASTER = 8;
    FamOffice& office = world.Get<FamOffice>();
    Fam* fam = office.FamOf(request.account);
    if (!fam) return request.Refuse(NO_MEMBER);
    if (fam->masterUid != request.account.uid) return request.Refuse(NO_MASTER);
    // The treasury is handed out while the members still belong to the fam; after the loop below
    // there would be nobody to share it among.
    world.Get<FamTreasury>().HandOut(*fam);
    for (GameAccount* member : office.Members(*fam)) {
        office.Leave(*member);
        // To the others it is news that they were expelled. The master who asked gets the answer
        // at the end instead.
        if (member != &request.account) world.Tell(*member, 390, News(EXPEL, *member));
    }
    for (const GameAccount* applicant : office.Applicants(*fam))
        world.Tell(*applicant, 390, BodyWriter().U8(TURN_DOWN).U8(DONE).U32(applicant->uid));
    // The UID is copied into the lambda, since the pointer leads into the very list whose entries
    // shift as one is erased. Don't use the fam after this line.
    std::erase_if(world.Shared<Fams>().all, [uid = fam->uid](const Fam& one) { return one.uid == uid; });
    request.Done();
}

void FamAffairs::Rename(Request& request) {
    constexpr uint8_t NO_MEMBER = 3, NO_MASTER = 4, NAME_TAKEN = 5;
    constexpr uint32_t TICKET = 24;
    FamOffice& office = world.Get<FamOffice>();
    std::string name = request.Text(60);
    OwnedThing* ticket = request.Own<Belongings>().Find(ThingKind::GENERAL, TICKET);
    Fam* fam = office.FamOf(request.account);
    if (!fam) return request.Refuse(NO_MEMBER);
    if (fam->masterUid != request.account.uid) return request.Refuse(NO_MASTER);
    if (office.FindByName(name)) return request.Refuse(NAME_TAKEN);
    // A missing ticket or an unfit name is reported last and without a reason of its own. Nothing
    // has been used up until then.
    if (!ticket || !IsName(name)) return request.Refuse();

    request.Own<Belongings>().UseUp(*ticket);
    fam->name = name;
    // Each member's badge holds a copy of the fam's name, which would go on showing the old one.
    for (GameAccount* member : office.Members(*fam)) world.Of<Badges>(*member).famName = name;
    request.Done(BodyWriter().U32(fam->uid).Text(name, 60));
    world.Game.SendAll(388, BodyWriter().U8(RENAMED).U32(fam->uid).Text(name, 60));
}

void FamAffairs::HandOver(Request& request) {
    constexpr uint8_t NO_MEMBER = 3, NO_MASTER = 4, NOT_POSSIBLE = 6;
    constexpr uint32_t TICKET = 23;
    FamOffice& office = world.Get<FamOffice>();
    GameAccount* heir = world.FindByUid(request.U32());
    OwnedThing* ticket = request.Own<Belongings>().Find(ThingKind::GENERAL, TICKET);
    Fam* fam = office.FamOf(request.account);
    if (!fam) return request.Refuse(NO_MEMBER);
    if (fam->masterUid != request.account.uid) return request.Refuse(NO_MASTER);
    // The heir must be another member of the same fam. Comparing pointers is enough, as both lead
    // to the entry in the shared list.
    if (!heir || heir == &request.account || office.FamOf(*heir) != fam) return request.Refuse(NOT_POSSIBLE);
    if (!ticket) return request.Refuse();

    request.Own<Belongings>().UseUp(*ticket);
    fam->masterUid = heir->uid;
    // The heir may have been a submaster, and would otherwise hold that rank beside the new one.
    world.Of<FamMember>(*heir).isSubmaster = false;
    request.Done(BodyWriter().U32(fam->uid).U32(heir->uid));
    world.Game.SendAll(388, BodyWriter().U8(NEW_MASTER).U32(fam->uid).U32(heir->uid));
    // The new master may be a computer player, who has to deal with those already waiting. With a
    // real master, Consider ends without doing anything.
    for (GameAccount* applicant : office.Applicants(*fam)) Consider(*applicant);
}

// ---- Who belongs to it

void FamAffairs::Apply(Request& request) {
    FamOffice& office = world.Get<FamOffice>();
    GameAccount& applicant = request.account;
    Fam* fam = office.Find(request.U32());
    // An account belongs to one fam at most and waits for one at most, so either of these stops a
    // new application.
    if (!fam || office.FamOf(applicant) || office.AppliedTo(applicant)) return request.Refuse();
    fam->applicants.push_back(applicant.uid);
    request.Done(BodyWriter().U32(fam->uid).Text(fam->name, 60));
    Consider(applicant);
}

void FamAffairs::Consider(GameAccount& applicant) {
    constexpr double CONSIDERS = 20;
    if (!world.Get<FamOffice>().AppliedTo(applicant)) return;
    // Everything is looked up anew after the delay: by then the applicant may have withdrawn or
    // been answered, and the fam may have another master. Only a computer player takes the
    // applicant in; a real master has to answer in person.
    After(CONSIDERS, [this, &applicant] {
        Fam* fam = world.Get<FamOffice>().AppliedTo(applicant);
        const GameAccount* master = fam ? world.FindByUid(fam->masterUid) : nullptr;
        if (master && IsComputer(*master)) TakeIn(*fam, applicant);
    });
}

void FamAffairs::Withdraw(Request& request) {
    Fam* fam = world.Get<FamOffice>().AppliedTo(request.account);
    if (!fam) return request.Refuse();
    std::erase(fam->applicants, request.account.uid);
    request.Done();
}

void FamAffairs::Leave(Request& request) {
    FamOffice& office = world.Get<FamOffice>();
    Fam* fam = office.FamOf(request.account);
    if (!fam) return request.Refuse();
    // A master can't simply leave, as the fam would have none; they hand it over or dissolve it.
    if (fam->masterUid == request.account.uid) return request.Refuse(NOT_ALLOWED);
    office.Leave(request.account);
    BodyWriter news = News(LEAVE, request.account);
    // The leaver no longer belongs to the fam by now, so the news goes to them separately.
    world.Tell(request.account, 390, news);
    office.Announce(*fam, 390, news);
}

void FamAffairs::AnswerApplicant(Request& request) {
    constexpr uint8_t IS_MEMBER = 4, GONE = 5, FULL = 11;
    FamOffice& office = world.Get<FamOffice>();
    GameAccount* applicant = world.FindByUid(request.U32());
    if (!office.RunsFam(request.account)) return request.Refuse(NOT_ALLOWED);
    Fam& fam = *office.FamOf(request.account);
    // The application must be to this very fam. An applicant who has a fam by now is reported as a
    // member; an unknown account, or one that has withdrawn, as gone.
    if (!applicant || office.AppliedTo(*applicant) != &fam)
        return request.Refuse(applicant && office.FamOf(*applicant) ? IS_MEMBER : GONE);
    if (request.kind == TURN_DOWN) {
        TurnDown(fam, *applicant);
        return request.Done(BodyWriter().U32(applicant->uid));
    }
    // Only taking someone in needs room, so applicants can be turned down even when the fam is
    // full.
    if (office.Members(fam).size() >= Fam::MOST_MEMBERS) return request.Refuse(FULL);
    TakeIn(fam, *applicant, &request.account);
    request.Done(BodyWriter().U32(applicant->uid).Text(applicant->name, 60).U32(fam.uid).Text(fam.name, 60));
}

void FamAffairs::ChangeMember(Request& request) {
    FamOffice& office = world.Get<FamOffice>();
    GameAccount* member = world.FindByUid(request.U32());
    // The second test is needed: two accounts without a fam would both give null and pass as
    // members of the same one.
    if (!member || !office.FamOf(*member) || office.FamOf(*member) != office.FamOf(request.account))
        return request.Refuse();
    // A submaster only expels plain members.
    uint8_t own = office.GradeOf(request.account);
    bool isAllowed = own == FamOffice::MASTER || (own == FamOffice::SUBMASTER && request.kind == EXPEL);
    // A lower grade is a higher rank, and only those ranked below the asker can be changed. So a
    // submaster can't expel the master, another submaster or themselves.
    if (!isAllowed || office.GradeOf(*member) <= own) return request.Refuse(NOT_ALLOWED);
    if (request.kind == EXPEL)
        Expel(*member, &request.account);
    else
        Promote(*member, request.kind == PROMOTE, &request.account);
    request.Done(BodyWriter().U32(member->uid).Text(member->name, 60));
}

void FamAffairs::ChangeText(Request& request) {
    FamOffice& office = world.Get<FamOffice>();
    std::string text = request.Text(1000);
    if (!office.RunsFam(request.account)) return request.Refuse(NOT_ALLOWED);
    Fam& fam = *office.FamOf(request.account);
    (request.kind == NOTICE ? fam.notice : fam.introduction) = text;
    request.Done(BodyWriter().Text(text, 1000));
    // The writer is left out, having just received the text in the answer.
    office.Announce(fam, 390, BodyWriter().U8(*request.kind).U8(DONE).Text(text, 1000), &request.account);
}

// ---- What is done, and told

BodyWriter FamAffairs::News(Kind kind, const GameAccount& about) const {
    // The start that all news about a member shares; TakeIn adds the fam's UID and name to it.
    return BodyWriter().U8(kind).U8(DONE).U32(about.uid).Text(about.name, 60);
}

// The doer is left out of the news, as the answer to their request tells them. When a computer
// master decides, there is no doer to leave out.
void FamAffairs::TakeIn(Fam& fam, GameAccount& applicant, const GameAccount* doer) {
    std::erase(fam.applicants, applicant.uid);
    world.Get<FamOffice>().Join(applicant, fam);
    BodyWriter news = News(ACCEPT, applicant).U32(fam.uid).Text(fam.name, 60);
    world.Get<FamOffice>().Announce(fam, 390, news, doer);
    if (!IsComputer(applicant)) return;
    // Keeps the UID, as the fam may be gone by then. The newcomer writes their thanks only if
    // their badge still names this fam.
    After(2, [this, uid = fam.uid, &applicant] {
        if (world.Of<Badges>(applicant).famUid == uid)
            world.Shared<FamBoards>().Write(world, uid, applicant.uid, "Thank you for having me!");
    });
}

// Only the applicant hears of it; the fam isn't told.
void FamAffairs::TurnDown(Fam& fam, const GameAccount& applicant) {
    std::erase(fam.applicants, applicant.uid);
    world.Tell(applicant, 390, BodyWriter().U8(TURN_DOWN).U8(DONE).U32(applicant.uid));
}

// Promoting and demoting set the same flag, so repeating either changes nothing but is announced
// again. The member must be in a fam.
void FamAffairs::Promote(GameAccount& member, bool isUp, const GameAccount* doer) {
    FamOffice& office = world.Get<FamOffice>();
    world.Of<FamMember>(member).isSubmaster = isUp;
    office.Announce(*office.FamOf(member), 390, News(isUp ? PROMOTE : DEMOTE, member), doer);
}

void FamAffairs::Expel(GameAccount& member, const GameAccount* doer) {
    FamOffice& office = world.Get<FamOffice>();
    const Fam& fam = *office.FamOf(member);
    // Announced before the member leaves, while they still belong to those who are told.
    office.Announce(fam, 390, News(EXPEL, member), doer);
    office.Leave(member);
}

}  // namespace Local
