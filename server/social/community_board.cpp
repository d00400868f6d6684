/*
 * Runs a message board on which players show their look, like and comment on posts, and delete
 * what they wrote themselves. All posts sit in one shared list, the oldest first, and requests
 * under a single message number are told apart by their kind. A handler reads its fields in the
 * order they arrive, finds the post by UID and answers with the board's number; the two lists send
 * one answer per entry. Posts and comments take their UIDs from one counter, so a higher UID is a
 * newer entry, and paging depends on that.
 */
#include "server/social/community_board.h"

#include "platform/device/date_time.h"
#include "server/rooms/computer_players.h"
#include "server/rooms/room_messages.h"

namespace Local {

namespace {

constexpr uint8_t STYLE_BOARD = 2, LIKE = 2;

// Parts are padded with zeros to a fixed width, so five past nine reads 09:05.
std::string BoardDate(int64_t ticks) {
    DateTime date = DateTime::FromTicks(ticks);
    return fmt::format("{:04}/{:02}/{:02} {:02}:{:02}", date.Year(), date.Month(), date.Day(), date.Hour(),
                       date.Minute());
}

}  // namespace

BoardPost& BoardPosts::Add(GameWorld& world, GameAccount& writer, const std::string& title, const std::string& text) {
    // The counter is raised before use, so the first UID is 1 and 0 stays free to mean a new post
    // or comment in requests. The reference returned points into the vector and holds only until
    // posts are next added or removed.
    BoardPost post{++lastUid, STYLE_BOARD, writer.uid, title, text, LookText(world, writer), world.Now()};
    return posts.emplace_back(std::move(post));
}

void BoardPosts::Begin(GameWorld& world) {
    static constexpr std::pair<const char*, const char*> OLD_POSTS[] = {
        {"Hello board!", "My very first post. Be kind to me."},
        {"Rainy day look", "Everything matches but my umbrella."},
        {"Which shoes?", "I can't decide. Tell me what you would wear to the rooftop party."},
        {"Classic night", "We dance the arrows every evening. This is what I wear."},
        {"Found it!", "I've been looking for this top for weeks. The shop has it again."},
        {"Too colourful?", "My fam says yes. I say never."},
        {"Practice outfit", "Comfortable, and nothing flaps about during the fever."},
        {"Couple look", "Jasper has the other half of it."},
        {"Birthday!", "A gift from a friend. Isn't it lovely?"},
        {"Less is more", "Plain, simple, mine."},
        {"Monday mood", "Black coffee, soft shoes, slow songs."},
        {"Party tonight", "Room on the first server, no password. Come as you are!"}};
    // There are 1e7 ticks in a second. The cast makes the product 64 bits wide, which it needs:
    // five hours are 180,000,000,000 ticks.
    constexpr int64_t TICKS_BETWEEN = 5 * 3600 * int64_t(1e7);
    // Starts twelve steps back, and the loop adds a step before each use: the first post is 55
    // hours old and the last is written now. This keeps dates in the same order as UIDs.
    int64_t written = world.Now() - int64_t(std::size(OLD_POSTS)) * TICKS_BETWEEN;
    ComputerPlayers& computers = world.Get<ComputerPlayers>();
    for (size_t index = 0; index < std::size(OLD_POSTS); ++index) {
        uint8_t gender = index % 3 == 1 ? GameAccount::MALE : GameAccount::FEMALE;
        BoardPost& post = Add(world, computers.Regular(gender, index), OLD_POSTS[index].first, OLD_POSTS[index].second);
        post.written = written += TICKS_BETWEEN;
        // Spreads the likes unevenly without chance: the posts get 0, 5, 3, 1, 6, 4, 2 and then 0,
        // 5, 3, 1, 6.
        for (size_t fan = 0; fan < (index * 5) % 7; ++fan)
            post.likes.push_back(computers.Regular(GameAccount::MALE, fan).uid);
    }
}

class CommunityBoard : public Family {
public:
    explicit CommunityBoard(GameWorld& world) : Family(world) {
        static constexpr uint16_t ASKED = 413;
        static constexpr uint8_t WRITE = 1, DELETE = 2, LIST = 3, COMMENT = 4, DELETE_COMMENT = 5, LIST_COMMENTS = 6;
        On(ASKED, WRITE, Call(&CommunityBoard::Write));
        On(ASKED, DELETE, Call(&CommunityBoard::Delete));
        On(ASKED, LIST, Call(&CommunityBoard::List));
        On(ASKED, COMMENT, Call(&CommunityBoard::Comment));
        On(ASKED, DELETE_COMMENT, Call(&CommunityBoard::DeleteComment));
        On(ASKED, LIST_COMMENTS, Call(&CommunityBoard::ListComments));
        // The two lists stay silent when refused, as their answers are entries with no field for a
        // result. The other kinds get the same two bytes that Answer sends.
        MayRefuse(ASKED, [](Request& request) {
            uint8_t board = request.U8();
            if (request.kind != LIST && request.kind != LIST_COMMENTS) Answer(request, board, false);
        });
    }

private:
    static void Answer(Request& request, uint8_t board, bool isDone) {
        request.Answer(BodyWriter().U8(board).U8(isDone ? DONE : REFUSED));
    }

    // The pointer leads into the shared vector, so use it before a post is added or removed.
    BoardPost* Find(uint64_t uid) {
        std::vector<BoardPost>& posts = world.Shared<BoardPosts>().posts;
        auto post = std::ranges::find(posts, uid, &BoardPost::uid);
        return post == posts.end() ? nullptr : &*post;
    }

    void Write(Request& request) {
        constexpr size_t TITLE_BYTES = 200, TEXT_BYTES = 1000;
        uint8_t board = request.U8();
        uint64_t uid = request.U64();
        std::string title = request.Text(TITLE_BYTES);
        // Read only to get past it to the text.
        request.U16();
        std::string text = request.Text(TEXT_BYTES);
        // UID 0 adds a post, which passes the check of its writer at once. Any other UID edits a
        // post, and only for the one who wrote it; its look and date stay as they were.
        BoardPost* post = uid ? Find(uid) : &world.Shared<BoardPosts>().Add(world, request.account, title, text);
        if (!post || post->writer != request.account.uid) return Answer(request, board, false);
        // Add has put a new post on the style board, so the board that was asked for is set here
        // for new and edited posts alike.
        post->board = board;
        post->title = title, post->text = text;
        Answer(request, board, true);
    }

    void Delete(Request& request) {
        uint8_t board = request.U8();
        uint64_t uid = request.U64();
        // The number of posts erased serves as the result: 1 is done, and 0 means that no such
        // post exists or that somebody else wrote it.
        Answer(request, board, std::erase_if(world.Shared<BoardPosts>().posts, [&](const BoardPost& post) {
                   return post.uid == uid && post.writer == request.account.uid;
               }));
    }

    // Walks from the newest post back and sends up to ten of one board. The client passes the
    // lowest UID it has, or 0 for the first page: with posts 1 to 25 on a board, 0 brings 25 to
    // 16, and 16 then brings 15 to 6. The number is merely sent back with each entry.
    void List(Request& request) {
        constexpr int PAGE = 10;
        uint8_t board = request.U8();
        uint64_t last = request.U64();
        auto number = uint32_t(request.U64());
        int left = PAGE;
        const std::vector<BoardPost>& posts = world.Shared<BoardPosts>().posts;
        for (auto newest = posts.rbegin(); newest != posts.rend(); ++newest) {
            const BoardPost& post = *newest;
            if (post.board != board || (last && post.uid >= last)) continue;
            // Only posts that match are counted, so it is the eleventh match that ends the loop.
            if (left-- == 0) break;
            BodyWriter body;
            body.U8(board).U32(number).U64(post.uid).U64(post.uid).U32(post.writer).Text(NameOf(post.writer), 60);
            body.CountedText(post.look).Text(BoardDate(post.written), 60).Text(post.title, 200).CountedText(post.text);
            request.Answer(body.U32(uint32_t(post.comments.size())).U32(uint32_t(post.likes.size())));
        }
    }

    // Likes and comments share this request and differ by type. Only UID 0 adds something; any
    // other UID, or an unknown post, is answered as refused.
    void Comment(Request& request) {
        uint8_t board = request.U8();
        BoardPost* post = Find(request.U64());
        uint64_t uid = request.U64();
        uint32_t type = request.U32(), writer = request.account.uid;
        std::string text = request.CountedText();
        bool isNew = post && uid == 0;
        if (type == LIKE) {
            // Each account is listed once at most, so the size of the list is the number of likes.
            isNew = isNew && !std::ranges::count(post->likes, writer);
            if (isNew) post->likes.push_back(writer);
        } else if (isNew) {
            post->comments.push_back({++world.Shared<BoardPosts>().lastUid, writer, text, world.Now()});
        }
        Answer(request, board, isNew);
    }

    void DeleteComment(Request& request) {
        uint8_t board = request.U8();
        uint64_t uid = request.U64();
        size_t deleted = 0;
        // The request doesn't say which post the comment is under, so all are searched. This works
        // because no two comments share a UID.
        for (BoardPost& post : world.Shared<BoardPosts>().posts)
            deleted += std::erase_if(post.comments, [&](const BoardPost::Comment& comment) {
                return comment.uid == uid && comment.writer == request.account.uid;
            });
        Answer(request, board, deleted);
    }

    // Their texts are counted in bytes.
    void ListComments(Request& request) {
        uint8_t board = request.U8();
        const BoardPost* post = Find(request.U64());
        // An unknown post gets no answer at all, just like a post without comments.
        if (!post) return;
        for (const BoardPost::Comment& comment : post->comments) {
            // CountedText puts a count of two bytes in front. That count is cut off and replaced
            // by the length in bytes. The writer has a name so that its bytes outlive the span
            // that looks into them.
            auto bytes = [](const std::string& text) {
                BodyWriter counted = BodyWriter().CountedText(text);
                std::span<const uint8_t> units = std::span(counted.Bytes()).subspan(2);
                return BodyWriter().U16(uint16_t(units.size())).Raw(units);
            };
            BodyWriter body;
            body.U8(board).U64(post->uid).U64(comment.uid).U32(comment.writer).Text(NameOf(comment.writer), 30);
            body.U16(0).Text(BoardDate(comment.written), 30).Raw(bytes(comment.text)).U32(1);
            request.Answer(body);
        }
    }

    std::string NameOf(uint32_t uid) {
        // A UID without an account gives an empty name, so the rest of the list can still be sent.
        GameAccount* writer = world.FindByUid(uid);
        return writer ? writer->name : "";
    }
};
FAMILY(CommunityBoard)

}  // namespace Local
