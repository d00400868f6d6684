/*
 * Turns table rows into plans without loading a clip. Each factory collects pairs of slot and
 * bundle address in `clips`, and most put the rows and state names that belong to them in
 * `motions`. Item and Ride start from Normal when they have no Stand1 of their own to use, and
 * their rows then follow the figure's in `clips`. Missing rows are skipped here; ClipSlots later
 * lets a slot without a clip show Stand1.
 */
#include "avatar/animation/controllers/controller_plan.h"

#include "avatar/animation/animation_manager.h"
#include "avatar/animation/controllers/item_motions.h"
#include "avatar/model/char_info.h"
#include "data/catalogue/item_records.h"
#include "platform/device/culture.h"
#include "room/emotes/emotion_manager.h"
#include "room/room_records.h"

namespace Planning {

using Row = MotionSet::Row;
using Table = AnimationManager::Motions;

static void AddClip(ControllerPlan& plan, const std::string& slot, const std::shared_ptr<AniInfo_Base>& row) {
    if (row) plan.clips.push_back({slot, row->ABInfo});
}

static void AddIdle(ControllerPlan& plan, MotionSet::Rows& idles, const std::string& slot, const Row& row) {
    if (!row) return;
    AddClip(plan, slot, row);
    idles.push_back(row);
    // Lets the idle be asked for by its row's name as well as by its slot. emplace keeps the first
    // entry: a row named "Rest" that fills all three slots leads to Stand1.
    if (row->AniType != slot) plan.motions.statesByName.emplace(row->AniType, slot);
}

static Table NormalRows(FIGURE figure) {
    Table rows;
    for (const char* slot : {"Stand1", "Stand2", "Stand3", "Walk", "Wait"})
        rows[slot] = AnimationManager::GetNormalAniInfo(figure, slot);
    return rows;
}

static void AddStandWalkAndWait(ControllerPlan& plan, const Table& rows) {
    for (const char* slot : ControllerPlan::IdleSlots) AddIdle(plan, plan.motions.idles, slot, rows.get(slot));
    for (const char* slot : {"Walk", "Wait"}) AddClip(plan, slot, rows.get(slot));
}

// A stage names up to three idles; the last one fills the slots that are left.
static void TakeStageRows(Table& rows, FIGURE figure, const WR_INFO& stage) {
    auto take = [&](const char* slot, const std::string& name) {
        if (Row row = AnimationManager::GetNormalAniInfo(figure, name)) rows[slot] = row;
    };
    std::vector<std::string> idles = Text::Split(stage.Animation_Idle, '|');
    // With "A|B", Stand1 takes A and Stand2 takes B; for Stand3, min(2, 1) picks B again. A name
    // without a row leaves the figure's own in place.
    for (size_t i = 0; i < ControllerPlan::IdleSlots.size() && !idles.empty(); ++i)
        take(ControllerPlan::IdleSlots[i], idles[std::min(i, idles.size() - 1)]);
    take("Walk", stage.Animation_Walk);
}

// ---- Quizzes and board games, whose motions are emotes

static std::shared_ptr<EmotionAniInfo> AddEmote(ControllerPlan& plan, FIGURE figure, const std::string& name,
                                                const std::string& slot) {
    Ref<EmotionManager> emotes = EmotionManager::Inst();
    std::shared_ptr<EmotionAniInfo> row = emotes ? emotes->GetEmotionAniInfo(name, figure) : nullptr;
    AddClip(plan, slot, row);
    if (row) plan.motions.statesByName[name] = slot;
    return row;
}

static MotionSet::Rows AddEmoteIdles(ControllerPlan& plan, FIGURE figure, const std::string& name,
                                     const std::string& slot) {
    MotionSet::Rows idles;
    for (const char* number : {"1", "2", "3"}) {
        std::shared_ptr<EmotionAniInfo> row = AddEmote(plan, figure, name + number, slot + number);
        if (!row) continue;
        // The table's row is shared, so a copy takes the new name. "QZ_Stand" and "1" give the
        // AniType "QZ_Stand1", which statesByName leads to the slot "Stand1".
        idles.push_back(std::make_shared<CharacterAniInfo>(*row));
        idles.back()->AniType = name + number;
    }
    return idles;
}

// ---- Items and rides

// The idles and walks of a table, as far as `isWanted` names them.
static void AddItemRows(ControllerPlan& plan, const Table& rows, const std::function<bool(const char*)>& isWanted) {
    auto add = [&](const char* slot) {
        Row row = isWanted(slot) ? rows.get(slot) : nullptr;
        AddClip(plan, slot, row);
        return row;
    };
    // Collected apart from the plan's idles, which they replace as a whole and only if there is at
    // least one. Otherwise the idles that came from Normal stay.
    MotionSet::Rows idles;
    for (const char* slot : ControllerPlan::IdleSlots)
        if (isWanted(slot)) AddIdle(plan, idles, slot, rows.get(slot));
    add("Walk");
    plan.motions.walkBegin = add("WalkBegin");
    plan.motions.walkEnd = add("WalkEnd");
    if (idles.empty()) return;
    plan.motions.idles = idles;
    plan.motions.walk = rows.get("Walk");
}

static void AddActionRows(ControllerPlan& plan, const Table& rows, bool loadsSpecial) {
    // The prefix gives these clips slots of their own beside the ordinary ones: "SpecialEmotion"
    // goes to "ActionSpecialEmotion".
    for (std::string slot : ItemMotionSlots)
        if (slot != "SpecialEmotion" || loadsSpecial) AddClip(plan, "Action" + slot, rows.get(slot));
    for (const char* slot : ControllerPlan::IdleSlots)
        if (Row row = rows.get(slot)) plan.motions.actionIdles.push_back(row);
    plan.motions.actionWalkBegin = rows.get("WalkBegin");
    plan.motions.actionWalkEnd = rows.get("WalkEnd");
}

static std::string Digits(std::string text) {
    std::erase_if(text, [](char letter) { return letter < '0' || letter > '9'; });
    return text;
}

// A crafted item's table has several rows for one slot; the number in the item's clip name picks one.
static void AddCraftedRow(ControllerPlan& plan, const Table& rows, const std::string& slot, const std::string& family,
                          const CharInfo& avatar) {
    if (!avatar.GetAlchemySpecialItem(family)) return;
    std::vector<std::string> pieces = Text::Split(avatar.GetAlchemySpecialAniName(family), '_');
    // The number is read from the second piece, so a clip name without an underscore picks
    // nothing.
    if (pieces.size() < 2) return;
    // Numbers are compared as text, leading zeros included: a piece "m07" gives "07", which
    // matches a row "Walk07" but not "Walk7". The first match ends the search.
    for (const auto& [name, row] : rows)
        if (Culture::ContainsIgnoreCase(name, slot) && Digits(name) == Digits(pieces[1]))
            return AddClip(plan, name, row);
}

static bool YieldsToVipStage(const CharInfo& avatar) {
    // One worn part with a non-empty ItemAni_Unuse is enough; with no special items the answer is
    // no.
    return std::ranges::any_of(avatar.GetEquipAllSpecialItem(), [](const EquipInfo* item) {
        return item->TableType == TABLE_TYPE::PARTS && !item->ItemAni_Unuse.empty();
    });
}

}  // namespace Planning

ControllerPlan ControllerPlan::Normal(FIGURE figure) {
    ControllerPlan plan;
    Planning::AddStandWalkAndWait(plan, Planning::NormalRows(figure));
    return plan;
}

ControllerPlan ControllerPlan::Shop(FIGURE figure) {
    ControllerPlan plan;
    auto add = [&](const char* name, const char* slot) {
        MotionSet::Row row = AnimationManager::GetNormalAniInfo(figure, name);
        Planning::AddClip(plan, slot, row);
        return row;
    };
    if (MotionSet::Row idle = add("ShopIdle", "Stand1")) {
        // A copy, because the row belongs to the table. It is renamed after the slot that plays
        // it, since "ShopIdle" is no state of this plan.
        plan.motions.idles = {std::make_shared<CharacterAniInfo>(*idle)};
        plan.motions.idles[0]->AniType = "Stand1";
    }
    plan.motions.shopBuy = add("ShopBuy", "ShopBuy");
    plan.motions.shopBuyHair = add("ShopBuyHair", "ShopBuyHair");
    add("Wait", "Wait");
    return plan;
}

ControllerPlan ControllerPlan::VipRoom(FIGURE figure, const WR_INFO& stage) {
    Planning::Table rows = Planning::NormalRows(figure);
    Planning::TakeStageRows(rows, figure, stage);
    ControllerPlan plan;
    Planning::AddStandWalkAndWait(plan, rows);
    return plan;
}

ControllerPlan ControllerPlan::BoardGame(FIGURE figure) {
    ControllerPlan plan;
    plan.base = "AniCtrl/DiceOfFate";
    plan.motions.idles = Planning::AddEmoteIdles(plan, figure, "QZ_Stand", "Stand");
    plan.motions.keepsFirstIdles = true;
    return plan;
}

ControllerPlan ControllerPlan::Quiz(FIGURE figure) {
    // Each pair is an emote's name and the slot that plays it. They differ in places, as with
    // "Success4" in "Fun" and "Fail4" in "Bigfail", so AddEmote records the way from one to the
    // other.
    static constexpr std::pair<const char*, const char*> slotsOfEmotes[] = {
        {"Start", "Start"},       {"Select", "Select"}, {"Success1", "Success"}, {"Success2", "Success2"},
        {"Success3", "Success3"}, {"Success4", "Fun"},  {"Fail1", "Fail"},       {"Fail2", "Fail2"},
        {"Fail3", "Fail3"},       {"Fail4", "Bigfail"}};
    ControllerPlan plan;
    plan.base = "AniCtrl/Quiz";
    plan.motions.idles = Planning::AddEmoteIdles(plan, figure, "QZ_Stand", "Stand");
    Planning::AddClip(plan, "Walk", AnimationManager::GetNormalAniInfo(figure, "Walk"));
    plan.motions.wonderIdles = Planning::AddEmoteIdles(plan, figure, "Wonder", "Wonder");
    for (const auto& [name, slot] : slotsOfEmotes) Planning::AddEmote(plan, figure, name, slot);
    return plan;
}

ControllerPlan ControllerPlan::Item(FIGURE figure, const Items& items, const CharInfo& avatar,
                                    const WR_INFO* vipStage) {
    using namespace Planning;
    std::string family = ItemMotions::FamilyOf(items.list), table = "anitable_" + family;
    bool isRide = items.order == AnimationOrder::Acc_Ride;
    auto isNamed = [&](const char* slot) { return items.list.contains(slot); };
    Table rows = items.hasActionItem ? AnimationManager::GetActionItemAniList(true, table, figure)
                                     : AnimationManager::GetCharacterAniListForTable(table, figure);
    // The stage's rows overwrite the item's before anything is planned, yet AddItemRows takes only
    // the slots that the item list names. Rides keep their own motions.
    if (vipStage && !isRide && YieldsToVipStage(avatar)) TakeStageRows(rows, figure, *vipStage);

    // With a Stand1 both named and present, the plan starts empty, and the figure's clips are not
    // loaded only to be replaced. Otherwise Normal fills the basic slots first.
    ControllerPlan plan = isNamed("Stand1") && rows.contains("Stand1") ? ControllerPlan() : Normal(figure);
    plan.kind = Kind::Item;
    // NONE still asks for the special emotes, only without a role on a shared ride; an empty
    // optional would offer none.
    plan.specialsRole = DualRideAniType::NONE;
    AddItemRows(plan, rows, isNamed);
    if (!isRide) {
        if (isNamed("SpecialEmotion")) AddClip(plan, "SpecialEmotion", rows.get("SpecialEmotion"));
        for (const char* slot : ItemMotionSlots)
            if (isNamed(slot) && !rows.contains(slot)) AddCraftedRow(plan, rows, slot, family, avatar);
    }
    Table actions = items.hasActionItem ? AnimationManager::GetActionItemAniList(false, table, figure) : Table();
    // An action table without Stand1 is passed over as a whole, and the figure's normal rows serve
    // the action slots instead.
    if (!actions.empty()) AddActionRows(plan, actions.contains("Stand1") ? actions : NormalRows(figure), !isRide);
    return plan;
}

ControllerPlan ControllerPlan::Ride(FIGURE figure, const std::string& rideName, DualRideAniType role,
                                    const Items& items) {
    using enum DualRideAniType;
    Planning::Table rows = AnimationManager::GetDualAniListForTable(rideName, figure, role);
    ControllerPlan plan = rows.contains("Stand1") ? ControllerPlan() : Normal(figure);
    // The range test relies on the order in which SLOT2 to SLOT6 are declared. SLOT1 lies outside
    // it and gets the kind Ride.
    plan.kind = role == SLAVE || role == SLAVE_KID || (role >= SLOT2 && role <= SLOT6) ? Kind::Passenger : Kind::Ride;
    plan.motions.idlesInOrder = role != SOLO && role != SLOT1;
    Planning::AddItemRows(plan, rows, [](const char*) { return true; });
    if (rows.contains("SpecialEmotion") || items.list.contains("SpecialEmotion")) plan.specialsRole = role;
    if (!AnimationManager::IsMultiRide(rideName)) return plan;
    for (const auto& [slot, row] : rows) {
        if (row->Multi == 0) continue;
        plan.props.insert(plan.props.end(), row->Obj_InfoList.begin(), row->Obj_InfoList.end());
        plan.propBones.insert(plan.propBones.end(), row->Add_BipList.begin(), row->Add_BipList.end());
        // Props and bones belong together by index. After a first row with two props and one bone,
        // the bones are padded with an empty name to two, so that the next row's begin at index 2
        // like its props.
        plan.propBones.resize(plan.props.size());
    }
    return plan;
}

ControllerPlan ControllerPlan::Couple(const std::vector<std::shared_ptr<CouplePoseAniInfo>>& rows) {
    ControllerPlan plan;
    plan.kind = Kind::Couple;
    // Only the first three rows count, one for each idle slot. The plan's motions stay empty.
    for (size_t i = 0; i < std::min(rows.size(), IdleSlots.size()); ++i) Planning::AddClip(plan, IdleSlots[i], rows[i]);
    return plan;
}
