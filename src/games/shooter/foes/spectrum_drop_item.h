#pragma once
#include "games/shooter/kit/foes.h"
#include "games/shooter/kit/pool.h"
#include "games/shooter/kit/shot_target.h"

class BoxCollider2D;
class Spectrum_DropItem;
class Spectrum_PowerupItem_Split;
class TargetSearch;

// A box that zigzags down. A shot opens it.
class Spectrum_ItemBox : public ShotTarget {
    COMPONENT(Spectrum_ItemBox)
public:
    void OnCreate() override;
    void Fall(float sideLimit);
    void PutAway();

private:
    bool Flashes() const override { return false; }
    void OnWornDown() override;
    Routine Zigzag(float sideLimit);

    Ref<Sprite> s;
    Ref<BoxCollider2D> b;
    std::vector<std::string> itemBoxSpriteNames;
    Ref<Spectrum_DropItem> dropItem;
    Routine m_fall, m_animation;
};

// Drops a box whenever the cat has reached a level. Homing shots look for boxes too.
class Spectrum_DropItem : public Component, public DropBoxes {
    COMPONENT(Spectrum_DropItem)
public:
    void OnCreate() override;

    void DropItemBox() override;
    void RemoveItemBox(Ref<Spectrum_ItemBox> box);  // its items burst out
    void ExplodeItemBox();                          // that of the box that was dropped last
    void RestoreItemBox(Ref<Spectrum_ItemBox> box);
    bool CheckItemBox() const override { return m_boxes.FreeCount() < m_boxes.All().size(); }
    void ClearItems() override;

    // Boxes have indices below those of all other targets.
    static bool IsBox(int index);
    void OfferBoxes(TargetSearch& search) const;
    bool GetCloseDistance(int index, glm::vec3 bulletPosition, glm::vec3& direction) const;

private:
    Ref<Spectrum_Cat> cat;
    Ref<Spectrum_PowerupItem_Split> split;
    SpectrumPool<Spectrum_ItemBox> m_boxes;
    Ref<Spectrum_ItemBox> m_last;
};
