#pragma once
#include "server/world/family.h"

namespace Local {

struct BoardPost {
    struct Comment {
        uint64_t uid = 0;
        uint32_t writer = 0;
        std::string text;
        int64_t written = 0;
        KEPT(uid, writer, text, written)
    };

    uint64_t uid = 0;
    uint8_t board = 0;
    uint32_t writer = 0;
    std::string title, text, look;
    int64_t written = 0;
    std::vector<uint32_t> likes;  // of whom
    std::vector<Comment> comments;
    KEPT(uid, board, writer, title, text, look, written, likes, comments)
};

// Everybody's posts, the oldest first.
struct BoardPosts {
    static constexpr const char* NAME = "boardPosts";
    std::vector<BoardPost> posts;
    uint64_t lastUid = 0;  // of posts and comments
    KEPT(posts, lastUid)
    void Begin(GameWorld& world);  // computer players have been here before

    BoardPost& Add(GameWorld& world, GameAccount& writer, const std::string& title, const std::string& text);
};

}  // namespace Local
