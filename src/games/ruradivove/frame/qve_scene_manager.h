#pragma once
#include "platform/device/date_time.h"
#include "platform/scene/enums.h"

enum class GAMEMODE : int;
enum class UITYPE : int;

// The screens of the beat runner. The first three are never entered.
#define RUNNER_SCENE_LIST(X) \
    X(Logo, 0)               \
    X(Intro, 1) X(Create, 2) X(Menu, 3) X(Ingame, 4) X(Ingame_Portrait, 5) X(Ingame_Versus, 6) X(Ingame_VersusAI, 7)
ENUM(RunnerScene, RUNNER_SCENE_LIST)

// What the beat runner's screens tell each other about the game that is played. It outlives every screen.
struct QVE_SceneManager {
    static inline RunnerScene Scene = RunnerScene::Logo;

    // The player. TakePlayer fills these in before the first of them is needed.
    static inline std::string NickName;
    static inline uint32_t UID = 0;
    static inline uint32_t Level = 0;
    static void TakePlayer();

    // The opponent. Against nobody it is "CPU", as strong as the song.
    static inline std::string EnumyName;
    static inline int EnumyLevel = 0;
    static inline uint8_t UserSlot = 0, EnumySlot = 0;  // in the room

    static inline bool SubscriptionRoomList = true;  // the lobby's room list is still kept up to date
    static inline std::string RoomName, RoomPassword;
    static inline DateTime StartIngameTime;  // by the server's clock: when a versus game begins
    static void TakeStartTime();             // from the start notice that has just come

    static void ChangeScene(RunnerScene scene) { Scene = scene; }
    static UITYPE ScreenOf(RunnerScene scene);
    static GAMEMODE ModeOf(RunnerScene scene);
};

// The runners that a player can choose from, and which one it is.
struct AssetBundlePath {
    static constexpr std::array CharacterAssetBundles = {"Pet5_1st", "Pet5_2nd", "Pet5_3rd"};
    static constexpr int FIRST_CHARACTER = 100000;  // the set item; the others follow
    static constexpr const char* CHARACTER_KEY = "CHAR_IDX";
    static int CharacterIndex();
};
