/*
 * Loads, attaches, moves and removes the models of an avatar's accessories, with one slot for each
 * type. Add records the item as the slot's wish, files its motions and starts the load, which ends
 * in Wear or GiveUp. Wear takes the old model off and lets Attach choose between rare, fixed,
 * ride, effect and boned. The wish is what the slot should hold, the worn item what it holds now:
 * TakeOff drops the models but keeps the wishes, and PutOnAgain loads from them. A ride also
 * changes the place of boneless and fixed ones.
 */
#include "avatar/render/outfit/accessories.h"

#include "app/scene_manager.h"
#include "avatar/model/char_info.h"
#include "avatar/model/ride_slot.h"
#include "avatar/render/avatar_pieces.h"
#include "avatar/render/body/bone_binding.h"
#include "avatar/render/body/shown_in.h"
#include "avatar/render/controllers/mesh_animation_controller.h"
#include "avatar/render/controllers/premium_accessory_controller.h"
#include "avatar/render/effects/followers.h"
#include "avatar/render/materials/material_pass.h"
#include "core/rules/custom_function_looks.h"
#include "core/tables/table_manager.h"
#include "core/widgets/particle_manager.h"
#include "data/catalogue/item_records.h"
#include "events/event_hub.h"
#include "platform/scene/log.h"
#include "platform/stage/mesh_renderer.h"
#include "social/pets/room/pet_animation_controller.h"

namespace {

const AccessoryInfo& AsAccessory(const EquipInfo* item) {
    return static_cast<const AccessoryInfo&>(*item);
}

bool IsFixed(const AccessoryInfo& item) {
    // RARE_2 is bound with its own bones, so even with IsFixedPos set the angle and scale updates
    // pass it over.
    return item.IsFixedPos && item.Type != ACCESSORY_TYPE::RARE_2;
}

bool IsIndependent(const AccessoryInfo& item) {
    return item.IsFixedPos || item.Type == ACCESSORY_TYPE::RARE_2 || IsRideSlot(item.Type);
}

glm::vec3 FixedOffset(const AccessoryInfo& item) {
    return {item.FixedPosx, item.FixedPosy, item.FixedPosz};
}

}  // namespace

// ---- Putting on and taking off

bool Accessories::HasModel(const AccessoryInfo& item) const {
    using enum ACCESSORY_TYPE;
    // An event item counts only when the table has a row for the avatar's gender and figure;
    // without avatar info there is no model.
    if (item.Type == EVENT)
        return Info() && TableManager::GetScaleEventTable(item.ID, Info()->m_Gender, Info()->m_Figure);
    return item.Type != BALLOON && item.Type != BROOCH && item.Type != Table && item.Type != TeamTable;
}

void Accessories::SetSkin(float blend) {
    if (Info()) Info()->SkinBlendValue = blend;
    EventHub::RefreshSkin();
}

void Accessories::Add(const AccessoryInfo& item) {
    ACCESSORY_TYPE type = item.Type;
    if (type == ACCESSORY_TYPE::SKIN) return SetSkin(item.SkinBlendValue);
    if (!HasModel(item)) return;
    ModelSlot& slot = m_slots[type];
    // The wish alone isn't enough: after TakeOff it is still set while nothing is worn or coming,
    // and then the load must start.
    if (slot.wish == &item && (slot.Coming() || slot.WornItem() == &item)) return;
    // The two ride slots exclude each other, so the other one is emptied first.
    if (IsRideSlot(type)) Remove(type == ACCESSORY_TYPE::RIDING ? ACCESSORY_TYPE::DUALRIDING : ACCESSORY_TYPE::RIDING);

    m_avatar.motions.Remove(std::exchange(slot.wish, &item));
    m_avatar.motions.FileAccessory(item);
    slot.Cancel();
    // Without a body only the wish is kept, for PutOnAgain. An item still worn needs no load
    // either, as when the choice goes from A to B and back before B arrives.
    if (slot.WornItem() == &item || !Body()) return;
    if (slot.Worn() && slot.WornItem()->m_assetName == item.m_assetName)
        return m_avatar.fitter.Redye(*slot.Worn(), item, IsIndependent(item));

    ModelSlot::Order order = ModelSlot::Order::Of(item);
    if (Ref<ParticleManager> particles = ParticleManager::Inst())
        order.particle = particles->GetParticleInfo(item.AddParticle_ParticleName.str());
    slot.Load(order, {this, [this, type] { Wear(type); }}, {this, [this, type] { GiveUp(type); }});
}

// Its motions would look odd without it.
void Accessories::GiveUp(ACCESSORY_TYPE type) {
    ModelSlot& slot = m_slots[type];
    m_avatar.motions.Remove(std::exchange(slot.wish, nullptr));
    // With the wish now empty, Add passes its first check, files the worn item's motions again,
    // cancels the load and stops before a new one, since that item is still worn.
    if (slot.Worn()) Add(AsAccessory(slot.WornItem()));
}

void Accessories::Wear(ACCESSORY_TYPE type) {
    ModelSlot& slot = m_slots[type];
    if (!Body()) return slot.Cancel();
    // The old model stays on until this moment, so nothing is missing while the new one loads.
    TakeOff(slot);
    HeldModel& held = slot.Wear();
    const AccessoryInfo& item = AsAccessory(held.item);
    m_avatar.overhead.balloonDepth = std::max(m_avatar.overhead.balloonDepth, item.BalloonDepth);
    Attach(*held.object, item);
    held.object->SetLayerDeep(Root().Layer());
    m_avatar.fitter.AddParticle(held);
    if (item.Premium != 0) {
        m_premium = held.object;
        SetPremiumAccessoryHeight();
    }
    if (IsRideSlot(type)) PlaceBoneless(true);
    if (Ref<PetAnimationController> pet = held.object->Get<PetAnimationController>()) pet->AccLoadComplate(Root());
    EventHub::EndLoadingObject();
}

void Accessories::Remove(ACCESSORY_TYPE type) {
    if (type == ACCESSORY_TYPE::SKIN) SetSkin(0);
    if (auto found = m_slots.find(type); found != m_slots.end()) {
        ModelSlot& slot = found->second;
        m_avatar.motions.Remove(std::exchange(slot.wish, nullptr));
        slot.Cancel();
        TakeOff(slot);
    }
    m_avatar.overhead.PlaceNameTag();
}

void Accessories::TakeOff(ModelSlot& slot) {
    if (!slot.Worn()) return;
    // The type is read while the slot is still worn; afterwards it may have no item. The ride also
    // lets go before its model is taken off.
    bool isRide = IsRideSlot(AsAccessory(slot.WornItem()).Type);
    if (isRide) m_avatar.ride.Detach();
    m_avatar.fitter.TakeOff(slot);
    if (isRide) PlaceBoneless(false);
}

void Accessories::CancelLoads() {
    for (auto& [type, slot] : m_slots) slot.Cancel();
}

void Accessories::TakeOff() {
    CancelLoads();
    for (auto& [type, slot] : m_slots) TakeOff(slot);
}

void Accessories::PutOnAgain() {
    // Emptying the wish first leads Add past its early return, so motions are filed again even for
    // an item still worn.
    for (auto& [type, slot] : m_slots)
        if (const EquipInfo* item = std::exchange(slot.wish, nullptr)) Add(AsAccessory(item));
}

void Accessories::RemoveAll() {
    TakeOff();
    for (auto& [type, slot] : m_slots) m_avatar.motions.Remove(std::exchange(slot.wish, nullptr));
    if (Info()) Info()->SkinBlendValue = 0;
    m_avatar.materials.RefreshSkin();
}

// ---- The ways in which they are worn

void Accessories::Attach(SceneObject& model, const AccessoryInfo& item) {
    // Comes first because a RARE_2 item may have IsFixedPos too. It returns early and so keeps the
    // scale that fitting leaves it.
    if (item.Type == ACCESSORY_TYPE::RARE_2) return AttachRare(model, item);
    // Taken before attaching and written at the end, so what attaching does to the model's own
    // local scale doesn't last.
    glm::vec3 scale = model.LocalScale();
    if (item.IsFixedPos) {
        AttachFixed(model, item);
        if (item.IsFixedScale) scale = glm::vec3(item.FixedScale);
    } else if (IsRideSlot(item.Type)) {
        m_avatar.ride.Attach(model, item, scale);
    } else if (item.Type == ACCESSORY_TYPE::EFFECT) {
        AttachEffect(model);
    } else {
        AttachBoned(model, item);
    }
    model.SetLocalScale(scale);
}

void Accessories::AttachRare(SceneObject& model, const AccessoryInfo& item) {
    model.SetPosition(Body()->Position());
    m_avatar.fitter.FitIndependent(model, item, false);
    BoneBinding::Bind(model, *Body(), {.keepsOwnBones = true});
    if (SceneManager::NowScene() == SCENE::SHOP) m_avatar.controllers.PlaySingle();
    m_avatar.ride.MakeRoomForCamera(item);
}

void Accessories::AttachFixed(SceneObject& model, const AccessoryInfo& item) {
    m_avatar.fitter.FitIndependent(model, item, false);
    glm::vec3 offset = FixedOffset(item);
    // Without a bone the item follows the pelvis in game; elsewhere it gets no follower and keeps
    // a fixed local place.
    if (item.BoneFile.empty()) {
        if (SceneManager::IsIngame())
            model.Add<FixedItem_Ingame>().Set(offset, m_avatar.body.FindBone("Bip01 Pelvis"), Root());
    } else if (Ref<SceneObject> bone = m_avatar.body.FindBone(item.BoneFile)) {
        // The offset is meant for scale 1: at a root scale of 1.2, a height of 0.5 becomes 0.6.
        offset *= Root().LocalScale().x;
        model.Add<FixedItem_Taget>().Set(offset, bone, true, item.BoneFile, m_avatar.body.Figure());
        if (IsRideSlot(item.Type))
            m_avatar.heights.ofRide = item.NametagHeight;
        else
            m_avatar.heights.Add(model.Name(), item.NametagHeight);
        m_avatar.overhead.PlaceNameTag();
    } else {
        Log::Info("BoneFile과 매칭이되는 바이패드가 없습니다.");
    }
    ChangeFixedItemAngle();
}

// Beside the avatar and not under it, so that it neither turns nor jumps along.
void Accessories::AttachEffect(SceneObject& model) {
    model.SetParent(Root().Parent());
    model.Add<EffectItem_Pos>().SetChar(Root());
    m_avatar.materials.Run(MaterialPass::ForEffect(), model);
}

void Accessories::AttachBoned(SceneObject& model, const AccessoryInfo& item) {
    // Asked while the model is as it was loaded, before FitBoned works on it.
    bool isBoneless = !model.FindChild(BoneBinding::ROOT_BONE) && FirstShownIn<MeshAnimationController>(model);
    ModelFitter::Fit fit = ModelFitter::Fit::Of(item);
    fit.isPet = item.Type == ACCESSORY_TYPE::PET;
    fit.role = {MotionLists::OrderOf(item), item.Premium != 0};
    m_avatar.fitter.FitBoned(model, fit);
    if (isBoneless) {
        m_boneless = model;
        m_bonelessOffset = item.AddPosition();
        // If a ride is already there, the model moves aside at once; a ride that comes later does
        // this through Wear.
        PlaceBoneless(bool(m_avatar.ride.Object()));
        BoneBinding::GatherChildren(model, *m_avatar.body.RootBone());
    }
    if (!FirstShownIn<PremiumAccessoryController>(model)) return;
    // The body's own motions move these.
    for (Ref<MeshRenderer> mesh : ShownIn<MeshRenderer>(model)) {
        if (&mesh->Object() == &model) continue;
        // These meshes no longer hang below the model, so the container keeps a note of them.
        model.GetOrAdd<NewBoneContainer>().Add(mesh->Object());
        mesh->Object().SetParent(Body());
    }
}

void Accessories::PlaceBoneless(bool isRiding) {
    if (m_boneless)
        m_boneless->SetLocalPlace(isRiding ? m_bonelessOffset : glm::vec3(0), glm::quat(1, 0, 0, 0), glm::vec3(1));
}

void Accessories::SetPremiumAccessoryHeight() {
    if (!m_premium) return;
    glm::vec3 place = m_premium->LocalPosition();
    m_premium->SetLocalEuler(glm::vec3(0));
    // With shoes 0.1 high, y becomes -0.1, while x and z stay. The height is set, not added, so
    // repeated calls give the same place.
    m_premium->SetLocalPosition({place.x, -m_avatar.body.ShoesHeight(), place.z});
}

void Accessories::ChangeFixedItemAngle() {
    // A start angle of 90 gives a turn of -90. It is applied to the raw offset as well, so both
    // the item's direction and its place are turned back, and repeated calls don't add up.
    glm::quat back = FromEuler({0, -m_avatar.ride.StartAngle(), 0});
    for (auto& [type, slot] : m_slots) {
        if (!slot.Object() || !IsFixed(AsAccessory(slot.WornItem()))) continue;
        slot.Object()->SetLocalRotation(back);
        slot.Object()->SetLocalPosition(back * FixedOffset(AsAccessory(slot.WornItem())));
    }
}

void Accessories::ChangeScale(float scale) {
    for (auto& [type, slot] : m_slots) {
        if (!slot.Object() || !IsFixed(AsAccessory(slot.WornItem()))) continue;
        // Only items that follow a bone have this component. The scale is applied to the raw
        // offset, so 1.2 after 1.5 gives 1.2 and not 1.8.
        if (Ref<FixedItem_Taget> follower = slot.Object()->Get<FixedItem_Taget>())
            follower->Set(FixedOffset(AsAccessory(slot.WornItem())) * scale);
    }
}

// ---- What is worn

Ref<SceneObject> Accessories::Object(ACCESSORY_TYPE type) const {
    auto found = m_slots.find(type);
    return found == m_slots.end() ? nullptr : found->second.Object();
}

std::vector<const HeldModel*> Accessories::Coming() const {
    std::vector<const HeldModel*> coming;
    for (const auto& [type, slot] : m_slots)
        if (slot.IsLoading()) coming.push_back(slot.Coming());
    return coming;
}

bool Accessories::IsComing(ACCESSORY_TYPE type) const {
    auto found = m_slots.find(type);
    return found != m_slots.end() && found->second.Coming();
}

bool Accessories::IsLoading() const {
    return std::ranges::any_of(m_slots, [](const auto& entry) { return entry.second.IsLoading(); });
}

void Accessories::Show(ACCESSORY_TYPE type, bool isShown) {
    // Reaches only the model worn now, not one still loading.
    if (Ref<SceneObject> model = Object(type)) model->SetActive(isShown);
}

void Accessories::ShowAll(bool isShown) {
    for (auto& [type, slot] : m_slots) slot.SetActive(isShown);
}
