/*
 * Turns the places of a recipe into items and checks them against the inventory. Of builds the
 * list and leaves it to the caller's function which member stands for a group. Owned counts worn
 * copies too, while Request goes through GetReqMatData, which counts only the spare ones.
 */
#include "shop/alchemy/recipe_material.h"

#include "avatar/model/player_info.h"
#include "core/rules/custom_function_items.h"
#include "data/catalogue/item_table.h"
#include "data/inventory/inventory_table.h"
#include "data/inventory/item_manager.h"

using ItemList = InventoryTable::ItemList;

static bool IsWorn(const ItemInfo& item, const ItemTableClass& copy) {
    return PlayerInfo::Inst()->CheckEquipped(item, copy.SlotNum);
}

static ItemList CopiesOf(const ItemInfo& item) {
    return ItemManager::Inventory()->GetInfiniteItem(item.TableType, item.ID);
}

static ItemList SpareCopiesOf(const ItemInfo& item) {
    ItemList copies = CopiesOf(item);
    std::erase_if(copies, [&](const auto& copy) { return IsWorn(item, *copy); });
    return copies;
}

std::vector<RecipeMaterial> RecipeMaterial::Of(const CompositionTable& recipe, const ChooseMember& choose) {
    std::vector<RecipeMaterial> materials;
    for (const auto& place : recipe.matrials) {
        // A null place or an ID of 0 is one that the recipe doesn't use.
        if (!place || place->id == 0) continue;
        const ItemInfo* item =
            place->isGroup ? choose(*place) : ItemManager::Item()->GetItemInfo(place->GetTableType(), place->id);
        if (item) materials.push_back({item, place->itemCount});
    }
    return materials;
}

std::optional<std::vector<DyeingReqData>> RecipeMaterial::Request(const std::vector<RecipeMaterial>& materials) {
    std::vector<DyeingReqData> request;
    for (const RecipeMaterial& material : materials) {
        std::optional<DyeingReqData> data = material.GetReqMatData();
        // All or nothing: one material that falls short makes the whole request null.
        if (!data) return std::nullopt;
        request.push_back(*data);
    }
    return request;
}

int RecipeMaterial::Owned() const {
    return CustomFunction::GetTableClassItemCount(item->TableType, CopiesOf(*item));
}

eEMPTY_TYPE RecipeMaterial::IsEnough() const {
    auto first = ItemManager::Inventory()->GetInvenItem(item->TableType, item->ID);
    if (!first) return eEMPTY_TYPE::COUNT;
    if (IsWorn(*item, *first)) return eEMPTY_TYPE::EQUIP;
    if (Owned() < needed) return eEMPTY_TYPE::COUNT;
    int spare = CustomFunction::GetTableClassItemCount(item->TableType, SpareCopiesOf(*item));
    // Enough in all but too few spare means that worn copies are in the way: a count of 3 with 1
    // spare and 2 needed gives EQUIP, not COUNT.
    return spare < needed ? eEMPTY_TYPE::EQUIP : eEMPTY_TYPE::CLEAN;
}

std::optional<DyeingReqData> RecipeMaterial::GetReqMatData() const {
    ItemList spare = SpareCopiesOf(*item);
    // The test for an empty list stands on its own because front below needs a copy, even if
    // needed were 0.
    if (spare.empty() || CustomFunction::GetTableClassItemCount(item->TableType, spare) < needed) return std::nullopt;
    const ItemTableClass& copy = *spare.front();
    return DyeingReqData{copy.TableType, copy.SlotNum, needed, copy.ID};
}
