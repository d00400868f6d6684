/*
 * Shows a line of chat in a balloon sized to its length, then lets a routine fade it out.
 */
#include "games/common/chat_balloon.h"

#include "platform/device/text.h"
#include "platform/scene/time.h"
#include "platform/ui/label.h"
#include "platform/ui/sprite.h"

REFLECT(ChatBalloon, Component, FIELDS(m_text, m_short, m_middle, m_long))

void ChatBalloon::Say(const std::string& line) {
    constexpr size_t SHORT = 9, MIDDLE = 19;
    // Ends the fade of an earlier line, which would otherwise dim this one too soon.
    StopRoutines();
    Ref<Sprite> balloon = Object().Get<Sprite>();
    // Counted in UTF-16 units, not bytes: a Korean syllable takes three bytes in UTF-8 but counts
    // as one here.
    size_t letters = Text::ToUtf16(line).size();
    const std::string& picture = letters <= SHORT ? m_short : letters <= MIDDLE ? m_middle : m_long;
    if (!picture.empty()) {
        balloon->SetSpriteName(picture);
        balloon->MakePixelPerfect();
    }
    m_text->SetText(line);
    balloon->SetAlpha(1);
    Fade();
}

Routine ChatBalloon::Fade() {
    constexpr float STANDS = 2;
    co_await Seconds(STANDS);
    Ref<Sprite> balloon = Object().Get<Sprite>();
    // Subtracting the frame time makes the fade last one second at any frame rate.
    for (float alpha = 1; alpha > 0; alpha -= Time::Delta()) {
        balloon->SetAlpha(alpha);
        co_await NextFrame();
    }
    Hide();
}

void ChatBalloon::Hide() {
    StopRoutines();
    Object().Get<Sprite>()->SetAlpha(0);
}
