/*
 * Plays notes whose rings close around their heads. Each frame goes over the field's notes and
 * first brings a note's Aim up to date from its ring, then touches, holds or lets go by what its
 * head shows. An Aim is kept under the note's address and outlives its time on the screen, so an
 * object that is used again starts over once its ring widens.
 */
#include "platform/render/camera.h"
#include "platform/scene/time.h"
#include "platform/ui/panel.h"
#include "play/bubble/notes/bubble_define.h"
#include "play/bubble/notes/key_note.h"
#include "play/bubble/notes/key_note_head.h"
#include "play/bubble/notes/note_field.h"
#include "support/dancer_hands.h"

namespace {

// Reads a note's time from its ring and its kind from its head.
class BubbleStyle : public DanceStyle {
public:
    void Play(DancerHands& dancer) override {
        if (!m_field) m_field = Scene::FindFirst<NoteField>();
        if (!m_field) return;
        for (Ref<InGame_KeyNote> note : m_field->Object().GetAllInChildren<InGame_KeyNote>(true)) {
            Aim& aim = m_aims[note.Get()];
            Watch(*note, aim, dancer);
            Touch(*note, aim, dancer);
        }
    }

private:
    struct Aim {
        int ringWidth = 0;
        double time = 0;              // of the note, or of a chain's next tap
        std::optional<double> error;  // none once there is nothing more to do
        std::optional<int> finger;
        bool isTouched = false;
    };

    static glm::vec2 PlaceOf(const InGame_KeyNote& note) {
        return note.Head->Sprite->GetPanel()->GetCamera()->WorldToScreen(note.Head->Object().Position());
    }

    static void Watch(const InGame_KeyNote& note, Aim& aim, DancerHands& dancer) {
        constexpr int FULL = 320, CLOSED = 135;
        int width = note.Object().IsActive() && note.Ring->IsShown() ? note.Ring->Sprite->Width() : 0;
        // A closing ring shrinks, so one wider than a frame ago belongs to a new note. Out of
        // sight counts as 0.
        bool isNew = width > std::exchange(aim.ringWidth, width);
        if (isNew) {
            // Overwriting the Aim would lose the finger's number and leave it down.
            if (aim.finger) dancer.Release(*aim.finger);
            aim = {.ringWidth = width, .error = dancer.NextError()};
        }
        // A width of 320 puts the tap 0.74 s ahead, 141 only 0.06 s. At 140 and below the last
        // estimate stands, and after the first touch the time is counted on by Touch.
        if (!aim.isTouched && (isNew || width > CLOSED + 5))
            aim.time = Time::RealSinceStart() + 0.04 + 0.7 * (width + 0.5 - CLOSED) / (FULL - CLOSED);
    }

    static void Touch(const InGame_KeyNote& note, Aim& aim, DancerHands& dancer) {
        constexpr double BETWEEN_TAPS = 0.1;
        std::string_view look = note.Head->Sprite->SpriteName();
        if (!note.Object().IsActive() || !note.Head->IsShown() || look == BubbleDefine::MissHeadSpriteName) {
            // Emptied as it is released: a second Release of the same finger would throw.
            if (aim.finger) dancer.Release(*std::exchange(aim.finger, std::nullopt));
            aim.error.reset();
        }
        if (aim.finger) return dancer.Move(*aim.finger, PlaceOf(note));
        if (!aim.error || !dancer.IsDue(aim.time + *aim.error)) return;
        aim.isTouched = true;
        aim.time += BETWEEN_TAPS;
        if (look == BubbleDefine::HeadSpriteNames[int(eKeyNoteKind::Long)])
            aim.finger = dancer.Press(PlaceOf(note));
        else
            dancer.Tap(PlaceOf(note));
    }

    Ref<NoteField> m_field;
    std::map<const InGame_KeyNote*, Aim> m_aims;
};

}  // namespace

std::unique_ptr<DanceStyle> MakeBubbleStyle() {
    return std::make_unique<BubbleStyle>();
}
