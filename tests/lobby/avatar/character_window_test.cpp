/*
 * Plays touches on the lobby's avatar view and reads back how far the avatar is turned, how high
 * the camera stands and how wide it sees. The fixture builds a whole lobby and then looks up the
 * view and its camera in it, so a test begins with the avatar in place. The last tests build a
 * second, sliding view from a template and follow it through loading, showing, removal and
 * destruction.
 */
#include "avatar/model/char_info.h"
#include "avatar/model/player_info.h"
#include "core/screens/touch_ctrl.h"
#include "data/catalogue/item_table.h"
#include "data/inventory/item_manager.h"
#include "lobby/avatar/character_window_ui_slide.h"
#include "platform/render/camera.h"
#include "platform/template/templates.h"
#include "support/lobby_world.h"
#include "support/this_test.h"

class CharacterWindow : public testing::Test {
protected:
    // The mask must equal the one layer exactly, so a camera that draws this layer among others is
    // passed over.
    static Camera& CameraOf(const char* layer) {
        for (Camera* camera : Camera::All())
            if (camera->LayerMask() == Layers::Mask({layer})) return *camera;
        throw Error("no camera is on");
    }
    float Height() const { return camera.Object().Position().y; }
    // Folds the angle into -180 to 180, so that 188 and -172 read the same and a turn can be
    // checked as a plain difference.
    float Yaw() const { return std::remainder(view.GetCharacter()->LocalEuler().y, 360.f); }
    // Both fingers lie on one horizontal line and only the second moves, so from and to are the
    // distances between them in pixels. A growing distance zooms in, which lowers the field of
    // view.
    void Pinch(float from, float to) {
        bench.Press(middle);
        bench.Press(middle + glm::vec2(from, 0), 1);
        bench.Move(middle + glm::vec2(to, 0), 1);
        bench.Release(middle + glm::vec2(to, 0), 1);
        bench.Release(middle);
    }
    CharacterWindowUI_Slide& MakeSlideView() {
        Templates::AddFolder("content/templates");
        Ref<SceneObject> object = Templates::Create("lobby/avatar/slide_view", Scene::Find("LOBBY_TAG"));
        return *object->Get<CharacterWindowUI_Slide>();
    }

    // Members are initialised in this order: the lookups below need the lobby that this one
    // builds.
    LobbyWorld world;
    Bench& bench = world.bench;
    CharacterWindowUI& view = *Scene::FindFirst<CharacterWindowUI>();
    Camera& camera = CameraOf("Default");
    glm::vec2 middle{190, 300};
};

TEST_F(CharacterWindow, AFingerTurnsTheAvatarADegreeAPixel) {
    EXPECT_NEAR(Yaw(), -172, 0.1);
    bench.Drag(middle, middle - glm::vec2(30, 0));
    EXPECT_NEAR(Yaw(), -142, 0.1);
    bench.Drag(middle, middle + glm::vec2(0, 80));
    EXPECT_FLOAT_EQ(Height(), 0.95f) << "zoomed out, the camera stays where it is";

    // With this flag set the same drag no longer turns the avatar, and the yaw stays at -142.
    view.GetCharacter()->Get<CharInfo>()->isFrontFixAcc = true;
    bench.Drag(middle, middle - glm::vec2(30, 0));
    EXPECT_NEAR(Yaw(), -142, 0.1);
}

TEST_F(CharacterWindow, TwoFingersZoomWithinBounds) {
    Pinch(20, 180);
    EXPECT_FLOAT_EQ(camera.FieldOfView(), 30);
    view.MoveChar({0, -5000});
    EXPECT_NEAR(Height(), 0.8, 1e-4);
    view.MoveChar({0, 5000});
    float top = view.GetCharacter()->Get<CharInfo>()->MaxHeight_Now();
    // The upper limit follows the avatar's height: 1.5 allows 1.025, while 1.7 would give 1.225
    // and is cut to 1.145.
    EXPECT_NEAR(Height(), std::clamp(top - 0.475f, 0.8f, 1.145f), 1e-4);

    Pinch(20, 700);
    EXPECT_FLOAT_EQ(camera.FieldOfView(), 19);
    bench.Look("lobby/avatar/close");
    Pinch(700, 20);
    EXPECT_FLOAT_EQ(camera.FieldOfView(), 38);
    EXPECT_FLOAT_EQ(Height(), 0.95f);
}

TEST_F(CharacterWindow, AKidStandsLowerAndLarger) {
    PlayerInfo::Inst()->SetFigureChar(*ItemManager::Item()->GetDefaultFigureInfo(FIGURE::F3));
    view.Rendering();
    bench.StepUntil([&] { return !view.NowLoading(); });
    bench.StepSeconds(2);
    EXPECT_FLOAT_EQ(view.GetCharacter()->LocalPosition().y, -0.24f);
    EXPECT_FLOAT_EQ(Height(), 0.6f);
    bench.Look("lobby/avatar/kid");
    Pinch(20, 700);
    EXPECT_FLOAT_EQ(camera.FieldOfView(), 25);
    EXPECT_LE(Height(), 0.65f);
}

TEST_F(CharacterWindow, TheSlidingOneShowsAnyLookAndRaisesTheMenuBar) {
    CharacterWindowUI_Slide& slide = MakeSlideView();
    EXPECT_THROW(CameraOf("ViewUI"), Error);
    slide.SetCam(true, true, false, false);
    EXPECT_EQ(bench.Find("MENU_BAR_LOBBY").Parent()->Name(), "UpperUI Root");

    int calls = 0;
    slide.loadingSuccessCallback = {ThisTest(), [&] { ++calls; }};
    slide.loadingImageView(false);
    slide.LoadingStage = true;
    slide.Rendering(*ItemManager::Item()->GetDefaultFigureInfo(FIGURE::M1), false);
    bench.StepSeconds(2);
    EXPECT_TRUE(slide.isLoading()) << "it waits for its stage";
    EXPECT_FALSE(TouchCtrl::IsOpen());

    // The stage is the last thing the view waits for. It is hidden on arrival and appears when
    // loading ends, together with the single callback.
    Ref<SceneObject> stage = Scene::Create("Backdrop");
    slide.SetStageWithActive(*stage);
    EXPECT_FALSE(stage->IsActive());
    bench.StepUntil([&] { return !slide.isLoading(); });
    EXPECT_TRUE(stage->IsActive());
    EXPECT_TRUE(TouchCtrl::IsOpen());
    EXPECT_EQ(calls, 1);
    bench.StepSeconds(2);
    bench.Look("lobby/avatar/sliding");

    slide.Remove(false);
    bench.Step();
    EXPECT_TRUE(stage && !slide.GetCharacter());
    slide.SetCam(false, false, false, false);
    EXPECT_EQ(bench.Find("MENU_BAR_LOBBY").Parent()->Name(), "UI Root");
    // Remove takes the avatar but leaves the stage, which goes when the view is switched off. A
    // Ref to a destroyed object reads as false.
    slide.Object().SetActive(false);
    bench.Step();
    EXPECT_FALSE(stage);
}

TEST_F(CharacterWindow, OneThatIsClosedWhileItLoadsEndsItsSpinner) {
    CharacterWindowUI_Slide& slide = MakeSlideView();
    slide.loadingImageView(false);
    slide.Rendering(*ItemManager::Item()->GetDefaultFigureInfo(FIGURE::M1), false);
    Scene::Destroy(slide.Object());
    bench.Step(2);
    EXPECT_TRUE(TouchCtrl::IsOpen());
    EXPECT_FALSE(Scene::Find("Info_Char"));
}
