/*
 * Lets players open the cells of prize boards. Look deals a board when there is none or the last
 * one is over, Draw takes the price, opens a cell and sends its prize as a letter, and Reset ends
 * a player's own board for a price. Boards of type 3 and up are public: they lie in shared state,
 * m_guests tells who hears of each draw, and a chain of timers lets the computer draw as long as
 * somebody has looked lately. A finished board stays as it is until the next Look.
 */
#include "server/shop/draw_boards.h"

#include "server/items/belongings.h"
#include "server/social/post_office.h"
#include "server/world/family.h"

namespace Local {

// Deals the draw boards from the prize table, and keeps what lies under closed cells to itself.
class DrawTable : public Family {
public:
    explicit DrawTable(GameWorld& world) : Family(world) {
        On(ASKED, LOOK, Call(&DrawTable::Look));
        On(ASKED, DRAW, Call(&DrawTable::Draw));
        On(ASKED, RESET, Call(&DrawTable::Reset));
        MayRefuse(ASKED, [](Request& request) {
            request.SkipRest();
            request.Refuse();
        });
    }

    void OnLeave(GameAccount& account) override { m_guests.erase(account.uid); }

private:
    static constexpr uint16_t ASKED = 458, TOLD = 459;
    static constexpr uint8_t LOOK = 1, DRAW = 2, RESET = 3, REVEAL = 4;
    static constexpr int64_t NOTHING = 6, ONCE_MORE = 7;  // instead of a prize's period

    // cameAt is the time of the last Look, in ticks. Draws don't renew it.
    struct Guest {
        uint32_t board = 0;
        int64_t cameAt = 0;
    };

    const Row* RowOf(uint32_t number) const { return world.Tables.Find("tbl_paperdraw", "paperdraw_seq", number); }
    const Row& PrizeOf(const DrawCell& cell) const {
        return *world.Tables.Find("tbl_paperdraw_reward", "seq", cell.prize);
    }
    static bool IsPublic(const Row& row) { return row.Number("paperdraw_type") >= 3; }

    DrawBoard& BoardOf(GameAccount& player, const Row& row) {
        auto number = uint32_t(row.Number("paperdraw_seq"));
        // The type of the board decides whose shelf it lies on. A board that was never dealt has
        // no cells, by which Look knows that it must deal.
        auto& shelf = IsPublic(row) ? world.Shared<DrawBoards>() : world.Of<DrawBoards>(player);
        return shelf.boards[number];
    }

    void Deal(uint32_t number, DrawBoard& board) {
        // Clears everything but the deal number, which goes up by one. TriesOf tells a new deal
        // from the old one by that number.
        board = {.deal = board.deal + 1};
        // A prize with a reward_count of 3 gets three cells. They are added in the table's order,
        // so the shuffle below is what hides where they lie.
        for (const Row& prize : world.Tables.Rows("tbl_paperdraw_reward"))
            if (prize.Number("paperdraw_seq") == number)
                board.cells.resize(board.cells.size() + size_t(prize.Number("reward_count")),
                                   {uint32_t(prize.Number("seq"))});
        std::ranges::shuffle(board.cells, world.Dice);
    }

    uint32_t& TriesOf(GameAccount& player, uint32_t number, const DrawBoard& board) {
        auto& [deal, tries] = world.Of<DrawTries>(player).byBoard[number];
        // Tries belong to one deal. When the stored number differs from the board's, they start
        // again from 0, so nobody has to reset the players of a public board. The caller gets a
        // reference and can count up through it.
        if (std::exchange(deal, board.deal) != board.deal) tries = 0;
        return tries;
    }

    // Each draw costs a tenth more than the one before.
    static uint32_t PriceAfter(const Row& row, uint32_t tries) {
        auto price = uint32_t(row.Number("draw_point_val"));
        // The tenth is one of the first price, not of the last, and is rounded down: 100 becomes
        // 110, then 120, and 15 after three tries is 15 + 45 / 10 = 19.
        return price + price * tries / 10;
    }

    BodyWriter Describe(const DrawBoard& board) const {
        BodyWriter body;
        body.U32(uint32_t(board.cells.size()));
        for (const DrawCell& cell : board.cells) {
            bool isShown = cell.isOpen || board.isOver;
            // A closed cell is sent as zeros, so clients can't learn its prize before it is opened
            // or the board is over. Prizes are given for both genders, as guests of either may
            // look on.
            auto shown = [&](const char* column) { return isShown ? PrizeOf(cell).Number(column) : 0; };
            body.Bool(isShown);
            for (const char* gender : {"man_", "woman_"}) {
                std::string item = std::string(gender) + "item";
                body.U8(uint8_t(shown((item + "type").c_str()))).U32(uint32_t(shown((item + "seq").c_str())));
                body.U8(uint8_t(shown((item + "owner").c_str())));
            }
        }
        return body;
    }

    // After a draw, with its cell.
    BodyWriter Describe(GameAccount& player, const Row& row, const DrawBoard& board, uint32_t cell = 0) {
        auto number = uint32_t(row.Number("paperdraw_seq"));
        // Tries and price are this player's own, and the price is that of the next draw. So Draw
        // has to count its try before it calls this.
        uint32_t tries = TriesOf(player, number, board);
        BodyWriter body;
        body.U32(number).U32(cell).U32(uint32_t(row.Number("reward_max_count"))).U32(tries);
        return body.U32(uint32_t(row.Number("draw_point_type"))).U32(PriceAfter(row, tries)).Raw(Describe(board));
    }

    void Look(Request& request) {
        uint32_t number = request.U32();
        const Row* row = RowOf(number);
        if (!row) return request.Refuse();
        DrawBoard& board = BoardOf(request.account, *row);
        if (board.cells.empty() || board.isOver) Deal(number, board);
        request.Done(Describe(request.account, *row, board));
        m_guests.erase(request.account.uid);  // who looks at another board has left the last one
        if (!IsPublic(*row)) return;
        m_guests[request.account.uid] = {number, world.Now()};
        // Only the Look that first puts the board into m_watched starts the computer. Otherwise
        // each visitor would add another chain of draws.
        if (m_watched.insert(number).second) LetComputerDraw(number);
    }

    bool Pay(GameAccount& player, const Row& row, uint32_t tries) {
        constexpr int64_t WITH_ITEMS = 3;
        Belongings& own = world.Of<Belongings>(player);
        auto type = uint32_t(row.Number("draw_point_type"));
        uint32_t price = PriceAfter(row, tries);
        if (row.Number("draw_pay_type") != WITH_ITEMS) return own.Pay(uint8_t(type), price);
        OwnedThing* things = own.Find(ThingKind::GENERAL, type);
        // Here the price is a number of things, not of coins, and a stack that is too small stays
        // untouched.
        if (!things || things->count < price) return false;
        // All but the last are taken off the count directly, and UseUp takes the last. A price of
        // 5 means four steps here and one there.
        for (; price > 1; --price) --things->count;
        own.UseUp(*things);
        return true;
    }

    void Draw(Request& request) {
        uint32_t number = request.U32(), cell = request.U32();
        const Row* row = RowOf(number);
        if (!row) return request.Refuse();
        DrawBoard& board = BoardOf(request.account, *row);
        uint32_t& tries = TriesOf(request.account, number, board);
        // The range is checked first, since the cell number comes from the client and is used as
        // an index right after.
        bool isClosed = cell < board.cells.size() && !board.cells[cell].isOpen && !board.isOver;
        if (!isClosed || tries >= row->Number("reward_max_count")) return request.Refuse();
        const Row& prize = PrizeOf(board.cells[cell]);
        // A cell that lets the player draw once more costs nothing and doesn't count as a try. The
        // prize has an owner column for each gender, so this depends on who draws.
        bool isFree = OwnerOf(request.account, prize) == ONCE_MORE;
        // The last thing that can fail. From here on the draw goes through, so nothing is paid for
        // a refused one.
        if (!isFree && !Pay(request.account, *row, tries)) return request.Refuse();
        tries += !isFree;
        board.cells[cell].isOpen = true;
        request.Done(Describe(request.account, *row, board, cell));
        SendPrize(request.account, prize);
        // The drawer has the answer already, so only the other guests are told. The prize that
        // ends the board comes after that, and reveals all cells to the drawer as well.
        TellGuests(*row, board, cell, &request.account);
        if (prize.Number("is_reset") == 1) End(request.account, *row, board);
    }

    void Reset(Request& request) {
        uint32_t number = request.U32();
        const Row* row = RowOf(number);
        // No single player can reset a public board.
        if (!row || IsPublic(*row) || row->Number("is_reset_button") != 1) return request.Refuse();
        DrawBoard& board = BoardOf(request.account, *row);
        auto price = uint32_t(row->Number("reset_point_val"));
        // Without a paid draw in this deal there is nothing to reset. Pay stands last, so that a
        // reset refused for another reason takes no money.
        bool isPaid = !board.isOver && TriesOf(request.account, number, board) > 0 &&
                      request.Own<Belongings>().Pay(uint8_t(row->Number("reset_point_type")), price);
        if (!isPaid) return request.Refuse();
        // Describes the board before End marks it as over, so the cells still closed are revealed
        // only by the message that End sends. The new board is dealt by the next Look.
        request.Done(Describe(request.account, *row, board));
        End(request.account, *row, board);
    }

    // Everybody sees what was left.
    void End(GameAccount& player, const Row& row, DrawBoard& board) {
        // Must come before Describe, which shows closed cells only when the board is over.
        board.isOver = true;
        BodyWriter all = BodyWriter().U8(REVEAL).Raw(Describe(board));
        if (!IsPublic(row)) return world.Tell(player, TOLD, all);
        for (GameAccount* guest : GuestsOf(uint32_t(row.Number("paperdraw_seq")))) world.Tell(*guest, TOLD, all);
    }

    static int64_t OwnerOf(const GameAccount& player, const Row& prize) {
        return prize.Number(player.gender == GameAccount::FEMALE ? "woman_itemowner" : "man_itemowner");
    }

    void SendPrize(GameAccount& player, const Row& prize) {
        int64_t owner = OwnerOf(player, prize);
        // These two values stand where other prizes have their period, so there is nothing to
        // send. For the rest the same column goes into the letter as the period.
        if (owner == NOTHING || owner == ONCE_MORE) return;
        std::string item = player.gender == GameAccount::FEMALE ? "woman_item" : "man_item";
        Letter letter{Letter::PRESENT_OF_THE_GAME, prize.Text("sender"), prize.Text("message")};
        letter.thing = uint8_t(prize.Number(item + "type"));
        letter.id = uint32_t(prize.Number(item + "seq"));
        letter.period = uint8_t(owner);
        world.Get<PostOffice>().Deliver(player, letter);
    }

    // ---- At a public board

    std::vector<GameAccount*> GuestsOf(uint32_t number) {
        std::vector<GameAccount*> guests;
        // Callers use these pointers without a check. That relies on OnLeave, which strikes out
        // whoever leaves.
        for (const auto& [uid, guest] : m_guests)
            if (guest.board == number) guests.push_back(world.FindByUid(uid));
        return guests;
    }

    void TellGuests(const Row& row, const DrawBoard& board, uint32_t cell, const GameAccount* except) {
        if (!IsPublic(row)) return;
        for (GameAccount* guest : GuestsOf(uint32_t(row.Number("paperdraw_seq")))) {
            if (guest == except) continue;
            BodyWriter news;
            // Written anew for each guest, because tries and price differ between them.
            world.Tell(*guest, TOLD, news.U8(DRAW).U8(DONE).Raw(Describe(*guest, row, board, cell)));
        }
    }

    // Nobody says goodbye to a board, so after a while the computer stops. Its guests still hear how it ends.
    void LetComputerDraw(uint32_t number) {
        constexpr double PAUSE = 7, STAY = 90;
        // Each round sets one timer for the next. A tick is 100 nanoseconds, so 90 seconds are
        // 900,000,000. After a single Look at a quiet board the computer draws about 12 times,
        // from second 7 to second 84, and stops at 91.
        After(PAUSE, [this, number] {
            bool isWatched = std::ranges::any_of(m_guests, [&](const auto& guest) {
                return guest.second.board == number && world.Now() - guest.second.cameAt <= int64_t(STAY * 10'000'000);
            });
            // Taken out of m_watched, so that the next Look can start the chain again.
            if (!isWatched) return void(m_watched.erase(number));
            DrawForComputer(*RowOf(number), world.Shared<DrawBoards>().boards[number]);
            LetComputerDraw(number);
        });
    }

    // The computer's luck leaves the great prize to people.
    void DrawForComputer(const Row& row, DrawBoard& board) {
        std::vector<uint32_t> closed;
        // Cells whose prize ends the board are left out, so only a player's draw can end it. When
        // no others are left the computer just waits.
        for (uint32_t cell = 0; cell < board.cells.size(); ++cell)
            if (!board.cells[cell].isOpen && PrizeOf(board.cells[cell]).Number("is_reset") != 1) closed.push_back(cell);
        if (closed.empty() || board.isOver) return;
        uint32_t cell = closed[world.Dice() % closed.size()];
        board.cells[cell].isOpen = true;
        // Nobody is left out, as no player has had an answer for this draw.
        TellGuests(row, board, cell, nullptr);
    }

    std::map<uint32_t, Guest> m_guests;  // who has last looked at which public board, by uid
    std::set<uint32_t> m_watched;        // the boards at which the computer draws
};
FAMILY(DrawTable)

}  // namespace Local
