#pragma once
#include "games/ruradivove/lane/lane_scene_controller.h"
#include "support/loop_bench.h"

enum class Lane : uint8_t;

// A raid or a duel on its own, without the menu and servers: a runner who has chosen a song, and two thumbs.
class RunBench : public LoopBench {
public:
    struct Options {
        int song = SONG;
        int level = 1;  // of the opponent
        Bench::Options screen;
    };
    explicit RunBench(UITYPE type) : RunBench(type, Options()) {}
    RunBench(UITYPE type, const Options& options);
    ~RunBench();

    bool Open();  // the screen, until the figures are there
    bool AwaitSong();
    template <class T>
    T& Game() {
        return static_cast<T&>(*m_game);
    }
    bool IsOpen() const { return bool(m_game); }
    float Now() const { return m_game->CurrentMusicTime(); }
    void RunTo(float time);  // of the song; nothing is pressed

    void Press(Lane lane, bool isOn);
    void Tap(Lane lane);
    // Plays every note so many seconds late, but for those that get none, until the condition holds.
    using ErrorOf = std::function<std::optional<float>(size_t note)>;
    bool Play(ErrorOf errorOf, const std::function<bool()>& condition, double limit = 90);

private:
    UITYPE m_type;
    Ref<LaneSceneController> m_game;
    std::array<bool, 2> m_isDown{};
};
