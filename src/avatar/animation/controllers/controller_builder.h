#pragma once
#include "avatar/animation/controllers/controller_plan.h"
#include "avatar/animation/driver/animation_part.h"

// Chooses the controller that goes with the avatar's items and the scene, loads its clips one after the other, and
// gives it to the body. A new build replaces the one that is under way.
class ControllerBuilder : public AnimationPart {
    COMPONENT(ControllerBuilder)
public:
    void Request(AnimationOrder order, const AnimationList& aniList);  // builds only when something has changed
    void KeepController();
    void RebuildFromItems();
    void SetItemList(const AnimationList& aniList) { m_aniList = aniList; }
    void BuildForRide(DualRideAniType role);
    void Start(ControllerPlan plan);

    bool IsBuilding() const { return m_build.IsRunning(); }
    bool HasChangedController() const { return m_changedAnimation; }  // since the last request

private:
    std::optional<ControllerPlan> ChoosePlan() const;
    ControllerPlan::Items WornItems() const;
    void Cancel();
    void OfferSpecialEmotes(const ControllerPlan& plan);
    Routine Build(ControllerPlan plan);
    Routine LoadProps(ControllerPlan plan);

    AnimationList m_aniList;
    Routine m_build;
    bool m_changedAnimation = false;
};
