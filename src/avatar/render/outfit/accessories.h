#pragma once
#include "avatar/model/look_types.h"
#include "avatar/render/avatar_piece.h"
#include "avatar/render/loading/model_slot.h"

struct AccessoryInfo;

// The accessories, one in each slot. Most are bound to the skeleton like clothes; the others float at a fixed place,
// stand beside the avatar, or carry it.
class Accessories : public AvatarPiece {
public:
    using AvatarPiece::AvatarPiece;

    void Add(const AccessoryInfo& item);
    void Remove(ACCESSORY_TYPE type);
    void RemoveAll();

    void TakeOff();  // and remember them
    void PutOnAgain();
    void CancelLoads();

    Ref<SceneObject> Object(ACCESSORY_TYPE type) const;
    std::vector<const HeldModel*> Coming() const;
    bool IsComing(ACCESSORY_TYPE type) const;
    bool IsLoading() const;
    void Show(ACCESSORY_TYPE type, bool isShown);
    void ShowAll(bool isShown);

    void SetPremiumAccessoryHeight();
    void ChangeFixedItemAngle();  // against the turn that a ride gives the avatar
    void ChangeScale(float scale);

private:
    bool HasModel(const AccessoryInfo& item) const;
    void SetSkin(float blend);
    void Wear(ACCESSORY_TYPE type);
    void GiveUp(ACCESSORY_TYPE type);
    void TakeOff(ModelSlot& slot);

    void Attach(SceneObject& model, const AccessoryInfo& item);
    void AttachRare(SceneObject& model, const AccessoryInfo& item);
    void AttachFixed(SceneObject& model, const AccessoryInfo& item);
    void AttachEffect(SceneObject& model);
    void AttachBoned(SceneObject& model, const AccessoryInfo& item);
    void PlaceBoneless(bool isRiding);

    std::map<ACCESSORY_TYPE, ModelSlot> m_slots;
    Ref<SceneObject> m_premium;
    // The last one that moves by itself without a skeleton: it makes room for a ride.
    Ref<SceneObject> m_boneless;
    glm::vec3 m_bonelessOffset{0};
};
