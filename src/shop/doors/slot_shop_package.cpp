/*
 * Runs the doors to the side shops on a tile of the room list. The tile hands each door its table
 * row, and a door with a row then repeats one routine that fetches what its kind of shop needs and
 * redraws the door. Whether a door is open is worked out in one place, from the clock and the last
 * answers, and the look, the touch box and the time left all follow from that.
 */
#include "shop/doors/slot_shop_package.h"

#include "core/tables/table_manager.h"
#include "core/time/time_manager.h"
#include "lobby/rooms/room_list_ui.h"
#include "platform/ui/button.h"
#include "platform/ui/label.h"
#include "platform/ui/touch_box.h"
#include "requests/shop/net_component_dealer.h"
#include "shop/dealer/dealer_ui.h"
#include "shop/monthly/monthly_ui.h"
#include "shop/widgets/time_left.h"

REFLECT(SlotShopPackage, Component,
        FIELDS(m_Type, m_norSpriteName, m_pressSpriteName, m_closeSpriteName, m_time, m_btn, m_cal), METHODS(Click))
REFLECT(ShopPackageSlot, Component, FIELDS(m_shopsSlots))

DateTime ShopPlackage_Utillity::GetOpenTime() {
    DateTime today = TimeManager::GetDateTime().Date();
    // On the 17th this adds 1 - 17 = -16 days, which gives the 1st of the same month.
    return today.AddDays(1 - today.Day());
}

DateTime ShopPlackage_Utillity::GetCloseTime() {
    return GetOpenTime().AddDays(1);
}

// ---- The tile

void ShopPackageSlot::Load() {
    std::vector<std::shared_ptr<ShopInfoData>> rows = TableManager::GetShopInfoTable();
    for (Ref<SlotShopPackage> door : m_shopsSlots) {
        // The search runs from the back, so of several rows for one kind of shop the last one
        // counts.
        auto row = std::find_if(rows.rbegin(), rows.rend(), [&](auto& shop) { return shop->ShopType == door->Type(); });
        door->Init(row == rows.rend() ? nullptr : *row);
    }
}

bool ShopPackageSlot::IsInit() const {
    return std::ranges::all_of(m_shopsSlots, &SlotShopPackage::IsInit);
}

// ---- A door

void SlotShopPackage::Init(std::shared_ptr<ShopInfoData> row) {
    m_tableData = std::move(row);
    // A door without a row has nothing to wait for and counts as ready at once. Otherwise the
    // tile's IsInit() would never become true.
    m_isInit = !m_tableData;
    Object().SetActive(m_tableData != nullptr);
    UIUpdate();
    OnEnable();
}

void SlotShopPackage::OnEnable() {
    // Init() also comes through here, so the old loop has to end before a new one starts, or two
    // would run side by side.
    m_coTick.Stop();
    if (m_tableData && IsActive()) m_coTick = Tick();
}

// Without an answer the door stays as it was, and at first shut.
Routine SlotShopPackage::Tick() {
    while (true) {
        // The periods are requested once and kept. Later rounds find them there and only compare
        // them with the clock, while the dealer is asked again in each round.
        if (m_Type == eShopSlotType::VARUVA && !netShopSecret) {
            using Net = NetComponent_ReqShopSecret;
            netShopSecret = MakeRequest<Net>();
            auto keep = [this](const Net::Entries&, const Net::Entries&, const Net::Periods& times) {
                varuvasTimeList = times;
            };
            netShopSecret->OnRecvData = {this, keep};
            netShopSecret->Refresh();
        }
        if (m_Type == eShopSlotType::VARUVA) co_await Until([this] { return varuvasTimeList.has_value(); });
        if (m_Type == eShopSlotType::DEALER) {
            if (!netDealer) netDealer = MakeRequest<NetComponent_Dealer>();
            co_await netDealer->ReqPacket(e_DEAR_PACKET_TYPE::ON_OFF);
        }
        UIUpdate();
        m_isInit = true;
        co_await Seconds(1);
    }
}

std::optional<DateTime> SlotShopPackage::ClosingTime() const {
    DateTime now = TimeManager::GetDateTime();
    auto ifOpen = [now](DateTime opens, DateTime closes) {
        // Both ends count as open.
        return opens <= now && now <= closes ? std::optional(closes) : std::nullopt;
    };
    if (m_Type == eShopSlotType::MONTHLY)
        return ifOpen(ShopPlackage_Utillity::GetOpenTime(), ShopPlackage_Utillity::GetCloseTime());
    if (m_Type == eShopSlotType::DEALER && netDealer && netDealer->Offers() && netDealer->Offers()->isopen)
        return ifOpen(netDealer->Offers()->opentime, netDealer->Offers()->closetime);
    if (m_Type == eShopSlotType::VARUVA && varuvasTimeList)
        for (auto [opens, closes] : *varuvasTimeList)
            if (auto end = ifOpen(DateTime::FromTicks(opens), DateTime::FromTicks(closes))) return end;
    return std::nullopt;
}

void SlotShopPackage::UIUpdate() {
    std::optional<DateTime> end = ClosingTime();
    // A shut door has the same sprite for both states, so a press doesn't show.
    m_btn->SetNormalSprite(end ? m_norSpriteName : m_closeSpriteName);
    m_btn->SetPressedSprite(end ? m_pressSpriteName : m_closeSpriteName);
    m_cal->SetEnabled(end.has_value());
    TimeSpan left = end ? TimeManager::LeftTime(*end) : TimeSpan();
    // Less than a second left gives an empty text, as does a closed shop with its zero span.
    m_time->SetText(left.TotalSeconds() >= 1 ? TimeLeftText(left) : "");
}

void SlotShopPackage::Click() {
    // Further taps are ignored while a window is still being opened.
    if (m_coCreate.IsRunning()) return;
    if (m_Type == eShopSlotType::DEALER) m_coCreate = DealerUI::Open(*this);
    if (m_Type == eShopSlotType::MONTHLY) m_coCreate = MonthlyUI::Open(*this);
    if (m_Type == eShopSlotType::VARUVA) RoomListUI::Inst()->GotoVaruvasShop();
}
