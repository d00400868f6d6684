#pragma once
#include "platform/scene/component.h"

// Leaves a single-player game, after a question.
class Single_Exit : public Component {
    COMPONENT(Single_Exit)
public:
    void OnClick();
    void YesOrNoSquence(bool isYes);

private:
    void Show(const char* sprite) const;
};
