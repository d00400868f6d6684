/*
 * Keeps a tower's hit points and shows them as a number, a picture of its damage and a warning
 * badge. Build must come first, since UpdateHp measures each change against the full value.
 * UpdateHp also serves corrections without a hit, which leave out the flying number.
 */
#include "modes/jelly_cat/field/jelly_cat_tower.h"

#include "modes/jelly_cat/field/jelly_cat_sequence.h"
#include "modes/jelly_cat/hud/jelly_cat_notice.h"
#include "modes/jelly_cat/jelly_cat_records.h"
#include "platform/ui/label.h"
#include "platform/ui/sprite.h"
#include "platform/ui/tween.h"

REFLECT(JellyCat_Tower, Component,
        FIELDS(m_picture, muzzle, label_hp, sequence_TowerFx, label_Tower, fx_Tower, TowerHpImage, TowerHpPerImage))

void JellyCat_Tower::Build(TEAM ownTeam, int hitPoints) {
    team = ownTeam;
    // Both are set before UpdateHp, which then sees no change and plays no effect.
    hp = fullHp = hitPoints;
    ShowDamage(0);
    TowerHpImage->SetActive(false);
    UpdateHp(hp, false);
}

glm::vec3 JellyCat_Tower::Muzzle() const {
    return Object().LocalPosition() + muzzle->LocalPosition();
}

void JellyCat_Tower::ShowDamage(int damage) {
    m_picture->SetSpriteName(fmt::format("Jelly_{}_tower_{:02}", team == TEAM::TEAM_A ? "red" : "blue", damage + 1));
}

void JellyCat_Tower::UpdateHp(int newHp, bool isHit) {
    constexpr float EFFECT_LASTS = 0.4f;
    int before = std::exchange(hp, std::max(newHp, 0));
    int mark = PassedMark(before, hp, fullHp);
    // A tower already at 0 doesn't fall again when more arrives. Falling goes before any mark
    // passed by the same blow, so the badge is hidden, not shown.
    bool hasFallen = before > 0 && hp == 0;
    if (hasFallen) {
        ShowDamage(3);
        TowerHpImage->SetActive(false);
    } else if (mark > 0) {
        // Pictures are numbered from 1: the 50 mark shows _02, the other _03 and a fallen tower
        // _04.
        ShowDamage(mark == 50 ? 1 : 2);
        Warn(mark);
    }
    if (hasFallen || mark > 0) sequence_TowerFx->Play("Jelly_bomb", 1, 2, EFFECT_LASTS);
    label_hp->SetText(std::to_string(hp));
    if (!isHit) return;
    label_Tower->SetText(std::to_string(hp));
    for (const Ref<Tween>& tween : fx_Tower) {
        tween->ResetToBeginning();
        tween->SetEnabled(true);
    }
}

void JellyCat_Tower::Warn(int percent) {
    TowerHpPerImage->SetSpriteName(fmt::format("Jelly_HP_{}", percent));
    TowerHpImage->SetActive(true);
    JellyCatNotice{JELLY_PARAM::WARNING, team, float(percent)}.Raise();
}
