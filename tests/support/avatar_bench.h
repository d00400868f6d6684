#pragma once
#include "avatar/model/char_info.h"
#include "avatar/model/user_info.h"
#include "support/bench.h"
#include "support/sample_world.h"

class Camera;

// Avatars of the sample world on an empty floor, with a light and a camera, as in the lobby. The device is new: an
// avatar carries the delivery box for some frames when it is the first to wear something.
//
//     AvatarBench stage;
//     FigureChar look = stage.UsualLook(FIGURE::F2);
//     look.AddAcc(2001);
//     CharInfo& avatar = stage.Add(look);
//     stage.Settle();
//     stage.Save("hat");
class AvatarBench {
public:
    static constexpr std::array FIGURES = {FIGURE::M1, FIGURE::F2, FIGURE::M3, FIGURE::F3, FIGURE::M4, FIGURE::F4};
    static constexpr uint32_t PLAYER_UID = 1;

    AvatarBench();
    ~AvatarBench();

    static FigureChar UsualLook(FIGURE figure);
    // Each faces the camera and can walk. They get the uids from 2 on.
    CharInfo& Add(const FigureChar& look, glm::vec3 place = glm::vec3(0));
    CharInfo& Add(const UserInfo& user, glm::vec3 place = glm::vec3(0));  // with a name tag, and the user's uid
    // Until every avatar is dressed and shown. False, and a failed test, when that doesn't come.
    bool Settle();

    // The camera looks from the front at this point, and sees so many units of height there.
    void Film(glm::vec3 middle, float height);
    void Save(const std::string& name) const;  // as run/screens/avatar/NAME.png

    Bench bench;
    SampleWorld world{bench};
    Ref<Camera> camera;

private:
    CharInfo& AddBare(glm::vec3 place);

    uint32_t m_lastUid = PLAYER_UID;
};
