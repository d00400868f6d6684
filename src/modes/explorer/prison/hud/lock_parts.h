#pragma once
#include "modes/explorer/hud/explorer_ui_parts.h"
#include "modes/explorer/prison/prison_types.h"

// The row of the player's locks, each with the grade that opens it. Opened ones drop out, and the others close up.
class ExplorerZodaRazo_LockerUI : public Component {
    COMPONENT(ExplorerZodaRazo_LockerUI)
public:
    void OnCreate() override;

    void SetLocker(const LockTypes& types);
    bool Judge(uint8_t grade);  // opens the first lock of that kind, if there is one
    bool Unlock();              // opens the first
    bool HasClosed() const { return !m_locked.empty(); }
    uint8_t FirstJudge() const;  // 0 when all are open
    uint8_t OpenedBits() const;
    void DisableUI();

private:
    void Open(size_t lock);
    float PlaceOf(size_t index, size_t count) const;
    Routine AnimateLock(size_t lock);
    Routine AnimateLockSpace();

    std::vector<Ref<Sprite>> LockSlotSprite, LockJudgeSpriteSmall;
    float LockJudgeSpriteSmallWidth = 100;
    float ScreenWidth = 1280;
    std::string LockSpriteName = "Explorer_mission_base", UnlockSpriteName = "Explorer_unlock";
    LockTypes m_judge;
    std::vector<size_t> m_locked;  // those that are closed
    Routine m_closingUp;
};

// A stamp in the middle: the lock that comes next, and what has become of it.
class ExplorerZodaRazo_UnlockUI : public Explorer_ParentUI {
    COMPONENT(ExplorerZodaRazo_UnlockUI)
public:
    void OnCreate() override;
    void Lock(uint8_t grade);
    void Unlock(bool isUnlocked);
    void DisableUI();  // after what it is telling

private:
    Routine HideSoon();

    Ref<Sprite> UnlockSprite, JudgeSprite;
    std::string LockSpriteName = "Explorer_mission_base", UnlockSpriteName = "Explorer_unlock",
                FailSpriteName = "Explorer_fail";
    float JudgeSpriteSize = 180;
};

// A key slides to and fro over a bar, and opens a lock when it is tapped over the keyhole.
class ExplorerZodaRazo_UnlockBarUI : public Explorer_ParentUI {
    COMPONENT(ExplorerZodaRazo_UnlockBarUI)
public:
    void OnCreate() override;

    void SetUnlockBar(float secondsOfSweep) { m_sweep = secondsOfSweep; }
    void OnUnlockBar(float seconds, Callback<void(bool isUnlocked)> tapped);
    void OnClick();                                                               // the touch area is pressed
    void NextLock(Callback<void()> shown) { m_nextCallback = std::move(shown); }  // when the key moves again
    void DisableUI();

private:
    Routine Play(float seconds);
    void SetUnlockKeyHole();
    float KeyPlace(float time) const;
    float Edge() const;  // where the key turns

    Ref<SceneObject> m_all;
    Ref<Sprite> UnlockBarSprite, UnlockKeyholeSprite, UnlockKeySprite;
    float m_sweep = 2;
    bool m_pauseKey = false;
    Callback<void(bool)> m_unlockCallback;
    Callback<void()> m_nextCallback;
};

void ShowGrade(Sprite& sprite, uint8_t grade, float width);  // as high as the picture asks
