#include "avatar/render/outfit/disguises.h"

#include "avatar/render/avatar_pieces.h"
#include "avatar/render/body/bone_binding.h"
#include "avatar/render/materials/material_pass.h"
#include "core/rules/helper.h"
#include "data/catalogue/item_records.h"
#include "platform/scene/scene_object.h"

void Disguises::LoadSet(const SetInfo& item) {
    // The wish is noted even without a body, so that PutOnAgain can load the set once there is
    // one.
    m_set.wish = &item;
    if (Body()) m_set.Load(ModelSlot::Order::Of(item), {this, &Disguises::WearSet});
}

void Disguises::WearSet() {
    // The body may have gone while the model was loading, and FitBoned needs one.
    if (!Body()) return m_set.Cancel();
    // Heights are filed under the model's name, so the old set's entry has to go before Wear
    // changes what the slot holds.
    m_avatar.fitter.TakeOff(m_set);
    HeldModel& set = m_set.Wear();
    ModelFitter::Fit fit = ModelFitter::Fit::Of(*set.item);
    fit.hasShoes = Helper::IsContainSetParts(PARTS_TYPE::PART_SHOES, static_cast<const SetInfo&>(*set.item).Type);
    m_avatar.fitter.FitBoned(*set.object, fit);
    m_avatar.fitter.AddParticle(set);
    m_set.SetActive(false);
}

// Without the set the avatar would be gone altogether.
void Disguises::ShowSet(bool isShown) {
    ShowClothesAndFace(!isShown || !m_set.Object());
    m_set.SetActive(isShown);
}

void Disguises::LoadObject(AssetUse::Address address, bool isScrambled) {
    m_object.Load({address, isScrambled ? AssetUse::Source::Scrambled : AssetUse::Source::Plain},
                  {this, &Disguises::PlaceObject});
}

void Disguises::PlaceObject() {
    SceneObject& model = *m_object.Wear().object;
    MaterialPass::ShadersOnly().Run(model);
    BoneBinding::PlaceOn(model, Root());
    model.SetActive(false);
}

void Disguises::ShowObject(bool isShown, bool replacesAvatar) {
    // Hiding needs the same replacesAvatar as showing did, or the clothes, face and accessories
    // stay switched off.
    if (replacesAvatar) {
        ShowClothesAndFace(!isShown);
        m_avatar.accessories.ShowAll(!isShown);
    }
    m_object.SetActive(isShown);
}

void Disguises::HideEverything() {
    ShowClothesAndFace(false);
    m_avatar.accessories.ShowAll(false);
    m_set.SetActive(false);
    m_object.SetActive(false);
}

void Disguises::ShowClothesAndFace(bool isShown) {
    for (Ref<SceneObject> model : m_avatar.clothes.Objects()) model->SetActive(isShown);
    if (Ref<SceneObject> face = m_avatar.face.Object()) face->SetActive(isShown);
}

void Disguises::TakeOff() {
    // Without the cancel, a load under way could still end in WearSet and dress the avatar again.
    m_set.Cancel();
    m_avatar.fitter.TakeOff(m_set);
}

void Disguises::PutOnAgain() {
    if (m_set.wish) LoadSet(static_cast<const SetInfo&>(*m_set.wish));
}

void Disguises::CancelLoads() {
    m_set.Cancel();
    m_object.Cancel();
}

void Disguises::Clear() {
    // TakeOff keeps the wish, so a later PutOnAgain would bring the set back without this line.
    m_set.wish = nullptr;
    TakeOff();
    m_object.Clear();
}
