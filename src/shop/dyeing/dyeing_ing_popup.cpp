/*
 * Plays the strip of colours for a surprise dyeing. Play() turns the items into entries, a routine
 * loads all their pictures, lays out a row of slots and slides the row until the result stands
 * where the start stood. The result is known before the strip begins, so the motion is only for
 * show. Both the end of the run and a tap call the callback.
 */
#include "shop/dyeing/dyeing_ing_popup.h"

#include "core/sound/sound_manager.h"
#include "core/waiting/waits.h"
#include "data/catalogue/item_records.h"
#include "platform/audio/audio_clip.h"
#include "platform/device/chance.h"
#include "platform/render/texture.h"
#include "platform/scene/scene.h"
#include "platform/scene/time.h"
#include "platform/ui/label.h"
#include "platform/ui/sprite.h"
#include "platform/ui/tweens.h"
#include "shop/dyeing/dyeing_ui.h"

REFLECT(Dyeing_IngPopup, Component,
        FIELDS(m_ResSlot, ItemRoot, m_labelComplateTime, m_LabelSec, m_TweenSample, m_dyeingSound), METHODS(Click))

static constexpr float MOVE_TIME = 7;
// Negative, so that it can't be mistaken for a place among the other colours.
static constexpr int SURPRISE = -1;

// Few colours are repeated to fill at least five places, and the surprise goes in at START, so
// that slot 3 shows it. Two others give 0, 1, 0, -1, 1, 0. There must be at least one other,
// because the count is used as a divisor.
std::vector<int> Dyeing_IngPopup::CycleOf(int others) {
    constexpr int FEWEST = 5;
    std::vector<int> cycle;
    for (int i = 0; i < std::max(others, FEWEST); ++i) cycle.push_back(i % others);
    cycle.insert(cycle.begin() + START, SURPRISE);
    return cycle;
}

void Dyeing_IngPopup::Play(const ItemInfo& start, const std::vector<const ItemInfo*>& others, const ItemInfo& result,
                           Callback<void()> onEnd) {
    m_onEnd = std::move(onEnd);
    SetComplateLabel(MOVE_TIME);
    auto entryOf = [](const ItemInfo& item) { return ResourceData{item.IconABInfo, nullptr, DyeingUI::IsRare(item)}; };
    std::vector<ResourceData> entries;
    for (const ItemInfo* item : others) entries.push_back(entryOf(*item));
    Co_Play(entryOf(start), std::move(entries), entryOf(result));
}

void Dyeing_IngPopup::Click() {
    m_onEnd();
}

void Dyeing_IngPopup::OnDisable() {
    // Hiding the popup stops the sound, also when a tap cuts the run short.
    if (SoundManager::Inst()) SoundManager::Inst()->QuizStopSE(false);
}

// A picture that can't be had leaves its places empty.
Routine Dyeing_IngPopup::Co_Play(ResourceData start, std::vector<ResourceData> others, ResourceData result) {
    // The slots take their textures once, in Build(), so each picture has to be loaded before
    // that.
    start.tex = co_await LoadPicture(start.icon);
    for (size_t i = 0; i < others.size(); ++i) others[i].tex = co_await LoadPicture(others[i].icon);
    result.tex = co_await LoadPicture(result.icon);
    Build(start, others, result);
    co_await Co_Tween();
    co_await Seconds(0.5);
    m_onEnd();
}

void Dyeing_IngPopup::Build(const ResourceData& start, const std::vector<ResourceData>& others,
                            const ResourceData& result) {
    std::vector<int> cycle = CycleOf(int(others.size()));
    // The parent is copied because it carries the mark for rare colours as well as the picture. It
    // is hidden itself, so each copy must be switched on.
    SceneObject& original = *m_ResSlot->Object().Parent();
    m_slotWidth = float(m_ResSlot->Width());
    original.SetActive(false);
    for (int k = 0; k < SLOTS; ++k) {
        int shown = cycle[size_t(k) % cycle.size()];
        // END always shows the result and START never does. Any other surprise place shows the
        // result half of the time, as the draw gives 0 or 1.
        bool isEnd = k == END || (k != START && shown == SURPRISE && Chance::Cosmetic().Int(0, 2) == 1);
        const ResourceData& data = isEnd ? result : shown == SURPRISE ? start : others[size_t(shown)];
        SceneObject& slot = Scene::Copy(original, original.Parent());
        slot.SetName(k == START ? "Start" : k == END ? "end" : std::to_string(k));
        // START sits at 0 and END 90 widths to the right. With a width of 100 the row moves by
        // -9000, which brings END to the place of START.
        slot.SetLocalPosition({m_slotWidth * float(k - START), 0, 0});
        slot.SetActive(true);
        slot.GetInChildren<TextureWidget>()->SetTexture(data.tex);
        slot.Get<Sprite>()->SetSpriteName(data.isRare ? "dye_result_rare" : "");
        m_arrTransForm.push_back(slot);
    }
}

Routine Dyeing_IngPopup::Co_Tween() {
    co_await Seconds(0.5);
    ItemRoot->ResetToBeginning();
    // The sample lends only its curve. Distance and duration are set here and are the same for
    // each way.
    Ref<TweenPosition> sample = m_TweenSample.at(size_t(Chance::Cosmetic().Int(0, int(m_TweenSample.size()))));
    ItemRoot->SetCurve(sample->GetCurve());
    ItemRoot->SetTo({-m_slotWidth * float(END - START), 0, 0});
    ItemRoot->SetDuration(MOVE_TIME);
    ItemRoot->PlayForward();
    const std::string& way = sample->Object().Name();
    // The name of the sample's object picks the sound: "1" takes sound 1, "0" takes sound 2, and
    // other names take sound 0.
    SoundManager::Inst()->QuizPlaySE(m_dyeingSound.at(way == "1" ? 1 : way == "0" ? 2 : 0), false, false);
    for (float left = MOVE_TIME; left > 0;) {
        co_await NextFrame();
        left = std::max(0.f, left - Time::Delta());
        SetComplateLabel(left);
    }
    // The countdown and the tween keep their own time, so the label can reach 0 a little before
    // the row has stopped.
    co_await Until([this] { return !ItemRoot->IsEnabled(); });
}

// The number has a label of its own, in the gap of the text.
void Dyeing_IngPopup::SetComplateLabel(float seconds) {
    m_labelComplateTime->SetText("[c][ffffff]완성까지[-][/c][c][ffff73]      초[-][/c]");
    // Rounded up: 6.2 seconds show as 7, and 0 appears only when the time has run out.
    m_LabelSec->SetText(fmt::format("[c][ffff73]{}[-][/c]", int(std::ceil(seconds))));
}
