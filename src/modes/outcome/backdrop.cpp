/*
 * Hides the name tags, puts the stage on the hidden layer and creates a backdrop with the atlas
 * and sprite name of the given picture.
 */
#include "modes/outcome/backdrop.h"

#include "avatar/render/layers.h"
#include "core/screens/ui_manager.h"
#include "core/stage/stage_loader.h"
#include "events/event_hub.h"
#include "platform/scene/scene_object.h"
#include "platform/template/templates.h"
#include "platform/ui/sprite.h"

// The returned object is the backdrop alone; the name tags and the stage's layer are changed apart
// from it.
Ref<SceneObject> HideStageBehind(const Sprite& picture) {
    EventHub::HideNameTag(true);
    StageLoader::Inst()->SetLayer(Layers::Index(GameLayers::HIDDEN));
    Ref<SceneObject> backdrop = Templates::Create("Prefab/UI Background", UIManager::Inst()->UIRoot());
    Ref<Sprite> shown = backdrop->FindChild("Sprite")->Get<Sprite>();
    shown->SetAtlas(picture.GetAtlas());
    shown->SetSpriteName(picture.SpriteName());
    return backdrop;
}
