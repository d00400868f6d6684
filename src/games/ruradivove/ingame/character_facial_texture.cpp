/*
 * Plays a runner's expressions by swapping the main texture of one material. Each new expression
 * stops the routine of the last one; a passing expression then turns into the endless walk within
 * its own routine.
 */
#include "games/ruradivove/ingame/character_facial_texture.h"

#include "platform/scene/scene_object.h"
#include "platform/stage/renderer.h"

REFLECT(CharacterFacialTexture, Component,
        FIELDS(FacialMaterialName, m_attacks, m_shields, m_damage, m_dash, m_walk, m_win, frameTime))

void CharacterFacialTexture::FindFace() {
    for (Ref<Renderer> renderer : Object().GetAllInChildren<Renderer>(true))
        for (size_t i = 0; i < renderer->SharedMaterials().size() && !facialMaterial; ++i)
            if (renderer->SharedMaterials()[i] && renderer->SharedMaterials()[i]->Name() == FacialMaterialName)
                facialMaterial = renderer->OwnMaterial(i);
}

void CharacterFacialTexture::Show(FaceSequence sequence, bool loops, bool returnsToWalk) {
    // The face is looked up at first use, and again at each call until a material of that name
    // turns up.
    if (!facialMaterial) FindFace();
    facialCoroutine.Stop();
    facialCoroutine = WaitForFacialAnim(std::move(sequence), loops, returnsToWalk);
}

Routine CharacterFacialTexture::WaitForFacialAnim(FaceSequence sequence, bool loops, bool returnsToWalk) {
    // Without a material or textures it ends at once and leaves the face as it is.
    while (facialMaterial && !sequence.textures.empty()) {
        for (size_t i = 0; i < sequence.textures.size(); ++i) {
            facialMaterial->SetMainTexture(sequence.textures[i]);
            // A texture without an entry lasts one frame: two textures with frames {3} take 0.1
            // and 0.033 seconds at the default frameTime.
            int frames = i < sequence.frames.size() ? sequence.frames[i] : 1;
            co_await Seconds(frameTime * float(frames));
        }
        if (loops) continue;
        if (!returnsToWalk) co_return;
        sequence = m_walk;
        loops = true;
    }
}
