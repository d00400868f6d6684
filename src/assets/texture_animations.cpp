/*
 * Swaps the main texture of a material at timed intervals. The flip books turn their settings into
 * steps of a picture and a duration and hand them to PlayFromStart or keep them for Play. NextAni
 * then shows a step, books its own next call and moves the index on, until Halt cancels that call.
 * The subclasses differ in what starts them: their own creation or start, a callback with a
 * motion's name, or a direct call of Play.
 */
#include "assets/texture_animations.h"

#include "avatar/animation/char_ani.h"
#include "avatar/render/char_rnd.h"
#include "avatar/render/controllers/mesh_animation_controller.h"
#include "data/tables/binary_data_reader.h"
#include "platform/device/culture.h"
#include "platform/render/material.h"
#include "platform/stage/mesh_renderer.h"
#include "platform/stage/skinned_renderer.h"
#include "social/pets/room/pet_animation_controller.h"

REFLECT(TextureFlipBook, Component, METHODS(NextAni))
REFLECT(TextureAnimation, TextureFlipBook, FIELDS(m_Texture, m_Frame))
REFLECT(TextureAnimation2, TextureAnimation, FIELDS(m_MatIndex))
REFLECT(TextureAnimation3, TextureFlipBook, FIELDS(m_MatIndex, m_Texture, m_Frame, m_PlayTextureIndex))
REFLECT(TextureAnimation4, TextureFlipBook, FIELDS(m_MatIndex, m_AniName, m_Texture, m_AniFrame, m_AniTextureIndex))
REFLECT(TextureAnimationPet, TextureAnimation4)
REFLECT(TextureAnimation5, TextureFlipBook, FIELDS(m_MatIndex, m_AniName, m_Texture, m_Frame, m_PlayTextureIndex))
REFLECT(TextureAnimationState, TextureFlipBook, FIELDS(m_MatIndex, m_AniName, m_Texture, m_Frame, m_PlayTextureIndex))
REFLECT(TextureAnimationState_Single, TextureAnimationState)
REFLECT(TextureAnimation4_Test, Component, FIELDS(Str))
REFLECT(TextureAnimation_ShT, TextureFlipBook, FIELDS(m_Mat, m_TextureNames, m_Frame, m_PlayTextureIndex))

// ---- What all share

static Ref<Renderer> RendererOf(const SceneObject& object) {
    if (auto mesh = object.Get<MeshRenderer>()) return mesh;
    return object.Get<SkinnedRenderer>();
}

std::shared_ptr<Material> TextureFlipBook::FindMaterial(int index) const {
    Ref<Renderer> renderer = RendererOf(Object());
    return renderer ? renderer->OwnMaterial(size_t(index)) : nullptr;
}

// All or nothing: one index out of range or lists of unequal length give no steps at all. Indices
// 0, 1, 0 with frames 30, 15, 30 give 1 s, 0.5 s and 1 s.
TextureFlipBook::Steps TextureFlipBook::MakeSteps(const Pictures& pictures, const std::vector<int>& indices,
                                                  const std::vector<int>& frames) {
    if (indices.size() != frames.size()) return {};
    Steps steps;
    for (size_t i = 0; i < indices.size(); ++i) {
        if (indices[i] < 0 || size_t(indices[i]) >= pictures.size()) return {};
        steps.push_back({pictures[size_t(indices[i])], Seconds(frames[i])});
    }
    return steps;
}

void TextureFlipBook::PlayAlone(int material, const Pictures& pictures, const std::vector<int>& indices,
                                const std::vector<int>& frames) {
    Steps steps = MakeSteps(pictures, indices, frames);
    m_Mat = FindMaterial(material);
    if (steps.empty() || !m_Mat) return;
    if (pictures.size() > 1) return PlayFromStart(std::move(steps));
    m_Mat->SetMainTexture(pictures[0]);
    Scene::Destroy(this);
}

void TextureFlipBook::PlayFromStart(Steps steps) {
    // Without this, a call still booked for the old sequence would go on beside the new one, and
    // the pictures would change too fast.
    Halt();
    m_Steps = std::move(steps);
    m_NowIndex = 0;
    if (m_Mat && !m_Steps.empty()) NextAni();
}

void TextureFlipBook::Halt() {
    CancelCalls("NextAni");
}

// Needs a material and at least one step, which the callers here check first. On return the index
// already points to the following step; with three steps it runs 0, 1, 2, 0.
void TextureFlipBook::NextAni() {
    const Step& step = m_Steps[m_NowIndex];
    m_Mat->SetMainTexture(step.texture);
    CallLater("NextAni", step.seconds);
    m_NowIndex = (m_NowIndex + 1) % m_Steps.size();
}

// ---- Those that play by themselves

void TextureAnimation::OnCreate() {
    std::vector<int> all;
    for (size_t i = 0; i < m_Texture.size(); ++i) all.push_back(int(i));
    PlayAlone(m_MatIndex, m_Texture, all, m_Frame);
}

void TextureAnimation3::OnStart() {
    PlayAlone(m_MatIndex, m_Texture, m_PlayTextureIndex, m_Frame);
}

// ---- Those that follow an avatar or a pet

void TextureAnimation4::OnCreate() {
    if (m_AniName.size() != m_AniFrame.size() || m_AniName.size() != m_AniTextureIndex.size()) return;
    for (size_t clip = 0; clip < m_AniName.size(); ++clip) {
        // Added before anything is parsed, so that clip i belongs to name i even if none of its
        // entries can be read.
        Steps& steps = m_Clips.emplace_back();
        std::vector<std::string> indices = Text::Split(m_AniTextureIndex[clip], ',');
        std::vector<std::string> frames = Text::Split(m_AniFrame[clip], ',');
        // Unlike in MakeSteps, a bad pair is skipped and a surplus entry ignored while the rest
        // still plays: indices "0,1,x" with frames "3,3,3" give two steps of 0.1 s.
        for (size_t i = 0; i < std::min(indices.size(), frames.size()); ++i) {
            std::optional<int> index = Culture::ParseInt(indices[i]);
            std::optional<double> count = Culture::ParseDouble(frames[i]);
            if (index && count && *index >= 0 && size_t(*index) < m_Texture.size())
                steps.push_back({m_Texture[size_t(*index)], Seconds(*count)});
        }
    }
    if (m_Texture.empty()) return;
    m_Mat = FindMaterial(m_MatIndex);
    if (m_Texture.size() == 1 && m_Mat) m_Mat->SetMainTexture(m_Texture[0]);
    // Stays false for a single picture, which is already on, so PlayAni never starts a timer for
    // it.
    m_isInit = m_Texture.size() > 1 && m_Mat;
}

void TextureAnimation4::OnStart() {
    if (m_isInit) FollowAvatarsMotions(this, {this, &TextureAnimation4::PlayAni});
}

void TextureAnimation4::PlayAni(std::string aniName) {
    auto clip = std::ranges::find(m_AniName, aniName);
    if (!m_isInit || clip == m_AniName.end()) return Halt();
    // A copy is passed on, so the clip is still whole at the next call.
    PlayFromStart(m_Clips[size_t(clip - m_AniName.begin())]);
}

void TextureAnimationPet::OnStart() {
    Ref<PetAnimationController> pet = Object().GetInParents<PetAnimationController>();
    if (m_isInit && pet) pet->AniMethod.Add(this, &TextureAnimationPet::PlayAni);
}

void TextureAnimation5::OnStart() {
    m_Clip = MakeSteps(m_Texture, m_PlayTextureIndex, m_Frame);
    if (m_Clip.empty()) return;
    m_Mat = FindMaterial(m_MatIndex);
    if (m_Texture.size() == 1 && m_Mat) {
        m_Mat->SetMainTexture(m_Texture[0]);
        Scene::Destroy(this);
        return;
    }
    FollowAvatarsMotions(this, {this, &TextureAnimation5::PlayAni});
}

void TextureAnimation5::PlayAni(std::string aniName) {
    if (aniName == m_AniName)
        PlayFromStart(m_Clip);
    else
        Halt();
}

// ---- Those that the avatar's renderer tells

void TextureAnimationState::OnStart() {
    // The sequence runs from here on, before the first call of Play. Once a single picture is put
    // on, m_Steps stays empty, which makes Play return early.
    Steps steps = MakeSteps(m_Texture, m_PlayTextureIndex, m_Frame);
    m_Mat = FindMaterial(m_MatIndex);
    if (m_Texture.size() == 1 && m_Mat)
        m_Mat->SetMainTexture(m_Texture[0]);
    else
        PlayFromStart(std::move(steps));
}

void TextureAnimationState::OnDestroy() {
    if (m_charRndMgr) m_charRndMgr->DelectTexAni(this);
}

void TextureAnimationState::Init(Ref<CharRnd> charRnd) {
    m_charRndMgr = charRnd;
}

void TextureAnimationState::Stop() {
    Halt();
    m_NowIndex = 0;
}

// Rewinds first, so a match begins at step 0, while another name leaves the current picture on.
// With m_AniName "walk_run", "Run" plays it but "walk_run" doesn't, since the parts hold no
// underscore.
void TextureAnimationState::Play(const std::string& name) {
    Stop();
    if (m_AniName.empty() || !m_Mat || m_Steps.empty()) return;
    for (const std::string& part : Text::Split(m_AniName, '_'))
        if (Culture::EqualsIgnoreCase(part, name)) return NextAni();
}

// Fills m_Steps and m_Mat while testing, so a result of 0 also means that Play can use them. There
// must be as many steps as pictures, though a picture may occur twice.
int TextureAnimationState_Single::Check() {
    if (m_Texture.empty() || std::ranges::find(m_Texture, nullptr) != m_Texture.end()) return 1;
    m_Steps = MakeSteps(m_Texture, m_PlayTextureIndex, m_Frame);
    if (m_Steps.size() != m_Texture.size()) return 2;
    if (!RendererOf(Object())) return 3;
    m_Mat = FindMaterial(m_MatIndex);
    return m_Mat ? 0 : 4;
}

void TextureAnimationState_Single::OnStart() {
    m_isInitialized = Check();
    // The first picture of the list, which need not be that of the first step. The sequence itself
    // waits for Play.
    if (m_isInitialized == 0) m_Mat->SetMainTexture(m_Texture[0]);
}

void TextureAnimationState_Single::Play(const std::string& name) {
    Stop();
    if (m_isInitialized == 0 && !name.empty() && Culture::EqualsIgnoreCase(name, m_AniName)) NextAni();
}

// ---- Shared pictures

void TextureAnimation_ShT::OnStart() {
    if (m_TextureNames.empty() || !m_Mat) return;
    if (m_Frame.size() != m_PlayTextureIndex.size() && m_Frame.size() != m_TextureNames.size()) return;
    // Empty places until the pictures come.
    Pictures pictures(m_TextureNames.size());
    // Only the number of places matters here, as MakeSteps checks the indices against it.
    Steps steps = MakeSteps(pictures, m_PlayTextureIndex, m_Frame);
    if (steps.empty()) return;
    for (size_t i = 0; i < m_TextureNames.size(); ++i) {
        auto info = BinaryDataReader::dicSharedTextureInfo.get(Culture::ToLower(m_TextureNames[i]));
        if (!info) continue;
        auto arrived = [this, i](AssetUse::Picture picture) { SharedTexture(int(i), std::move(picture)); };
        m_uses.emplace_back(std::make_unique<AssetUse>())->LoadTexture(info, {this, arrived});
    }
    PlayFromStart(std::move(steps));
}

// Step i was made from index i, so one picture can fill several steps: with indices 0, 1, 0
// picture 0 goes to steps 0 and 2. A step already on show takes it up in the next round.
void TextureAnimation_ShT::SharedTexture(int index, std::shared_ptr<Texture> tex) {
    for (size_t i = 0; i < m_Steps.size(); ++i)
        if (m_PlayTextureIndex[i] == index) m_Steps[i].texture = tex;
}

void TextureAnimation4_Test::OnStart() {
    m_Script = Object().GetInChildren<TextureAnimation4>();
}

void TextureAnimation4_Test::OnFrame() {
    // Acts only on a change, as a call in each frame would restart the clip each time.
    if (Str == m_Str) return;
    m_Str = Str;
    if (Ref<MeshAnimationController> mesh = Object().Get<MeshAnimationController>()) mesh->Play(Str);
    if (m_Script) m_Script->PlayAni(Str);
}
