#pragma once
#include "games/ruradivove/sound/band_analysis.h"
#include "platform/scene/component.h"

class Animator;
class AudioSource;
class Light;
class Material;
class MusicVisualizeManager;

// Something that grows and glows with the music.
class MusicGlow : public Component {
    COMPONENT(MusicGlow)
public:
    void OnStart() override;
    virtual void Show(const BandAnalysis& music) {}

protected:
    void Glow(float level) const;
    float SizeAt(float level) const { return level * MultiplyScale + MinScale; }

    float MinScale = 0.1f, MultiplyScale = 1;
    bool UseBuffer = true;
    Color CubeColor;

private:
    std::shared_ptr<Material> m_material;
};

// One band. The number at the end of its name says which.
class FrecuencyBandCube : public MusicGlow {
    COMPONENT(FrecuencyBandCube)
public:
    void OnStart() override;
    void Show(const BandAnalysis& music) override;

private:
    size_t m_band = 0;
};

// All bands together, with a light.
class AmplitudeSpehere : public MusicGlow {
    COMPONENT(AmplitudeSpehere)
public:
    void OnStart() override;
    void Show(const BandAnalysis& music) override;

private:
    int Intensity = 1;
    Ref<Light> m_light;
};

// Listens to a source, by default the runner's song, and tells all that glows below it.
class MusicVisualizeManager : public Component {
    COMPONENT(MusicVisualizeManager)
public:
    void OnStart() override;
    void OnFrame() override;

private:
    Ref<AudioSource> MainAudio;
    BandAnalysis m_music;
    std::vector<Ref<MusicGlow>> m_glows;
};

// A figure that swells with one band of the runner's song.
class MusicOnCharacter : public Component {
    COMPONENT(MusicOnCharacter)
public:
    void OnFrame() override;
    int Band = 0;

private:
    Ref<SceneObject> MainCharacter;
    float MultiflyScale = 1, MinScale = 1;
    BandAnalysis m_music;
};

class MusicOnCharacterManager : public Component {
    COMPONENT(MusicOnCharacterManager)
public:
    void ChangeBand(int band);
    void OnOffAnimation(bool on);

private:
    Ref<MusicOnCharacter> MOC;
    Ref<Animator> CharacterAnimator;
};
