/*
 * Creates the skeleton for a figure, remembers its main bones and resting heights, and measures
 * the shoes worn on it. Load comes first: without a body, bone lookups give null and both lifts
 * give 0. MeasureShoes stores the shoes' height here, passes heights to ShoesHeightManager by slot
 * number, and then has the accessories adjusted.
 */
#include "avatar/render/body/avatar_body.h"

#include "app/scene_manager.h"
#include "avatar/render/avatar_pieces.h"
#include "avatar/render/body/angle_correction_by_target.h"
#include "avatar/render/body/bone_binding.h"
#include "avatar/render/body/shown_in.h"
#include "avatar/render/char_rnd.h"
#include "core/rules/custom_function_looks.h"
#include "platform/physics/collider.h"
#include "platform/scene/log.h"
#include "platform/stage/skinned_renderer.h"
#include "platform/template/templates.h"
#include "play/shoes_height_manager.h"

// Relies on the enum listing all the figures with a skeleton between M1 and F4.
static bool HasSkeleton(FIGURE figure) {
    return figure >= FIGURE::M1 && figure <= FIGURE::F4;
}

// These avatars stand in windows, where a ride must not turn the rare item that they wear.
static bool NeedsAngleCorrection(std::string_view avatar) {
    return avatar == "Slot_Char" || avatar == "Window_Char" || avatar == "Shop_Char" || avatar == "Info_Char";
}

void AvatarBody::Load(FIGURE figure) {
    // Set before the test, so Figure() is right even for a type without a skeleton.
    m_figure = figure;
    if (!HasSkeleton(figure)) return;
    // For F2 this gives "BIP/F2_BIP" in a game and "BIP/F2_BIP_Generic" elsewhere.
    std::string name = fmt::format("BIP/{}_BIP{}", EnumName(figure), SceneManager::IsIngame() ? "" : "_Generic");
    m_body = Templates::Create(name, &Root());
    if (!m_body) return;
    m_body->SetName("Body");
    BoneBinding::PlaceOn(*m_body, Root());
    m_body->SetLayerDeep(Root().Layer());
    // The first call notes the bones by name. Made here, before clothes are bound, it keeps their
    // bones out of the index.
    const SkeletonBones& bones = SkeletonBones::Of(*m_body);
    m_rootBone = bones.Find(BoneBinding::ROOT_BONE);
    m_head = bones.Find("Bip01 Head");
    // Read after PlaceOn, so that the avatar's standing place is the zero. Lift compares world
    // heights and so includes a rise of the whole avatar; RootBoneLift compares local ones.
    m_startY = m_body->Position().y;
    m_rootBoneStartY = m_rootBone->LocalPosition().y;
    if (NeedsAngleCorrection(Root().Name())) AddAngleCorrection();
    if (m_avatar.rnd.m_isCollder) AddCollider();
}

void AvatarBody::Destroy() {
    Discard(m_body);
    // The bones belong to the discarded body, so they must be forgotten together with it.
    m_body = m_rootBone = m_head = nullptr;
    m_angleCorrection = nullptr;
}

Ref<SceneObject> AvatarBody::FindBone(std::string_view name) const {
    if (!m_body) return nullptr;
    // The skeleton's own bone goes before a namesake on something that hangs on it.
    if (Ref<SceneObject> own = SkeletonBones::Of(*m_body).Find(name)) return own;
    return Skeleton::FindBone(*m_body, name);
}

float AvatarBody::RootBoneLift() const {
    return m_rootBone ? m_rootBone->LocalPosition().y - m_rootBoneStartY : 0;
}

float AvatarBody::Lift() const {
    return m_body ? m_body->Position().y - m_startY : 0;
}

void AvatarBody::AddCollider() {
    // An existing capsule is left alone, so repeated calls do no harm.
    if (!m_rootBone || m_rootBone->Get<CapsuleCollider>()) return;
    CapsuleCollider& capsule = m_rootBone->Add<CapsuleCollider>();
    capsule.SetHeight(CustomFunction::IsKid(m_figure) ? 1 : 2);
    capsule.SetRadius(0.3f);
    capsule.SetAxis(CapsuleAxis::Z_AXIS);
    m_rootBone->SetTag("Player");
}

void AvatarBody::AddAngleCorrection() {
    Ref<SceneObject> footsteps = FindBone("Bip01 Footsteps");
    if (!footsteps) return;
    m_angleCorrection = footsteps->GetOrAdd<AngleCorrectionByTarget>();
    m_angleCorrection->SetRnd(m_avatar.rnd);
}

// Above the model's origin. The shoes of a costume may be any of its meshes, but are always the lowest.
static std::optional<float> LowestPoint(const std::vector<Ref<SkinnedRenderer>>& meshes, const SceneObject& model) {
    std::optional<float> lowest;
    for (const auto& mesh : meshes) {
        // Meshes without a shape are passed over; if none has one, the result is empty rather than
        // 0.
        if (!mesh->Shape()) continue;
        for (glm::vec3 point : mesh->Shape()->Positions()) {
            float height = mesh->Object().ToWorld(point).y - model.Position().y;
            lowest = std::min(lowest.value_or(height), height);
        }
    }
    return lowest;
}

// These body types were made standing on their toes.
static float HeelOf(FIGURE figure) {
    if (figure == FIGURE::F2 || figure == FIGURE::M4) return 0.07f;
    return figure == FIGURE::F4 ? 0.02f : 0;
}

void AvatarBody::MeasureShoes(const SceneObject& model) {
    std::vector<Ref<SkinnedRenderer>> meshes = ShownIn<SkinnedRenderer>(model);
    if (meshes.empty()) return Log::Error("스킨드메쉬를 미포함한 신발류 : {}", model.Name());
    std::optional<float> lowest = LowestPoint(meshes, model);
    // The lower the soles reach below the origin, the higher the body stands: F2 with a lowest
    // point of -0.05 gives 0.07 + 0.05 = 0.12. Without any point only the heel counts.
    m_shoesHeight = HeelOf(m_figure) - lowest.value_or(0);

    Ref<SceneObject> foot = model.FindDeep("Bip01 L Foot");
    // From the foot bone down to the sole: a foot 0.1 above the origin and a lowest point of -0.05
    // give 0.15. Without the bone or a point it is 0.
    float depth = foot && lowest ? foot->Position().y - model.Position().y - *lowest : 0;
    int slot = m_avatar.rnd.m_slotNumber;
    // A foot below the sole gives a negative depth, which counts as 0, so the default height is
    // the least that is set.
    ShoesHeightManager::SetShoesHeight(slot, std::max(depth, 0.f) + ShoesHeightManager::GetDefaultShoesHeight());
    ShoesHeightManager::SetStartHeight(slot, depth > 0 ? *lowest : 0);
    // Comes last, when the new heights are in place.
    m_avatar.accessories.SetPremiumAccessoryHeight();
}
