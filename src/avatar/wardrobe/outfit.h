#pragma once
#include "avatar/model/figure_char.h"

struct ItemInfo;
struct PartsInfo;
struct SetInfo;

// The rules of trying on. What is put on pushes out what it clashes with; what is taken off gives way to what the
// player really wears, or to the body type's own. The shop tries on catalogue items. The closet tries on copies that
// the player owns, and so has their inventory slots to keep beside the look.
class Outfit {
public:
    explicit Outfit(FigureChar& look, FigureChar_Slot* slots = nullptr) : m_look(look), m_slots(slots) {}

    // A skin needs a face that is drawn in its tone too.
    bool Allows(const PartsInfo& part) const;
    bool Allows(const AccessoryInfo& accessory) const;

    void PutOn(const PartsInfo& part, int slot);
    void PutOn(AccessoryInfo& accessory, int slot);
    void PutOn(const SetInfo& set, int slot);
    void TakeOff(const PartsInfo& part);
    void TakeOff(const AccessoryInfo& accessory, bool bringsBackWorn);
    void TakeOff(const SetInfo& set);
    void Empty(ACCESSORY_TYPE type);  // nothing comes back
    // What the player wears and `gone` had pushed out: in its place, and a premium accessory wherever that belongs.
    void BringBackWorn(const AccessoryInfo& gone, bool alsoInItsPlace = true);

    bool Shows(const ItemInfo& item, int slot) const;
    void Moved(const ItemInfo& item, int slot);  // a copy that it shows lies in another slot now

    bool IsOfPlayersFigure() const;
    void WearUsual(PARTS_TYPE type);
    static FigureChar UsualLook(FIGURE figure);  // bare for a body type that has no parts of its own

private:
    bool IsCovered(PARTS_TYPE type) const;
    bool ShowsWorn(const AccessoryInfo& worn) const;
    void Wear(PARTS_TYPE type, int id, int slot);
    void WearSet(int id, SET_TYPE type, int slot);
    void BringBack(AccessoryInfo& worn);

    FigureChar& m_look;
    FigureChar_Slot* m_slots;
};
