/*
 * Turns the avatar's items, scene or ride into a plan and carries it out as a coroutine. Request
 * and BuildForRide cancel the running build before they hand a plan to Start, which can also be
 * called with a ready plan. Build loads the clips through ClipSlots, gives the finished controller
 * to BodyAnimator and its motions to BasicMotions, and only then lets go of the old bundles. Flags
 * on CharAni mark a change that is under way, and m_aniList holds the list with which the next
 * request is compared.
 */
#include "avatar/animation/controllers/controller_builder.h"

#include "app/scene_manager.h"
#include "avatar/animation/char_ani.h"
#include "avatar/animation/controllers/clip_slots.h"
#include "avatar/animation/controllers/item_motions.h"
#include "avatar/animation/couples/couple_pose.h"
#include "avatar/animation/driver/basic_motions.h"
#include "avatar/animation/driver/body_animator.h"
#include "avatar/animation/emotes/vip_seats.h"
#include "avatar/animation/faces/face_cues.h"
#include "avatar/model/char_info.h"
#include "avatar/model/player_info.h"
#include "avatar/render/char_rnd.h"
#include "core/stage/stage_loader.h"
#include "core/waiting/busy.h"
#include "core/waiting/waits.h"
#include "data/catalogue/item_records.h"
#include "play/row/mode_row.h"
#include "room/emotes/action_items/action_item_manager.h"
#include "room/room_records.h"

REFLECT(ControllerBuilder, AnimationPart)

namespace {

// How the builds of each kind differ, beyond their plans.
struct BuildManner {
    enum class Resume { Never, AfterReload, Always };

    bool restartsRide;  // the ride's own animation starts anew with the body's
    bool awaitsModels;  // that are still loading
    bool awaitsItems;   // until their animators have begun
    bool isSharedRide;
    bool showsSpinner;
    double settleSeconds;  // between the controller's first pose and the first idle
    Resume resume;
};

const BuildManner& MannerOf(ControllerPlan::Kind kind) {
    using enum BuildManner::Resume;
    // The plan's kind is the index, so the rows must keep the order of ControllerPlan::Kind.
    // Passenger is 3, for instance: its ride restarts, a spinner shows, neither models nor items
    // are awaited, and one second passes before the idle.
    static constexpr BuildManner manners[] = {{false, true, true, false, false, 0, AfterReload},  // Fixed
                                              {true, true, true, false, false, 1, Always},        // Item
                                              {true, false, true, true, false, 1, Always},        // Ride
                                              {true, false, false, true, true, 1, Always},        // Passenger
                                              {false, false, false, false, false, 0, Never}};     // Couple
    return manners[size_t(kind)];
}

bool IsSameList(const AnimationList& a, const AnimationList& b) {
    // Keys are unique, so equal sizes and a match for each entry of `a` suffice. Without the size
    // test, an `a` that merely lacks an entry of `b` would pass as the same.
    return a.size() == b.size() && std::ranges::all_of(a, [&](const auto& entry) {
               return b.contains(entry.first) && b.at(entry.first) == entry.second;
           });
}

std::shared_ptr<WR_INFO> VipStageWithMotions() {
    VipSeats* seats = VipSeats::Present();
    return seats && seats->IsVipNorMotionChange() ? StageLoader::Inst()->GetNowWaitroomInfo() : nullptr;
}

}  // namespace

// ---- Choosing

void ControllerBuilder::Request(AnimationOrder order, const AnimationList& aniList) {
    CharAni& ani = Ani();
    if (IsSameList(aniList, m_aniList) && !ani.m_changedFigure && !ani.m_ReLoadAni) return KeepController();
    ani.m_nowChangingAnimation = true;
    // Comes before ChoosePlan because it may set m_Figure, from which the plan is made.
    Cancel();
    ani.m_order = order;
    m_aniList = aniList;
    if (std::optional<ControllerPlan> plan = ChoosePlan()) Start(std::move(*plan));
    ani.m_changedFigure = false;
}

void ControllerBuilder::KeepController() {
    m_changedAnimation = false;
    // A repeated request leaves a running build alone, so the flag follows that build and is not
    // simply cleared.
    Ani().m_nowChangingAnimation = IsBuilding();
}

void ControllerBuilder::RebuildFromItems() {
    Ani().m_ReLoadAni = true;
    Request(Ani().m_order, AnimationList(m_aniList));
}

void ControllerBuilder::BuildForRide(DualRideAniType role) {
    Cancel();
    Start(ControllerPlan::Ride(Ani().m_Figure, Info().m_DualRideName, role, WornItems()));
    Ani().m_changedFigure = false;
}

std::optional<ControllerPlan> ControllerBuilder::ChoosePlan() const {
    FIGURE figure = Ani().m_Figure;
    std::shared_ptr<WR_INFO> vipStage = VipStageWithMotions();
    // Items outrank the scene. An NPC in a quiz scene is treated as it would be elsewhere; for the
    // others, a mode without party motions yields no plan, and nothing is built.
    if (!m_aniList.empty()) return ControllerPlan::Item(figure, WornItems(), Info(), vipStage.get());
    SCENE scene = SceneManager::NowScene();
    if (!SceneManager::IsIngameQuiz() || Info().isNpc) {
        if (vipStage) return ControllerPlan::VipRoom(figure, *vipStage);
        return scene == SCENE::SHOP ? ControllerPlan::Shop(figure) : ControllerPlan::Normal(figure);
    }
    using enum ModeDancers::PartyMotions;
    ModeDancers::PartyMotions motions = ModeRow::PlayedIn(scene).dancers.partyMotions;
    if (motions == None) return std::nullopt;
    return motions == BoardGame ? ControllerPlan::BoardGame(figure) : ControllerPlan::Quiz(figure);
}

ControllerPlan::Items ControllerBuilder::WornItems() const {
    const ActionItemData* user = ActionItemManager::GetChar(Info().m_UID());
    return {Ani().m_order, m_aniList, user && user->loadActionItem()};
}

// ---- Building

void ControllerBuilder::Cancel() {
    m_build.Stop();
    m_changedAnimation = Ani().DualRideAniLoading = false;
    Interrupt();
    BodyAnimator& body = Part<BodyAnimator>();
    // An avatar with an animator keeps its body and figure here; only one without takes them from
    // its renderer and its info.
    if (body.HasAnimator()) return;
    body.SetBody(Rnd().GetBody());
    Ani().m_Figure = Info().m_Figure;
}

void ControllerBuilder::Start(ControllerPlan plan) {
    m_build.Stop();
    m_build = Build(std::move(plan));
}

// Takes the plan by value: the coroutine still reads it after its first wait, when a reference to
// the caller's plan would dangle.
Routine ControllerBuilder::Build(ControllerPlan plan) {
    constexpr double ItemPatience = 1;
    const BuildManner& manner = MannerOf(plan.kind);
    CharAni& ani = Ani();
    ClipSlots& slots = Part<ClipSlots>();
    BodyAnimator& body = Part<BodyAnimator>();
    Busy spinner = manner.showsSpinner ? Busy::Spinner() : Busy();
    ani.m_AniState = AniState::None;
    ani.DualRideAniLoading = manner.isSharedRide;
    if (manner.restartsRide) ani.StopAnimation_Ride();
    OfferSpecialEmotes(plan);

    slots.BeginController(plan.base);
    // Clips load in the plan's order, and a later one for the same slot takes the place of the
    // earlier: that is how an item's Walk overrides the figure's own.
    for (const ControllerPlan::Clip& clip : plan.clips) co_await slots.Load(clip.slot, clip.address);
    co_await LoadProps(plan);
    body.SetController(slots.CompleteController());
    Part<BasicMotions>().SetMotions(plan.motions);
    slots.ReleaseOldController();

    if (plan.kind != ControllerPlan::Kind::Couple) Rnd().Rebind_Ride();
    if (manner.awaitsModels) {
        co_await Until([this] { return !Rnd().NowLoading(); });
        co_await body.FirstPose();
    }
    // The wait is limited, so an item that never gets ready cannot hold back the idles for good.
    if (manner.awaitsItems) co_await Within(ItemPatience, [this] { return Rnd().isInitialized(); });
    if (manner.settleSeconds > 0) co_await Seconds(manner.settleSeconds);

    ani.m_nowChangingAnimation = ani.DualRideAniLoading = false;
    m_changedAnimation = true;
    spinner.End();
    if (manner.resume == BuildManner::Resume::Never) co_return;
    // The exchange stands first so that it runs for Always too. The other way round, the short
    // circuit would leave m_ReLoadAni set, and the next request with the same list would build
    // once more.
    if (std::exchange(ani.m_ReLoadAni, false) || manner.resume == BuildManner::Resume::Always)
        Part<BasicMotions>().Resume();
}

Routine ControllerBuilder::LoadProps(ControllerPlan plan) {
    if (plan.kind == ControllerPlan::Kind::Couple) co_await Part<CouplePose>().LoadObjects();
    if (plan.props.empty()) co_return;
    Rnd().LoadEmotionObj(plan.props, plan.propBones, -1, true);
    co_await Until([this] { return Rnd().GetEmotionObjectCount() == 0; });
}

// The emote picker shows the local player what the worn items can do.
void ControllerBuilder::OfferSpecialEmotes(const ControllerPlan& plan) {
    if (plan.kind == ControllerPlan::Kind::Couple) return;
    Ref<PlayerInfo> player = PlayerInfo::Inst();
    bool isPlayer = player && player->m_UID == Info().m_UID();
    // Cleared before the role is looked at, so that the emotes of earlier items vanish even when
    // the new plan offers none.
    if (isPlayer) player->ClearSpecialAnimation();
    if (!plan.specialsRole) return;
    Part<FaceCues>().SetHasPremiumAcc(true);
    for (const EquipInfo* item : Info().GetEquipAllSpecialItem())
        if (item->TableType == TABLE_TYPE::PARTS) Rnd().ResetPositionPart(static_cast<const PartsInfo*>(item)->Type);
    // What stands above applies to other avatars as well; only the local player has a list of
    // emotes to fill.
    if (!isPlayer) return;
    for (const auto& row : ItemMotions::GetSpecialAllAni(Info(), Ani().m_Figure, *plan.specialsRole))
        player->AddSpecialAnimation(row->AnimatorString);
}
