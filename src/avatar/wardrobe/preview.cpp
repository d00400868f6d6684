/*
 * Holds the looks that can be tried on and draws the chosen one on the avatar. m_Now and
 * m_Focusing share their objects with the hangers, so writing through them changes what is kept,
 * while assigning them switches to another look. Neither redraws anything: UpdateChar has to
 * follow, which closes the samples, shows a spinner, dresses the avatar and ends the spinner once
 * loading is done. OnCreate fills the hangers from the player's record, and the EventHub handlers
 * are attached only while the component is enabled.
 */
#include "avatar/wardrobe/preview.h"

#include "avatar/animation/char_ani.h"
#include "avatar/model/char_info.h"
#include "avatar/model/player_info.h"
#include "avatar/wardrobe/coordinate_object.h"
#include "avatar/wardrobe/outfit.h"
#include "avatar/wardrobe/quiz_desk.h"
#include "core/screens/ui_manager.h"
#include "core/screens/ui_type.h"
#include "data/catalogue/item_records.h"
#include "data/inventory/inventory_table.h"
#include "data/inventory/item_manager.h"
#include "events/event_hub.h"
#include "platform/device/settings.h"
#include "platform/scene/scene.h"
#include "shop/scene/shop_camera.h"
#include "shop/shop_state.h"

REFLECT(Preview, Component, METHODS(StartIdle))

void Preview::OnCreate() {
    m_CharInfo = Object().Get<CharInfo>();
    selectQuizTable = Object().Add<QuizDesk>();
    SetInitInfo();
}

void Preview::OnDisable() {
    Listen(false);
    m_spinner.End();
}

void Preview::Listen(bool isListening) {
    // One list serves for both adding and removing, so a handler that is added here is also
    // removed on disable.
    auto listen = [&](auto& event, auto call) { isListening ? event.Add(this, call) : event.Remove(this, call); };
    listen(EventHub::OnChangeGenderButton, &Preview::OnChangeGender);
    listen(EventHub::OnPreviewInvenChar, &Preview::InvenChar);
    // Default is overloaded; the cast picks the one without arguments.
    listen(EventHub::OnPreviewDefult, static_cast<void (Preview::*)()>(&Preview::Default));
    listen(EventHub::OnShopButton, &Preview::OnShopButton);
    listen(EventHub::OnInvenButton, &Preview::ResetCamera);
    listen(EventHub::OnMagicClosetButton, &Preview::MagicClosetButton);
}

void Preview::SetInitInfo() {
    PlayerInfo& player = *PlayerInfo::Inst();
    const InventoryTable& inventory = *ItemManager::Inventory();
    for (int figure = int(FIGURE::M1); figure <= int(FIGURE::F4); ++figure) HangerOf(FIGURE(figure));
    bool isMale = player.m_Gender == GENDER::MALE;
    // The gender that isn't the player's starts with a fixed body type, M1 or F2.
    m_MaleFigure = isMale ? player.m_Figure : FIGURE::M1;
    m_FemaleFigure = isMale ? FIGURE::F2 : player.m_Figure;
    m_ShopFigure = m_InvenFigure = player.m_Figure;
    bool opensOnCloset = Settings::GetInt("ShopState") == int(NOWSHOPSTATE::INVEN);
    // Set before the slots are handled, because Figure() below reads m_Now.
    m_Now = opensOnCloset ? HangerOf(m_InvenFigure).inven : HangerOf(m_ShopFigure).shop;

    *m_Focusing = inventory.GetUsedItemSlot();
    if (m_Focusing->m_Figure == FIGURE::NONE) m_Focusing->m_Figure = Figure();
    player.m_FigureSlot = std::make_shared<FigureChar_Slot>(inventory.GetUsedItemSlot());
    SetInvenSlot(*m_Focusing);
    DefaultInfo();
}

// Builds the hanger on first use. Shop and closet get separate copies of the default look, so
// trying on in one doesn't show in the other. The reference stays valid when further hangers are
// added, as a std::map doesn't move its elements.
Preview::Hanger& Preview::HangerOf(FIGURE figure) {
    Hanger& hanger = m_hangers[figure];
    if (!hanger.shop) {
        FigureChar usual = Outfit::UsualLook(figure);
        hanger = {std::make_shared<FigureChar>(usual), std::make_shared<FigureChar>(usual),
                  std::make_shared<FigureChar_Slot>(ItemManager::Inventory()->GetDefaultPartsSlot(figure))};
        hanger.slots->m_Figure = figure;
    }
    return hanger;
}

bool Preview::IsInven() const {
    return m_ShopState && *m_ShopState == NOWSHOPSTATE::INVEN;
}

GENDER Preview::Gender() const {
    // A look whose gender is neither counts as male.
    return m_Now->Gender() == GENDER::FEMALE ? GENDER::FEMALE : GENDER::MALE;
}

bool Preview::IsLoading() const {
    return m_CharInfo->NowLoading();
}

bool Preview::GetSpecialAni() const {
    return CharInfo::GetSpecialAni(*m_Now);
}

bool Preview::IsCheckFigure(FIGURE figure) const {
    return Figure() != (figure == FIGURE::NONE ? PlayerInfo::Inst()->m_Figure : figure);
}

void Preview::SetNowFigureChar(Look look, bool refreshPlayerPremiumAccessory) {
    m_Now = std::move(look);
    if (refreshPlayerPremiumAccessory) m_Now->SetPremiumAccType();
}

void Preview::CloseSamples() {
    EventHub::Balloon_ShopClose();
    EventHub::Brooch_ShopClose();
}

void Preview::UpdateChar() {
    CloseSamples();
    Redraw();
}

// Compares what the avatar has on with what it should show, so it only makes sense before Dress. A
// premium accessory on either side counts as a change even if it is the same one.
bool Preview::ChangesBody() const {
    const CharInfo& avatar = *m_CharInfo;
    int special = GetSpecialAni() ? m_Now->m_Acc.get(ACCESSORY_TYPE::SPECIAL)->ID : 0;
    return avatar.Figure() != Figure() || avatar.Set() != m_Now->m_Set ||
           avatar.GetCurrentRideID() != m_Now->GetRideID() || m_Now->m_PremiumAccID != 0 || avatar.PremiumAccID != 0 ||
           avatar.SpecialAccID != special;
}

void Preview::Redraw() {
    using ShowPoint = FigureSpinner::ShowPoint;
    auto isOpen = [](UITYPE type) { return UIManager::Inst() && UIManager::Inst()->Loaded(type); };
    Ref<ShopCamera> camera = Scene::FindFirst<ShopCamera>();
    Ref<SceneObject> view = camera ? Ref<SceneObject>(camera->Object()) : nullptr;
    // An open COORDINATION window keeps a change of body from counting as slow, but not a change
    // of emotion part.
    bool isSlow = m_CharInfo->IsChangeEmotionPart(*m_Now) || (ChangesBody() && !isOpen(UITYPE::COORDINATION));
    ShowPoint point = isOpen(UITYPE::ATTENDANCE_FAM_REWARD) ? ShowPoint::FamPreview : ShowPoint::Default;
    // A spinner that is still running is kept, so several quick changes share one.
    if (!m_spinner) m_spinner = isSlow ? FigureSpinner::Over(view, point) : FigureSpinner::NoTouch(view);
    Dress(*m_Now, false, false);
    if (camera) camera->Reposition();
}

void Preview::Dress(const FigureChar& look, bool isRare, bool isReset) {
    m_CharInfo->SetEquip(look, isRare, isReset);
    // The check for the previous look is stopped so that just one routine waits to end the
    // spinner.
    m_loadingCheck.Stop();
    m_loadingCheck = EndDisplayWhenDressed();
}

Routine Preview::EndDisplayWhenDressed() {
    co_await Until([this] { return !IsLoading(); });
    m_spinner.End();
}

void Preview::CharacterPos() {
    constexpr float FITTING_HEIGHT = 1.5f;
    CharInfo& avatar = *m_CharInfo;
    SceneObject& object = avatar.Object();
    bool isKid = avatar.IsKid();
    if (FigureChar::GenderOf(avatar.Figure()) != GENDER::NONE) {
        bool isSmall = !isKid || avatar.IsEquipItem(ACCESSORY_TYPE::RIDING);
        // The double ride decides first: 0.6 for everyone. Otherwise a kid without a RIDING gets
        // 1.1, and all others 0.75.
        float scale = avatar.IsEquipItem(ACCESSORY_TYPE::DUALRIDING) ? 0.6f : isSmall ? 0.75f : 1.1f;
        object.SetLocalPosition({0, isKid ? -0.24f : -0.2f, 0});
        object.SetLocalScale(glm::vec3(scale));
        avatar.ChangeScale(scale);
    }
    float height = avatar.MaxHeight_ViewPort();
    // Shrinks what is too tall for the picture: a grown-up of height 3 gets 1.5 / 3 = 0.5. At the
    // limits this gives the scales from above, 1.5 / 2 = 0.75 and 1.5 / 1.3636 = 1.1, so there is
    // no jump.
    if (height > (isKid ? 1.3636f : 2)) object.SetLocalScale(glm::vec3(FITTING_HEIGHT / height));
}

Routine Preview::SetLayer() {
    while (IsLoading()) co_await NextFixedStep();
    m_CharInfo->Object().SetLayerDeep(Layers::Index("Default"));
}

void Preview::Shop(PARTS_TYPE type) {
    bool isForTheHead = type == PARTS_TYPE::PART_FACE || type == PARTS_TYPE::PART_HAIR;
    m_CharInfo->GetCharAni()->PlayAni(AniState::Shop, true, !isForTheHead);
}

void Preview::StartIdle() {
    m_CharInfo->GetCharAni()->PlayAni(AniState::IdleStart, true, true);
}

FigureChar Preview::WornLook() {
    return PlayerInfo::Inst()->GetFigureChar();
}

// Overwrites the contents and keeps the objects, so m_Now shows the worn look too if it points to
// one of them.
void Preview::DefaultInfo() {
    Hanger& own = HangerOf(PlayerInfo::Inst()->m_Figure);
    *own.shop = *own.inven = WornLook();
}

// What the player wears can't go onto the other gender, so there the shown body type just gets its
// default look. In the closet the slots are reset along with the look; in the shop only the look
// is.
void Preview::Default() {
    const PlayerInfo& player = *PlayerInfo::Inst();
    DestroyQuizTable(false);
    if (Gender() != player.m_Gender) {
        *m_Now = Outfit::UsualLook(Figure());
    } else if (IsInven()) {
        ResetInventorySide(Figure() == player.m_Figure);
    } else {
        // The write below hits whatever m_Now points to, so the body type has to change first.
        if (Figure() != player.m_Figure) ChangeFigure(player.m_Figure);
        *m_Now = WornLook();
    }
    UpdateChar();
    EventHub::ReloadItem_Shop();
}

// The argument is only compared with the shown body type; what is reset is the player's own.
void Preview::Default(FIGURE figure) {
    DestroyQuizTable(false);
    ResetInventorySide(figure == Figure());
    UpdateChar();
}

void Preview::ResetInventorySide(bool isShown) {
    const PlayerInfo& player = *PlayerInfo::Inst();
    // A change of body type comes first, or what was only tried on would come along into the look that is reset.
    if (isShown)
        ShowInventorySide(player.m_Figure);
    else
        ChangeFigure(player.m_Figure);
    Hanger& own = HangerOf(player.m_Figure);
    *own.inven = WornLook();
    // Without a recorded slot set the hanger keeps the slots it has.
    if (player.m_FigureSlot) *own.slots = *player.m_FigureSlot;
    own.slots->m_Figure = player.m_Figure;
}

// Look and slots switch together; otherwise slot changes would land on another body type than the
// one shown.
void Preview::ShowInventorySide(FIGURE figure) {
    SetNowFigureChar(HangerOf(figure).inven, true);
    m_Focusing = HangerOf(figure).slots;
}

void Preview::DefalutPlayer() {
    SetNowFigureChar(HangerOf(PlayerInfo::Inst()->m_Figure).inven, true);
    UpdateChar();
}

void Preview::InvenChar() {
    ShowInventorySide(m_InvenFigure);
    UpdateChar();
}

void Preview::OnShopButton() {
    constexpr const char* COMES_FROM_CLOSET = "IsInven";
    if (Scene::FindFirst<CoordinateObject>()) return ResetCamera();  // that look is about to be tried on
    SetNowFigureChar(HangerOf(m_ShopFigure).shop, true);
    EventHub::ReloadItem_Shop();
    // The mark works once: it is deleted here, and for that one time the avatar isn't redrawn.
    if (Settings::Has(COMES_FROM_CLOSET))
        Settings::Delete(COMES_FROM_CLOSET);
    else
        UpdateChar();
    ResetCamera();
}

void Preview::ResetCamera() {
    if (Ref<ShopCamera> camera = Scene::FindFirst<ShopCamera>()) camera->ResetCamera();
}

void Preview::MagicClosetButton(bool isActive) {
    // StartIdle is called by its name, so renaming it means changing this string and the METHODS
    // list as well.
    if (!isActive) CallLater("StartIdle", 0.3f);
}

void Preview::UpdateWear() {
    (PlayerInfo::Inst()->m_Gender == GENDER::MALE ? m_MaleFigure : m_FemaleFigure) = m_ShopFigure = Figure();
    *HangerOf(Figure()).shop = *m_Now;
}

// Outfit reads this record as what the player wears, so from now on taking something off falls
// back to these parts and accessories.
void Preview::ConfirmChar() {
    PlayerInfo& player = *PlayerInfo::Inst();
    player.m_Figure = Figure();
    for (PARTS_TYPE type : BODY_PARTS) player.SetID_Part(type, m_Now->Part(type));
    for (AccessoryInfo* accessory : m_Now->GetAcc()) player.AddAcc(accessory);
}
