/*
 * Turns the spectrum of the playing song into size and glow, frame by frame. A
 * MusicVisualizeManager analyses its source once a frame and hands the same result to the
 * MusicGlow objects found below it, whose Show scales the object and lights its material.
 * MusicOnCharacter works alone, with its own analysis of the sound manager's song, and
 * MusicOnCharacterManager switches its band and an animator.
 */
#include "games/ruradivove/sound/music_visualizer.h"

#include "games/ruradivove/sound/rura_divove_sound_manager.h"
#include "platform/audio/audio_source.h"
#include "platform/device/culture.h"
#include "platform/scene/scene_object.h"
#include "platform/stage/animator.h"
#include "platform/stage/light.h"
#include "platform/stage/renderer.h"

REFLECT(MusicGlow, Component, FIELDS(MinScale, MultiplyScale, UseBuffer, CubeColor))
REFLECT(FrecuencyBandCube, MusicGlow)
REFLECT(AmplitudeSpehere, MusicGlow, FIELDS(Intensity))
REFLECT(MusicVisualizeManager, Component, FIELDS(MainAudio))
REFLECT(MusicOnCharacter, Component, FIELDS(Band, MainCharacter, MultiflyScale, MinScale))
REFLECT(MusicOnCharacterManager, Component, FIELDS(MOC, CharacterAnimator), METHODS(ChangeBand, OnOffAnimation))

static void Listen(const AudioSource& source, BandAnalysis& music) {
    std::array<float, BandAnalysis::SAMPLES> samples;
    source.GetSpectrumData(samples, 0, Spectrum::Window::Blackman);
    music.Update(samples);
}

// ---- What glows

void MusicGlow::OnStart() {
    m_material = Object().Get<Renderer>()->OwnMaterial();
    m_material->Set("_Color", CubeColor);
}

void MusicGlow::Glow(float level) const {
    // Level 0 leaves the glow black and 1 gives the full colour.
    m_material->Set("_EmissionColor", Color{CubeColor.r * level, CubeColor.g * level, CubeColor.b * level, 1});
}

void FrecuencyBandCube::OnStart() {
    MusicGlow::OnStart();
    const std::string& name = Object().Name();
    // "Cube 3" gives band 3. Without a space rfind returns npos, and adding 1 wraps round to 0, so
    // the whole name is parsed; what is no number counts as band 0.
    int band = Culture::ParseInt(name.substr(name.rfind(' ') + 1)).value_or(0);
    m_band = size_t(std::clamp(band, 0, BandAnalysis::BANDS - 1));
}

void FrecuencyBandCube::Show(const BandAnalysis& music) {
    float level = (UseBuffer ? music.AudioBandBuffer : music.AudioBand)[m_band];
    glm::vec3 scale = Object().LocalScale();
    Object().SetLocalScale({scale.x, SizeAt(level), scale.z});
    Glow(level);
}

void AmplitudeSpehere::OnStart() {
    MusicGlow::OnStart();
    m_light = Object().GetInChildren<Light>(true);
}

void AmplitudeSpehere::Show(const BandAnalysis& music) {
    float level = UseBuffer ? music.AmplitudeBuffer : music.Amplitude;
    Object().SetLocalScale(glm::vec3(SizeAt(level)));
    Glow(level);
    if (!m_light) return;
    m_light->SetTint({CubeColor.r * level, CubeColor.g * level, CubeColor.b * level, 1});
    // Brightness follows the size: with the default scales a level of 0.5 gives 0.6, times
    // Intensity.
    m_light->SetIntensity(SizeAt(level) * float(Intensity));
}

void MusicVisualizeManager::OnStart() {
    // Collected once, so a glow added below later isn't told.
    m_glows = Object().GetAllInChildren<MusicGlow>(true);
    // A source set in the fields wins over the song's. With neither, OnFrame does nothing.
    if (!MainAudio && RuraDivoveSoundManager::Inst()) MainAudio = RuraDivoveSoundManager::Inst()->BGMSource;
}

void MusicVisualizeManager::OnFrame() {
    if (!MainAudio) return;
    Listen(*MainAudio, m_music);
    for (const Ref<MusicGlow>& glow : m_glows) glow->Show(m_music);
}

// ---- Figures

void MusicOnCharacter::OnFrame() {
    Ref<RuraDivoveSoundManager> sound = RuraDivoveSoundManager::Inst();
    if (!sound || !sound->HasSong()) return;
    Listen(*sound->BGMSource, m_music);
    // ChangeBand stores its number unchecked, so it is clamped here: 9 reads band 7.
    size_t band = size_t(std::clamp(Band, 0, BandAnalysis::BANDS - 1));
    if (MainCharacter)
        MainCharacter->SetLocalScale(glm::vec3(m_music.AudioBandBuffer[band] * MultiflyScale + MinScale));
}

void MusicOnCharacterManager::ChangeBand(int band) {
    MOC->Band = band;
}

// Off turns it round: on leaves it as it is.
void MusicOnCharacterManager::OnOffAnimation(bool on) {
    CharacterAnimator->SetEnabled(CharacterAnimator->IsEnabled() == on);
}
