#pragma once
#include "modes/explorer/prison/prison_types.h"
#include "platform/device/date_time.h"
#include "platform/scene/scene_object.h"
#include "play/stage/light/stage_tint.h"

class BombEffect;
class Confetti;
class Explorer_UIFocus;
class Explorer_UIIntro;
class Explorer_UIWarning;
class ExplorerZodaRazo_BombUI;
class ExplorerZodaRazo_HpBarUI;
class ExplorerZodaRazo_LockerUI;
class ExplorerZodaRazo_MainManager;
class ExplorerZodaRazo_UnlockBarUI;
class ExplorerZodaRazo_UnlockUI;
class HitClock;
class PopInLetters;
class Sprite;

// The screen of a prison break: the player's locks and the bomb's time, the key in the cell and the bomb in the square,
// and how it has ended.
class ExplorerZodaRazo_UIManager : public Component {
    COMPONENT(ExplorerZodaRazo_UIManager)
public:
    void OnStart() override;
    void OnDestroy() override;
    void Initialize(Ref<ExplorerZodaRazo_MainManager> match, Ref<BombEffect> bomb);

    void OnIntro();
    void OffIntro();
    void OnReady(float bombSeconds, DateTime bombEnd, const LockTypes& locks);
    void StartTimer();  // as soon as there is a time

    // ---- What the server says
    void OnUnlock(uint8_t grade);
    void Unlock(bool isUnlocked);  // also what the key has done
    void OnSquare(float mostSeconds);
    void SetMaxHP(float seconds);
    void AddTime(DateTime bombEnd);
    void SetTime(DateTime bombEnd);  // without a word about it
    bool IsSquare = false;           // the player is free

    void OnHitTime(float seconds);

    // ---- The end
    void FreezeBomb();
    void HideLocks();
    void ShowResult(bool isWin);

private:
    void ShowLocks();
    void TimerIsDue();
    void NextLock();
    void BombEnded(bool isExploded);
    void OffHitTime();
    void ShowClock(bool isShown);
    void DarkChangeStage(bool isDark);
    void StopGames();  // without a report

    Ref<Explorer_UIWarning> WarningUI;
    Ref<Explorer_UIFocus> FocusUI;
    Ref<Explorer_UIIntro> IntroUI;
    Ref<ExplorerZodaRazo_HpBarUI> HpBarUI;
    Ref<ExplorerZodaRazo_UnlockUI> UnlockUI;
    Ref<ExplorerZodaRazo_UnlockBarUI> UnlockBarUI;
    Ref<ExplorerZodaRazo_BombUI> BombUI;
    Ref<ExplorerZodaRazo_LockerUI> LockerUI;
    Ref<HitClock> m_clock;
    Ref<SceneObject> HitTimeWidget;
    Ref<Sprite> HitTimeTextSprite;
    Ref<SceneObject> WinBaseSprite, LoseSprite;
    Ref<PopInLetters> WinSprite;
    Ref<Confetti> WinParticle;

    struct InitialData {
        float bombSeconds;
        DateTime bombEnd;
        LockTypes locks;
    };
    Ref<ExplorerZodaRazo_MainManager> MainMgr;
    Ref<SceneObject> m_winSpot;
    std::optional<InitialData> m_data;
    bool onPrison = false;      // the intro is over
    bool m_wantsTimer = false;  // the first note has come
    double onSquaredTime = 0;   // real time
    bool m_isBomb = false;      // what is played in the running hit time
    StageTint m_stage;
    bool m_isDark = false;
};
