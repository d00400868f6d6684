/*
 * Puts one avatar through quick runs of random looks while its assets arrive late, and checks that
 * only the last look remains. Appearance turns an avatar into sorted lines of text, so the much
 * changed avatar can be compared with a fresh one that was given just the last look. At the end
 * the first look returns, and bundles and scene roots must be back at their first counts.
 */
#include "support/random_looks.h"
#include "render_bench.h"

class ChangingLooks : public RenderBench, public testing::WithParamInterface<unsigned> {
protected:
    // All that tells one look from another: the objects, and what the materials show.
    static std::vector<std::string> Appearance(CharInfo& avatar) {
        std::vector<std::string> all = Tree(avatar.Object());
        CharRnd& rnd = *avatar.GetCharRnd();
        for (Ref<SkinnedRenderer> mesh : avatar.Object().GetAllInChildren<SkinnedRenderer>(true))
            for (const auto& material : mesh->SharedMaterials()) {
                // A material without a texture still gets its line. Of a face picture only two
                // characters after face_ are kept, so m1_face_03_smile counts as m1_face_03.
                std::string picture = material->MainTexture() ? material->MainTexture()->Name() : "";
                // Whichever expression it has now.
                if (size_t face = picture.find("face_"); face != picture.npos) picture.resize(face + 7);
                all.push_back(fmt::format("{} {} {} {}", mesh->Object().Parent()->Name(), material->Name(), picture,
                                          material->GetFloat("_Blend")));
                EXPECT_EQ(std::ranges::count(mesh->Bones(), nullptr), 0) << mesh->Object().Path();
            }
        if (Ref<SceneObject> effect = rnd.GetObj(ACCESSORY_TYPE::EFFECT)) all.push_back(effect->Name());
        all.push_back(fmt::format("height {} order {}", rnd.m_MaxHeight_ContainRide(), int(avatar.AniOrder)));
        std::ranges::sort(all);
        return all;
    }
};

TEST_P(ChangingLooks, EndInTheLastOneWithNothingElseLeft) {
    RandomLooks looks(GetParam());
    // Whatever isn't on the device yet comes late, and each kind at its own pace.
    for (const char* kind :
         {"hair", "tunic", "pants", "shoes", "_set", "set_", "acc_", "_mount", "facial", "sharedtexture", "particle"})
        world.content.Misbehave(kind, {.seconds = 0.03 * looks.Below(12)});
    CharInfo& avatar = Add(UsualLook(FIGURE::M1));
    Settle();
    // Counted in the usual look once it has loaded, since the same look is put on again before the
    // counts are compared.
    size_t bundles = Bundles(), roots = Scene::Roots().size();

    for (int round = 0; round < 6; ++round) {
        FigureChar last;
        for (int change = 0; change < 15; ++change) {
            CustomFunction::InputCharInfo(avatar, last = looks.Next(), false);
            // With so few steps in between, a look can be replaced while it is still loading.
            bench.Step(looks.Below(7));
        }
        CharInfo& fresh = Add(last);
        ASSERT_TRUE(Settle()) << avatar.GetLoadingCheck();
        bench.StepSeconds(1);
        EXPECT_THAT(Appearance(avatar), testing::ContainerEq(Appearance(fresh))) << "in round " << round;
        EXPECT_EQ(avatar.Object().Layer(), 0);
        // Otherwise each round would leave one more root than was counted at the start.
        Scene::Destroy(fresh.Object());
    }
    CustomFunction::InputCharInfo(avatar, UsualLook(FIGURE::M1), false);
    Settle();
    bench.StepSeconds(1);
    EXPECT_EQ(Bundles(), bundles);
    EXPECT_EQ(Scene::Roots().size(), roots);
}

INSTANTIATE_TEST_SUITE_P(Seeds, ChangingLooks, testing::Range(1u, 7u));
