#include "games/common/quiz_ui_base.h"

#include "core/sound/sound_manager.h"
#include "platform/audio/audio_clip.h"
#include "platform/scene/log.h"

REFLECT(QuizUIBase, Component, FIELDS(m_audioClips))

void QuizUIBase::OnCreate() {
    for (const auto& clip : m_audioClips)
        if (clip) m_dicAudioClips[clip->Name()] = clip;
}

void QuizUIBase::PlaySound(const std::string& audioName, bool isLoop, bool isSub, bool isStopSound) {
    if (!SoundManager::Inst()) return;
    if (isStopSound) StopSound(isSub);
    auto clip = m_dicAudioClips.find(audioName);
    if (clip == m_dicAudioClips.end()) return Log::Error("IngameQuiz Not audio!! : {}", audioName);
    SoundManager::Inst()->QuizPlaySE(clip->second, isLoop, isSub);
}

void QuizUIBase::StopSound(bool isSub) {
    if (SoundManager::Inst()) SoundManager::Inst()->QuizStopSE(isSub);
}
