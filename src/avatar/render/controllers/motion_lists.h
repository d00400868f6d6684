#pragma once
#include "avatar/animation/animation_types.h"
#include "avatar/model/look_types.h"

struct AccessoryInfo;
struct EquipInfo;
struct PartsInfo;

// The motions that worn items bring, one list for each order. The highest order wins. A list is filed as soon as its
// item is asked for, and goes only with that item.
class MotionLists {
public:
    static AnimationOrder OrderOf(PARTS_TYPE type);
    static AnimationOrder OrderOf(const AccessoryInfo& item);

    void FilePart(const PartsInfo& item);  // one without an idle ends the list of its slot
    void FileAccessory(const AccessoryInfo& item);
    void FileCrafted(AnimationOrder order, const EquipInfo& item);
    void Remove(const EquipInfo* item);
    void Clear();

    bool Has(AnimationOrder order) const { return Find(order); }
    AnimationList Of(AnimationOrder order) const;
    AnimationList Winning(AnimationOrder& order) const;
    AnimationList Premium() const;
    AnimationList Crafted() const;  // the special emote of items that bring no idle

private:
    struct Entry {
        AnimationOrder order;
        const EquipInfo* item;
        AnimationList list;
    };
    const Entry* Find(AnimationOrder order) const;
    void File(Entry entry);

    // Their sequence decides whose idles fill the gaps of the winner. A new one takes the place that was freed last.
    std::vector<std::optional<Entry>> m_entries;
    std::vector<size_t> m_freePlaces;
};
