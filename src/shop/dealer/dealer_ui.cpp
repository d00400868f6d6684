/*
 * Runs the dealer's window from his welcome to its closing. OnStart launches Welcome, which asks
 * for the offers, builds the slots, brings him in, fetches what the player owns and then goes over
 * into Update, the loop that keeps asking for changes. The slots trade through RequstData and
 * answer the player through Thank and Refuse. m_isStart tells that the welcome is over; OnEnable,
 * ClickGacha and BuildPanel depend on it.
 */
#include "shop/dealer/dealer_ui.h"

#include "app/scene_manager.h"
#include "avatar/model/player_info.h"
#include "core/screens/ui_manager.h"
#include "core/screens/ui_type.h"
#include "core/tables/table_manager.h"
#include "core/texts/text_enum.h"
#include "core/texts/text_manager.h"
#include "core/time/time_manager.h"
#include "core/waiting/open_window.h"
#include "data/catalogue/item_table.h"
#include "data/inventory/item_manager.h"
#include "events/event_hub.h"
#include "platform/device/culture.h"
#include "platform/scene/scene.h"
#include "platform/ui/button.h"
#include "platform/ui/label.h"
#include "platform/ui/scroll_view.h"
#include "platform/ui/sprite.h"
#include "platform/ui/touch_box.h"
#include "requests/shop/net_component_dealer.h"
#include "shop/boards/paper_draw_ui.h"
#include "shop/characters/char_ctrl_shop_npc.h"
#include "shop/characters/shop_npc_stage.h"
#include "shop/dealer/itemslot_dealer.h"
#include "shop/widgets/flash_pool.h"
#include "shop/widgets/time_left.h"

REFLECT(DealerUI, Popup_Base, FIELDS(m_Sell, m_Buy, m_stage, m_Effect, m_time, m_wallet, m_gacha),
        METHODS(Close, ClickGacha))

using Kind = e_DEAR_PACKET_TYPE;
static constexpr int DEALERS_BOARD = 1;

void DealerUI::OnCreate() {
    EventHub::OnRecycleCoin.Add(this, &DealerUI::OnCoinInfo);
    m_net = MakeRequest<NetComponent_Dealer>();
}

Routine DealerUI::Open(Component& host) {
    return OpenWindow<DealerUI>(host, {.type = UITYPE::DEALER_UI, .life = ScreenLife::PopupOfScene});
}

void DealerUI::Close() {
    SceneManager::Inst()->RemovePopup_AddScene(UITYPE::DEALER_UI);
}

void DealerUI::OnClosePopup() {
    if (!UIManager::Inst()->IsAsking()) Close();
}

// ---- Opening

void DealerUI::OnStart() {
    UIManager::Inst()->CloseSlideMenu();
    bool hasBoard = TableManager::GetPaperDrawTable(DEALERS_BOARD) != nullptr;
    // Without a board the closed picture also serves as the pressed one, so the button shows no
    // reaction; ClickGacha tests the same table and ignores the tap.
    std::string picture = hasBoard ? "js_btn_front1" : "js_btn_front1_close";
    m_gacha->Object().Get<Button>()->SetNormalSprite(picture);
    m_gacha->Object().Get<Button>()->SetPressedSprite(hasBoard ? "js_btn_front1_click" : picture);
    m_coUpdate = Welcome();
}

Routine DealerUI::Welcome() {
    Busy busy = Busy::Spinner();
    Outcome outcome = co_await m_net->ReqPacket(Kind::ON_OFF);
    // The offers are read only after a successful answer, as the first test ends the condition
    // otherwise.
    if (!outcome || !m_net->Offers()->isopen) {
        // A lost link says nothing about whether he is there, so this message is left out then.
        if (outcome.Result != Outcome::LINK_LOST) UIManager::Inst()->Popup_Message(TextEnum::DealerShop_NotOpen);
        co_return Close();
    }
    BuildPanels();
    co_await m_stage->Enter<CharCtrl_ShopNpcDealer>(1);
    co_await UpdateInfo();
    // Set only now, so that the slots of the first build stay open to touch and an OnEnable before
    // this point doesn't start a second loop.
    m_isStart = true;
    busy.End();
    Greet();
    // Awaited inside this routine, so m_coUpdate stands for the loop as well, and OnEnable can
    // later put a fresh Update in its place.
    co_await Update();
}

// While the draw board is open, this window is hidden and its routines end.
void DealerUI::OnEnable() {
    Popup_Base::OnEnable();
    ListenToClosing();
    if (!m_isStart) return;
    m_coUpdate = Update();
    DoUpdateUiInfomation();
}

// Lines up one copy of "Slot" per offer, 171 apart: the third stands 342 to the right of the
// original. The original is hidden and serves only as the pattern, so each copy has to be
// activated.
template <class Offers>
void DealerUI::BuildPanel(SceneObject& panel, const Offers& offers) {
    constexpr float STEP = 171;
    Ref<SceneObject> original = panel.FindChild("Slot");
    original->SetActive(false);
    for (size_t i = 0; i < offers.size(); ++i) {
        SceneObject& slot = Scene::Copy(*original, panel);
        slot.SetLocalPosition(original->LocalPosition() + glm::vec3(STEP * float(i), 0, 0));
        slot.SetActive(true);
        slot.Get<Itemslot_Dealer>()->Init(offers[i], *this);
        if (m_isStart) TouchBox::ShowOther(slot);  // a tap trades at once, and was meant for yesterday's offer
        m_slots.push_back(slot.Get<Itemslot_Dealer>());
    }
    panel.GetInParents<ScrollView>(true)->ResetPosition();
}

void DealerUI::BuildPanels() {
    for (Ref<Itemslot_Dealer> slot : m_slots) {
        // Hidden first, so that the old slot is out of sight beside the new ones whenever its
        // destruction takes effect.
        slot->Object().SetActive(false);
        Scene::Destroy(slot->Object());
    }
    m_slots.clear();
    // Update compares later answers with this set, so it has to be the one from which both panels
    // are built.
    m_shown = m_net->Offers();
    BuildPanel(*m_Buy, m_shown->listBuy);
    BuildPanel(*m_Sell, m_shown->listSell);
}

// ---- While it is open

void DealerUI::OnCoinInfo(int count) {
    m_wallet->SetText(Culture::Grouped(count));
}

// Tells whether an offer is gone or has another price. A material that went from 20 to 22 counts
// as lost; one that is merely new, or whose count has changed, doesn't.
template <class Offers>
static bool HasLost(const Offers& before, const Offers& now) {
    return std::ranges::any_of(before, [&](const auto& old) {
        return std::ranges::none_of(
            now, [&](const auto& offer) { return offer->no == old->no && offer->price == old->price; });
    });
}

Routine DealerUI::Update() {
    while (true) {
        // Holds on to one answer for this turn, so that the closing time and both lists belong
        // together.
        std::shared_ptr<const Dealer_InitData> offers = m_net->Offers();
        TimeSpan left = TimeManager::LeftTime(offers->closetime);
        if (!offers->isopen || left.Ticks <= 0) co_return Close();
        // The slot of a trade still has to hear its outcome.
        bool isOutdated = HasLost(m_shown->listBuy, offers->listBuy) || HasLost(m_shown->listSell, offers->listSell);
        // When a trade holds this up, m_shown stays as it was, so the next turn finds the same
        // difference and rebuilds then.
        if (isOutdated && !IsTrading()) BuildPanels();
        m_time->SetText(TimeLeftText(left));
        co_await Seconds(1);
        // Waits for a trade's request to end before sending its own, so that the two don't
        // overlap.
        co_await Until([this] { return !m_net->IsTrading(); });
        co_await m_net->ReqPacket(Kind::ON_OFF);  // without an answer the last one counts
    }
}

Routine DealerUI::UpdateInfo() {
    co_await ItemManager::Fetch(USERINFO_TYPE::MATERIAL_INVEN);
    co_await ItemManager::Fetch(USERINFO_TYPE::COIN_INFO);
    // The slots read the player's counts from the inventory, so they come after the fetches. While
    // m_CoUpdateInfo runs, IsTrading holds, and Update doesn't replace the slots in the meantime.
    for (Ref<Itemslot_Dealer> slot : m_slots) slot->ItemInfoUpdate();
}

bool DealerUI::IsTrading() const {
    return m_net->IsTrading() || m_CoUpdateInfo.IsRunning();
}

Reply DealerUI::RequstData(Kind kind, int material) {
    return m_net->ReqPacket(kind, material);
}

std::shared_ptr<Dealer_SellData> DealerUI::NewestOffer(int material) const {
    return m_net->NewestOffer(material);
}

void DealerUI::ClickGacha() {
    if (!m_isStart) return;  // his welcome would end with the window that the board hides
    // The second test drops further taps while the board is still being opened.
    if (!TableManager::GetPaperDrawTable(DEALERS_BOARD) || m_coLoadPaperDraw.IsRunning()) return;
    m_coLoadPaperDraw = PaperDraw_UI::Open(*this, DEALERS_BOARD);
}

// ---- What he says

Ref<CharCtrl_ShopNpcDealer> DealerUI::Dealer() const {
    // May be empty, so each caller tests it before he speaks.
    return m_stage->Character().As<CharCtrl_ShopNpcDealer>();
}

void DealerUI::Greet() {
    const Dealer_InitData& offers = *m_net->Offers();
    if (Dealer())
        Dealer()->In(GetRandomItem(offers, false), GetRandomItem(offers, true), PlayerInfo::Inst()->m_Nickname);
}

void DealerUI::Thank(const Dealer_Offer& trade) {
    bool isSale = trade.type == Kind::SELL;
    // Played before the checks, so the effect appears even when the material is unknown or he
    // isn't there.
    m_Effect->Play("", isSale ? "js_info_up" : "js_info_down");
    const MaterialInfo* material = ItemManager::Item()->GetMaterialInfo(trade.no);
    if (!material || !Dealer()) return;
    const std::string &item = material->ItemName.str(), &player = PlayerInfo::Inst()->m_Nickname;
    bool isEveryday = material->RatingType == RATING_TYPE::NORMAL || material->RatingType == RATING_TYPE::MAGIC;
    // A sale gets a remark that depends on how good the price was; a purchase gets one only for
    // NORMAL and MAGIC materials.
    if (isSale)
        Dealer()->Sell(item, player, GetLevel(trade));
    else if (isEveryday)
        Dealer()->Buy(item, player);
}

void DealerUI::Refuse(TextEnum reason) {
    if (Dealer()) return Dealer()->Fail(TextManager::GetText(reason));
    UIManager::Inst()->Popup_Message(reason);
}

static RATING_TYPE RatingOf(const Dealer_Offer& offer) {
    const MaterialInfo* material = ItemManager::Item()->GetMaterialInfo(offer.no);
    return material ? material->RatingType : RATING_TYPE::NONE;
}

// Counts how many level thresholds the price has reached. A NORMAL material at 18 passes 10 and 16
// but not 21, which makes 2; at 9 it passes none. Another rating, or a price above the row's
// highest, such as 26 for NORMAL, finds no row and gives 0.
int DealerUI::GetLevel(const Dealer_Offer& wanted) {
    struct Prices {
        RATING_TYPE rating;
        int from[3], to;  // of each level, and the highest price of the last
    };
    static constexpr Prices TABLE[] = {{RATING_TYPE::NORMAL, {10, 16, 21}, 25}, {RATING_TYPE::MAGIC, {20, 31, 41}, 50}};
    RATING_TYPE rating = RatingOf(wanted);
    for (const Prices& prices : TABLE)
        if (prices.rating == rating && wanted.price <= prices.to)
            return int(std::ranges::count_if(prices.from, [&](int from) { return wanted.price >= from; }));
    return 0;
}

// Nothing is drawn by chance: the same offers give the same name. An empty list or an unknown
// material gives "...".
std::string DealerUI::GetRandomItem(const Dealer_InitData& offers, bool isBuy) {
    auto nameOf = [](const Dealer_Offer* offer) -> std::string {
        const MaterialInfo* material = offer ? ItemManager::Item()->GetMaterialInfo(offer->no) : nullptr;
        return material ? material->ItemName.str() : "...";
    };
    if (isBuy) {
        // Of several equally cheap offers the first in the list is taken.
        auto cheapest = std::ranges::min_element(offers.listBuy, {}, &Dealer_BuyData::price);
        return nameOf(cheapest == offers.listBuy.end() ? nullptr : cheapest->get());
    }
    // Everyday things come first when the price is as good.
    const Dealer_SellData* best = nullptr;
    // NORMAL is searched first and only a higher level replaces the best so far. A NORMAL at 17
    // and a MAGIC at 35 are both level 2, so NORMAL stays; a MAGIC at 45 is level 3 and wins.
    for (RATING_TYPE rating : {RATING_TYPE::NORMAL, RATING_TYPE::MAGIC})
        for (const auto& offer : offers.listSell)
            if (RatingOf(*offer) == rating && (!best || GetLevel(*offer) > GetLevel(*best))) best = offer.get();
    // The count is checked after the choice, so when he has enough of the best one the result is
    // empty, and the second best doesn't step in.
    return best && best->count < 1 ? "" : nameOf(best);
}
