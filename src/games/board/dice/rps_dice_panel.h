#pragma once
#include "games/board/dice/dice_channel.h"
#include "platform/scene/scene_object.h"

class Sprite;
class UICountDown;

// The player's turn: a button that rolls, two that bet once in a game, and five seconds. Then two dice fly.
class RPS_DicePanel : public Component {
    COMPONENT(RPS_DicePanel)
public:
    void OnCreate() override { Hide(); }

    void Show(bool isMyTurn, int order);
    void PlayDice(int order, int diceA, int diceB);
    bool IsRolling() const { return m_ieRoll.IsRunning(); }
    void Hide();

private:
    void OnClickRoll() { ClickRoll(DiceChannel::RollType::Plain); }
    void OnClickOdd() { Bet(DiceChannel::RollType::Odd); }
    void OnClickEven() { Bet(DiceChannel::RollType::Even); }
    void Bet(DiceChannel::RollType type);
    void ClickRoll(DiceChannel::RollType type);
    Routine TurnProcess(int order);
    Routine RollProcess(int diceA, int diceB);
    Routine Throw(Ref<Sprite> die, int face, int turns, int throwNumber);

    Ref<SceneObject> m_buttons, m_goRollSelect, m_goTouch, m_goResult, m_tweenBlind, m_tweenMyTurn;
    std::vector<Ref<Sprite>> m_dice;
    Ref<Sprite> m_spResultNum;
    Ref<UICountDown> m_countDown;

    glm::vec3 m_from{0};  // the slot of who throws
    bool m_isMyTurn = false, m_isClick = false, m_isRollSelect = false;
    Routine m_ieTurn, m_ieRoll;
};
