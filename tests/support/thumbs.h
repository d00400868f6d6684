#pragma once
#include "games/ruradivove/lane/lane_scene_controller.h"
#include "platform/scene/scene.h"

class Bench;
class LaneKeynoteController;
enum class Lane : uint8_t;

// A player of whatever raid or duel is on the screen.
class Thumbs {
public:
    explicit Thumbs(Bench& bench) : m_bench(bench) {}

    static Ref<LaneSceneController> Game() { return Scene::FindFirst<LaneSceneController>(); }  // none: it is over
    static LaneKeynoteController& Judge();

    void Press(Lane lane, bool isOn);
    void Tap(Lane lane);
    void WaitFor(float time);  // of the song; nothing is pressed

    // Plays every note so many seconds late, but for those that get none, until the condition holds.
    using ErrorOf = std::function<std::optional<float>(size_t note)>;
    bool Play(const ErrorOf& errorOf, const std::function<bool()>& condition, double limit = 90);
    static std::optional<float> Perfect(size_t) { return 0.f; }
    static std::optional<float> Untouched(size_t) { return std::nullopt; }

private:
    Bench& m_bench;
    std::array<bool, 2> m_isDown{};
};
