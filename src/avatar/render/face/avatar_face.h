#pragma once
#include "avatar/render/avatar_piece.h"
#include "avatar/render/loading/model_slot.h"

class FaceTexture;
struct PartsInfo;

// The face is a model that many items share, and a set of drawings. A new one is made ready out of sight, and takes the
// old one's place once its drawings are there.
class AvatarFace : public AvatarPiece {
public:
    using AvatarPiece::AvatarPiece;

    void PutOn(const PartsInfo& item);
    void PutOnBuiltIn(const PartsInfo& item);  // on a model that ships with the program
    void Remove();
    void TakeOff();  // and remember it
    void PutOnAgain();
    void CancelLoads() { m_slot.Cancel(); }

    Ref<SceneObject> Object() const { return m_slot.Object(); }
    bool IsLoading() const { return m_slot.Coming(); }

private:
    void Prepare();
    void Show();
    void Animate(const PartsInfo& item, FaceTexture& drawings);

    ModelSlot m_slot;
};
