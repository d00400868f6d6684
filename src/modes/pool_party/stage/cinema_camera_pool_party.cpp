/*
 * Switches between a fixed and a directed camera, and plays the splashes. The directed one serves
 * two shots that must not overlap: the opening, moved by an animator, and the fall of a dancer,
 * moved by a virtual camera. Film makes the cut and announces it, and each shot ends by going back
 * to the fixed camera. The splashes are loaded once, placed by a template and then played by slot.
 */
#include "modes/pool_party/stage/cinema_camera_pool_party.h"

#include "assets/asset_use.h"
#include "avatar/model/player_info.h"
#include "core/sound/sound_effect.h"
#include "core/sound/sound_manager.h"
#include "core/widgets/particle_manager.h"
#include "events/event_hub.h"
#include "platform/render/camera.h"
#include "platform/scene/scene.h"
#include "platform/scene/time.h"
#include "platform/stage/animator.h"
#include "platform/stage/particle_system.h"
#include "platform/template/templates.h"

REFLECT(CinemaCamera_PoolParty, Component,
        FIELDS(cinemaPosition, openingAnimator, fixedCamera, directorCamera, cinemaBrainCam, cinemaVirtualCam))

CinemaCamera_PoolParty::CinemaCamera_PoolParty() : m_splashUse(std::make_unique<AssetUse>()) {}
// Defined here, where AssetUse is a complete type, as its unique_ptr needs that to delete it.
CinemaCamera_PoolParty::~CinemaCamera_PoolParty() = default;

void CinemaCamera_PoolParty::OnCreate() {
    fov = cinemaVirtualCam->FieldOfView();
    // Has to be read before the next line clears it; PlayCinemaCamera puts it back for the length
    // of a shot.
    noise = cinemaVirtualCam->Shake();
    cinemaVirtualCam->SetShake({});
    cinemaBrainCam->SetEnabled(false);
    openingAnimator->SetEnabled(false);
    Film(fixedCamera);
    LoadSplashes();
}

void CinemaCamera_PoolParty::OnDestroy() {
    for (const Ref<SceneObject>& splash : effectList) Scene::Destroy(splash);
}

void CinemaCamera_PoolParty::Film(Ref<Camera> camera) {
    // Expects one of these two cameras: with another, both would be switched off.
    for (const Ref<Camera>& each : {fixedCamera, directorCamera}) each->SetEnabled(each == camera);
    EventHub::ChangeCamera(&camera->Object());
}

// ---- Splashes

void CinemaCamera_PoolParty::LoadSplashes() {
    Ref<ParticleManager> effects = ParticleManager::Inst();
    if (auto address = effects ? effects->GetParticleInfo(PARTICLE_TYPE::poolparty_effect_Splash) : nullptr)
        m_splashUse->LoadModel(address, AssetUse::Source::Plain, {this, &CinemaCamera_PoolParty::LoadedParticle});
}

void CinemaCamera_PoolParty::LoadedParticle(Ref<SceneObject> splash) {
    if (!splash) return;
    Ref<SceneObject> places = Templates::Create("Dummy/M_S_Dummy_pool_particle");
    for (const Ref<SceneObject>& place : places->Children()) {
        // The first place gets the loaded splash itself and the later ones copies of it, so six
        // places take five copies. The position in the list is the slot that OnSplash asks for.
        effectList.push_back(effectList.empty() ? splash : Ref<SceneObject>(&Scene::Copy(*splash)));
        effectList.back()->SetLocalPosition(place->LocalPosition());
        for (const Ref<ParticleSystem>& drops : effectList.back()->GetAllInChildren<ParticleSystem>(true)) {
            // Stopped and emptied, so that no drops show before somebody falls in.
            drops->Stop(false);
            drops->Clear(false);
        }
    }
    Scene::Destroy(places);
}

void CinemaCamera_PoolParty::OnSplash(int slot) {
    // The cast turns a negative slot into a huge number, so one comparison covers both ends. It
    // also covers the time before the splashes are loaded, when the list is empty.
    if (size_t(slot) >= effectList.size() || !PlayerInfo::Inst()->m_OnEffect) return;
    for (const Ref<ParticleSystem>& drops : effectList[size_t(slot)]->GetAllInChildren<ParticleSystem>(true))
        drops->Play(false);
}

// ---- Shots

void CinemaCamera_PoolParty::StartIntroCamera() {
    if (!PlayerInfo::Inst()->m_OnCamera) return;
    m_isOpening = true;
    openingAnimator->SetEnabled(true);
    openingAnimator->Play("Opening");
    Film(directorCamera);
}

void CinemaCamera_PoolParty::EndIntroCamera() {
    // May be called twice, by a fall and by the end of the intro. The second call must do nothing,
    // or it would cut a running fall shot short.
    if (!std::exchange(m_isOpening, false)) return;
    openingAnimator->SetEnabled(false);
    Film(fixedCamera);
}

void CinemaCamera_PoolParty::ChangeFixedCamera() {
    if (!fixedCamera->IsEnabled()) Film(fixedCamera);
}

void CinemaCamera_PoolParty::PlayCinemaCamera(int slot, SceneObject& avatar) {
    constexpr int SLOTS_ON_THE_LEFT = 3;
    // One shot at a time: whoever falls during another's shot gets none.
    if (cinemaTimeline.IsRunning() || !PlayerInfo::Inst()->m_OnCamera) return;
    // Comes before the cut below, because it switches back to the fixed camera if the opening was
    // still running.
    EndIntroCamera();
    bool isLeft = slot < SLOTS_ON_THE_LEFT;
    // Slots 0 to 2 use the position as it is, and the others its mirror image: an x of 2 becomes
    // -2.
    cinemaVirtualCam->Object().SetLocalPosition(cinemaPosition * glm::vec3(isLeft ? 1 : -1, 1, 1));
    cinemaVirtualCam->SetFollow(avatar.FindDeep("Bip01"));
    cinemaVirtualCam->SetLookAt(avatar.FindDeep("Bip01 Head"));
    cinemaVirtualCam->SetShake(noise);
    cinemaBrainCam->SetEnabled(true);
    Film(directorCamera);
    cinemaTimeline = IWaitForCinemaTime();
}

Routine CinemaCamera_PoolParty::IWaitForCinemaTime() {
    constexpr double FALL = 1.3, SHOT = 3;
    constexpr float ZOOM = 5;  // degrees
    double begin = Time::RealSinceStart();
    for (double time = 0; time < FALL; time = Time::RealSinceStart() - begin) {
        // Starts 5 degrees wider and narrows evenly: after 0.65 seconds 2.5 degrees are left,
        // after 1.3 none.
        cinemaVirtualCam->SetFieldOfView(fov + ZOOM * float(1 - time / FALL));
        co_await NextFrame();
    }
    cinemaVirtualCam->SetFieldOfView(fov);
    SoundManager::Inst()->PlaySE(eSoundEffect::PP_Splash);
    // From here on the camera no longer follows the dancer who has gone under.
    cinemaVirtualCam->SetFollow(nullptr);
    cinemaVirtualCam->SetLookAt(nullptr);
    // Measured from the beginning, so a late frame does not lengthen the shot: if 1.32 seconds
    // have passed, it waits for 1.68 more.
    co_await RealSeconds(begin + SHOT - Time::RealSinceStart());
    cinemaVirtualCam->SetShake({});
    cinemaBrainCam->SetEnabled(false);
    ChangeFixedCamera();
}
