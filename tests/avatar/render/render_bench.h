/*
 * Gives render tests an avatar on the bench and the means to read back what it looks like in the
 * scene. Dressed makes one in its usual look, Arrive waits after a later change, and the static
 * helpers then examine objects, bones and materials.
 */
#pragma once
#include <gmock/gmock.h>
#include <gtest/gtest.h>

#include "assets/bundle_data_manager.h"
#include "avatar/render/char_rnd.h"
#include "core/rules/custom_function_looks.h"
#include "data/catalogue/item_table.h"
#include "data/inventory/item_manager.h"
#include "platform/stage/skinned_renderer.h"
#include "support/avatar_bench.h"

class RenderBench : public testing::Test, public AvatarBench {
protected:
    static constexpr int HAT = 2001, GLASSES = 2004, WINGS = 2010, SPARKS = 2028, CLOUD = 2029, SCOOTER = 2032,
                         TANDEM = 2033, TAN = 2034, CARPET = 2045, LANTERN = 2048, KITTEN = 7002;

    static AccessoryInfo* Acc(int id) { return ItemManager::Item()->GetAccItem(id); }
    static size_t Bundles() { return BundleDataManager::Inst()->BundleCount(); }

    // Without motions, so that only the renderer loads anything.
    CharRnd& Dressed(FIGURE figure = FIGURE::M1) {
        CharInfo& info = Scene::Create("Dummy").Add<CharInfo>();
        info.SetEquip(UsualLook(figure), false, false);
        Settle();
        return *info.GetCharRnd();
    }
    // Steps until the renderer has nothing left to load, then five times more, so that a test
    // doesn't look at the very step in which loading ended.
    void Arrive(const CharRnd& avatar) {
        bench.StepUntil([&] { return !avatar.NowLoading(); });
        bench.Step(5);
    }

    // Every object at and below this one by its path, sorted.
    static std::vector<std::string> Tree(const SceneObject& root, const std::string& above = "") {
        // The root goes in as the path above it, empty by default, so its own name stays out and
        // the trees of differently named roots can be equal.
        std::vector<std::string> paths{above};
        for (Ref<SceneObject> child : root.Children())
            std::ranges::copy(Tree(*child, above + "/" + child->Name()), std::back_inserter(paths));
        std::ranges::sort(paths);
        return paths;
    }
    // False for a missing model and for a bone that is null or outside the body. A model without
    // skinned meshes passes, as no bone speaks against it.
    static bool MovesWith(Ref<SceneObject> model, Ref<SceneObject> body) {
        auto isOnBody = [&](Ref<SceneObject> bone) { return bone && bone->IsChildOf(*body); };
        return model && std::ranges::all_of(model->GetAllInChildren<SkinnedRenderer>(true),
                                            [&](auto mesh) { return std::ranges::all_of(mesh->Bones(), isOnBody); });
    }
    // Returns the first match itself and not a copy, so a change to it shows on the renderer. The
    // part of the name is case sensitive, and the model must not be null.
    static Material& MaterialOf(Ref<SceneObject> model, std::string_view partOfName) {
        for (Ref<Renderer> renderer : model->GetAllInChildren<Renderer>(true))
            for (const auto& material : renderer->SharedMaterials())
                if (material->Name().find(partOfName) != std::string::npos) return *material;
        throw Error(fmt::format("{} has no material {}", model->Name(), partOfName));
    }
};
