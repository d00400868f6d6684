/*
 * Animates two effects by real time: papers that fall, drift and spin, and letters that pop in one
 * after another; both keep their sprites invisible until they are started.
 */
#include "modes/outcome/confetti.h"

#include "platform/device/chance.h"
#include "platform/scene/time.h"
#include "platform/ui/sprite.h"

REFLECT(Confetti, Component, FIELDS(m_papers, Duration, m_inRows))
REFLECT(PopInLetters, Component, FIELDS(m_letters))

void Confetti::OnCreate() {
    for (const Ref<Sprite>& paper : m_papers) paper->SetAlpha(0);
}

void Confetti::Throw() {
    constexpr int LEFT = -200, RIGHT = 200, ROW = 20;
    ChanceSequence& chance = Chance::Cosmetic();
    m_pieces.clear();
    for (const Ref<Sprite>& paper : m_papers) {
        // m_pieces.size() is the number of papers placed so far, so in rows the fourth paper
        // begins between -140 and -120.
        int row = LEFT + ROW * int(m_pieces.size());
        int begin = m_inRows ? chance.Int(row, row + ROW) : chance.Int(LEFT, RIGHT);
        int size = chance.Int(10, 50);
        // A pace of 1.5 gives a drift of 50 to one side or the other, so faster papers also stray
        // further.
        float pace = chance.Float(1, 2), drift = (pace - 1) * 100;
        m_pieces.push_back({paper, float(begin), chance.Int(1, 3) == 2 ? -drift : drift, pace});
        paper->SetSize(size, size);
        paper->SetAlpha(1);
    }
    Fall();
}

Routine Confetti::Fall() {
    constexpr float DROP = 200, TURNS = 1 / 0.4f;  // a second
    double begin = Time::RealSinceStart();
    for (float time = 0; time <= Duration; time = float(Time::RealSinceStart() - begin)) {
        for (const Piece& piece : m_pieces) {
            // After one second at pace 1.5 a paper is at -300 and has turned by 1350 degrees.
            piece.paper->Object().SetLocalPosition({piece.begin + piece.drift * time, -DROP * piece.pace * time, 0});
            piece.paper->Object().SetLocalEuler(glm::vec3(-360 * TURNS * piece.pace * time));
        }
        co_await NextFrame();
    }
}

void PopInLetters::OnCreate() {
    for (const Ref<Sprite>& letter : m_letters) letter->SetAlpha(0);
}

void PopInLetters::Show() {
    for (const Ref<Sprite>& letter : m_letters) {
        letter->SetAlpha(1);
        // Keeps the letters from showing at full size before PopIn sets their first scale.
        letter->Object().SetLocalScale(glm::vec3(0));
    }
    PopIn();
}

// Each overshoots, and settles as the next one comes.
Routine PopInLetters::PopIn() {
    constexpr float STEP = 0.05f;
    constexpr int STEPS_OF_ONE = 4;
    constexpr std::array SCALES = {0.f, 1.3f, 1.2f, 1.1f, 1.f};
    // Leaves one letter's time spare at the end, so that the last one can settle: of five letters
    // it reaches 1 after 1.0 of the 1.2 seconds.
    const float seconds = STEP * float(STEPS_OF_ONE) * float(m_letters.size() + 1);
    double begin = Time::RealSinceStart();
    for (float time = 0; time <= seconds; time = float(Time::RealSinceStart() - begin)) {
        int step = int(time / STEP);
        for (const Ref<Sprite>& letter : m_letters) {
            // Each letter is four steps behind the one before. At 0.27 seconds step is 5, so the
            // first is at 1, the second at 1.3 and the third still at 0.
            letter->Object().SetLocalScale(glm::vec3(SCALES[size_t(std::clamp(step, 0, STEPS_OF_ONE))]));
            step -= STEPS_OF_ONE;
        }
        co_await NextFrame();
    }
}
