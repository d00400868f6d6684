/*
 * Runs one turn of the dice game on screen, first the choice and then the throw. Show starts
 * TurnProcess, which ends in a SendDiceRoll, either from a button, from the countdown running out,
 * or straight away for those not on turn. PlayDice later takes the two faces, clears whatever is
 * left of the choice and starts RollProcess, during which IsRolling is true. Show and PlayDice
 * both go through Hide, so a choice and a throw don't overlap.
 */
#include "games/board/dice/rps_dice_panel.h"

#include "games/board/dice/in_game_manager_rps.h"
#include "games/board/dice/in_game_ui_rps.h"
#include "games/board/dice/rps_character_view.h"
#include "games/common/ui_count_down.h"
#include "platform/scene/time.h"
#include "platform/ui/sprite.h"
#include "platform/ui/tweens.h"

REFLECT(RPS_DicePanel, Component,
        FIELDS(m_buttons, m_goRollSelect, m_goTouch, m_goResult, m_tweenBlind, m_tweenMyTurn, m_dice, m_spResultNum,
               m_countDown),
        METHODS(OnClickRoll, OnClickOdd, OnClickEven))

static constexpr float ROLL_TIME = 5;

// ---- A turn

void RPS_DicePanel::Hide() {
    // Both routines stop before the parts are switched off, so neither can switch one on again.
    // m_isRollSelect is left alone, which is why a bet stays used up in later turns.
    m_ieTurn.Stop();
    m_ieRoll.Stop();
    for (Ref<SceneObject> part : {m_buttons, m_goTouch, m_goResult, m_tweenBlind, m_tweenMyTurn})
        part->SetActive(false);
    for (Ref<Sprite> die : m_dice) die->Object().SetActive(false);
    m_countDown->Hide();
    m_isMyTurn = false;
}

void RPS_DicePanel::Show(bool isMyTurn, int order) {
    // Hide clears m_isMyTurn, so it has to run before the flag is set, and the flag has to be set
    // before TurnProcess reads it.
    Hide();
    m_isClick = false;
    m_isMyTurn = isMyTurn;
    m_ieTurn = TurnProcess(order);
}

// Everybody asks for the roll: who isn't on turn says by it that the last show is over.
Routine RPS_DicePanel::TurnProcess(int order) {
    constexpr float UNTIL_BUTTONS = 1;
    InGameManager_RPS& game = *InGameManager_RPS::Inst();
    if (m_isMyTurn) {
        game.UI()->PlaySound("RPS_turn", false, false, true);
        m_tweenMyTurn->SetActive(true);
    }
    co_await Seconds(UNTIL_BUTTONS);
    m_tweenMyTurn->SetActive(false);
    game.UI()->Views()->StartCount(order, ROLL_TIME);
    if (!m_isMyTurn) co_return game.SendDiceRoll(DiceChannel::RollType::Plain);
    m_buttons->SetActive(true);
    // The bet buttons appear only while no bet has been made.
    m_goRollSelect->SetActive(!m_isRollSelect);
    m_countDown->CountStart(ROLL_TIME);
    co_await Until([this] { return m_countDown->IsDone(); });
    // When time runs out a plain roll is sent. If the player has already clicked, m_isClick turns
    // this call into nothing.
    OnClickRoll();
}

void RPS_DicePanel::Bet(DiceChannel::RollType type) {
    if (m_isRollSelect) return;
    m_isRollSelect = true;
    ClickRoll(type);
}

void RPS_DicePanel::ClickRoll(DiceChannel::RollType type) {
    // Off turn, the test ends before the exchange and m_isClick stays as it was. On turn, the
    // exchange returns the old value, so the first click passes and later ones stop here: one roll
    // a turn.
    if (!m_isMyTurn || std::exchange(m_isClick, true)) return;
    m_buttons->SetActive(false);
    m_countDown->Hide();
    InGameManager_RPS::Inst()->SendDiceRoll(type);
}

// ---- The dice. Everybody draws alike.

void RPS_DicePanel::PlayDice(int order, int diceA, int diceB) {
    constexpr float SIDE = 420, TOP = 180, STEP = 180;
    Hide();
    // Odd orders throw from the left, even ones from the right, each pair 180 lower. The division
    // drops the remainder: orders 1 and 2 start at height 180, orders 3 and 4 at 0.
    m_from = {order % 2 ? -SIDE : SIDE, TOP - STEP * float((order - 1) / 2), 0};
    m_ieRoll = RollProcess(diceA, diceB);
}

Routine RPS_DicePanel::RollProcess(int diceA, int diceB) {
    constexpr int THROWS = 2, QUARTERS = 4;
    constexpr float FLIGHT = 1.1f, TO_READ = 1;
    InGameManager_RPS& game = *InGameManager_RPS::Inst();
    m_goTouch->SetActive(true);
    m_tweenBlind->SetActive(true);
    // The draws settle only where the dice land and how they tilt; the faces come in as arguments.
    // Every draw advances the game's generator, so adding, dropping or reordering one changes what
    // is drawn after it.
    int throwNumber = game.QuizRandom.Next(0, THROWS);
    int turnsA = game.QuizRandom.Next(0, QUARTERS), turnsB = game.QuizRandom.Next(0, QUARTERS);
    game.UI()->PlaySound("RPS_dice", false, false, true);
    Throw(m_dice[0], diceA, turnsA, throwNumber);
    Throw(m_dice[1], diceB, turnsB, throwNumber);
    // This wait is 0.2 s longer than the flight in Throw, so the dice lie still before the sum
    // appears.
    co_await Seconds(FLIGHT);
    game.UI()->PlaySound("RPS_diceresult", false, false, true);
    m_goResult->SetActive(true);
    m_spResultNum->SetSpriteName(fmt::format("dice_roll_popup_num_{}", std::clamp(diceA + diceB, 2, 12)));
    m_goResult->SetLocalScale(glm::vec3(0.4f));
    TweenScale::Begin(*m_goResult, 0.25f, glm::vec3(1)).SetMethod(Tween::Method::BounceIn);
    co_await Seconds(TO_READ);
    // Hide stops m_ieRoll, which is this very routine, so the handle is emptied first.
    m_ieRoll = {};
    Hide();
}

// It tumbles in an arc from its thrower to the middle, and lies there.
Routine RPS_DicePanel::Throw(Ref<Sprite> die, int face, int turns, int throwNumber) {
    constexpr float FLIGHT = 0.9f, HEIGHT = 150, TILT = 7, FACES_A_SECOND = 14;
    bool isFirst = die == m_dice[0];
    // Each turn moves the resting place 12 to the right: with 3 turns the first die lies at -75 +
    // 36 = -39, tilted by 14 degrees.
    glm::vec3 to((isFirst ? -75 : 75) + 12 * turns, throwNumber ? -60 : -90, 0);
    die->Object().SetActive(true);
    for (float time = 0; time < FLIGHT; time += Time::Delta()) {
        // The height is a bounce that dies out: full at the start, zero when part reaches 1, so
        // the die meets its resting place without a jump.
        float part = time / FLIGHT, jump = std::abs(std::cos(part * 7)) * (1 - part);
        die->Object().SetLocalPosition(glm::mix(m_from, to, part) + glm::vec3(0, HEIGHT * jump, 0));
        die->Object().SetLocalEuler({0, 0, (1 - part) * 540 * (isFirst ? 1 : -1)});
        // Runs through faces 1 to 6 in turn; at 0.5 s it is 1 + 7 % 6 = 2. The real face is set
        // only after the loop.
        die->SetSpriteName(fmt::format("dice_face_{}", 1 + int(time * FACES_A_SECOND) % 6));
        co_await NextFrame();
    }
    die->Object().SetLocalPosition(to);
    die->Object().SetLocalEuler({0, 0, TILT * float(turns - 1)});
    die->SetSpriteName(fmt::format("dice_face_{}", std::clamp(face, 1, 6)));
}
