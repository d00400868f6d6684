/*
 * Small components that change scene objects at their start or after a delay. The two appearing
 * ones share a pattern: Play hides the meshes, starts the particles and schedules a second method,
 * which shows the meshes and triggers the "Rare" animation. DestroyUtil waits in a routine, while
 * the others do their work once, at creation or start.
 */
#include "assets/object_effects.h"

#include "app/version.h"
#include "platform/scene/scene.h"
#include "platform/stage/animator.h"
#include "platform/stage/mesh_renderer.h"
#include "platform/stage/particle_system.h"
#include "platform/stage/skinned_renderer.h"
#include "platform/ui/label.h"
#include "platform/ui/sprite.h"

// Appear here and Apply below are also named as strings in CallLater, so a rename has to cover
// both places.
REFLECT(AppearObject, Component, FIELDS(MainAnimator, MeshObject, Meshobjects, Particle, AppearTime), METHODS(Appear))
REFLECT(AppearObject_AddObj, Component, FIELDS(mainAnimator, meshObject, meshObjects, Particle, delayTime),
        METHODS(Apply))
REFLECT(DestroyUtil, Component, FIELDS(targetParent, m_type, Delay))
REFLECT(CreatePremiumPrefab, Component, FIELDS(BaseModel, AddModel))
REFLECT(ChangeAtlas, Component, FIELDS(m_Source, m_Atras))
REFLECT(VersionLabel, Component)

constinit Event<void()> AppearObject::m_actionAppearEnd;

static void TakeParentsLayer(SceneObject& object) {
    if (object.Parent()) object.SetLayer(object.Parent()->Layer());
}

static void StartRareAnimation(const Ref<Animator>& animator) {
    if (!animator) return;
    animator->SetEnabled(true);
    animator->SetTrigger("Rare");
}

// Puts MeshObject before the listed ones and drops empty references, so callers may dereference
// each result.
std::vector<Ref<SceneObject>> AppearObject::Meshes() const {
    std::vector<Ref<SceneObject>> meshes = Meshobjects;
    meshes.insert(meshes.begin(), MeshObject);
    std::erase(meshes, nullptr);
    return meshes;
}

void AppearObject::Play() {
    if (MainAnimator) MainAnimator->SetEnabled(false);
    for (const Ref<SceneObject>& mesh : Meshes()) mesh->SetActive(false);
    if (Particle) Particle->Play();
    CallLater("Appear", AppearTime);
}

void AppearObject::Appear() {
    for (const Ref<SceneObject>& mesh : Meshes()) mesh->SetActive(true);
    // Listeners find the meshes active already. The layers are taken after them, so a mesh that a
    // listener hangs elsewhere gets the layer of its new parent.
    m_actionAppearEnd();
    for (const Ref<SceneObject>& mesh : Meshes()) TakeParentsLayer(*mesh);
    StartRareAnimation(MainAnimator);
}

void AppearObject_AddObj::Show(bool isShown) {
    std::vector<Ref<SkinnedRenderer>> renderers = meshObjects;
    renderers.insert(renderers.begin(), meshObject);
    for (const Ref<SkinnedRenderer>& renderer : renderers) {
        if (!renderer) continue;
        // Only the renderer is switched; the object stays active, unlike in AppearObject.
        renderer->SetEnabled(isShown);
        if (isShown) TakeParentsLayer(renderer->Object());
    }
}

void AppearObject_AddObj::Play() {
    if (mainAnimator) mainAnimator->SetEnabled(false);
    Show(false);
    if (Particle) Particle->Play();
    CallLater("Apply", delayTime);
}

void AppearObject_AddObj::Apply() {
    Show(true);
    StartRareAnimation(mainAnimator);
}

void DestroyUtil::SetRendered(bool isRendered) {
    if (auto skin = Object().Get<SkinnedRenderer>()) skin->SetEnabled(isRendered);
    if (auto mesh = Object().Get<MeshRenderer>()) mesh->SetEnabled(isRendered);
}

void DestroyUtil::OnStart() {
    // Only these two types force a state before the delay; the None_On and None_Off types leave
    // the renderers as they are until then.
    if (m_type == DestroyUtilType::Active_Render_Off_On) SetRendered(false);
    if (m_type == DestroyUtilType::Active_Render_On_Off) SetRendered(true);
    if (m_type != DestroyUtilType::None) Update();
}

Routine DestroyUtil::Update() {
    co_await Seconds(Delay);
    switch (m_type) {
        case DestroyUtilType::Destroy:
            Scene::Destroy(&Object());
            break;
        case DestroyUtilType::Active_Render_None_On:
        case DestroyUtilType::Active_Render_Off_On:
            SetRendered(true);
            break;
        case DestroyUtilType::Active_Render_None_Off:
        case DestroyUtilType::Active_Render_On_Off:
            SetRendered(false);
            break;
        case DestroyUtilType::Parent_Null:
            // The object moves below targetParent; without one it stays where it is.
            if (targetParent) Object().SetParent(targetParent.Get());
            break;
        default:
            break;
    }
}

void CreatePremiumPrefab::OnCreate() {
    // Everything is bound by bone names below "Bip01"; a base model without it gets no parts.
    Ref<SceneObject> skeleton = BaseModel ? BaseModel->FindChild("Bip01") : nullptr;
    if (!skeleton) return;
    for (const Ref<SceneObject>& model : AddModel)
        if (model)
            for (Ref<SkinnedRenderer> renderer : model->GetAllInChildren<SkinnedRenderer>(true))
                Bind(*model, *renderer, *skeleton);
}

// Moves the root bone first and the renderer's own object after it. The root bone finds its place
// in one of three ways: at the base bone that bears its parent's name, with the whole model if it
// is the model itself, or through its topmost ancestor inside the model. A root "Wing" below
// "Spine" thus ends up below the base skeleton's "Spine".
void CreatePremiumPrefab::Bind(SceneObject& model, SkinnedRenderer& renderer, SceneObject& skeleton) {
    SceneObject* root = renderer.RootBone().Get();
    // A root bone outside the model is left alone, and the climb below relies on this: going up
    // from inside the model must reach it.
    if (!root || !root->IsChildOf(model)) return;
    Ref<SceneObject> above = root->Parent();
    if (Ref<SceneObject> bone = above ? Skeleton::FindBone(skeleton, above->Name()) : nullptr) {
        root->SetParent(bone);
    } else if (root == &model) {
        model.SetParent(BaseModel.Get());
    } else {
        Ref<SceneObject> top = root;
        while (top->Parent() != &model) top = top->Parent();
        // If the base model has a counterpart, the renderer follows that one and the model's own
        // branch stays put.
        if (Ref<SceneObject> same = BaseModel->FindChild(top->Name()))
            renderer.SetRootBone(same);
        else
            top->SetParent(BaseModel.Get());
    }
    SceneObject& object = renderer.Object();
    // The parent is read only now, after the moves above; without a matching bone the object goes
    // directly below the base model.
    Ref<SceneObject> bone = object.Parent() ? Skeleton::FindBone(skeleton, object.Parent()->Name()) : nullptr;
    object.SetParent(bone ? bone : BaseModel.Get());
}

void ChangeAtlas::OnStart() {
    if (!m_Source) return;
    // Runs once, so sprites hung up later keep their atlas.
    for (Ref<Sprite> sprite : m_Source->GetAllInChildren<Sprite>()) sprite->SetAtlas(m_Atras);
}

void VersionLabel::OnStart() {
    if (auto label = Object().Get<Label>()) label->SetText(Version::m_Version);
}
