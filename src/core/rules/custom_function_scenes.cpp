/*
 * Leads the client back to the logo or lobby, loads the player's data anew after a change of
 * server, and tells which build and account kind this is. The reload is a routine that awaits its
 * requests one after another: the basic data and inventories, then quest books, couple and fam,
 * and at the end the look, whose gaps are filled. The steps share PlayerInfo, and a failed fetch
 * through FetchOrAbandon keeps the later ones from running.
 */
#include "core/rules/custom_function_scenes.h"

#include "app/goto_lobby.h"
#include "app/goto_logo.h"
#include "app/login_type.h"
#include "app/update_info_define.h"
#include "avatar/model/player_info.h"
#include "avatar/wardrobe/collections/collection_manager.h"
#include "data/catalogue/item_table.h"
#include "data/inventory/item_manager.h"
#include "net/link/network_manager.h"
#include "platform/scene/scene.h"
#include "platform/template/templates.h"
#include "requests/wardrobe/net_scenario_wear_refresh.h"
#include "social/couple/couple_manager.h"
#include "social/couple/net_component_req_couple.h"
#include "social/fam/fam_manager.h"

namespace CustomFunction {

// Does nothing while a GotoLogo is already there, so several failures at once start one return.
void GotoLogo() {
    if (!Scene::FindFirst<::GotoLogo>()) Scene::Create("GotoLogo").Add<::GotoLogo>();
}

// A second log-in on the way would end the first one's link.
void GotoLobby(Callback<void()> callback) {
    // A way that has already begun is taken up again. An empty callback isn't passed on, so a
    // second call without one leaves the waiting one alone.
    Ref<::GotoLobby> way = Scene::FindFirst<::GotoLobby>();
    if (!way) way = Scene::Create("GotoLobby").Add<::GotoLobby>();
    if (callback) way->SetCallBack(std::move(callback));
}

// The parts of the player's data, in the order in which they depend on each other.
static constexpr USERINFO_TYPE PLAYER_DATA[] = {
    USERINFO_TYPE::BASE_INFO,     USERINFO_TYPE::CASH_INFO,      USERINFO_TYPE::USE_BONUSITEM_SETTING_GET,
    USERINFO_TYPE::GENERAL_INVEN, USERINFO_TYPE::PARTS_INVEN,    USERINFO_TYPE::ACC_INVEN,
    USERINFO_TYPE::SET_INVEN,     USERINFO_TYPE::MATERIAL_INVEN, USERINFO_TYPE::BLUEPRINT_INVEN,
    USERINFO_TYPE::QUEST_INVEN,   USERINFO_TYPE::SINGLE_INVEN,   USERINFO_TYPE::BUBBLE_INVEN,
    USERINFO_TYPE::LADDER_INVEN,  USERINFO_TYPE::DAILY_INFO,     USERINFO_TYPE::DISCOUNT_COUPON,
    USERINFO_TYPE::TITLE_INVEN,   USERINFO_TYPE::LIMITED_SALE,   USERINFO_TYPE::PROFILEITEM,
};

// Nobody goes on with half of the data.
static Routine FetchOrAbandon(USERINFO_TYPE type) {
    if (!co_await ItemManager::Fetch(type, false)) co_await Abandon();
}

// Without their answers the player goes on as a single, and in no fam.
static Routine FetchCouple() {
    Ref<CoupleManager> couples = CoupleManager::Inst();
    if (!couples) co_return;
    couples->ReqCoupleData(PlayerInfo::Inst()->m_UID);
    co_await couples->Net->ReqCoupleInventory();
}

static Routine FetchFam() {
    Ref<FamManager> fams = FamManager::Inst();
    if (!fams) co_return;
    // Awaited before m_IsFam is read, since that decides whether inventory and details are asked
    // for.
    co_await fams->UpdatePlayerFam();
    if (PlayerInfo::Inst()->m_IsFam) {
        co_await fams->RefreshFamInventory();
        co_await fams->UpdatePlayerFam_Detail();
    }
    // Independent of membership. The flag is cleared after the answer, so a routine that ends
    // earlier leaves the profile to be fetched by the next run.
    if (!PlayerInfo::Inst()->RefreshFamItemInfo) co_return;
    co_await fams->RefreshFamProfile(fams->m_FamInfo.SkinID, fams->m_FamInfo.BackgroundID);
    PlayerInfo::Inst()->RefreshFamItemInfo = false;
}

Routine IUpdateServerAndEnterRoom(Ref<SceneObject> object) {
    PlayerInfo::Inst()->ResetFigure();
    // The icon is looked up by this name, so it has to be given to the new object; otherwise the
    // next run would add another.
    if (!Scene::Find("NetConnect")) {
        if (Ref<SceneObject> icon = Templates::Create("Prefab/NetConnect", Scene::Find("UI Root")))
            icon->SetName("NetConnect");
    }
    for (USERINFO_TYPE type : PLAYER_DATA) {
        // GENERAL_INVEN is the first inventory in the list, so the collection manager is created
        // here and its Init awaited before the inventories are fetched.
        if (type == USERINFO_TYPE::GENERAL_INVEN) {
            if (!CollectionManager::Inst()) co_await Scene::Create("CollectionManager").Add<CollectionManager>().Init();
            if (Ref<NetworkManager> network = NetworkManager::Inst())
                for (uint8_t kind : {5, 7, 8, 21}) network->RequestNotify(kind);
        }
        co_await FetchOrAbandon(type);
    }
    if (ItemManager::Func()) ItemManager::Func()->ResetQuestBookList();
    for (USERINFO_TYPE type : {USERINFO_TYPE::QUESTBOOK_INVEN, USERINFO_TYPE::QUESTBOOK_TOTAL_QUESTLIST})
        co_await FetchOrAbandon(type);
    co_await FetchCouple();
    co_await FetchFam();

    PlayerInfo::Inst()->CheckError();
    if (PlayerInfo::Inst()->m_isRefresh) {
        // The wear is sent from the look that CheckError has gone over. Parts and limited sales
        // are then fetched a second time, since their first answers came before this change.
        NetScenario_WearRefresh refresh;
        co_await refresh.SetWear(PlayerInfo::Inst()->GetFigureChar());
        for (USERINFO_TYPE type : {USERINFO_TYPE::PARTS_INVEN, USERINFO_TYPE::LIMITED_SALE})
            co_await FetchOrAbandon(type);
    }

    // Nobody goes without a part of the body.
    Ref<PlayerInfo> player = PlayerInfo::Inst();
    Ref<ItemTable> catalogue = ItemManager::Item();
    auto usual = player && catalogue ? catalogue->GetDefaultFigureInfo(player->m_Figure) : nullptr;
    if (!usual) co_return;
    // Fills empty places alone: a player with a face but no hair keeps the face and gets the
    // default hair of the body type.
    auto dress = [&](PartsInfo*& part, int id) {
        if (!part) part = catalogue->GetPartsItem(id);
    };
    dress(player->m_Face, usual->m_Face);
    dress(player->m_Hair, usual->m_Hair);
    dress(player->m_Tunic, usual->m_Tunic);
    dress(player->m_Shoes, usual->m_Shoes);
    dress(player->m_Pants, usual->m_Pants);
}

bool IsTestServer() {
    // Testers' tools spend and delete: no player comes upon them by a name that this build doesn't know.
    if (!UpdateInfoDefine::IsTypeNamed) return false;
    // RC counts as a test server, but not as a dev server.
    return IsDevServer() || UpdateInfoDefine::TYPE == UpdateInfoDefine::ServerType::RC;
}

bool IsDevServer() {
    return UpdateInfoDefine::TYPE == UpdateInfoDefine::ServerType::DEV1 ||
           UpdateInfoDefine::TYPE == UpdateInfoDefine::ServerType::DEV2;
}

std::string GetAccountCompany(LOGIN_TYPE loginType) {
    switch (loginType) {
        case LOGIN_TYPE::GOOGLE:
            return "Google";
        case LOGIN_TYPE::FACEBOOK:
            return "Facebook";
        case LOGIN_TYPE::GAMECENTER:
            return "GameCenter";
        case LOGIN_TYPE::GUEST:
            return "Guest";
        case LOGIN_TYPE::SIGN_IN_APPLE:
            return "Apple";
        default:
            return "";
    }
}

}  // namespace CustomFunction
