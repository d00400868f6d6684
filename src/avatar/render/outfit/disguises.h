#pragma once
#include "avatar/render/avatar_piece.h"
#include "avatar/render/loading/model_slot.h"

struct SetInfo;

// What a game may turn an avatar into for a while: a second set, or any model, such as a gravestone. They are loaded
// ahead and wait hidden.
class Disguises : public AvatarPiece {
public:
    using AvatarPiece::AvatarPiece;

    void LoadSet(const SetInfo& item);
    void ShowSet(bool isShown);
    void LoadObject(AssetUse::Address address, bool isScrambled);
    void ShowObject(bool isShown, bool replacesAvatar);
    void HideEverything();  // the avatar and both disguises

    void TakeOff();  // what is bound to the skeleton, and remember it
    void PutOnAgain();
    void CancelLoads();
    void Clear();

    const ModelSlot& Set() const { return m_set; }
    const ModelSlot& Object() const { return m_object; }
    bool IsLoading() const { return m_set.Coming() || m_object.Coming(); }

private:
    void WearSet();
    void PlaceObject();
    void ShowClothesAndFace(bool isShown);

    ModelSlot m_set, m_object;
};
