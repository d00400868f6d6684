/*
 * Plays the sounds of quiz screens by name. The clips set on the screen are put into a map when it
 * is created, so names are found only after that, and playing and stopping go to the sound
 * manager's quiz channels.
 */
#include "games/common/quiz_ui_base.h"

#include "core/screens/ui_manager.h"
#include "core/screens/ui_type.h"
#include "core/sound/sound_manager.h"
#include "platform/audio/audio_clip.h"
#include "platform/scene/log.h"

REFLECT(QuizUIBase, Component, FIELDS(m_audioClips))

void QuizUIBase::OnCreate() {
    // Empty entries are skipped; of two clips with one name the later stays.
    for (const auto& clip : m_audioClips)
        if (clip) m_dicAudioClips[clip->Name()] = clip;
}

void QuizUIBase::PlaySound(const std::string& audioName, bool isLoop, bool isSub, bool isStopSound) {
    if (!SoundManager::Inst()) return;
    // This comes before the lookup, so even an unknown name silences the channel.
    if (isStopSound) StopSound(isSub);
    std::shared_ptr<AudioClip> clip = ClipOf(audioName);
    if (!clip) return Log::Error("IngameQuiz Not audio!! : {}", audioName);
    SoundManager::Inst()->QuizPlaySE(clip, isLoop, isSub);
}

std::shared_ptr<AudioClip> QuizUIBase::ClipOf(const std::string& audioName) const {
    auto clip = m_dicAudioClips.find(audioName);
    return clip == m_dicAudioClips.end() ? nullptr : clip->second;
}

void QuizUIBase::StopSound(bool isSub) {
    if (SoundManager::Inst()) SoundManager::Inst()->QuizStopSE(isSub);
}

void QuizUIBase::ShowMusic(bool isShown) {
    if (Ref<SceneObject> jukebox = UIManager::Inst()->UIObj(UITYPE::PLAYLIST_CONTROLLER)) jukebox->SetActive(isShown);
}
