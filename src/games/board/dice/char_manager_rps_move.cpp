/*
 * Shows one move as a chain of coroutines: a jump onto the board for a mover who starts at 0, the
 * walk, a ladder or snake, a swap with whoever stood there, then the tile's effect on money.
 * CharacterMove starts MoveProcess, which awaits these steps in turn and ends by calling the
 * loop's NextState. The steps share m_lastTile, the tile reached so far, and read outcomes such as
 * nowTile and increaseMoney from the players. EndingWinnerEvent stands apart and closes the game.
 */
#include "avatar/animation/animation_types.h"
#include "avatar/animation/char_ani.h"
#include "avatar/model/char_info.h"
#include "avatar/model/user_info.h"
#include "avatar/render/char_rnd.h"
#include "core/rules/custom_function_looks.h"
#include "core/waiting/waits.h"
#include "games/board/dice/camera_ctrl_rps.h"
#include "games/board/dice/char_manager_rps.h"
#include "games/board/dice/in_game_manager_rps.h"
#include "games/board/dice/in_game_ui_rps.h"
#include "games/board/dice/rps_character_view.h"
#include "games/board/dice/rps_map_controller.h"
#include "platform/device/chance.h"
#include "platform/scene/scene.h"

// How a roll is played out. The server has decided everything, and already moved everybody; this only shows it.

namespace {

// UNTIL_BANG lies within the fall: of 1.8 seconds, 0.3 pass before the sound and 1.5 after it.
constexpr float FALL_SECONDS = 1.8f, UNTIL_BANG = 0.3f;

InGameManager_RPS& Dice() {
    return *InGameManager_RPS::Inst();
}

void Play(const RPSPlayer& player, const char* gesture, bool isRestarted = true, bool isLoop = false) {
    player.Ani().PlayEmotion(gesture, -1, 0.95f, isRestarted, isLoop);
}

// A gesture that can't be had is over at once, and none holds the game up for long.
Awaitable<bool> Ends(const CharManager_RPS::Player& player) {
    // Held as a Ref and captured by value, so the condition can tell that the figure has gone
    // while it waits.
    Ref<CharAni> motions = player->Ani();
    return Within(4, [motions] { return !motions || (!motions->isLoadingEmotion && motions->isEndEmotion); });
}
Awaitable<bool> Begins(const CharManager_RPS::Player& player) {
    Ref<CharAni> motions = player->Ani();
    return Within(2, [motions] { return !motions || !motions->isLoadingEmotion; });
}

}  // namespace

// The uid must belong to somebody still here, since MoveProcess uses the mover without asking.
// ShowRoll checks this before it calls.
void CharManager_RPS::CharacterMove(uint32_t uid, int startTile, int endTile, float delayTime) {
    Player mover = GetCharacterData(uid);
    m_ieCharacterMove.Stop();
    m_ieCharacterMove = MoveProcess(mover, startTile, endTile, delayTime);
}

Routine CharManager_RPS::MoveProcess(Player mover, int startTile, int endTile, float delayTime) {
    RPS_MapController& map = *Dice().Map();
    m_moveUserUID = mover->UID();
    mover->isNowEmotion = false;
    map.ShowMoveFlag(startTile, endTile);
    // Tile 0 means not yet on the board. The figure is put on tile 1 once the gesture has loaded,
    // and the camera takes it up after the landing.
    if (startTile == 0) {
        Play(*mover, "RPS_Jump");
        co_await Begins(mover);
        mover->charObj->SetPosition(map.GetTileData(1).Position());
        co_await Ends(mover);
        Dice().Camera()->ChangeTarget(mover->charObj);
    }
    co_await Run(mover, startTile, endTile, false);
    map.HideMoveFlag();
    // endTile is the plain sum of start and dice, so it can pass the last tile. From 27 with 3 and
    // 4 on a board of 30 it is 34, and m_lastTile becomes 30.
    m_lastTile = std::clamp(endTile, 1, map.TileCount());

    if (RPS_MapTile tile = map.GetTileData(m_lastTile); tile.LeadsOn()) {
        bool isLadder = tile.tileInfo.Tile_Type == RPS_MapTile::Ladder;
        Dice().UI()->Icons()->ShowEvent(*mover->charObj, mover->userInfo->Figure(),
                                        isLadder ? RPS_IconPanel::Event::Ladder : RPS_IconPanel::Event::Snake);
        Dice().UI()->PlaySound(isLadder ? "RPS_ladder" : "RPS_snake", false, false, true);
        if (isLadder) {
            Play(*mover, "Select", false);
            co_await Ends(mover);
        }
        co_await Run(mover, m_lastTile, tile.tileInfo.Tile_Linked, true);
        // The swap and the gold below belong to the tile at the far end, so m_lastTile has to
        // follow.
        m_lastTile = tile.tileInfo.Tile_Linked;
    }
    mover->Ani().PlayAni(AniState::IdleStart, true, true);

    // previousTile tells where the other stood before, nowTile where the mover ends. Tile 0 is
    // left out because those off the board are in nobody's way, and so are the bankrupt.
    auto isInTheWay = [&](const Player& other) {
        return other != mover && other->previousTile != 0 && other->previousTile == mover->nowTile && !other->IsOut();
    };
    if (auto other = std::ranges::find_if(m_rankSort, isInTheWay); other != m_rankSort.end())
        co_await SwapPlaces(mover, *other, startTile);
    FaceCamera(*mover);

    // Becomes false only for a mover who has just gone bankrupt. OutSlot is then still running,
    // and putting everybody in place at once would cut into the fall.
    bool isSnapped = true;
    const DICEOFFATE_MAP_DATA tile = map.GetTileData(m_lastTile).tileInfo;
    if (tile.Tile_GoldType == RPS_MapTile::TaxUp) {
        co_await TaxUp(mover);
    } else if (tile.Tile_GoldValue != 0) {
        isSnapped = !mover->IsOut();
        co_await ShowGain(mover);
    } else {
        map.TileStateAll();
    }
    if (delayTime > 0) co_await Seconds(delayTime);
    mover->isNowEmotion = true;
    m_moveUserUID = 0;
    [[maybe_unused]] Routine itself = std::exchange(m_ieCharacterMove, {});  // what follows must not end it
    if (isSnapped) SetUserDataState(false);
    Dice().NextState();
}

// The running gesture loops and isn't ended here; the caller follows with another one. Footsteps
// wait for the gesture to load and stop when the map reports that the movement is over.
Routine CharManager_RPS::Run(Player mover, int from, int to, bool isStraight) {
    RPS_MapController& map = *Dice().Map();
    Play(*mover, "RPS_Run", true, true);
    co_await Begins(mover);
    bool isKid = CustomFunction::IsKid(mover->userInfo->Figure());
    Dice().UI()->PlaySound(isKid ? "RPS_footstep_kid" : "RPS_footstep", true, true, true);
    if (isStraight)
        map.TargetMoveEvent(*mover->charObj, from, to);
    else
        map.TargetMove(*mover->charObj, from, to);
    co_await Until([&map] { return !map.IsMoving(); });
    Dice().UI()->StopSound(true);
}

// Whoever stood there falls to where the mover has come from.
Routine CharManager_RPS::SwapPlaces(Player mover, Player other, int startTile) {
    // Both stand 0.4 to either side of the tile during the fall. The mover takes the middle only
    // when the other is gone.
    constexpr glm::vec3 ASIDE{0.4f, 0, 0};
    constexpr float UNTIL_NEXT = 0.8f;
    RPS_MapTile& tile = Dice().Map()->GetTileData(m_lastTile);
    m_targetHoleUserUID = other->UID();
    other->isNowEmotion = false;
    Dice().UI()->Icons()->ShowEvent(*tile.place, mover->userInfo->Figure(), RPS_IconPanel::Event::Swap);
    Dice().Camera()->ChangeTarget(tile.place);
    mover->charObj->SetPosition(tile.Position() + ASIDE);
    other->charObj->SetPosition(tile.Position() - ASIDE);
    FaceCamera(*mover);
    FaceCamera(*other);
    co_await Fall(other, FALL_SECONDS);
    mover->charObj->SetPosition(tile.Position());
    // A mover who came from 0 leaves no tile to fall to, so the other steps off the board and
    // neither the camera nor a jump follows.
    if (startTile != 0)
        other->charObj->SetPosition(Dice().Map()->GetTileData(startTile).Position());
    else
        StepAside(*other);
    co_await Seconds(UNTIL_NEXT);
    if (startTile != 0) {
        Dice().Camera()->ChangeTarget(other->charObj);
        Play(*other, "RPS_Jump");
        co_await Ends(other);
    }
    other->Ani().PlayAni(AniState::IdleStart, true, true);
    other->isNowEmotion = true;
    m_targetHoleUserUID = 0;
}

// The seconds count from when the gesture has loaded, and must not be fewer than UNTIL_BANG, which
// is taken off the second wait.
Routine CharManager_RPS::Fall(Player player, float seconds) {
    Play(*player, "Hole", false);
    co_await Begins(player);
    co_await Seconds(UNTIL_BANG);
    Dice().UI()->PlaySound("RPS_hole", false, false, true);
    co_await Seconds(seconds - UNTIL_BANG);
}

// ---- What the tile brings

Routine CharManager_RPS::TaxUp(Player mover) {
    constexpr float BREATH = 0.5f;
    RPS_MapController& map = *Dice().Map();
    RPS_MapTile& tile = map.GetTileData(m_lastTile);
    Dice().UI()->TaxUp()->Show(tile.tileInfo.Tile_GoldValue);
    Dice().Camera()->ShowBlind();
    co_await Seconds(BREATH);
    Dice().UI()->PlaySound("RPS_double", false, false, true);
    // The figure stays on this layer until ReturnLayer at the end, after the blind has been
    // hidden.
    mover->charObj->SetLayerDeep(Layers::Index("TargetCamera"));
    // The effect outlasts the next wait by one BREATH, so it ends with the routine. If the map
    // gives 2 seconds, the effect runs 2.5 and the whole step takes 3.
    map.PlayTexEffect(tile.tileInfo.Tile_SN, map.DoubleEffectSeconds() + BREATH);
    map.ActionTexUpAll();
    co_await Seconds(map.DoubleEffectSeconds());
    Dice().UI()->TaxUp()->Hide();
    Dice().Camera()->HideBlind();
    co_await Seconds(BREATH);
    Dice().UI()->Views()->ReturnLayer(*mover);
}

// Gold and bankruptcy are started but not awaited. Their routines are kept in members, so they run
// on after this one returns and the turn can pass meanwhile.
Routine CharManager_RPS::ShowGain(Player mover) {
    Dice().UI()->Views()->Result(*mover);
    Dice().UI()->Icons()->ShowTex(*mover->charObj, mover->userInfo->Figure(), mover->increaseMoney);
    m_ieTexEffect.Stop();
    m_ieTexEffect = GoldProcess(mover->charObj->Position(), mover->increaseMoney);
    if (mover->IsOut()) {
        Dice().UI()->Views()->Bankrupt(*mover);
        m_ieOutSlot = OutSlot(mover);
    } else {
        co_await Seconds(1);
    }
    Dice().Map()->TileStateAll();
}

Routine CharManager_RPS::GoldProcess(glm::vec3 at, int change) {
    constexpr float UNTIL_PILE = 2;
    RPS_MapController& map = *Dice().Map();
    int tier = 0;
    for (int least : Dice().MoneyTiers()) {
        ++tier;
        // The last tier that the prize reaches wins, which needs the tiers in rising order. With
        // 100, 500 and 1000 and a prize of 600 the level is 2. If none is reached, the earlier
        // level stays.
        if (Dice().PrizeMoney() >= least) m_nowTexLevel = tier;
    }
    Dice().UI()->PlaySound("RPS_coin", false, false, true);
    map.SetPrizeMoney(Dice().PrizeMoney());
    map.PlayGold(at, change);
    co_await Seconds(UNTIL_PILE);
    map.SetGoldType(m_nowTexLevel);
}

Routine CharManager_RPS::OutSlot(Player player) {
    m_outUserUID = player->UID();
    co_await Fall(player, FALL_SECONDS);
    player->charObj->SetPosition(Dice().Map()->GetOutSlotPosition(player->outSlot));
    FaceCamera(*player);
    Play(*player, "RPS_Jump");
    co_await Ends(player);
    // This gesture loops, so the bankrupt player keeps it in the slot.
    Play(*player, "RPS_Punish", false, true);
    m_outUserUID = 0;
}

// ---- The end. Everybody draws alike.

void CharManager_RPS::EndingWinnerEvent() {
    static constexpr const char *GLAD[] = {"Success", "Success2", "Success3"}, *SAD[] = {"Fail", "Fail2", "Fail3"};
    Dice().Map()->PlayEnding();
    for (const Player& player : m_rankSort) {
        // One number from 0 to 2 is drawn per player, winner or not, in the order of m_rankSort.
        // The front one counts as the winner.
        int choice = Dice().QuizRandom.Next(0, 3);
        Play(*player, player == m_rankSort.front() ? GLAD[choice] : SAD[choice], false);
    }
}
