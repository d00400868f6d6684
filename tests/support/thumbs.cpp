/*
 * Plays the lane game with two fingers, one for each lane, at the places of the left and right
 * keys. Play walks through the chart note by note, and Press remembers which fingers are down.
 */
#include "support/thumbs.h"

#include "games/ruradivove/lane/lane_keynote_controller.h"
#include "platform/ui/key_finger.h"
#include "support/bench.h"

LaneKeynoteController& Thumbs::Judge() {
    return *Scene::FindFirst<LaneKeynoteController>();
}

void Thumbs::Press(Lane lane, bool isOn) {
    int finger = int(lane);
    // Pressing a finger that is down, or lifting one that is up, does nothing, so Play can lift
    // both at any time.
    if (std::exchange(m_isDown[size_t(finger)], isOn) == isOn) return;
    std::optional<glm::vec2> place = KeyFinger::PlaceOf(lane == Lane::Left ? Key::Left : Key::Right);
    if (isOn && place) m_bench.Press(*place, finger);
    if (!isOn) m_bench.Release(place.value_or(glm::vec2(0)), finger);
}

void Thumbs::Tap(Lane lane) {
    Press(lane, true);
    m_bench.Step();
    Press(lane, false);
}

void Thumbs::WaitFor(float time) {
    m_bench.StepUntil([time] { return !Game() || Game()->CurrentMusicTime() >= time; }, 120);
}

bool Thumbs::Play(const ErrorOf& errorOf, const std::function<bool()>& condition, double limit) {
    constexpr float FRAME = 1 / 60.f, TAP = 0.03f, SAFELY = 0.03f;
    size_t next = 0;
    float heldUntil = 0, before = 0;
    for (int steps = int(limit / FRAME); steps > 0 && !condition(); --steps) {
        Ref<LaneSceneController> game = Game();
        float now = game ? game->CurrentMusicTime() + FRAME : 0;        // when a touch arrives
        if (now < std::exchange(before, now)) next = 0, heldUntil = 0;  // the song has begun anew
        if (game && game->IsPlaying && now >= heldUntil) {
            for (Lane lane : {Lane::Left, Lane::Right}) Press(lane, false);
            const LaneChart& chart = Judge().Chart();
            for (; next < chart.notes.size(); ++next) {
                const LaneNote& note = chart.notes[next];
                std::optional<float> error = errorOf(next);
                // A note to be left out is passed only once its time has come, so the later ones
                // wait their turn.
                if (!error && now >= note.time) continue;
                // Half a frame of leeway picks the nearest frame: a note at 10 s with no error is
                // pressed from about 9.992 s on.
                if (!error || now + FRAME / 2 < note.time + *error) break;
                if (note.lane != Lane::Right) Press(Lane::Left, true);
                if (note.lane != Lane::Left) Press(Lane::Right, true);
                // A note for both lanes is held for its length: with beats of 0.5 s and a length
                // of 3 that is 2 * 0.5 + 0.03 = 1.03 s. Until then no finger moves.
                heldUntil = now + (note.lane == Lane::Both ? chart.beatTime * float(note.length - 1) + SAFELY : TAP);
                ++next;
                break;
            }
        }
        m_bench.Step();
    }
    return condition();
}
