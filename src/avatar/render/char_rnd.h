#pragma once
#include "avatar/model/look_types.h"
#include "data/tables/ordered_map.h"
#include "platform/scene/carrier.h"
#include "platform/scene/component.h"

class AnimationClip;
class Animator;
class AnimatorOverride;
class AppearObject;
class CharInfo;
class EventObjectAnimationController;
class MeshAnimationController;
class ParticleAnimationController;
class PremiumAccessoryController;
class SpeechBalloon;
class TextureAnimationState;
enum class AnimationOrder : int;
enum class ChatType : int;
struct ABInfo;
struct AccessoryInfo;
struct AvatarPieces;
struct CharacterAniInfo;
struct UserInfo;

// Builds what is seen of an avatar. CharInfo says what to wear; models arrive in later frames and in any order, and the
// last wish wins. What can't be loaded gives way to what was worn, or to the body type's own.
// This class is only the door: each group of operations is the job of one class in avatar_pieces.h.
class CharRnd : public Component, public Carrier {
    COMPONENT(CharRnd)
public:
    using Object3D = Ref<SceneObject>;
    using AnimationList = OrderedMap<std::string, std::string>;  // the clip's file by motion: "Stand1", "Walk" ...
    using Addresses = std::vector<std::shared_ptr<ABInfo>>;

    CharRnd();
    ~CharRnd() override;
    void SetDown() override;  // its passengers
    void OnDestroy() override;

    void Init(Ref<CharInfo> info) { m_Info = info; }
    Ref<CharInfo> GetInfo() const { return m_Info; }
    void SetSlotNumber(int slot) { m_slotNumber = slot; }
    AvatarPieces& Pieces() const { return *m_pieces; }  // for the renderer's own classes

    Ref<CharInfo> m_Info;
    int m_slotNumber = 0;

    // ---- Loading
    bool NowLoading() const;              // the props of motions don't count
    std::string GetLoadingCheck() const;  // what it still waits for, for reports
    bool isInitialized() const;           // the animators of its items have shown their first pose
    void UnLoad();                        // gives up what is on its way
    void ResetRND();                      // lets go of what is worn
    void InactiveItems();

    // ---- The skeleton. What is worn is put on again on a new one; a body type without one shows nothing.
    void SetBody(FIGURE figure);
    Object3D GetBody() const;
    Object3D GetBip() const;  // the root bone
    Object3D m_BodyPos() const { return GetBip(); }
    Object3D m_headHeight() const;  // the head bone
    Object3D GetBipTransform(std::string_view name) const;
    static Object3D FindChildByName(std::string_view name, Object3D root);  // whatever its letter case
    void SetCollder(bool isOn) { m_isCollder = isOn; }
    void Collider();
    void SetAngleCorrection();
    // Of the effect that stands beside the avatar; everything else changes layer with the avatar's own object.
    void ChangeLayer(std::string_view layer);
    void ChangerLayer(int layer);
    bool m_isCollder = false;  // skeletons get a collider

    // ---- Heights. Those of items are counted from the head's bone.
    void AddHeight(const std::string& objName, float height);
    void RemoveHeight(const std::string& objName);
    float m_MaxHeight() const;
    float m_MaxHeight_ContainRide() const;
    float m_MaxHeight_CameraViewPort() const;
    float ShoesHeight() const;
    float MoveBIPHeight() const;  // how far motions have lifted the root bone
    float MoveBodyHeight() const;

    // ---- Parts and sets
    void ChangeParts(PARTS_TYPE parts, int id);  // -1 takes it off
    void RemoveParts(PARTS_TYPE parts);
    void EquipPart(AnimationOrder order, int id);  // only its motions
    void ResetPositionPart(PARTS_TYPE type);
    Object3D GetObj(PARTS_TYPE type) const;
    Object3D GetfaceObject() const;
    void LoadFace(int id);  // on the face model that ships with the program
    void EquipSet(int id);
    void RemoveSet();

    // ---- A second set, or any model, that waits hidden until it is shown in the avatar's place
    void TransformSet(int id);
    void SetTransformChar(const UserInfo& info);
    void ChangeTransformChar(bool isTransformChar);
    void SetTransformObj(std::shared_ptr<ABInfo> info, bool encryptedAsset);
    void ChangeTransformObj(bool isTransformObj, bool activeCharacter);

    // ---- Accessories
    void AddAcc(const AccessoryInfo* info);
    void RemoveAcc(const AccessoryInfo* info);
    void RemoveAccAll();
    Object3D GetObj(ACCESSORY_TYPE type) const;
    void HideAcc(int type, bool isHide);  // 1: what the hands hold, 2: back, wings and followers too, 99: all
    void HideAcc(const std::vector<ACCESSORY_TYPE>& types, bool isHide);
    void ResetPositionAcc(ACCESSORY_TYPE type);
    void ChangeScale(float scale);  // the avatar's, for what floats beside a bone
    void PetActive(bool isActive);
    float GetPetEmotionTime(const std::string& name) const;

    // ---- Models that somebody else has loaded
    void Rigging(Object3D obj, float nametagHeight);  // moves with the skeleton, and ends with the avatar
    void AddItemBIP(Object3D tr, const std::string& bipName);
    void FixedItem_Child(Object3D obj, std::string_view bipName, glm::vec3 pos);  // in the tables' units
    void FixedItem_Child(Object3D obj, std::string_view bipName, glm::vec3 pos, glm::vec3 rot);
    void FixedItem(Object3D obj, const std::string& bipName, glm::vec3 pos, float scale, bool rot);

    // ---- Materials
    void RefreshShader(Object3D go, bool isFacial);
    void RefreshShader_Only(Object3D go);
    void RefreshSkin();

    // ---- The motions that items bring in place of the avatar's own. There are none while it carries the delivery box.
    AnimationList GetWinningAniList(AnimationOrder& order) const;
    AnimationList GetAniList(AnimationOrder order) const;
    AnimationList GetPremiumAniList() const;
    AnimationList GetAlchemyAniList() const;
    static AnimationOrder GetAnimationOrder(PARTS_TYPE type);
    static AnimationOrder GetAnimationOrder(const AccessoryInfo& info);
    bool IsPremiumAni() const;
    bool IsSpecialAni() const;
    bool ChangedPremiumAccessory();  // since it was last asked

    // ---- Items move along with the avatar's motions
    void PlayMeshAni(const std::string& name, bool isSpecialEmotion, int emotionID, bool couple, bool premium);
    void PlayMeshAni_Immediately(const std::string& name, bool couple, bool premium);
    void PlaySingleMeshAnimation();
    void StopMeshAni();
    void StopRideAni();
    void Rebind();
    void Rebind_Ride();
    static void OverrideAnimation(std::span<const std::string> names,
                                  std::span<const std::shared_ptr<AnimationClip>> clips, Animator& animator,
                                  std::shared_ptr<AnimatorOverride> controller);
    void DeleteMeshAniCon(Ref<MeshAnimationController> controller);
    void DelectTexAni(Ref<TextureAnimationState> state);
    void DeletePaCon(Ref<PremiumAccessoryController> controller);
    void DelectEoCon(Ref<EventObjectAnimationController> controller);
    void DeletePtcAniCon(Ref<ParticleAnimationController> controller);

    // ---- The props of a motion, each on its bone. With `onLinkName` the first one carries the avatar on that bone.
    void LoadEmotionObj(const Addresses& info, const std::vector<std::string>& addBip, int type,
                        bool isObjectEncryption, const std::string& onLinkName = {});
    void LoadEmotionObjPrev(const Addresses& info, int type, bool isObjectEncryption);  // only fetches them
    void RemoveEmotonObj();
    bool CheckRemoveEmotonObj(const CharacterAniInfo& next) const;  // true: it has these already
    std::vector<Object3D> GetEmotionObjectList() const;
    int GetEmotionObjectCount() const;  // still on their way; one that fails has arrived
    // Of couple poses, which their caller loads and ends.
    void AddMeshAniObj(Object3D obj, const std::string& targetBip);
    void AddCoupleObjToBip(Object3D obj, const std::string& targetBip);
    void OnLinkBipToCoupleObj(Object3D obj, const std::string& target);

    // ---- The props of a rare show. The bones that one brings end with it.
    void AddItem(Object3D go, float scale, const std::string& bip);
    void AddRareObjectAnimator(Ref<Animator> animator);
    void PlayListRareObjectAnimator();
    void ClearListRareObjectAnimator();
    void PlayAppearObjectList();

    // ---- Rides. A link names the bone that carries the body, "yes" the ride's seat; an empty one undoes it.
    Object3D GetRideBody() const;
    Object3D m_Ride() const { return GetRideBody(); }
    bool IsRideComing() const;
    bool IsOnRide() const;  // also while the local player sits in a ride for several
    bool IsRide() const { return IsOnRide(); }
    float StartAngle() const;
    void LinkOnRideObject(const std::string& onLink);
    void LinkOnRideObjectRot(const std::string& onLink);
    void LinkOnSlaveObject(const std::string& onLink, Object3D MasterRide);
    bool IsLinkedDualRide() const;
    void SwapLinkOnRideObject(bool activeRideObject);
    void OnRideLink(bool isOn);
    Routine ReFlashOnRodeObject();
    Routine ReFlashDualRideEmotion(int emotionID, std::vector<uint32_t> ids);
    void EndDualRideEmotion();
    int m_nowDualRideEmotionState() const;  // -1: none, 1: as the master, 2: as the passenger
    float GetDualRideMasterHeight() const { return m_MaxHeight_ContainRide(); }
    std::array<uint32_t, 6> GetMultiRideUser() const;
    // Who sits in the seats; the waiting room keeps them.
    uint32_t DualrideMasterUID = 0, DualrideSlaveUID = 0;
    uint32_t Multiride3rdUID = 0, Multiride4rdUID = 0, Multiride5rdUID = 0, Multiride6rdUID = 0;

    // ---- What is over its head
    void NameTag(CharInfo& info);
    void RemoveNameTag();
    void SetNameTag_Height();
    void SetNameTag_DualRideHeight(bool isTogether, float MasterHeight);
    void BipObjCheck_Ride(bool isRide);  // whether the ride lifts the tag
    void SpeechBalloon();
    void EventBalloon(int id);
    void RemoveSpeechBalloon();
    void ResetSppechBalloonDepth();
    Ref<::SpeechBalloon> GetBalloon() const;
    bool IsLoadBalloon() const;
    void PlayBalloon(const std::string& ment, ChatType type, const std::string& emotionName);
    void StopBalloon();
    void SetDelivery(bool isOn);  // without the box
    void Delivery(bool isOn);

private:
    Routine ObjRigging(Object3D obj, float nametagHeight);

    std::unique_ptr<AvatarPieces> m_pieces;
};
