#pragma once
#include "modes/mole/mole_types.h"
#include "platform/scene/scene_object.h"

class Atlas;
class Sprite;
class TweenAlpha;

// A tap on a mole of a mission, or one that it was owed.
struct MoleResult {
    uint32_t mission;
    MoleTap tap;
};
using TellResult = Callback<void(MoleResult result)>;

// When a mole is to be seen: it rises, looks out for half of that time, and sinks in as much.
struct MoleTiming {
    double begin = 0;  // of the rise, on the clock
    double rise = 1;

    // 1 while it is in its hole, 0 at the top; none when it is gone for good.
    std::optional<float> DepthAt(double time) const;
};
MoleTap GradeTap(MoleType mole, float depth);

// One hole with its mole.
class MoleComponent : public Component {
    COMPONENT(MoleComponent)
public:
    void OnCreate() override;
    void OnFrame() override;

    void ShowMole(MoleType type, uint32_t mission, MoleTiming timing);
    void OnClick();
    void SetGame(Callback<double()> clock, TellResult tell);

private:
    void Settle();  // the taps that are still owed are misses
    void PlaceMole(float depth);
    Routine IDrawBonus(std::string sprite, Ref<Sprite> bonus);

    Ref<Sprite> Mole, Mask, Helmet, Punch, Light, Bonus, Bonus2;
    std::optional<MoleTiming> m_timing;  // while it is out
    MoleType m_type{};
    uint32_t m_mission = 0;
    size_t m_hp = 0;  // taps still owed
    float m_depth = 1;
    Callback<double()> m_clock;
    TellResult m_tell;
    std::array<Routine, 2> m_bonuses;
};

// A number with a sprite for each digit. More than they can show are nines.
class ScoreSprite : public Component {
    COMPONENT(ScoreSprite)
public:
    bool SetScore(uint32_t score);  // whether it is another one

private:
    std::vector<Ref<Sprite>> Sprites;      // the highest digit first
    std::vector<std::string> SpriteNames;  // of the digits
    uint32_t m_currentScore = 0;
};

// The screen of the mole game: the holes, and the player's own score with whoever watches it.
class Ingame_MoleManager : public Component {
    COMPONENT(Ingame_MoleManager)
public:
    static Ref<Ingame_MoleManager> Find();
    void OnCreate() override;

    void Play(float beat, Callback<double()> clock, TellResult tell);
    void OnReset();  // all holes are free again

    void ShowMole(MoleType type, uint32_t mission, MoleTiming timing);  // in one that is drawn for all players
    void SetScore(uint32_t score);
    void TakeCountDown(SceneObject& countDown);  // to a place where it covers no hole
    void ShowOver() { m_over->SetActive(true); }

private:
    Routine PlaySpriteAnimation();

    std::shared_ptr<Atlas> m_themeAtlas;  // another look of everything; none for the usual one
    std::vector<Ref<MoleComponent>> Moles;
    std::vector<size_t> m_free;
    Ref<ScoreSprite> m_score;
    Ref<Sprite> MainSprite;                // it cheers at each new score
    std::vector<std::string> SpriteNames;  // the first is how it rests
    float Duration = 0.6f;                 // of all of them
    Ref<TweenAlpha> m_moleScoreGlow;
    Ref<SceneObject> m_countDown, m_over;
    Routine m_animation;
};
