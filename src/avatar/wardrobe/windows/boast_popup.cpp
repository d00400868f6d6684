#include "avatar/wardrobe/windows/boast_popup.h"

#include "app/scene_manager.h"
#include "avatar/model/player_info.h"
#include "avatar/wardrobe/boast_type.h"
#include "core/rules/custom_function_ui.h"
#include "core/texts/text_manager.h"
#include "core/widgets/texture_asset.h"
#include "data/catalogue/item_table.h"
#include "data/inventory/item_manager.h"
#include "events/event_hub.h"
#include "platform/scene/scene_object.h"
#include "platform/ui/label.h"
#include "platform/ui/tweens.h"

REFLECT(BoastPopup, Component, FIELDS(TweenPos, TweenPos2, UserName, UserName2, Text, Text2, ItemIcon, ItemIcon2))

void BoastPopup::OnCreate() {
    EventHub::OnBoastBroochBroadCast.Add(this, &BoastPopup::AddBoastInfo);
    EventHub::OnShowShoutPopup.Add(this, &BoastPopup::ShowPopup);
    EventHub::OnHideShoutPopup.Add(this, &BoastPopup::HidePopup);
    for (const auto& slide : {TweenPos, TweenPos2}) slide->SetDuration(MOVE_SPEED);
    PutAway();
}

void BoastPopup::OnDestroy() {
    EventHub::OnBoastBroochBroadCast.Remove(this, &BoastPopup::AddBoastInfo);
    EventHub::OnShowShoutPopup.Remove(this, &BoastPopup::ShowPopup);
    EventHub::OnHideShoutPopup.Remove(this, &BoastPopup::HidePopup);
}

void BoastPopup::OnFrame() {
    CustomFunction::ChangeTopLayer(Object());
}

void BoastPopup::AddBoastInfo(BoastPopup_Type type, const std::string& name, uint32_t accID, uint32_t exp,
                              uint32_t beat, uint32_t couple, uint32_t fam, uint32_t coin) {
    bool isWanted = SceneManager::NowScene() == SCENE::SHOP ? name == PlayerInfo::Inst()->m_Nickname : !m_isHide;
    if (!isWanted || (type != BoastPopup_Type::Orignal && type != BoastPopup_Type::Dyeing)) return;
    m_infoList.push_back({type == BoastPopup_Type::Dyeing, name, accID, exp, beat, couple, fam, coin});
    Object().SetActive(true);
    if (!m_coroutine.IsRunning()) m_coroutine = ShowAll();
}

Routine BoastPopup::ShowAll() {
    for (; !m_infoList.empty(); m_infoList.pop_front()) {
        Ref<TweenPosition> slide = SetBoast(m_infoList.front());
        slide->PlayForward();
        co_await Seconds(MOVE_SPEED + WAIT_TIME);
        slide->PlayReverse();
        co_await Seconds(MOVE_SPEED);
    }
    PutAway();
}

TweenPosition& BoastPopup::SetBoast(const BoastInfo& boast) {
    TweenPos->Object().SetActive(!boast.isDyeing);
    TweenPos2->Object().SetActive(boast.isDyeing);
    TABLE_TYPE kind = boast.isDyeing ? TABLE_TYPE(boast.exp) : TABLE_TYPE::ACCESSORY;
    const ItemInfo* item = ItemManager::Item()->GetEquipInfo(kind, int(boast.accID));
    TextureAsset& icon = boast.isDyeing ? *ItemIcon2 : *ItemIcon;
    icon.SetTexture(item ? item->IconABInfo : nullptr);
    if (boast.isDyeing) {
        UserName2->SetText(boast.name);
        Text2->SetText(item ? item->ItemName.str() : "");
        return *TweenPos2;
    }
    UserName->SetText(boast.name);
    Text->SetText(
        TextManager::GetText(TextEnum::BoastPopupMessage, boast.beat, boast.exp, boast.fam, boast.couple, boast.coin));
    return *TweenPos;
}

void BoastPopup::HidePopup() {
    m_coroutine.Stop();
    m_infoList.clear();
    m_isHide = true;
    PutAway();
}

void BoastPopup::PutAway() {
    for (const auto& slide : {TweenPos, TweenPos2}) {
        slide->SetEnabled(false);
        slide->SetFactor(0);
        slide->Object().SetLocalPosition(slide->From());
    }
    for (const auto& icon : {ItemIcon, ItemIcon2}) icon->Remove();
    Object().SetActive(false);
}
