/*
 * Plays the bar by extrapolation. Each frame measures how far the lines have risen and plans one
 * slot for a climb, at the place nearest in x; a slot that has come due presses one key at a time
 * until its place has no more to press. The lines are gathered when a bar is found, and the slots
 * are emptied with them, so that none refers to an earlier bar.
 */
#include "platform/scene/scene.h"
#include "platform/scene/time.h"
#include "platform/ui/key_finger.h"
#include "platform/ui/sprite.h"
#include "play/classic/bar/beat_rnd_classic.h"
#include "play/classic/bar/climbing_lines.h"
#include "play/classic/bar/keynote_bar_classic.h"
#include "support/dancer_hands.h"

namespace {

// Watches lines and markers climb, works out when they will arrive, and then presses what their place shows. A note is
// a slot, however many keys it has.
class ClassicStyle : public DanceStyle {
public:
    void Play(DancerHands& dancer) override {
        if (!m_bar && !FindBar()) return;
        for (Climber& climber : m_climbers) Watch(climber, dancer);
        // The condition does the pressing: a slot that is not due stays untouched, a due one
        // presses a key and goes when PressNextKey returns false.
        std::erase_if(m_slots, [&](Slot& slot) { return dancer.IsDue(slot.time) && !PressNextKey(slot, dancer); });
    }

private:
    static constexpr double SWEET_SPOT = 0.01, BETWEEN_KEYS = 0.05, WAY_TO_BE_SURE = 150;

    struct Climber {
        Ref<SceneObject> object;
        float y = 0;
        double seenAt = 0;
        bool isPlanned = false;
    };
    struct Slot {
        Ref<BeatRnd_Classic> place;
        double time;
    };

    bool FindBar() {
        m_bar = Scene::FindFirst<KeynoteBar_Classic>();
        if (!m_bar) return false;
        m_climbers.clear();
        m_slots.clear();
        for (Ref<ClimbingLine> line : m_bar->Object().GetAllInChildren<ClimbingLine>())
            m_climbers.push_back({line->Object()});
        return true;
    }

    void Watch(Climber& climber, DancerHands& dancer) {
        double now = Time::RealSinceStart();
        float y = climber.object->LocalPosition().y, risen = y - std::exchange(climber.y, y);
        double seconds = now - std::exchange(climber.seenAt, now);
        if (y < -WAY_TO_BE_SURE) climber.isPlanned = false;
        // The first look compares with 0 and finds no rise, and a leap of more than 150 is no
        // climb, so neither is taken for a speed.
        if (climber.isPlanned || y < -WAY_TO_BE_SURE || y >= 0 || risen <= 0 || risen > WAY_TO_BE_SURE) return;
        climber.isPlanned = true;
        // Marked as planned already, so a climb that starts with the bar invisible is passed over
        // and uses up no note number.
        if (!m_bar->Object().FindChild("KeynoteBar")->Get<Widget>()->Alpha()) return;
        // At y = -100, after a rise of 5 in 1/60 s, the line needs 20 more such frames: now + 0.33
        // s.
        double arrival = now - y * seconds / risen;
        if (auto error = dancer.NextError())
            m_slots.push_back({PlaceAbove(*climber.object), arrival + SWEET_SPOT + *error});
    }

    Ref<BeatRnd_Classic> PlaceAbove(const SceneObject& line) const {
        auto distance = [&](Ref<BeatRnd_Classic> place) {
            return std::abs(place->Object().Position().x - line.Position().x);
        };
        return std::ranges::min(m_bar->Object().GetAllInChildren<BeatRnd_Classic>(), {}, distance);
    }

    // False when the slot has nothing more to press.
    static bool PressNextKey(Slot& slot, DancerHands& dancer) {
        for (Ref<SceneObject> child : slot.place->Object().Children()) {
            Ref<Sprite> key = child->Get<Sprite>();
            if (!key || !key->IsVisible()) continue;
            const std::string& picture = key->SpriteName();
            if (picture.ends_with("_miss")) return false;
            if (!picture.ends_with("_normal")) continue;
            auto button = KeyFinger::PlaceOf(picture.find("_left_") != picture.npos ? Key::Left : Key::Right);
            if (!button) return false;
            dancer.Tap(*button);
            // A late slot counts from now, so that it does not rush its remaining keys to catch
            // up.
            slot.time = std::max(slot.time, Time::RealSinceStart()) + BETWEEN_KEYS;
            // A space key is the last of its slot; after another one the slot stays and looks
            // again.
            return picture.find("_space_") == picture.npos;
        }
        return false;
    }

    Ref<KeynoteBar_Classic> m_bar;
    std::vector<Climber> m_climbers;
    std::vector<Slot> m_slots;
};

}  // namespace

std::unique_ptr<DanceStyle> MakeClassicStyle() {
    return std::make_unique<ClassicStyle>();
}
