/*
 * Fills the play log's shared static fields. InGameStart resets them and opens the log for one
 * sending; after that, Update smooths the frame length by two clocks, derives a rate from each and
 * keeps the lowest with the moment it fell in. The average is fed beside that, about once a second
 * and at new lows.
 */
#include "diag/play_log.h"

#include "core/sound/sound_manager.h"
#include "platform/device/date_time.h"
#include "platform/scene/time.h"
#include "play/bubble/bubble_manager.h"

using Info = LogAnalysis::CInGameInfo;
using Frames = Info::FramesPerSecond;

static float RealTime() {
    return float(Time::RealSinceStart());
}

void LogAnalysis::InGameStart() {
    _isSendEmail = false;
    lastLogPath.clear();
    Info::Reset();
    _isRecord = true;
}

void Info::Reset() {
    Frames::Reset();
    characterPartsInfo.clear();
    nodeInfoData.clear();
    networkState.clear();
    applicationState.clear();
    _isRecord = true;
}

Info::CApplicationPauseInfo::CApplicationPauseInfo() : restartRemainingTime(endTime - RealTime()) {}

void LogAnalysis::CMessage::Message(EType _type, const std::string& _msg) {
    data.push_back({DateTime::Now().ToString(), _type, _msg});
}

// ---- Frame rates

void Frames::Reset() {
    lowFPS = lowTouchFPS = systemTime_lowFPS = NEVER;
    lowTouchFPS_KeynoteIndex = 0;
    deltaTime = system_deltaTime = system_prevTime = checkTime = 0;
    sum = count = 0;
    init = false;
}

// A frame that took no time has no rate.
void Frames::AverageCheck(float fps) {
    // Whole numbers only: 59.9 and 60.2 add 59 and 60. A frame without a usable rate adds 0 but is
    // still counted, which lowers the average.
    sum += std::isfinite(fps) && fps > 0 ? uint32_t(fps) : 0;
    ++count;
}

static constexpr float SMOOTHING = 0.1f;

float Frames::GetFPS(float frame) {
    // Moves a tenth of the way: from 0.02 a frame of 0.05 gives 0.023, a rate of about 43 and not
    // 20.
    deltaTime += (frame - deltaTime) * SMOOTHING;
    return 1 / deltaTime;
}

float Frames::GetFPS_System(float now) {
    system_deltaTime += (now - system_prevTime - system_deltaTime) * SMOOTHING;
    return 1 / system_deltaTime;
}

// Where the game stood when the rate was lowest.
static void NoteMoment(float now, float& remaining, float& played, float& audio) {
    remaining = Info::endTime - now;
    // Callers make sure that BubbleManager exists before they come here.
    played = Info::gameType == GAMEMODE_TYPE::BUBBLE ? BubbleManager::Inst()->CurrentTime() : 0;
    audio = SoundManager::Inst() ? SoundManager::Inst()->PlayTime() : 0;
}

void Frames::Update() {
    float now = RealTime(), frame = Time::Delta();
    if (!std::exchange(init, true)) {
        deltaTime = frame;
        system_deltaTime = system_prevTime = now - frame;
    }
    float fps = GetFPS(frame);
    // checkTime is 0 until the first regular sample, so the first frame can't become the lowest.
    if (fps > 0 && fps < lowFPS && checkTime != 0) {
        if (BubbleManager::Inst()) {
            lowFPS = fps;
            lowDeltaTime = deltaTime;
            NoteMoment(now, lowRemainingTime, lowPlaySystemSecond, lowPlayAudioSecond);
        }
        AverageCheck(fps);
    }
    float realRate = GetFPS_System(now);
    if (realRate > 0 && realRate < systemTime_lowFPS && checkTime != 0 && BubbleManager::Inst()) {
        systemTime_lowFPS = realRate;
        systemTime_lowDeltaTime = system_deltaTime;
        NoteMoment(now, systemTime_lowRemainingTime, systemTime_lowPlaySystemSecond, systemTime_lowPlayAudioSecond);
    }
    // Only after GetFPS_System, which needs the previous frame's time.
    system_prevTime = now;
    if (now <= checkTime) return;
    AverageCheck(fps);
    checkTime = now + intervalTime;
}
