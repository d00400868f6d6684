/*
 * Loads the props of a motion, places them as they arrive, and can load others ahead just to have
 * them in memory. Load clears the shown props and makes one entry per address; the slot's callback
 * then hands the entry to Place, which either seats the avatar on the prop or hangs the prop on a
 * bone. The callbacks hold references to entries, so both lists are deques, where appending at the
 * end leaves the earlier elements in place. Props held elsewhere come in through Hang,
 * HangCoupleProp and SitOnCoupleProp.
 */
#include "avatar/render/props/motion_props.h"

#include "app/scene_manager.h"
#include "assets/address_records.h"
#include "avatar/animation/couples/couple_on_link.h"
#include "avatar/model/char_info.h"
#include "avatar/render/avatar_pieces.h"
#include "avatar/render/body/bone_binding.h"
#include "avatar/render/char_rnd.h"
#include "platform/scene/log.h"
#include "platform/scene/scene.h"
#include "platform/stage/skinned_renderer.h"
#include "room/emotes/emotion_object_controller.h"

static ModelSlot::Order OrderOfProp(AssetUse::Address address, bool isScrambled) {
    return {std::move(address), isScrambled ? AssetUse::Source::Scrambled : AssetUse::Source::Plain};
}

// ---- Loading

void MotionProps::Load(const Addresses& props, const std::vector<std::string>& bones, int look, bool isScrambled,
                       const std::string& link) {
    // What was fetched ahead stays, so that the new props can profit from it.
    RemoveShown();
    for (size_t i = 0; i < props.size(); ++i) {
        Prop& prop = m_props.emplace_back();
        prop.address = props[i];
        prop.look = look;
        // The bones may be fewer than the props: with three props and two bones, the third keeps
        // an empty name.
        if (i < bones.size()) prop.bone = bones[i];
        if (i == 0) prop.link = link;
        // A prop without an address loads nothing but keeps its entry, so that the count compared
        // in AreThese still agrees.
        if (props[i]) prop.slot.Load(OrderOfProp(props[i], isScrambled), {this, [this, &prop] { Place(prop); }});
    }
}

void MotionProps::FetchAhead(const Addresses& props, bool isScrambled) {
    for (const AssetUse::Address& address : props) {
        if (!address) continue;
        ModelSlot& slot = m_fetched.emplace_back();
        // The model itself isn't wanted and is discarded on arrival; the slot stays in m_fetched
        // until Remove.
        slot.Load(OrderOfProp(address, isScrambled), {this, [&slot] { Discard(slot.Wear().object); }});
    }
}

void MotionProps::Remove() {
    RemoveShown();
    m_fetched.clear();
}

void MotionProps::RemoveShown() {
    // The links are undone while the models are still there, since clearing the entries lets them
    // go.
    for (Ref<SceneObject> model : Objects())
        if (Ref<CoupleOnLink> link = model->Get<CoupleOnLink>()) link->UnlinkAll();
    m_props.clear();
}

bool MotionProps::AreThese(const Addresses& props) const {
    // Order doesn't count and an empty address passes: wanted {bench, none} agrees with held
    // {none, bench}, as both have two entries.
    auto isHeld = [this](const AssetUse::Address& wanted) {
        return !wanted || std::ranges::any_of(m_props, [&](const Prop& prop) {
            return prop.address && prop.address->AssetName == wanted->AssetName;
        });
    };
    return props.size() == m_props.size() && std::ranges::all_of(props, isHeld);
}

std::vector<Ref<SceneObject>> MotionProps::Objects() const {
    std::vector<Ref<SceneObject>> objects;
    for (const Prop& prop : m_props)
        if (prop.slot.Object()) objects.push_back(prop.slot.Object());
    return objects;
}

int MotionProps::LoadingCount() const {
    return int(std::ranges::count_if(m_props, &ModelSlot::IsLoading, &Prop::slot) +
               std::ranges::count_if(m_fetched, &ModelSlot::IsLoading));
}

// ---- Placing

void MotionProps::Place(Prop& prop) {
    // The body may have gone during the load, and both ways of placing need it.
    if (!Body()) return prop.slot.Cancel();
    SceneObject& model = *prop.slot.Wear().object;
    m_avatar.materials.Refresh(model);
    if (!prop.link.empty()) {
        SitOn(model, prop.link);
    } else {
        if (Ref<EmotionObjectController> looks = model.Get<EmotionObjectController>()) {
            // The look is chosen before the effect plays, so that the effect starts with the right
            // one.
            looks->SetType(prop.look);
            looks->EffectPlay();
        }
        Hang(model, prop.bone);
        // Hang doesn't bind a prop that means no bone, so such a prop still needs its own
        // skeleton.
        if (!BoneBinding::MeansNoBone(prop.bone)) BoneBinding::DropOwnSkeleton(model);
    }
    if (SceneManager::NowScene() == SCENE::WAITINGROOM) m_avatar.controllers.RegisterMesh(model, false);
}

void MotionProps::SitOn(SceneObject& model, const std::string& link) {
    // Gathered before the new link is added; otherwise the loop would find the new one too and
    // could discard the very model being placed.
    std::vector<Ref<CoupleOnLink>> earlier = Scene::FindAll<CoupleOnLink>();
    CoupleOnLink& couple = model.Add<CoupleOnLink>();
    for (Ref<CoupleOnLink> other : earlier) {
        if (!Info() || !other->IsUID(Info()->m_UID())) continue;
        // The new prop takes over the uid, and the earlier one is unlinked before its model is
        // discarded.
        couple.WaitroomUid = other->WaitroomUid;
        other->UnlinkAll();
        Discard(other->Object());
    }
    Ref<SceneObject> seat = Skeleton::FindBone(model, link);
    if (!seat) return Log::Error("NotFind Onlink");
    constexpr float TOWARDS_CAMERA = 172;
    model.SetLocalEuler({0, TOWARDS_CAMERA, 0});
    // The prop stands at height zero under the avatar: a body at (3, 1.2, 5) puts it at (3, 0, 5).
    // This has to come before the body moves onto the seat, while its position is still the
    // avatar's own.
    model.SetPosition(Body()->Position() * glm::vec3(1, 0, 1));
    couple.Init(m_avatar.rnd, Body(), model);
    BoneBinding::PlaceOn(*Body(), *seat);
}

void MotionProps::Hang(SceneObject& model, const std::string& bone) {
    if (!Body()) return;
    Ref<SceneObject> parent = m_avatar.body.FindBone(bone);
    // A bone that lies inside the model can't be its parent, as the model would then hang on
    // itself; the root serves instead.
    BoneBinding::PlaceOn(model, parent && !parent->IsChildOf(model) ? *parent : Root());
    model.SetLayerDeep(Body()->Layer());
    // A prop without a skeleton is simply carried by its parent, so there is nothing to bind.
    if (!model.FindChild(BoneBinding::ROOT_BONE) || BoneBinding::MeansNoBone(bone)) return;
    BoneBinding::Bind(model, *Body(), {.movesPlainMeshes = true});
    BoneBinding::GatherChildren(model, *m_avatar.body.RootBone());
}

void MotionProps::HangCoupleProp(SceneObject& model, const std::string& bone) {
    m_avatar.materials.Refresh(model);
    // Here an empty name means the body itself, whereas a named bone that isn't found leaves the
    // prop where it is.
    bool isOnBody = bone.empty() || BoneBinding::MeansNoBone(bone);
    Ref<SceneObject> parent = isOnBody ? Body() : m_avatar.body.FindBone(bone);
    if (!parent) return;
    BoneBinding::PlaceOn(model, *parent);
    // A prop with a skeleton but no bone name is hung once more, this time to be bound to the
    // body's bones.
    if (bone.empty() && model.FindChild(BoneBinding::ROOT_BONE)) Hang(model, bone);
}

void MotionProps::SitOnCoupleProp(SceneObject& model, const std::string& link) {
    m_avatar.materials.Refresh(model);
    Ref<SceneObject> seat = Skeleton::FindBone(model, link);
    // A seat that already lies under the body can't carry it.
    if (seat && Body() && !seat->IsChildOf(*Body())) BoneBinding::PlaceOn(*Body(), *seat);
}
