/*
 * Shows up to two marks over a dancer's head, each a sprite that is raised by its own tween. The
 * public calls turn a result into a sprite name and pass it to ShowGrade or ShowSpecial, which
 * both end in RaiseMark. Alpha is the only state of a mark: OnLateFrame keeps the pair over the
 * head until both are at 0.
 */
#include "play/stage/dancers/head_judge.h"

#include "app/resources_file_define.h"
#include "avatar/tags/char_name_tag.h"
#include "events/event_hub.h"
#include "platform/scene/scene.h"
#include "platform/ui/sprite.h"
#include "platform/ui/tweens.h"

REFLECT(HeadJudge, Component, FIELDS(m_Tween, m_Tween2, m_Sprite, m_Sprite2, m_SpriteRate),
        METHODS(HideGrade, HideSpecial))

using HeadMarks = ResourcesFileDefine::Judge_Classic;

static void RaiseMark(Sprite& mark, Tween& tween, const std::string& sprite, int times) {
    mark.SetSpriteName(sprite);
    // Back to the sprite's own size first, or each call would enlarge the last result. At 2 times,
    // 40 by 20 becomes 80 by 40.
    mark.MakePixelPerfect();
    mark.SetSize(mark.Width() * times, mark.Height() * times);
    mark.SetAlpha(1);
    tween.ResetToBeginning();
    tween.PlayForward();
}

void HeadJudge::OnCreate() {
    HideGrade();
    HideSpecial();
    EventHub::OnChangeCamera.Add(this, &HeadJudge::ChangeCamera);
}

void HeadJudge::OnLateFrame() {
    if (m_Sprite->Alpha() == 0 && m_Sprite2->Alpha() == 0) return m_place.Hide();
    if (!m_camera) m_camera = Scene::FindTagged("MainCamera");
    // Tried in each frame until a body with a head is there.
    if (Ref<SceneObject> body = m_head || !Object().Parent() ? nullptr : Object().Parent()->FindChild("Body"))
        m_head = HeadOf(*body);
    if (!m_name && m_head) m_name = Object().Parent()->GetInChildren<CharNameTag>();
    constexpr float LOWEST = 100;  // edge of a grade over its place
    // At a scale of 0.01 the edge is 1: a name reaching 1.3 lifts the marks by 0.3, one at 0.8 not
    // at all.
    float lift = m_name ? std::max(m_name->TopOverHead() - LOWEST * Object().WorldScale().y, 0.f) : 0;
    m_place.Follow(Object(), m_head, {0, lift, 0}, m_camera, {m_Sprite.Get(), m_Sprite2.Get()});
}

void HeadJudge::Judge(MISSION_JUDGE judge) {
    ShowGrade(HeadMarks::HeadJudge(int(judge)));
}

void HeadJudge::Judge(bool isSuccess) {
    ShowGrade(HeadMarks::HeadSuccess(isSuccess));
}

void HeadJudge::JudgeOutrage(bool isBlocked, bool isOutrage) {
    ShowSpecial(isOutrage ? HeadMarks::JudgeOutrage(isBlocked) : HeadMarks::Judge(isBlocked));
}

void HeadJudge::JudgeExplorer(bool isDealer, bool isSuccess, bool isHitTime) {
    // Anyone but the dealer sees a mark only on success.
    if (isDealer)
        JudgeOutrage(isSuccess, !isHitTime);
    else if (isSuccess)
        ShowSpecial(HeadMarks::Heal);
}

void HeadJudge::JudgeExplorerRuzizoz(bool isDealer, bool isSuccess, bool isHitTime) {
    if (isHitTime) return ShowSpecial(HeadMarks::HitTimeJudge(isSuccess));
    ShowSpecial(isDealer ? HeadMarks::JudgeRuzizoz(isSuccess) : HeadMarks::JudgeResetRuzizoz(isSuccess));
}

void HeadJudge::ShowGrade(const std::string& sprite) {
    RaiseMark(*m_Sprite, *m_Tween, sprite, m_SpriteRate);
}

void HeadJudge::ShowSpecial(const std::string& sprite) {
    constexpr int OVERLAP = 30, RISE = 60;
    glm::vec3 from = m_Tween2->From(), to = m_Tween2->To();
    // Over a grade 100 high it starts 20 above the grade's start and rises by 60. The height is
    // read now, so the grade should be shown first.
    from.y = m_Tween->From().y + float(m_Sprite->Height() / 2 - OVERLAP);
    to.y = from.y + RISE;
    m_Tween2->SetFrom(from);
    m_Tween2->SetTo(to);
    RaiseMark(*m_Sprite2, *m_Tween2, sprite, 2);
}

void HeadJudge::HideGrade() {
    m_Sprite->SetAlpha(0);
}

void HeadJudge::HideSpecial() {
    m_Sprite2->SetAlpha(0);
}
