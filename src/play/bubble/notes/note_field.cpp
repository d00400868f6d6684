/*
 * Puts the notes of a chart on the screen with objects that are made beforehand. Prepare takes the
 * chart's notes, the rules and the clock, fills a pool of copied note objects and builds a path
 * for each note that has one. Draw then hands a note of the chart to the next object in the pool,
 * so Prepare has to come first. The sparks and sounds of taps and drags are shared by the whole
 * field.
 */
#include "play/bubble/notes/note_field.h"

#include "avatar/model/player_info.h"
#include "core/sound/sound_effect.h"
#include "core/sound/sound_manager.h"
#include "platform/stage/particle_system.h"
#include "play/bubble/chart/key_note_info.h"
#include "play/bubble/notes/key_note.h"
#include "play/bubble/notes/key_note_path.h"

REFLECT(NoteField, Component, FIELDS(m_note, m_path))

void NoteField::Prepare(const KeyNoteInfo& chart, const NoteRules& rules, Callback<float()> clock) {
    Clear();
    m_rules = &rules;
    m_clock = std::move(clock);
    m_notes = chart.GetKeyNoteBaseInfoList();
    if (m_notes.empty()) return;
    // A single note is on the screen for a second, and at most one comes in each beat step.
    constexpr float SECONDS_IN_USE = 1.1f;
    // With a beat step of 0.25 seconds, 1.1 / 0.25 = 4.4 asks for five objects. A short chart asks
    // for no more than it has notes.
    GrowPool(size_t(std::clamp(std::ceil(SECONDS_IN_USE / chart.GetBeatTime()), 1.f, float(m_notes.size()))));
    BuildPaths();
}

void NoteField::GrowPool(size_t size) {
    // Objects from an earlier chart stay in the pool, so only the difference is copied.
    while (m_pool.size() < size) {
        SceneObject& object = Scene::Copy(*m_note, Object());
        object.SetLayerDeep(Object().Layer());
        Ref<InGame_KeyNote> note = m_pool.emplace_back(object.Get<InGame_KeyNote>());
        note->SetField(*this);
        note->FadeOutAll();
    }
}

void NoteField::BuildPaths() {
    // The old paths are keyed by the indices of the former chart, so they go before new ones are
    // built.
    for (const auto& [index, path] : std::exchange(m_paths, {})) Scene::Destroy(path->Object());
    for (size_t index = 0; index < m_notes.size(); ++index) {
        PathObject* way = m_notes[index]->GetPathObject();
        if (!way) continue;
        SceneObject& object = Scene::Copy(*m_path, Object());
        object.SetLayerDeep(Object().Layer());
        m_paths[index] = object.Get<InGame_KeyNotePath>();
        m_paths[index]->CreateMesh(*way);
    }
}

int NoteField::TopDepth() const {
    return int(m_notes.size()) * InGame_KeyNote::PARTS;
}

void NoteField::Draw(size_t index) {
    // The pool is used in a circle: with five objects, the sixth note takes the first one again.
    Ref<InGame_KeyNote> note = m_pool.at(m_nextOfPool++ % m_pool.size());
    auto path = m_paths.find(index);
    // Earlier notes get higher numbers: of ten notes the first gets 10 and the last gets 1.
    note->SetKeyNote(int(m_notes.size() - index), m_notes.at(index), NoteAfter(index),
                     path == m_paths.end() ? nullptr : path->second);
}

void NoteField::Clear() {
    for (Ref<InGame_KeyNote> note : m_pool) note->FadeOutAll();
}

// ---- Sparks and sounds

void NoteField::SetParticles(Ref<ParticleSystem> single, Ref<ParticleSystem> drag) {
    m_singleParticle = single;
    m_dragParticle = drag;
}

static bool ShowsTouchEffects() {
    return !PlayerInfo::Inst() || PlayerInfo::Inst()->m_OnEffect;
}

// The effects have a screen of their own.
void NoteField::Place(ParticleSystem& effect, glm::vec3 place) const {
    effect.Object().SetPosition(Object().ToWorld(place));
}

void NoteField::ShowTap(glm::vec3 place, bool isHeard) {
    if (isHeard && SoundManager::Inst()) SoundManager::Inst()->PlaySE(eSoundEffect::SE_Touch);
    if (!m_singleParticle || !ShowsTouchEffects()) return;
    Place(*m_singleParticle, place);
    // Stopped first, so that a tap soon after another starts the spark anew.
    m_singleParticle->Stop();
    m_singleParticle->Play();
}

void NoteField::StartDrag(glm::vec3 place) {
    // A drag counts even when its effect is switched off, but only the first one starts the sound.
    if (m_dragCount++ == 0 && SoundManager::Inst()) SoundManager::Inst()->PlaySE(eSoundEffect::SE_Drag, true);
    if (!m_dragParticle || !ShowsTouchEffects()) return;
    Place(*m_dragParticle, place);
    m_dragParticle->Play();
}

void NoteField::MoveDragEffect(glm::vec3 place) {
    if (m_dragParticle) Place(*m_dragParticle, place);
}

// The other thumb may hold the next long note already.
void NoteField::EndDrag() {
    // With two drags held, the first end lowers the count to 1 and the second stops everything.
    // One end too many can't bring the count below zero.
    if (m_dragCount <= 1) return StopEffects();
    --m_dragCount;
}

void NoteField::StopEffects() {
    m_dragCount = 0;
    if (m_dragParticle) m_dragParticle->Stop();
    if (SoundManager::Inst()) SoundManager::Inst()->StopSE(false, false);
}
