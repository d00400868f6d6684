/*
 * Plants one flaw at a time in a small screen and checks that a Wanderer roaming it reports the
 * right complaint. OutingWith packs the building of world, screen and flaw into an outing; Search
 * runs that outing with seed after seed until a report comes back. The flaws show themselves in
 * three ways: an error thrown from a callback, a bad text on a label, or a touch block that isn't
 * lifted. A run without a flaw must stay silent, and the same seed must give the same diary.
 */
#include "support/wanderer.h"

#include <gmock/gmock.h>
#include <gtest/gtest-spi.h>

#include "core/screens/touch_ctrl.h"
#include "platform/device/http.h"
#include "platform/ui/input_field.h"
#include "platform/ui/root.h"
#include "platform/ui/touch_box.h"
#include "platform/ui/ui_input.h"
#include "core/waiting/busy.h"

namespace {

enum class Flaw { None, SecondTap, Back, Drag, LongText, Placeholder, Refusal, Silence };

// A screen of one button that fetches a file, and a field.
class FlawedScreen : public Component {
    COMPONENT(FlawedScreen)
public:
    void OnClick() { Fetch(); }
    void OnDoubleClick() { FailIf(Flaw::SecondTap); }
    void OnDragEnd() { FailIf(Flaw::Drag); }
    void OnFrame() override {
        if (UiInput::WasPressed(Key::Escape)) FailIf(Flaw::Back);
        // A text of 100 still passes; the planted error needs at least 101.
        if (field->Value().size() > 100) FailIf(Flaw::LongText);
    }

    Flaw flaw = Flaw::None;
    std::string url;
    Ref<InputField> field;
    Ref<Label> news;

private:
    // Throws only for the flaw this screen was given, so each callback can name its own flaw and
    // stays harmless in the runs for the others.
    void FailIf(Flaw planted) const {
        if (flaw == planted) throw Error("planted");
    }

    Routine Fetch() {
        // Held in a member and not in a local: when the routine returns early, the block outlives
        // it, which is just what Refusal and Silence need.
        m_noTouch = Busy::NoTouch();
        std::unique_ptr<HttpRequest> request = Http::Get(url);
        // Waits at most 300 frames, so an answer that doesn't come can't hold the block for ever
        // unless Silence is planted.
        for (int frames = 0; !request->IsDone() && frames < 300; ++frames) co_await NextFrame();
        if (!request->IsDone() && flaw == Flaw::Silence) co_return;
        if (request->Status() == 503 && flaw == Flaw::Refusal) co_return;
        if (request->Status() == 503 && flaw == Flaw::Placeholder) news->SetText("Error {0}");
        m_noTouch.End();
    }

    Busy m_noTouch;
};
REFLECT(FlawedScreen, Component, METHODS(OnClick, OnDoubleClick, OnDragEnd))

Label& PutTouchable(SceneObject& root, const char* name, float x) {
    SceneObject& object = Scene::Create(name, &root);
    object.SetLayer(root.Layer());
    object.SetLocalPosition({x, 0, 0});
    object.Add<TouchBox>().SetSize({300, 100, 0});
    return object.Add<Label>();
}

Wanderer::Outing OutingWith(Flaw flaw) {
    // The flaw is captured by value because the outing runs after this function has returned.
    return [flaw](Wanderer& wanderer) {
        LoginWorld world;
        world.content->Serve("/news", "Nothing new");
        SceneObject& root = Root::Create("UI Root", "UI", 0).Object();
        Label &news = PutTouchable(root, "Fetch", -200), &typed = PutTouchable(root, "Field", 200);
        auto& screen = news.Object().Add<FlawedScreen>();
        screen.flaw = flaw;
        screen.url = world.content->Url() + "/news";
        screen.news = news;
        screen.field = typed.Object().Add<InputField>();
        screen.field->SetLabel(&typed);
        wanderer.Roam(world);
    };
}

// The report of the first seed that finds something.
std::string Search(Flaw flaw, uint32_t seeds) {
    testing::TestPartResultArray loggedErrors;
    // While this lives, failures reported on this thread land in the array and don't fail the test
    // that plants them.
    testing::ScopedFakeTestPartResultReporter catcher(&loggedErrors);
    std::string report;
    // Stops at the first seed with a report; an empty result means that all the seeds found
    // nothing.
    for (uint32_t seed = 1; seed <= seeds && report.empty(); ++seed)
        report = Wanderer("planted", seed).Run(OutingWith(flaw));
    return report;
}

}  // namespace

TEST(PlantedFlaw, TheWandererFindsEach) {
    const std::pair<Flaw, const char*> CASES[] = {
        {Flaw::SecondTap, "an error was logged"},
        {Flaw::Back, "presses back\nThen an error was logged"},
        {Flaw::Drag, "an error was logged"},
        {Flaw::LongText, "an error was logged"},
        {Flaw::Placeholder, "\"Error {0}\" still holds a placeholder"},
        {Flaw::Refusal, "nothing took a touch for a minute"},
        {Flaw::Silence, "nothing took a touch for a minute"},
    };
    for (const auto& [flaw, complaint] : CASES)
        EXPECT_THAT(Search(flaw, 20), testing::AllOf(testing::HasSubstr(complaint), testing::HasSubstr("WANDER_SEED=")))
            << int(flaw);
    // The counter-check: if the sound screen drew complaints too, the matches above would prove
    // little.
    EXPECT_EQ(Search(Flaw::None, 3), "");
}

TEST(PlantedFlaw, ASeedTakesTheSameWayEachTime) {
    auto diary = [](uint32_t seed) {
        Wanderer wanderer("planted", seed);
        wanderer.Run(OutingWith(Flaw::None));
        return wanderer.Diary();
    };
    EXPECT_EQ(diary(7), diary(7));
    EXPECT_NE(diary(7), diary(8));
}
