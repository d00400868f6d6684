#pragma once
#include "platform/scene/component.h"
#include "platform/scene/scene_object.h"

class AnimationClip;
class Animator;
class AnimatorOverride;

// How scrambled content gets from a server or a folder into the game, step by step, for developers.

// Downloads one dance, a second after its start, and has an avatar dance it.
class TestDanceAssetLoader : public Component {
    COMPONENT(TestDanceAssetLoader)
public:
    TestDanceAssetLoader();
    using Use = Callback<void(std::shared_ptr<AnimationClip> clip, const std::string& name)>;

    void OnCreate() override;
    void OnFrame() override;
    Routine iStartDownLoadDanceAsset(Use setAnimFuction);
    void LoadAnim(std::shared_ptr<AnimationClip> _obj, const std::string& _name) { ChangeAnimation(_name, _obj); }
    void ChangeAnimation(const std::string& _aniName, std::shared_ptr<AnimationClip> _aniClip);
    static std::vector<uint8_t> DecryptMethod(std::span<const uint8_t> encryptedData, const std::string& fileName);

private:
    std::string url;
    Ref<SceneObject> obj;  // the avatar
    float elapsedTime = 0;
    bool isStarted = false;
    std::shared_ptr<AnimatorOverride> m_HumanoidOverCon;
    Ref<Animator> m_Animator;
};

// Opens each asset of a bundle in the developers' folder.
class ResourceLoadTest : public Component {
    COMPONENT(ResourceLoadTest)
public:
    void OnStart() override;
    Routine AssetBundletestLoad();

private:
    std::string resourcepath, anis_byteOutputPath, encryptedPath, outputPackPath;
};
