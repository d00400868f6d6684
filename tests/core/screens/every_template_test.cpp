/*
 * Reads templates from the program's own folder and from packed bundles, and tries the shared
 * parts by touch. The first two tests walk folders, so a new file there is covered without a
 * change here. The third works the input field, slider and dropdown of one demo template and reads
 * back their values.
 */
#include <gtest/gtest.h>

#include <filesystem>

#include "platform/bundle/bundle.h"
#include "platform/device/files.h"
#include "platform/template/templates.h"
#include "platform/ui/input_field.h"
#include "platform/ui/label.h"
#include "platform/ui/progress_bar.h"
#include "support/game_bench.h"
#include "support/sample_world.h"

// Reading a template logs each class, field, handler, style and sprite that it names in vain, and that fails the test:
// also for screens that no walk opens.
namespace {

namespace fs = std::filesystem;

TEST(EveryTemplate, ThatShipsInTheProgramCanBeRead) {
    Bench bench;
    std::string builtin = Files::BuiltinFolder();
    Templates::AddFolder(builtin);
    // A template is asked for by its path below the added folder, without the extension:
    // `Prefab/a/b.json` becomes `Prefab/a/b`.
    for (const char* folder : {"/Prefab", "/parts"})
        for (const fs::directory_entry& entry : fs::recursive_directory_iterator(builtin + folder))
            if (entry.path().extension() == ".json")
                EXPECT_TRUE(Templates::Get(entry.path().lexically_relative(builtin).replace_extension()))
                    << entry.path();
}

TEST(EveryTemplate, OfAScreenIsPackedWithAllThatItNames) {
    Bench bench;
    Templates::AddFolder(Files::BuiltinFolder());
    std::string folder = SampleWorld::Folder() + "/quaveram/android/fileresource/ui/";
    std::vector<std::string> files = Files::List(folder);
    // With no files the loop below would pass without having checked anything.
    ASSERT_FALSE(files.empty());
    for (const std::string& file : files)
        EXPECT_TRUE(Bundle::FromFile(folder + file)->Load<SceneObject>(fs::path(file).stem().string())) << file;
}

TEST(SharedParts, CanBeReadAndAnswerToFingers) {
    GameBench world;
    Bench& bench = world.bench;
    Templates::AddFolder("content/templates");
    ASSERT_TRUE(Templates::Create("demo/parts", Scene::Find("UI Root")));
    bench.Step(2);

    bench.Touch("Left/Input");
    bench.Type("Luna");
    EXPECT_EQ(bench.Get<InputField>("Left/Input").Value(), "Luna");
    // From the middle, 90 to the right is 180 + 90 = 270 of 360, hence 0.75.
    bench.Touch(bench.PlaceOf("Left/Slider") + glm::vec2(90, 0));  // its track is 360 long
    EXPECT_NEAR(bench.Get<Slider>("Left/Slider").Value(), 0.75f, 0.01f);
    bench.Look("core/parts", {"handler", "/Picture"});

    bench.Touch("Left/Dropdown");
    bench.StepSeconds(0.5);
    bench.Look("core/parts_dropdown", {"handler", "/Picture"});
    // An entry of the unfolded list; picking it has to change the text of the dropdown itself.
    bench.Touch("Another");
    EXPECT_EQ(bench.Get<Label>("Left/Dropdown/Text").Text(), "Another");
}

}  // namespace
