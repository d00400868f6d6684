#pragma once
#include <unordered_map>

#include "platform/scene/callback.h"
#include "platform/scene/component.h"
#include "play/bubble/judge/note_judge.h"

class InGame_KeyNote;
class InGame_KeyNotePath;
class KeyNoteInfo;
class ParticleSystem;

// Where the notes of a song or a lesson appear: their pool, their paths, and the sparks and sounds of a touch. Its
// owner gives the clock, says when a note is drawn, and hears what became of it.
class NoteField : public Component {
    COMPONENT(NoteField)
public:
    void Prepare(const KeyNoteInfo& chart, const NoteRules& rules, Callback<float()> clock);
    void SetParticles(Ref<ParticleSystem> single, Ref<ParticleSystem> drag);
    void Draw(size_t index);  // that note of the chart
    void Clear();             // every note goes, and nothing more is heard of it
    void StopEffects();

    const std::vector<KeyNoteRecord>& Notes() const { return m_notes; }
    KeyNoteRecord NoteAfter(size_t index) const { return index + 1 < m_notes.size() ? m_notes[index + 1] : nullptr; }
    int TopDepth() const;  // of the highest part of any note

    Callback<void(InGame_KeyNote&, eInGameJudgeType)> Pressed;  // a note's first press
    Callback<void(InGame_KeyNote&, const Judgement&)> Judged;
    Callback<void(InGame_KeyNote&)> Missed;
    Callback<void(InGame_KeyNote&)> MissionPlayed;  // the head of a mission's last note has gone
    Callback<void()> MissionSettled;                // and its time is up

    // For the notes.
    float Now() const { return m_clock(); }
    const NoteRules& Rules() const { return *m_rules; }
    void ShowTap(glm::vec3 place, bool isHeard);
    void StartDrag(glm::vec3 place);
    void MoveDragEffect(glm::vec3 place);
    void EndDrag();

private:
    void GrowPool(size_t size);
    void BuildPaths();
    void Place(ParticleSystem& effect, glm::vec3 place) const;

    Ref<SceneObject> m_note, m_path;  // templates
    const NoteRules* m_rules = &NoteRules::Song();
    Callback<float()> m_clock;
    std::vector<KeyNoteRecord> m_notes;
    std::vector<Ref<InGame_KeyNote>> m_pool;
    size_t m_nextOfPool = 0;
    std::unordered_map<size_t, Ref<InGame_KeyNotePath>> m_paths;  // by their note's index
    Ref<ParticleSystem> m_singleParticle, m_dragParticle;
    int m_dragCount = 0;
};
