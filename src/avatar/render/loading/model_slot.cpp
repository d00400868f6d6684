/*
 * Keeps a worn model and a coming one apart, each owned with its bundles by a HeldModel. Load
 * fills the coming place, fetching the particle effect before the model if there is one, and Wear
 * moves it over, which ends the model worn before.
 */
#include "avatar/render/loading/model_slot.h"

#include "avatar/render/body/bone_binding.h"
#include "data/catalogue/item_records.h"
#include "platform/scene/scene.h"

void Discard(Ref<SceneObject> object) {
    if (!object) return;
    object->SetActive(false);
    object->SetName({});
    Scene::Destroy(object);
}

HeldModel::~HeldModel() {
    // The bones are reached through the object, so they go before it is discarded.
    if (object)
        if (Ref<NewBoneContainer> bones = object->Get<NewBoneContainer>()) bones->DestroyBones();
    Discard(object);
    Discard(particle);
}

ModelSlot::Order ModelSlot::Order::Of(const EquipInfo& item) {
    return {.address = item.ABInfo, .item = &item};
}

HeldModel& ModelSlot::Take(Ref<SceneObject> object, const EquipInfo* item) {
    m_coming = std::make_unique<HeldModel>();
    m_coming->object = object;
    m_coming->item = item;
    return *m_coming;
}

void ModelSlot::Load(Order order, Callback<void()> arrived, Callback<void()> failed) {
    Take(nullptr, order.item);
    if (!order.particle) return LoadModel(order, arrived, failed);
    // A particle effect that can't be had doesn't stop the model; it is worn without one.
    auto goOn = [=, this](Ref<SceneObject> particle) {
        m_coming->particle = particle;
        if (particle) particle->SetActive(false);
        LoadModel(order, arrived, failed);
    };
    m_coming->particleBundle.LoadModel(order.particle, AssetUse::Source::Plain, {this, goOn});
}

void ModelSlot::LoadModel(const Order& order, Callback<void()> arrived, Callback<void()> failed) {
    auto end = [=, this](Ref<SceneObject> object) {
        m_coming->object = object;
        if (object) return arrived();
        // The slot is emptied before failed runs, because failed may Take a substitute, as
        // AvatarFace does, and a later Cancel would drop it.
        Cancel();
        failed();
    };
    m_coming->bundle.LoadModel(order.address, order.source, {this, end});
}

HeldModel& ModelSlot::Wear() {
    // Something must be coming, or the return reads a null pointer. References to the held model
    // stay good, as only its owner changes.
    m_worn = std::move(m_coming);
    return *m_worn;
}

void ModelSlot::SetActive(bool isActive) const {
    if (Ref<SceneObject> object = Object()) object->SetActive(isActive);
}
