/*
 * Plays the boss's part: it builds the tag, balloon and grade sign once, then gives each turn of
 * the fight its animation and face. The screen leads it, from InitPosition, which hides it,
 * through Appear and the rages to Die or GameOver. There are two hurt faces, a timed one for a
 * single hit and a lasting one during a hit time, and m_isTapped keeps the first from breaking
 * into the second.
 */
#include "modes/boss_fight/dancers/defeat_monster_boss_manager.h"

#include "avatar/render/layers.h"
#include "avatar/tags/char_name_tag.h"
#include "avatar/tags/over_head.h"
#include "avatar/tags/speech_balloon.h"
#include "core/texts/text_enum.h"
#include "core/texts/text_manager.h"
#include "platform/stage/animator.h"
#include "platform/template/templates.h"
#include "platform/ui/label.h"
#include "play/stage/dancers/head_judge.h"
#include "social/chat_types.h"

REFLECT(DefeatMonster_BossManager, BossFigure, FIELDS(BipTransform))

static constexpr const char* SPEAKER = "-";

void DefeatMonster_BossManager::OnStart() {
    BossFigure::OnStart();
    constexpr int PLAIN_BALLOON = 1;
    constexpr float LARGE = 1.9f;
    constexpr glm::vec3 BELOW_THE_MOUTH{0, -0.3f, -1}, UPSIDE_DOWN{1, -1, 1};
    SceneObject& body = m_animator->Object();
    Ref<SceneObject> tag = Templates::Create("BIP/Tag", &Object());
    tag->GetInChildren<CharNameTag>(true)->RefreshMonster(body);
    m_speechBalloon = tag->GetInChildren<SpeechBalloon>(true);
    m_speechBalloon->SetName(SPEAKER, false);
    m_speechBalloon->SpeechBalloonType(PLAIN_BALLOON);
    SceneObject& balloon = m_speechBalloon->Object();
    // Its life stands over the head, and beside that the tail would point at a dancer. So the balloon hangs down.
    balloon.SetLocalScale(balloon.LocalScale() * LARGE * UPSIDE_DOWN);
    // The balloon's negative height would turn the words over too. Flipping the label once more
    // gives -1 times -1, so they stand upright.
    balloon.GetInChildren<Label>(true)->Object().SetLocalScale(UPSIDE_DOWN);
    // A body without a head leaves the balloon where the template has put it.
    if (Ref<SceneObject> head = HeadOf(body)) balloon.SetPosition(head->Position() + BELOW_THE_MOUTH);
    m_headJudge = Templates::Create("BIP/HeadJudge", &Object())->Get<HeadJudge>();
    m_headJudge->SetSpriteSizeRate(2);
    for (Ref<SceneObject> sign : {tag, Ref<SceneObject>(m_headJudge->Object())}) sign->SetLayerDeep(Object().Layer());
}

void DefeatMonster_BossManager::InitPosition() {
    constexpr glm::vec3 OUT_OF_SIGHT{0, 100, 0};
    m_animator->Play("");
    // The animator is switched off before the bone is moved, as a running one could put the bone
    // back.
    m_animator->SetEnabled(false);
    BipTransform->SetLocalPosition(OUT_OF_SIGHT);
}

// ---- What it does

void DefeatMonster_BossManager::Appear() {
    Act("Appear");
    ShowFace(Face::Calm);
    PlayEffect(0);
}

void DefeatMonster_BossManager::Anger() {
    Act("Anger");
    ShowFace(Face::Angry);
    m_speechBalloon->Chat(SPEAKER, TextManager::GetText(TextEnum::Monster_OutrageMent), ChatType::General);
}

void DefeatMonster_BossManager::Idle() {
    Act("Stand1");
    ShowFace(Face::Calm);
    // The words of the rage must not outlast it.
    m_speechBalloon->Hide();
}

void DefeatMonster_BossManager::Die() {
    Act("Clear");
    ShowFace(Face::Hurt);
}

void DefeatMonster_BossManager::GameOver() {
    Act("GameOver");
    ShowFace(Face::Calm);
}

void DefeatMonster_BossManager::OnMonsterJudge(MISSION_JUDGE judge) {
    m_headJudge->Judge(judge);
}

// ---- Its face

void DefeatMonster_BossManager::SwitchingFaceOneTime() {
    constexpr double SECONDS_OF_PAIN = 2;
    if (!m_isTapped) ShowHurt(SECONDS_OF_PAIN);
}

void DefeatMonster_BossManager::SwitchingFace(bool isOn) {
    // Set before the face changes, so that a single hit meanwhile leaves the face alone. Switching
    // off returns to the calm face; a rage that had to wait for the hit time brings its angry one
    // afterwards, through Anger.
    m_isTapped = isOn;
    if (isOn)
        ShowHurtByTurns(Face::Calm);
    else
        ShowFace(Face::Calm);
}
