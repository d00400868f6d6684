#pragma once
#include "games/game_records.h"
#include "platform/scene/scene_object.h"

class Label;
class ParticleSystem;
class Sprite;
class WaypointPath;

// A tile of the board, with what it is worth.
struct RPS_MapTile {
    enum Type { Ladder = 2, Snake = 3 };
    enum GoldType { Nothing, Value, OwnedValue, TaxUp };

    DICEOFFATE_MAP_DATA tileInfo;
    Ref<SceneObject> place;
    Ref<SceneObject> money;  // its value or its factor; none on a plain tile
    Ref<Label> label;
    Ref<SceneObject> effect;
    int nowTexValue = 0;
    bool nowHide = false;  // it shines no more

    glm::vec3 Position() const { return place->Position(); }
    bool LeadsOn() const { return tileInfo.Tile_Type == Ladder || tileInfo.Tile_Type == Snake; }
};

// The board of the dice game. It builds itself from the server's tiles, shows the pot, and walks avatars along. Tiles
// are counted from 1; 0 is before the board.
class RPS_MapController : public Component {
    COMPONENT(RPS_MapController)
public:
    void OnFrame() override;

    // False when the board has other tiles than the server.
    bool Initialize(int prizeMoney, const std::vector<DICEOFFATE_MAP_DATA>& mapDatas, DiceGoodsType goods);
    RPS_MapTile& GetTileData(int tile);  // the nearest one there is
    int TileCount() const { return int(m_mapTiles.size()); }
    Ref<SceneObject> TopView() const { return m_tfTopViewCamera; }

    // ---- Marks
    void ShowMoveFlag(int startTile, int endTile);
    void HideMoveFlag();
    void ShowTurnFlag(int tile);

    // ---- Walks. One at a time; a new one ends the last.
    void TargetMove(SceneObject& target, int start, int end);       // tile by tile
    void TargetMoveEvent(SceneObject& target, int start, int end);  // straight: ladders and snakes
    void StopMove();
    bool IsMoving() const { return m_isMove; }

    // ---- Values
    void SetTexUp(float scale);
    void ActionTexUpAll();
    void SetTileState(int tile);
    void TileStateAll();
    void PlayTexEffect(int scaleTile, float seconds);
    void HideTexEffect();
    float DoubleEffectSeconds() const { return m_doubleEffectSeconds; }

    // ---- The pot
    void SetGoldType(int level);
    void SetPrizeMoney(int money) { m_changeMoney = float(money); }
    void PlayGold(glm::vec3 at, int gold);
    void PlayEnding();

    glm::vec3 GetOutSlotPosition(int slot) const;  // from 1
    int GetOutSlot() { return ++m_nowOutSlot; }

private:
    void AddMoney(RPS_MapTile& tile, DiceGoodsType goods);
    void AddWay(const RPS_MapTile& tile);
    void Walk(SceneObject& target, const std::vector<glm::vec3>& points);
    Routine MoveProcess(Ref<SceneObject> target);
    Routine EndTexEffect(float seconds);
    void ShowMoney() const;

    // As the board's template has them.
    Ref<SceneObject> m_tiles, m_goStartPoint, m_goEndPoint, m_tfGold, m_tfTopViewCamera, m_ladder, m_snake, m_outSlots;
    Ref<SceneObject> m_goTexMoney, m_effectDoubleTile, m_effectDoubleCharacter;
    Ref<ParticleSystem> m_charEffect, m_effectRun, m_effectEnding;
    Ref<Sprite> m_spPrizeMoneyIcon;
    Ref<Label> m_lbPrizeMoney;
    Ref<WaypointPath> m_wayPointMove;
    float m_objectMoveSpeed = 4, m_moneySpeed = 1.4f, m_doubleEffectSeconds = 1.5f;

    std::vector<RPS_MapTile> m_mapTiles;
    bool m_isMove = false;
    Routine m_ieMoveProcess, m_ieTexEffect;
    float m_nowMoney = 0, m_changeMoney = 0;
    int m_nowOutSlot = 0;
};
