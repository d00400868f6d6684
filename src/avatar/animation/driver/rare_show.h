#pragma once
#include <list>

#include "avatar/animation/driver/animation_part.h"
#include "avatar/render/loading/model_slot.h"

enum class ACCESSORY_TYPE : int;
struct RareAniInfo;

// The show with which an avatar in rare accessories appears: a motion, objects and particles on its bones, while its
// pet, its ride and some accessories are out of the way.
class RareShow : public AnimationPart {
    COMPONENT(RareShow)
public:
    void Prepare(const std::string& rare1, const std::string& rare2);
    void Play();
    void Stop();   // the avatar goes back to idling or walking
    void Abort();  // something else is about to move it

private:
    struct Piece {
        std::shared_ptr<RareAniInfo> row;
        AssetUse clip;
        ModelSlot model;

        bool IsLoading() const { return clip.IsPending() || model.IsLoading(); }
    };

    void Load(std::shared_ptr<RareAniInfo> row);
    void Attach(SceneObject& object, const RareAniInfo& row);
    Routine AwaitPieces();
    Routine Show();
    void MakeRoom();
    void StartEffects();
    void RemovePieces();
    void Restore();

    std::list<Piece> m_pieces;
    std::string m_face;
    std::vector<ACCESSORY_TYPE> m_hiddenAccessories;  // of all its shows so far
};
