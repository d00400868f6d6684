#pragma once
#include "platform/scene/entity.h"
#include "platform/scene/enums.h"

class SceneObject;
enum class FIGURE : int;
struct EmotionAniInfo;

// What the props of a VIP seat do.
// clang-format off
#define VIPROOMFILTER_LIST(X) \
    X(NONE, 0) X(FACE_TEXTURE, 1) X(ADD_LINK, 2) X(SLOT_ANI_PLAY, 3) X(SLOT_ANI_PLAY_INDEX, 4) \
    X(SLOT_ANI_PLAY_INDEX_HIDE, 5)
// clang-format on
ENUM(VipRoomFilter, VIPROOMFILTER_LIST)

// A spectator's seat on a VIP stage.
struct VipSlotData {
    int ServerSlot = -1;
    int ResSlot = -1;     // counted from 1, as the names of motions and layers count
    std::string Aniname;  // with which the names of its motions begin
    glm::vec3 Pos{0};
    Ref<SceneObject> trans;
    glm::quat LocalRot{1, 0, 0, 0};
    VipRoomFilter filter{};
    Ref<SceneObject> m_renderMat;  // the screen that shows a live picture

    std::vector<std::string> GetAniType() const;     // the names of its two motions
    std::vector<int> GetAniID(FIGURE figure) const;  // of those that the figure has
    std::shared_ptr<EmotionAniInfo> GetAniInfo(int index, FIGURE figure) const;
};

// Where an avatar stood before it first took a VIP seat.
struct Waitroom_defaultPos {
    glm::vec3 Pos{0};
    glm::quat Rot{1, 0, 0, 0};
    glm::vec3 foward{0, 0, 1};
};
