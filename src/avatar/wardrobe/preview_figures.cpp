#include "avatar/animation/char_ani.h"
#include "avatar/model/char_info.h"
#include "avatar/model/player_info.h"
#include "avatar/wardrobe/outfit.h"
#include "avatar/wardrobe/preview.h"
#include "data/catalogue/item_table.h"
#include "data/inventory/item_manager.h"
#include "platform/scene/scene.h"
#include "shop/scene/shop_camera.h"

std::vector<AccessoryInfo*> Preview::CheckCommon() const {
    std::vector<AccessoryInfo*> common;
    for (int id : m_Now->m_AccList)
        for (AccessoryInfo* worn : m_Now->GetAcc())
            if (worn->ID == id && worn->Figure == FIGURE::COMMON) common.push_back(worn);
    return common;
}

void Preview::SaveFigure() {
    (Gender() == GENDER::FEMALE ? m_FemaleFigure : m_MaleFigure) = Figure();
}

void Preview::ChangeShopFigure(FIGURE figure) {
    std::vector<AccessoryInfo*> common = CheckCommon();
    SetNowFigureChar(HangerOf(figure).shop, true);
    SaveFigure();
    if (PlayerInfo::Inst()->m_Gender == FigureChar::GenderOf(figure)) m_ShopFigure = figure;
    for (AccessoryInfo* accessory : common) Shown(false).PutOn(*accessory, -1);
}

void Preview::ChangeInvenFigure(FIGURE figure) {
    std::vector<AccessoryInfo*> common = CheckCommon();
    OrderedMap<ACCESSORY_TYPE, int> slots = m_Focusing->m_Acc;
    ShowInventorySide(m_InvenFigure = figure);
    for (AccessoryInfo* accessory : common)
        if (slots.contains(accessory->Type) && slots[accessory->Type] != -1)
            Shown(true).PutOn(*accessory, slots[accessory->Type]);
}

void Preview::ChangeFigure(FIGURE figure) {
    IsInven() ? ChangeInvenFigure(figure) : ChangeShopFigure(figure);
    if (!m_Now->m_Acc.contains(ACCESSORY_TYPE::SKIN)) SetSkin(0);
    ResetCamera();
}

void Preview::ChangeFigure(FIGURE figure, bool ischange) {
    ChangeShopFigure(figure);
    UpdateChar();
}

void Preview::OnChangeGender(GENDER gender) {
    if (m_ignoresGender) return;
    bool isMale = gender == GENDER::MALE;
    if (isMale != (Gender() == GENDER::MALE)) SaveFigure();
    ChangeFigure(isMale ? m_MaleFigure : m_FemaleFigure);
    RedrawWhenQuiet();
}

Routine Preview::RedrawWhenQuiet() {
    CloseSamples();
    Ref<CharAni> driver = m_CharInfo->GetCharAni();
    co_await Until([driver] { return !driver || !driver->m_nowChangingAnimation; });
    Redraw();
}

void Preview::ChangefigureAndEquip(FIGURE figure, const Items& list, bool isEvent, const Items& nowEquip,
                                   bool isReset) {
    for (const EquipInfo* item : nowEquip) Unequip(*item, false, false);
    ItemList wanted;
    for (const EquipInfo* item : list) wanted.push_back(std::make_shared<ItemTableClass>(item->TableType, item->ID));
    ChangeFigureAndEquip(figure, std::move(wanted), isEvent, !nowEquip.empty(), isReset);
}

Routine Preview::ChangeFigureAndEquip(FIGURE figure, ItemList list, bool isEvent, bool isUndressing, bool isReset) {
    if (isUndressing) co_await Until([this] { return !IsLoading(); });
    if (!isEvent) {
        if (figure != Figure()) ChangeShopFigure(figure);
        CloseSamples();
        m_CharInfo->SetEquip(*m_Now, false, isReset);
        co_await Until([this] { return !IsLoading(); });
        co_await NextFrame();
    }
    for (const auto& entry : list)
        if (EquipInfo* item = ItemManager::Item()->GetEquipInfo(entry->TableType, entry->ID))
            PutOn(*item, std::nullopt);
    Dress(*m_Now, false, false);
    if (Ref<ShopCamera> camera = Scene::FindFirst<ShopCamera>()) camera->Reposition();
}
