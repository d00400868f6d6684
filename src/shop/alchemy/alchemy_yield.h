#pragma once

struct ItemInfo;
struct ItemTableClass;
struct MaterialInfo;
enum class TABLE_TYPE : int;
enum class eItemDelectType : int;

// A material that an item turns into when it is taken apart. The player gets one kind of those that it could give.
struct AlchemyYield {
    static std::vector<AlchemyYield> Of(const ItemTableClass& copy);

    // How much powder or paint an item for cash gives. A pet's stone isn't counted.
    static int GetCountAlchemyItemRemove(eItemDelectType kind, TABLE_TYPE type, int id);
    static const MaterialInfo* PowderOf(TABLE_TYPE type, int id);  // none unless it is hair, a top, legwear or shoes

    eItemDelectType kind{};
    const MaterialInfo* material = nullptr;
    int count = 0;
};
