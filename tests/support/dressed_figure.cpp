/*
 * Assembles a figure from separate models: the skeleton first, then five pieces that are bound to
 * its bones, and at last an animator with the clips of this style. The body must exist before
 * Wear, which hangs each piece under it.
 */
#include "support/dressed_figure.h"

#include "platform/scene/scene.h"
#include "platform/stage/model.h"
#include "platform/stage/skinned_renderer.h"

void DressedFigure::Wear(const Model& model) const {
    SceneObject& clothes = model.Create(body);
    clothes.SetLayerDeep(body->Layer());
    // Binding comes before the piece's own "Bip01" is destroyed, so that no renderer is left on
    // bones that are gone.
    for (Ref<SkinnedRenderer> renderer : clothes.GetAllInChildren<SkinnedRenderer>(true))
        renderer->BindTo(*body->FindChild("Bip01"));
    Scene::Destroy(clothes.FindChild("Bip01"));
}

DressedFigure DressedFigure::Create(const FigureStyle& style) {
    // Built once and shared by all figures, as the states depend on clip names alone; the clips of
    // a style go into an override of the figure's own. Doubled braces are single ones in the JSON.
    static const std::shared_ptr<const AnimatorController> controller = [] {
        std::string states;
        for (const char* clip : Figures::ClipNames())
            states += fmt::format(R"({}{{"name": "{}", "trigger": true}})", states.empty() ? "" : ", ", clip);
        return AnimatorController::FromJson(
            fmt::format(R"({{"blend": 0.2, "layers": [{{"name": "Base", "states": [{}]}}]}})", states), "figure");
    }();

    DressedFigure figure;
    figure.body = &Model::Load(Figures::Skeleton(style), "skeleton")->Create();
    figure.body->SetName("Body");
    for (Figures::PartKind kind : {Figures::PartKind::Hair, Figures::PartKind::Face, Figures::PartKind::Tunic,
                                   Figures::PartKind::Pants, Figures::PartKind::Shoes})
        figure.Wear(*Model::Load(Figures::Part(style, kind), "clothes"));
    figure.animator = &figure.body->Add<Animator>();
    auto clips = std::make_shared<AnimatorOverride>(controller);
    for (const char* name : Figures::ClipNames())
        clips->SetClip(name, Model::Load(Figures::Clip(style, name), name)->GetClip(name));
    figure.animator->SetController(clips);
    return figure;
}
