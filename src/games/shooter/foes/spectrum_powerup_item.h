#pragma once
#include "games/shooter/kit/foes.h"
#include "platform/physics/collider2d.h"
#include "platform/scene/scene_object.h"

class Spectrum_Cat;
class Spectrum_PowerupItem_Split;
class Sprite;

// An item that the cat may take.
class Spectrum_PowerupItem : public Component, public ContactListener2D {
    COMPONENT(Spectrum_PowerupItem)
public:
    void OnCreate() override { RemoveItem(); }

    void SetItem(const std::string& spriteName, const std::string& spriteGlowName, int type, size_t slot);
    void BlinkItem();  // its time is nearly over
    void RemoveItem();
    int ItemType() const { return itemType; }

    void OnTriggerEnter2D(Collider2D& other) override;

private:
    Routine Blink();

    Ref<Sprite> spr;
    Ref<BoxCollider2D> boxCol;
    int itemType = 0;
    size_t m_slot = 0;
    Routine m_animation, m_blink;
};

// What bursts out of a box: three items that fly apart, of which the cat gets one.
class Spectrum_PowerupItem_Split : public Component, public SplitItems {
    COMPONENT(Spectrum_PowerupItem_Split)
public:
    void OnCreate() override;

    void SplitPowerupItems(glm::vec3 position);
    void TakeItem(size_t slot, int itemType);  // the others of its burst are gone
    bool CheckPowerupItem() const override;
    void ClearItems() override;

private:
    static constexpr size_t ITEMS = 3;
    struct Burst {
        std::array<Ref<Spectrum_PowerupItem>, ITEMS> items;
        Routine flight;
    };
    void SetItems(size_t slot);
    void RemovePowerupItems(Burst& burst);
    Routine Fly(size_t slot, glm::vec3 position);

    Ref<Spectrum_Cat> cat;
    std::vector<Burst> m_bursts;
};
