/*
 * Shows a chance: SettingChance() lays the cards out on the wheel and in the guide, then each
 * chance goes through Show(), StartSpin() and Hide(). The panel doesn't call its user back but
 * sets two flags, one when the count is over and one when the card has been seen, and the screen's
 * routine polls them. Who returns late gets ShowEffecEnding() in place of the spin; it sets
 * neither flag, so the caller has to time it.
 */
#include "games/quiz/king/screen/quiz_chance_panel.h"

#include "core/screens/error_popup.h"
#include "core/tables/table_manager.h"
#include "games/common/quiz_ui_base.h"
#include "games/game_records.h"
#include "games/quiz/king/chance_cards.h"
#include "games/quiz/king/screen/roulette_controller.h"
#include "games/quiz/question/digit_countdown.h"
#include "platform/scene/scene.h"
#include "platform/ui/grid.h"
#include "platform/ui/label.h"
#include "platform/ui/sprite.h"

REFLECT(QuizChancePanel, Component,
        FIELDS(rouletteController, m_screen, m_all, goRouletteItem, goSelectItem, goRotationGuide, tfChanceGuideList,
               spSelect, lbUserName, m_countdown, coloerChanceGuideName_Good, coloerChanceGuideName_Bad))

static void Print(Sprite& sprite, const std::string& name) {
    sprite.SetSpriteName(name);
    // Fits the size to the sprite, so it has to follow the change of name.
    sprite.MakePixelPerfect();
}

void QuizChancePanel::OnCreate() {
    m_countdown->SetPrefix("chance_roulette_count");
    Hide();
}

// ---- The cards

void QuizChancePanel::SettingChance(const std::vector<uint32_t>& ids) {
    std::vector<RouletteItem>& pieces = rouletteController->rouletInofs;
    for (size_t i = 0; i < std::min(ids.size(), pieces.size()); ++i) {
        std::shared_ptr<QUIZ_CHANCE_DATA> card = TableManager::m_QuizChanceTable.get(int(ids[i]));
        if (!card) {
            ErrorPopup::Popup(fmt::format("SettingChance QuizChanceTable Not ID : {}", ids[i]));
            // The piece keeps its old ID and gets no icon, but the cards after it still land in
            // their own places.
            continue;
        }
        pieces[i].ID = ids[i];
        PlaceOnWheel(i, *card);
        if (card->Type > ChanceCards::GOLD) AddToGuide(*card);
    }
    tfChanceGuideList->Reposition();
}

void QuizChancePanel::PlaceOnWheel(size_t position, const QUIZ_CHANCE_DATA& card) {
    constexpr float RADIUS = 150;
    // The first card uses the template itself and the others copy it. The map of icons shows which
    // it is, so an icon has to be entered for each card placed.
    bool isFirst = dicChanceIcons.empty();
    SceneObject& item = isFirst ? *goRouletteItem : Scene::Copy(*goRouletteItem, goRouletteItem->Parent());
    item.SetName(std::to_string(card.ID));
    float angle = rouletteController->rouletInofs[position].Middle();
    // Angles run clockwise from the top: 0 gives (0, 150) and 90 gives (150, 0). The item is
    // turned by the same angle the other way, so it follows the rim.
    item.SetLocalPosition(RADIUS * glm::vec3(std::sin(glm::radians(angle)), std::cos(glm::radians(angle)), 0));
    item.SetLocalEuler({0, 0, -angle});
    Ref<Sprite> icon = item.FindChild("Icon")->Get<Sprite>();
    Print(*icon, card.IconName);
    dicChanceIcons[uint32_t(card.ID)] = icon;
}

void QuizChancePanel::AddToGuide(const QUIZ_CHANCE_DATA& card) {
    SceneObject& list = tfChanceGuideList->Object();
    // As on the wheel, the first entry is the one already in the list. m_hasGuide is needed
    // because cards up to GOLD never get here, so the first entry needn't be the first card.
    SceneObject& entry = std::exchange(m_hasGuide, true) ? Scene::Copy(list.Child(0), list) : list.Child(0);
    bool isGood = card.Type == ChanceCards::GOOD;
    const Color& color = isGood ? coloerChanceGuideName_Good : coloerChanceGuideName_Bad;
    entry.FindChild("Back")->Get<Sprite>()->SetSpriteName(isGood ? strChanceGuideBack_Good : strChanceGuideBack_Bad);
    Print(*entry.FindChild("Icon")->Get<Sprite>(), card.IconName);
    entry.FindChild("Content")->Get<Label>()->SetText(card.Content);
    Ref<Label> name = entry.FindChild("Name")->Get<Label>();
    name->SetText(card.Title);
    name->SetEffectColor(color);
}

// ---- A chance

void QuizChancePanel::Show(const std::string& userName, uint32_t targetID, bool isTouchState, float time) {
    // The last card drawn goes blank only when a different one is shown. The same chance shown
    // again after a pause keeps its icon.
    if (auto drawn = dicChanceIcons.find(prevChanceID); prevChanceID != targetID && drawn != dicChanceIcons.end())
        Print(*drawn->second, ChanceCards::BLANK_ICON);
    std::shared_ptr<QUIZ_CHANCE_DATA> card = TableManager::m_QuizChanceTable.get(int(targetID));
    if (targetID != 0 && !card)
        return ErrorPopup::Popup(fmt::format("QuizChancePanel Show QuizChanceTable Not ID : {}", targetID));
    prevChanceID = targetID;
    bool hasQuestion = card && card->isQuestion;
    // Chosen here but played by Spin(), once the wheel stands still. No card at all sounds like a
    // bad one.
    strCurrentSound = !hasQuestion                      ? "QZ_Chance_Bad"
                      : card->Type == ChanceCards::GOLD ? "QZ_Chance_Gold"
                                                        : "QZ_Chance_Good";
    // Cleared before the countdown starts, since its callback sets m_isEndCount.
    m_isEndCount = m_isEndEffect = false;
    m_all->SetActive(true);
    goSelectItem->SetActive(false);
    Print(*spSelect, card ? card->IconName : ChanceCards::BLANK_ICON);
    lbUserName->SetText(userName);
    rouletteController->SetTouchState(isTouchState);
    goRotationGuide->SetActive(isTouchState);
    SetRouletteCount(time);
}

void QuizChancePanel::SetRouletteCount(float time) {
    m_countdown->Start(time, {this, [this] { m_isEndCount = true; }});
}

void QuizChancePanel::StartSpin() {
    m_countdown->Stop();
    // Stopping the countdown keeps its callback from coming, so the flag is set by hand; otherwise
    // the screen would go on waiting for the count.
    m_isEndCount = true;
    m_countdown->Clear();
    goRotationGuide->SetActive(false);
    // The wheel has to run before Spin() begins, because Spin() takes a wheel that isn't running
    // for one that has stopped.
    rouletteController->StartSpin();
    m_spin = Spin();
}

Routine QuizChancePanel::Spin() {
    co_await Until([this] { return !rouletteController->isRun(); });
    m_screen->PlaySound(strCurrentSound, false, false, true);
    goSelectItem->SetActive(true);
    co_await Seconds(3);
    goSelectItem->SetActive(false);
    m_isEndEffect = true;
}

void QuizChancePanel::ShowEffecEnding() {
    m_countdown->Stop();
    m_countdown->Clear();
    m_all->SetActive(true);
    goSelectItem->SetActive(true);
    rouletteController->SetEnding();
}

void QuizChancePanel::Hide() {
    // Breaks off the spin as well, so no sound or card comes up afterwards. The flags stay as they
    // are until the next Show().
    m_spin.Stop();
    m_countdown->Stop();
    goSelectItem->SetActive(false);
    m_all->SetActive(false);
}
