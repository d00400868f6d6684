/*
 * Scrolls a column of loudspeakers past the cat and drops pick-ups from a pool at a fixed
 * interval. Scroll places the speakers each frame, while Pump changes only their pictures and
 * spectrum, so the two can run side by side. A pick-up falls by itself, flies to the cat when
 * touched and then reports back to the pool. DeletePattern lets the speakers run out; TakeBack
 * removes everything at once.
 */
#include "games/shooter/patterns/spectrum_pattern_speaker.h"

#include "core/rules/math_const.h"
#include "games/shooter/cat/spectrum_cat.h"
#include "games/shooter/foes/field_object.h"
#include "games/shooter/kit/frames.h"
#include "games/shooter/kit/screen_parts.h"
#include "platform/device/chance.h"
#include "platform/ui/sprite.h"

REFLECT(Spectrum_Pattern_Object, Component, FIELDS(itemID, shieldSpriteName, itemCollider, sprite))
REFLECT(Spectrum_Pattern_Speaker, Spectrum_Pattern,
        FIELDS(m_speakerGroup, speakerInterval, speakerMinHeight, fallingDuration, itemDropDuration, speakerNames,
               spectrumNames))

using Define = Spectrum_Define;

// ---- What falls

void Spectrum_Pattern_Object::OnCreate() {
    cat = PartOfScreen<Spectrum_Cat>(*this);
    m_pattern = Object().GetInParents<Spectrum_Pattern_Speaker>(true);
    PutAway();
}

void Spectrum_Pattern_Object::DropObject(glm::vec3 dropPoint) {
    FieldObject::BringIn(*sprite, *itemCollider, Define::enumyLayer);
    m_fall = Fall(dropPoint);
}

Routine Spectrum_Pattern_Object::Fall(glm::vec3 from) {
    constexpr float SPEED = 320, BOTTOM = -800;
    // From a drop at 700 down to -800 a pick-up that is not caught takes about 4.7 s.
    for (FlightTime time; Object().LocalPosition().y >= BOTTOM; co_await NextFrame())
        Object().SetLocalPosition(from - glm::vec3(0, SPEED * time.Seconds(), 0));
    Leave();
}

void Spectrum_Pattern_Object::OnTriggerEnter2D(Collider2D& other) {
    // Something other than the player does not count, nor does a further contact once the collider
    // is off, so a pick-up is caught once.
    if (other.Object().Tag() != Define::PLAYER_NAME || !itemCollider->IsEnabled()) return;
    itemCollider->SetEnabled(false);
    m_fall.Stop();
    m_fall = FlyToCat();
}

Routine Spectrum_Pattern_Object::FlyToCat() {
    constexpr float DURATION = 0.1f;
    // The distance is fixed at the start, but the direction and the cat's place are read anew each
    // frame. The pick-up thus closes in on a moving cat: from 200 away, it is 100 away at half
    // time.
    float distance = glm::distance(Object().LocalPosition(), cat->GetPosition());
    for (FlightTime time; time.Seconds() < DURATION; co_await NextFrame()) {
        glm::vec3 way = MathConst::GetDirection(cat->GetPosition(), Object().LocalPosition());
        Object().SetLocalPosition(cat->GetPosition() + way * distance * (1 - time.Part(DURATION)));
    }
    Leave();
    cat->AddItem(itemID, shieldSpriteName);
}

// Does not hand the pick-up back to the pool. Leave does so as well, while TakeBack refills the
// whole pool instead.
void Spectrum_Pattern_Object::PutAway() {
    m_fall.Stop();
    FieldObject::PutAway(*sprite, *itemCollider);
}

void Spectrum_Pattern_Object::Leave() {
    PutAway();
    m_pattern->RestoreDropObject(this);
}

// ---- The pattern

void Spectrum_Pattern_Speaker::OnCreate() {
    Spectrum_Pattern::OnCreate();
    m_pickUps.Fill(Object().GetAllInChildren<Spectrum_Pattern_Object>(true));
    for (Ref<SceneObject> speaker : m_speakerGroup->Children()) {
        // The first child of each speaker has to be its spectrum, with a sprite and a collider.
        Ref<SceneObject> spectrum = &speaker->Child(0);
        m_speakers.push_back(
            {speaker->Get<Sprite>(), spectrum->Get<Sprite>(), spectrum->Get<Collider2D>(), speaker->LocalPosition()});
        m_speakers.back().spectrum->DisableLayerCheck();
        spectrum->SetLayer(Define::enumyLayer);
        SetShown(m_speakers.back(), false);
    }
}

void Spectrum_Pattern_Speaker::SetShown(Speaker& speaker, bool isShown) {
    speaker.isGone = !isShown;
    speaker.picture->SetAlpha(isShown ? 1 : 0);
    speaker.spectrum->SetAlpha(0);
    // The collider is on as long as the speaker is shown, not just while the spectrum can be seen.
    speaker.collider->SetEnabled(isShown);
}

void Spectrum_Pattern_Speaker::DrawPattern() {
    isDrawing = true;
    // A redraw may come while the old speakers are still leaving; without this they would go on
    // vanishing at the edge.
    m_isClearing = false;
    for (Speaker& speaker : m_speakers) {
        ShowFrame(*speaker.picture, speakerNames.at(0));
        SetShown(speaker, true);
    }
    m_scroll.Stop();
    m_scroll = Scroll();
    m_drops.Stop();
    m_drops = DropPickUps();
}

// Once they are to go, each is gone as soon as it leaves the field.
Routine Spectrum_Pattern_Speaker::Scroll() {
    // The loop is as long as the whole row: four speakers at an interval of 300 make 1200.
    const EndlessScroll scroll{-speakerMinHeight, speakerInterval * float(m_speakers.size())};
    for (FlightTime time; isDrawing; co_await NextFrame()) {
        for (Speaker& speaker : m_speakers) {
            SceneObject& object = speaker.picture->Object();
            // Tests the place from the frame before, ahead of the new one, so that a speaker that
            // is out goes away instead of coming round again.
            if (m_isClearing && !speaker.isGone && scroll.IsOut(object.LocalPosition().y)) SetShown(speaker, false);
            if (speaker.isGone) continue;
            // One DISTANCE takes fallingDuration seconds; at a duration of 4, a quarter is done
            // after 1 s.
            float scrolled = EndlessScroll::DISTANCE * time.Seconds() / fallingDuration;
            object.SetLocalPosition({speaker.start.x, scroll.HeightOf(speaker.start.y, scrolled), 0});
        }
        // Turns false once the last speaker is gone, which ends this loop and the notes from the
        // pattern master. With no speakers at all that happens in the first frame.
        isDrawing = std::ranges::any_of(m_speakers, [](const Speaker& speaker) { return !speaker.isGone; });
    }
}

Routine Spectrum_Pattern_Speaker::DropPickUps() {
    // The first pick-up comes at once, the others after each wait. If all are out, the turn is
    // skipped.
    for (;; co_await RealSeconds(double(itemDropDuration)))
        if (Ref<Spectrum_Pattern_Object> pickUp = m_pickUps.Take())
            pickUp->DropObject({Chance::Cosmetic().Int(-200, 200), 700, 0});
}

void Spectrum_Pattern_Speaker::PlayPattern(KeyNoteRecord) {
    // A note during a pump starts it again from the first frame.
    m_pump.Stop();
    m_pump = Pump();
}

Routine Spectrum_Pattern_Speaker::Pump() {
    for (const Speaker& speaker : m_speakers) ShowFrame(*speaker.picture, speakerNames.at(1));
    for (size_t frame = 0; frame < spectrumNames.size(); ++frame) {
        for (const Speaker& speaker : m_speakers) {
            speaker.spectrum->SetSpriteName(spectrumNames[frame]);
            // Checked in each frame, because Scroll may take a speaker away in the middle of a
            // pump.
            speaker.spectrum->SetAlpha(speaker.isGone ? 0 : 1);
        }
        co_await RealSeconds(0.1);
    }
    for (const Speaker& speaker : m_speakers) {
        ShowFrame(*speaker.picture, speakerNames.at(0));
        speaker.spectrum->SetAlpha(0);
    }
}

void Spectrum_Pattern_Speaker::DeletePattern() {
    // isDrawing stays true, so the speakers still on the field keep pumping. Pick-ups already
    // falling go on too.
    m_isClearing = true;
    m_drops.Stop();
}

void Spectrum_Pattern_Speaker::TakeBack() {
    StopRoutines();
    isDrawing = false;
    for (Speaker& speaker : m_speakers) SetShown(speaker, false);
    // Stops each fall before it can report back, so Refill has to return them to the pool.
    for (Ref<Spectrum_Pattern_Object> pickUp : m_pickUps.All()) pickUp->PutAway();
    m_pickUps.Refill();
}
