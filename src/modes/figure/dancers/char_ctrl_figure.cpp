/*
 * Poses one skater and keeps the grades earned since the last break. During a break m_isDanceTime
 * shields the pose from Dance and Result, and EndSpecialDance lifts that and starts a new list of
 * grades. The ring of light loads on its own time and follows the skater while a break lasts.
 */
#include "modes/figure/dancers/char_ctrl_figure.h"

#include "assets/asset_use.h"
#include "avatar/model/player_info.h"
#include "core/widgets/particle_manager.h"
#include "platform/scene/scene.h"
#include "platform/stage/animator.h"
#include "platform/stage/particle_system.h"
#include "play/judge_types.h"

REFLECT(CharCtrl_Figure, CharCtrl_Ingame)

CharCtrl_Figure::CharCtrl_Figure() : m_effectUse(std::make_unique<AssetUse>()) {}
CharCtrl_Figure::~CharCtrl_Figure() = default;

void CharCtrl_Figure::OnDestroy() {
    // The ring is an object of its own, so it is destroyed along with the skater here.
    Scene::Destroy(m_figureParticleObject);
    CharCtrl_Ingame::OnDestroy();
}

// ---- Skating

// Both controllers move the same body; all poses on ice are in the generic one.
void CharCtrl_Figure::Pose(const std::string& trigger, const std::string& face, bool isLoop) {
    if (!IsGeneric) ChangeAnimationController(true, true);
    Mover().SetSpeed(1);
    Mover().SetTrigger(trigger);
    PlayFacialAni(face, isLoop, 1);
}

void CharCtrl_Figure::Dance(int) {
    // In a break the spin or the frustration goes on undisturbed.
    if (!m_isDanceTime) Pose("Ready", "Ready", true);
}

void CharCtrl_Figure::Result(bool isSuccess, int rand) {
    if (!m_isDanceTime) CharCtrl_Ingame::Result(isSuccess, rand);
}

// ---- Breaks

bool CharCtrl_Figure::isSpecialDance() const {
    // One grade below WOW is enough to fail, while an empty list passes.
    return std::ranges::all_of(m_Listjudge, [](MISSION_JUDGE judge) { return judge == MISSION_JUDGE::WOW; });
}

void CharCtrl_Figure::SpecialDance(int index) {
    m_isDanceTime = true;
    // The ring is lit with the first spin and stays on through the second.
    if (index == 1) SpotLight(true);
    Pose(fmt::format("SpecialDence{}", index), fmt::format("Figure_Spin{}", index), true);
}

void CharCtrl_Figure::SpecialDanceFail() {
    m_isDanceTime = true;
    Pose("Figure_Frustrate", m_Gender == GENDER::FEMALE ? "Figure_Frustrate" : "Figure_Frustrate_1", true);
}

void CharCtrl_Figure::EndSpecialDance() {
    m_isDanceTime = false;
    SpotLight(false);
    // Each break is judged only by the missions since the one before.
    m_Listjudge.clear();
}

void CharCtrl_Figure::Win(int place) {
    constexpr std::array FACES = {"Figure_First", "Figure_Second", "Figure_Third"};
    // Places start at 1, and at() throws for one outside 1 to 3.
    Pose(fmt::format("Win{}", place), FACES.at(size_t(place - 1)), true);
}

// ---- The ring of light

void CharCtrl_Figure::LoadEffect() {
    Ref<ParticleManager> effects = ParticleManager::Inst();
    auto address = effects ? effects->GetParticleInfo(PARTICLE_TYPE::Figure_magic_ring) : nullptr;
    if (!address) return;
    m_effectUse->LoadModel(address, AssetUse::Source::Plain, {this, [this](Ref<SceneObject> ring) {
                                                                  m_figureParticleObject = ring;
                                                                  // The ring may arrive in the middle of a break, so
                                                                  // it lights up at once if this skater has earned it.
                                                                  SpotLight(m_isDanceTime && isSpecialDance());
                                                              }});
}

void CharCtrl_Figure::SpotLight(bool isActive) {
    if (!m_figureParticleObject) return;
    bool isShown = isActive && PlayerInfo::Inst()->m_OnEffect;
    m_figureParticleObject->SetActive(isShown);
    if (!isShown) return;
    for (const Ref<ParticleSystem>& lights : m_figureParticleObject->GetAllInChildren<ParticleSystem>(true))
        lights->Play(false);
}

void CharCtrl_Figure::OnFrame() {
    // Position only: the ring does not turn with the skater.
    if (m_isDanceTime && m_figureParticleObject) m_figureParticleObject->SetPosition(Object().Position());
}
