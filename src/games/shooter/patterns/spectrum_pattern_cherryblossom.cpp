/*
 * Rains petals at a pace set by the music's block time. DropAll hands each petal to Release, which
 * arms it and starts its fall. Stopping ends the supply, but isDrawing stays true until the last
 * petal is back.
 */
#include "games/shooter/patterns/spectrum_pattern_cherryblossom.h"

#include "games/shooter/foes/motion.h"
#include "games/shooter/play/spectrum_music_player.h"
#include "platform/ui/sprite.h"

REFLECT(Spectrum_Pattern_Cherryblossom_Split, FallingTarget, FIELDS(cherryblossomSpriteBright))
REFLECT(Spectrum_Pattern_Cherryblossom, FallingPattern, FIELDS(blockTimeSplitCount, monsterPower))

// ---- A petal

void Spectrum_Pattern_Cherryblossom_Split::Falling(glm::vec3 start, float angle) {
    constexpr float SPEED = 256, SPIN = 72;
    Fall(start, SPEED, angle, SPIN);
    Fade(0);
}

void Spectrum_Pattern_Cherryblossom_Split::Fade(float brightness) {
    m_picture->SetAlpha(1 - brightness);
    cherryblossomSpriteBright->SetAlpha(brightness);
}

void Spectrum_Pattern_Cherryblossom_Split::Hide() {
    FallingTarget::Hide();
    cherryblossomSpriteBright->SetAlpha(0);
}

Routine Spectrum_Pattern_Cherryblossom_Split::Flare() {
    constexpr float DURATION = 0.2f;
    // Brightness rises and falls in a straight line: 0 at the start, 0.5 after 0.05 s, 1 after 0.1
    // s, then back.
    for (FlightTime time; time.Seconds() < DURATION; co_await NextFrame())
        Fade(1 - std::abs(1 - 2 * time.Part(DURATION)));
    Fade(0);
}

// ---- The pattern

void Spectrum_Pattern_Cherryblossom::DrawPattern() {
    isDrawing = true;
    m_drawing.Stop();
    // A block time of 0.6 s and a count of 3 give a petal every 0.2 s.
    m_drawing = DropAll(musicPlayer->Chart().GetBlockTime() / blockTimeSplitCount);
}

void Spectrum_Pattern_Cherryblossom::Release(FallingTarget& target) {
    constexpr int COLUMNS = 15, FIRST = -350, STEP = 50;
    constexpr float HEIGHT = 700, JITTER = 25;  // towards the middle
    auto x = float(FIRST + STEP * m_columns.Draw(COLUMNS));
    ChanceSequence& chance = Chance::Cosmetic();
    // Column 0 is at -350 and column 14 at 350; shifting inwards keeps both within that width.
    x += chance.Float(0, JITTER) * (x < 0 ? 1.f : -1.f);
    target.Arm(ShotTarget::HIT, monsterPower, 0);
    static_cast<Spectrum_Pattern_Cherryblossom_Split&>(target).Falling({x, HEIGHT, 0}, float(chance.Int(0, 360)));
}

void Spectrum_Pattern_Cherryblossom::DeletePattern() {
    m_drawing.Stop();
    // Clear takes the place of DropAll in m_drawing, so a new DrawPattern also cancels this wait.
    m_drawing = Clear();
}

Routine Spectrum_Pattern_Cherryblossom::Clear() {
    co_await Until([this] { return AreAllBack(); });
    isDrawing = false;
}
