#pragma once
#include "platform/scene/scene_object.h"
#include "requests/dealer_types.h"

class DealerUI;
class FlashPool;
class ItemPicture;
class Label;
class MoveLabel;
enum class TextEnum : int;
struct MaterialInfo;

// A material that the dealer sells or wants. A tap trades one of it.
class Itemslot_Dealer : public Component {
    COMPONENT(Itemslot_Dealer)
public:
    void Init(std::shared_ptr<Dealer_Offer> offer, DealerUI& window);
    void ItemInfoUpdate();  // how many the player has
    void OnClicked();

private:
    bool IsWanted() const { return m_Data->type == e_DEAR_PACKET_TYPE::SELL; }
    int StillTaken() const { return static_cast<const Dealer_SellData&>(*m_Data).count; }
    void DealerDataUpdateInfo();
    bool MaySell();
    bool MayBuy();
    void OnNetResult(bool isSuccess);

    std::shared_ptr<Dealer_Offer> m_Data;
    Ref<DealerUI> m_DealerUi;

    Ref<ItemPicture> m_picture;
    Ref<MoveLabel> m_name;
    Ref<Label> m_owned, m_price, m_left;
    Ref<SceneObject> m_soldOut;
    Ref<FlashPool> m_flashes;
};
