#pragma once
#include "platform/scene/component.h"

struct QuizEventInfo;

// Says when the quiz event begins, or how it goes.
class QuizEventTile : public Component {
    COMPONENT(QuizEventTile)
public:
    void Show(const QuizEventInfo* info, bool isOnQuizServer);  // none while nothing is known of it

private:
    void Lay(bool isLocked, glm::vec2 textPlace, const char* prizePicture = "");
    void SetText(const std::string& text);
    void ShowGame(const QuizEventInfo& info);
};
