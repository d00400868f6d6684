/*
 * Takes notes for fams' boards, deletes them and hands them out page by page, with the shared
 * FamBoards as the store. Writing needs the board of one's own fam, deleting needs the note's
 * writer or somebody who runs the fam, and reading needs neither. Three seconds after a player's
 * note, a computer player of that fam writes one too.
 */
#include "server/items/belongings.h"
#include "server/rooms/computer_players.h"
#include "server/social/fam_office.h"
#include "server/social/pen_pals.h"

namespace Local {

// What is written on fams' boards. Everybody may read them.
class FamBoardKeeper : public Family {
public:
    explicit FamBoardKeeper(GameWorld& world) : Family(world) {
        On(393, WRITE, Call(&FamBoardKeeper::Write));
        On(393, DELETE, Call(&FamBoardKeeper::Delete));
        On(393, READ, Call(&FamBoardKeeper::Read));
        MayRefuse(393);
    }

private:
    static constexpr uint8_t WRITE = 1, DELETE = 2, READ = 3;

    void Write(Request& request) {
        const Fam* own = world.Get<FamOffice>().FamOf(request.account);
        uint32_t uid = request.U32();
        std::string text = request.CountedText();
        if (!own || own->uid != uid || text.empty() || world.Rules.IsChatBanned()) return request.Refuse();
        world.Shared<FamBoards>().Write(world, uid, request.account.uid, text);
        request.Done();
        // Keeps the uid and no pointer, since a fam may move or be dissolved in the meantime.
        // Reply looks it up again and writes nothing if it is gone.
        After(3, [this, uid] { Reply(uid); });
    }

    // One of the computer players, if the fam has any.
    void Reply(uint32_t famUid) {
        const Fam* fam = world.Get<FamOffice>().Find(famUid);
        if (const GameAccount* member = fam ? world.Get<FamOffice>().AnyComputer(*fam) : nullptr)
            world.Shared<FamBoards>().Write(world, famUid, member->uid, FriendlyWords(world));
    }

    void Delete(Request& request) {
        FamOffice& office = world.Get<FamOffice>();
        FamBoards& boards = world.Shared<FamBoards>();
        auto [famUid, note] = boards.Find(request.U64());
        const Fam* own = office.FamOf(request.account);
        bool runsIt = own && own->uid == famUid && office.RunsFam(request.account);
        // The note is tested first because its writer is read through the pointer, and Delete
        // comes last so that it runs only for those who may.
        request.DoneIf(note && (note->writer == request.account.uid || runsIt) && boards.Delete(note->uid));
    }

    void Read(Request& request) {
        uint32_t famUid = request.U32();
        uint64_t below = request.U64();
        // Writer 0 is no account but the game itself, as when a bell is rung, and the client gets
        // that as a flag.
        for (const Note* note : world.Shared<FamBoards>().PageBelow(famUid, below))
            request.Answer(NoteBoards::Describe(world, famUid, *note).Bool(note->writer == 0));
    }
};
FAMILY(FamBoardKeeper)

}  // namespace Local
