#pragma once
#include "avatar/model/figure_char.h"

// A post of the community board.
struct FreeBBSTextData {
    uint64_t TextUID = 0;
    uint64_t VisualUID = 0;  // the number that players read
    uint32_t WriterUID = 0;
    std::string WriterName;
    std::optional<FigureChar> Costume;  // the writer's look of then
    std::string WrittenDay;
    std::string Title, Context;
    uint32_t CommentCount = 0, LikeCount = 0;
};

struct FreeBBSCommentData {
    static constexpr uint32_t LIKE = 2;

    uint64_t TextUID = 0;  // of the post
    uint64_t CommentUID = 0;
    uint32_t WriterUID = 0;
    std::string WriterName;
    std::optional<FigureChar> Costume;
    std::string WrittenDay;
    std::string Context;
    uint32_t CommentType = 0;
};
