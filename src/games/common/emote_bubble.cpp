/*
 * Plays an emote over a portrait slot from two independent clocks, one for the pictures and one
 * for the breath. Play clears the last emote, places the sprites for the new kind and shows its
 * first frame; OnFrame then asks the Emotes functions what to show at the time that has passed.
 * The sprites are hidden through their alpha, and the slot swells and shrinks around its rest
 * scale.
 */
#include "games/common/emote_bubble.h"

#include "avatar/animation/animation_records.h"
#include "platform/scene/scene_object.h"
#include "platform/scene/time.h"
#include "platform/ui/sprite.h"

REFLECT(EmoteBubble, Component,
        FIELDS(m_background, m_mark, m_drop, m_slot, m_isMirrored, m_laughsTheOtherWay, m_breath))

static constexpr float FRAMES_PER_SECOND = 30;
static constexpr glm::vec3 TURNED{0, 180, 0};

void EmoteBubble::OnCreate() {
    // Has to come before Stop, which may scale the slot.
    if (!m_slot) m_slot = Object().Parent();
    Stop();
}

void EmoteBubble::Play(const EmotionAniInfo& emotion, bool breathes) {
    // Also puts the slot back to its rest scale if the last breath was cut short.
    Stop();
    m_kind = Emotes::KindOf(emotion.EmotionType);
    // From seconds to the frames in which the Emotes functions count: 2 seconds become 60.
    m_length = emotion.PlayTime * FRAMES_PER_SECOND;
    m_began = Time::RealSinceStart();
    Place();
    if (breathes) Breathe();
    ShowFrames(0);
}

void EmoteBubble::Breathe() {
    m_breathBegan = Time::RealSinceStart();
}

void EmoteBubble::Stop() {
    m_kind = Emotes::Kind::None;
    for (Ref<Sprite> sprite : {m_background, m_mark, m_drop}) sprite->SetAlpha(0);
    // Only a breath under way has changed the scale; otherwise the slot is left alone.
    if (m_breathBegan >= 0) m_slot->SetLocalScale(glm::vec3(m_restScale));
    m_breathBegan = -1;
}

void EmoteBubble::Place() {
    using enum Emotes::Kind;
    // The two flags cancel each other: a mirrored slot that laughs the other way is drawn like a
    // plain one.
    bool laughsMirrored = m_isMirrored != m_laughsTheOtherWay;
    bool isTurned = m_kind == Handcuff || (m_kind == Smile ? laughsMirrored : m_isMirrored);
    m_background->Object().SetLocalEuler(isTurned ? TURNED : glm::vec3(0));

    // The holder is moved instead of the mark, because Show sets the mark's own place in each
    // visible frame.
    SceneObject& holder = *m_mark->Object().Parent();
    holder.SetLocalEuler(m_kind == Sweat && m_isMirrored ? TURNED : glm::vec3(0));
    switch (m_kind) {
        case Question:
            holder.SetLocalPosition({m_isMirrored ? -8 : 21, 51, 0});
            break;
        case Handcuff:
            holder.SetLocalPosition({-66, 35, 0});
            break;
        case Sweat:
            holder.SetLocalPosition({m_isMirrored ? -82 : 82, 70, 0});
            break;
        case Smile:
            holder.SetLocalPosition({laughsMirrored ? -5 : 5, 41, 0});
            break;
        default:
            break;
    }
}

void EmoteBubble::OnFrame() {
    constexpr double BREATH_SECONDS = 2;
    double now = Time::RealSinceStart();
    if (m_kind != Emotes::Kind::None) ShowFrames(float(now - m_began) * FRAMES_PER_SECOND);
    if (m_breathBegan < 0) return;
    double time = now - m_breathBegan;
    // Rises for one second and falls for another: with 0.07 a slot at rest scale 1 reaches 1.07
    // after one second and is at 1.035 after half a second or one and a half.
    float breath = time < BREATH_SECONDS ? float(std::min(time, BREATH_SECONDS - time)) * m_breath : 0;
    m_slot->SetLocalScale(glm::vec3(m_restScale + breath));
    // Ends only after the scale was set with a breath of 0, so the slot comes to rest exactly.
    if (time >= BREATH_SECONDS) m_breathBegan = -1;
}

static void Show(Sprite& sprite, const Emotes::Frame& frame, const std::string& picture, glm::vec3 place = {0, 0, 0}) {
    sprite.SetAlpha(frame.alpha);
    if (frame.alpha <= 0) return;
    // The size is fitted only when the picture changes. An empty name keeps the sprite as it is,
    // as for the drop.
    if (!picture.empty() && sprite.SpriteName() != picture) {
        sprite.SetSpriteName(picture);
        sprite.MakePixelPerfect();
    }
    place.x += frame.slide;
    sprite.Object().SetLocalPlace(place, FromEuler({0, 0, frame.tilt}), glm::vec3(frame.scale));
    // The height squashes the holder, not the sprite, whose own scale is already in use.
    sprite.Object().Parent()->SetLocalScale({1, frame.height, 1});
}

void EmoteBubble::ShowFrames(float time) {
    using enum Emotes::Kind;
    Emotes::Frame ground = Emotes::Background(m_kind, time, m_length);
    Emotes::Frame mark = Emotes::Mark(m_kind, time, m_length);
    Emotes::Frame drop = Emotes::Drop(m_kind, time);
    const char* name = m_kind == Question   ? "question"
                       : m_kind == Handcuff ? "exclamation"
                       : m_kind == Sweat    ? "flurry"
                                            : "lol";

    m_background->SetAlpha(ground.alpha);
    // Pictures count from 0 but sprite names from 1: picture 0 of a question is
    // slot_question_frame01.
    if (ground.alpha > 0) m_background->SetSpriteName(fmt::format("slot_{}_frame{:02}", name, ground.picture + 1));
    std::string picture = m_kind == Handcuff ? "slot_exclamation_mark"
                          : m_kind == Smile  ? fmt::format("slot_lol_mark_{:02}", mark.picture + 1)
                          : m_kind == Question
                              ? fmt::format("slot_question_mark0{}_{:02}", m_isMirrored ? 2 : 1, mark.picture + 1)
                              : fmt::format("slot_flurry_mark01_{:02}", mark.picture + 1);
    Show(*m_mark, mark, picture);
    // Place doesn't move the drop's holder, so mirroring is done here through the sign of x.
    Show(*m_drop, drop, "", {m_isMirrored ? 66 : -66, 118, 0});
}
