#pragma once
#include "avatar/model/look_types.h"
#include "avatar/render/avatar_piece.h"
#include "avatar/render/loading/model_slot.h"

struct PartsInfo;
struct SetInfo;

// Hair, top, bottom and shoes, and the set that takes the place of some of them.
class Clothes : public AvatarPiece {
public:
    using AvatarPiece::AvatarPiece;

    // An item that the catalogue lacks is treated like one whose model can't be had.
    void ChangePart(PARTS_TYPE type, int id);
    void RemovePart(PARTS_TYPE type);
    void EquipSet(int id);
    void RemoveSet();

    void TakeOff();  // and remember them
    void PutOnAgain();
    void CancelLoads();
    void Clear();

    Ref<SceneObject> Object(PARTS_TYPE type) const;
    std::vector<Ref<SceneObject>> Objects() const;
    std::vector<const HeldModel*> ComingParts() const;
    const HeldModel* ComingSet() const { return m_set.Coming(); }
    bool IsLoading() const;

private:
    void PutOn(PARTS_TYPE type, const PartsInfo& item);
    void WearPart(PARTS_TYPE type);
    void KeepOldPart(PARTS_TYPE type);
    void PutOnDefault(PARTS_TYPE type, const EquipInfo* failed);
    void PutOn(const SetInfo& item);
    void WearSet();
    void StandInFor(const SetInfo& item);

    std::map<PARTS_TYPE, ModelSlot> m_parts;
    ModelSlot m_set;
};
