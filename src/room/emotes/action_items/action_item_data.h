#pragma once

enum class FIGURE : int;
struct EquipInfo;
struct FigureChar;

// An action item is something worn that has a second set of motions, and an emote that switches between the two. This
// is what a room knows of one user's. Items are the catalogue's entries.
class ActionItemData {
public:
    using Items = std::vector<const EquipInfo*>;

    // ---- What the catalogue says. "Normal" are the motions of an item that is switched off.
    static bool IsActionItem(const EquipInfo& item);
    static Items GetEquipActionItems(const FigureChar& look);
    static bool IsWorn(const EquipInfo& item, const FigureChar& look);
    static const EquipInfo* FindEmotionIDFromItemTableClass(int emotionID, FIGURE figure);  // the one that brings it
    static std::string SpecialMotionOf(const EquipInfo& item, bool isNormal);  // a file's name; empty for none
    static std::string GetAnimatorFromAnimationTable(const std::string& motion, FIGURE figure, bool isNormal);
    static int GetEmotionIDFromItemTable(const EquipInfo& item, FIGURE figure);  // 0 for none

    // ---- This user's
    void SetActionItem(const EquipInfo& item);  // switches it on
    void RemoveActionItem(const EquipInfo& item) { std::erase(useActionItem, &item); }
    bool IsLoadActionItemPlayDirection(const EquipInfo& item) const;  // it is off, so its emote would switch it on
    void SwitchPlayedItem();
    void LoadActionItem(const EquipInfo* item);  // takes only an action item, or none
    const EquipInfo* loadActionItem() const { return m_loadActionItem; }
    const EquipInfo* IsNewEquipActionItem(const FigureChar& look) const;
    bool Wears(const EquipInfo& item) const;  // as an action item, by the room's record of the user

    uint32_t uid = 0;
    FIGURE fIGURE{};
    Items useActionItem;              // those that are switched on
    int PlayActionItemEnotionID = 0;  // of the emote that is about to switch one

private:
    const EquipInfo* m_loadActionItem = nullptr;  // whose two sets of motions the avatar has
};
