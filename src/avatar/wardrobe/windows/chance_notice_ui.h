#pragma once
#include "platform/scene/component.h"

class ItemPicture;
class Label;
class MoveLabel;
class ScrollView;
enum class DAY : int;
struct BoxItemInfo;
struct ItemTableClass;
struct MagicCloset_PerInfo;

// One thing that can be won, with its chance.
class ChanceNotice_Slot : public Component {
    COMPONENT(ChanceNotice_Slot)
public:
    void Init(const BoxItemInfo& info);
    void Init(const MagicCloset_PerInfo& info);

private:
    void SetExpiration(DAY expiration);

    Ref<ItemPicture> m_picture;
    Ref<MoveLabel> labelName;
    Ref<Label> labelPercent, labelspan;
};

// Tells what a random box or the magic closet can give. A request is "GENERAL_" with the box's id, or "MAGICCLOSET".
class ChanceNoticeUI : public Component {
    COMPONENT(ChanceNoticeUI)
public:
    static bool IsChangeNoticeItem(const std::string& param);
    static std::string ConvetChanceNoticeParam(const ItemTableClass* table);
    static bool IsChanceNoticeSceneState();

    void OnEnable() override { UpdateRutine(); }
    static void OpenFor(const std::string& param);  // the shop's one; nothing happens elsewhere
    void Open(const std::string& param);
    void Close();

private:
    Routine UpdateRutine();
    void Show(const std::string& param);
    void CreateObject(size_t count);

    Ref<Label> labelTitle;
    Ref<SceneObject> objSlotRes;
    Ref<ScrollView> scrollview;
    std::string m_request;  // the newest, until it is shown
    std::vector<Ref<ChanceNotice_Slot>> listObjects;
};
