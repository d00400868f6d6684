#pragma once
#include "avatar/render/controllers/premium_accessory_controller.h"
#include "platform/scene/enums.h"
#include "platform/scene/scene_object.h"

// Whose body an object goes on. All but ONLINK_SINGLE are for two avatars.
// clang-format off
#define PREMIUM_ACCSORY_ADD_TYPE_LIST(X)                                                       \
    X(NONE, 0) X(ONLINK_SINGLE, 1) X(ONLINK_MASTER_MASTERADD, 2) X(ONLINK_MASTER_SLAVEADD, 3) \
    X(ONLINK_SLAVE_MASTERADD, 4) X(ONLINK_SLAVE_SLAVEADD, 5)
// clang-format on
ENUM(PremiumAccsoryADD_TYPE, PREMIUM_ACCSORY_ADD_TYPE_LIST)

struct PremiumAccesoryAniData {
    std::string Aniname;      // its states, joined by "_"
    Ref<SceneObject> Render;  // is copied, with its mesh and bones
    PremiumAccsoryADD_TYPE Type = PremiumAccsoryADD_TYPE::NONE;
};
RECORD(PremiumAccesoryAniData, Aniname, Render, Type)

// Brings further objects in some states, and binds them to its own avatar or to the partner on a ride or in an emote.
class PremiumAccesorryController_AddMove : public PremiumAccessoryController {
    COMPONENT(PremiumAccesorryController_AddMove)
public:
    void OnEnable() override { isReset = true; }
    void OnStart() override {}
    void OnDisable() override { isReset = false; }
    void OnDestroy() override;

    void Play(const Motion& motion) override;
    void PlayFix() override {}

    std::vector<PremiumAccesoryAniData> aniDatas;

private:
    struct CreateData {
        Ref<SceneObject> obj;
        Ref<Animator> animator;
        PremiumAccesoryAniData entry;
        std::string playAniName;  // the default trigger, once it was fired

        void PlayAni(const std::string& trigger);
    };

    Routine Co_Play(Motion motion);
    bool Fit(const std::string& state, bool isDual) const;
    Ref<SceneObject> BodyFor(PremiumAccsoryADD_TYPE type, const std::string& state) const;
    void Spawn(const PremiumAccesoryAniData& entry, SceneObject& body);
    void RemoveSpawned();

    std::vector<CreateData> listCreateObjs;
    bool isReset = false;  // the next motion makes them anew
    Routine m_coPlay;
};
