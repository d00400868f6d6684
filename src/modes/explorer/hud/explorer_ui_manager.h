#pragma once
#include "platform/scene/scene_object.h"

class DamageNumberChild;
class Explorer_UIHitTime;
class Explorer_UIIntro;
class Explorer_UILife;
class Explorer_UIOutrage;
class Explorer_UIScore;
class Explorer_UIState;
class Explorer_UITurn;
class Explorer_UIWarning;
class GrayscaleEffect;
enum class eSoundEffect : int;
struct ExplorerData;

// The screen of a fight with a boss. Teams are counted from 0.
class Explorer_UIManager : public Component {
    COMPONENT(Explorer_UIManager)
public:
    void OnDestroy() override;

    void SetMember(const ExplorerData& explorer, uint8_t slot, bool isOwn);
    void Intro();
    void Appear();
    void IngameStart();

    // ---- Turns
    void NextTurn(bool isDealerTurn, bool isOwnTurn);
    void Outrage(uint8_t phase, bool isLate);  // late: the turn has already begun, and only the boss's face changes
    void Trap();
    void SetTrapUI(size_t team, bool isTrapped);  // it shows with the next turn
    void OnTrap();
    bool IsTrap(size_t team) const;

    // ---- What has been done
    virtual void GuardSuccess();
    virtual void GuardFail();
    void Heal();
    void SetDamage(size_t team, uint32_t damage, bool isOwn);
    void Attack(float from, float to);  // shares of the boss's life
    bool SetScoreLife(size_t team, uint8_t life);
    void DrawWarning(bool isDead);

    // ---- Hit times
    void HitTime(bool isDealer, float time, Callback<void(float rate)> ended);
    void EndHitTimeEarly();  // if one runs
    void BreakOffHitTime();  // without a word

    // ---- The end
    void Win();
    void Lose();

protected:
    static void Play(eSoundEffect sound);

    Ref<Explorer_UIState> StateUI;
    std::vector<Ref<Explorer_UIScore>> ScoreObject;

private:
    void EndHitTime(float rate);
    void ShowResult(const char* picture);

    Ref<Explorer_UIWarning> WarningUI;
    Ref<Explorer_UIIntro> IntroUI;
    Ref<Explorer_UILife> LifeUI;
    Ref<Explorer_UITurn> TurnUI;
    Ref<Explorer_UIOutrage> OutrageUI;
    Ref<Explorer_UIHitTime> HitTimeUI;
    Ref<DamageNumberChild> MainDamageChild;  // the player's own
    std::vector<Ref<DamageNumberChild>> DamageChildren;
    Ref<GrayscaleEffect> m_grayscale;
    Callback<void(float)> m_hitTimeEnded;
};
