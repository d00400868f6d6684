/*
 * Stages two avatars in a shared pose and films them with a camera that sees just the "ViewUI"
 * layer. Rendering clears what was shown before, places the camera from the pose record and starts
 * the Show routine, which builds both avatars, waits for them to load and then animates them. If a
 * load fails or takes too long, the view closes again.
 */
#include "social/couple/couple_window_ui.h"

#include "avatar/model/char_ctrl.h"
#include "avatar/model/char_info.h"
#include "core/rules/custom_function_looks.h"
#include "core/screens/ui_manager.h"
#include "core/waiting/waits.h"
#include "core/widgets/character_window_loading.h"
#include "data/catalogue/item_records.h"
#include "platform/render/camera.h"
#include "platform/scene/scene.h"
#include "platform/ui/viewport.h"

REFLECT(CoupleWindowUI, Component, FIELDS(m_Cam))

static constexpr const char* VIEW_LAYER = "ViewUI";

void CoupleWindowUI::OnCreate() {
    m_Cam->Get<Camera>()->SetLayerMask(Layers::Mask({VIEW_LAYER}));
    m_Cam->Get<Viewport>()->SetSourceCamera(UIManager::Inst()->UIRoot().FindChild("UICamera")->Get<Camera>().Get());
    // Without a parent the camera no longer follows this object when it is hidden or destroyed, so
    // Close and OnDestroy see to it themselves.
    m_Cam->SetParent(nullptr, false);
    m_Cam->SetActive(false);
}

void CoupleWindowUI::OnDestroy() {
    RemovePartners();
    Scene::Destroy(m_Cam);
}

void CoupleWindowUI::Rendering(const FigureChar& sender, const FigureChar& receiver, const CoupleInfo& pose) {
    // A Show that still waits from an earlier call is stopped here. Otherwise it would go on with
    // the partners that the new one makes.
    Close();
    Object().SetActive(true);
    m_Cam->SetActive(true);
    m_Cam->SetLocalPlace(pose.CameraPosition(),
                         FromEuler({pose.CameraRotationX, pose.CameraRotationY, pose.CameraRotationZ}), glm::vec3(1));
    m_Cam->Get<Camera>()->SetOrthographicSize(pose.CameraSize);
    Show(sender, receiver, pose.ItemGroup);
}

void CoupleWindowUI::Close() {
    StopRoutines();
    RemovePartners();
    m_Cam->SetActive(false);
    Object().SetActive(false);
}

void CoupleWindowUI::RemovePartners() {
    for (Ref<CharInfo>* partner : {&m_senderInfo, &m_receiverInfo})
        if (*partner) Scene::Destroy(&(*partner)->Object());
    m_senderInfo = m_receiverInfo = nullptr;
}

// The pose has objects of its own, and no room for theirs.
static FigureChar WithoutCompany(FigureChar look) {
    using enum ACCESSORY_TYPE;
    for (ACCESSORY_TYPE slot : {RIDING, DUALRIDING, RARE_2, PET}) look.TakeOff(slot);
    return look;
}

// Called twice with look and other swapped, so that each avatar learns its partner's figure.
Ref<CharInfo> CoupleWindowUI::MakePartner(const char* name, bool isSender, const FigureChar& look,
                                          const FigureChar& other, int pose) {
    SceneObject& partner = Scene::Create(name);
    partner.SetLayer(Layers::Index(VIEW_LAYER));
    partner.SetLocalEuler({0, -172, 0});
    CharInfo& avatar = partner.Add<CharInfo>();
    avatar.SetCoule(isSender, pose, other.m_Figure);
    partner.Add<CharCtrl>();
    CustomFunction::InputCharInfo(avatar, look, false);
    return avatar;
}

// Both looks are taken by value, since the references given to Rendering may be gone when the
// routine goes on after its first wait.
Routine CoupleWindowUI::Show(FigureChar sender, FigureChar receiver, int pose) {
    co_await NextFrame();
    sender = WithoutCompany(sender);
    receiver = WithoutCompany(receiver);
    FigureSpinner spinner = FigureSpinner::Over(Object());
    m_senderInfo = MakePartner("Couple_Sender", true, sender, receiver, pose);
    m_receiverInfo = MakePartner("Couple_Receiver", false, receiver, sender, pose);
    bool isReady =
        co_await Within(LONGEST_WAIT, [this] { return !m_senderInfo->NowLoading() && !m_receiverInfo->NowLoading(); });
    spinner.End();
    if (!isReady || m_senderInfo->IsFailAnimationLoading() || m_receiverInfo->IsFailAnimationLoading())
        co_return Close();
    // Neither starts before both are loaded, which keeps the two animations in step.
    for (const Ref<CharInfo>& partner : {m_senderInfo, m_receiverInfo}) partner->PlayCoupleAnimation();
}
