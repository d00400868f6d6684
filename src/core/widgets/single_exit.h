#pragma once
#include "platform/scene/component.h"

enum class TextEnum : int;

// Leaves a single-player game, after a question.
class Single_Exit : public Component {
    COMPONENT(Single_Exit)
public:
    static TextEnum Question();
    void OnClick();
    void YesOrNoSquence(bool isYes);

private:
    void Show(const char* sprite) const;
};
