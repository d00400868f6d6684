#pragma once
#include "platform/scene/component.h"

class CodeLock;
class Label;
class PrizeView;
struct ItemInfo;
struct ItemTableClass;

// Where the master picks the prize of a punching room and dials the code that others must guess to win it.
class RoomPunchingHost : public Component {
    COMPONENT(RoomPunchingHost)
public:
    void OnStart() override;

    void OpenItemWindow();
    void OpenEvent();
    void CancelEvent();

private:
    void SetSelectedItem(std::shared_ptr<ItemTableClass> item);
    void OnEvent(bool isYes);

    Ref<Label> TitleLabel;
    Ref<PrizeView> Prize;
    Ref<CodeLock> Wheels;
    std::shared_ptr<ItemTableClass> m_item;
    const ItemInfo* m_itemInfo = nullptr;
};
