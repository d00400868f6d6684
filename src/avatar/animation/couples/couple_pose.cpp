/*
 * Prepares one partner's pose, brings in its objects and plays it. Set picks the rows and starts a
 * controller build, LoadObjects runs as a step of that build, and Play then starts body, objects
 * and face together. The first row's link name decides who carries whom: when an object has a bone
 * of that name the avatar hangs on the object, otherwise the object hangs on the avatar.
 */
#include "avatar/animation/couples/couple_pose.h"

#include "avatar/animation/char_ani.h"
#include "avatar/animation/controllers/controller_builder.h"
#include "avatar/animation/couples/couple_on_link.h"
#include "avatar/animation/driver/body_animator.h"
#include "avatar/animation/faces/face_cues.h"
#include "avatar/render/char_rnd.h"
#include "core/rules/custom_function_ui.h"
#include "core/screens/ui_manager.h"
#include "core/waiting/waits.h"
#include "platform/scene/scene.h"
#include "platform/stage/animator.h"
#include "platform/stage/skinned_renderer.h"

REFLECT(CouplePose, AnimationPart)

void CouplePose::Set(FIGURE figure, FIGURE partner, bool isSender, int poseID) {
    Ani().m_Figure = figure;
    Part<BodyAnimator>().SetBody(Rnd().GetBody());
    // The last pose may have been stored under either key, so both are compared. The stored key
    // changes only once rows are found, so a pose without motions leaves the earlier one in force.
    if (m_preKeyString == CoupleAniManager::SharedKey(poseID, figure) ||
        m_preKeyString == CoupleAniManager::SideKey(poseID, figure, isSender))
        return Refuse("오류 코드 300200");
    std::string key = CoupleAniManager::ChooseKey(poseID, figure, partner, isSender);
    if (key.empty()) return ReportMissingRows();

    m_preKeyString = key;
    m_coupleIdle = CoupleAniManager::GetCouplePoseAniList(key, partner);
    // Rows beyond the controller's idle slots are dropped, and their objects are not loaded
    // either.
    m_coupleIdle.resize(std::min(m_coupleIdle.size(), ControllerPlan::IdleSlots.size()));
    Ani().m_nowChangingAnimation = true;
    Part<ControllerBuilder>().Start(ControllerPlan::Couple(m_coupleIdle));
}

void CouplePose::Refuse(const std::string& message) {
    UIManager::Inst()->Popup_OK(message);
    Ani().FailAnimationLoading = true;
}

Routine CouplePose::LoadObjects() {
    m_objects.remove_if([](const ModelSlot& slot) { return !slot.Object(); });  // of a pose that was given up
    // The loop runs over a copy because it suspends while objects load, and Set may replace the
    // member meanwhile.
    for (const auto& row : CoupleAniManager::Rows(m_coupleIdle)) {
        for (size_t i = 0; i < row->Obj_InfoList.size(); ++i) {
            std::string bone = i < row->Add_BipList.size() ? row->Add_BipList[i] : "";
            // The callback keeps a reference to this slot. A list leaves its elements in place as
            // it grows, which a vector would not.
            ModelSlot& slot = m_objects.emplace_back();
            slot.Load({row->Obj_InfoList[i], AssetUse::Source::Plain},
                      {this, [this, &slot, bone] { Attach(*slot.Wear().object, bone); }});
            co_await Until([&slot] { return !slot.IsLoading(); });
        }
    }
    if (!LinkName().empty()) co_await JoinPartnersObject();
}

void CouplePose::Attach(SceneObject& object, const std::string& bone) {
    if (!LinkName().empty()) CustomFunction::ChangeLayer(object, "ViewUI");
    if (!Skeleton::FindBone(object, LinkName())) return Rnd().AddCoupleObjToBip(object, bone);
    object.Add<CoupleOnlink_Profile>().IsLink(Rnd());
    Rnd().OnLinkBipToCoupleObj(object, LinkName());
}

Routine CouplePose::JoinPartnersObject() {
    // Both partners wait for whichever object carries the link. If this avatar's own object did,
    // Attach has noted it already, so IsLink returns false and it is not hung a second time.
    co_await Within(PartnerPatience, [] { return bool(Scene::FindFirst<CoupleOnlink_Profile>()); });
    Ref<CoupleOnlink_Profile> link = Scene::FindFirst<CoupleOnlink_Profile>();
    if (link && link->IsLink(Rnd())) Rnd().OnLinkBipToCoupleObj(link->Object(), LinkName());
}

void CouplePose::Play(bool isTrigger) {
    Part<BodyAnimator>().Play("Stand1", {.isTrigger = isTrigger, .isCouple = true});
    for (const ModelSlot& slot : m_objects)
        if (Ref<Animator> animator = slot.Object() ? slot.Object()->Get<Animator>() : nullptr)
            animator->Play("Stand1", 0);
    if (!m_coupleIdle.empty()) Part<FaceCues>().Play(m_coupleIdle.front()->AniType, true);
}
