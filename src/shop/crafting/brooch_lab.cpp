/*
 * Lets the player fuse one brooch with three jewels. AddItem and the Remove methods fill and empty
 * the four places and redraw them through Refresh; OnFusion starts the Fuse routine once all are
 * filled. Fuse sends the request, empties the lab, fetches the changed inventories and shows the
 * granted values through Reveal. From the request to the last fetch m_isWait is set, and adding,
 * removing and a second fusion are ignored.
 */
#include "shop/crafting/brooch_lab.h"

#include "core/sound/sound_effect.h"
#include "core/sound/sound_manager.h"
#include "core/texts/text_enum.h"
#include "core/texts/text_manager.h"
#include "core/waiting/busy.h"
#include "core/widgets/texture_asset.h"
#include "data/catalogue/item_table.h"
#include "data/inventory/item_manager.h"
#include "data/inventory/item_table_class.h"
#include "platform/ui/label.h"
#include "platform/ui/sprite.h"
#include "platform/ui/tween.h"
#include "requests/feedback.h"
#include "requests/shop/net_component_compose.h"
#include "shop/closet/inventory_ui.h"
#include "shop/items/boast_button.h"

REFLECT(BroochLab, Component,
        FIELDS(m_invenUI, m_icons, m_gauges, m_values, m_popup, m_popIn, ResultItemIcon, StateLabel, m_boast),
        METHODS(RemoveItem1, RemoveItem2, RemoveItem3, RemoveItem4, OnFusion, OnOk))

namespace {

// What a brooch can bring, and how much of it.
struct BroochStat {
    STATE_TYPE type;
    // The limit for the jewels' summed maxima, the value of a full gauge, and the result that
    // Reveal paints in another colour.
    int most;
    const char* unit;
    TextEnum name;
    // Names the field of the answer that belongs to this stat, so that Reveal can read all of them
    // in one loop.
    uint32_t BroochBonus::*value;
};
// The order is shared with the widgets: m_gauges[i] and m_values[i] show row i, so a row that
// moves must move there too, and neither list may be longer than this table.
constexpr BroochStat BROOCH_STATS[] = {
    {STATE_TYPE::BEAT, 60, "%", TextEnum::BroochStateValue_Beat, &BroochBonus::beat},
    {STATE_TYPE::EXP, 60, "%", TextEnum::BroochStateValue_Exp, &BroochBonus::exp},
    {STATE_TYPE::FAM, 3, "P", TextEnum::BroochStateValue_Fam, &BroochBonus::fam},
    {STATE_TYPE::COUPLE, 6, "P", TextEnum::BroochStateValue_Couple, &BroochBonus::couple},
    {STATE_TYPE::COIN, 90, "%", TextEnum::BroochStateValue_Lucky, &BroochBonus::coin},
};

// What the fusion has changed.
constexpr USERINFO_TYPE FUSED[] = {USERINFO_TYPE::ACC_INVEN, USERINFO_TYPE::MATERIAL_INVEN,
                                   USERINFO_TYPE::GENERAL_INVEN};

}  // namespace

void BroochLab::OnCreate() {
    m_netcomponentCompose = MakeRequest<NetComponent_Compose>();
    m_boast->Boast = {this, &BroochLab::OnBoast};
}

void BroochLab::OnDestroy() {
    m_netcomponentCompose.reset();
}

// Whoever leaves during a fusion misses its answer, but not what it has made.
void BroochLab::OnDisable() {
    // The routine that would clear m_isWait doesn't get that far any more. Left set, the flag
    // would keep the lab locked when it is shown again.
    if (!std::exchange(m_isWait, false)) return;
    for (USERINFO_TYPE kind : FUSED) ItemManager::UpdateUserInfo(kind, false);
}

void BroochLab::Init() {
    m_brooch = nullptr;
    m_jewels = {};
    m_popup->SetActive(false);
    Refresh();
}

// ---- What lies in it

bool BroochLab::ContainMaterialList(TABLE_TYPE type, int slot) const {
    // Slot numbers are compared only within one table type, since a brooch and a jewel can have
    // the same number in their own inventories.
    auto isIt = [&](const Item& item) { return item && item->TableType == type && item->SlotNum == slot; };
    return isIt(m_brooch) || std::ranges::any_of(m_jewels, isIt);
}

// Counts by ID and not by slot, because the same jewel may fill several places at once, as long as
// the player owns that many.
int BroochLab::CountOf(int jewel) const {
    return int(std::ranges::count_if(m_jewels, [&](const Item& item) { return item && item->ID == jewel; }));
}

void BroochLab::AddItem(const Item& item) {
    if (m_isWait) return;
    if (item->TableType == TABLE_TYPE::MATERIAL) return AddJewel(item);
    if (item->TableType != TABLE_TYPE::ACCESSORY) return;
    // A second tap on the brooch that lies here takes it out; a tap on another one replaces it
    // without asking.
    bool isTakenOut = m_brooch && m_brooch->SlotNum == item->SlotNum;
    m_brooch = isTakenOut ? nullptr : item;
    Refresh();
}

void BroochLab::AddJewel(const Item& item) {
    // An empty pointer marks a free place, so this finds the first one. With all three taken, the
    // jewel is dropped below without a message.
    auto place = std::ranges::find(m_jewels, Item());
    const JewelInfo* jewel = ItemManager::Item()->GetJewelInfo(item->ID);
    const ItemInfo* info = ItemManager::Item()->GetItemInfo(item->TableType, item->ID);
    if (place == m_jewels.end() || !jewel || !info) return;
    // The count is taken before the new jewel is added: of two owned, the second still goes in
    // with 1 lying here, and a third is refused at 2.
    if (CountOf(item->ID) >= info->InvenCount()) return Feedback::Message(TextEnum::NotEnoughJewel);
    auto stat = std::ranges::find(BROOCH_STATS, jewel->StateType, &BroochStat::type);
    if (stat == std::end(BROOCH_STATS)) return;
    // The worst case counts, not the likely one: with jewels of up to 25 and 25 for BEAT, another
    // of up to 20 would make 70 and is refused, while one of up to 10 reaches 60 exactly and is
    // accepted.
    if (Expected(stat->type).second + jewel->Max > stat->most)
        return Feedback::Message(TextManager::GetText(TextEnum::OverStateValueThisItem, info->ItemName.str()));
    *place = item;
    Refresh();
}

void BroochLab::RemoveItem1() {
    if (m_isWait) return;
    m_brooch = nullptr;
    Refresh();
    m_invenUI->ReloadItem();
}

void BroochLab::RemoveJewel(size_t place) {
    if (m_isWait) return;
    m_jewels[place] = nullptr;
    Refresh();
    m_invenUI->ReloadItem();
}

// Adds up the lower and the upper ends of all jewels with this stat: 5 to 10 and 8 to 20 give 13
// to 30. Both sums start at 0, which is also the result when no jewel has the stat.
std::pair<int, int> BroochLab::Expected(STATE_TYPE stat) const {
    std::pair<int, int> sum;
    for (const Item& item : m_jewels) {
        const JewelInfo* jewel = item ? ItemManager::Item()->GetJewelInfo(item->ID) : nullptr;
        if (!jewel || jewel->StateType != stat) continue;
        sum.first += jewel->Min;
        sum.second += jewel->Max;
    }
    return sum;
}

void BroochLab::Refresh() {
    // The icons follow this order, the brooch first. There are four entries, so m_icons may not
    // hold more.
    const Item* items[] = {&m_brooch, &m_jewels[0], &m_jewels[1], &m_jewels[2]};
    for (size_t i = 0; i < m_icons.size(); ++i) {
        const Item& item = *items[i];
        const ItemInfo* info = item ? ItemManager::Item()->GetItemInfo(item->TableType, item->ID) : nullptr;
        m_icons[i]->Object().SetActive(info != nullptr);
        if (info) m_icons[i]->SetTexture(info->IconABInfo);
    }
    for (size_t i = 0; i < m_values.size(); ++i) {
        auto [least, most] = Expected(BROOCH_STATS[i].type);
        m_values[i]->SetText(most == 0 ? "" : fmt::format("{}~{}{}", least, most, BROOCH_STATS[i].unit));
        // The gauge shows the upper end of the range: 45 of 90 fills half. Without the casts the
        // integer division would give 0 for all but a full one.
        m_gauges[i]->SetFillAmount(float(most) / float(BROOCH_STATS[i].most));
    }
}

// ---- The fusion

void BroochLab::OnFusion() {
    if (!m_brooch) return Feedback::Message(TextEnum::PleaseSelectBrooch);
    // Fuse reads the ID of each jewel without a check, so no place may be empty from here on.
    if (std::ranges::count(m_jewels, Item()) != 0) return Feedback::Message(TextEnum::PleaseSelectJewel);
    if (!m_isWait) m_fusing = Fuse();
}

Routine BroochLab::Fuse() {
    Busy busy = Busy::Spinner();
    // Set before the first wait, so that taps can't change the brooch or the jewels while the
    // request is under way.
    m_isWait = true;
    std::vector<int> jewels;
    for (const Item& jewel : m_jewels) jewels.push_back(jewel->ID);
    Outcome outcome = co_await m_netcomponentCompose->RequestCompose(m_brooch->SlotNum, jewels);
    // After a failure everything stays in its place, and the player can try again at once.
    if (!outcome) {
        m_isWait = false;
        co_return;
    }
    // Init drops the lab's own pointer; this copy keeps the brooch for Reveal.
    Item brooch = m_brooch;
    Init();
    // The lock is opened only after all three fetches, so the list reloaded below and the next
    // choice rest on the new inventories.
    for (USERINFO_TYPE kind : FUSED) co_await ItemManager::Fetch(kind);
    m_isWait = false;
    m_invenUI->ReloadItem();
    Reveal(*brooch, BroochBonus(outcome.Rest));
}

void BroochLab::Reveal(const ItemTableClass& brooch, const BroochBonus& bonus) {
    // By the time the player boasts, the lab has been emptied, so OnBoast takes the slot from
    // here.
    m_preBroochSlotNumber = brooch.SlotNum;
    const ItemInfo* info = ItemManager::Item()->GetItemInfo(brooch.TableType, brooch.ID);
    ResultItemIcon->SetTexture(info ? info->IconABInfo : nullptr);
    std::string text;
    for (const BroochStat& stat : BROOCH_STATS) {
        int value = int(bonus.*stat.value);
        // Both forms take the same four arguments: separator, name, value and unit. A BEAT of 45
        // ends in "+45%", the full 60 in "[00ff00]+60%[-]". As the form is chosen while running,
        // fmt can't check it at compile time and needs fmt::runtime.
        const char* form = value == stat.most ? "{}{} [00ff00]+{}{}[-]" : "{}{} +{}{}";
        text += fmt::format(fmt::runtime(form), text.empty() ? "" : ", ", TextManager::GetText(stat.name), value,
                            stat.unit);
    }
    StateLabel->SetText(text);
    m_popup->SetActive(true);
    m_boast->Refresh();
    // Rewound first, since a tween that has already played to its end would otherwise have nothing
    // left to show at the next fusion.
    m_popIn->ResetToBeginning();
    m_popIn->PlayForward();
    SoundManager::Inst()->PlaySE(eSoundEffect::SE_ItemGet);
}

void BroochLab::OnBoast() {
    constexpr int OF_BROOCH = 1;
    ItemManager::Func()->UseItem(BoastButton::BOAST, OF_BROOCH, m_preBroochSlotNumber);
    OnOk();
}

void BroochLab::OnOk() {
    m_popup->SetActive(false);
}
