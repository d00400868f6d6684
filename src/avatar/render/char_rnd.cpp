/*
 * Stands in front of the pieces that make up one avatar and passes most calls straight to one of
 * them through m_pieces, which holds the state. What it adds is mainly order between pieces, as
 * when SetBody strips the old skeleton before it dresses the new one, and the lookup of item
 * records from ids. Calls that need a skeleton depend on SetBody having loaded one: Rigging waits
 * for it, while AddItemBIP logs an error and gives up.
 */
#include "avatar/render/char_rnd.h"

#include "app/scene_manager.h"
#include "avatar/animation/animation_records.h"
#include "avatar/model/char_info.h"
#include "avatar/model/player_info.h"
#include "avatar/model/user_info.h"
#include "avatar/render/avatar_pieces.h"
#include "avatar/render/body/bone_binding.h"
#include "avatar/render/controllers/mesh_animation_controller.h"
#include "avatar/render/effects/followers.h"
#include "avatar/render/loading/loading_report.h"
#include "avatar/render/materials/material_pass.h"
#include "avatar/tags/speech_balloon.h"
#include "data/catalogue/item_table.h"
#include "data/catalogue/small_item_records.h"
#include "data/inventory/item_manager.h"
#include "platform/scene/log.h"
#include "platform/scene/scene.h"
#include "platform/stage/animator.h"
#include "platform/stage/skinned_renderer.h"
#include "social/pets/pet_portrait.h"

REFLECT(CharRnd, Component)

CharRnd::CharRnd() : m_pieces(std::make_unique<AvatarPieces>(*this)) {}
// Defaulted here, where AvatarPieces is a complete type, because the unique_ptr needs that to
// delete it.
CharRnd::~CharRnd() = default;

void CharRnd::SetDown() {
    if (Object3D ride = GetRideBody()) RideSeat::LetEverybodyOff(*ride);
}

// The body may hang on somebody else's ride.
void CharRnd::OnDestroy() {
    m_pieces->props.Remove();
    ResetRND();
    m_pieces->overhead.Destroy();
    m_pieces->body.Destroy();
}

// ---- Loading

bool CharRnd::NowLoading() const {
    // These are the same five pieces whose loads UnLoad cancels. The props of emotes are not among
    // them; GetEmotionObjectCount asks about those.
    const AvatarPieces& avatar = *m_pieces;
    return avatar.face.IsLoading() || avatar.clothes.IsLoading() || avatar.accessories.IsLoading() ||
           avatar.disguises.IsLoading() || avatar.materials.IsLoading();
}

std::string CharRnd::GetLoadingCheck() const {
    return LoadingReport(*m_pieces);
}
bool CharRnd::isInitialized() const {
    return m_pieces->controllers.AreInitialized();
}

void CharRnd::UnLoad() {
    m_pieces->face.CancelLoads();
    m_pieces->clothes.CancelLoads();
    m_pieces->accessories.CancelLoads();
    m_pieces->disguises.CancelLoads();
    m_pieces->materials.CancelLoads();
}

void CharRnd::ResetRND() {
    m_pieces->accessories.RemoveAll();
    m_pieces->clothes.Clear();
    m_pieces->disguises.Clear();
    // The list is emptied before the first Discard, so whatever looks at it meanwhile finds no
    // model that is on its way out.
    for (Object3D model : std::exchange(m_pieces->fitter.rigged, {})) Discard(model);
}

void CharRnd::InactiveItems() {
    // The rigged models are only switched off and stay in the list, so ResetRND can still discard
    // them later. An entry may have become null by then, hence the check in the loop.
    m_pieces->disguises.HideEverything();
    for (Object3D model : m_pieces->fitter.rigged)
        if (model) model->SetActive(false);
}

// ---- The skeleton

void CharRnd::SetBody(FIGURE figure) {
    AvatarPieces& avatar = *m_pieces;
    // Whatever hangs on the old skeleton or refers to it must let go before body.Destroy, or it
    // would go down with the skeleton or be left pointing at it. The second half puts things on
    // again and so has to come after Load.
    avatar.props.Remove();
    avatar.accessories.TakeOff();
    avatar.disguises.TakeOff();
    avatar.clothes.TakeOff();
    avatar.face.TakeOff();
    avatar.overhead.Destroy();
    avatar.seat.Forget();
    avatar.motions.Clear();
    // Cleared after the taking off and before the putting on, so that no height from the old
    // outfit stays behind and those added from here on are kept. The values for ride and camera go
    // back to 0 as well.
    avatar.heights = {};
    avatar.body.Destroy();

    avatar.body.Load(figure);
    // The tag and the balloon come with the skeleton, so the new ones have to be looked up. A
    // balloon style that is still waiting is used here.
    avatar.overhead.FindInBody();
    avatar.clothes.PutOnAgain();
    avatar.accessories.PutOnAgain();
    avatar.face.PutOnAgain();
    avatar.disguises.PutOnAgain();
    avatar.fitter.RigAgain();
}

CharRnd::Object3D CharRnd::GetBody() const {
    return m_pieces->body.Object();
}
CharRnd::Object3D CharRnd::GetBip() const {
    return m_pieces->body.RootBone();
}
CharRnd::Object3D CharRnd::m_headHeight() const {
    return m_pieces->body.Head();
}
CharRnd::Object3D CharRnd::GetBipTransform(std::string_view name) const {
    return m_pieces->body.FindBone(name);
}
void CharRnd::Collider() {
    m_pieces->body.AddCollider();
}
void CharRnd::SetAngleCorrection() {
    m_pieces->body.AddAngleCorrection();
}
void CharRnd::ChangeLayer(std::string_view layer) {
    ChangerLayer(Layers::Index(layer));
}

CharRnd::Object3D CharRnd::FindChildByName(std::string_view name, Object3D root) {
    // Searches under any root, not just this avatar's skeleton. A null root gives null.
    return root ? Skeleton::FindBone(*root, name) : nullptr;
}

void CharRnd::ChangerLayer(int layer) {
    // Only the EFFECT accessory changes its layer here, also when the call comes through
    // ChangeLayer with a layer's name.
    if (Object3D effect = GetObj(ACCESSORY_TYPE::EFFECT)) effect->SetLayerDeep(layer);
}

// ---- Heights

void CharRnd::AddHeight(const std::string& objName, float height) {
    // The name is the key: a second height under the same name replaces the first, and
    // RemoveHeight needs exactly the same string to take it out.
    m_pieces->heights.Add(objName, height);
}
void CharRnd::RemoveHeight(const std::string& objName) {
    m_pieces->heights.Remove(objName);
}
float CharRnd::m_MaxHeight() const {
    // With items at 0.2 and 0.4, ofRide at 0.7 and forCamera at 0, this gives 0.4,
    // m_MaxHeight_ContainRide gives 0.7 and m_MaxHeight_CameraViewPort gives 0.4. The ride and
    // camera values are each compared with the items, not with one another.
    return m_pieces->heights.OfItems();
}
float CharRnd::m_MaxHeight_ContainRide() const {
    return m_pieces->heights.WithRide();
}
float CharRnd::m_MaxHeight_CameraViewPort() const {
    return m_pieces->heights.ForCamera();
}
float CharRnd::ShoesHeight() const {
    return m_pieces->body.ShoesHeight();
}
float CharRnd::MoveBIPHeight() const {
    return m_pieces->body.RootBoneLift();
}
float CharRnd::MoveBodyHeight() const {
    return m_pieces->body.Lift();
}

// ---- Parts, sets and disguises

void CharRnd::ChangeParts(PARTS_TYPE parts, int id) {
    m_pieces->clothes.ChangePart(parts, id);
}
void CharRnd::RemoveParts(PARTS_TYPE parts) {
    m_pieces->clothes.RemovePart(parts);
}
CharRnd::Object3D CharRnd::GetObj(PARTS_TYPE type) const {
    return m_pieces->clothes.Object(type);
}
CharRnd::Object3D CharRnd::GetfaceObject() const {
    return m_pieces->face.Object();
}
void CharRnd::EquipSet(int id) {
    m_pieces->clothes.EquipSet(id);
}
void CharRnd::RemoveSet() {
    m_pieces->clothes.RemoveSet();
}

void CharRnd::EquipPart(AnimationOrder order, int id) {
    // This files an item's motions and puts no model on. Set looks the id up among the sets, the
    // orders from Part_Pants to Part_Shoes among the parts. The range check relies on the order of
    // the enumerators, so one that is added between those two counts as a part. Any other order,
    // or an id without a record, leaves item null and files nothing.
    const EquipInfo* item = nullptr;
    if (order == AnimationOrder::Set) item = ItemManager::Item()->GetSetItem(id);
    if (order >= AnimationOrder::Part_Pants && order <= AnimationOrder::Part_Shoes)
        item = ItemManager::Item()->GetPartsItem(id);
    if (item) m_pieces->motions.FileCrafted(order, *item);
}

void CharRnd::ResetPositionPart(PARTS_TYPE type) {
    if (Object3D model = GetObj(type)) model->SetLocalPosition(glm::vec3(0));
}

void CharRnd::LoadFace(int id) {
    if (const PartsInfo* item = ItemManager::Item()->GetPartsItem(id)) m_pieces->face.PutOnBuiltIn(*item);
}

void CharRnd::TransformSet(int id) {
    if (const SetInfo* item = ItemManager::Item()->GetSetItem(id)) m_pieces->disguises.LoadSet(*item);
}

void CharRnd::SetTransformChar(const UserInfo& info) {
    // Starts the loading of the set only; whether it is shown is up to ChangeTransformChar.
    TransformSet(info.m_FigureChar.m_Set);
}
void CharRnd::ChangeTransformChar(bool isTransformChar) {
    m_pieces->disguises.ShowSet(isTransformChar);
}

void CharRnd::SetTransformObj(std::shared_ptr<ABInfo> info, bool encryptedAsset) {
    m_pieces->disguises.LoadObject(std::move(info), encryptedAsset);
}

void CharRnd::ChangeTransformObj(bool isTransformObj, bool activeCharacter) {
    m_pieces->disguises.ShowObject(isTransformObj, activeCharacter);
}

// ---- Accessories

void CharRnd::AddAcc(const AccessoryInfo* info) {
    if (info) m_pieces->accessories.Add(*info);
}

void CharRnd::RemoveAcc(const AccessoryInfo* info) {
    // Only the type is passed on, so the accessory worn in that place comes off even if info
    // describes a different item.
    if (info) m_pieces->accessories.Remove(info->Type);
}

void CharRnd::RemoveAccAll() {
    m_pieces->accessories.RemoveAll();
}
CharRnd::Object3D CharRnd::GetObj(ACCESSORY_TYPE type) const {
    return m_pieces->accessories.Object(type);
}
void CharRnd::ChangeScale(float scale) {
    m_pieces->accessories.ChangeScale(scale);
}
void CharRnd::PetActive(bool isActive) {
    m_pieces->accessories.Show(ACCESSORY_TYPE::PET, isActive);
}

void CharRnd::HideAcc(int type, bool isHide) {
    using enum ACCESSORY_TYPE;
    // The groups nest: 1 is both arms, 2 is the arms and also the back and the three follow
    // places, 99 is everything. Other numbers do nothing. With isHide false the same groups are
    // shown again.
    if (type == 1 || type == 2) HideAcc({ARM_LEFT, ARM_RIGHT}, isHide);
    if (type == 2) HideAcc({BACK_BACK, BACK_WING, FOLLOW_LEFT, FOLLOW_RIGHT, FOLLOW_TOP}, isHide);
    if (type == 99) m_pieces->accessories.ShowAll(!isHide);
}

void CharRnd::HideAcc(const std::vector<ACCESSORY_TYPE>& types, bool isHide) {
    for (ACCESSORY_TYPE type : types) m_pieces->accessories.Show(type, !isHide);
}

void CharRnd::ResetPositionAcc(ACCESSORY_TYPE type) {
    if (Object3D model = GetObj(type)) model->SetLocalPosition(glm::vec3(0));
}

float CharRnd::GetPetEmotionTime(const std::string& name) const {
    // The record is asked for only when the pet's model is there, so a pet without a model gives
    // 0, as does one without a PetInfo.
    const AccessoryInfo* worn = GetObj(ACCESSORY_TYPE::PET) ? m_Info->GetAcc().get(ACCESSORY_TYPE::PET) : nullptr;
    std::shared_ptr<PetInfo> pet = worn ? ItemManager::Item()->GetPetInfo(worn->ID) : nullptr;
    return pet ? PetPortrait::LengthOf(*pet, name) : 0;
}

// ---- Models that somebody else has loaded

void CharRnd::Rigging(Object3D obj, float nametagHeight) {
    // With a skeleton the model is fitted before this returns. Without one, ObjRigging is started
    // and not awaited, so the caller gets control back while the model is still unfitted. The
    // first case dereferences obj, which therefore must not be null.
    if (GetBody())
        m_pieces->fitter.Rig(*obj, nametagHeight);
    else
        ObjRigging(obj, nametagHeight);
}

Routine CharRnd::ObjRigging(Object3D obj, float nametagHeight) {
    while (!GetBody()) co_await EndOfFrame();
    // The model may have been destroyed during the frames spent waiting for a skeleton.
    if (obj) m_pieces->fitter.Rig(*obj, nametagHeight);
}

void CharRnd::AddItemBIP(Object3D tr, const std::string& bipName) {
    // An empty name stands for the body itself. If no bone is found, the item stays where it was,
    // and the log tells whether the bone is lacking or the whole body.
    Object3D bone = bipName.empty() ? GetBody() : GetBipTransform(bipName);
    if (bone) return BoneBinding::PlaceOn(*tr, *bone);
    Log::Error("{}(AddItemBIP)\n아이템 네임 : {}\nBIP : {}",
               GetBody() ? "Body에 해당하는 bip가 없습니다." : "Body가 현재 생성되지 않았습니다.", tr->Name(), bipName);
}

// The modelling tool counts in centimetres, with z up.
static glm::vec3 FromTableUnits(glm::vec3 pos) {
    // For example, (10, 20, 30) in the table becomes (-0.1, 0.3, -0.2) here.
    return glm::vec3(-pos.x, pos.z, -pos.y) * 0.01f;
}

void CharRnd::FixedItem_Child(Object3D obj, std::string_view bipName, glm::vec3 pos) {
    obj->SetParent(GetBipTransform(bipName));
    obj->SetLocalPosition(FromTableUnits(pos));
    obj->SetLocalScale(glm::vec3(1));
}

void CharRnd::FixedItem_Child(Object3D obj, std::string_view bipName, glm::vec3 pos, glm::vec3 rot) {
    obj->SetParent(GetBipTransform(bipName));
    // Unlike the overload without rot, this one takes pos as it is: (0, 0, 1) is a whole unit
    // along z here, but 0.01 along y there.
    obj->SetLocalPlace(pos, FromEuler(rot), glm::vec3(1));
}

void CharRnd::FixedItem(Object3D obj, const std::string& bipName, glm::vec3 pos, float, bool rot) {
    // The item hangs on the avatar's object and not on the bone. The bone goes to FixedItem_Taget,
    // along with the same converted offset. The unnamed float is not used.
    obj->SetParent(&Object());
    obj->SetLocalPosition(FromTableUnits(pos));
    obj->SetLocalScale(glm::vec3(1));
    obj->Add<FixedItem_Taget>().Set(FromTableUnits(pos), GetBipTransform(bipName), rot, bipName,
                                    m_pieces->body.Figure());
}

// ---- Materials

void CharRnd::RefreshShader(Object3D go, bool isFacial) {
    m_pieces->materials.Refresh(*go, isFacial);
}
void CharRnd::RefreshShader_Only(Object3D go) {
    MaterialPass::ShadersOnly().Run(*go);
}
void CharRnd::RefreshSkin() {
    m_pieces->materials.RefreshSkin();
}

// ---- The motions that items bring

static const MotionLists& MotionsInUse(const AvatarPieces& avatar) {
    // Static, because a reference to it is returned. While isDelivery is set, the four list
    // getters below see no motions at all, yet the filed ones stay and are back once the flag is
    // cleared. IsSpecialAni and IsPremiumAni ask the filed motions directly and are not affected.
    static const MotionLists none;
    return avatar.overhead.isDelivery ? none : avatar.motions;
}

AnimationList CharRnd::GetWinningAniList(AnimationOrder& order) const {
    return MotionsInUse(*m_pieces).Winning(order);
}
AnimationList CharRnd::GetAniList(AnimationOrder order) const {
    return MotionsInUse(*m_pieces).Of(order);
}
AnimationList CharRnd::GetPremiumAniList() const {
    return MotionsInUse(*m_pieces).Premium();
}
AnimationList CharRnd::GetAlchemyAniList() const {
    return MotionsInUse(*m_pieces).Crafted();
}
AnimationOrder CharRnd::GetAnimationOrder(PARTS_TYPE type) {
    return MotionLists::OrderOf(type);
}
AnimationOrder CharRnd::GetAnimationOrder(const AccessoryInfo& info) {
    return MotionLists::OrderOf(info);
}
bool CharRnd::IsSpecialAni() const {
    return m_pieces->motions.Has(AnimationOrder::Special);
}
bool CharRnd::ChangedPremiumAccessory() {
    return m_pieces->controllers.TakeChangedPremium(IsPremiumAni());
}

bool CharRnd::IsPremiumAni() const {
    return m_pieces->motions.Has(AnimationOrder::Acc_PremiumPlay) ||
           m_pieces->motions.Has(AnimationOrder::Acc_PremiumTrigger);
}

// ---- Items that move along

void CharRnd::PlayMeshAni(const std::string& name, bool isSpecialEmotion, int emotionID, bool couple, bool premium) {
    m_pieces->controllers.Play({name, isSpecialEmotion, emotionID, couple, premium});
}

void CharRnd::PlayMeshAni_Immediately(const std::string& name, bool couple, bool premium) {
    // The fields for special emotion and emotion ID are left out and keep their defaults.
    // PlayMeshAni fills the same fields by position, so it depends on their order.
    m_pieces->controllers.PlayAtOnce({.name = name, .isCouplePose = couple, .isPremium = premium});
}

static void TellEach(const ItemControllers::List<MeshAnimationController>& controllers,
                     void (MeshAnimationController::*operation)()) {
    // The loop walks the live list, so an operation passed in here must not add to it or erase
    // from it, as DeleteMeshAniCon would. Entries that have become null are skipped.
    for (Ref<MeshAnimationController> controller : controllers)
        if (controller) (*controller.*operation)();
}

void CharRnd::PlaySingleMeshAnimation() {
    m_pieces->controllers.PlaySingle();
}
void CharRnd::StopMeshAni() {
    TellEach(m_pieces->controllers.meshes, &MeshAnimationController::Stop);
}
void CharRnd::StopRideAni() {
    TellEach(m_pieces->controllers.rideMeshes, &MeshAnimationController::Stop);
}
void CharRnd::Rebind() {
    TellEach(m_pieces->controllers.meshes, &MeshAnimationController::Rebind);
}
void CharRnd::Rebind_Ride() {
    TellEach(m_pieces->controllers.rideMeshes, &MeshAnimationController::Rebind);
}

void CharRnd::OverrideAnimation(std::span<const std::string> names,
                                std::span<const std::shared_ptr<AnimationClip>> clips, Animator& animator,
                                std::shared_ptr<AnimatorOverride> controller) {
    // Names and clips are paired by index up to the shorter list: three names with two clips set
    // two. A clip itself is renamed, which shows wherever else it is shared. A null clip is still
    // handed to the controller under its name.
    for (size_t i = 0; i < std::min(names.size(), clips.size()); ++i) {
        if (clips[i]) clips[i]->SetName(names[i]);
        controller->SetClip(names[i], clips[i]);
    }
    animator.SetController(std::move(controller));
}

void CharRnd::DeleteMeshAniCon(Ref<MeshAnimationController> controller) {
    // The caller need not know which list holds the controller; erasing from a list without it
    // changes nothing.
    std::erase(m_pieces->controllers.meshes, controller);
    std::erase(m_pieces->controllers.rideMeshes, controller);
}

void CharRnd::DelectTexAni(Ref<TextureAnimationState> state) {
    std::erase(m_pieces->controllers.flipBooks, state);
}
void CharRnd::DeletePaCon(Ref<PremiumAccessoryController> gone) {
    std::erase(m_pieces->controllers.premiums, gone);
}
void CharRnd::DelectEoCon(Ref<EventObjectAnimationController> gone) {
    std::erase(m_pieces->controllers.eventObjects, gone);
}
void CharRnd::DeletePtcAniCon(Ref<ParticleAnimationController> gone) {
    std::erase(m_pieces->controllers.particles, gone);
}

// ---- Props

void CharRnd::LoadEmotionObj(const Addresses& info, const std::vector<std::string>& addBip, int type,
                             bool isObjectEncryption, const std::string& onLinkName) {
    m_pieces->props.Load(info, addBip, type, isObjectEncryption, onLinkName);
}

void CharRnd::LoadEmotionObjPrev(const Addresses& info, int, bool isObjectEncryption) {
    m_pieces->props.FetchAhead(info, isObjectEncryption);
}

void CharRnd::RemoveEmotonObj() {
    m_pieces->props.Remove();
}
bool CharRnd::CheckRemoveEmotonObj(const CharacterAniInfo& next) const {
    // Takes nothing away; it only answers whether the props are those that the next motion lists.
    return m_pieces->props.AreThese(next.Obj_InfoList);
}
std::vector<CharRnd::Object3D> CharRnd::GetEmotionObjectList() const {
    return m_pieces->props.Objects();
}
int CharRnd::GetEmotionObjectCount() const {
    return m_pieces->props.LoadingCount();
}
void CharRnd::AddMeshAniObj(Object3D obj, const std::string& targetBip) {
    m_pieces->props.Hang(*obj, targetBip);
}
void CharRnd::AddCoupleObjToBip(Object3D obj, const std::string& bone) {
    m_pieces->props.HangCoupleProp(*obj, bone);
}
void CharRnd::OnLinkBipToCoupleObj(Object3D obj, const std::string& link) {
    m_pieces->props.SitOnCoupleProp(*obj, link);
}

void CharRnd::AddItem(Object3D go, float scale, const std::string& bip) {
    m_pieces->rareProps.Fit(*go, scale, bip);
}
void CharRnd::AddRareObjectAnimator(Ref<Animator> animator) {
    m_pieces->rareProps.Hold(animator);
}
void CharRnd::PlayListRareObjectAnimator() {
    m_pieces->rareProps.Play();
}
void CharRnd::ClearListRareObjectAnimator() {
    m_pieces->rareProps.Forget();
}
void CharRnd::PlayAppearObjectList() {
    m_pieces->rareProps.LetWornAppear();
}

// ---- Rides

CharRnd::Object3D CharRnd::GetRideBody() const {
    return m_pieces->ride.Object();
}
float CharRnd::StartAngle() const {
    return m_pieces->ride.StartAngle();
}
void CharRnd::LinkOnRideObject(const std::string& onLink) {
    m_pieces->seat.SitOnOwn(onLink);
}
void CharRnd::LinkOnRideObjectRot(const std::string& onLink) {
    m_pieces->seat.SitOnOwn(onLink, true);
}
void CharRnd::LinkOnSlaveObject(const std::string& onLink, Object3D ride) {
    m_pieces->seat.SitOnShared(onLink, ride);
}
bool CharRnd::IsLinkedDualRide() const {
    return m_pieces->seat.IsOnShared();
}
void CharRnd::SwapLinkOnRideObject(bool activeRideObject) {
    m_pieces->seat.FollowRideShown(activeRideObject);
}
void CharRnd::OnRideLink(bool isOn) {
    m_pieces->seat.FollowRareShow(isOn);
}
void CharRnd::EndDualRideEmotion() {
    m_pieces->seat.EndEmote();
}
int CharRnd::m_nowDualRideEmotionState() const {
    return int(m_pieces->seat.RoleInEmote());
}

bool CharRnd::IsRideComing() const {
    return m_pieces->accessories.IsComing(ACCESSORY_TYPE::RIDING) ||
           m_pieces->accessories.IsComing(ACCESSORY_TYPE::DUALRIDING);
}

bool CharRnd::IsOnRide() const {
    // PlayerInfo is asked only if there is no ride body, and while it has no instance the answer
    // is false.
    return GetRideBody() || (PlayerInfo::Inst() && PlayerInfo::Inst()->m_isDualRide());
}

Routine CharRnd::ReFlashOnRodeObject() {
    // The scene is checked once, before the wait. In the waiting room the avatar sits down again a
    // frame later; elsewhere the routine ends at once.
    if (SceneManager::NowScene() != SCENE::WAITINGROOM) co_return;
    co_await NextFrame();
    m_pieces->seat.SitAgain();
}

Routine CharRnd::ReFlashDualRideEmotion(int emotionID, std::vector<uint32_t> ids) {
    // The emote begins before the wait, so whoever awaits this routine goes on a frame after the
    // beginning.
    m_pieces->seat.BeginEmote(emotionID, ids);
    co_await NextFrame();
}

std::array<uint32_t, 6> CharRnd::GetMultiRideUser() const {
    // Master first, slave second, then the third to the sixth. All six IDs are returned as they
    // stand, so an index keeps its meaning even when others are unused.
    return {DualrideMasterUID, DualrideSlaveUID, Multiride3rdUID, Multiride4rdUID, Multiride5rdUID, Multiride6rdUID};
}

// ---- What is over its head

void CharRnd::NameTag(CharInfo& info) {
    m_pieces->overhead.ShowNameTag(info);
}
void CharRnd::RemoveNameTag() {
    m_pieces->overhead.Destroy();
}
void CharRnd::SetNameTag_Height() {
    m_pieces->overhead.PlaceNameTag();
}
void CharRnd::BipObjCheck_Ride(bool isRide) {
    // Overhead keeps the choice, so it also holds for later calls of SetNameTag_Height.
    m_pieces->overhead.CountRide(isRide);
}
void CharRnd::SpeechBalloon() {
    m_pieces->overhead.SetUpBalloon();
}
void CharRnd::EventBalloon(int id) {
    // Unlike SpeechBalloon, this does not ask whether the avatar shows tags. The style waits if
    // there is no balloon yet.
    m_pieces->overhead.SetUpBalloon(id);
}
void CharRnd::RemoveSpeechBalloon() {
    m_pieces->overhead.RemoveBalloon();
}
void CharRnd::ResetSppechBalloonDepth() {
    // Moves nothing by itself; the depth is read when a balloon is next dressed.
    m_pieces->overhead.balloonDepth = 0;
}
Ref<SpeechBalloon> CharRnd::GetBalloon() const {
    return m_pieces->overhead.Balloon();
}
bool CharRnd::IsLoadBalloon() const {
    return GetBalloon() && GetBalloon()->IsLoadBaloon();
}
void CharRnd::SetDelivery(bool isOn) {
    // Sets the flag alone: the motion lists read empty at once, and the tag rises at its next
    // placing. Delivery also creates or discards the box and places the tag.
    m_pieces->overhead.isDelivery = isOn;
}
void CharRnd::Delivery(bool isOn) {
    m_pieces->overhead.CarryBox(isOn);
}

void CharRnd::SetNameTag_DualRideHeight(bool isTogether, float MasterHeight) {
    // MasterHeight is used once and not stored, so the next SetNameTag_Height goes back to this
    // avatar's own heights. A carried box is added to it too: 1.2 becomes 1.5.
    isTogether ? m_pieces->overhead.PlaceNameTagAt(MasterHeight) : SetNameTag_Height();
}

void CharRnd::PlayBalloon(const std::string& ment, ChatType type, const std::string& emotionName) {
    // Without a balloon the words are dropped, not kept for later.
    if (GetBalloon()) GetBalloon()->Play(ment, type, emotionName);
}

void CharRnd::StopBalloon() {
    if (GetBalloon()) GetBalloon()->Hide();
}
