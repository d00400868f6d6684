#pragma once
#include "avatar/render/avatar_piece.h"

class EventObjectAnimationController;
class MeshAnimationController;
class ParticleAnimationController;
class PremiumAccessoryController;
class TextureAnimationState;
enum class AnimationOrder : int;

// The components inside worn models that want to hear of each motion of the avatar.
class ItemControllers : public AvatarPiece {
public:
    using AvatarPiece::AvatarPiece;

    // What an item is to its premium controller. Without one, that is told of motions but not of its avatar.
    struct Role {
        AnimationOrder order;
        bool isPremium;
    };
    struct Motion {
        std::string name;
        bool isSpecialEmotion = false;
        int emotionID = -1;
        bool isCouplePose = false;
        bool isPremium = false;  // a premium accessory brings it
    };

    void Register(SceneObject& model, std::optional<Role> role, bool isRide);
    void RegisterMesh(SceneObject& model, bool isRide);

    void Play(const Motion& motion);
    void PlayAtOnce(const Motion& motion);
    void PlaySingle();
    bool AreInitialized() const;
    bool TakeChangedPremium(bool hasPremiumMotions);

    template <class T>
    using List = std::vector<Ref<T>>;
    List<MeshAnimationController> meshes, rideMeshes;
    List<TextureAnimationState> flipBooks;
    List<PremiumAccessoryController> premiums;
    List<ParticleAnimationController> particles;
    List<EventObjectAnimationController> eventObjects;

private:
    void PlayPremiums(const Motion& motion);

    bool m_hasNewPremium = false;
};
