/*
 * Works through a list of catalogue items, buys each one for its periods or dyes it through the
 * colours of its group, and deletes what it bought. Begin picks the progress file and starts Run,
 * which hands each item to BuyAndGiveUp or DyeThrough; these coroutines wait for the shop and for
 * deletions before they go on. The steps share the current item, period and position and the
 * copies just bought or dyed, so only one run may be active at a time. The position is saved along
 * the way, so that a later run can continue, and a panel shows the count and the messages.
 */
#include "diag/auto_buying_manager.h"

#include "avatar/model/player_info.h"
#include "core/screens/ui_manager.h"
#include "data/catalogue/item_table.h"
#include "data/inventory/inventory_table.h"
#include "data/inventory/item_manager.h"
#include "events/event_hub.h"
#include "platform/device/culture.h"
#include "platform/device/device.h"
#include "platform/device/files.h"
#include "platform/scene/scene.h"
#include "platform/template/templates.h"
#include "platform/ui/label.h"
#include "platform/ui/panel.h"
#include "platform/ui/progress_bar.h"
#include "requests/shop/net_component_item_delete.h"
#include "shop/alchemy/recipe_material.h"
#include "shop/net_scenario_shop.h"
#include "shop/prices/currency.h"
#include "shop/prices/periods.h"
#include "shop/prices/price_tag.h"

REFLECT(AutoBuyingManager, Component, FIELDS(Progress, Percent, TextList, Container),
        METHODS(StartBuying, ContinueBuying, StartBuyingAll, ContinueBuyingAll, StartDyeing, ContinueDyeing,
                StartDyeingAll, ContinueDyeingAll, OnToggleContainer))

// ---- The panel

Ref<AutoBuyingManager> AutoBuyingManager::Create() {
    return Templates::Create("Prefab/AutoBuying", &UIManager::Inst()->UIRoot())->Get<AutoBuyingManager>();
}

void AutoBuyingManager::OnStart() {
    EventHub::OnItemBuyingFailResult.Add(this, &AutoBuyingManager::SetFailReason);
    // The panel is made transparent, not deactivated, so the component goes on working unseen.
    if (PlayerInfo::Inst()->m_isLive) Object().Get<Panel>()->SetAlpha(0);
}

void AutoBuyingManager::OnToggleContainer() {
    Container->SetActive(!Container->IsSelfActive());
}

void AutoBuyingManager::InitCount(int maxCount) {
    // The maximum has to be stored first, because SetCount shows it and divides by it.
    m_maxCount = maxCount;
    SetCount(0);
}

void AutoBuyingManager::SetCount(int currentCount) {
    Percent->SetText(fmt::format("{}/{}", currentCount, m_maxCount));
    // A run over an empty list has a maximum of 0, which must not become a divisor. The casts keep
    // the fraction: 3 of 12 gives 0.25, where integer division would give 0.
    Progress->Set(m_maxCount == 0 ? 0 : float(currentCount) / float(m_maxCount));
}

void AutoBuyingManager::Add(const std::string& text, const std::string& about) {
    constexpr size_t SHOWN = 60;
    m_lines.push_back(text.empty() ? about : text + " " + about);
    std::string shown;
    // Shows the newest line first and at most 60 of them, while m_lines keeps the rest. With 100
    // lines, i runs from 100 down to 41, which shows the indices 99 to 40. The test i > 0 ends the
    // loop before the unsigned counter could wrap.
    for (size_t i = m_lines.size(); i > 0 && m_lines.size() - i < SHOWN; --i) shown += m_lines[i - 1] + "\n";
    TextList->SetText(shown);
}

void AutoBuyingManager::SetFailReason(const std::string& reason) {
    // While the container is hidden, a failed purchase neither adds a line nor stops the run.
    if (!Container->IsActive()) return;
    Add(reason, "");
    StopBuying();
}

std::string AutoBuyingManager::Entry() const {
    // Follows m_item without a check, so callers need a current item; StopBuying tests for one
    // first.
    return fmt::format("{},{},{},{}", EnumName(m_item->TableType), m_item->ID, m_item->ItemName.str(),
                       EnumName(m_period));
}

// ---- A run

// The last line of the file says how many items are done.
int AutoBuyingManager::ReadProgress() const {
    std::optional<std::string> text = Files::Exists(m_path) ? Files::Read(m_path) : std::nullopt;
    if (!text) return 0;
    // Without a line break, rfind gives npos, and npos + 1 wraps to 0, so the whole text is
    // parsed. Text that is no number counts as 0. The clamp needs m_maxCount from InitCount: a
    // saved 7 with only 5 items becomes 5, and the loop in Run has nothing left to do.
    return std::clamp(Culture::ParseInt(text->substr(text->rfind('\n') + 1)).value_or(0), 0, m_maxCount);
}

void AutoBuyingManager::WriteProgress() const {
    // The number must stay on the last line, where ReadProgress looks for it. The entry above it
    // is not read back.
    Files::Write(m_path, fmt::format("{}\n{}", Entry(), m_position));
}

void AutoBuyingManager::Begin(Work work, bool isAll, bool isFromStart) {
    if (RunningBuyingProcess()) return;
    // Buying and dyeing keep separate files, so one does not overwrite the position of the other.
    // The path must be set, and an old file deleted, before Run reads the progress.
    m_path = Files::DataFolder() + (work == Work::Buying ? "/buyingList.txt" : "/dyeingList.txt");
    if (isFromStart) Files::Delete(m_path);
    m_run = Run(work, isAll);
}

void AutoBuyingManager::StopBuying() {
    // The exchange lets only the first call of a run through, so several failures log the entry
    // once. The flag merely asks: Run and DyeThrough test it between steps, so a purchase under
    // way is still finished and given up.
    if (!RunningBuyingProcess() || std::exchange(m_isStopped, true)) return;
    if (m_item) Add("", Entry());
}

std::vector<std::shared_ptr<ItemTableClass>> AutoBuyingManager::ListOf(Work work, bool isAll) const {
    const ItemTable& catalogue = *ItemManager::Item();
    const ItemTable::Lists& lists = PlayerInfo::Inst()->m_Gender == GENDER::MALE ? catalogue.Male : catalogue.Female;
    // A copy, so that erasing below leaves the catalogue's own lists whole.
    auto items = isAll ? lists.AllItem : lists.NewItem;
    std::erase_if(items, [&](const auto& item) {
        ITEM_CONDITION condition = item->Condition();
        bool isSold = condition != ITEM_CONDITION::NONE && condition != ITEM_CONDITION::BASIC &&
                      condition != ITEM_CONDITION::SOLDOUT;
        // The condition counts only for the full list; new items stay whatever theirs is. Dyeing
        // also drops items without a dyeing group, from both lists.
        return (isAll && !isSold) || (work == Work::Dyeing && !catalogue.GetDyeingGroupID(item->TableType, item->ID));
    });
    return items;
}

Routine AutoBuyingManager::Run(Work work, bool isAll) {
    auto items = ListOf(work, isAll);
    // Clears what the last run left behind, so that a stop before the first item does not log an
    // old entry.
    m_item = nullptr;
    m_isStopped = false;
    if (work == Work::Dyeing && items.empty()) {
        UIManager::Inst()->Popup_OK("조건에 해당되는 아이템이 존재하지 않습니다.");
        co_return;
    }
    InitCount(int(items.size()));
    int done = ReadProgress();
    SetCount(done);
    for (size_t i = size_t(done); i < items.size() && !m_isStopped; ++i) {
        // Index plus one is both the number of items done and the index at which to continue:
        // after items[6] the file says 7, and the next run starts with items[7].
        m_position = int(i) + 1;
        m_item = ItemManager::Item()->GetItemInfo(items[i]->TableType, items[i]->ID);
        if (!m_item) {
            // An item without information is logged and passed over; the run goes on with the next
            // one.
            Add("아이템 정보 없음!", fmt::format("{},{}", EnumName(items[i]->TableType), items[i]->ID));
        } else if (work == Work::Buying) {
            for (DAY period : PeriodsOf(m_item->BuyDate)) {
                if (m_isStopped) break;
                m_period = period;
                co_await BuyAndGiveUp();
            }
        } else if (m_item->BuyDate == BUY_DATE::D) {
            // Buy takes the period from m_period, so it has to be set before DyeThrough. Items
            // with another BuyDate only move the count.
            m_period = DAY::UNLIMITED;
            co_await DyeThrough();
        }
        SetCount(m_position);
    }
    Device::Vibrate();
}

// ---- Buying. Only what the run has bought is given up.

AutoBuyingManager::Copies AutoBuyingManager::OwnedOf(TABLE_TYPE type) {
    Copies copies;
    // Keeps pairs of slot and ID, taken as a snapshot to compare with after a purchase or a
    // composition.
    for (const auto& [slot, item] : ItemManager::Inventory()->GetBuyableItemList(type)) copies.emplace(slot, item->ID);
    return copies;
}

std::vector<AutoBuyingManager::Copy> AutoBuyingManager::NewOf(TABLE_TYPE type, int id, const Copies& before) {
    std::vector<Copy> copies;
    // A copy is new when its pair of slot and ID was not there before. With (3, 100) before and
    // (3, 100), (5, 100) after, only slot 5 counts for ID 100. A slot that now holds another ID
    // counts as new too.
    for (auto [slot, present] : OwnedOf(type))
        if (present == id && !before.contains({slot, id})) copies.push_back({type, slot, id});
    return copies;
}

Routine AutoBuyingManager::Buy() {
    auto entry = std::make_shared<ItemTableClass>(m_item->TableType, m_item->ID);
    PriceTag price = PriceTag::Of(*entry, m_period, nullptr);
    bool isChecked = price.currency == PRICE_TYPE::GAMEMONEY || price.currency == PRICE_TYPE::CASH ||
                     price.currency == PRICE_TYPE::GOLD;
    // For the other currencies both the balance and the expected value are 0, so the comparison at
    // the end stays silent.
    auto balance = [&] { return isChecked ? Currency::Of(price.currency)->balance() : 0; };
    int64_t expected = isChecked ? balance() - price.price : 0;
    // Has to be taken before BuyItem, or the new copy could not be told from those the player
    // already had.
    Copies before = OwnedOf(m_item->TableType);
    Ref<NetScenario_Shop> shop = Scene::FindFirst<NetScenario_Shop>();
    shop->BuyItem(entry, price);
    // The wait also ends when the shop object is gone; otherwise the run would hang or ask a
    // missing object.
    co_await Until([shop] { return !shop || !shop->IsBuying(); });
    m_bought = NewOf(m_item->TableType, m_item->ID, before);
    // With a balance of 1000 and a price of 300, 700 is expected, and anything else is logged. A
    // failed purchase that leaves 1000 is logged as well.
    if (balance() != expected) Add("클라이언트와 서버간의 아이템 금액 차이가 발생!", Entry());
}

Routine AutoBuyingManager::BuyAndGiveUp() {
    co_await Buy();
    // Saved before the deletion, so a run cut short while giving up does not buy this item again
    // when continued.
    WriteProgress();
    // Loops over a copy, because the coroutine is suspended inside the loop and m_bought is a
    // member that other code can change meanwhile.
    for (const Copy& copy : std::vector(m_bought)) co_await GiveUp(copy);
}

Routine AutoBuyingManager::GiveUp(Copy copy) {
    Scene::FindFirst<NetScenario_Shop>()->DeleteItem(copy.type, copy.slot, copy.id, false, eItemDelectType::DELECT);
    // Waits for each deletion to end, so that they go one after another.
    co_await Until([] { return !PlayerInfo::Inst()->NowDeleting; });
}

// ---- Dyeing. Each colour is made of the one before.

Routine AutoBuyingManager::DyeThrough() {
    co_await Buy();
    if (!m_bought.empty()) {
        const ItemTable& catalogue = *ItemManager::Item();
        m_dyed = m_bought.front();
        // Set anew for each item. Dye clears it when a material runs short, and the loop below
        // then skips the remaining colours.
        m_canBeDyed = true;
        int group = catalogue.GetGroupID(m_item->TableType, m_item->ID);
        for (const ItemInfo* colour : catalogue.GetGroupItem(m_item->TableType, group))
            if (m_canBeDyed && !m_isStopped) co_await Dye(colour->ID);
    }
    WriteProgress();
    // Gives up m_dyed rather than the copy first bought, since dyeing may have changed its ID and
    // slot. This also happens after a stop.
    if (!m_bought.empty()) co_await GiveUp(m_dyed);
}

Routine AutoBuyingManager::Dye(int id) {
    const ItemTable& catalogue = *ItemManager::Item();
    const ItemInfo* colour = ItemManager::Item()->GetItemInfo(m_item->TableType, id);
    std::string name = fmt::format("{},{},{}", EnumName(colour->TableType), colour->ID, colour->ItemName.str());
    auto recipe = catalogue.GetCompositionTable(colour->TableType, colour->ID, CompositionType::Dyeing);
    // Returning early leaves m_dyed as it was, so the next colour starts from the last one that
    // worked.
    if (!recipe) co_return Add("염색 레시피 없음!", name);
    bool isRandom = recipe->isDrawing == 1;
    // The bought copy already has this colour, so a fixed recipe for it is skipped. A random
    // recipe is still carried out.
    if (!isRandom && colour == m_item) co_return;

    const ItemInfo* present = ItemManager::Item()->GetItemInfo(m_dyed.type, m_dyed.id);
    auto materials = RecipeMaterial::Of(*recipe, [present](const Composition_MatrialData&) { return present; });
    for (const RecipeMaterial& material : materials) {
        // Stops at the first material that falls short: 3 owned of 5 needed logs "재료 부족!", and
        // none owned logs "재료 없음!".
        m_canBeDyed = material.Owned() >= material.needed;
        if (!m_canBeDyed) co_return Add(material.Owned() == 0 ? "재료 없음!" : "재료 부족!", material.item->ItemName);
    }
    std::optional<std::vector<DyeingReqData>> request = RecipeMaterial::Request(materials);
    if (!request) co_return Add("합성 실패!", name);
    for (DyeingReqData& material : *request)
        if (material.ItemType == m_dyed.type && material.ItemID == m_dyed.id) material.itemSlot = m_dyed.slot;
    std::vector<int> expected;
    // Must be worked out before Compose, which uses the materials up: 10 owned and 3 needed leaves
    // 7 expected.
    for (const RecipeMaterial& material : materials) expected.push_back(material.Owned() - material.needed);

    Copies before = OwnedOf(m_dyed.type);
    Ref<NetScenario_Shop> shop = Scene::FindFirst<NetScenario_Shop>();
    std::optional<ComposedItem> made = co_await shop->Compose(*recipe, *request);
    if (!made) Add("합성 실패!", name);
    for (size_t i = 0; i < materials.size(); ++i) {
        const ItemInfo& item = *materials[i].item;
        // For a random recipe only items of type MATERIAL are compared, since the result may be
        // the very item that was put in, which would upset its count.
        if (materials[i].Owned() == expected[i] || (isRandom && item.TableType != TABLE_TYPE::MATERIAL)) continue;
        Add("재료 갯수에 차이가 발생!", fmt::format("{},{}", item.ItemName.str(), materials[i].needed));
    }
    if (!made) co_return;
    // It may lie in the place of what it was made of.
    std::vector<Copy> newest = NewOf(made->itemType, made->itemID, before);
    // If a random recipe gives the same ID in the same slot again, the pair is not new and the
    // list is empty; the old slot is then kept. A new ID in that slot, such as (4, 21) after (4,
    // 20), is found as new.
    m_dyed = newest.empty() ? Copy{made->itemType, m_dyed.slot, made->itemID} : newest.front();
}
