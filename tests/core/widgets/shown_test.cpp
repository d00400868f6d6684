/*
 * Tests widgets that show something without being touched: running text, digits made of sprites,
 * picture sequences, printed dialogue, particles and textures loaded from bundles. Most are built
 * from a small template by Make, then watched while the bench steps through time, so the expected
 * values are positions or pictures at given moments. The texture tests use a whole game world
 * instead, because they need its pictures and count its bundles.
 */
#include <gmock/gmock-matchers.h>
#include <gtest/gtest.h>

#include "assets/bundle_data_manager.h"
#include "core/widgets/dialogue_printer.h"
#include "core/widgets/move_label.h"
#include "core/widgets/particle_scaler.h"
#include "core/widgets/sprite_ani.h"
#include "core/widgets/sprite_number.h"
#include "core/widgets/texture_asset.h"
#include "events/event_hub.h"
#include "platform/render/window.h"
#include "platform/stage/particle_system.h"
#include "platform/template/templates.h"
#include "platform/ui/label.h"
#include "platform/ui/panel.h"
#include "platform/ui/root.h"
#include "platform/ui/sprite.h"
#include "support/game_bench.h"
#include "support/this_test.h"

using testing::ElementsAre;
using testing::FloatNear;

// Widgets that show something by themselves.
class ShownWidgets : public testing::Test {
protected:
    // Every call makes a root of its own and puts the whole tree on that root's layer, children
    // included.
    SceneObject& Make(const std::string& text) {
        Templates::AddText("test/widget", text);
        SceneObject& made = *Templates::Create("test/widget", &Root::Create("Root", "LowerUI", 10).Object());
        made.SetLayerDeep(Layers::Index("LowerUI"));
        return made;
    }
    Bench bench;
};

TEST_F(ShownWidgets, ATextRunsOnlyThroughAFieldThatItFills) {
    SceneObject& object = Make(R"({"name": "Title", "components": [{"type": "MoveLabel", "m_MoveCount": 200}],
        "children": [{"name": "Text", "components": [{"type": "Label", "overflow": "ResizeFreely"}]}]})");
    auto& title = *object.Get<MoveLabel>();
    auto x = [&] { return title.GetLabel()->Object().LocalPosition().x; };
    title.SetText("a");
    bench.StepSeconds(0.5);
    EXPECT_EQ(x(), 0);
    title.GetLabel()->SetOverflow(Label::Overflow::ShrinkToFit);
    title.GetLabel()->SetWidth(200);
    // The width was changed on the label itself, after SetText, so the widget has to be asked to
    // decide again whether the text runs.
    title.CheckMove();
    bench.StepSeconds(0.5);
    EXPECT_NEAR(x(), -30, 2) << "as wide as the field is too wide";
    title.SetPauseText(true);
    float before = x();
    bench.Step(5);
    EXPECT_EQ(x(), before);
    title.SetPauseText(false);
    // Half a second moved the text by about 30, which is 60 a second. Three more seconds would
    // take it to about -210, beyond the field of 200, so by now it has started again on the right.
    bench.StepSeconds(3);
    EXPECT_GT(x(), 150) << "it comes in from the right again";
}

TEST_F(ShownWidgets, ANumberIsARowOfPictures) {
    auto texture = std::make_shared<Texture>(Image(64, 64, {1, 1, 1, 1}));
    SpriteData one{"1", 0, 0, 20, 40}, two{"2", 20, 0, 30, 40};
    auto atlas = std::make_shared<Atlas>("digits", texture, std::vector{one, two});
    auto& number = Make(R"({"name": "Number"})").Add<UISpriteNumber>();
    number.SetAtlas(atlas);
    number.SetSize(100, 40);
    number.SetSpacing(2);
    // The atlas has no sprite named "a". That letter is left out and takes no spacing either.
    number.SetText("1a2");
    // Fills the quads directly, without drawing. Every second corner is enough to get the left and
    // right edge of each digit.
    auto edges = [&] {
        QuadList quads;
        number.OnFill(quads);
        std::vector<float> all;
        for (size_t i = 0; i < quads.corners.size(); i += 2) all.push_back(quads.corners[i].position.x);
        return all;
    };
    number.SetRawPivot(Pivot::Left);
    // The first digit is 20 wide and the next starts after a gap of 2, so it goes from 22 to 52.
    // Had the "a" cost a gap, it would start at 24. Centred, the same row of 52 begins at -26.
    EXPECT_THAT(edges(), ElementsAre(0, 20, 22, 52));
    EXPECT_EQ(number.LabelWidth(), 52);
    number.SetRawPivot(Pivot::Center);
    EXPECT_THAT(edges(), ElementsAre(-26, -6, -4, 26));
}

TEST_F(ShownWidgets, PicturesChangeEachAfterItsTime) {
    SceneObject& object = Make(R"({"name": "Film", "components": [
        {"type": "Sprite", "spriteName": "first"},
        {"type": "SpriteAni", "m_Sprite": ".", "m_SpriteName": ["one", "two"], "m_Frame": [30, 15]}]})");
    std::vector<std::string> seen;
    // The looks fall at 0.9, 1.1, 1.4 and 1.7 s. The results fit 30 frames to the second: "first"
    // stays for the 30 frames of entry one, "two" follows at 1.0 s for 15 frames, and "one" comes
    // at 1.5 s.
    for (double second : {0.9, 0.2, 0.3, 0.3}) {
        bench.StepSeconds(second);
        seen.push_back(object.Get<Sprite>()->SpriteName());
    }
    EXPECT_THAT(seen, ElementsAre("first", "two", "two", "one"));
}

class DialogueTest : public ShownWidgets {
protected:
    DialogueTest() {
        SceneObject& object = Make(R"({"name": "Talk", "components": [
            {"type": "DialoguePrinter", "IsDynamic": true, "OnClickEvent": true, "SPEED_TYPE": "NORMAL", "MAX_CHAR": 10}]})");
        printer = object.Get<DialoguePrinter>();
        // The label is looked up only after a step, which gives the printer a frame to set itself
        // up.
        bench.Step();
        label = object.GetInChildren<Label>();
    }
    float Height() const { return label->Object().LocalPosition().y; }
    Ref<DialoguePrinter> printer;
    Ref<Label> label;
};

TEST_F(DialogueTest, SpacesTakeNoTime) {
    printer->SetDialog("a b\nc");
    printer->iPrintDialogue();
    // The first letter is there as soon as printing begins, before any step.
    std::vector<std::string> seen{label->Text()};
    while (printer->IsPrinting()) {
        bench.StepSeconds(0.1);
        if (label->Text() != seen.back()) seen.push_back(label->Text());
    }
    // The space and the line break each appear together with the letter after them, never as a
    // state of their own.
    EXPECT_THAT(seen, ElementsAre("a", "a b", "a b\nc"));
}

TEST_F(DialogueTest, TheLastLineIsAlwaysInTheBox) {
    float top = Height();
    printer->SetDialog("1\n2\n3\n4\n5");
    printer->iPrintDialogue();
    EXPECT_EQ(Height(), top);
    bench.StepSeconds(0.35);
    // One line is 27 high. Five lines end up 54 higher, so three fit in the box, and at this
    // moment the fourth has come.
    EXPECT_EQ(Height(), top + 27);
    // A tap anywhere on the screen shows the rest, the next one asks for more.
    bench.Touch(glm::vec2(1200, 40));
    EXPECT_EQ(label->Text(), "1\n2\n3\n4\n5");
    EXPECT_EQ(Height(), top + 54);
    // The tap that completes the text must not count as the wish for the next one as well.
    EXPECT_FALSE(printer->IsPrinting() || printer->IsNext());
    bench.Touch(glm::vec2(40, 700));
    EXPECT_TRUE(printer->IsNext());
}

TEST_F(ShownWidgets, ParticlesKeepTheirSizeThroughRotations) {
    Scene::Create("EventHub").Add<EventHub>();
    SceneObject& effect = Scene::Create("Effect");
    auto& particles = effect.Add<ParticleSystem>();
    particles.main.startSize = ParticleValue(2.f, 4.f);
    auto& scaler = effect.Add<ParticleScalerByScreen>();
    scaler.SetParticleScale();
    // Turns the screen first and sends the event afterwards, so listeners already find the new
    // shape. The event takes true for upright, hence the negation.
    auto turn = [&](bool isLandscape) {
        bench.Turn(isLandscape);
        EventHub::RotateScreen(!isLandscape);
        return particles.main.startSize.max;
    };
    // Repeated to show that the factor is applied to the original size. Multiplied onto the last
    // result, two turns would give 4 * 0.5625 * 0.5625 = 1.27 instead of 2.25. The effect is
    // hidden from round 1 until the middle of round 2, so both directions are also tried out of
    // sight.
    for (int round = 0; round < 3; ++round) {
        EXPECT_FLOAT_EQ(turn(false), 4 * 0.5625f);
        effect.SetActive(round != 1);  // out of sight it is no other
        EXPECT_FLOAT_EQ(turn(true), 4);
    }
    // The size goes through the particles' start size; the object's own scale is left alone.
    EXPECT_EQ(effect.LocalScale(), glm::vec3(1));
    // Made upright without having seen the screen lie.
    bench.Turn(false);
    auto& late = Scene::Create("Late");
    late.Add<ParticleSystem>().main.startSize = 1;
    late.Add<ParticleScalerByScreen>().ResetParticleScale();
    EXPECT_FLOAT_EQ(late.Get<ParticleSystem>()->main.startSize.max, 0.5625f);
}

TEST(TextureAssetTest, HoldsOnePictureAndLetsGoOfItOnce) {
    GameBench::Options options;
    options.pictures = {{"red", {1, 0, 0, 1}}, {"blue", {0, 0, 1, 1}}};
    GameBench world(options);
    SceneObject& object = Scene::Create("Icon", Scene::Find("UI Root"));
    auto& widget = object.Add<TextureWidget>();
    auto& asset = object.Add<TextureAsset>();
    auto bundles = [] { return BundleDataManager::Inst()->BundleCount(); };
    asset.SetTexture(world.Picture("red"));
    // Asked for before red has come, so red must be neither shown nor kept.
    asset.SetTexture(world.Picture("blue"));
    ASSERT_TRUE(world.bench.StepUntil([&] { return widget.MainTexture() != nullptr; }));
    world.bench.StepUntil([&] { return bundles() == 1; });
    EXPECT_EQ(widget.MainTexture()->Name(), "blue");
    // Somebody else has the same picture.
    auto& other = Scene::Create("Other", Scene::Find("UI Root"));
    other.Add<TextureWidget>();
    other.Add<TextureAsset>().SetTexture(world.Picture("blue"));
    ASSERT_TRUE(world.bench.StepUntil([&] { return !other.Get<TextureAsset>()->IsLoading(); }));
    asset.Remove();
    // Remove has already let go of the bundle. If destroying the object did it again, the other
    // widget would lose its picture and the count would fall to 0.
    Scene::Destroy(&object);
    world.bench.Step(2);
    EXPECT_EQ(bundles(), 1u);
    Scene::Destroy(&other);
    EXPECT_TRUE(world.bench.StepUntil([&] { return bundles() == 0; }));
}

TEST(TextureAssetTest, TellsOfArrivalAndFailureButNotOfWhatWasReplaced) {
    GameBench::Options options;
    options.pictures = {{"red", {1, 0, 0, 1}}, {"blue", {0, 0, 1, 1}}};
    GameBench world(options);
    world.bench.AllowErrors("nowhere");
    SceneObject& object = Scene::Create("Icon", Scene::Find("UI Root"));
    object.Add<TextureWidget>();
    auto& asset = object.Add<TextureAsset>();
    std::string told;
    // Adds the name with "+" for a picture that came and "-" for one that failed, so a single
    // string holds both the results and their order.
    auto note = [&](const char* name) {
        return TextureAsset::Told(ThisTest(),
                                  [&told, name](bool hasCome) { told += name + std::string(hasCome ? "+ " : "- "); });
    };
    asset.SetTexture(world.Picture("red"), note("red"));
    asset.SetTexture(world.Picture("blue"), note("blue"));
    world.bench.StepUntil([&] { return !told.empty(); });
    // This picture is already held, so its callback must come at once: the next request follows
    // without a step and would otherwise silence it, as blue silenced red.
    asset.SetTexture(world.Picture("blue"), note("again"));
    // A copy, so that the changed path does not reach the entry for red.
    auto missing = std::make_shared<ABInfo>(*world.Picture("red"));
    missing->Path = "nowhere", missing->AssetName = "nowhere";
    asset.SetTexture(missing, note("missing"));
    world.bench.StepUntil([&] { return told.find("missing") != std::string::npos; }, 60);
    EXPECT_EQ(told, "blue+ again+ missing- ");
}
