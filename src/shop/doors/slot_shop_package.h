#pragma once
#include "platform/device/date_time.h"
#include "platform/scene/scene_object.h"
#include "requests/net_component_req_shop_secret.h"
#include "shop/shop_records.h"

class Button;
class Label;
class NetComponent_Dealer;
class Sprite;
class TouchBox;

// When the monthly shop is open: on the first day of each month.
namespace ShopPlackage_Utillity {
DateTime GetOpenTime();
DateTime GetCloseTime();
}  // namespace ShopPlackage_Utillity

// A door to a side shop. As long as it is shown, it looks every second whether its shop is open, and for how long.
class SlotShopPackage : public Component {
    COMPONENT(SlotShopPackage)
public:
    void Init(std::shared_ptr<ShopInfoData> row);  // none: there is no such shop, and no door
    bool IsInit() const { return m_isInit; }       // it knows whether it is open
    eShopSlotType Type() const { return m_Type; }
    void OnEnable() override;
    void Click();

private:
    Routine Tick();
    std::optional<DateTime> ClosingTime() const;  // none while it is closed
    void UIUpdate();

    std::shared_ptr<ShopInfoData> m_tableData;
    Request<NetComponent_ReqShopSecret> netShopSecret;
    std::optional<NetComponent_ReqShopSecret::Periods> varuvasTimeList;
    Request<NetComponent_Dealer> netDealer;
    Routine m_coTick, m_coCreate;
    bool m_isInit = false;

    eShopSlotType m_Type = eShopSlotType::NONE;
    std::string m_norSpriteName, m_pressSpriteName, m_closeSpriteName;
    Ref<Label> m_time;
    Ref<Button> m_btn;
    Ref<TouchBox> m_cal;
};

// The tile of the room list that has these doors.
class ShopPackageSlot : public Component {
    COMPONENT(ShopPackageSlot)
public:
    void Load();
    bool IsInit() const;

private:
    std::vector<Ref<SlotShopPackage>> m_shopsSlots;
};
