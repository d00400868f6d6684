#pragma once
#include "platform/scene/scene_object.h"

class CustomButtonSingle;
class DragScrollView;
class ItemPicture;
class Label;
class MoveLabel;
class TradeSellWindow;
struct ItemInfo;
struct ItemTableClass;

// Something in the sell window that the player can offer. A touch chooses it and adds one piece, and more while it is
// held.
class TradeMaterial : public Component {
    COMPONENT(TradeMaterial)
public:
    void Init(int index, const ItemTableClass& item, const ItemInfo& info, TradeSellWindow& window);
    void SetScrollable(bool isScrollable);
    void Focusing() { m_Focus->SetActive(true); }
    void Unfocusing() { m_Focus->SetActive(false); }

private:
    Ref<ItemPicture> m_picture;
    Ref<MoveLabel> m_MoveLabel;
    Ref<Label> m_ItemCount;
    Ref<SceneObject> m_Focus, m_CoolTime;
    Ref<DragScrollView> m_Drag;
    Ref<CustomButtonSingle> m_Button;
};
