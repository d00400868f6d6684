/*
 * Shows an item's groups of objects in turn while the avatar makes a motion that the item answers.
 * PlayAnimation starts the round at group 0, ActiveObject shows one group and sets m_gap to its
 * time, and OnFrame counts that down and goes on through TakeTurn. A motion that isn't answered
 * hides all groups and stops the countdown.
 */
#include "avatar/render/controllers/event_object_animation_controller.h"

#include "assets/object_effects.h"
#include "avatar/render/char_rnd.h"
#include "diag/debug.h"
#include "platform/device/culture.h"
#include "platform/scene/scene_object.h"
#include "platform/scene/time.h"
#include "platform/stage/animator.h"
#include "platform/stage/particle_system.h"

REFLECT(EventObjectAnimationController, Component, FIELDS(m_animator, m_list, m_PlayAniname, m_delay))

void EventObjectAnimationController::OnStart() {
    if (Object().Get<AppearObject>())
        AppearObject::m_actionAppearEnd.Add(this, &EventObjectAnimationController::OnAppearEnd);
    ActiveObject(NO_GROUP);
}

void EventObjectAnimationController::OnDestroy() {
    if (m_rnd) m_rnd->DelectEoCon(this);
}

void EventObjectAnimationController::OnFrame() {
    // A group whose EntryTime is 0 starts no countdown, so the round stops at it.
    if (m_gap <= 0) return;
    m_gap -= Time::Delta();
    // With three groups the turns go 0, 1, 2, 0.
    if (m_gap <= 0) TakeTurn((index + 1) % int(m_list.size()));
}

void EventObjectAnimationController::OnAppearEnd() {
    m_aniName = "stand1";
    TakeTurn(0);
}

void EventObjectAnimationController::TakeTurn(int group) {
    ActiveObject(index = group);
    if (size_t(group) < m_list.size() && m_list[size_t(group)].paticle) m_list[size_t(group)].paticle->Play();
}

void EventObjectAnimationController::ActiveObject(int group) {
    for (size_t i = 0; i < m_list.size(); ++i) {
        bool isShown = int(i) == group;
        if (isShown) m_gap = m_list[i].EntryTime;
        for (Ref<SceneObject> object : m_list[i].Listobj) {
            if (!object) continue;
            if (isShown && object->Parent()) object->SetLayerDeep(object->Parent()->Layer());
            object->SetActive(isShown);
        }
    }
    if (m_animator) m_animator->SetTrigger("Rare");
}

void EventObjectAnimationController::PlayAnimation(const std::string& name) {
    std::string motion = Culture::ToLower(name);
    auto isInName = [&](std::string_view part) { return motion.find(part) != motion.npos; };
    // The motion is in lower case by now, so the entries of m_PlayAniname must be too. If there
    // are none, no motion is answered.
    if (std::ranges::none_of(m_PlayAniname, isInName)) {
        m_aniName = motion;
        ActiveObject(NO_GROUP);
        m_gap = 0;
        return;
    }
    constexpr std::string_view KINDS[] = {"stand", "walk", "emotion"};
    auto kind = std::ranges::find_if(KINDS, isInName);
    if (kind == std::end(KINDS)) return DEBUG::Log("NoT State");
    // "Stand1" and "Stand2" both become "stand", so going from one to the other doesn't restart
    // the round.
    if (std::exchange(m_aniName, *kind) != *kind) ActiveObject(index = 0);
}
