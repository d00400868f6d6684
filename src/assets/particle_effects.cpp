/*
 * Runs particle systems and materials by the clock. EffectController plays a timeline counted in
 * frames and hands effects that end with their object to TimeOverDestroy. The two particle
 * animations follow the names of the avatar's motions and repeat themselves by scheduling NextAni,
 * so a pending call has to be cancelled before the motion changes. The last two classes fade
 * materials out and change their render queue.
 */
#include "assets/particle_effects.h"

#include "avatar/animation/char_ani.h"
#include "platform/device/culture.h"
#include "platform/render/material.h"
#include "platform/scene/log.h"
#include "platform/scene/scene.h"
#include "platform/scene/time.h"
#include "platform/stage/mesh_renderer.h"
#include "platform/stage/particle_system.h"
#include "platform/stage/skinned_renderer.h"

REFLECT(EffectController, Component, FIELDS(effects, standardFrame, isStartCreate), METHODS(Play, Pause, Stop, Reset))
REFLECT(TimeOverDestroy, Component, FIELDS(destoryTime, state, isRealTime, playOnStart), METHODS(Play))
REFLECT(ParticleAnimation, Component, FIELDS(m_AniName, m_Particle, m_Index, m_Frame), METHODS(NextAni))
REFLECT(ParticleAnimationDualRide, Component, FIELDS(m_listAniData), METHODS(NextAni))
REFLECT(MeshAlphaAnimation, Component, FIELDS(m_StartTime, m_PlayTime), METHODS(StartAni))
REFLECT(RenderQueueSwitch, Component, FIELDS(m_MatIndex, m_ChangeRenderQueue))

// ---- EffectController

static void KeepQuiet(ParticleSystem& particles) {
    // Both steps are needed: the flag keeps the system from starting by itself later, Stop ends
    // one that runs already.
    particles.main.playsOnAwake = false;
    particles.Stop();
}

// Whoever has hung up the prop may have started it already.
void EffectController::OnStart() {
    // Reset goes through Stop, which clears isPlay.
    bool plays = isPlay;
    Reset();
    isPlay = plays;
}

// Rewinds the clock but doesn't refill listEffect, which finished entries have left. To play
// everything again call Reset first and Play second, as Reset clears isPlay.
void EffectController::Play() {
    m_Time = 0;
    isPlay = true;
}

void EffectController::Stop() {
    for (size_t i : listEffect) {
        EffectInfo& entry = effects[i];
        if (!entry.isEndDestroy || !entry.effect) continue;
        Scene::Destroy(&entry.effect->Object());
        // Dropping the reference lets Prepare or OnFrame create the effect anew from effectObj.
        entry.effect = nullptr;
    }
    listEffect.clear();
    isPlay = false;
}

void EffectController::Reset() {
    Stop();
    for (size_t i = 0; i < effects.size(); ++i)
        if (Prepare(effects[i], i)) listEffect.push_back(i);
}

// Makes an entry ready to wait for its start frame. True keeps it in the timeline; false means it
// has neither an effect nor an object to create one from.
bool EffectController::Prepare(EffectInfo& entry, size_t index) {
    if (isStartCreate && entry.effectObj && !entry.effect) Create(entry);
    if (!entry.effect && !entry.effectObj) {
        Log::Error("이팩트 오류 (name : {}, index : {})\n이팩트와 생성할 오브젝트 둘다 설정이 안되어있습니다.", Name(),
                   index);
        return false;
    }
    // Only effectObj is set: OnFrame creates the effect when its start frame comes.
    if (!entry.effect) return true;
    if (entry.startFrame >= entry.endFrame) {
        // What loops has no end that could be found; it plays as it would without this timeline.
        if (entry.effect->main.isLooping) {
            Log::Error(
                "이팩트 오류 (name : {}, index : {})\n종료프레임은 시작프레임 보다 커야합니다. startFrame : {}, "
                "endFrame "
                ": {}",
                Name(), index, entry.startFrame, entry.endFrame);
            return true;
        }
        // A missing end is derived from the duration: start frame 10, 1.5 seconds and 30 frames a
        // second give 10 + 45 = 55. Fractions round up, so the effect isn't cut short.
        entry.endFrame = entry.startFrame + int(std::ceil(entry.effect->main.duration * float(standardFrame)));
    }
    KeepQuiet(*entry.effect);
    return true;
}

void EffectController::Create(EffectInfo& entry) {
    SceneObject& object = Scene::Copy(*entry.effectObj, entry.attachTrans.Get());
    entry.effect = object.GetInChildren<ParticleSystem>(true);
    if (entry.effect) KeepQuiet(*entry.effect);
}

void EffectController::OnFrame() {
    if (!isPlay || listEffect.empty()) return;
    float frame = 1 / float(standardFrame);
    // Goes backwards, so that erasing an entry doesn't shift those still to be visited.
    for (size_t i = listEffect.size(); i-- > 0;) {
        EffectInfo& entry = effects[listEffect[i]];
        // Frames become seconds: at a standardFrame of 30, start frame 15 is due at 0.5 seconds.
        bool hasStarted = frame * float(entry.startFrame) <= m_Time;
        float end = frame * float(entry.endFrame);
        if (hasStarted && !entry.effect && entry.effectObj) Create(entry);
        if (!entry.effect) continue;
        // An end frame below 1 means no end: the entry leaves the list once it has been started,
        // and the timeline doesn't stop it. Before its start the last branch below keeps it in the
        // list.
        bool isDone = entry.endFrame < 1;
        // Also true for an effect that ran out before its end frame; it is then started again.
        if (hasStarted && !entry.effect->IsPlaying()) {
            if (entry.isEndDestroy) entry.effect->Object().Add<TimeOverDestroy>().Play(end);
            entry.effect->Play();
            // From here on the added TimeOverDestroy looks after the effect, so the timeline lets
            // go of it.
            isDone |= entry.isEndDestroy;
        } else if (!isDone && end <= m_Time) {
            entry.effect->Stop();
            isDone = true;
        } else {
            isDone = false;
        }
        if (isDone) listEffect.erase(listEffect.begin() + ptrdiff_t(i));
    }
    // The clock moves after the pass, so the first pass after Play sees time 0 and starts entries
    // with start frame 0 at once.
    m_Time += Time::Delta();
}

// ---- TimeOverDestroy

void TimeOverDestroy::Play(float time) {
    destoryTime = time;
    isStart = true;
}

void TimeOverDestroy::OnFrame() {
    if (!isStart) return;
    // Real time runs on independently of the game's time scale.
    m_Time += isRealTime ? Time::UnscaledDelta() : Time::Delta();
    if (m_Time < destoryTime) return;
    if (state == State::Destroy)
        Scene::Destroy(&Object());
    else
        Object().SetActive(false);
}

// ---- ParticleAnimation

void ParticleAnimation::OnCreate() {
    // The three lists belong together by position. If their sizes differ, m_isInit stays false and
    // no motion plays particles.
    if (m_Particle.empty() || m_AniName.size() != m_Index.size() || m_AniName.size() != m_Frame.size()) return;
    for (size_t clip = 0; clip < m_AniName.size(); ++clip) {
        std::vector<Step>& steps = m_Clips.emplace_back();
        // Indices "0,2" with frames "0,15" give two steps: particle 0 with a delay of 0 and
        // particle 2 with 15 thirtieths, 0.5 seconds. Surplus entries of the longer text are
        // ignored, and a pair that doesn't parse is left out.
        std::vector<std::string> indices = Text::Split(m_Index[clip], ','), frames = Text::Split(m_Frame[clip], ',');
        for (size_t i = 0; i < std::min(indices.size(), frames.size()); ++i) {
            std::optional<int> index = Culture::ParseInt(indices[i]);
            std::optional<double> count = Culture::ParseDouble(frames[i]);
            if (index && count) steps.push_back({*index, float(*count) * 0.033333335f});
        }
    }
    m_isInit = true;
}

void ParticleAnimation::OnStart() {
    if (m_isInit) FollowAvatarsMotions(this, {this, &ParticleAnimation::PlayAni});
    // The particles begin with this motion instead of waiting for the avatar's next change.
    PlayAni("Stand2");
}

void ParticleAnimation::PlayAni(std::string aniName) {
    // A call left over from the old motion would otherwise step through the new clip at the wrong
    // time.
    CancelCalls("NextAni");
    for (const Ref<ParticleSystem>& particles : m_Particle)
        if (particles) particles->Stop();
    m_NowIndex = 0;
    auto clip = std::ranges::find(m_AniName, aniName);
    if (!m_isInit || clip == m_AniName.end()) return;
    m_Playing = m_Clips[size_t(clip - m_AniName.begin())];
    // NextAni reads a step and divides by their number, so it must not run on an empty clip.
    if (!m_Playing.empty()) NextAni();
}

void ParticleAnimation::NextAni() {
    int index = m_Playing[m_NowIndex].particle;
    if (index >= 0 && size_t(index) < m_Particle.size() && m_Particle[size_t(index)]) m_Particle[size_t(index)]->Play();
    m_NowIndex = (m_NowIndex + 1) % m_Playing.size();
    // Waits for the delay of the step to come. With delays of 1 and 0.5 seconds the first step
    // plays at once, the second 0.5 seconds later and the first again after 1 more; so the first
    // delay counts only from the second round on.
    CallLater("NextAni", m_Playing[m_NowIndex].delay);
}

// ---- ParticleAnimationDualRide

static void HangAt(SceneObject& object, SceneObject& parent) {
    object.SetParent(&parent, false);
    // Place, rotation and scale become neutral, so the object sits exactly at its new parent.
    object.SetLocalPlace({0, 0, 0}, {1, 0, 0, 0}, {1, 1, 1});
}

void ParticleAnimationDualRide::OnCreate() {
    m_isMaster = Culture::ContainsIgnoreCase(Object().Name(), "master");
    for (const PartucleAniData& entry : m_listAniData) Play(entry);
}

void ParticleAnimationDualRide::OnStart() {
    FollowAvatarsMotions(this, {this, &ParticleAnimationDualRide::PlayAni});
    for (const PartucleAniData& entry : m_listAniData) {
        // Play clears what has been emitted since OnCreate, and Stop then leaves the systems idle
        // until a motion arrives.
        Play(entry);
        Stop(entry);
    }
}

void ParticleAnimationDualRide::Play(const PartucleAniData& entry) {
    if (!entry.particleRoot) return;
    for (const Ref<ParticleSystem>& particles : entry.particleSystem) {
        if (!particles) continue;
        particles->Clear();
        particles->Play();
    }
}

void ParticleAnimationDualRide::Stop(const PartucleAniData& entry) {
    for (const Ref<ParticleSystem>& particles : entry.particleSystem)
        if (particles && !particles->IsStopped()) particles->Stop();
}

void ParticleAnimationDualRide::OnFrame() {
    // Bones come with the avatar, which may still be loading.
    if (!m_isFind)
        m_isFind = std::ranges::all_of(m_listAniData, [this](PartucleAniData& entry) { return Place(entry); });
}

// Hangs the entry's root at its named bone, or at this object when no bone is named. True only for
// a named bone that was found.
bool ParticleAnimationDualRide::Place(PartucleAniData& entry) {
    entry.orignalParent = &Object();
    entry.m_find = false;
    if (!entry.particleRoot) return false;
    Ref<SceneObject> bone = entry.AddBone.empty() ? &Object() : Skeleton::FindBone(Object(), entry.AddBone);
    if (!bone) {
        // Without its bone the effect would show in the wrong place, so it is stopped until a
        // later try.
        Stop(entry);
        return false;
    }
    HangAt(*entry.particleRoot, *bone);
    return entry.m_find = !entry.AddBone.empty();
}

void ParticleAnimationDualRide::PlayAni(std::string aniName) {
    if (!Object().IsActive()) return;
    Ref<CharAni> avatar = Object().GetInParents<CharAni>();
    if (!avatar) return;
    if (!avatar->m_isDual) return Stop();
    // The same motion reported again must not restart the running loop.
    if (aniName == CurAniName) return;
    // Has to come before the new name is set, because Stop clears CurAniName. It also resets
    // m_isFind, so OnFrame looks for the bones again.
    Stop();
    CurAniName = aniName;
    NextAni();
}

// Starts all entries of the current motion together; the RoopFrame of the first one sets when they
// all repeat. A motion without entries schedules nothing.
void ParticleAnimationDualRide::NextAni() {
    const PartucleAniData* first = nullptr;
    for (const PartucleAniData& entry : m_listAniData) {
        if (entry.AniName != CurAniName) continue;
        Play(entry);
        if (!first) first = &entry;
    }
    if (first) CallLater("NextAni", first->RoopFrame);
}

void ParticleAnimationDualRide::Stop() {
    // An empty name means that no motion runs, so there is no call to cancel.
    if (CurAniName.empty()) return;
    CurAniName.clear();
    m_isFind = false;
    CancelCalls("NextAni");
    for (const PartucleAniData& entry : m_listAniData) Stop(entry);
}

void ParticleAnimationDualRide::Reset(bool isMaster) {
    if (isMaster == m_isMaster) return;
    for (PartucleAniData& entry : m_listAniData) {
        // The roots return from their bones to this object.
        if (entry.particleRoot) HangAt(*entry.particleRoot, Object());
        entry.orignalParent = &Object();
        entry.m_find = false;
    }
}

void ParticleAnimationDualRide::OnDestroy() {
    Stop();
    for (const PartucleAniData& entry : m_listAniData)
        if (entry.orignalParent && entry.particleRoot) Scene::Destroy(entry.particleRoot.Get());
}

// ---- Materials

void MeshAlphaAnimation::OnCreate() {
    if (auto renderer = Object().Get<SkinnedRenderer>()) m_Mat = renderer->Materials();
    Play();
}

void MeshAlphaAnimation::Play() {
    CallLater("StartAni", m_StartTime);
}

void MeshAlphaAnimation::OnFrame() {
    if (!m_isStartAni) return;
    // Alpha falls by 1 in m_PlayTime seconds, which must not be 0: with 2 seconds, a frame of 0.5
    // takes off 0.25.
    m_Color.a -= Time::Delta() / m_PlayTime;
    for (const std::shared_ptr<Material>& material : m_Mat)
        if (material) material->Set("_Color", m_Color);
    // Removes only this component; the object stays, with its materials at the last alpha.
    if (m_Color.a <= 0) Scene::Destroy(this);
}

void RenderQueueSwitch::OnStart() {
    // On an object with both kinds the skinned renderer is used.
    Ref<Renderer> renderer = Object().Get<SkinnedRenderer>();
    if (!renderer) renderer = Object().Get<MeshRenderer>();
    std::shared_ptr<Material> material = renderer ? renderer->OwnMaterial(size_t(m_MatIndex)) : nullptr;
    if (material) material->SetRenderQueue(m_ChangeRenderQueue);
}
