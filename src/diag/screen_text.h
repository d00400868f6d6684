#pragma once
#include "platform/scene/entity.h"
#include "platform/scene/shapes.h"

class Label;
class ScreenButton;

// Plain lines and buttons over everything else, for developers' aids. Places are pixels from the upper left corner, y
// downwards. Whoever shows some names all of them anew in each frame:
//   m_lines.Begin();
//   m_lines.Draw("DEV", {0, 700, 100, 50}, 20, Color());
class ScreenText {
public:
    ScreenText() = default;
    ~ScreenText();
    ScreenText(const ScreenText&) = delete;

    void Begin();
    // The place is the upper left corner and the room to the right and below; what needs more takes it.
    void Draw(const std::string& text, const Rect& place, int fontSize, const Color& color);
    // Whether it has been pressed since the last frame.
    bool Button(const std::string& text, const Rect& place, int fontSize = 20);

private:
    std::vector<Ref<Label>> m_labels;
    std::vector<Ref<ScreenButton>> m_buttons;
    size_t m_used = 0, m_usedButtons = 0;
};
