/*
 * Gives a dancer a bomb and a stun effect and keeps the dance, the bomb and the explosion out of
 * each other's way. m_isBomb decides: who has the bomb ignores Dance(). An explosion runs on as a
 * routine, so whatever must override it stops m_explosion first. Init() has to come before the
 * other calls, since it makes the props.
 */
#include "modes/bomb/dancers/char_ctrl_bomb.h"

#include "avatar/model/char_info.h"
#include "avatar/model/user_info.h"
#include "avatar/render/char_rnd.h"
#include "modes/bomb/dancers/bomb_effect.h"
#include "platform/template/templates.h"

REFLECT(CharCtrl_Bomb, CharCtrl_Ingame)
REFLECT(CharCtrl_Classic_Bomb, CharCtrl_Bomb)
REFLECT(CharCtrl_Bubble_Bomb, CharCtrl_Bomb)

// ---- The props

void CharCtrl_Bomb::Init(const std::string& animatorName, GAMEMODE mode) {
    CharCtrl_Ingame::Init(animatorName, mode);
    m_BombObj = Templates::Create("SpecialModel/Em_Ob_Bomb_Bomb", Object());
    m_Bomb = m_BombObj->Get<BombEffect>();
    m_Bomb->SetTeam(m_userInfo->m_Team);
    m_Bomb->SetBomb(false, 1);
    m_StunEffect = Templates::Create("SpecialModel/BS_Stun_effect01", Object());
    ShowStun(false);
    PutOnProps();
}

Routine CharCtrl_Bomb::PutOnProps() {
    // The props hang on bones, so this waits frame by frame until the loading is over and there is
    // a body.
    Ref<CharRnd> looks = m_Info->GetCharRnd();
    while (m_Info->NowLoading() || !looks->GetBody()) co_await EndOfFrame();
    // These two figures need their own offset and turn for the bomb to sit in the hand.
    if (m_Figure == FIGURE::M3 || m_Figure == FIGURE::F3)
        looks->FixedItem_Child(m_BombObj, "Bip01 R Hand", {-0.152f, 0.156f, -0.042f}, {-26, 115, 90});
    else
        looks->FixedItem_Child(m_BombObj, "Bip01 R Hand", {-0.095f, 0.013f, -0.042f}, {20, -30, -5});
    looks->FixedItem(m_StunEffect, "Bip01 Head", {0, -0.428f, 35}, 1, false);
}

void CharCtrl_Bomb::ShowStun(bool isShown) {
    if (m_StunEffect) m_StunEffect->SetActive(isShown);
}

// ---- The bomb

void CharCtrl_Bomb::TakeBomb(uint8_t level) {
    m_Bomb->SetBomb(true, level);
    // A new level for the same holder changes only the bomb's look; the idle animation isn't
    // started again.
    if (std::exchange(m_isBomb, true)) return;
    // Who was just blown up may get the next bomb, and the late fall must not break into the idle
    // pose.
    m_explosion.Stop();
    ShowStun(false);
    ResetPreTrigger();
    PlayAni("Bomb_Idle", false, true);
}

void CharCtrl_Bomb::LoseBomb() {
    m_isBomb = false;
    m_Bomb->SetBomb(false, 0);
}

void CharCtrl_Bomb::DropBomb() {
    // Without a bomb nothing happens, so HandBomb() can call this on everybody without disturbing
    // their poses.
    if (!m_isBomb) return;
    LoseBomb();
    Ready();
}

void CharCtrl_Bomb::Explode() {
    m_isBomb = false;
    m_Bomb->Bomb();
    m_explosion.Stop();
    // Kept so that a new bomb, a mission's start, a dance time or the ending can stop it within
    // its first second.
    m_explosion = BombAni();
}

Routine CharCtrl_Bomb::BombAni() {
    co_await Seconds(1);
    PlayAni("Bomb", false, true);
    ShowStun(true);
}

// ---- Dancing

void CharCtrl_Bomb::Dance(int rand) {
    // Even a dancer who then sits out gets up from the stun.
    ShowStun(false);
    if (m_isBomb || m_isClosing) return;
    NowDance = rand;
    CharCtrl_Ingame::Dance(rand);
    FacialNormal();
}

void CharCtrl_Bomb::DanceFreely() {
    constexpr int DANCES = 20;
    // Must come before Dance(), which does nothing for a holder.
    LoseBomb();
    m_explosion.Stop();
    // Goes to the next dance and stays within 1 to 20: 7 gives 8, and 20 gives 1.
    Dance(NowDance % DANCES + 1);
}

void CharCtrl_Bomb::Close(bool isHonoured) {
    // From now on Dance() is ignored, so no late call can replace the ending.
    m_isClosing = true;
    LoseBomb();
    m_explosion.Stop();
    ShowStun(false);
    if (isHonoured)
        PlayAni("Ending", false, false);
    else
        Object().SetActive(false);
}
