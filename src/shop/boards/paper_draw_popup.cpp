/*
 * Keeps a price and a callback while the question is open, and calls back once if the player
 * agrees and can pay.
 */
#include "shop/boards/paper_draw_popup.h"

#include "core/screens/ui_manager.h"
#include "core/texts/text_enum.h"
#include "platform/ui/label.h"

REFLECT(PaperDrawPopup, Component, FIELDS(m_dic, m_myPrice, m_buyPrice), METHODS(Yes, No))

void PaperDrawPopup::Popup(const std::string& question, const DrawPrice& price, Callback<void()> onYes) {
    m_price = price;
    m_onYes = std::move(onYes);
    Object().SetActive(true);
    m_dic->SetText(question);
    m_myPrice->Show(price, price.Owned());
    m_buyPrice->Show(price);
}

void PaperDrawPopup::Yes() {
    // The purse is read again at the click. If it doesn't suffice, the question stays open with
    // its callback.
    if (m_price.Owned() < m_price.amount)
        return UIManager::Inst()->Popup_Message(TextEnum::PaperDraw_EmptyMoney, {m_price.Name()});
    // Taken out first, because Close empties m_onYes.
    Callback<void()> onYes = std::exchange(m_onYes, {});
    Close();
    onYes();
}

void PaperDrawPopup::Close() {
    m_onYes = {};
    Object().SetActive(false);
}
