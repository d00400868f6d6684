/*
 * Runs eight holes in two columns, of which one on each side is a gate that carries the cat
 * across. SetWarpHole draws the gates and marks them with signs; entering one shuts both, moves
 * the cat to the other and draws a new pair. The gates just closed are remembered for three
 * seconds, so that FreeHole can steer babies away from them as well. FadeIn or Open starts it all,
 * and Close resets it.
 */
#include "games/shooter/foes/spectrum_warp_holes.h"

#include "games/shooter/cat/spectrum_cat.h"
#include "games/shooter/foes/motion.h"
#include "games/shooter/foes/spectrum_trigger.h"
#include "games/shooter/kit/frames.h"
#include "games/shooter/kit/screen_parts.h"
#include "platform/device/chance.h"
#include "platform/ui/sprite.h"

REFLECT(Spectrum_WarpHoles, Component,
        FIELDS(m_holeGroup, bossPhase3HoleSpriteNames, bossPhase3BlueSprite, holeSignLeft, holeSignRight,
               holeSignCircleTransforms))

using Define = Spectrum_Define;

void Spectrum_WarpHoles::OnCreate() {
    cat = PartOfScreen<Spectrum_Cat>(*this);
    // The order of the triggers numbers the holes, row by row from the top: even ones are left,
    // odd ones right.
    for (Ref<Spectrum_Trigger> trigger : m_holeGroup->GetAllInChildren<Spectrum_Trigger>(true)) {
        SceneObject& hole = trigger->Object();
        trigger->SetAction({this, &Spectrum_WarpHoles::EnterWarpGame});
        hole.SetLocalPosition(ExitOf(int(m_holes.size())) - glm::vec3(0, 30, 0));
        m_holes.push_back({hole.Get<Sprite>(), hole.FindChild("Bright")->Get<Sprite>(), trigger});
        m_holes.back().picture->DisableLayerCheck();
    }
    Close();
}

// ---- Where things are

int Spectrum_WarpHoles::HoleAt(glm::vec3 place) {
    int row = place.y >= 320 ? 0 : place.y >= 0 ? 1 : place.y >= -320 ? 2 : 3;
    return 2 * row + (place.x >= 0 ? 1 : 0);
}

glm::vec3 Spectrum_WarpHoles::ExitOf(int hole) {
    return {-275.f + 552 * float(hole % 2), 530.f - 350 * float(hole / 2), 0};
}

// No baby comes out of a gate, nor of one that has just closed: it takes another hole of that side.
int Spectrum_WarpHoles::FreeHole(const Gates& gates, int hole) {
    // Each barred hole is paired with the other barred one of its side, so that the substitute
    // avoids both.
    const std::pair<int, int> PARTNERS[] = {{gates.left, gates.formerLeft},
                                            {gates.right, gates.formerRight},
                                            {gates.formerLeft, gates.left},
                                            {gates.formerRight, gates.right}};
    auto found = std::ranges::find(PARTNERS, hole, &std::pair<int, int>::first);
    if (found == std::end(PARTNERS)) return hole;
    // For each row, the two it may give way to, the nearer first where they differ in distance.
    constexpr int OTHER_ROWS[ROWS][2] = {{1, 2}, {0, 2}, {1, 3}, {2, 1}};
    int row = hole / 2;
    const auto& others = OTHER_ROWS[row];
    // NONE is kept as it is, since half of it could pass for a row.
    int barred = found->second == NONE ? NONE : found->second / 2;
    bool isAtEnd = row == 0 || row == ROWS - 1;
    // Rows at the end take the nearer one, middle rows draw. If hole 0 is a gate and hole 2 was
    // one, row 1 is barred, so the baby comes out of hole 4. The two choices differ, so at least
    // one is free.
    bool takesFirst = others[1] == barred || (others[0] != barred && (isAtEnd || Chance::Cosmetic().Int(0, 2) == 0));
    return 2 * others[takesFirst ? 0 : 1] + hole % 2;
}

// ---- The gates

void Spectrum_WarpHoles::SetWarpHole() {
    // Draws until the hole is neither the column's last gate nor in the row already taken. At most
    // two of the four rows are ruled out, so the loop finds one: after gates 0 and 3, a left draw
    // of 4 leaves 1 or 7 for the right.
    auto draw = [](int column, int former, int taken) {
        int hole;
        do hole = 2 * Chance::Cosmetic().Int(0, ROWS) + column;
        while (hole == former || hole / 2 == taken);
        return hole;
    };
    int left = draw(0, m_gates.left, NONE), right = draw(1, m_gates.right, left / 2);
    // The old gates become the former ones. They aren't shut here; EnterWarpGame does that before
    // it calls.
    m_gates = {left, right, m_gates.left, m_gates.right};
    // An older timer would otherwise clear the new former gates before their three seconds are
    // over.
    m_reopening.Stop();
    m_reopening = ReOpenGate();
    for (auto [gate, sign] : {std::pair(left, holeSignLeft), std::pair(right, holeSignRight)}) {
        SetGate(gate, true);
        sign->Object().SetLocalPosition(m_holes.at(size_t(gate)).picture->Object().LocalPosition() +
                                        glm::vec3(1, 50, 0));
        sign->SetAlpha(1);
    }
}

Routine Spectrum_WarpHoles::ReOpenGate() {
    co_await RealSeconds(3);
    m_gates.formerLeft = m_gates.formerRight = NONE;
}

void Spectrum_WarpHoles::SetGate(int hole, bool isOpen) {
    constexpr Color GREEN{0.5f, 1, 0.65f, 1};
    if (hole == NONE) return;
    Sprite& picture = *m_holes.at(size_t(hole)).picture;
    // Keeps the alpha, so that a change of colour doesn't show a hidden hole.
    picture.SetColor((isOpen ? GREEN : Color()).WithAlpha(picture.Alpha()));
    SceneObject& object = m_holes.at(size_t(hole)).trigger->Object();
    object.SetLayer(isOpen ? Define::itemLayer : Define::lowerUILayer);
    // Only gates can be touched; the other holes are mere pictures to the cat.
    object.Get<Collider2D>()->SetEnabled(isOpen);
}

void Spectrum_WarpHoles::EnterWarpGame(Spectrum_Trigger& trigger) {
    // The gate entered last doesn't work twice in a row; entering another one or Close lifts this.
    if (std::exchange(prevTrigger, Ref<Spectrum_Trigger>(&trigger)) == &trigger) return;
    int exit = trigger.Object().LocalPosition().x > 0 ? m_gates.left : m_gates.right;
    SetGate(m_gates.left, false);
    SetGate(m_gates.right, false);
    cat->SetPosition(m_holes.at(size_t(exit)).picture->Object().LocalPosition());
    // The cat now stands in a hole that was a gate until now. Neither column draws its last gate
    // again, so it isn't sent straight back.
    SetWarpHole();
}

// ---- Their looks

void Spectrum_WarpHoles::SetAlpha(float alpha) {
    for (const Hole& hole : m_holes) hole.picture->SetAlpha(alpha);
    bossPhase3BlueSprite->SetAlpha(alpha);
}

Routine Spectrum_WarpHoles::FadeIn() {
    constexpr float DURATION = 0.2f;
    m_animation.Stop();
    // The pictures already change during the fade, but the gates open only once it is over.
    m_animation = AnimateHole();
    for (FlightTime time; time.Seconds() < DURATION; co_await NextFrame()) SetAlpha(time.Part(DURATION));
    Open();
}

void Spectrum_WarpHoles::Open() {
    // FadeIn has started the animation already; a direct call has not.
    if (!m_animation.IsRunning()) m_animation = AnimateHole();
    SetAlpha(1);
    SetWarpHole();
}

void Spectrum_WarpHoles::Close() {
    m_animation.Stop();
    m_reopening.Stop();
    for (size_t hole = 0; hole < m_holes.size(); ++hole) SetGate(int(hole), false);
    m_gates = {};
    // Forgotten, so that the first gate works next time even if it is the same hole.
    prevTrigger = nullptr;
    ShowBeat(false);
    SetAlpha(0);
    holeSignLeft->SetAlpha(0);
    holeSignRight->SetAlpha(0);
}

void Spectrum_WarpHoles::ShowBeat(bool isBright) {
    for (size_t i = 0; i < m_holes.size(); ++i) {
        // Gates don't flash with the beat, which keeps them apart from the other holes.
        bool isGate = int(i) == m_gates.left || int(i) == m_gates.right;
        m_holes[i].bright->SetAlpha(isBright && !isGate ? 1 : 0);
    }
}

Routine Spectrum_WarpHoles::AnimateHole() {
    constexpr float FRAME = 0.2f, DEGREES = 10;  // the signs' rings start anew with each picture, and turn ever faster
    for (size_t frame = 0;; frame = (frame + 1) % bossPhase3HoleSpriteNames.size()) {
        for (const Hole& hole : m_holes) ShowFrame(*hole.picture, bossPhase3HoleSpriteNames[frame]);
        for (FlightTime time; time.Seconds() < FRAME; co_await NextFrame())
            for (Ref<SceneObject> ring : holeSignCircleTransforms) ring->Rotate({0, 0, -DEGREES * time.Seconds()});
    }
}
