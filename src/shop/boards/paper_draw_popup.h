#pragma once
#include "platform/scene/scene_object.h"
#include "shop/boards/draw_price.h"

// Asks whether the player wants to pay a price, beside what the player has. It lies on the draw board.
class PaperDrawPopup : public Component {
    COMPONENT(PaperDrawPopup)
public:
    // Only a yes that can be paid is told.
    void Popup(const std::string& question, const DrawPrice& price, Callback<void()> onYes);
    void Yes();
    void No() { Close(); }
    void Close();

private:
    DrawPrice m_price;
    Callback<void()> m_onYes;

    Ref<Label> m_dic;
    Ref<DrawPriceView> m_myPrice, m_buyPrice;
};
