#pragma once
#include "core/rules/custom_function_modes.h"
#include "core/sound/music_records.h"
#include "diag/log_analysis.h"
#include "net/link/packet_type.h"
#include "platform/scene/enums.h"

enum class GAMEMODE : int;
enum class eInGameJudgeType : int;
enum class eKeyNoteKind;

// What the play log knows of a game. Times are seconds.
struct LogAnalysis::CInGameInfo {
    struct CNoteInfo {
        eKeyNoteKind keynoteType{};
        float dataShowTime = 0, dataTouchTime = 0, clientShowTime = 0;
        float touchTime = 0, touchErrorTiem = 0, touchFPS = 0;
        float touchSystemSecond = 0, touchAudioSecond = 0, touchRemainingTime = 0;
        float touchRingScale = 0, touchRingTime = 0, touchDeltaTime = 0;
        bool isDiff = false;  // the touch was corrected
        eInGameJudgeType touchJudge{};
    };
    struct CNetworkInfo {
        PacketType packetType{};
        int currentNoteIndex = 0;
        float recvProcessingTime = 0, systemSecond = 0, audioSecond = 0, remainingTime = 0;
    };
    // A stay in the background, made when it ends.
    struct CApplicationPauseInfo {
        CApplicationPauseInfo();
        float restartSystemSecond = 0, restartAudioSecond = 0, restartRemainingTime = 0, pauseSecond = 0;
    };
    struct FramesPerSecond;

    static void Reset();  // the lists and the frame rates; what is said once of a game stays until it is said anew

    static inline GAMEMODE gameMode{};
    static inline GAMEMODE_TYPE gameType{};
    static inline std::string keynoteName, title;
    static inline float bgmLanth = 0;
    static inline eLevelOfDifficulty Difficulty = eLevelOfDifficulty::Easy;
    static inline int stageId = 0;
    static inline std::string startingServerTime, startingClientTime;
    static inline float startingSystemSecond = 0, startingAudioSecond = 0;
    static inline float net_StartPing = 0, serverTimePing = 0;
    static inline float endTime = 0;  // of the song, in real time since the program's start
    static inline int currentNoteIndex = 0;
    static inline std::vector<std::vector<int>> characterPartsInfo;  // of each avatar the parts that it wears
    static inline std::vector<CNoteInfo> nodeInfoData;
    static inline std::vector<CNetworkInfo> networkState;
    static inline std::vector<CApplicationPauseInfo> applicationState;
};

// The frame rate by the frames' clock and by the real one, its average, and the moments when it was lowest.
struct LogAnalysis::CInGameInfo::FramesPerSecond {
    static void Update();  // once in each frame of a game
    static void Reset();
    static void AverageCheck(float fps);
    static float averageFPS() { return count ? float(sum / count) : 0; }
    static float averageDeltaTime() { return 1 / averageFPS(); }

    static constexpr float NEVER = std::numeric_limits<float>::max();
    static inline float lowFPS = 0, lowDeltaTime = 0;
    static inline float lowPlaySystemSecond = 0, lowPlayAudioSecond = 0, lowRemainingTime = 0;
    static inline float lowTouchFPS = 0, lowTouchFPS_KeynoteIndex = 0;  // whoever judges touches writes them
    static inline float systemTime_lowFPS = 0, systemTime_lowDeltaTime = 0;
    static inline float systemTime_lowPlaySystemSecond = 0, systemTime_lowPlayAudioSecond = 0;
    static inline float systemTime_lowRemainingTime = 0;

private:
    static float GetFPS(float frame);
    static float GetFPS_System(float now);

    static constexpr float intervalTime = 1;
    static inline float deltaTime = 0, system_deltaTime = 0, system_prevTime = 0;  // the first two are smoothed
    static inline float checkTime = 0;  // when the next regular sample of the average is due; 0 before the first
    static inline uint32_t sum = 0, count = 0;
    static inline bool init = false;
};

// Notes with their times. The report doesn't hold them.
struct LogAnalysis::CMessage {
#define PLAY_LOG_KINDS(X) X(Log, 0) X(Warning, 1) X(Erorr, 2)
    ENUM_IN_CLASS(EType, PLAY_LOG_KINDS)
#undef PLAY_LOG_KINDS
    struct Data {
        std::string time;
        EType type{};
        std::string message;
    };
    static void Message(EType _type, const std::string& _msg);
    static void DataRemove() { data.clear(); }
    static inline std::vector<Data> data;
};

struct LogAnalysis::CClientInfo {
#define PLAY_LOG_OPTIONS(X) X(None, 0) X(Background, 1) X(Effect, 2) X(Camera, 4) X(Shader, 8) X(CharacterOnOff, 16)
    ENUM_IN_CLASS(EOption, PLAY_LOG_OPTIONS)
#undef PLAY_LOG_OPTIONS
};
