/*
 * Plays a ride's faces by changing the main texture of one material, which OnCreate finds by name
 * among those of the target renderer. Texture names and textures belong together by position.
 * Without a matching material, playing does nothing.
 */
#include "avatar/animation/faces/ride_facial_ani.h"

#include "avatar/animation/animation_records.h"
#include "platform/device/culture.h"
#include "platform/render/texture.h"
#include "platform/stage/renderer.h"
#include "room/emotes/emotion_manager.h"

REFLECT(Ride_FacialAni, Component, FIELDS(m_TagetMatarialName, m_Taget, m_TextureList, m_TextureName))

void Ride_FacialAni::OnCreate() {
    if (!m_Taget || m_TextureList.empty() || m_TextureName.empty()) return;
    for (const std::shared_ptr<Material>& material : m_Taget->Materials()) {
        if (!material) continue;
        // "Face (Instance)" becomes "Face" once the suffix and the space are gone.
        std::string name = Text::Replace(material->Name(), "(Instance)", "");
        if (!Culture::EqualsIgnoreCase(Text::Trim(name), Text::Trim(m_TagetMatarialName))) continue;
        m_Mat = material;
        return ChangeTexture(m_TextureName.front());
    }
}

void Ride_FacialAni::ChangeTexture(const std::string& textureName) {
    if (!m_Mat) return;
    size_t index = size_t(std::ranges::find(m_TextureName, textureName) - m_TextureName.begin());
    // An unknown name, or one beyond the shorter of the two lists, gets the first texture.
    m_Mat->SetMainTexture(m_TextureList[index < std::min(m_TextureName.size(), m_TextureList.size()) ? index : 0]);
}

void Ride_FacialAni::PlayAni(const std::string& aniType, bool isLoop) {
    Ref<EmotionManager> tables = EmotionManager::Inst();
    if (!m_Mat || !tables) return;
    // An older flip-book would go on writing to the same material.
    StopRoutines();
    EmotionManager::Faces frames = tables->GetRideFacialAni(m_RideName, aniType);
    if (frames.empty())
        ChangeTexture(m_TextureName.front());
    else
        Co_PlayAni(std::move(frames), isLoop);
}

// The routine outlives the call, so it takes the frames by value. Without a loop the last drawing
// stays.
Routine Ride_FacialAni::Co_PlayAni(std::vector<std::shared_ptr<FacialAnimation>> frames, bool isLoop) {
    do {
        for (const auto& frame : frames) {
            ChangeTexture(frame->FacialType);
            co_await Seconds(frame->Time);
        }
    } while (isLoop);
}
