/*
 * Chooses a face model, from a bundle or built in, and swaps it in once its drawings are complete.
 * PutOn and PutOnBuiltIn both fill the slot's coming place and meet in Prepare, which starts the
 * drawings; their onComplete leads to Show, which wears the model and sets up its animation. The
 * slot's wish outlasts TakeOff, so that PutOnAgain can start over.
 */
#include "avatar/render/face/avatar_face.h"

#include "avatar/animation/faces/facial_ani.h"
#include "avatar/render/avatar_pieces.h"
#include "avatar/render/face/face_texture.h"
#include "avatar/render/layers.h"
#include "data/catalogue/item_table.h"
#include "data/inventory/item_manager.h"
#include "events/event_hub.h"
#include "platform/device/culture.h"
#include "platform/device/files.h"
#include "platform/scene/scene.h"
#include "platform/stage/model.h"

void AvatarFace::PutOn(const PartsInfo& item) {
    // Noted before the body is checked, so that PutOnAgain can serve it later. The slot keeps a
    // pointer, so the item must outlive the wish and the load.
    m_slot.wish = &item;
    if (!Body()) return;
    std::shared_ptr<ABInfo> model = ItemManager::Item()->GetFaceModel(Culture::ToLower(item.SharedMesh));
    if (!model) return PutOnBuiltIn(item);
    auto arrived = [this] {
        EventHub::EndLoadingObject();
        Prepare();
    };
    auto failed = [this, &item] {
        EventHub::EndLoadingObject();
        PutOnBuiltIn(item);
    };
    m_slot.Load({model, AssetUse::Source::Face, &item}, {this, arrived}, {this, failed});
}

static std::string BuiltInFace(const PartsInfo& item, FIGURE figure) {
    std::string named = "Face/" + item.SharedMesh;
    // The item's own model is used only if its file exists; otherwise the figure's default face
    // stands in.
    if (!item.SharedMesh.empty() && Files::Exists(Files::BuiltinPath(named + ".glb"))) return named;
    return figure == FIGURE::M1 ? "Face/MFace" : fmt::format("Face/{}Face", EnumName(figure));
}

void AvatarFace::PutOnBuiltIn(const PartsInfo& item) {
    m_slot.wish = &item;
    m_slot.Cancel();
    if (!Body()) return;
    m_slot.Take(LoadAsset<Model>(BuiltInFace(item, m_avatar.body.Figure()))->Create(), &item);
    Prepare();
}

void AvatarFace::Prepare() {
    SceneObject& model = *m_slot.Coming()->object;
    // The cast holds because this class fills the slot with PartsInfo only.
    const auto& item = static_cast<const PartsInfo&>(*m_slot.Coming()->item);
    model.SetLayerDeep(Layers::Index(GameLayers::HIDDEN));
    FaceTexture& drawings = model.Add<FaceTexture>();
    // A face that was given up lives until the frame's end, and its last drawing may still come.
    drawings.onComplete = {&m_slot.Coming()->bundle, [this] { Show(); }};
    // A set without drawings completes inside these calls, so onComplete has to be in place before
    // them. Animate tests the same fields in the same order, and the two must stay in step.
    if (!item.PremiumFacialAniType.empty())
        drawings.SetFacial(item.PremiumFixedFace);
    else if (!item.AniFilename.empty())
        drawings.SetFacial(item.AniFilename);
    else
        drawings.SetTexture(item.FileName);
}

void AvatarFace::Show() {
    if (!m_slot.Coming() || !Body()) return m_slot.Cancel();
    // The old face goes through the fitter while the slot still holds it as worn; Wear would
    // replace it.
    m_avatar.fitter.TakeOff(m_slot);
    HeldModel& face = m_slot.Wear();
    FaceTexture& drawings = *face.object->Get<FaceTexture>();
    // A later completion of these drawings must not run Show for a newer face that is still
    // coming.
    drawings.onComplete = nullptr;
    m_avatar.fitter.FitBoned(*face.object, {.isFace = true});
    Animate(static_cast<const PartsInfo&>(*face.item), drawings);
}

void AvatarFace::Animate(const PartsInfo& item, FaceTexture& drawings) {
    Ref<FacialAni> animation = Root().Get<FacialAni>();
    if (!animation) return;
    if (!item.PremiumFacialAniType.empty())
        animation->SetFaceTexture_Premium(item.Figure, drawings, item.PremiumFacialAniType);
    else if (!item.AniFilename.empty())
        animation->SetFaceTexture(item.Figure, drawings);
    else
        animation->SetFixedAni();
}

void AvatarFace::Remove() {
    m_slot.wish = nullptr;
    TakeOff();
}

void AvatarFace::TakeOff() {
    m_slot.Cancel();
    m_avatar.fitter.TakeOff(m_slot);
}

void AvatarFace::PutOnAgain() {
    // This goes by way of PutOn, so even a wish from PutOnBuiltIn tries the bundle model first.
    if (m_slot.wish) PutOn(static_cast<const PartsInfo&>(*m_slot.wish));
}
