/*
 * Builds a small stage with lamp and camera on which tests can put avatars and take pictures of
 * them. The constructor sets up the managers, Add places avatars, Film aims the camera and Save
 * writes the picture. Settle belongs between Add and Save, since an avatar's parts are still
 * loading when Add returns.
 */
#include "support/avatar_bench.h"

#include "app/scene_manager.h"
#include "avatar/model/char_ctrl.h"
#include "avatar/model/player_info.h"
#include "core/rules/custom_function_looks.h"
#include "core/widgets/particle_manager.h"
#include "data/catalogue/item_table.h"
#include "data/inventory/item_manager.h"
#include "platform/device/files.h"
#include "platform/render/camera.h"
#include "platform/stage/light.h"
#include "room/emotes/emotion_manager.h"

// In degrees, and shared by the camera and Film, whose distance is right only for this angle.
static constexpr float FIELD_OF_VIEW = 24;

AvatarBench::AvatarBench() {
    SceneManager::SetNowScene(SCENE::LOBBY);
    PlayerInfo::Inst()->m_UID = PLAYER_UID;
    Scene::Create("EmotionManager").Add<EmotionManager>();

    Scene::Create("ParticleManager").Add<ParticleManager>().LoadTable();
    bench.Step();

    SceneObject& lamp = Scene::Create("Light");
    lamp.SetEuler({35, 25, 0});
    lamp.Add<Light>();

    SceneObject& eye = Scene::Create("Main Camera");
    eye.SetTag("MainCamera");
    camera = eye.Add<Camera>();
    camera->SetLayerMask(Layers::Mask({"Default"}));
    camera->SetBackground(Color::Hex(0x8F7FD6FF));
    camera->SetFieldOfView(FIELD_OF_VIEW);
    // Has to come after the camera is made, as Film moves it.
    Film({0, 1.2f, 0}, 3);
}

AvatarBench::~AvatarBench() {
    // The scene is kept outside this object, so it is put back for whatever runs next.
    SceneManager::SetNowScene(SCENE::NONE);
}

FigureChar AvatarBench::UsualLook(FIGURE figure) {
    return *ItemManager::Item()->GetDefaultFigureInfo(figure);
}

CharInfo& AvatarBench::AddBare(glm::vec3 place) {
    SceneObject& avatar = Scene::Create("Avatar");
    avatar.SetPosition(place);
    CharInfo& info = avatar.Add<CharInfo>();
    avatar.Add<CharCtrl>().SetDir({0, 0, -1});
    return info;
}

CharInfo& AvatarBench::Add(const FigureChar& look, glm::vec3 place) {
    CharInfo& info = AddBare(place);
    // Counts up, so that avatars added by look alone do not share a uid.
    info.SetUID(++m_lastUid);
    CustomFunction::InputCharInfo(info, look, false);
    return info;
}

CharInfo& AvatarBench::Add(const UserInfo& user, glm::vec3 place) {
    CharInfo& info = AddBare(place);
    CustomFunction::InputCharInfo(info, user, true, false);
    return info;
}

// False if some avatar is not ready in time. With no avatars it is true at once.
bool AvatarBench::Settle() {
    return bench.StepUntil([] {
        return std::ranges::none_of(Scene::FindAll<CharInfo>(), [](const auto& avatar) {
            return avatar->NowLoading() || avatar->IsLayerChangeCheck() || avatar->Delivery;
        });
    });
}

void AvatarBench::Film(glm::vec3 middle, float height) {
    // Half the height over the tangent of half the angle: for a height of 3 this is 1.5 /
    // tan(12°), about 7.06.
    float distance = height / 2 / std::tan(glm::radians(FIELD_OF_VIEW / 2));
    // The direction is slightly raised and then normalized, so the camera looks down a little
    // without changing the distance.
    camera->Object().SetPosition(middle + distance * glm::normalize(glm::vec3(0, 0.12f, -1)));
    camera->Object().LookAt(middle);
}

void AvatarBench::Save(const std::string& name) const {
    Files::CreateFolder("run/screens/avatar");
    bench.SavePicture("screens/avatar/" + name);
}
