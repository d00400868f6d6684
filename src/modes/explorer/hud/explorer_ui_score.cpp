/*
 * Draws one team's hearts and marks from values that are passed in. SetLife compares each value
 * with the last one in m_teamLife, redraws only on a change, and tells its caller whether the
 * player's own team was hurt. Once m_died is set, later values are ignored. In the derived class
 * the value counts up towards defeat, and the same card switches between this gauge and the grade
 * of a team mission.
 */
#include "modes/explorer/hud/explorer_ui_score.h"

#include "core/sound/sound_effect.h"
#include "core/sound/sound_manager.h"
#include "events/event_hub.h"
#include "modes/explorer/explorer_types.h"
#include "modes/explorer/hud/judge_picture.h"

REFLECT(Explorer_UIScore, Explorer_ParentUI, FIELDS(MainSprite, TrapSprite, HeartSprites))
REFLECT(ExplorerRuzizoz_UIScore, Explorer_UIScore, FIELDS(TargetSprite, JudgeSprite, DebuffSprite))

void Explorer_UIScore::OnCreate() {
    TrapSprite->SetAlpha(0);
    // The call is virtual, so in the derived class it also runs HideState and hides the target,
    // judge and debuff sprites.
    SetActive(false);
    EventHub::OnDisconnectUser.Add(this, &Explorer_UIScore::OnDisconnectUser);
}

void Explorer_UIScore::SetMember(const ExplorerData& explorer, uint8_t slot) {
    (explorer.IsDealer() ? DealerSlotNumber : HealerSlotNumber) = slot;
}

void Explorer_UIScore::OwnSlot() {
    m_ownSlot = true;
    Object().SetLocalScale(glm::vec3(1));
}

void Explorer_UIScore::SetActive(bool isShown) {
    MainSprite->SetAlpha(isShown);
}

// ---- Its hearts

void Explorer_UIScore::Fill(float hearts) {
    // Each heart gets what is left after those before it: 2.5 hearts hand 2.5, 1.5 and 0.5 to the
    // first three.
    for (size_t i = 0; i < HeartSprites.size(); ++i) HeartSprites[i]->SetFillAmount(hearts - float(i));
}

void Explorer_UIScore::ShowHearts(bool isShown) {
    for (const Ref<Sprite>& heart : HeartSprites) heart->SetAlpha(isShown);
}

bool Explorer_UIScore::SetLife(uint8_t life) {
    constexpr uint8_t MOST = 6;
    constexpr float LIVES_OF_A_HEART = 2;
    if (m_died || life > MOST || life == m_teamLife) return false;
    // std::exchange returns the old life while it stores the new one: 3 after 5 is a loss, 5 after
    // 3 is not.
    bool isLoss = life < std::exchange(m_teamLife, life);
    OffPlay();
    ShowHearts(true);
    Fill(float(life) / LIVES_OF_A_HEART);
    if (isLoss) m_play = Blink();
    if (life == 0) OnDead();
    return isLoss && m_ownSlot;
}

Routine Explorer_UIScore::Blink() {
    constexpr int STEPS = 6;
    // Even steps hide and odd ones show, so the sixth leaves the hearts visible after 1.2 seconds.
    for (int step = 0; step < STEPS; ++step) {
        ShowHearts(step % 2 == 1);
        co_await RealSeconds(0.2);
    }
}

void Explorer_UIScore::OnDead() {
    if (DealerSlotNumber >= 0) EventHub::ChangeGraveStone(DealerSlotNumber);
    if (HealerSlotNumber >= 0) EventHub::ChangeGraveStone(HealerSlotNumber);
}

void Explorer_UIScore::OnDisconnectUser(int slot) {
    m_hasDealer &= slot != DealerSlotNumber;
    m_hasHealer &= slot != HealerSlotNumber;
    // m_died is set only when both flags are gone, because || stops before the exchange. A
    // repeated call then ends here.
    if (m_hasDealer || m_hasHealer || std::exchange(m_died, true)) return;
    OffPlay();
    HideState();
}

// ---- Traps

void Explorer_UIScore::SetTrap(bool isTrapped) {
    m_isTrap = isTrapped;
    TrapSprite->SetAlpha(0);
}

void Explorer_UIScore::OnTrap() {
    if (m_isTrap && !m_died) TrapSprite->SetAlpha(1);
}

// ---- Ruzizoz

void ExplorerRuzizoz_UIScore::OnCreate() {
    Explorer_UIScore::OnCreate();
    // Differs from 0, so that a first report of 0 counts as a change and is drawn.
    m_teamLife = 3;
    Fill(0);
}

void ExplorerRuzizoz_UIScore::SetActive(bool isShown) {
    Explorer_UIScore::SetActive(isShown);
    if (!isShown) HideState();
}

void ExplorerRuzizoz_UIScore::HideState() {
    Explorer_UIScore::HideState();
    ShowTarget(false);
    TrapSprite->SetAlpha(0);
    DebuffSprite->SetAlpha(0);
}

void ExplorerRuzizoz_UIScore::ShowTarget(bool isShown) {
    TargetSprite->SetAlpha(isShown);
    JudgeSprite->SetAlpha(isShown);
}

bool ExplorerRuzizoz_UIScore::SetLife(uint8_t gage) {
    constexpr uint8_t FULL = 3;
    if (m_died || gage == m_teamLife) return false;
    m_teamLife = gage;
    if (gage > FULL) {
        m_died = true;
        SetActive(false);
        SoundManager::Inst()->PlaySE(eSoundEffect::Exp_Hammer);
        OnDead();
        return false;
    }
    ShowTarget(false);
    ShowGage();
    return gage == FULL && m_ownSlot;
}

void ExplorerRuzizoz_UIScore::ShowGage() {
    bool isFull = m_teamLife == 3;
    MainSprite->SetAlpha(1);
    ShowHearts(true);
    Fill(m_teamLife);
    DebuffSprite->SetAlpha(isFull);
    TrapSprite->SetAlpha(m_teamLife > 0);
    TrapSprite->SetSpriteName(isFull ? "Monster_icon_electronic" : "Monster_icon_debuffs");
}

void ExplorerRuzizoz_UIScore::OnTeamMission(std::optional<uint8_t> target, bool isDead) {
    if (m_died || isDead) return;
    if (!target) {
        // Must be read before ShowTarget(false) clears the alpha. SetLife skips an unchanged
        // gauge, so a team back from a mission is redrawn here.
        bool wasOnMission = TargetSprite->Alpha() > 0;
        ShowTarget(false);
        MainSprite->SetAlpha(1);
        ShowHearts(true);
        if (wasOnMission) ShowGage();  // which no turn repeats
        return;
    }
    // Has to go first: it runs HideState, which would hide the target again.
    SetActive(false);
    ShowTarget(true);
    ShowJudge(*JudgeSprite, *target, {0.7f, 0.7f}, {0.7f, 0.7f});
}
