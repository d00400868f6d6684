/*
 * Starts and stops an item's particle systems as the avatar changes motion. Initialize has to come
 * first, because it stores the avatar and builds the table of motion names and lists that PlayOnly
 * walks. One variant ignores that table when it plays and goes through its own entries, asking for
 * each whether the place allows it. The other adds a row for emotes and also clears what it stops.
 */
#include "avatar/render/controllers/particle_animation_controller.h"

#include "app/scene_manager.h"
#include "avatar/render/char_rnd.h"
#include "avatar/render/rides/room_avatars.h"
#include "platform/device/culture.h"
#include "platform/stage/particle_system.h"

REFLECT(ParticleAnimationController, Component,
        FIELDS(Stand1ParticleList, Stand2ParticleList, Stand3ParticleList, WalkParticleList, WalkBeginParticleList,
               WalkEndParticleList, SpecialParticleList))
REFLECT(ParticleAnimationController_AddStop, ParticleAnimationController, FIELDS(m_listData))
REFLECT(ParticleAnimationController_Emotion, ParticleAnimationController,
        FIELDS(EmotionParticleList, emotionList, emotionDefaultParticle))

void ParticleAnimationController::OnDestroy() {
    if (m_rnd) m_rnd->DeletePtcAniCon(this);
}

void ParticleAnimationController::Initialize(Ref<CharRnd> rnd) {
    m_rnd = rnd;
    // The rows point at the component's own lists, so later changes to those lists are seen. The
    // table is assigned as a whole, so a second Initialize doesn't double its rows.
    m_list = {{"stand1", &Stand1ParticleList},       {"stand2", &Stand2ParticleList},
              {"stand3", &Stand3ParticleList},       {"walk", &WalkParticleList},
              {"walkbegin", &WalkBeginParticleList}, {"walkend", &WalkEndParticleList},
              {"special", &SpecialParticleList}};
}

// Walks every row, so a name that no row has stops everything. Case doesn't matter: "Walk" plays
// the "walk" list.
void ParticleAnimationController::PlayOnly(std::string_view name, bool clearsOthers) {
    for (auto [motion, particles] : m_list) {
        bool isOn = Culture::EqualsIgnoreCase(motion, name);
        for (Ref<ParticleSystem> particle : *particles) {
            if (!particle) continue;
            isOn ? particle->Play() : particle->Stop();
            if (!isOn && clearsOthers) particle->Clear();
        }
    }
}

// ---- With places where they stop

void ParticleAnimationController_AddStop::Initialize(Ref<CharRnd> rnd) {
    ParticleAnimationController::Initialize(rnd);
    // These are stopped at first wherever the avatar is. A later PlayParticle starts them again if
    // MayPlay agrees.
    for (const ParticleAniConData& entry : m_listData)
        if (entry.particle && entry.IsInGameStop) entry.particle->Stop();
}

bool ParticleAnimationController_AddStop::IsVipRoom() const {
    return IsVipObserver(m_rnd);
}

bool ParticleAnimationController_AddStop::MayPlay(const ParticleAniConData& entry) const {
    // Without an avatar this counts as being on a ride.
    if (entry.IsFixStop && (!m_rnd || m_rnd->IsRide())) return false;
    return !(entry.IsInGameStop && SceneManager::IsIngame()) && !IsVipRoom();
}

void ParticleAnimationController_AddStop::PlayParticle(const std::string& name) {
    // The enum's motion names are in lower case, so "WalkBegin" has to become "walkbegin" to
    // match. An entry of type None keeps its capital, matches no motion and is stopped each time.
    std::string motion = Culture::ToLower(name);
    for (const ParticleAniConData& entry : m_listData)
        if (entry.particle)
            EnumName(entry.type) == motion&& MayPlay(entry) ? entry.particle->Play() : entry.particle->Stop();
}

// ---- With emotes

void ParticleAnimationController_Emotion::Initialize(Ref<CharRnd> rnd) {
    ParticleAnimationController::Initialize(rnd);
    m_list.emplace_back("emotion", &EmotionParticleList);
}

void ParticleAnimationController_Emotion::PlayParticle(const std::string& name) {
    // With a list of emotes this call can't tell whose emote it is, so it leaves the particles
    // alone until the call with the ID.
    if (emotionList.empty() || !Culture::ContainsIgnoreCase(name, "emotion")) PlayOnly(name, true);
}

void ParticleAnimationController_Emotion::PlayParticle(const std::string& name, int emotionID) {
    if (!Culture::ContainsIgnoreCase(name, "emotion")) return;
    // With emotionList {3, 7}, emote 7 plays the emote particles, while emote 5 stops all rows and
    // plays the default.
    bool isItsOwn = emotionList.empty() || std::ranges::find(emotionList, emotionID) != emotionList.end();
    PlayOnly(isItsOwn ? name : "", true);
    // Comes after PlayOnly, so that the default plays even if it is also in one of the lists just
    // stopped.
    if (!isItsOwn && emotionDefaultParticle) emotionDefaultParticle->Play();
}
