#pragma once
#include <list>

#include "avatar/animation/couples/couple_ani_manager.h"
#include "avatar/animation/driver/animation_part.h"
#include "avatar/render/loading/model_slot.h"

// One partner's side of the pose on the couple page, and the objects that it brings.
class CouplePose : public AnimationPart {
    COMPONENT(CouplePose)
public:
    void Set(FIGURE figure, FIGURE partner, bool isSender, int poseID);
    Routine LoadObjects();  // a step of the controller's build
    void Play(bool isTrigger);

    // Tells the player that a pose or a couple's emote has no motions for these two.
    void ReportMissingRows() { Refuse("오류 코드 300201"); }

    // A partner's object is waited for so long, in seconds; then the avatar poses where it stands.
    static constexpr double PartnerPatience = 10;

private:
    void Refuse(const std::string& message);
    void Attach(SceneObject& object, const std::string& bone);
    Routine JoinPartnersObject();
    const std::string& LinkName() const { return m_coupleIdle.front()->onLink; }

    std::string m_preKeyString;
    CoupleAniManager::Rows m_coupleIdle;
    std::list<ModelSlot> m_objects;
};
