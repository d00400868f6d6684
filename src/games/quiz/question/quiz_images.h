#pragma once
#include "platform/scene/component.h"

class Texture;
struct ABInfo;

struct QuizImageData {
    std::shared_ptr<ABInfo> info;
    std::shared_ptr<Texture> texture;
};

// The pictures of a game's questions. It stands beside the game's manager, and lets go of them with it.
class QuizImages : public Component {
    COMPONENT(QuizImages)
public:
    // Ends when the question's picture is there, when it has none, or when it can't be had: then the question is asked
    // without it.
    Routine DownLoadImageProcess(uint32_t id);
    Routine DownLoadImage(uint32_t id, Callback<void()> complete);
    std::shared_ptr<Texture> Of(int id) const;  // or none

    std::map<int, QuizImageData> quizImage;  // by question
};
