#pragma once
#include "platform/scene/component.h"

class Label;
class Sprite;

// What a player says in a game, beside their portrait: it stands for two seconds and fades in another one. The object
// is the balloon; it may have a picture for long, middle and short lines each.
class ChatBalloon : public Component {
    COMPONENT(ChatBalloon)
public:
    void OnCreate() override { Hide(); }
    void Say(const std::string& line);
    void Hide();

private:
    Routine Fade();

    Ref<Label> m_text;
    std::string m_short, m_middle, m_long;  // sprites for up to 9 letters, up to 19, and more; none: it stays as it is
};
