/*
 * Corrects the height of the dancers each late frame and runs the spotlight show. Init() hands
 * over stage and avatars, StartPosCorrection() opens the work per frame, and
 * SetSpotlightUserSlots() chooses who is lit. OnSpotLight() shows the rig, dims the stage and
 * drops the others to -1000; OffSpotlight() puts them back and starts the brightening. m_turnOn
 * holds for the show itself, m_onSpotlight until the brightening is over, so the light still
 * follows its dancer while it fades.
 */
#include "play/stage/light/spotlight_manager.h"

#include "app/scene_manager.h"
#include "avatar/model/char_info.h"
#include "avatar/model/player_info.h"
#include "core/screens/ui_manager.h"
#include "core/screens/ui_type.h"
#include "events/event_hub.h"
#include "platform/scene/scene.h"
#include "platform/scene/time.h"
#include "platform/stage/animator.h"
#include "platform/stage/particle_system.h"
#include "play/bubble/bubble_manager.h"
#include "play/row/mode_row.h"
#include "play/shoes_height_manager.h"
#include "play/stage/dancers/char_manager_ingame.h"

REFLECT(SpotlightManager, Component)

namespace {

constexpr float BELOW_THE_STAGE = -1000;
constexpr int ILLUMINATION_STEPS = 20;
constexpr double ILLUMINATION_STEP_SECONDS = 0.05;

// How the dance-time camera films each body.
struct Portrait {
    FIGURE figure;
    float targetHeight;
    int fieldOfView;
};
constexpr Portrait PORTRAITS[] = {{FIGURE::M1, 1.3f, 24}, {FIGURE::F2, 1.2f, 22}, {FIGURE::M3, 0.7f, 20},
                                  {FIGURE::F3, 0.7f, 20}, {FIGURE::M4, 1.4f, 24}, {FIGURE::F4, 1.2f, 23}};

// Null for a figure without an entry; the callers then leave the camera as it is.
const Portrait* PortraitOf(FIGURE figure) {
    const Portrait* found = std::ranges::find(PORTRAITS, figure, &Portrait::figure);
    return found == std::end(PORTRAITS) ? nullptr : found;
}

void SetLocalHeight(SceneObject& object, float height) {
    glm::vec3 place = object.LocalPosition();
    object.SetLocalPosition({place.x, height, place.z});
}

// Goes from 1 to 0.2 in 20 steps: step 10 gives 0.6. At 0.05 seconds a step, a whole fade takes
// about a second.
float IlluminationAfter(int steps) {
    return glm::mix(StageTint::BRIGHT, StageTint::DARK, float(steps) / ILLUMINATION_STEPS);
}

bool IsOutOfTheGame(int slot) {
    return IsOwnSlot(slot) && PlayerInfo::Inst()->IsDied;
}

}  // namespace

void SpotlightManager::OnCreate() {
    m_inst = this;
    m_spotlightRoot = Object().FindChild("Root");
    m_animators = m_spotlightRoot->GetAllInChildren<Animator>(true);
    for (const Ref<Animator>& animator : m_animators) animator->SetRootMotion(false);
    if (auto cone = m_spotlightRoot->FindChild("Spotlight/spotlight")) m_spotlightRenderer = cone->Get<Renderer>();
    if (auto disc = m_spotlightRoot->FindChild("Spotlight/spotbottom")) m_spotBottomRenderer = disc->Get<Renderer>();
    m_particles = m_spotlightRoot->GetAllInChildren<ParticleSystem>(true);
    m_targetTF = Scene::Create("TopUser Targeting");
    const ModeRow& mode = ModeRow::Of(GAMEMODE(SceneManager::GameMode()));
    m_hasSlimes = mode.dancers.canBeSlimes;
    m_endingLight = mode.buildUp.endingLight;
    EventHub::OnDisconnectUser.Add(this, &SpotlightManager::DisconnectUser);
}

void SpotlightManager::OnDestroy() {
    Scene::Destroy(m_targetTF);
}

void SpotlightManager::Init(Ref<SceneObject> stage, const Avatars& characterDic, bool isBubble, bool inactiveAnimator) {
    Ref<UIManager> ui = UIManager::Inst();
    if (Ref<SceneObject> fever = ui ? ui->UIObj(UITYPE::FEVER_EFFECT) : nullptr)
        for (const char* name : {"FeverCircle", "FeverStars"})
            if (Ref<SceneObject> child = fever->FindDeep(name)) m_subParticles.push_back(child->Get<ParticleSystem>());
    m_stage = StageTint(stage);
    // Kept only for a stage that must stand still; for others SetStageMoving() finds null and does
    // nothing.
    if (stage && inactiveAnimator) m_backgroundAnimator = stage->Get<Animator>();
    m_charDic = characterDic;
    m_isBubble = isBubble;
    m_ingameCharManager = CharManager_Ingame::Find();
    FindFootings();
}

// Also those of avatars and skeletons that come later, once they have their shoes on.
void SpotlightManager::FindFootings() {
    if (m_ingameCharManager)
        for (const auto& [slot, looks] : m_ingameCharManager->GetCharInfo())
            if (looks && !m_charDic.contains(slot)) m_charDic[slot] = looks->Object();
    for (const auto& [slot, avatar] : m_charDic)
        if (avatar && !m_footings[slot].HasBody()) m_footings[slot] = Footing::Of(slot, *avatar);
}

void SpotlightManager::SetCharacterObjectList(int slot, Ref<SceneObject> avatar) {
    if (!m_charDic.contains(slot)) return;
    m_charDic[slot] = avatar;
    // The new avatar takes the default heights rather than those of its slot, and it is not asked
    // whether it is still loading. It must not be null.
    m_footings[slot] =
        Footing(*avatar, ShoesHeightManager::GetDefaultShoesHeight(), ShoesHeightManager::GetDefaultStartY());
}

void SpotlightManager::DisconnectUser(int slot) {
    m_charDic.erase(slot);
    m_footings.erase(slot);
}

// ---- Every frame

void SpotlightManager::OnLateFrame() {
    if (!m_isInit) return;
    FindFootings();
    // The heights come first: for a player who is out, FloorUnder() takes the corrected height of
    // the body.
    for (const auto& [slot, footing] : m_footings)
        if (IsCorrected(slot)) footing.Correct();
    if (m_onSpotlight && PlaceLight()) return;
    if (m_ingameCharManager && m_footings.get(m_topUserSlot).HasBody())
        m_ingameCharManager->SetFootHoldPos(FloorUnder(m_topUserSlot));
}

bool SpotlightManager::IsLit(int slot) const {
    return std::ranges::count(m_litSlots, slot) > 0;
}

bool SpotlightManager::IsCorrected(int slot) const {
    // Correct() sets a world height, so it would lift the bodies of those sent below back up to
    // the floor.
    if (m_turnOn && !IsLit(slot)) return false;
    return !m_hasSlimes || IsOwnSlot(slot) || PlayerInfo::Inst()->m_OnCharacterOnOff;
}

glm::vec3 SpotlightManager::FloorUnder(int slot) const {
    Footing footing = m_footings.get(slot);
    return IsOutOfTheGame(slot) ? footing.Body() : footing.FootStep();
}

bool SpotlightManager::PlaceLight() {
    // front() is valid because the list starts with slot 0 and SetSpotlightUserSlots() refuses an
    // empty one.
    int slot = m_litSlots.front();
    if (!m_footings.get(slot).HasBody()) return false;
    m_spotlightRoot->SetPosition(FloorUnder(slot));
    if (IsOutOfTheGame(slot) || !m_ingameCharManager) return true;
    // The camera's target keeps a fixed height and depth and follows the spine only sideways, so
    // the ups and downs of the dance do not move it.
    if (const Portrait* portrait = PortraitOf(m_ingameCharManager->GetFigure(slot)))
        m_targetTF->SetPosition({m_footings.get(slot).Spine().x, portrait->targetHeight, 0});
    return true;
}

// ---- Who

void SpotlightManager::SetTopUserSlot(int slotNumber) {
    m_topUserSlot = slotNumber;
    FitCameraTo(slotNumber);
}

void SpotlightManager::FitCameraTo(int slot) {
    if (!m_ingameCharManager) m_ingameCharManager = CharManager_Ingame::Find();
    if (!m_ingameCharManager) return;
    if (const Portrait* portrait = PortraitOf(m_ingameCharManager->GetFigure(slot)))
        EventHub::SetFOV(portrait->fieldOfView);
}

void SpotlightManager::SetSpotlightUserSlot(int slotNumber) {
    // The qualified call goes to this class's version even when a subclass overrides
    // SetSpotlightUserSlots().
    SpotlightManager::SetSpotlightUserSlots({slotNumber});
}

void SpotlightManager::SetSpotlightUserSlots(std::vector<int> slotNumbers) {
    if (slotNumbers.empty()) return;
    m_litSlots = std::move(slotNumbers);
    if (m_turnOn) SendOthersBelow();  // the show goes on with another, as when its star has left
    // The first lit dancer decides the size of the light: a kid gets a cone 0.8 wide and a disc of
    // 2.4, others 1.2 and 3.2.
    bool isKid = m_ingameCharManager && m_ingameCharManager->IsKidFigure(m_litSlots.front());
    EventHub::SetKid(isKid);
    float width = isKid ? 0.8f : 1.2f;
    if (m_spotlightRenderer) m_spotlightRenderer->Object().SetLocalScale({width, width, 1});
    if (m_spotBottomRenderer) m_spotBottomRenderer->Object().SetLocalScale(glm::vec3(isKid ? 2.4f : 3.2f));
}

// ---- On and off

void SpotlightManager::OnSpotLight() {
    // After OffSpotlightImmediate_WhileShowTime() no show starts again. A second call during a
    // show does nothing, so the fade does not start over.
    if (m_offSpotlight || m_turnOn) return;
    TurnOn();
    SendOthersBelow();
    if (!m_isBubble) ShowFeverEffect();
    if (m_isBubble && BubbleManager::Inst()) BubbleManager::Inst()->StartShowTime();
}

void SpotlightManager::TurnOn() {
    m_turnOn = m_onSpotlight = true;
    ShowRig();
    if (PlayerInfo::Inst()->m_OnEffect)
        for (const Ref<ParticleSystem>& particles : m_particles) particles->Play();
    SetStageMoving(false);
    if (m_ingameCharManager) m_ingameCharManager->FootHoldActive(false);
    // A fade-in still running from the last show must stop first. It would write its brightness
    // against the new fade-out, and at its end set the stage moving, bring back the foothold and
    // clear m_onSpotlight in the middle of the show.
    m_fadeInCoroutine.Stop();
    m_fadeOutCoroutine = iFadeOutIllumination();
}

void SpotlightManager::OffSpotlight() {
    if (!m_turnOn) return;
    BringAllBack();
    TurnOff();
}

void SpotlightManager::TurnOff() {
    m_fadeOutCoroutine.Stop();
    // SpotColorAnimate() waits for this to fade the light out. m_onSpotlight stays set until
    // iFadeInIllumination() has finished.
    m_turnOn = false;
    OnShowEnds();
    if (m_isBubble && BubbleManager::Inst()) BubbleManager::Inst()->EndShowTime();
    StopParticles();
    for (const Ref<Animator>& animator : m_animators) animator->SetTrigger("FadeOut");
    m_fadeInCoroutine = iFadeInIllumination();
}

void SpotlightManager::OffSpotlightImmediate() {
    if (!m_turnOn) return;
    // Avatars below stay at -1000, and m_preHeightDic keeps their heights for the next show.
    // Correct() can now put their bodies on the floor again.
    OnShowEnds();
    if (BubbleManager::Inst()) BubbleManager::Inst()->EndShowTime();
    GoDark();
}

void SpotlightManager::OffSpotlightImmediate_WhileShowTime() {
    m_offSpotlight = true;
    GoDark();
}

void SpotlightManager::GoDark() {
    // Despite the name, the stage ends at full brightness. Both fades stop first, or a step still
    // to come would overwrite it.
    m_fadeOutCoroutine.Stop();
    m_fadeInCoroutine.Stop();
    StopParticles();
    for (const Ref<Animator>& animator : m_animators) animator->Object().SetActive(false);
    m_stage.SetBrightness(StageTint::BRIGHT);
    SetStageMoving(true);
    m_turnOn = m_onSpotlight = false;
}

// After a sudden end some are still below: their first height is the true one.
void SpotlightManager::SendOthersBelow() {
    for (const auto& [slot, avatar] : m_charDic) {
        if (!avatar) continue;
        // A dancer at 0.5 is noted with 0.5 and sent to -1000. On a second call the height is
        // -1000 and is not noted, so 0.5 survives, and that is where the dancer returns when lit.
        if (avatar->LocalPosition().y != BELOW_THE_STAGE) m_preHeightDic[slot] = avatar->LocalPosition().y;
        SetLocalHeight(*avatar, IsLit(slot) ? m_preHeightDic[slot] : BELOW_THE_STAGE);
        // After a sudden end Correct() may have lifted the body about 1000 above its sunken
        // avatar. Clearing that offset lets the body stay down with the avatar, or come up with it
        // to the right height.
        m_footings.get(slot).Release();
    }
}

void SpotlightManager::BringAllBack() {
    // Emptying the map makes the next show note fresh heights; slots whose avatar has gone are
    // skipped.
    for (const auto& [slot, height] : std::exchange(m_preHeightDic, {}))
        if (Ref<SceneObject> avatar = m_charDic.get(slot)) SetLocalHeight(*avatar, height);
}

void SpotlightManager::ShowRig() {
    for (const Ref<Animator>& animator : m_animators) {
        animator->Object().SetActive(true);
        animator->SetTrigger("FadeIn");
    }
    m_spotlightAnimateCoroutine.Stop();
    m_spotlightAnimateCoroutine = SpotColorAnimate();
}

void SpotlightManager::ShowFeverEffect() {
    if (!PlayerInfo::Inst()->m_OnEffect) return;
    for (const Ref<ParticleSystem>& particles : m_subParticles)
        if (particles) particles->Play();
}

void SpotlightManager::StopFeverEffect() {
    for (const Ref<ParticleSystem>& particles : m_subParticles)
        if (particles) particles->Stop();
}

void SpotlightManager::StopParticles() {
    for (const Ref<ParticleSystem>& particles : m_particles) particles->Stop();
    StopFeverEffect();
}

void SpotlightManager::SetStageMoving(bool isMoving) {
    if (m_backgroundAnimator) m_backgroundAnimator->SetEnabled(isMoving);
}

void SpotlightManager::TurnOnSpotlight(ColorEnum color) {
    // m_onSpotlight is not set here, so outside a show OnLateFrame() leaves the rig at this place.
    m_spotlightRoot->SetPosition(m_endingLight);
    ShowRig();
    if (color == ColorEnum::WHITE) return;
    // The fade that ShowRig() has just started would overwrite the fixed tint; WHITE keeps that
    // fade.
    m_spotlightAnimateCoroutine.Stop();
    if (color == ColorEnum::GREEN) SetTint({0, 0.2078f, 0.0274f, 0.3333f}, {0.0078f, 0.396f, 0.0588f, 0.3333f});
    if (color == ColorEnum::BLUE) SetTint({0, 0, 0.0274f, 0.3333f}, {0, 0, 0.0588f, 0.3333f});
}

// ---- Fades

void SpotlightManager::SetTint(const Color& cone, const Color& disc) {
    if (m_spotlightRenderer) m_spotlightRenderer->OwnMaterial()->Set("_TintColor", cone);
    if (m_spotBottomRenderer) m_spotBottomRenderer->OwnMaterial()->Set("_TintColor", disc);
}

Routine SpotlightManager::SpotColorAnimate() {
    constexpr float FADE_SECONDS = 2;
    auto show = [this](float part) {
        // Halfway the tint is grey 0.71 with alpha 0.117; at full it is 0.42 with 0.234.
        float grey = 1 - 0.58f * part;
        Color tint{grey, grey, grey, 0.234f * part};
        SetTint(tint, tint);
    };
    for (float time = 0; time < FADE_SECONDS; time += Time::Delta()) {
        show(time / FADE_SECONDS);
        co_await NextFrame();
    }
    show(1);
    co_await Until([this] { return !m_turnOn; });
    for (float time = 0; time < FADE_SECONDS; time += Time::Delta()) {
        show(1 - time / FADE_SECONDS);
        co_await NextFrame();
    }
    show(0);
}

Routine SpotlightManager::iFadeOutIllumination() {
    for (int step = 1; step <= ILLUMINATION_STEPS && m_stage.HasStage(); ++step) {
        m_stage.SetBrightness(IlluminationAfter(step));
        co_await Seconds(ILLUMINATION_STEP_SECONDS);
    }
}

Routine SpotlightManager::iFadeInIllumination() {
    // Starts at step 19, one above the dark, and ends at step 0 with full brightness. Without a
    // stage the loop is skipped, but the show is still closed below.
    for (int step = ILLUMINATION_STEPS - 1; step >= 0 && m_stage.HasStage(); --step) {
        m_stage.SetBrightness(IlluminationAfter(step));
        co_await Seconds(ILLUMINATION_STEP_SECONDS);
    }
    SetStageMoving(true);
    if (m_ingameCharManager) m_ingameCharManager->FootHoldActive(true);
    // From now on OnLateFrame() moves the foothold again instead of the light.
    m_onSpotlight = false;
}
