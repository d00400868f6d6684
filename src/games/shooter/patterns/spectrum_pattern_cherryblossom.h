/*
 * Declares a petal made of two pictures that fade into each other, and the pattern that drops such
 * petals in time with the music.
 */
#pragma once
#include "games/shooter/foes/draw.h"
#include "games/shooter/patterns/falling_pattern.h"

// A petal.
class Spectrum_Pattern_Cherryblossom_Split : public FallingTarget {
    COMPONENT(Spectrum_Pattern_Cherryblossom_Split)
public:
    void Falling(glm::vec3 start, float angle);

protected:
    Routine Flare() override;
    void Hide() override;

private:
    void Fade(float brightness);

    Ref<Sprite> cherryblossomSpriteBright;
};

// Petals fall and turn over the whole width.
class Spectrum_Pattern_Cherryblossom : public FallingPattern {
    COMPONENT(Spectrum_Pattern_Cherryblossom)
public:
    void DrawPattern() override;
    void DeletePattern() override;

protected:
    void Release(FallingTarget& target) override;

private:
    Routine Clear();

    float blockTimeSplitCount = 1;  // petals for each block
    int monsterPower = 0;
    DrawPile m_columns;
    // Holds either the dropping or the wait for the last petals, so starting one ends the other.
    Routine m_drawing;
};
