/*
 * Builds the board from the table's tiles and then animates it: flags, walks, tile values, shine
 * and the pot. Initialize must succeed before the rest is used, since nearly all of it looks tiles
 * up in m_mapTiles through GetTileData. A walk turns tile numbers into points, and MoveProcess
 * carries the target along them while IsMoving is true. Tile values change in two steps, SetTexUp
 * for the numbers and ActionTexUpAll for the labels. The pot only gets a goal from SetPrizeMoney,
 * and OnFrame counts the shown amount up to it.
 */
#include "games/board/dice/rps_map_controller.h"

#include "platform/physics/waypoint_path.h"
#include "platform/scene/log.h"
#include "platform/scene/scene.h"
#include "platform/scene/time.h"
#include "platform/stage/particle_system.h"
#include "platform/ui/label.h"
#include "platform/ui/sprite.h"

REFLECT(RPS_MapController, Component,
        FIELDS(m_tiles, m_goStartPoint, m_goEndPoint, m_tfGold, m_tfTopViewCamera, m_ladder, m_snake, m_outSlots,
               m_goTexMoney, m_effectDoubleTile, m_effectDoubleCharacter, m_charEffect, m_effectRun, m_effectEnding,
               m_spPrizeMoneyIcon, m_lbPrizeMoney, m_wayPointMove, m_objectMoveSpeed, m_moneySpeed,
               m_doubleEffectSeconds))

// ---- Building

bool RPS_MapController::Initialize(int prizeMoney, const std::vector<DICEOFFATE_MAP_DATA>& mapDatas,
                                   DiceGoodsType goods) {
    m_spPrizeMoneyIcon->SetSpriteName(goods == DiceGoodsType::Gold ? "dice_cash_gold" : "dice_cash_beat");
    // Both amounts start equal, so the pot shows its sum at once and OnFrame has nothing to count.
    m_nowMoney = m_changeMoney = float(prizeMoney);
    ShowMoney();
    SetGoldType(1);
    HideMoveFlag();
    HideTexEffect();

    std::vector<Ref<SceneObject>> places = m_tiles->Children();
    // Children and records are paired by position, so child 0 with record 0 becomes tile 1. On a
    // mismatch no tile is made at all.
    if (places.size() != mapDatas.size()) {
        Log::Error(
            "Error!! RPS_MapController Prefab Tiles Count is Different from Table Info Count - Prefab Tiles "
            "Count : {0}, Table Info Count : {1}",
            places.size(), mapDatas.size());
        return false;
    }
    // Tiles are added to m_mapTiles and it isn't emptied first, so this is to be called once for a
    // board.
    for (size_t i = 0; i < places.size(); ++i) {
        RPS_MapTile tile{.tileInfo = mapDatas[i], .place = places[i]};
        if (tile.tileInfo.Tile_GoldType != RPS_MapTile::Nothing) AddMoney(tile, goods);
        m_mapTiles.push_back(tile);
    }
    // A second pass, because a ladder on tile 3 may lead to tile 14, which has to be in m_mapTiles
    // before its position can be read.
    for (const RPS_MapTile& tile : m_mapTiles)
        if (tile.LeadsOn()) AddWay(tile);
    return !m_mapTiles.empty();
}

void RPS_MapController::AddMoney(RPS_MapTile& tile, DiceGoodsType goods) {
    constexpr glm::vec3 OVER_LADDERS_AND_SNAKES{0, 0.3f, -0.485f};
    tile.money = Scene::Copy(*m_goTexMoney, tile.place);
    tile.money->SetActive(true);
    tile.money->SetLocalPlace(OVER_LADDERS_AND_SNAKES, FromEuler({90, 0, 0}), tile.money->LocalScale());
    tile.money->FindChild("icon")->Get<Sprite>()->SetSpriteName(goods == DiceGoodsType::Gold ? "dice_tile_gold"
                                                                                             : "dice_tile_beat");
    // A TaxUp tile shows a factor in place of a number, so its label is hidden and its nowTexValue
    // stays 0 here.
    bool isTaxUp = tile.tileInfo.Tile_GoldType == RPS_MapTile::TaxUp;
    tile.money->FindChild("scale")->SetActive(isTaxUp);
    tile.money->FindChild("back")->SetActive(isTaxUp);
    tile.label = tile.money->FindChild("UILabel")->Get<Label>();
    tile.label->Object().SetActive(!isTaxUp);
    if (isTaxUp) {
        int factor = std::clamp(tile.tileInfo.Tile_GoldValue, 2, 4);
        tile.money->FindChild("scale")->Get<Sprite>()->SetSpriteName(fmt::format("dice_tile_double_x{}", factor));
    } else {
        tile.nowTexValue = tile.tileInfo.Tile_GoldValue;
        tile.label->SetText(std::to_string(tile.nowTexValue));
    }
    tile.effect = Scene::Copy(*m_effectDoubleTile, tile.place);
    tile.effect->SetLocalPosition(glm::vec3(0));
    tile.effect->SetActive(false);
}

// A ladder or a snake lies from its tile to where it ends.
void RPS_MapController::AddWay(const RPS_MapTile& tile) {
    constexpr glm::vec3 ABOVE{0, 0.12f, 0};
    glm::vec3 from = tile.Position(), way = GetTileData(tile.tileInfo.Tile_Linked).Position() - from;
    // A tile linked to itself gives no direction to turn to, and a length of zero.
    if (way == glm::vec3(0)) return;
    SceneObject& body =
        Scene::Copy(tile.tileInfo.Tile_Type == RPS_MapTile::Ladder ? *m_ladder : *m_snake, m_tiles->Parent());
    body.SetActive(true);
    body.SetPosition(from + ABOVE);
    body.SetRotation(LookRotation(way));
    // The template is stretched along z by the distance, which takes a model one unit long: a way
    // of (3, 0, 4) gives a z scale of 5.
    body.SetLocalScale({1, 1, glm::length(way)});
}

RPS_MapTile& RPS_MapController::GetTileData(int tile) {
    // On a board of 100 tiles, 0 gives tile 1 and 120 gives tile 100. There must be at least one
    // tile, as the clamp has no valid range on an empty board.
    return m_mapTiles[size_t(std::clamp(tile, 1, TileCount()) - 1)];
}

glm::vec3 RPS_MapController::GetOutSlotPosition(int slot) const {
    std::vector<Ref<SceneObject>> slots = m_outSlots->Children();
    return slots[size_t(std::clamp(slot, 1, int(slots.size())) - 1)]->Position();
}

// ---- Marks

static void Mark(Ref<SceneObject> flag, const RPS_MapTile& tile) {
    flag->SetActive(true);
    flag->SetPosition(tile.Position());
}

void RPS_MapController::ShowMoveFlag(int startTile, int endTile) {
    ShowTurnFlag(startTile);
    Mark(m_goEndPoint, GetTileData(endTile));
}

void RPS_MapController::HideMoveFlag() {
    m_goStartPoint->SetActive(false);
    m_goEndPoint->SetActive(false);
}

void RPS_MapController::ShowTurnFlag(int tile) {
    // Tile 0 is before the board, and GetTileData would turn it into tile 1. The flag is left as
    // it is instead.
    if (tile != 0) Mark(m_goStartPoint, GetTileData(tile));
}

// ---- Walks

void RPS_MapController::TargetMove(SceneObject& target, int start, int end) {
    std::vector<glm::vec3> points;
    // Going from 0 to 4 collects tiles 1, 2, 3 and 4. An end past the board stops at the last
    // tile.
    for (int tile = std::max(start, 1); tile <= std::min(end, TileCount()); ++tile)
        points.push_back(GetTileData(tile).Position());
    Walk(target, points);
}

void RPS_MapController::TargetMoveEvent(SceneObject& target, int start, int end) {
    // Only the two ends are used, so the end may be the lower number, as with a snake.
    Walk(target, {GetTileData(start).Position(), GetTileData(end).Position()});
}

void RPS_MapController::Walk(SceneObject& target, const std::vector<glm::vec3>& points) {
    // The last walk ends even when no new one follows. Fewer than two points, or the same place at
    // both ends, leaves the target standing and IsMoving false.
    StopMove();
    if (points.size() < 2 || points.front() == points.back()) return;
    m_wayPointMove->SetPoints(points);
    m_isMove = true;
    m_ieMoveProcess = MoveProcess(target);
}

Routine RPS_MapController::MoveProcess(Ref<SceneObject> target) {
    m_effectRun->Play();
    for (float distance = 0; distance < m_wayPointMove->Length(); distance += m_objectMoveSpeed * Time::Delta()) {
        // The target can go away between two frames. Breaking out, and not returning, lets the
        // lines after the loop still stop the effect and clear m_isMove.
        if (!target) break;
        WaypointPath::RoutePoint point = m_wayPointMove->At(distance);
        target->SetPosition(point.position);
        target->SetRotation(LookRotation(point.direction));
        m_effectRun->Object().SetPosition(point.position);
        co_await NextFrame();
    }
    // The last step seldom falls exactly on the end of the path, so the target is set there.
    if (target) target->SetPosition(m_wayPointMove->At(m_wayPointMove->Length()).position);
    m_effectRun->Stop();
    m_isMove = false;
}

void RPS_MapController::StopMove() {
    // A stopped routine doesn't reach its own last lines, so the effect and the flag are reset
    // here. The target stays where it was.
    m_ieMoveProcess.Stop();
    m_effectRun->Stop();
    m_isMove = false;
}

// ---- Values

void RPS_MapController::SetTexUp(float scale) {
    // Scales from the table's value and not from the current one, so factors don't pile up: 50 at
    // 2 gives 100, and then at 3 gives 150. Fractions are cut off.
    for (RPS_MapTile& tile : m_mapTiles) tile.nowTexValue = int(float(tile.tileInfo.Tile_GoldValue) * scale);
}

void RPS_MapController::ActionTexUpAll() {
    for (RPS_MapTile& tile : m_mapTiles)
        if (tile.label) tile.label->SetText(std::to_string(tile.nowTexValue));
}

void RPS_MapController::SetTileState(int number) {
    RPS_MapTile& tile = GetTileData(number);
    // Only OwnedValue tiles are marked, and PlayTexEffect then passes over them.
    if (tile.tileInfo.Tile_GoldType == RPS_MapTile::OwnedValue) tile.nowHide = true;
}

void RPS_MapController::TileStateAll() {
    for (int tile = 1; tile <= TileCount(); ++tile) SetTileState(tile);
}

void RPS_MapController::PlayTexEffect(int scaleTile, float seconds) {
    for (RPS_MapTile& tile : m_mapTiles) {
        if (!tile.effect || tile.nowHide) continue;
        // The tile is recognised by its Tile_SN, not by its place in the vector. It gets the
        // character effect, while the others that still shine get their own.
        bool isDoubled = tile.tileInfo.Tile_SN == scaleTile;
        tile.effect->SetActive(!isDoubled);
        if (isDoubled) Mark(m_effectDoubleCharacter, tile);
        tile.place->SetLayerDeep(Layers::Index("TargetCamera"));
    }
    // An earlier timer would otherwise end the new effect too soon.
    m_ieTexEffect.Stop();
    m_ieTexEffect = EndTexEffect(seconds);
}

Routine RPS_MapController::EndTexEffect(float seconds) {
    co_await Seconds(seconds);
    HideTexEffect();
}

void RPS_MapController::HideTexEffect() {
    m_ieTexEffect.Stop();
    m_effectDoubleCharacter->SetActive(false);
    for (RPS_MapTile& tile : m_mapTiles) {
        if (tile.effect) tile.effect->SetActive(false);
        tile.place->SetLayerDeep(Layers::Index("Default"));
    }
}

// ---- The pot

void RPS_MapController::OnFrame() {
    constexpr float SLOWEST = 20;
    if (m_nowMoney == m_changeMoney) return;
    // The speed follows the whole goal, not the difference: at 1.4, a goal of 2800 counts 2000 a
    // second, so 2000 to 2800 takes 0.4 s. Small goals still count 20 a second. The min lands
    // exactly on the goal, which lets the test above end the count, and it makes a lower goal take
    // effect in one frame.
    m_nowMoney = std::min(m_nowMoney + Time::Delta() * std::max(SLOWEST, m_changeMoney / m_moneySpeed), m_changeMoney);
    ShowMoney();
}

void RPS_MapController::ShowMoney() const {
    m_lbPrizeMoney->SetText(std::to_string(uint32_t(m_nowMoney)));
}

void RPS_MapController::SetGoldType(int level) {
    int index = 0;
    // The level is how many piles show, from the first: 2 shows two, 0 none.
    for (Ref<SceneObject> pile : m_tfGold->Children()) pile->SetActive(index++ < level);
}

// The more gold, the more coins fly.
void RPS_MapController::PlayGold(glm::vec3 at, int gold) {
    constexpr int FEWEST = 6, MOST = 40, GOLD_OF_ONE = 10;
    m_charEffect->Object().SetPosition(at);
    // Only the size counts, not the sign: 250 gives 25 coins, 30 gives the least of 6, and -900
    // the most of 40.
    m_charEffect->Emit(std::clamp(std::abs(gold) / GOLD_OF_ONE, FEWEST, MOST));
}

// The pot's amount would stand before the winner's face.
void RPS_MapController::PlayEnding() {
    // Hiding the label's parent takes along whatever else lies under it.
    m_lbPrizeMoney->Object().Parent()->SetActive(false);
    m_effectEnding->Play();
}
