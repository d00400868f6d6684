#pragma once
#include "games/ruradivove/story/story_ingame_scene_controller.h"
#include "platform/scene/scene.h"
#include "support/bench.h"

// Runs the story by touch. It strikes in the frame that is nearest to each note, and holds through walls.
class StoryHands {
public:
    explicit StoryHands(Bench& bench)
        : m_bench(bench),
          m_story(*Scene::FindFirst<StoryIngameSceneController>()),
          m_attack(bench.PlaceOf("Down/Attack")),
          m_defence(bench.PlaceOf("Down/Defence")) {}

    // Before each frame.
    void Move() {
        constexpr float HALF_FRAME = 1 / 120.f;
        EnumyController& enemy = m_story.CurrentEnumy();
        if (m_held && (!m_held->IsAlive() || m_held->GetEnumyType() != EnumyType::Barrier)) Release();
        if (m_held || !m_story.IsPlaying || m_story.IsPaused || !enemy.IsAlive() ||
            m_story.CurrentMusicTime() < enemy.TargetTime() - HALF_FRAME)
            return;
        if (enemy.GetEnumyType() != EnumyType::Monster) m_bench.Press(m_defence, 0);
        if (enemy.GetEnumyType() != EnumyType::Bullet) m_bench.Press(m_attack, 1);
        m_held = &enemy;
    }
    void Release() {
        m_held = nullptr;
        m_bench.Release(m_defence, 0);
        m_bench.Release(m_attack, 1);
    }
    bool Until(const std::function<bool()>& condition, double seconds = 150) {
        for (int frame = 0; frame < seconds * 60; ++frame) {
            if (condition()) return true;
            Move();
            m_bench.Step();
        }
        return false;
    }

private:
    Bench& m_bench;
    StoryIngameSceneController& m_story;
    glm::vec2 m_attack, m_defence;
    Ref<EnumyController> m_held;
};
