#include "core/screens/soft_key.h"

#include "app/account_changer.h"
#include "app/scene_manager.h"
#include "avatar/model/player_info.h"
#include "core/popups/ok_popup.h"
#include "core/popups/yes_or_no_popup.h"
#include "core/screens/ingame_shortcut.h"
#include "core/screens/touch_ctrl.h"
#include "core/screens/ui_manager.h"
#include "core/screens/ui_type.h"
#include "core/widgets/play_list_window.h"
#include "events/event_hub.h"
#include "games/iq_tower/hud/iq_tower_ui.h"
#include "games/lab/lab_game.h"
#include "lobby/options/option_select_window.h"
#include "lobby/tutorial/tutorial_manager.h"
#include "net/request/net_loading.h"
#include "platform/scene/scene.h"
#include "platform/ui/popup_list.h"
#include "platform/ui/ui_input.h"
#include "room/emotes/picker/emotion_ui.h"
#include "room/menu/menu_bar_waitingroom.h"
#include "room/options/mode_setting.h"
#include "shop/boxes/box_preview.h"
#include "shop/boxes/box_ui_base.h"
#include "shop/buying/buying_option_common.h"
#include "shop/crafting/blueprint.h"
#include "shop/crafting/blueprint_manager.h"
#include "shop/scene/menu_bar_shop.h"
#include "shop/trading/trade_buy_window.h"
#include "shop/trading/trade_sell_window.h"
#include "social/macros/macro_popup.h"
#include "social/mail/mail_popup.h"
#include "social/mail/mail_popup_shop.h"

REFLECT(SoftKey, Component)

constinit Ref<SoftKey> SoftKey::_instance;

void SoftKey::OnFrame() {
    if (UiInput::WasPressed(Key::Escape)) Event();
}

void SoftKey::Event() {
    bool isBusy = !NetLoading::Inst() || NetLoading::m_isNowLoading || !UIManager::Inst() || !SceneManager::Inst() ||
                  SceneManager::Inst()->Loading() || !TouchCtrl::EnableUI();
    if (isBusy) return;
    if (!CloseDropDown() && !CloseQuestion() && !CloseWindow() && !CloseBackEvent() && !CloseMenu() && !LeaveScene())
        UIManager::Inst()->Popup_Exit();
}

// Each operation says whether the press has found its use.

bool SoftKey::CloseDropDown() {
    if (!PopupList::IsOpen()) return false;
    PopupList::Current()->CloseSelf();
    return true;
}

// The window that has asked stays open below it.
bool SoftKey::CloseQuestion() {
    const UIManager& ui = *UIManager::Inst();
    if (!ui.IsAsking()) return false;
    if (ui.IsShowing(UITYPE::POPUP_OK)) {
        ui.UIObj(UITYPE::POPUP_OK)->Get<OkPopup>()->Close();
    } else {
        bool isMidSize = ui.IsShowing(UITYPE::POPUP_YESORNO_MID);
        ui.UIObj(isMidSize ? UITYPE::POPUP_YESORNO_MID : UITYPE::POPUP_YESORNO)->Get<YesOrNoPopup>()->No();
    }
    return true;
}

bool SoftKey::CloseWindow() {
    UIManager& ui = *UIManager::Inst();
    if (Ref<SceneObject> offer = ui.UIObj(UITYPE::TRADE_SELL_WINDOW)) {
        offer->Get<TradeSellWindow>()->Close();
        return true;
    }
    if (Ref<SceneObject> offer = ui.UIObj(UITYPE::TRADE_BUY_WINDOW)) {
        offer->Get<TradeBuyWindow>()->Refuse();
        return true;
    }
    if (Ref<SceneObject> account = ui.UIObj(UITYPE::ACCOUNT_UI)) {
        account->Get<AccountChanger>()->CloseArea();
        return true;
    }
    if (Ref<SceneObject> purchase = ui.UIObj(UITYPE::BUYINGOPTION_COMMON)) {
        purchase->Get<BuyingOptionCommon>()->Close();
        return true;
    }
    // The credits lie over the options, and the calibration over the tutorial that it belongs to.
    for (auto [open, closed] :
         {std::pair(UITYPE::STAFF_ROLL, UITYPE::STAFF_ROLL), std::pair(UITYPE::STAFF_ROLL2, UITYPE::STAFF_ROLL2),
          std::pair(UITYPE::SYNC_UI, UITYPE::TUTORIAL_UI)}) {
        if (!ui.Loaded(open)) continue;
        ui.Remove(closed);
        return true;
    }
    Ref<SceneObject> options = ui.UIObj(UITYPE::OPTION_SLECET_POPUP);
    if (options && options->Get<OptionSelectWindow>()->CloseHelpPopup()) return true;
    // The lab lies open behind its game.
    if (Ref<LabGame> game = LabGame::Playing()) {
        game->Leave();
        return true;
    }
    if (ui.IsPopupOpen()) {
        EventHub::ClosePopup();
        return true;
    }
    // A letter lies over each window, whichever panel of it is open.
    Ref<MailPopup> letter = Scene::FindFirst<MailPopup>();
    if (letter) letter->PutAside();
    return bool(letter);
}

bool SoftKey::CloseBackEvent() {
    while (!statckBackEvent.empty()) {
        BackEvent event = statckBackEvent.back();
        statckBackEvent.pop_back();
        if (event.owner && event.back->BackClose()) return true;
    }
    return false;
}

bool SoftKey::CloseMenu() {
    UIManager& ui = *UIManager::Inst();
    // Each lies over what opens it.
    for (UITYPE window : {UITYPE::ITEM_WINDOW, UITYPE::ROOM_PUNCHING_HOST}) {
        if (!ui.IsShowing(window)) continue;
        SceneManager::Inst()->RemoveUI_AddScene(window);
        return true;
    }
    if (Ref<MacroPopup> macros = MacroPopup::Loaded()) {
        macros->CloseMacroPopup();
        return true;
    }
    if (Ref<SceneObject> blueprint = ui.UIObj(UITYPE::BLUEPRINT_POPUP)) {
        blueprint->Get<Blueprint>()->Exit();
        return true;
    }
    if (Ref<SceneObject> blueprints = ui.UIObj(UITYPE::BLUEPRINT_MANAGER)) {
        blueprints->Get<BlueprintManager>()->OnCloseButton();
        return true;
    }
    if (Ref<EmotionUI> picker = EmotionUI::Loaded(); picker && picker->IsOpen()) {
        picker->Close();
        return true;
    }
    if (SceneManager::NowScene() == SCENE::SHOP) {
        if (Ref<MailPopup_Shop> gift = Scene::FindFirst<MailPopup_Shop>()) {
            gift->Close();
            return true;
        }
        if (MenuBar_Shop::Inst() && MenuBar_Shop::Inst()->CloseTopmost()) return true;
    }
    if (Ref<BoxPreview> preview = BoxPreview::Inst(); preview && preview->IsOpen()) {
        preview->GoBack();
        return true;
    }
    if (Ref<BoxUI_Base> box = BoxUI_Base::Shown()) {
        box->GoBack();
        return true;
    }
    if (Ref<ModeSetting> options = ModeSetting::Inst(); options && options->m_isOpen) {
        options->Close();
        return true;
    }
    if (Ref<SceneObject> lesson = ui.UIObj(UITYPE::TUTORIAL_UI)) {
        lesson->Get<TutorialManager>()->OnExitButton();
        return true;
    }
    if (ui.OtherUI()) {
        ui.CloseOtherUI();
        return true;
    }
    if (ui.State() == MenuState::FULLSCREEN_CHAT || ui.FullSizeMenu() || ui.HalfSizeMenu()) {
        ui.CloseSlideMenu();
        return true;
    }
    for (Ref<MenuBar_Base> bar : Scene::FindAll<MenuBar_Base>()) {
        if (!bar->IsMoreMenuOpen()) continue;
        bar->CloseMoreMenu();
        return true;
    }
    if (!MenuBar_Waitingroom::IsUIHidden()) return false;
    MenuBar_Waitingroom::Inst()->RestoreUI();
    return true;
}

bool SoftKey::LeaveScene() {
    UIManager& ui = *UIManager::Inst();
    Ref<SceneObject> shortcut = SceneManager::IsIngame() ? ui.UIObj(UITYPE::INGAME_SHORTCUT) : nullptr;
    if (shortcut) {
        auto exit = shortcut->GetInChildren<Ingame_Shortcut>(true);
        if (!exit || !exit->IsSingleGame()) return false;
        exit->ExitButton_Click();
        return true;
    }
    if (ui.Loaded(UITYPE::RANKING_MATCH_POPUP)) return true;
    Ref<SceneObject> playList = ui.UIObj(UITYPE::PLAYLIST_UI);
    if (playList && playList->IsActive()) {
        playList->Get<PlayListWindow>()->OnCancel();
        return true;
    }
    switch (SceneManager::NowScene()) {
        case SCENE::WAITINGROOM:
            if (MenuBar_Waitingroom::Inst() && !PlayerInfo::Inst()->IsAnonymousMode() &&
                !PlayerInfo::Inst()->InRankingMatchRoom)
                MenuBar_Waitingroom::Inst()->ExitButton();
            return true;
        case SCENE::SHOP:
            SceneManager::Inst()->LoadScene(SceneManager::PreScene(), true, false);
            return true;
        case SCENE::QUIZ_IQTOWER:
            if (!ui.Loaded(UITYPE::IQTOWER_UI)) return false;
            ui.UIObj(UITYPE::IQTOWER_UI)->GetInChildren<IQTowerUI>(true)->OnClickExit();
            return true;
        default:
            return false;
    }
}
