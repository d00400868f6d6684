#pragma once
#include "assets/asset_use.h"
#include "platform/scene/component.h"

class CharRnd;
class Material;
class Texture;

// Parts of items that move by showing one picture after another. They stand on the item's mesh and change one of its
// materials; their settings come with the item. Durations are counted in frames of 1/30 s. Whatever doesn't fit
// together stays as it is.
//
//   TextureAnimation, 2, 3    begin at once
//   TextureAnimation4, 5      follow the animations of the avatar that wears the item
//   TextureAnimationPet       follow the pet's
//   TextureAnimationState     are told by the avatar's renderer
//   TextureAnimation_ShT      show pictures that items share
class TextureFlipBook : public Component {
    COMPONENT(TextureFlipBook)
public:
    // Shows a step and leads on to the next, without end.
    virtual void NextAni();

protected:
    using Pictures = std::vector<std::shared_ptr<Texture>>;
    struct Step {
        std::shared_ptr<Texture> texture;
        float seconds;
    };
    using Steps = std::vector<Step>;

    static float Seconds(double frames) { return float(frames) * 0.033333335f; }
    // Nothing when the lists don't fit together.
    static Steps MakeSteps(const Pictures& pictures, const std::vector<int>& indices, const std::vector<int>& frames);
    // Of the mesh on this object; this item's own.
    std::shared_ptr<Material> FindMaterial(int index) const;
    // For members that need no more than one sequence. One picture is simply put on, and the component is done.
    void PlayAlone(int material, const Pictures& pictures, const std::vector<int>& indices,
                   const std::vector<int>& frames);
    void PlayFromStart(Steps steps);
    void Halt();  // on the picture that is shown

    std::shared_ptr<Material> m_Mat;
    Steps m_Steps;
    size_t m_NowIndex = 0;
};

class TextureAnimation : public TextureFlipBook {
    COMPONENT(TextureAnimation)
public:
    void OnCreate() override;

protected:
    int m_MatIndex = 0;

private:
    Pictures m_Texture;
    std::vector<int> m_Frame;
};

class TextureAnimation2 : public TextureAnimation {
    COMPONENT(TextureAnimation2)
};

class TextureAnimation3 : public TextureFlipBook {
    COMPONENT(TextureAnimation3)
public:
    void OnStart() override;

private:
    int m_MatIndex = 0;
    Pictures m_Texture;
    std::vector<int> m_Frame;
    std::vector<int> m_PlayTextureIndex;
};

// Several clips, each a list of pictures and of durations, separated by commas.
class TextureAnimation4 : public TextureFlipBook {
    COMPONENT(TextureAnimation4)
public:
    void OnCreate() override;
    void OnStart() override;
    // A name without a clip halts it.
    void PlayAni(std::string aniName);

protected:
    bool m_isInit = false;

private:
    int m_MatIndex = 0;
    std::vector<std::string> m_AniName;
    Pictures m_Texture;
    std::vector<std::string> m_AniFrame;
    std::vector<std::string> m_AniTextureIndex;
    std::vector<Steps> m_Clips;
};

class TextureAnimationPet : public TextureAnimation4 {
    COMPONENT(TextureAnimationPet)
public:
    void OnStart() override;
    void PlayAni(std::string aniName, float aniLength) { TextureAnimation4::PlayAni(std::move(aniName)); }
};

class TextureAnimation5 : public TextureFlipBook {
    COMPONENT(TextureAnimation5)
public:
    void OnStart() override;
    void PlayAni(std::string aniName);

private:
    int m_MatIndex = 0;
    std::string m_AniName;
    Pictures m_Texture;
    std::vector<int> m_Frame;
    std::vector<int> m_PlayTextureIndex;
    Steps m_Clip;
};

class TextureAnimationState : public TextureFlipBook {
    COMPONENT(TextureAnimationState)
public:
    void OnStart() override;
    void OnDestroy() override;
    virtual void Init(Ref<CharRnd> charRnd);
    // `m_AniName` lists the names that play it, joined by "_"; any letter case will do. Others halt it.
    virtual void Play(const std::string& name);
    virtual void Stop();

protected:
    int m_MatIndex = 0;
    std::string m_AniName;
    Pictures m_Texture;
    std::vector<int> m_Frame;
    std::vector<int> m_PlayTextureIndex;
    Ref<CharRnd> m_charRndMgr;
};

// Plays for one name only, and for nothing that isn't complete.
class TextureAnimationState_Single : public TextureAnimationState {
    COMPONENT(TextureAnimationState_Single)
public:
    void OnStart() override;
    void OnEnable() override { Stop(); }
    void OnDisable() override { Stop(); }
    void Play(const std::string& name) override;

    // 0: ready, 1: a picture is missing, 2: the lists don't fit, 3: no mesh, 4: no such material, -1: not started.
    int CheckResult() const { return m_isInitialized; }

private:
    int Check();
    int m_isInitialized = -1;
};

class TextureAnimation_ShT : public TextureFlipBook {
    COMPONENT(TextureAnimation_ShT)
public:
    void OnStart() override;
    void SharedTexture(int index, std::shared_ptr<Texture> tex);

private:
    std::vector<std::string> m_TextureNames;
    std::vector<int> m_Frame;
    std::vector<int> m_PlayTextureIndex;
    std::vector<std::unique_ptr<AssetUse>> m_uses;
};

// For whoever makes items: plays the clip whose name is typed into `Str`.
class TextureAnimation4_Test : public Component {
    COMPONENT(TextureAnimation4_Test)
public:
    void OnStart() override;
    void OnFrame() override;

private:
    Ref<TextureAnimation4> m_Script;
    std::string Str, m_Str;
};
