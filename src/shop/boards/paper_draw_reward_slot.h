#pragma once
#include "platform/scene/component.h"

class DrawPrizeView;
class Label;
class MoveLabel;
class PaperDraw_UI;
class Sprite;
struct PaperdrawReward;

// A prize in the list beside the board, and how many of it the player has drawn.
class PaperDraw_RewardSlot : public Component {
    COMPONENT(PaperDraw_RewardSlot)
public:
    void Init(std::shared_ptr<PaperdrawReward> reward, PaperDraw_UI& board);
    void UpdateCount();

private:
    std::shared_ptr<PaperdrawReward> m_RewardData;
    Ref<PaperDraw_UI> m_paperDrawUI;

    Ref<DrawPrizeView> m_prize;
    Ref<MoveLabel> m_ItemName;
    Ref<Label> m_labelCount;
    Ref<Sprite> m_ground;
};
