#pragma once
#include "avatar/model/user_info.h"
#include "core/rules/game_mode.h"
#include "play/judge_types.h"
#include "play/stage/dancers/char_manager_ingame.h"
#include "support/loop_bench.h"

class Animator;
class Camera;
class CameraCtrl_Base;
class ScoreManager_Classic;

// A stage with its dancers, light, cameras and boards, and no play loop: the test says what happens. The song has 128
// beats a minute. The dancer in slot n has the uid 100 + n and the name "Dancer" + n; the first is the master. Slots 0
// to 2 are red, the others blue.
class StageBench : public LoopBench {
public:
    struct Options {
        GAMEMODE mode = GAMEMODE::INDIVIDUAL_CLASSIC;
        std::vector<int> slots{0, 1, 2};
        std::vector<TEAM> teams{};  // of those, in place of the usual ones
        int ownSlot = 0;            // one that nobody has makes the player a spectator
        int seed = 7;
        int stage = 1;
        bool movesCamera = true;
        bool hasStarted = true;  // or those who leave still wait in line
    };
    static constexpr float BEAT = 60.f / 128;
    // For a look: they go where their dancers go.
    static inline const std::vector<std::string> NAME_TAGS{"NameTag", "Lv. "};

    StageBench() : StageBench(Options()) {}
    explicit StageBench(const Options& options);
    ~StageBench();

    void Report(int slot, uint32_t score, MISSION_JUDGE judge = MISSION_JUDGE::COOL, uint32_t mission = 1,
                int fever = 0, uint32_t combo = 0);
    void Leave(int slot);

    SceneObject& Avatar(int slot) const { return *dancers->GetAvatar(slot); }
    Animator& AnimatorOf(int slot) const;
    std::string StateOf(int slot) const;
    glm::vec3 Spot(size_t index) const;
    bool IsOnStage(int slot) const;  // by its body, which is what is seen
    static std::vector<Ref<Camera>> Filming();
    static float Brightness();  // of the stage

    Ref<CharManager_Ingame> dancers;
    Ref<CameraCtrl_Base> director;
    Ref<ScoreManager_Classic> board;  // none in a mode with a board of its own

private:
    void Cast(const Options& options);
};
