#pragma once
#include "requests/shop/net_component_compose.h"

struct Composition_MatrialData;
struct CompositionTable;
struct ItemInfo;

// Whether the player has enough of a material. EQUIP: all of it is there, but worn.
#define EEMPTY_TYPE_LIST(X) X(CLEAN, 0) X(EQUIP, 1) X(COUNT, 2)
ENUM(eEMPTY_TYPE, EEMPTY_TYPE_LIST)

// One material of a recipe, and what the player has of it. Rented copies don't count.
struct RecipeMaterial {
    // Says which item of a group stands for the group.
    using ChooseMember = std::function<const ItemInfo*(const Composition_MatrialData&)>;
    // The materials of a recipe, in its order. Empty places, and items that the catalogue lacks, are left out.
    static std::vector<RecipeMaterial> Of(const CompositionTable& recipe, const ChooseMember& choose);
    // As the server wants them; none unless all are there.
    static std::optional<std::vector<DyeingReqData>> Request(const std::vector<RecipeMaterial>& materials);

    const ItemInfo* item = nullptr;
    int needed = 0;

    int Owned() const;
    eEMPTY_TYPE IsEnough() const;  // EQUIP also when the first copy is worn and others would do: dyeing asks for it
    std::optional<DyeingReqData> GetReqMatData() const;  // of the copies that aren't worn; none when they don't suffice
};
