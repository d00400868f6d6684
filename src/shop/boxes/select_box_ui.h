#pragma once
#include "shop/boxes/popup_item_select.h"

// Lets the player choose one of the things in a box. It has an object of its own, which goes when that is done.
class SelectBoxUI : public Component {
    COMPONENT(SelectBoxUI)
public:
    void OnCreate() override;
    void OnDestroy() override;
    void Popup(int id, const std::string& itemName);

private:
    void ClickItem(int slot);
    Routine Ask(int slot);
    void SelectBoxSuccess(int id, bool isSuccess);
    void CloseSelectBox();

    PopupItemSelect::Contents m_List;
    int ItemID = 0;
    bool m_isSent = false;
    Routine m_asking;
};
