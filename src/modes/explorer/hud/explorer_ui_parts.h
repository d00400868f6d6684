#pragma once
#include "platform/scene/scene_object.h"

class Label;
class Sprite;
class Widget;

// A part of the explorers' screen that shows something for a while, in real time as the song goes.
class Explorer_ParentUI : public Component {
    COMPONENT(Explorer_ParentUI)
public:
    bool IsPlaying() const { return m_play.IsRunning(); }
    void OffPlay() { m_play.Stop(); }  // as it looks now

protected:
    Routine m_play;
};

// Glows around the screen while there is danger, and for good when the player's team has fallen.
class Explorer_UIWarning : public Explorer_ParentUI {
    COMPONENT(Explorer_UIWarning)
public:
    void OnCreate() override;
    void OnPlay(bool isLoop);  // or once, for a second
    void OnDead();
    void Hide();
    void Finish();  // also after a death

private:
    Routine Pulse();
    Routine Flash();

    Ref<Sprite> WarningSprite;
    bool m_isDead = false;
};

// What the boss has to say passes over the screen.
class Explorer_UIIntro : public Explorer_ParentUI {
    COMPONENT(Explorer_UIIntro)
public:
    void OnStart() override;
    void OnPlay(Ref<Explorer_UIWarning> warning);
    void Hide();

protected:
    virtual std::string Text() const { return Message; }

private:
    Routine Pass();

    Ref<Sprite> IntroSprite;  // as wide as the view
    Ref<Label> IntroLabel;
    Ref<Explorer_UIWarning> m_warning;
    std::string Message = "내 보금자리에 함부로 발을 들이다니.. 후회하게 만들어 주지..";
    float Speed = 150;
};

// The boss's life, and how angry it is. What it has lost stays for a moment.
class Explorer_UILife : public Explorer_ParentUI {
    COMPONENT(Explorer_UILife)
public:
    void OnCreate() override;
    void Fill();  // from nothing, as the song begins
    void OnPlay(float from, float to);
    void Drain();                    // from wherever it is
    void ChangeIcon(uint8_t phase);  // 1 to 3
    void SetActive(bool isShown);

private:
    Routine Slide(float from, float to, double pause, double seconds);

    Ref<Widget> m_all;
    Ref<Sprite> MiddlegroundSprite, ForegroundSprite, IconSprite, NameTagSprite;
    std::vector<std::string> IconSpriteStrings, NameTagStrings;  // by phase
};

// Announces a rage, which then becomes the face beside the boss's life.
class Explorer_UIOutrage : public Explorer_ParentUI {
    COMPONENT(Explorer_UIOutrage)
public:
    void OnCreate() override;
    void OnPlay(Ref<Explorer_UILife> life, uint8_t phase);
    void Hide();

private:
    Routine Announce(Ref<Explorer_UILife> life, uint8_t phase);

    Ref<Sprite> OutrageSprite;
    std::vector<std::string> OutrageImageStrings;  // of the second phase and the third
};

// Whose turn it is. The other class's turn flickers.
class Explorer_UITurn : public Explorer_ParentUI {
    COMPONENT(Explorer_UITurn)
public:
    void OnCreate() override;
    void OnPlay(bool isDealerTurn, bool isOwnTurn);
    void SetActive(bool isShown);

private:
    Routine Change(Ref<Sprite> active, Ref<Sprite> other, bool isOwnTurn);

    Ref<Sprite> DealerTurnSprite, HealerTurnSprite;
    std::vector<std::string> TurnSpriteNames;  // dealers, healers; the same when it isn't their turn
    bool m_isFirstTurn = true;
};

// Says in the middle of the screen how the player has done.
class Explorer_UIState : public Explorer_ParentUI {
    COMPONENT(Explorer_UIState)
public:
    void OnCreate() override;
    void OnPlay(const std::string& picture);  // for a second
    void Stay(const std::string& picture, glm::vec3 place);
    virtual void Hide();

protected:
    Routine HideSoon();
    void Show(const std::string& picture);

    Ref<Sprite> StateSprite;
};
