#pragma once
#include "core/waiting/busy.h"
#include "platform/scene/scene_object.h"

class Button;
class DecorationItemSlider;
class DecorationSlot;
enum class COUPLE_TYPE : int;
struct EquipInfo;

// A panel that browses what decorates a page: one kind at a time, and one item at a time on the cards of a slider. An
// item that is turned to is tried on. Each kind comes back to the item that it has shown last.
class DecorationBrowser : public Component {
    COMPONENT(DecorationBrowser)
public:
    void OnCreate() override;
    void OnDisable() override;

    void RefreshSlot();  // its item is worn now, or bought
    COUPLE_TYPE CurrentItemType() const { return Now().kind; }

protected:
    using Items = std::vector<const EquipInfo*>;
    struct Shelf {
        COUPLE_TYPE kind;
        std::string tab;  // the sprite of its button; "_off" is added while another kind is on show
        Items items;
        uint32_t selected = 0;
    };

    void AddShelf(COUPLE_TYPE kind, const std::string& tab);
    void Select(COUPLE_TYPE kind, uint32_t id);  // what the kind shows, when it is on show next
    void ShowKind(COUPLE_TYPE kind);
    void TakeOffTried();  // what is worn shows again
    DecorationSlot& Slot() const;

    virtual Items ListOf(COUPLE_TYPE kind) const = 0;
    virtual uint32_t Worn(COUPLE_TYPE kind) const = 0;
    virtual bool MayBrowse() const { return true; }
    virtual void TryOn(COUPLE_TYPE kind, const EquipInfo& item) = 0;
    virtual void TryOnWorn(COUPLE_TYPE kind) = 0;
    virtual bool IsTryingOn() const = 0;  // something of it is on its way

private:
    Shelf& Now() { return m_shelves[m_now]; }
    const Shelf& Now() const { return m_shelves[m_now]; }
    bool Turn(bool isNext);
    Routine WaitForPictures();

    Ref<DecorationItemSlider> Slider;
    std::vector<Ref<Button>> m_Tabs;  // in the order in which the shelves are added
    std::vector<Shelf> m_shelves;
    size_t m_now = 0;
    Busy m_busy;
};
