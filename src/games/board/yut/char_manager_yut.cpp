/*
 * Seats the players of the board game, creates their units and keeps both in step with what the
 * server reports. Build fills m_players and m_units; after that PlayMove animates a single answer,
 * and RefreshCharacterData puts the units where the server has them. Discs below the units are
 * found by a name made of team and stone, and are rebuilt whenever positions are refreshed.
 * Players who leave wait in m_leavers while a move is running, so the coroutines do not lose their
 * units halfway.
 */
#include "games/board/yut/char_manager_yut.h"

#include "avatar/model/char_ctrl.h"
#include "avatar/model/char_info.h"
#include "avatar/model/player_info.h"
#include "avatar/model/user_info.h"
#include "avatar/render/layers.h"
#include "avatar/tags/char_name_tag.h"
#include "events/event_hub.h"
#include "games/board/yut/in_game_manager_yut.h"
#include "games/board/yut/in_game_ui_yut.h"
#include "games/board/yut/yut_map_controller.h"
#include "games/board/yut/yut_slot.h"
#include "games/board/yut/yut_unit.h"
#include "games/common/player_emotes.h"
#include "platform/scene/scene.h"
#include "room/emotes/emotion_manager.h"
#include "room/room_records.h"

REFLECT(CharManager_Yut, EmotingCast)

void CharManager_Yut::OnDestroy() {
    // The units are scene objects of their own, so they are destroyed here explicitly; some may be
    // gone already.
    for (Ref<YUT_Unit> unit : m_units)
        if (unit) Scene::Destroy(unit->Object());
    EmotingCast::OnDestroy();
}

// ---- Players

// The teams sit in the order of play, beginning with who begins. A small team's players have several turns in a round.
void CharManager_Yut::TakeSeats(const YutStart& start) {
    constexpr int TURNS = 6, SEATS_OF_THREE[] = {0, 2, 4, 1, 3, 5};
    for (const YutStart::Player& entry : start.players)
        if (User user = UserOf(entry.uid)) m_players.push_back({user, entry.team, entry.order});
    // GetUserData and the lists of mates below point into m_players, so it has to be filled and
    // sorted before them.
    std::ranges::stable_sort(m_players, {}, &YutPlayer::order);

    const YutPlayer* first = GetUserData(start.firstUid);
    std::vector<TEAM> order = start.teamOrder;
    // Teams without a player in the room would otherwise get turns, and the choice among their
    // mates would divide by zero.
    std::erase_if(order, [&](TEAM team) { return !std::ranges::count(m_players, team, &YutPlayer::team); });
    auto begin = first ? std::ranges::find(order, first->team) : order.begin();
    // Turns the list round without changing its sequence: A, B, C with B beginning becomes B, C,
    // A. If the first player is unknown, the order stays as it came.
    if (begin != order.end()) std::ranges::rotate(order, begin);
    for (int turn = 0; turn < TURNS && !order.empty(); ++turn) {
        TEAM team = order[size_t(turn) % order.size()];
        std::vector<YutPlayer*> mates;
        for (YutPlayer& player : m_players)
            if (player.team == team) mates.push_back(&player);
        // turn / order.size() is the round, and the mates take the rounds in rotation. With three
        // against two, the first team has turns 0, 2 and 4, one for each player; the second has 1,
        // 3 and 5, which gives its first player 1 and 5 and the other one 3.
        mates[size_t(turn) / order.size() % mates.size()]->places.push_back(turn);
    }
    size_t largest = 0;
    for (TEAM team : order) largest = std::max(largest, PlayersOf(team));
    for (YutPlayer& player : m_players) {
        if (player.places.empty()) continue;
        // With two teams the seat is simply the first turn, so the teams alternate around the
        // board. Otherwise the table puts mates side by side: with three teams, turns 0 and 3
        // belong to the same team and become seats 0 and 1, turns 1 and 4 become 2 and 3.
        player.seat = order.size() == 2 ? player.places[0] : SEATS_OF_THREE[player.places[0]];
        // From then on the order repeats itself.
        bool playsTwice = order.size() == 2 && PlayersOf(player.team) < largest;
        // In a match of two against one, the lone player has the turns 1, 3 and 5 and keeps 1 and
        // 3. The first player of the pair has 0 and 4 and keeps only 0.
        player.places.resize(std::min<size_t>(player.places.size(), playsTwice ? 2 : 1));
    }
    m_map->SetTeams(order);
}

size_t CharManager_Yut::PlayersOf(TEAM team) const {
    return size_t(std::ranges::count(m_players, team, &YutPlayer::team));
}

// The pointer leads into m_players, so it must not be kept across RemoveLeavers, which erases from
// that vector.
const YutPlayer* CharManager_Yut::GetUserData(uint32_t uid) const {
    auto found = std::ranges::find(m_players, uid, [](const YutPlayer& player) { return player.userInfo->m_UID; });
    return found == m_players.end() ? nullptr : &*found;
}

size_t CharManager_Yut::TeamsLeft() const {
    std::set<TEAM> teams;
    // Leavers still stand in m_players while a move is running, so they are left out by hand. That
    // way the end of the game is noticed before they are removed.
    for (const YutPlayer& player : m_players)
        if (!std::ranges::count(m_leavers, player.userInfo->m_UID)) teams.insert(player.team);
    return teams.size();
}

// ---- Units

void CharManager_Yut::Build(const YutStart& start, Ref<YUT_MapController> map) {
    // TakeSeats hands the teams to m_map at its end, so the map has to be set first.
    m_map = map;
    TakeSeats(start);
    for (const YutPlayer& player : m_players)  // who leaves the room is known by it
        m_CharDic[player.userInfo->m_SlotNum] = Scene::Create(player.userInfo->NickName());
    for (const YutTeam& team : start.teams)
        for (const YutUnitPlace& place : team.units) AddUnit(place, team.team, map);
    // ShowNames and FirstUnitOf take the first match in this list, so the sorting makes it the
    // unit with the lowest index.
    std::ranges::stable_sort(m_units, {}, [](Ref<YUT_Unit> unit) { return std::pair(unit->Team(), unit->Index()); });
    // Not awaited: it runs on by itself and clears Loading when the avatars are ready.
    AwaitEverybody();
}

void CharManager_Yut::AddUnit(const YutUnitPlace& place, TEAM team, Ref<YUT_MapController> map) {
    const YutPlayer* owner = GetUserData(place.uid);
    // Units of somebody who got no seat are not created, so a lookup by GetYutUnit can come back
    // empty.
    if (!owner) return;
    SceneObject& avatar = Scene::Create(fmt::format("{}_{}", owner->userInfo->NickName(), place.unitIndex));
    CharInfo& looks = Dress(avatar, *owner->userInfo, owner->seat + 1);
    YUT_Unit& unit = avatar.Add<YUT_Unit>();
    unit.Init(looks, place.uid, team, place.unitIndex, map);
    m_units.push_back(unit);
}

Routine CharManager_Yut::AwaitEverybody() {
    constexpr float FROM_AFAR = 1.8f;  // for names that are read from the board's camera
    // Goes through a copy, since m_units may lose entries while this waits. A unit that is gone
    // counts as loaded, or the wait would not end.
    for (Ref<YUT_Unit> unit : Units(m_units)) {
        Ref<CharInfo> looks = unit ? unit->Object().Get<CharInfo>() : nullptr;
        co_await Until([looks] { return !looks || !(looks->NowLoading() || looks->IsLayerChangeCheck()); });
        if (Ref<CharNameTag> tag = looks ? looks->Object().GetInChildren<CharNameTag>(true) : nullptr)
            tag->Object().SetLocalScale(tag->Object().LocalScale() * FROM_AFAR);
    }
    ShowNames();
    Loading = false;
}

// One for all of a player's units that stand together.
void CharManager_Yut::ShowNames() {
    std::set<std::pair<uint32_t, int>> shown;
    for (Ref<YUT_Unit> unit : m_units)
        if (Ref<CharNameTag> tag = unit ? unit->Object().GetInChildren<CharNameTag>(true) : nullptr)
            tag->Object().SetActive(shown.emplace(unit->UID(), unit->Stone()).second);
}

CharManager_Yut::Units CharManager_Yut::GetTeamUnit(TEAM team) const {
    Units units;
    for (Ref<YUT_Unit> unit : m_units)
        if (unit->Team() == team) units.push_back(unit);
    return units;
}

Ref<YUT_Unit> CharManager_Yut::GetYutUnit(TEAM team, int unitIndex) const {
    for (Ref<YUT_Unit> unit : m_units)
        if (unit->Team() == team && unit->Index() == unitIndex) return unit;
    return nullptr;
}

Ref<YUT_Unit> CharManager_Yut::FirstUnitOf(uint32_t uid) const {
    auto first = std::ranges::find_if(m_units, [uid](Ref<YUT_Unit> unit) { return unit->UID() == uid; });
    return first == m_units.end() ? nullptr : *first;
}

void CharManager_Yut::HideOthers(TEAM than) {
    for (Ref<YUT_Unit> unit : m_units)
        if (unit->Team() != than) unit->Object().SetActive(false);
    for (Ref<SceneObject> ground : m_grounds)
        if (ground) ground->SetActive(false);
}

void CharManager_Yut::SetLayers() {
    for (Ref<YUT_Unit> unit : m_units) {
        const YutPlayer* owner = GetUserData(unit->UID());
        if (!owner) continue;
        int number = owner->seat + 1;
        int layer =
            unit == FirstUnitOf(unit->UID()) ? GameLayers::PlayerRenderTarget(number) : GameLayers::Player(number);
        unit->Object().SetLayerDeep(layer);
        unit->Object().Get<CharInfo>()->Layer = layer;
        // The tag hangs below the unit's object, so it gets its own layer after the deep change,
        // which would overwrite it.
        if (Ref<CharNameTag> tag = unit->Object().GetInChildren<CharNameTag>(true))
            tag->Object().SetLayerDeep(Layers::Index("Default"));
    }
}

// ---- Where they stand

void CharManager_Yut::RefreshCharacterData(const std::vector<YutTeam>& teams) {
    for (const YutTeam& team : teams) {
        // Units are grouped by stone within their team, as their place depends on how many share
        // it. Three on one stone get the indices 0, 1 and 2 of 3.
        std::map<int, std::vector<Ref<YUT_Unit>>> groups;
        for (const YutUnitPlace& place : team.units) {
            Ref<YUT_Unit> unit = GetYutUnit(team.team, place.unitIndex);
            if (unit) groups[place.stone].push_back(unit);
        }
        for (const auto& [stone, units] : groups)
            for (size_t i = 0; i < units.size(); ++i)
                units[i]->Place(stone, YUT_MapController::PlaceInGroup(i, units.size()));
    }
    SetLayers();
    MakeGrounds();
    ShowNames();
}

void CharManager_Yut::MakeGrounds() {
    // m_grounds is emptied before the rebuild, so GroundBelow cannot hand out a disc that is being
    // destroyed.
    for (Ref<SceneObject> ground : std::exchange(m_grounds, {})) Scene::Destroy(ground);
    for (Ref<YUT_Unit> unit : m_units)
        if (Ref<SceneObject> ground = unit->IsOnBoard() ? GroundBelow(*unit) : nullptr)
            ground->SetPosition(m_map->StonePosition(unit->Stone()));
}

Ref<SceneObject> CharManager_Yut::GroundBelow(const YUT_Unit& unit) {
    // Mates on the same stone come to the same name and so share a disc. The name is not updated
    // while the disc is carried along; MakeGrounds replaces it afterwards.
    std::string name = fmt::format("Ground_{}_{}", EnumName(unit.Team()), unit.Stone());
    for (Ref<SceneObject> ground : m_grounds)
        if (ground && ground->Name() == name) return ground;
    Ref<SceneObject> ground = m_map->MakeRideGround(unit.Team());
    if (!ground) return nullptr;
    ground->SetName(name);
    m_grounds.push_back(ground);
    return ground;
}

// It flies along with the group. Somebody who is still at home has none.
void CharManager_Yut::Carry(Ref<SceneObject> ground, const Units& group) const {
    constexpr float AT_HOME = 0.5f;
    glm::vec3 sum(0);
    float count = 0;
    for (Ref<YUT_Unit> unit : group) {
        if (!unit) continue;
        glm::vec3 place = unit->Object().Position();
        sum += place;
        ++count;
        if (ground)
            ground->SetActive(glm::distance(place, m_map->StartPosition(unit->Team(), unit->Index())) > AT_HOME);
    }
    // The disc lies at the average of the positions, so it stays in the middle of a group that is
    // spread out. Without a living unit it is not moved, which also avoids a division by zero.
    if (ground && count > 0) ground->SetPosition(sum / count);
}

// ---- Moves

static bool AreAtRest(const CharManager_Yut::Units& units) {
    // A unit that no longer exists counts as being at rest, so that a wait cannot hang on it.
    return std::ranges::all_of(units, [](Ref<YUT_Unit> unit) { return !unit || unit->CanEmote(); });
}

// Plays one move from start to end: it settles who walks and who is caught, starts the walk, then
// follows it frame by frame. It returns without a show if the unit is missing or no route leads to
// the target. The positions are confirmed later by RefreshCharacterData.
Routine CharManager_Yut::PlayMove(YutAnswer move) {
    const YutPlayer* player = GetUserData(move.nowUid);
    Ref<YUT_Unit> mover = player ? GetYutUnit(player->team, move.unitIndex) : nullptr;
    if (!mover) co_return;
    YutRoutes::Route route = YutRoutes::To(mover->Stone(), move.targetStone, YutRoutes::MoveCount(move.value));
    if (route.empty()) co_return;
    Units group, caught;
    for (Ref<YUT_Unit> unit : GetTeamUnit(mover->Team()))
        if (unit == mover || (mover->IsOnBoard() && unit->Stone() == mover->Stone())) group.push_back(unit);
    for (Ref<YUT_Unit> unit : m_units)
        if (unit->Team() != mover->Team() && unit->IsOnBoard() && unit->Stone() == move.targetStone)
            caught.push_back(unit);

    using Effect = YUT_MapController::Effect;
    bool isFinish = move.targetStone == YutRoutes::FINISH;
    // Stones whose number divides by 5 get the big effect: 10 is big, 7 is small.
    m_map->PlayEffect(isFinish                    ? Effect::FINISH
                      : move.targetStone % 5 == 0 ? Effect::BIG
                                                  : Effect::SMALL,
                      move.targetStone);
    for (size_t i = 0; i < group.size(); ++i) group[i]->Walk(route, YUT_MapController::PlaceInGroup(i, group.size()));
    Ref<SceneObject> ground = GroundBelow(*mover);
    // Every hop is heard, but not the one that catches somebody: that has a sound of its own.
    co_await Until([=, this, heard = mover->Stone(), last = caught.empty() ? 0 : move.targetStone]() mutable {
        int stone = mover ? mover->Stone() : heard;
        if (stone != heard) ShowNames();
        if (stone != heard && stone != last) InGameManager_Yut::Inst()->UI()->PlaySound("Yut_move", false, false, true);
        heard = stone;
        Carry(ground, group);
        return AreAtRest(group);
    });
    if (caught.empty()) co_return;

    constexpr float UNTIL_JOY = 0.8f;
    InGameManager_Yut::Inst()->UI()->PlaySound("Yut_catch", false, true, true);
    m_map->PlayEffect(Effect::THOR, move.targetStone);
    for (Ref<YUT_Unit> unit : caught) {
        if (!unit) continue;
        // The disc is looked up by the unit's stone, so this has to happen before BeCaught sends
        // the unit away.
        Scene::Destroy(GroundBelow(*unit));
        unit->BeCaught();
    }
    co_await Seconds(UNTIL_JOY);
    if (mover) co_await mover->Celebrate(int(caught.size()));
    co_await Until([caught] { return AreAtRest(caught); });
}

void CharManager_Yut::SetMoving(bool isMoving) {
    m_isMoving = isMoving;
    // The leavers that were held back during the move go now.
    if (!isMoving) RemoveLeavers();
}

// ---- Leaving

void CharManager_Yut::OnUserLeaves(const UserInfo& user) {
    m_leavers.push_back(user.m_UID);
    if (!m_isMoving) RemoveLeavers();
}

// The units of a team that still has somebody stay on the board.
void CharManager_Yut::RemoveLeavers() {
    // The list is emptied before the loop, so nobody is handled twice.
    for (uint32_t uid : std::exchange(m_leavers, {})) {
        const YutPlayer* leaver = GetUserData(uid);
        if (!leaver) continue;
        // Copied, because the pointer is no longer valid once the player is erased below.
        TEAM team = leaver->team;
        if (Ref<InGameManager_Yut> game = InGameManager_Yut::Inst()) game->UI()->ResetSlot(uid);
        std::erase_if(m_players, [uid](const YutPlayer& player) { return player.userInfo->m_UID == uid; });
        if (std::ranges::count(m_players, team, &YutPlayer::team)) continue;
        for (Ref<YUT_Unit> unit : GetTeamUnit(team)) Scene::Destroy(unit->Object());
        std::erase_if(m_units, [team](Ref<YUT_Unit> unit) { return unit->Team() == team; });
        MakeGrounds();
    }
}

// ---- Emotes: by the unit that is nearest to the finish

Ref<YUT_Unit> CharManager_Yut::Foremost(uint32_t uid, bool mustBeFree) const {
    auto left = [](Ref<YUT_Unit> unit) {
        // Up to ENTRY the distance is counted to ENTRY, beyond it to FINISH. A unit on ENTRY
        // itself therefore has 0 left. Where the distances are equal, the second value of the pair
        // prefers the higher stone.
        int end = unit->Stone() <= YutRoutes::ENTRY ? YutRoutes::ENTRY : YutRoutes::FINISH;
        return std::pair(end - unit->Stone(), -unit->Stone());
    };
    Ref<YUT_Unit> best;
    for (Ref<YUT_Unit> unit : m_units) {
        if (unit->UID() != uid || unit->Stone() == YutRoutes::FINISH || (mustBeFree && !unit->CanEmote())) continue;
        if (!best || left(unit) < left(best)) best = unit;
    }
    return best;
}

void CharManager_Yut::Emotion(int emotionID, uint32_t playUser, uint32_t targetUser) {
    const YutPlayer *player = GetUserData(playUser), *target = GetUserData(targetUser);
    std::shared_ptr<EmotionInfo> emote = EmotionManager::Inst()->GetEmotionInfo(emotionID);
    // The one who acts needs a unit that is free to do so; without one the emote is dropped. The
    // target's unit may be busy, as only its position is used.
    Ref<YUT_Unit> actor = player ? Foremost(playUser, true) : nullptr;
    if (!actor || !emote) return;
    auto nameOf = [](const YutPlayer& one) {
        return PlayerInfo::Inst()->InRotationRoom ? one.userInfo->RotationRoomNickName : one.userInfo->NickName();
    };
    CharCtrl& avatar = *actor->Object().Get<CharCtrl>();
    // Without a target, or with oneself as the target, the emote is played alone.
    if (!target || target == player) return ShowEmotion(*emote, avatar, nameOf(*player));
    // If the target has no unit short of the finish, nothing is shown.
    if (Ref<YUT_Unit> other = Foremost(targetUser, false))
        ShowEmotion(*emote, avatar, nameOf(*player), EmoteTarget{nameOf(*target), other->Object().Position()});
}
