#pragma once
#include "avatar/model/figure_char.h"
#include "data/catalogue/item_types.h"
#include "platform/scene/component.h"

struct ItemTableClass;

// A look that the player wants to have, on its way to the shop. It goes along into the shop's scene, which looks for
// one when it is built, tries it on, puts what can be bought into the cart, and destroys it.
//
//     if (CoordinateObject::IsForPlayer(look)) CoordinateObject::TakeToShop(look, {this, &CommunityBoard::Close});
class CoordinateObject : public Component {
    COMPONENT(CoordinateObject)
public:
    using ItemList = std::vector<std::shared_ptr<ItemTableClass>>;

    // From the lobby, a waiting room or the shop itself. `leave` closes the window that asks; it isn't called when
    // there is nothing to buy or the player may not go now, which is told.
    static void TakeToShop(const FigureChar& look, Callback<void()> leave);
    static bool IsForPlayer(const FigureChar& look);  // tells the player that it is for the other gender

    // In the shop: onto the avatar that tries things on, and into the cart. The carrier is gone then.
    void CoordiAddCart();

    void SetFigure(const FigureChar& figure) { m_figure = figure; }
    const FigureChar& GetFigure() const { return m_figure; }
    // Its items in the order of Preview::GetAllEquip, with the usual ones in place of what is sold out.
    ItemList GetAllEquip() const;

private:
    static Ref<CoordinateObject> Carry(const FigureChar& look);
    static void AddList(ItemList& list, TABLE_TYPE type, int id);

    FigureChar m_figure;
};
