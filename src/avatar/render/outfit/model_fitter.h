#pragma once
#include "avatar/render/avatar_piece.h"
#include "avatar/render/controllers/item_controllers.h"

class ModelSlot;
struct EquipInfo;
struct HeldModel;

// Puts a model that has arrived on the avatar, whatever kind of item it is. There must be a body.
class ModelFitter : public AvatarPiece {
public:
    using AvatarPiece::AvatarPiece;

    struct Fit {
        const EquipInfo* item = nullptr;  // gives the dyes
        float height = 0;                 // for the name tag
        bool hasShoes = false;            // whatever its name
        bool isFace = false;
        bool isPet = false;  // keeps its own bones
        std::optional<ItemControllers::Role> role;

        static Fit Of(const EquipInfo& item);
    };

    void FitBoned(SceneObject& model, const Fit& fit);  // it moves with the skeleton
    // It stands beside the body, with bones and motions of its own. False for one that shows nothing.
    bool FitIndependent(SceneObject& model, const EquipInfo& item, bool isRide);
    void AddParticle(HeldModel& held);
    // Another item with the same model takes the worn one's place.
    void Redye(HeldModel& held, const EquipInfo& item, bool isIndependent);
    void TakeOff(ModelSlot& slot);

    // Models that others bring along.
    void Rig(SceneObject& model, float height);
    void RigAgain();  // on a new skeleton
    std::vector<Ref<SceneObject>> rigged;

private:
    void Dye(SceneObject& model, const EquipInfo& item, bool isIndependent);
};
