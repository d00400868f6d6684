/*
 * Plays the popups for a new level and for a won item, and prepares what the item needs around it.
 * Both popups share Celebrate for the animation and m_isRunning for telling others that they are
 * busy. The item's popup loads its icon first, then waits until the popup it was given is no
 * longer running, so the two don't overlap. DressPrize and FetchWinnings are free functions that
 * work from a result row alone.
 */
#include "play/result/reward_popups.h"

#include "app/resources_file_define.h"
#include "core/rules/custom_function_items.h"
#include "core/sound/sound_effect.h"
#include "core/sound/sound_manager.h"
#include "core/waiting/waits.h"
#include "data/catalogue/item_table.h"
#include "data/inventory/item_manager.h"
#include "platform/ui/sprite.h"
#include "platform/ui/tween.h"
#include "play/result/result_slot.h"
#include "requests/user_info_types.h"

REFLECT(RewardPopup, Component, FIELDS(m_TweenRot))
REFLECT(GameResult_LevelUP, RewardPopup, FIELDS(m_Units, m_Tenth, m_Hundred), METHODS(Close))
REFLECT(Result_GetItem, RewardPopup, FIELDS(m_ItemIcon, m_ItemBG, m_Slot, m_SlotBG))

void RewardPopup::SetAlpha(float alpha) {
    // The clamp lets Celebrate step past either end: its 0.03 steps would take the alpha well
    // below 0 before the fade's half second is over.
    Object().Get<UiArea>()->SetAlpha(std::clamp(alpha, 0.f, 1.f));
}

Routine RewardPopup::Celebrate(eSoundEffect sound) {
    constexpr float TICK = 0.01f, SHOWN = 2.5f;
    Ref<UiArea> area = Object().Get<UiArea>();
    m_TweenRot->PlayForward();
    for (float passed = 0; passed < 0.125f; passed += TICK) {
        SetAlpha(area->Alpha() + 0.1f);
        // It grows past its size for the first 0.1 seconds and then shrinks back a little.
        Object().SetLocalScale(Object().LocalScale() + (passed < 0.1f ? 0.07f : -0.08f));
        co_await Seconds(TICK);
    }
    SoundManager::Inst()->PlaySE(sound);
    // Sets the exact size, whatever the steps above have added up to.
    Object().SetLocalScale(glm::vec3(1));
    co_await Seconds(SHOWN);
    for (float passed = 0; passed < 0.5f; passed += TICK) {
        SetAlpha(area->Alpha() - 0.03f);
        Object().SetLocalPosition(Object().LocalPosition() + glm::vec3(0, 1, 0));
        co_await Seconds(TICK);
    }
    m_TweenRot->SetEnabled(false);
    m_isRunning = false;
}

void GameResult_LevelUP::LevelUP(int level) {
    constexpr float DIGIT_WIDTH = 74, DIGIT_Y = -40;
    // The shown digits are centred: for 42 the units stand at 37 and the tens at -37, and for 7
    // the only digit stands at 0. Digits that aren't needed get an alpha of 0.
    int count = level > 99 ? 3 : level > 9 ? 2 : 1;
    int place = 0;
    for (Ref<Sprite> digit : {m_Units, m_Tenth, m_Hundred}) {
        digit->SetAlpha(place < count);
        digit->SetSpriteName(ResourcesFileDefine::Ingame_Result::GetLevelNumString(level % 10));
        digit->Object().SetLocalPosition({(float(count - 1) / 2 - float(place)) * DIGIT_WIDTH, DIGIT_Y, 0});
        level /= 10;
        ++place;
    }
    m_isRunning = true;
    SetAlpha(1);
    m_animation = Celebrate(eSoundEffect::SE_LevelUp);
}

void GameResult_LevelUP::Close() {
    // A stopped routine doesn't reach its own last lines, so the flag must be cleared here.
    // Otherwise a prize that waits for this popup would wait forever.
    m_animation.Stop();
    SetAlpha(0);
    m_isRunning = false;
}

void Result_GetItem::SetInfo(const ResultSlot& row, Ref<RewardPopup> before) {
    // Returning here leaves m_isRunning alone, so a row without a prize keeps nobody waiting.
    if (!row.isGetItem()) return;
    std::string kind = row.Has(ResultFlag::Magic) ? "result_receive_magic" : "result_receive_common";
    m_Slot->SetSpriteName(kind + "_slot");
    m_SlotBG->SetSpriteName(kind + "_bg");
    if (std::shared_ptr<ABInfo> icon = DressPrize(row, m_ItemBG)) Present(icon, before);
}

Routine Result_GetItem::Present(std::shared_ptr<ABInfo> icon, Ref<RewardPopup> before) {
    m_isRunning = true;
    m_ItemIcon->SetTexture(co_await LoadPicture(icon));
    if (m_ItemIcon->MainTexture()) {
        // `before` is asked only once the icon has loaded, and must not be null by then. A popup
        // that starts later isn't waited for.
        co_await Until([before] { return !before->m_Wait(); });
        co_await Celebrate(eSoundEffect::SE_ItemGet);
    }
    // Celebrate has cleared this already; the line is for an icon that didn't load.
    m_isRunning = false;
}

std::shared_ptr<ABInfo> DressPrize(const ResultSlot& row, Ref<Sprite> ground) {
    const ItemTable& items = *ItemManager::Item();
    CustomFunction::SetItemTypeSprite(items.GetItemInfo(eItemType(row.ItemType), int(row.ItemID)), ground);
    return items.GetIconABInfo(eItemType(row.ItemType), int(row.ItemID));
}

void FetchWinnings(const ResultSlot& row) {
    using enum USERINFO_TYPE;
    constexpr std::pair<eItemType, USERINFO_TYPE> LISTS[] = {
        {eItemType::Item_Parts, PARTS_INVEN},
        {eItemType::Item_Acce, ACC_INVEN},
        {eItemType::Item_Set, SET_INVEN},
        {eItemType::Item_Material, MATERIAL_INVEN},
        {eItemType::Item_Blueprint, BLUEPRINT_INVEN},
        {eItemType::Item_QuestBook, QUESTBOOK_INVEN},
    };
    // A server's row always has a type, also without a prize: its experience and beat are news all the same.
    if (row.ItemType == ResultSlot::NO_ITEM) return;
    auto fetch = [](USERINFO_TYPE list) { ItemManager::UpdateUserInfo(list, false); };
    // A row with a type but the id 0 skips this and still fetches the three lists below.
    for (auto [type, list] : LISTS)
        if (row.isGetItem() && eItemType(row.ItemType) == type) fetch(list);
    for (USERINFO_TYPE list : {BASE_INFO, CASH_INFO, GENERAL_INVEN}) fetch(list);
}
