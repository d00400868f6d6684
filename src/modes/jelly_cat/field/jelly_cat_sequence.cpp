/*
 * Cycles through numbered pictures until its time is up: Play sets the range and shows the first,
 * and OnFrame counts down both the total time and the current picture's.
 */
#include "modes/jelly_cat/field/jelly_cat_sequence.h"

#include "platform/scene/time.h"
#include "platform/ui/sprite.h"

REFLECT(JellyCat_Sequence, Component, FIELDS(sprite, default_fps))

void JellyCat_Sequence::Play(std::string name, int first, int last, float seconds) {
    m_name = std::move(name);
    m_first = index = first;
    m_last = last;
    PlayTime = seconds;
    ShowFrame();
}

void JellyCat_Sequence::ShowFrame() {
    sprite->SetSpriteName(fmt::format("{}_{:02}", m_name, index));
    index = index < m_last ? index + 1 : m_first;
    // Holds the seconds left for this picture, while `index` already names the next.
    fps = default_fps;
}

void JellyCat_Sequence::OnFrame() {
    if (PlayTime <= 0) return;
    PlayTime -= Time::Delta();
    fps -= Time::Delta();
    if (PlayTime <= 0)
        sprite->SetSpriteName("");
    else if (fps <= 0)
        ShowFrame();
}
