#pragma once
#include "net/request/event_component.h"
#include "platform/scene/component.h"
#include "social/decorating/worn_asset.h"

class CharacterWindowUI_Slide;
class NetComponent_CharacterInfo;
class Preview;
enum class GENDER : int;
struct EquipInfo;
struct ItemInfo;

// The player's avatar beside the market's lists, on the stage of the player's card. It tries on what they hold.
class MarketUI_Preview : public Component {
    COMPONENT(MarketUI_Preview)
public:
    void OnCreate() override;

    Routine View();
    void Close();
    void Equip(EquipInfo& item);
    void UnEquip(const EquipInfo& item);
    bool IsEquip(const ItemInfo& item) const;
    void Default();  // the player's own look
    GENDER GetGender() const;
    Ref<Preview> GetPreview() const { return m_preview; }

private:
    void Changed();
    Routine Settle();

    Ref<CharacterWindowUI_Slide> m_charwin;
    Request<NetComponent_CharacterInfo> m_NetPreview;
    Ref<Preview> m_preview;
    WornAsset m_background;
    Routine m_settling;
};
